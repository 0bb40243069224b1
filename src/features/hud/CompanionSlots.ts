import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { HeroModel } from '../../model/companion/HeroModel';
import { QuickSlots } from '../../model/skill/QuickSlots';
import type { List } from '../../toolkit';
import type { SkillGrid } from '../skill/bar/SkillGrid';

/** Page of a slot's layout (`m_c1`) that shows the skill of a companion. */
const COMPANION = 1;
/** Pages of a slot's layout (`m_c2`). */
const Lock = { open: 0, locked: 1 } as const;
/** `getZhenOpenStr` returns this text if the slot is open. */
const IS_OPEN = '_';

/** The slots beside the skill bar with the skills of the player's companions, who fight for him. */
export class CompanionSlots {
  /** Numbers of the visible slots. */
  private slots: number[] = [];

  constructor(private readonly list: List<SkillGrid>) {
    list.itemRenderer = (i, cell) => this.showSlot(this.slots[i], cell);
  }

  show(): void {
    const model = HeroModel.ins();
    const isOpen = model.hasZhen() && ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_HUANGSHENG);
    this.slots = isOpen ? model.getZhenNum() : [];
    this.list.numItems = this.slots.length;
  }

  private showSlot(slot: number, cell: SkillGrid): void {
    const keys = HeroModel.ins().heroSkillPos2;
    const key = QuickSlots.ins().getQuickKeyByIndex(keys[keys.length - slot]);
    cell.m_c1.selectedIndex = COMPANION;
    cell.m_c2.selectedIndex = key && key.id > 0 ? Lock.open : Lock.locked;
    cell.heroTips = '';
    if (!key) return;
    // A click on an empty slot shows this text, which says when the slot opens.
    const condition = HeroModel.ins().getZhenOpenStr(slot);
    if (key.id === 0 && condition && condition !== IS_OPEN) cell.heroTips = condition;
    cell.setData(key, false, true, slot);
  }
}
