import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { ResUrl } from '../../../../core/ResUrl';
import { Panel } from '../../../../core/windows/Panel';
import { type UI_Button209, type UI_Button210, UI_Tab2 } from '../../../../gen/BossFight';
import { LEVEL, PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import type { ItemClick, List } from '../../../../toolkit';
import { StepArrows } from '../../../../ui/StepArrows';
import { showPictureOrText } from '../../../../ui/showPictureOrText';
import { BattleBossModel, BossTab } from '../BattleBossModel';
import type { PersonalBossItem } from './PersonalBossItem';
import type { WorldBossItem } from './WorldBossItem';

const STEP = 100;
const CAPTION = 'ui://BossFight/tab_text2_';

/** The bosses of a tab, singly or in groups. */
interface Kind {
  list: List;
  count(): number;
  /** What was seen last. */
  shown(): number;
  choose(index: number): void;
  /** What a locked boss asks for; nothing for an open one. */
  refusal?(index: number): string;
}

const bus = Observer.ins();
const field = () => BattleBossModel.ins();
const own = () => PersonalBossModel.ins();
const world = () => WorldBossModel.ins();

/** Scrolls a row toward the middle, by whole steps. */
function bringToMiddle(list: List, index: number): void {
  const row = list.getItem(index);
  if (!row) return;
  const away = row.x + row.width / 2 - list.restsAt - list.viewLength / 2;
  const steps = Math.floor(away / STEP);
  if (steps !== 0) list.scrollBy(steps * STEP, { animated: true });
}

/** The groups of bosses, or the bosses, of the shown kind. */
export class BossFightListBar extends Panel(UI_Tab2) {
  private kinds: readonly Kind[] = [];
  private arrows!: StepArrows;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list0.itemRenderer = (i, cell) => this.showElite(i, cell as UI_Button209);
    this.m_list1.itemRenderer = (i, cell) => this.showBranded(i, cell as UI_Button210);
    this.m_list2.itemRenderer = (i, cell) => (cell as PersonalBossItem).setData(own().personBoss[i]);
    this.m_list3.itemRenderer = (i, cell) => (cell as WorldBossItem).setData(world().worldBoss[i]);
    this.kinds = [this.elite(), this.branded(), this.personal(), this.together()];
    for (const [tab, { list }] of this.kinds.entries())
      list.listen<ItemClick>('clickItem', this, ({ index }) => this.onChoice(tab, index));
    this.arrows = new StepArrows(this.m_left, this.m_right, STEP);
  }

  /** Lists the bosses of a kind, and shows the one that was seen last. */
  updatePanel(tab: number): void {
    const { list, count, shown } = this.kinds[tab];
    this.scope.release();
    list.numItems = count();
    this.arrows.follow(list);
    this.choose(tab, shown());
    if (tab !== BossTab.world) return;
    // The boss of a task goes with it.
    const refresh = () => {
      list.numItems = count();
      this.arrows.follow(list);
    };
    this.scope.on(BattleBossEvent.UPDATE_ON_WB_FACE, refresh);
    this.scope.loop(1000, refresh);
  }

  /** Whoever asks for one that isn't there sees the first. */
  choose(tab: number, wanted: number): void {
    const { list, count, choose } = this.kinds[tab];
    const index = wanted < count() ? wanted : 0;
    list.selectedIndex = index;
    list.scrollTo(index, { animated: true });
    choose(index);
  }

  private onChoice(tab: number, index: number): void {
    const { list, shown, refusal, choose } = this.kinds[tab];
    const text = refusal?.(index);
    if (text) {
      list.selectedIndex = shown();
      notices.tip(text);
      return;
    }
    choose(index);
    bringToMiddle(list, index);
  }

  private elite(): Kind {
    return {
      list: this.m_list0,
      count: () => field().normalBoss.size,
      shown: () => field().JselectIndex - 1,
      choose: (index) => bus.notify(BattleBossEvent.CHANGE_JYSECOND_TAB, [index + 1]),
    };
  }

  private branded(): Kind {
    return {
      list: this.m_list1,
      count: () => field().ysBoss.length,
      shown: () => field().selectIndex,
      choose: (index) =>
        bus.notify(BattleBossEvent.CHANGE_YSSECOND_TAB, [index, field().selectChildState[index] ?? 0]),
    };
  }

  private personal(): Kind {
    return {
      list: this.m_list2,
      count: () => own().personBoss.length,
      shown: () => own().perSelectIndex,
      choose(index) {
        own().perSelectIndex = index;
        bus.notify(BattleBossEvent.CHANGE_PERSECOND_TAB, [index]);
      },
      refusal(index) {
        const boss = own().personBoss[index];
        return own().isOpen(boss) ? '' : `${boss.limitValue}${boss.limitType === LEVEL ? '级' : '转'}后解锁`;
      },
    };
  }

  private together(): Kind {
    return {
      list: this.m_list3,
      count: () => world().worldBoss.length,
      shown: () => world().worldBossIndex,
      choose(index) {
        world().worldBossIndex = index;
        bus.notify(BattleBossEvent.CHANGE_WORLDSECOND_TAB, [index]);
      },
      refusal(index) {
        const boss = world().worldBoss[index];
        const turn = boss.limitValue1 ? `${boss.limitValue1}转` : '';
        return world().isOpen(boss) ? '' : `${turn}${boss.limitValue}级后解锁`;
      },
    };
  }

  private showElite(index: number, cell: UI_Button209): void {
    const [boss] = field().normalBoss.get(index + 1) ?? [];
    if (!boss) return;
    const [first, second] = boss.tabname ?? [];
    showPictureOrText(cell.m_icon1, CAPTION + first, boss.title || boss.name);
    showPictureOrText(cell.m_icon2, CAPTION + second, `${boss.level}级`);
  }

  private showBranded(index: number, cell: UI_Button210): void {
    const boss = field().getBranded(index, 0);
    if (!boss) return;
    cell.m_bossIcon.url = ResUrl.getImageUrl(boss.mod);
    cell.m_title1.text = cell.m_title2.text = `${boss.level}级`;
  }
}
