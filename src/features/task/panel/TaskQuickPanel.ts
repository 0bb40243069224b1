import { ConfigData } from '../../../core/ConfigData';
import type { CopyType } from '../../../core/enums';
import { BattleBossEvent, BattleBossMapType } from '../../../core/events/BattleBossEvent';
import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { EdictTaskEvent } from '../../../core/events/EdictTaskEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { TaskEvent, type TaskTrace } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Scope } from '../../../core/Scope';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Pointer } from '../../../engine';
import { UI_Task, UI_TaskItem } from '../../../gen/Main';
import { TURN_EVENTS } from '../../../model/role/turnEvents';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { type ItemClick, Packages, type UiObject } from '../../../toolkit';
import { whenCalm } from '../../../ui/whenCalm';
import { ConditionKind } from '../conditions';
import { EdictTaskData } from '../edict/EdictTaskData';
import { GuideManager } from '../guide/GuideManager';
import { GuideIDEnum } from '../guide/guideTables';
import { TaskGuideManager } from '../guide/TaskGuideManager';
import { TaskService } from '../TaskService';
import type { SidePanels } from './sidePanels';
import { TaskQuickItem } from './TaskQuickItem';
import { TrackedTasks } from './TrackedTasks';
import { runTask } from './taskClicks';

/** Pages of `m_c1`. */
enum Tab {
  none = -1,
  tasks = 0,
  team = 1,
  monsters = 2,
  players = 3,
  bosses = 4,
  copy = 6,
}

/** Pages of `m_c2`. */
enum Layout {
  normal = 0,
  copy = 1,
  worldBoss = 4,
  bosses = 5,
}

const [SHOWN, FOLDED] = [0, 1];
const REFRESH_MS = 50;
const TURN_MS = 100;
const BOSS_MAP = 2;
/** Pop-ups that hang on the panel. */
const HINTS = [8, 9];
/** The welcome of a new player comes first. */
const BEFORE_HINTS_MS = 1500;

/** The side panel of the main window: what there is to do, and what else matters on the present map. */
export class TaskQuickPanel extends UI_Task {
  readonly tasks = new TrackedTasks();
  showListType = 0;
  onWorldBossMap = false;
  /** The click that turns to the team doesn't open its window yet. */
  private isTurningToTeam = false;
  private readonly turnScope = new Scope(this);

  constructor() {
    super();
    Packages.bind(UI_Task.URL, TaskQuickPanel);
    Packages.bind(UI_TaskItem.URL, TaskQuickItem);
  }

  initPanel(): void {
    this.m_c1.selectedIndex = Tab.tasks;
    const bus = Observer.ins();
    bus.register(operationEvents.SHOW_TASK_TRACE, this, this.changeVisible);
    bus.register(TaskEvent.TASK_TRACK_2001, this, this.takeTasks);
    bus.register(TaskEvent.TASK_CAN_SUBMIT, this, this.refresh);
    bus.register(TaskEvent.MAIN_TASK_WAITS, this, this.pointToTask);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.onLevel);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.onTurn);
    bus.register(BossRewardEvent.UPDATE_BOSS_REWARD, this, this.onBossReward);
    bus.register(BattleBossEvent.GO_INTO_BOSS_MAP, this, this.onWorldBoss);
    bus.register(BattleBossEvent.WB_BOSS_QUIT_MAP, this, this.showTasks);
    bus.register(GameEvent.CHANGE_MAP, this, this.onChangeMap);
    bus.register(EdictTaskEvent.Edict_Task_UpData, this, this.onEdict);
    this.m_taskList.setVirtual();
    this.m_taskList.renderOwner = this;
    this.m_taskList.itemRenderer = this.showTask;
    this.m_taskList.listen<ItemClick>('clickItem', this, this.onTask);
    this.m_c1.listen('change', this, this.onTab);
    this.m_changeBtn.onClick(this, this.onSwitch);
    this.m_bossesBtn.onClick(this, this.bossListSelect);
    this.m_teamBtn.onClick(this, this.onTeam);
    this.m_teamBtn.listen('down', this, () => {
      this.isTurningToTeam = this.m_c1.selectedIndex !== Tab.team;
    });
    this.m_changeBtn.visible = this.part('attView') !== null;
    this.m_teamBtn.visible = this.part('viewTeam') !== null;
    this.changeVisible(true);
    for (const name of ['awardBossList', 'upgradeList'] as const) this.part(name)?.hide();
  }

  /** A list of another feature that has its place here. */
  part<Name extends keyof SidePanels>(name: Name): SidePanels[Name] | null {
    return this.getChild(name) as SidePanels[Name] | null;
  }

  /** The row of the first such task, or the whole list while it is empty; nothing while other things show. */
  findRow(test: (task: TaskTrace) => boolean): UiObject | undefined {
    const isSeen =
      this.visible && this.m_state.selectedIndex === SHOWN && this.m_c1.selectedIndex === Tab.tasks;
    if (!isSeen) return undefined;
    const { listData } = this.tasks;
    if (listData.length === 0) return this.m_taskList;
    const index = listData.findIndex((one) => !(one instanceof EdictTaskData) && test(one));
    return this.m_taskList.getItem(index) ?? undefined;
  }

  /** Bounties may stand before the main task. */
  findMainRow(): UiObject | undefined {
    const { mainTaskType } = TaskTraceModel.ins();
    return this.findRow(({ task_type }) => task_type < mainTaskType);
  }

  get copyPanel(): SidePanels['copy'] | null {
    return this.part('copy');
  }

  changeVisible(shown: boolean): void {
    this.m_c1.selectedIndex = Tab.tasks;
    this.m_state.selectedIndex = shown ? SHOWN : FOLDED;
    this.onChangeMap();
  }

  takeTasks(...records: TaskTrace[]): void {
    this.tasks.take(records);
    this.refresh();
    TimerManager.once(BEFORE_HINTS_MS, this, this.showHints);
    this.turnScope.release();
    if (this.tasks._zhuanShengIdx < 0) return;
    for (const event of TURN_EVENTS) this.turnScope.on(event, this.onTurnProgress);
  }

  private pointToTask(): void {
    const row = this.findMainRow();
    const { m_taskList: list } = this;
    if (!row) return;
    // They hang at the same place.
    for (const hint of HINTS) GuideManager.ins().hideGuide(hint);
    const toRow = row.toStage(0, 0).y - list.toStage(0, 0).y + (row.height - list.height) / 2;
    TaskGuideManager.ins().showGuide(list, Direction.right, '点击继续任务', 0, toRow);
  }

  private showHints(): void {
    whenCalm({
      owner: this,
      view: UI_Task,
      show: () => {
        // A hint that comes while another page hides it would count as seen.
        if (!this.m_hints.visible) return null;
        for (const hint of HINTS) GuideManager.ins().showGuide(this.m_hints, hint);
        return null;
      },
      besideFights: true,
    });
  }

  bossListSelect(): void {
    const list = this.part('bossView');
    list?.hide();
    list?.show();
    this.m_c2.selectedIndex = Layout.bosses;
    this.m_c1.selectedIndex = Tab.bosses;
  }

  /** How a copy goes stands in the place of the tasks, if its feature has something to say. */
  showCopy(copy: { type: CopyType }): void {
    const panel = this.copyPanel;
    if (!panel?.covers(copy.type)) return;
    panel.updatePanel(copy);
    this.m_state.selectedIndex = SHOWN;
    this.m_c2.selectedIndex = Layout.copy;
    this.m_c1.selectedIndex = Tab.copy;
    this.m_changeBtn.visible = true;
  }

  hideCopy(): void {
    this.copyPanel?.closeTime();
    this.m_changeBtn.visible = this.part('attView') !== null;
    if (!this.onWorldBossMap) this.showTasks();
    this.onWorldBossMap = false;
  }

  // The list

  /** Several changes within a moment draw it once. */
  private refresh(): void {
    TimerManager.once(REFRESH_MS, this, this.drawList);
  }

  private drawList(): void {
    this.m_taskList.numItems = this.tasks.listData.length;
  }

  private showTask(index: number, cell: UiObject): void {
    const record = this.tasks.listData[index];
    const item = cell as TaskQuickItem;
    if (record instanceof EdictTaskData) {
      item.upEdictTaskData(record);
      return;
    }
    if (record.task_type === TaskTraceModel.ins().ReincarnaType) item.listZhuanSheng(record);
    else item.upData(record);
    if (this.tasks.takeNew(record.task_state)) item.getNewEff();
  }

  private onTask({ index }: ItemClick): void {
    // Another task may come into the row.
    Pointer.ignoreSecondClick();
    for (const hint of HINTS) GuideManager.ins().hideGuide(hint);
    const record = this.tasks.listData[index];
    if (record) runTask(record, this);
  }

  private onTurnProgress(): void {
    TimerManager.once(TURN_MS, this, this.showTurn);
  }

  private showTurn(): void {
    const index = this.tasks._zhuanShengIdx;
    const cell = this.m_taskList.getItem(index);
    if (cell) this.showTask(index, cell);
  }

  private onLevel(): void {
    this.grow(ConditionKind.Level);
  }

  private onTurn(): void {
    this.grow(ConditionKind.Turn);
  }

  private grow(kind: ConditionKind): void {
    const { length } = this.tasks.listData;
    this.tasks.addPossibleBounty();
    if (this.tasks.listData.length > length || this.tasks.mainTaskAsks(kind)) this.refresh();
  }

  private onBossReward(): void {
    this.refresh();
    const claimed = this.tasks.claimedBounty();
    if (claimed !== undefined) TaskService.ins().handIn(claimed);
  }

  private onEdict(): void {
    this.tasks.updateEdict();
    this.refresh();
  }

  // Tabs

  private showTasks(): void {
    this.m_c1.selectedIndex = Tab.tasks;
    this.m_c2.selectedIndex = Layout.normal;
  }

  private onWorldBoss(map: BattleBossMapType): void {
    if (map !== BattleBossMapType.worldMap) return;
    this.m_c2.selectedIndex = Layout.worldBoss;
    this.m_c1.selectedIndex = Tab.monsters;
    this.onWorldBossMap = true;
  }

  private onSwitch(): void {
    if (this.m_c1.selectedIndex > Tab.team) {
      this.m_c1.selectedIndex = Tab.tasks;
    } else if (this.copyPanel?.cType) {
      this.m_c1.selectedIndex = Tab.copy;
    } else if (this.showListType === BOSS_MAP) {
      this.bossListSelect();
    } else {
      this.m_c1.selectedIndex = Tab.monsters;
    }
  }

  private onTeam(): void {
    if (this.isTurningToTeam || this.m_c1.selectedIndex !== Tab.team) return;
    if (!WindowManager.ins().isShow(GConst.WINDOW_MODULE_TEAM))
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
  }

  private onTab(): void {
    const { selectedIndex: tab, previousIndex } = this.m_c1;
    const team = this.part('viewTeam');
    if (previousIndex === Tab.team) team?.onRemove();
    const attacks = tab === Tab.monsters || tab === Tab.players;
    this.part('attView')?.initPanel(attacks);
    if (attacks) this.part('attView')?.upAttType(tab);
    if (tab === Tab.team) {
      const isHere = !GConst.IS_SPANBATTLE || GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE;
      if (ViewOpenManager.ins().isOpenByStyle('team', true) && isHere) {
        team?.onAdd();
      } else {
        team?.onRemove();
        this.m_c1.selectedIndex = Tab.tasks;
        return;
      }
    }
  }

  private onChangeMap(): void {
    const { curSceneId } = GConst;
    const row = ConfigData.ins().WorldMapInfo[curSceneId];
    this.part('bossView')?.hide();
    this.showListType = row?.specialList ?? 0;
    this.m_bossesBtn.visible = this.showListType === BOSS_MAP;
    if (row?.specialListOpen) {
      if (curSceneId === GConst.PERSON_YAOSHUANG_BOSS)
        TaskGuideManager.ins().whenCalm(TaskQuickPanel, () =>
          TaskGuideManager.ins().showGuideId(GuideIDEnum.yaoshuangBosslist),
        );
      else if (this.part('bossView')) this.bossListSelect();
    }
  }
}
