import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { ResUrl } from '../../../../core/ResUrl';
import { type UI_Button209, type UI_Button210, UI_Tab2 } from '../../../../gen/BossFight';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import { LEVEL, PersonalBossModel } from '../personal/PersonalBossModel';
import type { PersonalBossItem } from './PersonalBossItem';

const STEP = 100;
const CAPTION = 'ui://BossFight/tab_text2_';

/** The groups of bosses of the shown kind. */
export class BossFightListBar extends UI_Tab2 {
  private get lists() {
    return [this.m_list0, this.m_list1, this.m_list2];
  }

  initPanel(): void {
    this.m_list0.itemRenderer = (i, cell) => this.showElite(i, cell as UI_Button209);
    this.m_list1.itemRenderer = (i, cell) => this.showBranded(i, cell as UI_Button210);
    this.m_list2.itemRenderer = (i, cell) =>
      (cell as PersonalBossItem).setData(PersonalBossModel.ins().personBoss[i]);
    for (const [tab, list] of this.lists.entries())
      list.listen<{ index: number }>('clickItem', this, ({ index }) => {
        const refusal = this.refusalOf(tab, index);
        if (!refusal) {
          this.choose(tab, index);
          return;
        }
        list.selectedIndex = this.shownIn(tab);
        notices.tip(refusal);
      });
    this.m_left.onClick(this, () => this.lists[this.m_c1.selectedIndex].scrollBy(-STEP, true));
    this.m_right.onClick(this, () => this.lists[this.m_c1.selectedIndex].scrollBy(STEP, true));
  }

  /** Lists the groups of a kind, and shows the one that was seen last. */
  updatePanel(tab: number): void {
    const { normalBoss, ysBoss } = BattleBossModel.ins();
    const counts = [normalBoss.size, ysBoss.length, PersonalBossModel.ins().personBoss.length];
    this.lists[tab].numItems = counts[tab];
    this.choose(tab, this.shownIn(tab));
  }

  choose(tab: number, index: number): void {
    const list = this.lists[tab];
    list.selectedIndex = index;
    list.scrollTo(index, true);
    const bus = Observer.ins();
    if (tab === BossTab.elite) bus.notify(BattleBossEvent.CHANGE_JYSECOND_TAB, [index + 1]);
    else if (tab === BossTab.branded) {
      const child = BattleBossModel.ins().selectChildState[index] ?? 0;
      bus.notify(BattleBossEvent.CHANGE_YSSECOND_TAB, [index, child]);
    } else {
      PersonalBossModel.ins().perSelectIndex = index;
      bus.notify(BattleBossEvent.CHANGE_PERSECOND_TAB, [index]);
    }
  }

  /** What was seen last of a kind. */
  private shownIn(tab: number): number {
    const { JselectIndex, selectIndex } = BattleBossModel.ins();
    return [JselectIndex - 1, selectIndex, PersonalBossModel.ins().perSelectIndex][tab];
  }

  /** What a locked boss asks for. */
  private refusalOf(tab: number, index: number): string {
    if (tab !== BossTab.personal) return '';
    const model = PersonalBossModel.ins();
    const boss = model.personBoss[index];
    return model.isOpen(boss) ? '' : `${boss.limitValue}${boss.limitType === LEVEL ? '级' : '转'}后解锁`;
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
