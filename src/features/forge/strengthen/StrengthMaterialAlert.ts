import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { UI_GetMaterialAlert, type UI_MaterStrenBtn } from '../../../gen/Strength';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { TipManager } from '../../../ui/tips/TipManager';

/** The smallest number of cells in the list. */
const LEAST_CELLS = 12;
/** A chance of success of 100 percent. */
const FULL = 100;

/** The slot for which the player chooses luck items, and the function that gets his choice. */
interface Request {
  slot: number;
  /** The slot's present level. */
  level: number;
  /** Gets the indices of the chosen cells. */
  callback: (cells: readonly number[]) => void;
  /** The object on which `callback` is called. */
  owner: object;
}

/**
 * Returns the chosen cells after the bag has changed. `count` luck items are left, one in each of the first cells. If a
 * chosen cell is empty now, the first cells are chosen instead, as many as before if possible.
 */
export function chosenAmong(count: number, cells: readonly number[]): number[] {
  if (cells.every((cell) => cell < count)) return [...cells];
  return Array.from({ length: Math.min(cells.length, count) }, (_, i) => i);
}

/** The pop-up in which the player chooses luck items, which raise the chance of success. Each item has its own cell. */
export class StrengthMaterialAlert extends Popup<UI_GetMaterialAlert> {
  private request: Request | null = null;
  /** Id of the luck item that the slot needs. */
  private currItemId = 0;
  /** Percentage that one item adds to the chance of success. */
  private sucess = 0;
  /** Number of luck items in the bag. */
  private currNum = 0;
  private gridNum = LEAST_CELLS;
  /** Indices of the chosen cells. */
  private selectedIdx: number[] = [];

  constructor() {
    super(UI_GetMaterialAlert);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.itemRenderer = (i, cell) => this.showCell(i, cell);
    view.m_list.listen('clickItem', this, ({ index, item }) => this.onCell(index, item));
    view.m_getBtn.onClick(this, this.confirm);
    view.m_checkBtn.listen('change', this, this.chooseAll);
    view.m_getTxt.listen('link', this, () => TipManager.ins().showObtainAlert(this.currItemId, false));
    this.setCloseButton(null);
    view.m_frame.m_closeButton.onClick(this, this.hideImmediately);
  }

  override onShown(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, this.recount);
  }

  override onHide(): void {
    this.selectedIdx = [];
  }

  /** The bag has changed: shows the luck items that are left. As many of them as possible stay chosen. */
  private recount(): void {
    const count = BagModel.ins().getItemCount(this.currItemId);
    if (count === this.currNum) return;
    this.selectedIdx = chosenAmong(count, this.selectedIdx);
    this.fill();
  }

  /**
   * Sets the slot for which the player chooses luck items, and the cells that are chosen at first. See `Request` for
   * the rest.
   */
  upMaterial(
    slot: number,
    level: number,
    cells: readonly number[],
    callback: Request['callback'],
    owner: object,
  ): void {
    this.request = { slot, level, callback, owner };
    this.selectedIdx = [...cells];
    if (this.view && this.isShowing) this.fill();
  }

  /** Number of chosen items. */
  private get seNum(): number {
    return this.selectedIdx.length;
  }

  /** Whether the chosen items make the success certain. */
  private get isFull(): boolean {
    return this.sucess * this.seNum >= FULL;
  }

  protected override fill(): void {
    if (!this.request) return;
    const { slot, level } = this.request;
    const row = StrengthenModel.ins().getStrenthCfg(slot, level);
    const item = row && ConfigData.ins().ItemCfg[row.luckItem];
    this.currItemId = row?.luckItem ?? 0;
    this.sucess = (row?.luckRate ?? 0) / FULL;
    this.currNum = row ? BagModel.ins().getItemCount(row.luckItem) : 0;
    this.gridNum = Math.max(this.currNum, LEAST_CELLS);
    this.view.m_getTxt.text = item ? Lang.get('strengthen_tips4', item.field4, item.name1) : '';
    if (this.view.m_checkBtn.selected) this.chooseAll();
    else this.showSum();
    this.view.m_list.numItems = this.gridNum;
  }

  private showCell(index: number, cell: UI_MaterStrenBtn): void {
    const isFilled = index < this.currNum;
    const grid = cell.m_item;
    grid.isShowClickTips = false;
    grid.setData(isFilled ? itemOf(this.currItemId) : null, 0, isFilled ? BagModel.ID_PACK : -1);
    cell.selected = isFilled && this.selectedIdx.includes(index);
  }

  /**
   * Chooses the luck item in a cell, or cancels that. The click has already changed the look of the cell. An item that
   * isn't needed can't be chosen.
   */
  private onCell(index: number, cell: UI_MaterStrenBtn): void {
    if (index >= this.currNum) cell.selected = false;
    else if (!cell.selected) this.selectedIdx = this.selectedIdx.filter((chosen) => chosen !== index);
    else if (this.isFull) {
      cell.selected = false;
      notices.tip(Lang.get('strengthen_tips2'));
    } else this.selectedIdx.push(index);
    this.showSum();
  }

  /** Chooses as many items as are needed for a certain success, or none if the checkbox isn't ticked. */
  private chooseAll(): void {
    const isOn = this.view.m_checkBtn.selected;
    if (isOn && this.isFull) {
      this.showSum();
      return;
    }
    const wanted = isOn && this.sucess > 0 ? Math.ceil(FULL / this.sucess) : 0;
    this.selectedIdx = Array.from({ length: Math.min(wanted, this.currNum) }, (_, i) => i);
    this.view.m_list.refresh();
    this.showSum();
  }

  /** Writes how many items are chosen, and the chance of success. */
  private showSum(): void {
    const chance = Math.min(this.sucess * this.seNum, FULL);
    this.view.m_msgTxt.text = Lang.get('strengthen_tips1', this.seNum, chance);
  }

  private confirm(): void {
    this.request?.callback.call(this.request.owner, [...this.selectedIdx]);
    this.hide();
  }
}
