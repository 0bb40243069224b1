import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { EquipTransferEvent } from '../../../core/events/EquipTransferEvent';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { Lang } from '../../../core/texts/Lang';
import { type UI_AttItem, type UI_TranItemBtn, UI_TransferView } from '../../../gen/Strength';
import { type Entry, EquipEntryUtil, entriesOf } from '../../../model/equipment/EquipEntryUtil';
import { BagModel } from '../../../model/item/BagModel';
import type { Cost } from '../../../model/item/cost';
import { ItemEvent } from '../../../model/item/events';
import { itemOf, type SItem } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { TextField } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { canPay, showNeed } from '../../../ui/costs';
import { helpOnClick } from '../../../ui/helpOnClick';
import { ForgingTransferService } from './ForgingTransferService';

/** Pages of the panel, by what the player has chosen so far. */
const State = {
  none: 0,
  /** The player has chosen only the source: the piece that loses attributes. */
  source: 1,
  /** The player has chosen the source and the target, which gets the attributes. */
  both: 2,
  /** The player has chosen the source, the target, and the attributes to move. */
  chosen: 3,
} as const;
/** The page of equipment that lists the pieces of all pages. */
const ALL = 99;
/** The smallest number of cells in the list of worn pieces. */
const WORN_CELLS = 10;
/** The smallest number of cells in the list of pieces in the pack. */
const BAG_CELLS = 25;
const COST_LOOK = { colors: ['#00ff00', '#ff0000'], needOnly: true } as const;
/** Colour of attributes that the target keeps. */
const KEPT = '#FFFF99';
/** Colour of attributes that the target loses. */
const REPLACED = '#EEAA00';

const slotOf = (item: SItem | null) => item?.getLocalInfo?.inventorytype;

/** The id of the attribute that an entry adds to, or else of the skill that it raises; 0 for neither. */
function kindOf([id, level]: Entry): number {
  const row = EquipEntryUtil.ins().getEntryCfg(id, level);
  if (!row) return 0;
  return row.attributeType > 0 ? row.attributeType : Math.max(row.magID, 0);
}

/** The pieces of ordinary equipment in a container. */
function piecesIn(container: number): SItem[] {
  const { inventorytypeS: first = 1, inventorytypeE: last = 0 } = ConfigData.ins().EquipPage[ALL] ?? {};
  return BagModel.ins()
    .getContainerList(container)
    .filter(({ getLocalInfo: row }) => {
      const isPiece = row?.type === ItemConst.BIG_TYPE_1;
      return isPiece && row.inventorytype >= first && row.inventorytype <= last;
    });
}

/**
 * The page on which the player moves extra attributes from one piece, the source, to another one for the same slot, the
 * target.
 */
export class StrengthTransferPanel extends UI_TransferView {
  /** The source, which loses attributes; null before the player has chosen it. */
  private currItem1: SItem | null = null;
  /** The target, which gets the attributes; null before the player has chosen it. */
  private currItem2: SItem | null = null;
  /** Extra attributes of the source, the piece that loses them. */
  private attList1: Entry[] = [];
  /** Extra attributes of the target, the piece that gets new ones. */
  private attList2: Entry[] = [];
  /** Ids of the attributes that the player wants to move. */
  private checkEntryIds: number[] = [];
  /** The worn pieces. */
  private equipAry: SItem[] = [];
  /** The pieces in the pack. */
  private bagAry: SItem[] = [];
  /** The price: an item, and gold. */
  private costs: Cost[] = [];
  private readonly scope = new Scope(this);

  protected override onConstruct(): void {
    helpOnClick(this.m_btnTips);
    for (const cell of this.bigCells) cell.isShowClickTips = false;
    this.m_equip1.onClick(this, this.dropSource);
    this.m_equip2.onClick(this, this.dropTarget);
    this.m_list.itemRenderer = (i, cell) => this.showPiece(this.equipAry[i], cell);
    this.m_bagList.itemRenderer = (i, cell) => this.showPiece(this.bagAry[i], cell);
    this.m_attrList1.itemRenderer = (i, cell) => this.showSource(this.attList1[i], cell);
    this.m_attrList2.itemRenderer = (i, cell) => this.showTarget(this.attList2[i], cell);
    this.m_btnGo.onClick(this, this.transfer);
  }

  /** Shows the page, or clears it if `open` is false. */
  initPanel(open = true): void {
    this.scope.release();
    if (!open) {
      this.clearData(true);
      EquipEntryUtil.longEquipId = 0;
      return;
    }
    this.scope.on(EquipTransferEvent.FORGING_TRANSFER_RESULT, this.onResult);
    this.scope.on(MyDetailService.UPDATE_ROLE_EQUIP, this.updatePanel);
    this.scope.on(ItemEvent.UP_BAG_EQUIP, this.updatePanel);
    this.updatePanel();
  }

  /** Lists the pieces again. The choice stays. */
  updatePanel(): void {
    this.equipAry = piecesIn(BagModel.ID_EQUIP);
    this.bagAry = piecesIn(BagModel.ID_PACK);
    this.m_list.numItems = Math.max(WORN_CELLS, this.equipAry.length);
    this.m_bagList.numItems = Math.max(BAG_CELLS, this.bagAry.length);
    this.showChoice();
  }

  updateItems(): void {
    this.updatePanel();
  }

  /** The attributes and skills that the player wants to move, as `kindOf` returns them. */
  private get checkTypeAry(): number[] {
    const chosen = this.attList1.filter(([id]) => this.checkEntryIds.includes(id));
    return [...new Set(chosen.map(kindOf).filter((kind) => kind > 0))];
  }

  private get bigCells(): ItemBigGrid[] {
    return [this.m_equip1, this.m_equip2];
  }

  /** Cancels the choice. With `withLists`, the lists become empty, too. */
  private clearData(withLists = false): void {
    this.currItem1 = null;
    this.currItem2 = null;
    this.checkEntryIds = [];
    if (withLists) {
      this.equipAry = [];
      this.bagAry = [];
      this.m_list.numItems = 0;
      this.m_bagList.numItems = 0;
    }
    this.showChoice();
  }

  /** Handles the server's answer to a request to move attributes. A `result` of 0 means success. */
  private onResult(result: number): void {
    if (result !== 0) {
      // Later changes of the target don't come from this request, so they mustn't be announced as its success.
      EquipEntryUtil.longEquipId = 0;
      return;
    }
    this.clearData();
    this.refreshPieces();
  }

  private refreshPieces(): void {
    this.m_list.refresh();
    this.m_bagList.refresh();
  }

  /** Whether the player can't choose a piece: it has no extra attributes, another slot, or both pieces are chosen. */
  private isBarred(item: SItem): boolean {
    const { currItem1: source, currItem2: target } = this;
    if (entriesOf(item).length === 0) return true;
    if (source && slotOf(source) !== slotOf(item)) return true;
    return source !== null && target !== null && !this.isChosen(item);
  }

  private isChosen({ id }: SItem): boolean {
    return id === this.currItem1?.id || id === this.currItem2?.id;
  }

  private showPiece(item: SItem | undefined, cell: UI_TranItemBtn): void {
    const grid = cell.m_item;
    grid.isShowClickTips = false;
    grid.setData(item ?? null, item?.index ?? 0, item?.containerId ?? -1);
    const isBarred = item !== undefined && this.isBarred(item);
    cell.m_c1.selectedIndex = isBarred ? 1 : 0;
    cell.m_c2.selectedIndex = item && this.isChosen(item) ? 1 : 0;
    cell.touchable = item !== undefined && !isBarred;
    cell.unlistenAll(this);
    if (item) cell.onClick(this, () => this.toggle(item));
  }

  /** Chooses a piece: the first one becomes the source, the second one the target. Another click cancels that. */
  private toggle(item: SItem): void {
    if (this.isBarred(item)) return;
    if (item.id === this.currItem1?.id) this.dropSource();
    else if (item.id === this.currItem2?.id) this.dropTarget();
    else {
      if (this.currItem1) this.currItem2 = item;
      else this.currItem1 = item;
      this.showChoice();
      this.refreshPieces();
    }
  }

  /** Cancels the choice of the source, and with it the choice of the target. */
  private dropSource(): void {
    this.currItem1 = null;
    this.dropTarget();
  }

  private dropTarget(): void {
    this.currItem2 = null;
    this.checkEntryIds = [];
    this.showChoice();
    this.refreshPieces();
  }

  /** Shows the chosen pieces and their extra attributes. */
  private showChoice(): void {
    const [source, target] = this.bigCells;
    source.setData(this.currItem1);
    target.setData(this.currItem2);
    this.attList1 = entriesOf(this.currItem1);
    this.attList2 = entriesOf(this.currItem2);
    this.showCost();
  }

  /** Shows an attribute of the source. When there is a target, it has a checkbox. */
  private showSource(entry: Entry, cell: UI_AttItem): void {
    const [id, level] = entry;
    cell.m_txtDesc.text = EquipEntryUtil.ins().getDanAttTips(id, level, '');
    cell.m_c1.selectedIndex = this.currItem2 ? 1 : 0;
    cell.m_checkMc.selected = this.checkEntryIds.includes(id);
    cell.m_checkMc.unlistenAll(this);
    cell.m_checkMc.listen('change', this, () => this.check(id, cell.m_checkMc.selected));
  }

  private check(id: number, isOn: boolean): void {
    const others = this.checkEntryIds.filter((checked) => checked !== id);
    this.checkEntryIds = isOn ? [...others, id] : others;
    this.showCost();
  }

  /** Shows an attribute of the target. Its colour tells whether the moved attributes replace it. */
  private showTarget([id, level]: Entry, cell: UI_AttItem): void {
    cell.m_c1.selectedIndex = 0;
    const color = this.isReplaced([id, level]) ? REPLACED : KEPT;
    cell.m_txtDesc.text = EquipEntryUtil.ins().getDanAttTips(id, level, '', color);
  }

  /**
   * Whether the target loses an attribute: one of the moved attributes is of the same kind. If the target lacks the
   * kind of any moved attribute, each of its attributes may be replaced.
   */
  private isReplaced(entry: Entry): boolean {
    const { checkEntryIds, checkTypeAry } = this;
    if (checkEntryIds.length === 0 || !EquipEntryUtil.ins().getEntryCfg(...entry)) return false;
    if (checkTypeAry.includes(kindOf(entry))) return true;
    const targetKinds = this.attList2.map(kindOf);
    const shared = checkTypeAry.filter((kind) => targetKinds.includes(kind));
    return shared.length !== checkEntryIds.length;
  }

  /** Updates the page, the attributes and the price. */
  private showCost(): void {
    this.m_c1.selectedIndex = this.state;
    this.m_attrList1.numItems = this.attList1.length;
    this.m_attrList2.numItems = this.attList2.length;
    this.costs = this.findCosts();
    const [item, gold] = this.costs;
    showPrice(this.m_item1, this.m_txtCost1, item);
    showPrice(this.m_item2, this.m_txtCost2, gold);
  }

  private get state(): number {
    if (!this.currItem1) return State.none;
    if (!this.currItem2) return State.source;
    return this.checkEntryIds.length > 0 ? State.chosen : State.both;
  }

  /** The price depends on the grade of the source and the number of attributes. It is empty if there is none. */
  private findCosts(): Cost[] {
    const { currItem1: source, checkEntryIds } = this;
    if (!source) return [];
    const grade = source.getLocalInfo?.advance ?? 0;
    const row = EquipEntryUtil.ins().getLongTransferCfg(grade, checkEntryIds.length);
    return row ? [row.cost[0], [ItemConst.JIN_BI, row.gold]] : [];
  }

  /** Moves the attributes, or tells the player what he still has to choose. */
  private transfer(): void {
    const { currItem1: source, currItem2: target, checkEntryIds } = this;
    const missing = [source, target, checkEntryIds.length].findIndex((choice) => !choice);
    if (!source || !target || missing >= 0) {
      notices.tip(Lang.get(`equipTransfer_tips${missing + 1}`));
      return;
    }
    if (!canPay(this.costs)) return;
    EquipEntryUtil.longEquipId = target.id;
    ForgingTransferService.ins().reqLongTransfer(source.id, target.id, checkEntryIds);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TransferView.URL]: StrengthTransferPanel;
  }
}

/** Shows one part of the price; `undefined` for none. */
function showPrice(cell: ItemGrid, text: TextField, cost: Cost | undefined): void {
  cell.setData(cost ? itemOf(cost[0]) : null);
  if (cost) showNeed(text, cost, COST_LOOK);
  else text.text = '';
}
