import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { BagBinder, UI_BagRecoverView, type UI_bagItem, type UI_RecoveryNode } from '../../../gen/Bag';
import { BagModel } from '../../../model/item/BagModel';
import { EquipComparison } from '../../../model/item/EquipComparison';
import { BagEvent, ItemEvent } from '../../../model/item/events';
import { ItemService } from '../../../model/item/ItemService';
import { type EquipRecoverRow, type EquipTypeVo, RecycleModel } from '../../../model/item/RecycleModel';
import { isBlank, isFused, type SItem } from '../../../model/item/SItem';
import { sumUp } from '../../../model/item/sumUp';
import { PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { BagBinderEx } from '../../bag/BagBinderEx';
import { TaskService } from '../../task/TaskService';
import { BagRecoverTips } from './BagRecoverTips';

/** `attribute` of the main task that is finished when the player opens this window. */
const RECYCLING_TASK = 5;
/** Number of groups on one page of the list. */
const KINDS_SHOWN = 14;
/** Width of a page in pixels. */
const PAGE_WIDTH = 358;
/** Page of a cell whose item will be recycled. */
const MARKED = 1;

/**
 * The window in which the player recycles items of the pack: they disappear, and he gets rewards. He also chooses which
 * groups of items are marked for that when the window opens.
 */
export class BagRecoverWin extends BaseView<UI_BagRecoverView> {
  /** Items in the pack that can be recycled. */
  private bagAry: SItem[] = [];
  /** The groups of items. */
  private peiAry: readonly EquipTypeVo[] = [];
  /** Number of pages in the list of groups. */
  private maxPage = 1;
  /** Ids of the marked items. */
  private sendIds: number[] = [];
  /** The rewards for the marked items. */
  private nodeAry: [itemId: number, count: number][] = [];
  private tips: BagRecoverTips | null = null;
  /** Items that the player has marked (true) or unmarked (false) himself since the window opened, by the item's id. */
  private readonly markedByHand = new Map<number, boolean>();

  constructor() {
    super(UI_BagRecoverView);
    this.modal = true;
    this.isClearRes = false;
    this.center(true);
    BagBinder.bindAll();
    BagBinderEx.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    RecycleModel.ins().initAutoSet();
    view.m_bagList.itemRenderer = (i, cell) => this.onBagItemHander(i, cell);
    view.m_list.itemRenderer = (i, node) => this.onListNodeHander(i, node);
    view.m_reward.itemRenderer = (i, node) => node.setData(...this.nodeAry[i]);
    view.m_list.listen('scroll', this, this.onListChangeHander);
    view.m_selectBtn.onClick(this, this.onAotoHander);
    view.m_selectBtn2.onClick(this, this.onJiPinHander);
    view.m_recoveryBtn.onClick(this, this.onRecycleClick);
    view.m_leftBtn.onClick(this, () => view.m_list.scrollBy(-PAGE_WIDTH, { animated: true }));
    view.m_rightBtn.onClick(this, () => view.m_list.scrollBy(PAGE_WIDTH, { animated: true }));
    this.peiAry = RecycleModel.ins().getTypeList();
    this.maxPage = Math.ceil(this.peiAry.length / KINDS_SHOWN);
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(ItemEvent.ON_RECOVER_SET_UPDATE, this.updateSelectBox);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.onUpdateBagPanel);
    scope.on(BagEvent.RECOVERY_ITEM_BACK, this.onUpdateBagPanel);
    scope.on(GameEvent.UPDATE_PRIVILEGE_CARD, this.updatePrivilegeTipsShow);
    view.m_selectBtn.selected = RecycleModel.ins().isAutoRecNews;
    view.m_selectBtn2.selected = RecycleModel.ins().isAutoJiPinNews;
    this.bagAry = RecycleModel.ins().getCanRecoAry();
    this.updateSelectBox();
    this.onListChangeHander();
    this.updatePrivilegeTipsShow();
    const tasks = TaskTraceModel.ins();
    const isRecyclingTask = tasks.getTaskVoById(tasks.taskId)?.attribute === RECYCLING_TASK;
    if (isRecyclingTask) TaskService.ins().handIn(0);
  }

  override onHide(): void {
    this.markedByHand.clear();
    this.tips?.hideImmediately();
  }

  private onBagItemHander(index: number, view: UI_bagItem): void {
    const item = this.bagAry[index];
    const cell = view.m_item;
    const job = item?.itemJob ?? 0;
    cell.isShowClickTips = false;
    cell.setData(item);
    view.data = item;
    view.m_myjob.visible = item?.getLocalInfo?.type === 1 && job > 0 && job !== GConst.MYJOB;
    const isMarked = item !== undefined && (this.markedByHand.get(item.id) ?? this.isWanted(item));
    view.m_c1.selectedIndex = isMarked ? MARKED : 0;
    view.setClick(this, () => this.toggleMark(view, item));
  }

  /** Marks an item, or removes its mark. */
  private toggleMark(view: UI_bagItem, item: SItem | undefined): void {
    if (!item) return;
    const isMarked = view.m_c1.selectedIndex !== MARKED;
    view.m_c1.selectedIndex = isMarked ? MARKED : 0;
    this.markedByHand.set(item.id, isMarked);
    this.upReard();
  }

  /**
   * Whether an item is marked without a click, because the player has chosen its kind. Insured and fused pieces never
   * are, nor pieces that are better than the worn ones.
   */
  private isWanted(item: SItem): boolean {
    if (item.insurance > 0 || isFused(item)) return false;
    const job = item.getLocalInfo?.allowableclass ?? 0;
    const isForOwnJob = job === 0 || job === GConst.MYJOB;
    if (isForOwnJob && EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP)) return false;
    const settings = RecycleModel.ins();
    const hasExtraAttributes = !isBlank(item.longData);
    if (hasExtraAttributes && !settings.isAutoJiPinNews) return false;
    return settings.getItemSelected(item.configId, item.bind);
  }

  /** Shows the rewards for the marked items. */
  private upReard(): void {
    const cells = this.view.m_bagList;
    const isMarked = (_item: SItem, i: number) => cells.getItem(i)?.m_c1.selectedIndex === MARKED;
    const marked = this.bagAry.slice(0, cells.numItems).filter(isMarked);
    const rewards = marked.flatMap(({ configId, bind, num }) => {
      const reward = RecycleModel.ins().getRecoCfgByItemAndBind(configId, bind)?.reward ?? [];
      return reward.map(([item, count]) => [item, count * num] as const);
    });
    this.sendIds = marked.map(({ id }) => id);
    this.nodeAry = sumUp(rewards);
    this.view.m_reward.numItems = this.nodeAry.length;
    this.view.m_none.visible = this.nodeAry.length === 0;
    this.view.m_recoveryBtn.grayed = marked.length === 0;
  }

  /** Updates the items after the bag has changed. If there is nothing left to recycle, the window closes. */
  private onUpdateBagPanel(): void {
    this.bagAry = RecycleModel.ins().getCanRecoAry();
    if (this.bagAry.length === 0) this.hide();
    else this.onUpdateBagShow();
  }

  private onUpdateBagShow(): void {
    this.view.m_bagList.numItems = BagModel.totalNumBag;
    this.upReard();
  }

  private updateSelectBox(): void {
    this.onUpdateBagShow();
    this.view.m_list.numItems = this.peiAry.length;
  }

  private onListNodeHander(index: number, node: UI_RecoveryNode): void {
    const kind = this.peiAry[index];
    node.m_nameTxt.text = `<a href='event:${kind.type}'>${kind.name}</a>`;
    node.m_checkBtn.selected = RecycleModel.ins().getTypeSected(kind.type);
    node.m_nameTxt.setClick(this, () => this.showRecTips(RecycleModel.ins().getTypeAllList(kind.type)));
    node.m_checkBtn.setClick(this, () => this.onListCheckHander(node, kind));
  }

  /** Chooses a whole group, or cancels that. Groups of rare items can't be chosen as a whole. */
  private onListCheckHander({ m_checkBtn }: UI_RecoveryNode, { type, name, allChoose }: EquipTypeVo): void {
    if (m_checkBtn.selected && !allChoose) {
      notices.tip(`${name}比较珍稀，无法一键回收，请玩家自己点选`);
      m_checkBtn.selected = false;
      return;
    }
    RecycleModel.ins().onModifyRecSet(type, m_checkBtn.selected);
    this.save();
  }

  /** Shows an arrow on each side of the list that has more groups. */
  private onListChangeHander(): void {
    const { m_list, m_leftBtn, m_rightBtn } = this.view;
    const page = Math.round(m_list.scrolled / PAGE_WIDTH);
    m_leftBtn.visible = page > 0;
    m_rightBtn.visible = page < this.maxPage - 1;
  }

  /** Opens a list of all items in a group. */
  private showRecTips(rows: readonly EquipRecoverRow[]): void {
    if (rows.length === 0) {
      this.tips?.hideImmediately();
      return;
    }
    this.tips ??= new BagRecoverTips();
    this.tips.onSetList(rows);
    if (!this.tips.isShowing) this.tips.show();
  }

  /** Shows a hint if the player lacks the privilege for automatic recycling. */
  private updatePrivilegeTipsShow(): void {
    this.view.m_c1.selectedIndex = PrivilegeCardModel.ins().checkAutoRecover() ? 0 : 1;
  }

  /** Switches automatic recycling on or off. It needs a privilege card. */
  private onAotoHander(): void {
    const { m_selectBtn } = this.view;
    if (m_selectBtn.selected && !PrivilegeCardModel.ins().checkAutoRecover()) {
      m_selectBtn.selected = false;
      notices.tip(Lang.get('huanshen_yueka'));
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD);
      return;
    }
    RecycleModel.ins().isAutoRecNews = m_selectBtn.selected;
    AssistSettingManager.ins().onSaveRecData();
    if (!m_selectBtn.selected) return;
    this.upReard();
    this.onHuiShouHander();
  }

  /** Decides whether pieces with extra attributes are marked, too. */
  private onJiPinHander(): void {
    RecycleModel.ins().isAutoJiPinNews = this.view.m_selectBtn2.selected;
    this.save();
  }

  /** Saves the settings, and marks the items again. */
  private save(): void {
    AssistSettingManager.ins().onSaveRecData();
    this.onUpdateBagShow();
  }

  private onRecycleClick(): void {
    if (this.sendIds.length === 0) notices.tip(this.view.m_none.text);
    else this.onHuiShouHander();
  }

  /** Recycles the marked items, and remembers the rewards until the answer comes. */
  private onHuiShouHander(): void {
    if (this.sendIds.length > 0 && ItemService.ins().onRecycle(this.sendIds))
      RecycleModel.ins().recEquipAry = this.nodeAry;
  }
}
