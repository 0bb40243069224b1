import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { ResUrl } from '../../../../core/ResUrl';
import { Panel } from '../../../../core/windows/Panel';
import { type UI_Button209, type UI_Button210, UI_Tab2 } from '../../../../gen/BossFight';
import { LEVEL, PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import type { List } from '../../../../toolkit';
import { followLevel } from '../../../../ui/followLevel';
import { StepArrows } from '../../../../ui/StepArrows';
import { showPictureOrText } from '../../../../ui/showPictureOrText';
import { BattleBossModel, BossTab } from '../BattleBossModel';

/** By how many pixels the arrows move a list. */
const STEP = 100;
/** The pictures of the groups' names. A number follows. */
const CAPTION = 'ui://BossFight/tab_text2_';

/** The list of a tab: groups of bosses, or single bosses. */
interface Kind {
  list: List;
  /** Returns the number of entries. */
  count(): number;
  /** Returns the index of the selected entry. */
  shown(): number;
  choose(index: number): void;
  /** Returns the text that says what the player needs for a locked boss; empty for an open one. */
  refusal?(index: number): string;
}

const bus = Observer.ins();
const openBosses = () => BattleBossModel.ins();
const ownBosses = () => PersonalBossModel.ins();
const worldBosses = () => WorldBossModel.ins();

/** Scrolls a list so that an entry is near the middle. The list moves by whole steps, like with the arrows. */
function bringToMiddle(list: List, index: number): void {
  const row = list.getItem(index);
  if (!row) return;
  const distance = row.x + row.width / 2 - list.restsAt - list.viewLength / 2;
  const steps = Math.floor(distance / STEP);
  if (steps !== 0) list.scrollBy(steps * STEP, { animated: true });
}

/** The lists at the side of the window of bosses. Each tab of the window has its own list. */
export class BossFightListBar extends Panel(UI_Tab2) {
  /** The list of each tab. */
  private kinds: readonly Kind[] = [];
  private arrows!: StepArrows;

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list0.itemRenderer = (i, cell) => this.showElite(i, cell);
    this.m_list1.itemRenderer = (i, cell) => this.showBranded(i, cell);
    this.m_list2.itemRenderer = (i, cell) => cell.setData(ownBosses().personBoss[i]);
    this.m_list3.itemRenderer = (i, cell) => cell.setData(worldBosses().worldBoss[i]);
    this.kinds = [this.describeElite(), this.describeBranded(), this.describeOwn(), this.describeWorld()];
    for (const [tab, { list }] of this.kinds.entries())
      list.listen('clickItem', this, ({ index }) => this.onEntryClicked(tab, index));
    this.arrows = new StepArrows(this.m_left, this.m_right, STEP);
  }

  /** Fills the list of a tab, and selects the entry that was selected last. */
  updatePanel(tab: number): void {
    this.scope.release();
    this.fill(tab);
    this.choose(tab, this.kinds[tab].shown());
    const refresh = () => this.fill(tab);
    followLevel(this.scope, refresh);
    if (tab !== BossTab.world) return;
    // World bosses die and revive, and the boss of a task disappears with the task.
    this.scope.on(BattleBossEvent.UPDATE_ON_WB_FACE, refresh);
    this.scope.loop(1000, refresh);
  }

  /** Selects an entry. If there is no such entry, selects the first one. */
  choose(tab: number, wanted: number): void {
    const { list, count, choose } = this.kinds[tab];
    const index = wanted < count() ? wanted : 0;
    list.selectedIndex = index;
    list.scrollTo(index, { animated: true });
    choose(index);
  }

  private fill(tab: number): void {
    const { list, count } = this.kinds[tab];
    list.numItems = count();
    this.arrows.follow(list);
  }

  /** The player has clicked an entry. A locked boss isn't selected. */
  private onEntryClicked(tab: number, index: number): void {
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

  private describeElite(): Kind {
    return {
      list: this.m_list0,
      count: () => openBosses().normalBoss.size,
      shown: () => openBosses().JselectIndex - 1,
      choose: (index) => bus.notify(BattleBossEvent.CHANGE_JYSECOND_TAB, [index + 1]),
    };
  }

  private describeBranded(): Kind {
    return {
      list: this.m_list1,
      count: () => openBosses().ysBoss.length,
      shown: () => openBosses().selectIndex,
      choose(index) {
        const boss = openBosses().selectChildState[index] ?? 0;
        bus.notify(BattleBossEvent.CHANGE_YSSECOND_TAB, [index, boss]);
      },
    };
  }

  private describeOwn(): Kind {
    return {
      list: this.m_list2,
      count: () => ownBosses().personBoss.length,
      shown: () => ownBosses().perSelectIndex,
      choose(index) {
        ownBosses().perSelectIndex = index;
        bus.notify(BattleBossEvent.CHANGE_PERSECOND_TAB, [index]);
      },
      refusal(index) {
        const boss = ownBosses().personBoss[index];
        if (ownBosses().isOpen(boss)) return '';
        return `${boss.limitValue}${boss.limitType === LEVEL ? '级' : '转'}后解锁`;
      },
    };
  }

  private describeWorld(): Kind {
    return {
      list: this.m_list3,
      count: () => worldBosses().worldBoss.length,
      shown: () => worldBosses().worldBossIndex,
      choose(index) {
        worldBosses().worldBossIndex = index;
        bus.notify(BattleBossEvent.CHANGE_WORLDSECOND_TAB, [index]);
      },
      refusal(index) {
        const boss = worldBosses().worldBoss[index];
        if (worldBosses().isOpen(boss)) return '';
        const reincarnationText = boss.limitValue1 ? `${boss.limitValue1}转` : '';
        return `${reincarnationText}${boss.limitValue}级后解锁`;
      },
    };
  }

  private showElite(index: number, cell: UI_Button209): void {
    const [boss] = openBosses().normalBoss.get(index + 1) ?? [];
    if (!boss) return;
    const [first, second] = boss.tabname ?? [];
    showPictureOrText(cell.m_icon1, CAPTION + first, boss.title || boss.name);
    showPictureOrText(cell.m_icon2, CAPTION + second, `${boss.level}级`);
  }

  private showBranded(index: number, cell: UI_Button210): void {
    const boss = openBosses().getBranded(index, 0);
    if (!boss) return;
    cell.m_bossIcon.url = ResUrl.getImageUrl(boss.mod);
    cell.m_title1.text = `${boss.level}级`;
    cell.m_title2.text = `${boss.level}级`;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Tab2.URL]: BossFightListBar;
  }
}
