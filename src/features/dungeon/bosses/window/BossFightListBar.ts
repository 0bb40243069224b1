import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { Observer } from '../../../../core/Observer';
import { ResUrl } from '../../../../core/ResUrl';
import { type UI_Button209, type UI_Button210, UI_Tab2 } from '../../../../gen/BossFight';
import { BattleBossModel, BossTab } from '../BattleBossModel';

const STEP = 100;
const CAPTION = 'ui://BossFight/tab_text2_';

/** The groups of bosses of the shown kind. */
export class BossFightListBar extends UI_Tab2 {
  private get lists() {
    return [this.m_list0, this.m_list1];
  }

  initPanel(): void {
    this.m_list0.itemRenderer = (i, cell) => this.showElite(i, cell as UI_Button209);
    this.m_list1.itemRenderer = (i, cell) => this.showBranded(i, cell as UI_Button210);
    for (const [tab, list] of this.lists.entries())
      list.listen<{ index: number }>('clickItem', this, ({ index }) => this.choose(tab, index));
    this.m_left.onClick(this, () => this.lists[this.m_c1.selectedIndex].scrollBy(-STEP, true));
    this.m_right.onClick(this, () => this.lists[this.m_c1.selectedIndex].scrollBy(STEP, true));
  }

  /** Lists the groups of a kind, and shows the one that was seen last. */
  updatePanel(tab: number): void {
    const { normalBoss, ysBoss, JselectIndex, selectIndex } = BattleBossModel.ins();
    this.m_list0.numItems = normalBoss.size;
    this.m_list1.numItems = ysBoss.length;
    this.choose(tab, tab === BossTab.elite ? JselectIndex - 1 : selectIndex);
  }

  choose(tab: number, index: number): void {
    const list = this.lists[tab];
    list.selectedIndex = index;
    list.scrollTo(index, true);
    const { selectChildState } = BattleBossModel.ins();
    if (tab === BossTab.elite) Observer.ins().notify(BattleBossEvent.CHANGE_JYSECOND_TAB, [index + 1]);
    else Observer.ins().notify(BattleBossEvent.CHANGE_YSSECOND_TAB, [index, selectChildState[index] ?? 0]);
  }

  private showElite(index: number, cell: UI_Button209): void {
    const [first = '', second = ''] = BattleBossModel.ins().normalBoss.get(index + 1)?.[0]?.tabname ?? [];
    cell.m_icon1.url = CAPTION + first;
    cell.m_icon2.url = CAPTION + second;
  }

  private showBranded(index: number, cell: UI_Button210): void {
    const boss = BattleBossModel.ins().getBranded(index, 0);
    if (!boss) return;
    cell.m_bossIcon.url = ResUrl.revertUrl(`image/boss/${boss.mod}.png`);
    cell.m_title1.text = cell.m_title2.text = `${boss.level}级`;
  }
}
