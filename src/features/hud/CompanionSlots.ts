import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { HeroModel } from '../../model/companion/HeroModel';
import { QuickSlots } from '../../model/skill/QuickSlots';
import type { List } from '../../toolkit';
import type { SkillGrid } from '../skill/bar/SkillGrid';

const COMPANION = 1;
const Lock = { open: 0, locked: 1 } as const;
const IS_OPEN = '_';

/** The skills of the companions that fight beside the player, as slots of the skill bar. */
export class CompanionSlots {
  /** Places of the formation. */
  private places: number[] = [];

  constructor(private readonly list: List) {
    list.itemRenderer = (i, cell) => this.showSlot(this.places[i], cell as SkillGrid);
  }

  show(): void {
    const model = HeroModel.ins();
    const isOpen = model.hasZhen() && ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_HUANGSHENG);
    this.places = isOpen ? model.getZhenNum() : [];
    this.list.numItems = this.places.length;
  }

  private showSlot(place: number, cell: SkillGrid): void {
    const { heroSkillPos2: keys } = HeroModel.ins();
    const key = QuickSlots.ins().getQuickKeyByIndex(keys[keys.length - place]);
    cell.m_c1.selectedIndex = COMPANION;
    cell.m_c2.selectedIndex = key && key.id > 0 ? Lock.open : Lock.locked;
    cell.heroTips = '';
    if (!key) return;
    const condition = HeroModel.ins().getZhenOpenStr(place);
    if (key.id === 0 && condition && condition !== IS_OPEN) cell.heroTips = condition;
    cell.setData(key, false, true, place);
  }
}
