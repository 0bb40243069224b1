/*
 * Draws the edict window from the shared `EdictTaskModel` and turns the player's clicks into
 * requests. All drawing goes through `refresh`, which runs when the window is shown, after a
 * selection, and on each `Edict_Task_UpData` event. The buttons don't change the model: they call
 * `EdictTaskService`, which stores the server's answer there and sends that event. The selection
 * is kept as an edict's `index`, so it survives when the model gets a new list.
 */
import { ConfigData } from '../../../core/ConfigData';
import { EdictTaskEvent } from '../../../core/events/EdictTaskEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { EdictTaskBinder, type UI_EdicTaskItem, UI_EdictTaskView } from '../../../gen/EdictTask';
import type { ItemClick } from '../../../toolkit';
import { canPay, showCost } from '../../../ui/costs';
import { bossLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showRewards } from '../../../ui/rewards';
import type { EdictTaskData } from './EdictTaskData';
import { EdictTaskModel, FINISHED } from './EdictTaskModel';
import { EdictTaskService } from './EdictTaskService';

/** The pages of the layout's controller `m_c1`. They depend on what the player can do with the selected edict. */
enum Page {
  /**
   * The numbers are page positions in the layout, because `refresh` assigns them directly to
   * `selectedIndex`.
   */
  take = 0,
  fight = 1,
  claim = 2,
  finished = 3,
}

/** Value of `state` if the player has accepted the edict. */
const TAKEN = 1;

const GREEN = '#00FF00';
const RED = '#FF0000';

/** If an edict has at least this many stars, the picture of its boss is larger. */
const LARGE_BOSS_STARS = 4;
const BOSS_HEIGHT = 105;
const LARGE_BOSS_HEIGHT = 125;

const GIVE_UP = '您已领取过任务，是否放弃之前的任务改为接取该任务';

/** The window of the edicts. The player chooses one, kills its boss, and claims the reward. */
export class EdictTaskView extends BaseView<UI_EdictTaskView> {
  /**
   * Edicts in the order of the list on the screen. A position here counts from 0 and can differ
   * from the edict's own `index`.
   */
  private tasks: readonly EdictTaskData[] = [];
  /** The `index` of the selected edict; 0 before the list has arrived. */
  private selected = 0;

  constructor() {
    super(UI_EdictTaskView);
    this.modal = true;
    this.center(true);
    EdictTaskBinder.bindAll();
  }

  override InitUI(): void {
    const { m_taskList, m_rewardList } = this.view;
    for (const list of [m_taskList, m_rewardList]) list.renderOwner = this;
    m_taskList.itemRenderer = this.showTask;
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(EdictTaskEvent.Edict_Task_UpData, this.refresh);
    scope.listen(view.m_taskList, 'clickItem', this.onSelect);
    scope.listen(view.m_refreshbtn, 'click', this.changeOffers);
    scope.listen(view.m_getbtn, 'click', this.takeOrClaim);
    scope.listen(view.m_gobtn, 'click', this.goToBoss);
    this.refresh();
  }

  private get model(): EdictTaskModel {
    return EdictTaskModel.ins();
  }

  /**
   * Falls back to the first edict if the selected `index` isn't in the list, so it is undefined
   * only when the list is empty.
   */
  private get task(): EdictTaskData | undefined {
    return this.tasks.find(({ index }) => index === this.selected) ?? this.tasks[0];
  }

  private refresh(): void {
    const { model, view } = this;
    this.tasks = [...model.taskData.values()].filter(({ monstreId }) => monstreId !== 0);
    // `task` searches `this.tasks`, so the new list must be stored before this line. `showTask`
    // reads both fields, so both are set before the list gets its length.
    this.selected = this.task?.index ?? 0;
    view.m_taskList.numItems = this.tasks.length;
    view.m_timesLb.setVar('color', model.rewardCount > 0 ? GREEN : RED);
    view.m_timesLb.setVar('times', `${model.rewardCount}/${model.getMaxCount()}`);
    const { task } = this;
    if (!task) return;
    view.m_red.visible = this.canClaim(task);
    view.m_c1.selectedIndex = this.pageOf(task);
    showRewards(view.m_rewardList, model.getstarCfg(task.star)?.reward ?? []);
    showCost({ m_item: view.m_item, m_numTxt: view.m_itemCount }, [model.itemId, 1], {
      colors: [GREEN, RED],
    });
  }

  /**
   * The finished state is tested first, so it wins even for the edict in `taskIndex`. Example with
   * `taskIndex` 2 and `num` 5: edict 2 gives `fight` at 3 kills and `claim` at 5, while an
   * unfinished edict 3 gives `take`.
   */
  private pageOf(task: EdictTaskData): Page {
    if (task.state === FINISHED) return Page.finished;
    if (task.index !== this.model.taskIndex) return Page.take;
    return this.canClaim(task) ? Page.claim : Page.fight;
  }

  private canClaim({ state, num }: EdictTaskData): boolean {
    return state === TAKEN && this.model.killCount >= num;
  }

  /**
   * `killCount` belongs to the accepted edict alone, so other unfinished edicts show 0. Extra
   * kills are cut off: 7 kills of 5 appear as 5/5.
   */
  private killsOf({ index, num, state }: EdictTaskData): number {
    if (state === FINISHED) return num;
    return index === this.model.taskIndex ? Math.min(this.model.killCount, num) : 0;
  }

  private showTask(index: number, card: UI_EdicTaskItem): void {
    const task = this.tasks[index];
    const { star, num, state } = task;
    const boss = ConfigData.ins().Boss[task.monstreId];
    const kills = this.killsOf(task);
    card.data = task;
    card.m_c1.selectedIndex = task.index === this.selected ? 1 : 0;
    card.m_c2.selectedIndex = star;
    card.m_c3.selectedIndex = state === FINISHED ? 1 : 0;
    card.m_limi.setVar('times', `${kills}/${num}`);
    card.m_red.visible = state === TAKEN && kills >= num;
    card.m_monsteName.text = boss?.name ?? '';
    const figure = UiFigure.at(card.m_model);
    if (boss)
      figure.show(bossLook(boss), { height: star < LARGE_BOSS_STARS ? BOSS_HEIGHT : LARGE_BOSS_HEIGHT });
    else figure.clear();
  }

  /**
   * Translates the clicked position into the edict's `index`. If the filter has dropped edict 1,
   * position 0 stands for edict 2.
   */
  private onSelect({ index }: ItemClick): void {
    this.selected = this.tasks[index]?.index ?? 0;
    this.refresh();
  }

  private changeOffers(): void {
    if (canPay([[this.model.itemId, 1]])) EdictTaskService.ins().changeOffers();
  }

  private takeOrClaim(): void {
    const { task } = this;
    if (!task) return;
    const service = EdictTaskService.ins();
    // Keeps the edict that was selected at the click, even if the selection changes before the
    // player confirms.
    const take = () => service.take(task.index);
    if (this.canClaim(task)) service.claim(task.index);
    else if (this.model.taskIndex > 0) notices.confirm(GIVE_UP, this, take);
    else take();
  }

  private goToBoss(): void {
    const boss = this.task && ConfigData.ins().Boss[this.task.monstreId];
    if (!this.task || !boss) return;
    // `tab` is lowered by one for the boss window, so tab 1 is passed as 0; `subTab` is passed
    // unchanged.
    const place = [boss.tab - 1, boss.subTab, this.task.monstreId];
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, place);
    this.hide();
  }
}
