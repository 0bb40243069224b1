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

/** The tabs of the panel, which are the pages of `m_c1`. */
enum Tab {
  tasks = 0,
  team = 1,
  monsters = 2,
  players = 3,
  bosses = 4,
  copy = 6,
}

/** The pages of `m_c2`. They decide which buttons the panel has. */
enum Layout {
  normal = 0,
  copy = 1,
  worldBoss = 4,
  bosses = 5,
}

/** The pages of `m_state`: whether the panel is open or folded. */
const OPEN = 0;
const FOLDED = 1;

/**
 * Milliseconds between a change of the tasks and the drawing of the list. Several changes within this time are drawn
 * together.
 */
const REDRAW_MS = 50;
/** Milliseconds between progress in the reincarnation task and the drawing of its row. */
const REDRAW_TURN_MS = 100;
/** Value of `specialList` for maps with a list of bosses. */
const LISTS_BOSSES = 2;
/** Ids of the hints (pictures that explain something) beside the panel. */
const HINTS = [8, 9];
/**
 * Milliseconds between the arrival of the tasks and the hints. A new player's welcome window opens in this time, and
 * the hints then wait for it.
 */
const HINTS_DELAY_MS = 1500;

/** The panel at the side of the main window. It shows the player's tasks, his team, or the enemies on this map. */
export class TaskQuickPanel extends UI_Task {
  readonly tasks = new TrackedTasks();
  /** The table's value `specialList` for the present map. It says which list the panel offers there. */
  showListType = 0;
  onWorldBossMap = false;
  /** The main task for which the panel last opened its list by itself, and whether that task was done. */
  private uncoveredFor = '';
  /** Whether the current click on the team button only opens the tab. The next click then opens the team window. */
  private isTurningToTeam = false;
  /** Listeners for the progress of the reincarnation task. They are removed when there is no such task. */
  private readonly turnScope = new Scope(this);

  constructor() {
    super();
    Packages.bind(UI_Task.URL, TaskQuickPanel);
    Packages.bind(UI_TaskItem.URL, TaskQuickItem);
  }

  initPanel(): void {
    this.m_c1.selectedIndex = Tab.tasks;
    this.listenToEvents();
    this.initList();
    this.initButtons();
    this.changeVisible(true);
    for (const name of ['awardBossList', 'upgradeList'] as const) this.part(name)?.hide();
    // The tasks may have arrived before the panel was ready.
    const { tasks } = TaskService.ins();
    if (tasks) this.takeTasks(...tasks);
  }

  private listenToEvents(): void {
    const bus = Observer.ins();
    bus.register(operationEvents.SHOW_TASK_TRACE, this, this.changeVisible);
    bus.register(TaskEvent.TASK_TRACK_2001, this, this.takeTasks);
    bus.register(TaskEvent.TASK_CAN_SUBMIT, this, this.redrawSoon);
    bus.register(TaskEvent.MAIN_TASK_WAITS, this, this.pointToMainTask);
    // The next task may continue without a click.
    bus.register(TaskEvent.MAIN_TASK_CHANGE, this, () => TaskGuideManager.ins().stopGuide(this.m_taskList));
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.onLevelUp);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.onReincarnation);
    bus.register(BossRewardEvent.UPDATE_BOSS_REWARD, this, this.onBossReward);
    bus.register(BattleBossEvent.GO_INTO_BOSS_MAP, this, this.onBossMap);
    bus.register(BattleBossEvent.WB_BOSS_QUIT_MAP, this, this.showTasks);
    bus.register(GameEvent.CHANGE_MAP, this, this.onChangeMap);
    bus.register(EdictTaskEvent.Edict_Task_UpData, this, this.onEdict);
  }

  private initList(): void {
    this.m_taskList.setVirtual();
    this.m_taskList.renderOwner = this;
    this.m_taskList.itemRenderer = this.showTask;
    this.m_taskList.listen('clickItem', this, this.onTask);
    // The arrow beside the main task doesn't scroll along.
    this.m_taskList.listen('scroll', this, () => TaskGuideManager.ins().stopGuide(this.m_taskList));
  }

  private initButtons(): void {
    this.m_c1.listen('change', this, this.onTab);
    this.m_changeBtn.onClick(this, this.onSwitch);
    this.m_bossesBtn.onClick(this, this.bossListSelect);
    this.m_teamBtn.onClick(this, this.onTeam);
    // The button changes the tab before `click` is announced, so look at the tab when the button is pressed down.
    this.m_teamBtn.listen('down', this, () => {
      this.isTurningToTeam = this.m_c1.selectedIndex !== Tab.team;
    });
    this.m_changeBtn.visible = this.part('attView') !== null;
    this.m_teamBtn.visible = this.part('viewTeam') !== null;
  }

  /** Returns a part of the panel that another feature provides; null if this feature is missing. */
  part<Name extends keyof SidePanels>(name: Name): SidePanels[Name] | null {
    return this.getChild(name) as SidePanels[Name] | null;
  }

  /**
   * The row of the first task for which `test` returns true. If the list is empty, returns the whole list. If the
   * player can't see the list, returns undefined.
   */
  findRow(test: (task: TaskTrace) => boolean): UiObject | undefined {
    const isListVisible =
      this.visible && this.m_state.selectedIndex === OPEN && this.m_c1.selectedIndex === Tab.tasks;
    if (!isListVisible) return undefined;
    if (this.tasks.listData.length === 0) return this.m_taskList;
    return this.m_taskList.getItem(this.indexOf(test)) ?? undefined;
  }

  /** The row of the main task, which isn't always the first row. */
  findMainRow(): UiObject | undefined {
    return this.findRow(isMainTask);
  }

  /** Index of the first task for which `test` returns true; −1 if there is none. */
  private indexOf(test: (task: TaskTrace) => boolean): number {
    return this.tasks.listData.findIndex((task) => !(task instanceof EdictTaskData) && test(task));
  }

  get copyPanel(): SidePanels['copy'] | null {
    return this.part('copy');
  }

  /** Opens or folds the panel. */
  changeVisible(shown: boolean): void {
    this.m_c1.selectedIndex = Tab.tasks;
    this.m_state.selectedIndex = shown ? OPEN : FOLDED;
    this.onChangeMap();
  }

  takeTasks(...records: TaskTrace[]): void {
    this.tasks.take(records);
    this.redrawSoon();
    TimerManager.once(HINTS_DELAY_MS, this, this.showHints);
    this.turnScope.release();
    if (this.tasks._zhuanShengIdx < 0) return;
    for (const event of TURN_EVENTS) this.turnScope.on(event, this.onTurnProgress);
  }

  /** Opens the tab with the bosses of this map. */
  bossListSelect(): void {
    const list = this.part('bossView');
    list?.hide();
    list?.show();
    this.m_c2.selectedIndex = Layout.bosses;
    this.m_c1.selectedIndex = Tab.bosses;
  }

  /**
   * In a dungeon, shows its state in place of the tasks. Does nothing if there is no panel for this type of dungeon.
   */
  showCopy(copy: { type: CopyType }): void {
    const panel = this.copyPanel;
    if (!panel?.covers(copy.type)) return;
    panel.updatePanel(copy);
    this.m_state.selectedIndex = OPEN;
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

  /** Shows an arrow beside the main task, because the player must click it to go on. */
  private pointToMainTask(): void {
    this.uncoverTasks();
    const list = this.m_taskList;
    list.scrollTo(this.indexOf(isMainTask));
    const row = this.findMainRow();
    if (!row) return;
    // Hide the hints, because they would cover the arrow.
    this.hideHints();
    const rowMiddle = row.toStage(0, 0).y - list.toStage(0, 0).y + row.height / 2;
    const offset = rowMiddle - list.height / 2;
    TaskGuideManager.ins().showGuide(list, Direction.right, '点击继续任务', 0, offset);
  }

  /**
   * Opens the list of tasks if the panel is folded, or shows the team. In a dungeon, or if the panel lists enemies or bosses,
   * it stays as it is.
   */
  private uncoverTasks(): void {
    const isOpen = this.m_c1.selectedIndex === Tab.tasks && this.m_state.selectedIndex === OPEN;
    const showsTargets = this.m_c1.selectedIndex > Tab.team;
    if (isOpen || showsTargets || this.copyPanel?.cType) return;
    // Open it only once. If the player folds the panel or looks at his team after that, it stays so.
    const { taskId, taskState, submitTask } = TaskTraceModel.ins();
    const task = `${taskId} ${submitTask.includes(taskState)}`;
    if (this.uncoveredFor === task) return;
    this.uncoveredFor = task;
    this.m_c1.selectedIndex = Tab.tasks;
    this.m_state.selectedIndex = OPEN;
  }

  private showHints(): void {
    whenCalm({
      owner: this,
      view: UI_Task,
      show: () => {
        // Don't show the hints while another tab hides them, because they would count as seen.
        if (!this.m_hints.visible) return null;
        for (const hint of HINTS) GuideManager.ins().showGuide(this.m_hints, hint);
        return null;
      },
      besideFights: true,
    });
  }

  private hideHints(): void {
    for (const hint of HINTS) GuideManager.ins().hideGuide(hint);
  }

  private redrawSoon(): void {
    TimerManager.once(REDRAW_MS, this, this.redraw);
  }

  private redraw(): void {
    this.m_taskList.numItems = this.tasks.listData.length;
  }

  private showTask(index: number, item: TaskQuickItem): void {
    const record = this.tasks.listData[index];
    if (record instanceof EdictTaskData) {
      item.upEdictTaskData(record);
      return;
    }
    if (record.task_type === TaskTraceModel.ins().ReincarnaType) item.listZhuanSheng(record);
    else item.upData(record);
    const isNew = this.tasks.takeNew(record.task_state);
    if (isNew) item.getNewEff();
  }

  private onTask({ index }: ItemClick): void {
    // The list may change after the click. Ignore the second click of a double click, which would hit another task.
    Pointer.ignoreSecondClick();
    this.hideHints();
    const record = this.tasks.listData[index];
    if (record) runTask(record, this);
  }

  private onTurnProgress(): void {
    TimerManager.once(REDRAW_TURN_MS, this, this.redrawTurn);
  }

  private redrawTurn(): void {
    const index = this.tasks._zhuanShengIdx;
    const cell = this.m_taskList.getItem(index);
    if (cell) this.showTask(index, cell);
  }

  private onLevelUp(): void {
    this.checkConditions(ConditionKind.Level);
  }

  private onReincarnation(): void {
    this.checkConditions(ConditionKind.Turn);
  }

  /**
   * Draws the list again if tasks may have become possible, for example after a level-up. `kind` is the kind of
   * condition that has changed.
   */
  private checkConditions(kind: ConditionKind): void {
    const { length } = this.tasks.listData;
    this.tasks.addPossibleBounty();
    if (this.tasks.listData.length > length || this.tasks.hasMainCondition(kind)) this.redrawSoon();
  }

  private onBossReward(): void {
    this.redrawSoon();
    const bounty = this.tasks.findClaimedBounty();
    if (bounty !== undefined) TaskService.ins().handIn(bounty);
  }

  private onEdict(): void {
    this.tasks.updateEdict();
    this.redrawSoon();
  }

  private showTasks(): void {
    this.m_c1.selectedIndex = Tab.tasks;
    this.m_c2.selectedIndex = Layout.normal;
  }

  private onBossMap(map: BattleBossMapType): void {
    if (map !== BattleBossMapType.worldMap) return;
    this.m_c2.selectedIndex = Layout.worldBoss;
    this.m_c1.selectedIndex = Tab.monsters;
    this.onWorldBossMap = true;
  }

  /** Switches between the tasks and the special list of this map. */
  private onSwitch(): void {
    if (this.m_c1.selectedIndex > Tab.team) this.m_c1.selectedIndex = Tab.tasks;
    else if (this.copyPanel?.cType) this.m_c1.selectedIndex = Tab.copy;
    else if (this.showListType === LISTS_BOSSES) this.bossListSelect();
    else this.m_c1.selectedIndex = Tab.monsters;
  }

  private onTeam(): void {
    if (this.isTurningToTeam || this.m_c1.selectedIndex !== Tab.team) return;
    if (!WindowManager.ins().isShow(GConst.WINDOW_MODULE_TEAM))
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM);
  }

  private onTab(): void {
    const { selectedIndex: tab, previousIndex } = this.m_c1;
    if (previousIndex === Tab.team) this.part('viewTeam')?.onRemove();
    const listsTargets = tab === Tab.monsters || tab === Tab.players;
    const targets = this.part('attView');
    targets?.initPanel(listsTargets);
    if (listsTargets) targets?.upAttType(tab);
    if (tab === Tab.team) this.openTeam();
  }

  /** Shows the team. On maps where players can't have a team, shows the tasks. */
  private openTeam(): void {
    const team = this.part('viewTeam');
    const isAllowedHere = !GConst.IS_SPANBATTLE || GConst.curSceneId === GConst.SCENE_TEAM_TOWER_JIJIE;
    if (ViewOpenManager.ins().isOpenByStyle('team', true) && isAllowedHere) {
      team?.onAdd();
    } else {
      team?.onRemove();
      this.m_c1.selectedIndex = Tab.tasks;
    }
  }

  private onChangeMap(): void {
    const { curSceneId } = GConst;
    const row = ConfigData.ins().WorldMapInfo[curSceneId];
    this.part('bossView')?.hide();
    this.showListType = row?.specialList ?? 0;
    this.m_bossesBtn.visible = this.showListType === LISTS_BOSSES;
    if (!row?.specialListOpen) return;
    // On this map, an arrow shows the player how to open the list of bosses.
    if (curSceneId === GConst.PERSON_YAOSHUANG_BOSS) startBossListGuide();
    else if (this.part('bossView')) this.bossListSelect();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Task.URL]: TaskQuickPanel;
  }
}

const isMainTask = ({ task_type }: TaskTrace): boolean => task_type < TaskTraceModel.ins().mainTaskType;

function startBossListGuide(): void {
  const guides = TaskGuideManager.ins();
  guides.whenCalm(startBossListGuide, () => guides.showGuideId(GuideIDEnum.yaoshuangBosslist));
}
