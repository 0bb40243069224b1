/*
 * Draws the bar of the day's points with its reward boxes, and the list of tasks that earn the
 * points. Boxes and points come from ExperAllMode and the tasks from livelyTasks; both are read
 * when the tab is shown and again on each GET_LIVELY_DATA. In between, a loop of one second
 * repaints only the tasks. A click on a box leads to a claim request or a tip, and a click on a
 * task to its link, a guild window or its description.
 */
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { textLinks } from '../../../core/textLinks';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_ActivityView, type UI_DayActiveNode } from '../../../gen/Experience';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { closeOnArrival } from '../../../ui/closeOnArrival';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { helpOnClick } from '../../../ui/helpOnClick';
import { flyFrom, hasRoomFor } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';
import { ExpCopyService } from '../../dungeon/experience/ExpCopyService';
import { type ActivityExpRow, type ActivityHYRow, ExperAllMode } from '../../dungeon/experience/ExperAllMode';
import { DayActiveTips } from './DayActiveTips';
import { clockText, stateOf, TaskView, tasksOfToday } from './livelyTasks';

const SECOND_MS = 1000;
/** The effect around a box that the player can claim. The offset puts it into the middle of the cell. */
const CLAIMABLE_LIGHT = { id: 14, scaleX: 0.55, x: 15.5, y: 15.5 };
/** Id of the task that the player does in his guild. Without a guild, it opens the list of guilds. */
const GUILD_TASK = 9;

/** The tab with the daily tasks. They give points, for which the player gets boxes. */
export class DayActivePanel extends Panel(UI_ActivityView) {
  private tasks: readonly ActivityHYRow[] = [];
  private tips: DayActiveTips | undefined;

  protected override onConstruct(): void {
    const { m_list1, m_tipBtn } = this;
    this.tasks = [];
    this.tips = undefined;
    helpOnClick(m_tipBtn);
    // The renderer looks up `this.tasks` at each call, so fill can swap the array. It has to do so
    // before it sets numItems, or cells would be drawn from the old tasks.
    m_list1.itemRenderer = (i, cell) => this.showTask(this.tasks[i], cell);
  }

  override onShown(): void {
    this.scope.on(ExpCopyEvent.GET_LIVELY_DATA, this.fill);
    this.scope.loop(SECOND_MS, this.updateHours);
    this.fill();
  }

  private fill(): void {
    this.showBoxes();
    this.tasks = tasksOfToday();
    this.m_list1.numItems = this.tasks.length;
  }

  /** Updates the tasks if one of them is open only at certain hours. */
  private updateHours(): void {
    // The refresh repaints the tasks already chosen. Which tasks belong to today is asked anew
    // only in fill.
    const hasHours = this.tasks.some(({ open, timeLimit }) => open.length > 0 && timeLimit !== 0);
    if (hasHours) this.m_list1.refresh();
  }

  private showBoxes(): void {
    const bar = this.m_boompanel;
    const model = ExperAllMode.ins();
    const boxes = model.livelyArr;
    const points = model.livelyData?.current ?? 0;
    const cells = [bar.m_item1, bar.m_item2, bar.m_item3, bar.m_item4, bar.m_item5];
    const texts = [bar.m_acTxt1, bar.m_acTxt2, bar.m_acTxt3, bar.m_acTxt4, bar.m_acTxt5];
    bar.m_liveness.text = `${points}`;
    // The last box sets the end of the bar, so the boxes have to be in rising order. With a last
    // box at 100 and 130 points, the bar stops at 100 while the text still says 130. Without boxes
    // the maximum is 1.
    bar.m_boxprogress.max = boxes.at(-1)?.value ?? 1;
    bar.m_boxprogress.value = Math.min(points, bar.m_boxprogress.max);
    for (const [i, cell] of cells.entries()) {
      // There are five places: with three boxes, the last two cells and their texts are hidden.
      const box = boxes[i];
      cell.visible = box !== undefined;
      texts[i].visible = box !== undefined;
      if (!box) continue;
      texts[i].text = `${box.value}`;
      this.showBox(box, cell);
    }
  }

  private showBox(box: ActivityExpRow, cell: ItemGrid): void {
    const model = ExperAllMode.ins();
    // The cell's own tip is off because the click belongs to claimBox, which shows the tip itself
    // when the box can't be claimed.
    cell.isShowClickTips = false;
    // The first reward stands for the whole box, so `award` must not be empty: spreading undefined
    // throws.
    cell.setData(itemOf(...box.award[0]));
    cell.setGetedImg(model.isBoxTaken(box.id));
    // The same cells are used at every fill, so the light has to be cleared once its box is no
    // longer ready.
    if (model.isBoxReady(box)) UiEffect.at(cell).loop(CLAIMABLE_LIGHT.id, CLAIMABLE_LIGHT);
    else UiEffect.at(cell).clear();
    cell.setClick(this, () => this.claimBox(box, cell));
  }

  /** Claims a box, or shows the tip of its first item if the player can't claim it. */
  private claimBox(box: ActivityExpRow, cell: ItemGrid): void {
    const [firstReward] = box.award;
    if (!ExperAllMode.ins().isBoxReady(box)) {
      TipManager.ins().showPopItemTip(itemOf(...firstReward));
      return;
    }
    const wasSent = ExpCopyService.ins().reqLivelyAward(box.id);
    // The flight doesn't wait for the server's answer, so it is shown only if the request was sent
    // and hasRoomFor accepts the rewards.
    if (wasSent && hasRoomFor(box.award)) flyFrom(cell, firstReward[0]);
  }

  private showTask(task: ActivityHYRow, cell: UI_DayActiveNode): void {
    const { view, times, points, opensAt } = stateOf(task);
    cell.m_view.selectedIndex = view;
    cell.m_taskName.text = task.name;
    cell.m_icons.url = ResUrl.getUiImageUrl(task.id, 'dailyicon');
    cell.m_numTxt.text = times;
    cell.m_actTxt.text = points;
    cell.m_openTxt.text = opensAt ? `<font color='#00ff00'>${clockText(opensAt)}</font>开启` : '';
    cell.grayed = view === TaskView.over;
    cell.m_btn.setClick(this, () => this.goTo(task));
    cell.m_mk.setClick(this, () => this.openTips(task));
  }

  private openTips(task: ActivityHYRow): void {
    this.tips ??= new DayActiveTips();
    this.tips.open(task);
  }

  /** Opens the guild's window, or follows the link of the task. */
  private goTo({ id, jump }: ActivityHYRow): void {
    // The guild task ignores its `jump`. Any other task without a link does nothing.
    if (id === GUILD_TASK) {
      const hasGuild = RoleModel.ins().info.guildid > 0;
      ViewOpenManager.ins().openWindow(hasGuild ? GConst.WINDOW_GUILD_BOSS : GConst.WINDOW_MODULE_FACTION);
      return;
    }
    if (!jump) return;
    closeOnArrival(WindowManager.ins().getShown(GConst.WINDOW_RICHANGHUOYUE));
    textLinks.follow(jump);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ActivityView.URL]: DayActivePanel;
  }
}
