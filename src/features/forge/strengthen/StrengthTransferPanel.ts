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
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { canPay, showNeed } from '../../../ui/costs';
import { helpOnClick } from '../../../ui/helpOnClick';
import { ForgingTransferService } from './ForgingTransferService';

const State = { none: 0, source: 1, both: 2, chosen: 3 } as const;
/** The page of equipment that lists all of it. */
const ALL = 99;
const [WORN_CELLS, BAG_CELLS] = [10, 25];
const COST_LOOK = { colors: ['#00ff00', '#ff0000'], needOnly: true } as const;
const [PLAIN, MATCH] = ['#FFFF99', '#EEAA00'];

const typeOf = (item: SItem | null) => item?.getLocalInfo?.inventorytype;

/** The attribute that an entry adds to, or else the skill that it raises; 0 for neither. */
function kindOf([id, level]: Entry): number {
  const row = EquipEntryUtil.ins().getEntryCfg(id, level);
  if (!row) return 0;
  return row.attributeType > 0 ? row.attributeType : Math.max(row.magID, 0);
}

function piecesIn(container: number): SItem[] {
  const { inventorytypeS: first = 1, inventorytypeE: last = 0 } = ConfigData.ins().EquipPage[ALL] ?? {};
  return BagModel.ins()
    .getContainerList(container)
    .filter(({ getLocalInfo: row }) => {
      const isPiece = row?.type === ItemConst.BIG_TYPE_1;
      return isPiece && row.inventorytype >= first && row.inventorytype <= last;
    });
}

/** Hands extra attributes of one piece on to another of the same slot. */
export class StrengthTransferPanel extends UI_TransferView {
  private currItem1: SItem | null = null;
  private currItem2: SItem | null = null;
  private attList1: Entry[] = [];
  private attList2: Entry[] = [];
  /** Entries of the source that the target shall get. */
  private checkEntryIds: number[] = [];
  private equipAry: SItem[] = [];
  private bagAry: SItem[] = [];
  /** A thing and gold. */
  private costs: Cost[] = [];
  private readonly scope = new Scope(this);

  protected override onConstruct(): void {
    helpOnClick(this.m_btnTips);
    for (const cell of this.bigCells) cell.isShowClickTips = false;
    this.m_equip1.onClick(this, () => this.drop(true));
    this.m_equip2.onClick(this, () => this.drop(false));
    this.m_list.itemRenderer = (i, cell) => this.showPiece(this.equipAry[i], cell as UI_TranItemBtn);
    this.m_bagList.itemRenderer = (i, cell) => this.showPiece(this.bagAry[i], cell as UI_TranItemBtn);
    this.m_attrList1.itemRenderer = (i, cell) => this.showSource(this.attList1[i], cell as UI_AttItem);
    this.m_attrList2.itemRenderer = (i, cell) => this.showTarget(this.attList2[i], cell as UI_AttItem);
    this.m_btnGo.onClick(this, this.transfer);
  }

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

  /** Attributes or skills of the chosen entries. */
  private get checkTypeAry(): number[] {
    const chosen = this.attList1.filter(([id]) => this.checkEntryIds.includes(id));
    return [...new Set(chosen.map(kindOf).filter((kind) => kind > 0))];
  }

  private get bigCells(): ItemBigGrid[] {
    return [this.m_equip1 as ItemBigGrid, this.m_equip2 as ItemBigGrid];
  }

  private clearData(withLists = false): void {
    this.currItem1 = this.currItem2 = null;
    this.checkEntryIds = [];
    if (withLists) {
      this.equipAry = [];
      this.bagAry = [];
      this.m_list.numItems = this.m_bagList.numItems = 0;
    }
    this.showChoice();
  }

  private onResult(result: number): void {
    if (result !== 0) {
      // The target's next record has another reason.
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

  // Choosing pieces

  private isBarred(item: SItem): boolean {
    const { currItem1: source, currItem2: target } = this;
    if (entriesOf(item).length === 0) return true;
    if (source && typeOf(source) !== typeOf(item)) return true;
    return source !== null && target !== null && !this.isChosen(item);
  }

  private isChosen({ id }: SItem): boolean {
    return id === this.currItem1?.id || id === this.currItem2?.id;
  }

  private showPiece(item: SItem | undefined, cell: UI_TranItemBtn): void {
    const grid = cell.m_item as ItemGrid;
    grid.isShowClickTips = false;
    grid.setData(item ?? null, item?.index ?? 0, item?.containerId ?? -1);
    const isBarred = item !== undefined && this.isBarred(item);
    cell.m_c1.selectedIndex = isBarred ? 1 : 0;
    cell.m_c2.selectedIndex = item && this.isChosen(item) ? 1 : 0;
    cell.touchable = item !== undefined && !isBarred;
    cell.unlistenAll(this);
    if (item) cell.onClick(this, () => this.toggle(item));
  }

  private toggle(item: SItem): void {
    if (this.isBarred(item)) return;
    if (item.id === this.currItem1?.id) this.drop(true);
    else if (item.id === this.currItem2?.id) this.drop(false);
    else {
      if (this.currItem1) this.currItem2 = item;
      else this.currItem1 = item;
      this.showChoice();
      this.refreshPieces();
    }
  }

  /** Takes the target back, or the source and with it the target. */
  private drop(both: boolean): void {
    if (both) this.currItem1 = null;
    this.currItem2 = null;
    this.checkEntryIds = [];
    this.showChoice();
    this.refreshPieces();
  }

  private showChoice(): void {
    const [source, target] = this.bigCells;
    source.setData(this.currItem1);
    target.setData(this.currItem2);
    this.attList1 = entriesOf(this.currItem1);
    this.attList2 = entriesOf(this.currItem2);
    this.showCost();
  }

  // Choosing attributes

  private showSource(entry: Entry, cell: UI_AttItem): void {
    const [id, level] = entry;
    cell.m_txtDesc.text = EquipEntryUtil.ins().getDanAttTips(id, level, '');
    cell.m_c1.selectedIndex = this.currItem2 ? 1 : 0;
    cell.m_checkMc.selected = this.checkEntryIds.includes(id);
    cell.m_checkMc.unlistenAll(this);
    cell.m_checkMc.listen('change', this, () => this.check(id, cell.m_checkMc.selected));
  }

  private check(id: number, isOn: boolean): void {
    const others = this.checkEntryIds.filter((one) => one !== id);
    this.checkEntryIds = isOn ? [...others, id] : others;
    this.showCost();
  }

  /** Entries that the chosen ones will replace stand out. */
  private showTarget([id, level]: Entry, cell: UI_AttItem): void {
    cell.m_c1.selectedIndex = 0;
    const color = this.isReplaced([id, level]) ? MATCH : PLAIN;
    cell.m_txtDesc.text = EquipEntryUtil.ins().getDanAttTips(id, level, '', color);
  }

  private isReplaced(entry: Entry): boolean {
    const { checkEntryIds, checkTypeAry } = this;
    if (checkEntryIds.length === 0 || !EquipEntryUtil.ins().getEntryCfg(...entry)) return false;
    if (checkTypeAry.includes(kindOf(entry))) return true;
    const known = this.attList2.map(kindOf);
    return checkTypeAry.filter((kind) => known.includes(kind)).length !== checkEntryIds.length;
  }

  private showCost(): void {
    const { currItem1: source, currItem2: target, checkEntryIds } = this;
    if (!source) this.m_c1.selectedIndex = State.none;
    else if (!target) this.m_c1.selectedIndex = State.source;
    else this.m_c1.selectedIndex = checkEntryIds.length > 0 ? State.chosen : State.both;
    this.m_attrList1.numItems = this.attList1.length;
    this.m_attrList2.numItems = this.attList2.length;
    const advance = source?.getLocalInfo?.advance ?? 0;
    const row = source ? EquipEntryUtil.ins().getLongTransferCfg(advance, checkEntryIds.length) : undefined;
    this.costs = row ? [row.cost[0], [ItemConst.JIN_BI, row.gold]] : [];
    for (const [i, [cell, text]] of [
      [this.m_item1, this.m_txtCost1] as const,
      [this.m_item2, this.m_txtCost2] as const,
    ].entries()) {
      const cost = this.costs[i];
      (cell as ItemGrid).setData(cost ? itemOf(cost[0]) : null);
      if (cost) showNeed(text, cost, COST_LOOK);
      else text.text = '';
    }
  }

  private transfer(): void {
    const { currItem1: source, currItem2: target, checkEntryIds } = this;
    const missing = [source, target, checkEntryIds.length].findIndex((one) => !one);
    if (!source || !target || missing >= 0) {
      notices.tip(Lang.get(`equipTransfer_tips${missing + 1}`));
      return;
    }
    if (!canPay(this.costs)) return;
    EquipEntryUtil.longEquipId = target.id;
    ForgingTransferService.ins().reqLongTransfer(source.id, target.id, checkEntryIds);
  }
}
