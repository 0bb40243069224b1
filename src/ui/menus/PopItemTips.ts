import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Direction } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { BaseView } from '../../core/windows/BaseView';
import { Stage } from '../../engine';
import { UI_PopItemTips } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import type { ItemClick } from '../../toolkit';
import { arrows } from '../guide/FreeArrows';
import type { ItemTipsCom } from '../tips/ItemTipsCom';
import { TipManager, type TipsToReturnTo } from '../tips/TipManager';
import { composeBranded } from './brandedCompose';
import { itemActions } from './itemActions';
import { getMenuList, getYaoShuangMenu } from './itemMenus';
import { ItemKey, type MenuEntry, type MenuRequest } from './menuKeys';
import { ObtainChannels } from './ObtainChannels';

const WIDTH = 335;
const ROW = 52;
const Side = { none: 0, actions: 1, channels: 2 } as const;
/** Rows of `CommonParams` with the first pieces of the branded sets. */
const [SIX_PIECES, FOUR_PIECES] = [110, 111];
const { menuKey53: FORGE, menuKey54: RANK_UP } = ItemKey;
/** The main task that teaches to forge. */
const FORGING_TASK = 250;

const isFourPiece = (item: SItem) => item.getLocalInfo?.subtype === ItemConst.SUBTYPE_1_15;

declare module '../../core/windows/featurePopups' {
  interface FeaturePopups {
    PopItemTips: PopItemTips;
  }
}

/** Tells all about an item: what it is, what is worn in its place, what to do with it and how to get it. */
export class PopItemTips extends BaseView<UI_PopItemTips> {
  readonly itemWidth = WIDTH;
  private _data: SItem | null = null;
  private _other: SItem | null = null;
  private _invent = -1;
  private _isShowChannel = false;
  private _hasEquip = false;
  private isRimeMenu = false;
  private comItemId = -1;
  private needTurn = 0;
  private menu: MenuRequest | null = null;
  private menuAry: MenuEntry[] = [];
  private channels!: ObtainChannels;

  constructor() {
    super(UI_PopItemTips);
    this.modal = true;
    this.name = GConst.POPKEY;
    this.isClearRes = false;
  }

  get itemHeight(): number {
    return this.view
      ? Math.max(this.view.m_bgLoader.height, this.isCompared ? this.view.m_bgLoader2.height : 0)
      : 0;
  }

  override InitUI(): void {
    const { view } = this;
    this.channels = new ObtainChannels(view.m_chanMc, () => {
      TipManager.ins().lastTipsData = null;
      this.hideImmediately();
    });
    view.m_popList.itemRenderer = (i, button) => {
      button.text = this.menuAry[i].label;
    };
    view.m_popList.listen<ItemClick>('clickItem', this, ({ index }) =>
      this.onItemClick(this.menuAry[index].data),
    );
    view.m_getBtn.onClick(this, () =>
      this.turnTo(view.m_c3.selectedIndex === Side.channels ? this.restingSide : Side.channels),
    );
    view.m_chanMc.m_shouBtn.onClick(this, () => this.turnTo(this.restingSide));
    this.fill();
  }

  /** Takes what to show; before the window is built it is kept. */
  update(
    item: SItem,
    worn: SItem | null,
    channelKey: number,
    showsChannels: boolean,
    hasEquip: boolean,
    isBranded: boolean,
  ): void {
    this._data = item;
    this._other = worn;
    this._invent = channelKey;
    this._isShowChannel = showsChannels;
    this._hasEquip = hasEquip;
    this.isRimeMenu = isBranded;
    this.menu = null;
    if (this.view) this.fill();
  }

  /** Offers what can be done with the item where it was clicked. */
  showPop(max: number, min: number): void {
    if (this._data?.isOther) return;
    this.menu = { max, min };
    if (this.view && this._data?.getLocalInfo) this.fillMenu(this._data, this.menu);
  }

  override onHide(): void {
    const { view } = this;
    this.menu = null;
    this.menuAry = [];
    view.m_popList.numItems = 0;
    view.m_c3.selectedIndex = Side.none;
    this.channels.clear();
    for (const body of [this.body, this.otherBody]) body.upEffect(0);
    view.m_bgLoader.url = view.m_bgLoader2.url = '';
    this.dropArrow();
    this.notify(GameEvent.ITEM_TIPS_REMOVE);
  }

  override onResize(): void {
    this.place();
  }

  private get body(): ItemTipsCom {
    return this.view.m_itemCon as ItemTipsCom;
  }

  private get otherBody(): ItemTipsCom {
    return this.view.m_itemCon2 as ItemTipsCom;
  }

  private get isCompared(): boolean {
    return this.view.m_c1.selectedIndex === 1;
  }

  /** What stands beside the item while its channels are folded. */
  private get restingSide(): number {
    return this.menuAry.length > 0 ? Side.actions : Side.none;
  }

  private fill(): void {
    const { _data: item, _other: worn, view } = this;
    if (!item?.getLocalInfo) return;
    const offersBranded = this.isRimeMenu && this.findBranded(item);
    this.menuAry = [];
    view.m_popList.numItems = 0;
    view.m_c3.selectedIndex = Side.none;
    // A plain one forgets the branded piece that was shown before.
    const context = this.context(item);
    this.body.update(item, this.comItemId, context, this._isShowChannel);
    view.m_isEquip.visible = item.containerId === BagModel.ID_EQUIP && BagModel.ins().isMyEquip(item.id);
    this.showBackground(view.m_bg, view.m_bgLoader, this.body, item, true);
    view.m_c1.selectedIndex = worn ? 1 : 0;
    if (worn) {
      this.otherBody.update(worn);
      const isEquipment = worn.getLocalInfo?.type === ItemConst.BIG_TYPE_1;
      this.showBackground(view.m_bg2, view.m_bgLoader2, this.otherBody, worn, isEquipment);
    }
    this.fillChannels(item);
    if (offersBranded) this.showPop(-1, -1);
    else if (this.menu) this.fillMenu(item, this.menu);
    this.place();
  }

  private showBackground(
    plain: UI_PopItemTips['m_bg'],
    coloured: UI_PopItemTips['m_bgLoader'],
    body: ItemTipsCom,
    item: SItem,
    isShown: boolean,
  ): void {
    const height = body.itemHeight + body.y;
    plain.height = coloured.height = height;
    const quality = item.getLocalInfo?.quality ?? 0;
    coloured.url = isShown ? ResUrl.getUiImageUrl(`itemTip_bg${quality}`, 'common') : '';
  }

  private fillChannels(item: SItem): void {
    const { _invent: slot, channels, view } = this;
    const isKnown = channels.take(slot > 0 ? slot : item.configId);
    view.m_c2.selectedIndex = isKnown && channels.isOffered ? 1 : 0;
    if (isKnown && (slot > 0 || this._isShowChannel)) this.turnTo(Side.channels);
  }

  private turnTo(side: number): void {
    if (side === Side.channels) this.channels.show();
    this.view.m_c3.selectedIndex = side;
    this.place();
  }

  private fillMenu(item: SItem, { max, min }: MenuRequest): void {
    const { view } = this;
    this.menuAry = this.isRimeMenu ? this.brandedMenu(item) : getMenuList(max, min, item);
    view.m_popList.numItems = this.menuAry.length;
    view.m_popList.height = Math.max(ROW * this.menuAry.length - 4, 0);
    if (view.m_c3.selectedIndex !== Side.channels) view.m_c3.selectedIndex = this.restingSide;
    this.dropArrow();
    if (this.teachesToForge(item)) arrows.show(view.m_popList, Direction.bottom);
    this.place();
  }

  // The branded sets

  /** Finds what the piece becomes; false when it is the last of its chain. */
  private findBranded(item: SItem): boolean {
    const { ItemsCompose } = ConfigData.ins();
    const row = ItemsCompose[item.configId];
    const next = row?.nextId ?? 0;
    this.comItemId = this._hasEquip ? (next > 0 ? next : -1) : item.configId;
    this.needTurn = (this._hasEquip ? ItemsCompose[next] : row)?.needTurn ?? 0;
    return this.comItemId > 0;
  }

  private context(item: SItem): TipsToReturnTo | null {
    if (!this.isRimeMenu) {
      this.comItemId = -1;
      return null;
    }
    return { data: item, isShowChannel: this._isShowChannel, hasEquip: this._hasEquip, isRimeMenu: true };
  }

  private brandedMenu(item: SItem): MenuEntry[] {
    return getYaoShuangMenu(this.comItemId, isFourPiece(item) ? FOUR_PIECES : SIX_PIECES);
  }

  /** The main task wants the player to forge this piece. */
  private teachesToForge(item: SItem): boolean {
    const isForgeable = this.isRimeMenu && this.menuAry[0]?.data === FORGE && !isFourPiece(item);
    return isForgeable && TaskTraceModel.ins().taskState === FORGING_TASK;
  }

  private dropArrow(): void {
    arrows.stop(this.view.m_popList);
  }

  private onItemClick(key: number): void {
    const { _data: item } = this;
    if (!item) return;
    if (key === FORGE || key === RANK_UP) {
      this.onComposeYaoShuang(item);
      return;
    }
    this.hideImmediately();
    itemActions[key]?.(item);
  }

  private onComposeYaoShuang(item: SItem): void {
    const { comItemId: made, needTurn } = this;
    const returnTo = this.context(item);
    const outcome = composeBranded(made, needTurn, (missing) =>
      TipManager.ins().showObtainAlert(missing, true, returnTo),
    );
    if (outcome === 'sent') this.hideImmediately();
    else if (outcome === 'diamonds' && this.view.m_c2.selectedIndex === 1) this.turnTo(Side.channels);
  }

  private place(): void {
    if (!this.view) return;
    this.setXY(Math.trunc((Stage.width - WIDTH) / 2), Math.trunc((Stage.height - this.itemHeight) / 2));
  }
}
