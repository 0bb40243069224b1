/*
 * The pop-up asks the server for the log each time it is shown, and the answer comes back later as
 * an event that carries the entries. A sorted copy is kept, from which the row renderer picks an
 * entry by its index. News about the mines redraws the rows, because the model decides by mine
 * whether the loss can be taken back.
 */
import { ConfigData } from '../../../core/ConfigData';
import { dateText } from '../../../core/texts/times';
import { Popup } from '../../../core/windows/Popup';
import { type UI_DigMineRobLogItemView, UI_DigMineRobLogListView } from '../../../gen/digMine';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineService } from './DigMineService';
import { lossText } from './lossText';
import { DigMineRobType, type RobLog } from './records';

/** The pages of a row, for the kinds of entries. */
const RowPage = { wasRobbed: 0, tookBack: 1, robbed: 2 } as const;

/** The log of the robberies in which the player took part, the newest first. */
export class DigMineRobLogView extends Popup<UI_DigMineRobLogListView> {
  private log: readonly RobLog[] = [];

  constructor() {
    super(UI_DigMineRobLogListView);
  }

  override InitUI(): void {
    const list = this.view.m_logList;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
  }

  override onShown(): void {
    this.scope.on(DigMineEvent.UPDATE_DIG_MINE_LOG, this.showLog);
    this.scope.on(DigMineEvent.UPDATE_MINE_INFO, () => this.view.m_logList.refresh());
    DigMineService.ins().askForRobberies();
  }

  /**
   * Empties the list, so that the next opening doesn't show old entries while the new answer is on
   * its way.
   */
  override onHide(): void {
    this.showLog([]);
  }

  private showLog(log: readonly RobLog[]): void {
    // Sorting works in place, so it is done on a copy and the array of the event keeps its order.
    this.log = [...log].sort((a, b) => b.time - a.time);
    this.view.m_none.visible = log.length === 0;
    // The renderer reads `this.log`, so the new log has to be in place before the count changes.
    this.view.m_logList.numItems = log.length;
  }

  private showRow(index: number, cell: UI_DigMineRobLogItemView): void {
    const { time, name, type, optType, mineId } = this.log[index];
    const row = ConfigData.ins().Mining[type];
    cell.m_c1.selectedIndex = pageOf(optType);
    cell.m_timeTxt.text = dateText(time);
    for (const text of [cell.m_palyerName, cell.m_palyerName1]) text.text = name;
    for (const text of [cell.m_mineName, cell.m_mineName1]) text.text = row?.name ?? '';
    cell.m_itemTxt.text = lossText(row?.reward2);
    cell.m_robBackBtn.visible = DigMineModel.ins().canTakeBack(mineId);
    cell.m_robBackBtn.setClick(this, () => this.takeBack(mineId));
  }

  private takeBack(mineId: number): void {
    DigMineService.ins().takeBack(mineId);
    this.hide();
  }
}

/**
 * An entry that is neither `Lost` nor `Rob` gets the page `tookBack`.
 */
function pageOf(type: number): number {
  if (type === DigMineRobType.Lost) return RowPage.wasRobbed;
  return type === DigMineRobType.Rob ? RowPage.robbed : RowPage.tookBack;
}
