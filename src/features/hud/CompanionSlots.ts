import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { HeroModel } from '../../model/companion/HeroModel';
import { QuickSlots } from '../../model/skill/QuickSlots';
import type { List } from '../../toolkit';
import type { SkillGrid } from '../skill/bar/SkillGrid';

/** Page of `m_c1` of a slot for the skill of a companion. */
const COMPANION = 1;
/** Pages of `m_c2` of a slot. */
const Lock = { open: 0, locked: 1 } as const;
/** `getZhenOpenStr` returns this text for an open slot. */
const IS_OPEN = '_';

/** The skills of the player's companions, beside the skill bar. */
export class CompanionSlots {
  /** The companion slots that are shown. */
  private slots: number[] = [];

  constructor(private readonly list: List) {
    list.itemRenderer = (i, cell) => this.showSlot(this.slots[i], cell as SkillGrid);
  }

  show(): void {
    const model = HeroModel.ins();
    const isOpen = model.hasZhen() && ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_HUANGSHENG);
    this.slots = isOpen ? model.getZhenNum() : [];
    this.list.numItems = this.slots.length;
  }

  private showSlot(slot: number, cell: SkillGrid): void {
    const { heroSkillPos2: keys } = HeroModel.ins();
    const key = QuickSlots.ins().getQuickKeyByIndex(keys[keys.length - slot]);
    cell.m_c1.selectedIndex = COMPANION;
    cell.m_c2.selectedIndex = key && key.id > 0 ? Lock.open : Lock.locked;
    cell.heroTips = '';
    if (!key) return;
    // A click on an empty slot explains from which levels it is open.
    const condition = HeroModel.ins().getZhenOpenStr(slot);
    if (key.id === 0 && condition && condition !== IS_OPEN) cell.heroTips = condition;
    cell.setData(key, false, true, slot);
  }
}
