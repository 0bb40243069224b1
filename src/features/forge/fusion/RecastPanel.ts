import { ItemConst } from '../../../core/constants/ItemConst';
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { type UI_Component15, type UI_Component16, UI_recastPanel } from '../../../gen/Furnace';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { MergeModel, recastCosts } from '../../../model/equipment/MergeModel';
import { FULL_LEVEL, type MergeEntry, mergeEntriesOf } from '../../../model/equipment/mergeData';
import { type Cost, isEnough } from '../../../model/item/cost';
import { BagEvent } from '../../../model/item/events';
import { itemOf, type SItem } from '../../../model/item/SItem';
import { canPay, showNeed } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { helpOnClick } from '../../../ui/helpOnClick';
import { TipManager } from '../../../ui/tips/TipManager';
import { PieceList } from './PieceList';
import { bySlot, REFRESH_MS, Receipt } from './pieces';

/** Pages of the panel. */
const State = {
  /** No piece is chosen. */
  empty: 0,
  plain: 1,
  /** Some attributes are locked. */
  locked: 2,
  /** The player must choose between the old and the new attributes. */
  result: 3,
} as const;
/** The player's choice after a recast. */
const Choice = { keepOld: 0, takeNew: 1 } as const;
/** Colours of a price: enough, and too little. */
const COLORS = ['#00FF00', '#FF0000'] as const;
/** Effect after a recast. */
const EFFECT = { id: 91, x: 480, y: 200 };

/** Whether an attribute has the highest level. */
const isFull = ([, level]: MergeEntry) => level === FULL_LEVEL;

/**
 * The page on which the player recasts a fusion: he draws new attributes for it, and then chooses between the old and
 * the new ones. For ingots, he can lock attributes that shall stay.
 */
export class RecastPanel extends Panel(UI_recastPanel) {
  /** Milliseconds between two recasts. */
  readonly recastCD = 500;
  private selectEquip: SItem | undefined;
  private curMergeData: readonly MergeEntry[] = [];
  /** The new attributes while the player must choose; empty at other times. */
  private nextMergeData: readonly MergeEntry[] = [];
  /** Indices of the locked attributes. */
  private lockData: readonly number[] = [];
  private isCanRecast = true;
  private pieces!: PieceList;
  private effect!: UiEffect;
  private readonly receipt = new Receipt();

  override onShown(): void {
    const { scope } = this;
    this.m_c2.selectedIndex = 0;
    this.m_chbAuto.selected = MergeModel.ins().marksRecast;
    this.m_needMoney.setData(itemOf(ItemConst.JIN_BI));
    this.m_needGold.setData(itemOf(ItemConst.YUAN_BAO));
    this.pieces.open(scope);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => scope.once(REFRESH_MS, this.updatePanel));
    this.updatePanel();
  }

  override onHide(): void {
    this.receipt.forget();
    this.effect.clear();
    this.allowRecast();
    this.choose(undefined);
  }

  /** Lists all fusions: in worn pieces, in pieces of the pack, and materials. Those with most attributes come first. */
  updatePanel(): void {
    this.receipt.check();
    const lists = MergeModel.ins().getRecastLists();
    const counts = new Map(lists.flat().map((piece) => [piece, mergeEntriesOf(piece.mergeData).length]));
    const countOf = (piece: SItem) => counts.get(piece) ?? 0;
    this.pieces.fill(lists.flatMap((items) => items.sort((a, b) => countOf(b) - countOf(a) || bySlot(a, b))));
  }

  /** Shows the prices. Their colours tell whether the player has enough. */
  updateGoldColor(): void {
    const [material, gold] = this.costs;
    this.m_needMat.setData(material && itemOf(material[0]));
    if (material && gold) {
      showNeed(this.m_consume, material, { colors: COLORS });
      showNeed(this.m_consume2, gold, { colors: COLORS, needOnly: true });
    } else {
      this.m_consume.text = '';
      this.m_consume2.text = '';
    }
    showNeed(this.m_consume3, this.lockCost, { colors: COLORS, needOnly: true });
  }

  protected override onConstruct(): void {
    helpOnClick(this.m_qBtn);
    this.m_attAlert.m_frame1.m_closeButton.onClick(this, () => {
      this.m_c2.selectedIndex = 0;
    });
    this.m_list2.itemRenderer = (i, row) => this.showEntry(i, row);
    this.m_list3.itemRenderer = (i, row) => this.showResult(i, row);
    this.m_btnRecast.onClick(this, this.recast);
    this.m_btnSelect.onClick(this, () => this.decide(Choice.takeNew, '已选择新属性'));
    this.m_btnGiveup.onClick(this, () => this.decide(Choice.keepOld, '已选择原有属性'));
    this.m_countbtn.onClick(this, this.showWaysToMaterial);
    this.m_countbtn2.onClick(this, () => TipManager.ins().showObtainAlert(ItemConst.JIN_BI));
    this.m_chbAuto.listen('change', this, this.onReminder);
    this.effect = new UiEffect(this, { x: EFFECT.x, y: EFFECT.y });
    this.pieces = new PieceList(this.m_list, this.m_checkBtn, {
      choose: (piece) => this.choose(piece),
      renew: (piece) => this.renew(piece),
      choosesByFilter: true,
      isRed: (piece) => this.hasRed(piece),
    });
  }

  /**
   * Whether a piece has a red dot: the player must choose between its old and new attributes, or he can pay for a
   * recast and hasn't switched these red dots off.
   */
  private hasRed(piece: SItem): boolean {
    if (MergeModel.ins().hasRecastData([piece])) return true;
    return this.m_chbAuto.selected && MergeModel.ins().getItemCanRecast(piece);
  }

  /** Shows the player where he can get the material for a recast. */
  private showWaysToMaterial(): void {
    const [material] = this.costs;
    if (material) TipManager.ins().showObtainAlert(material[0]);
  }

  /** Stores whether red dots show that a recast is possible, and updates these red dots. */
  private onReminder(): void {
    MergeModel.ins().marksRecast = this.m_chbAuto.selected;
    this.pieces.refresh();
    Observer.ins().notify(ForgeEvent.UPDATE_RECAST_RED);
    // The red dots of the furnace's tab and icon depend on this setting, too.
    Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  private choose(piece: SItem | undefined): void {
    this.lockData = [];
    this.showPiece(piece);
  }

  /** Shows the new data of the piece after a recast or after the player's choice. The locks stay. */
  private renew(piece: SItem): void {
    const hadResult = this.nextMergeData.length > 0;
    this.showPiece(piece);
    if (!hadResult && this.nextMergeData.length > 0) this.effect.play(EFFECT.id);
  }

  private showPiece(piece: SItem | undefined): void {
    this.selectEquip = piece;
    this.curMergeData = mergeEntriesOf(piece?.mergeData);
    this.nextMergeData = mergeEntriesOf(piece?.recastMergeData);
    this.m_showBtn.setData(piece);
    this.updateUI();
  }

  private get state(): number {
    if (!this.selectEquip) return State.empty;
    if (this.nextMergeData.length > 0) return State.result;
    return this.lockData.length > 0 ? State.locked : State.plain;
  }

  /** Shows the page for the present state, the attributes and the prices. */
  private updateUI(): void {
    this.m_c1.selectedIndex = this.state;
    this.m_btnRecast.enabled = this.isCanRecast && this.costs.length > 0;
    this.m_list2.numItems = this.curMergeData.length;
    this.m_list3.numItems = this.curMergeData.length;
    this.updateGoldColor();
  }

  /** The material and the gold that a recast costs; empty if the piece can't be recast. */
  private get costs(): readonly Cost[] {
    const row = this.selectEquip && MergeModel.ins().getRecastCfgBySItem(this.selectEquip);
    return row ? recastCosts(row) : [];
  }

  /** The ingots that the locks cost. */
  private get lockCost(): Cost {
    const row = this.selectEquip && MergeModel.ins().getRecastCfgBySItem(this.selectEquip);
    return [ItemConst.YUAN_BAO, row?.lockNeed[this.lockData.length - 1] ?? 0];
  }

  private showEntry(index: number, row: UI_Component15): void {
    const { m_txtComp, m_c1, m_lockBtn, m_unlockBtn } = row;
    this.write(m_txtComp, this.curMergeData[index]);
    m_c1.selectedIndex = this.lockData.includes(index) ? 1 : 0;
    m_lockBtn.setClick(this, () => this.lock(index));
    m_unlockBtn.setClick(this, () => this.unlock(index));
  }

  /** Shows a new attribute. Before the recast, only the locked ones are known: they will stay. */
  private showResult(index: number, row: UI_Component16): void {
    const locked = this.lockData.includes(index) ? this.curMergeData[index] : undefined;
    this.write(row, this.nextMergeData[index] ?? locked);
  }

  /** Writes an attribute; `undefined` for one that isn't known yet. */
  private write(row: UI_Component16, entry: MergeEntry | undefined): void {
    row.m_c1.selectedIndex = entry ? 0 : 1;
    row.m_ismax.selectedIndex = entry && isFull(entry) ? 1 : 0;
    row.m_txtDesc.text = entry ? MergeModel.ins().getMergeOneTip(entry) : '';
  }

  /** Locks an attribute. At least one must stay unlocked. */
  private lock(index: number): void {
    if (this.state === State.result || this.lockData.includes(index)) return;
    if (this.lockData.length + 1 >= this.curMergeData.length) {
      notices.tip('无法锁定全部词条');
      return;
    }
    this.lockData = [...this.lockData, index];
    this.updateUI();
  }

  private unlock(index: number): void {
    if (this.state === State.result) return;
    this.lockData = this.lockData.filter((locked) => locked !== index);
    this.updateUI();
  }

  /** Recasts the fusion if the player can pay. Asks him first if he would lose an attribute of the highest level. */
  private recast(): void {
    const [material, gold] = this.costs;
    if (!this.selectEquip || !material) {
      notices.tip('请选择需要洗练的装备');
      return;
    }
    if (!hasEnough(material, '材料不足，无法洗练') || !hasEnough(gold, '金币不足，无法洗练')) return;
    if (!canPay([this.lockCost])) return;
    const losesFull = this.curMergeData.some((entry, i) => isFull(entry) && !this.lockData.includes(i));
    if (losesFull) {
      notices.confirm('有未锁定的满级词条，是否继续洗练？', this, this.send);
      return;
    }
    this.send();
    this.m_btnRecast.enabled = this.isCanRecast;
  }

  /** Sends the request, unless the last one was too recent. */
  private send(): void {
    const piece = this.selectEquip;
    if (!piece || this.state === State.result) return;
    if (!this.isCanRecast) {
      notices.tip('请不要频繁点击');
      return;
    }
    if (!FurnaceService.ins().recast(piece.id, this.lockData)) return;
    this.isCanRecast = false;
    this.scope.once(this.recastCD, this.allowRecast);
    this.receipt.expect(piece, '洗练完成', [...this.costs, this.lockCost]);
  }

  private allowRecast(): void {
    this.isCanRecast = true;
    this.m_btnRecast.enabled = this.costs.length > 0;
  }

  /** Tells the server whether the player takes the new attributes. */
  private decide(choice: number, text: string): void {
    if (this.selectEquip && FurnaceService.ins().chooseRecast(this.selectEquip.id, choice)) notices.tip(text);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_recastPanel.URL]: RecastPanel;
  }
}

/** Whether the player has enough of something. If not, also shows `text` and where to get it. */
function hasEnough(cost: Cost, text: string): boolean {
  if (isEnough(cost)) return true;
  notices.tip(text);
  TipManager.ins().showObtainAlert(cost[0]);
  return false;
}
