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

const SECOND = 1000;
/** Its middle is right and below of where it is put. */
const READY_LIGHT = { id: 14, scaleX: 0.55, x: 15.5, y: 15.5 };
/** It is done in the guild, or where one finds one. */
const GUILD_TASK = 9;

/** What the player can do each day, and the boxes that come with the points for it. */
export class DayActivePanel extends Panel(UI_ActivityView) {
  private tasks: readonly ActivityHYRow[] = [];
  private tips: DayActiveTips | undefined;

  protected override onConstruct(): void {
    const { m_list1, m_tipBtn } = this;
    this.tasks = [];
    this.tips = undefined;
    helpOnClick(m_tipBtn);
    m_list1.itemRenderer = (i, cell) => this.showTask(this.tasks[i], cell as UI_DayActiveNode);
  }

  override onShown(): void {
    this.scope.on(ExpCopyEvent.GET_LIVELY_DATA, this.fill);
    this.scope.loop(SECOND, this.tick);
    this.fill();
  }

  private fill(): void {
    this.showBoxes();
    this.tasks = tasksOfToday();
    this.m_list1.numItems = this.tasks.length;
  }

  /** Hours begin and end while one looks. */
  private tick(): void {
    if (this.tasks.some(({ open, timeLimit }) => open.length > 0 && timeLimit !== 0)) this.m_list1.refresh();
  }

  // Boxes

  private showBoxes(): void {
    const { m_boompanel: bar } = this;
    const model = ExperAllMode.ins();
    const boxes = model.livelyArr;
    const points = model.livelyData?.current ?? 0;
    const cells = [bar.m_item1, bar.m_item2, bar.m_item3, bar.m_item4, bar.m_item5] as ItemGrid[];
    const texts = [bar.m_acTxt1, bar.m_acTxt2, bar.m_acTxt3, bar.m_acTxt4, bar.m_acTxt5];
    bar.m_liveness.text = `${points}`;
    bar.m_boxprogress.max = boxes.at(-1)?.value ?? 1;
    bar.m_boxprogress.value = Math.min(points, bar.m_boxprogress.max);
    for (const [i, cell] of cells.entries()) {
      const box = boxes[i];
      cell.visible = texts[i].visible = box !== undefined;
      if (!box) continue;
      texts[i].text = `${box.value}`;
      cell.isShowClickTips = false;
      cell.setData(itemOf(...box.award[0]));
      cell.setGetedImg(model.isBoxTaken(box.id));
      if (model.isBoxReady(box)) UiEffect.at(cell).loop(READY_LIGHT.id, READY_LIGHT);
      else UiEffect.at(cell).clear();
      cell.setClick(this, () => this.takeBox(box, cell));
    }
  }

  private takeBox(box: ActivityExpRow, cell: ItemGrid): void {
    const [first] = box.award;
    if (!ExperAllMode.ins().isBoxReady(box)) {
      TipManager.ins().showPopItemTip(itemOf(...first));
      return;
    }
    if (ExpCopyService.ins().reqLivelyAward(box.id) && hasRoomFor(box.award)) flyFrom(cell, first[0]);
  }

  // Tasks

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
    cell.m_mk.setClick(this, () => {
      this.tips ??= new DayActiveTips();
      this.tips.open(task);
    });
  }

  private goTo({ id, jump }: ActivityHYRow): void {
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
