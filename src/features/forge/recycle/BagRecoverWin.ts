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
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { BagBinderEx } from '../../bag/BagBinderEx';
import type { RecRewardNode } from '../../bag/RecRewardNode';
import { TaskService } from '../../task/TaskService';
import { BagRecoverTips } from './BagRecoverTips';

/** The main task is to look in here. */
const RECYCLING_TASK = 5;
/** Kinds on one page of the list, and how far the arrows turn it. */
const KINDS_SHOWN = 14;
const PAGE_WIDTH = 358;
const MARKED = 1;

/** Turns things from the pack into what they are worth, and keeps what the player wants turned. */
export class BagRecoverWin extends BaseView<UI_BagRecoverView> {
  private bagAry: SItem[] = [];
  private peiAry: readonly EquipTypeVo[] = [];
  private maxPage = 1;
  private sendIds: number[] = [];
  private nodeAry: [itemId: number, count: number][] = [];
  private tips: BagRecoverTips | null = null;
  /** What the player decided by hand about single things, while the window shows. */
  private readonly byHand = new Map<number, boolean>();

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
    view.m_bagList.itemRenderer = (i, cell) => this.onBagItemHander(i, cell as UI_bagItem);
    view.m_list.itemRenderer = (i, node) => this.onListNodeHander(i, node as UI_RecoveryNode);
    view.m_reward.itemRenderer = (i, node) => (node as RecRewardNode).setData(...this.nodeAry[i]);
    view.m_list.listen('scroll', this, this.onListChangeHander);
    view.m_selectBtn.onClick(this, this.onAotoHander);
    view.m_selectBtn2.onClick(this, this.onJiPinHander);
    view.m_recoveryBtn.onClick(this, () => {
      if (this.sendIds.length === 0) notices.tip(view.m_none.text);
      else this.onHuiShouHander();
    });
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
    if (tasks.getTaskVoById(tasks.taskId)?.attribute === RECYCLING_TASK) TaskService.ins().handIn(0);
  }

  override onHide(): void {
    this.byHand.clear();
    this.tips?.hideImmediately();
  }

  // The pack

  private onBagItemHander(index: number, view: UI_bagItem): void {
    const item = this.bagAry[index];
    const cell = view.m_item as ItemBigGrid;
    const job = item?.itemJob ?? 0;
    cell.isShowClickTips = false;
    cell.setData(item);
    view.data = item;
    view.m_myjob.visible = item?.getLocalInfo?.type === 1 && job > 0 && job !== GConst.MYJOB;
    view.m_c1.selectedIndex = item && (this.byHand.get(item.id) ?? this.isWanted(item)) ? MARKED : 0;
    view.setClick(this, () => {
      if (!item) return;
      view.m_c1.selectedIndex = MARKED - view.m_c1.selectedIndex;
      this.byHand.set(item.id, view.m_c1.selectedIndex === MARKED);
      this.upReard();
    });
  }

  /** What is better than the worn piece, insured, or holds something melted is never marked by itself. */
  private isWanted(item: SItem): boolean {
    if (item.insurance > 0 || isFused(item)) return false;
    const settings = RecycleModel.ins();
    const job = item.getLocalInfo?.allowableclass ?? 0;
    const isForMe = job === 0 || job === GConst.MYJOB;
    if (isForMe && EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP)) return false;
    const isPremium = !isBlank(item.longData);
    return (!isPremium || settings.isAutoJiPinNews) && settings.getItemSelected(item.configId, item.bind);
  }

  private upReard(): void {
    const cells = this.view.m_bagList;
    const isMarked = (_item: SItem, i: number) =>
      (cells.getItem(i) as UI_bagItem | null)?.m_c1.selectedIndex === MARKED;
    const marked = this.bagAry.slice(0, cells.numItems).filter(isMarked);
    const rewards = marked.flatMap(({ configId, bind, num }) => {
      const { reward = [] } = RecycleModel.ins().getRecoCfgByItemAndBind(configId, bind) ?? {};
      return reward.map(([item, count]) => [item, count * num] as const);
    });
    this.sendIds = marked.map(({ id }) => id);
    this.nodeAry = sumUp(rewards);
    this.view.m_reward.numItems = this.nodeAry.length;
    this.view.m_none.visible = this.nodeAry.length === 0;
    this.view.m_recoveryBtn.grayed = marked.length === 0;
  }

  private onUpdateBagPanel(): void {
    this.bagAry = RecycleModel.ins().getCanRecoAry();
    if (this.bagAry.length === 0) this.hide();
    else this.onUpdateBagShow();
  }

  private onUpdateBagShow(): void {
    this.view.m_bagList.numItems = BagModel.totalNumBag;
    this.upReard();
  }

  // What is wanted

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

  private onListCheckHander({ m_checkBtn }: UI_RecoveryNode, { type, name, allChoose }: EquipTypeVo): void {
    if (m_checkBtn.selected && !allChoose) {
      notices.tip(`${name}比较珍稀，无法一键回收，请玩家自己点选`);
      m_checkBtn.selected = false;
      return;
    }
    RecycleModel.ins().onModifyRecSet(type, m_checkBtn.selected);
    this.save();
  }

  private onListChangeHander(): void {
    const { m_list, m_leftBtn, m_rightBtn } = this.view;
    const page = Math.round(m_list.scrolled / PAGE_WIDTH);
    m_leftBtn.visible = page > 0;
    m_rightBtn.visible = page < this.maxPage - 1;
  }

  private showRecTips(rows: readonly EquipRecoverRow[]): void {
    if (rows.length === 0) {
      this.tips?.hideImmediately();
      return;
    }
    this.tips ??= new BagRecoverTips();
    this.tips.onSetList(rows);
    if (!this.tips.isShowing) this.tips.show();
  }

  private updatePrivilegeTipsShow(): void {
    this.view.m_c1.selectedIndex = PrivilegeCardModel.ins().checkAutoRecover() ? 0 : 1;
  }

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

  private onJiPinHander(): void {
    RecycleModel.ins().isAutoJiPinNews = this.view.m_selectBtn2.selected;
    this.save();
  }

  private save(): void {
    AssistSettingManager.ins().onSaveRecData();
    this.onUpdateBagShow();
  }

  private onHuiShouHander(): void {
    if (this.sendIds.length > 0 && ItemService.ins().onRecycle(this.sendIds))
      RecycleModel.ins().recEquipAry = this.nodeAry;
  }
}
