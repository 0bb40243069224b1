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
import { arrows } from '../guide/FreeArrows';
import type { ItemTipsCom } from '../tips/ItemTipsCom';
import { TipManager, type TipsToReturnTo } from '../tips/TipManager';
import { composeBranded } from './brandedCompose';
import { itemActions } from './itemActions';
import { getMenuList, getYaoShuangMenu } from './itemMenus';
import { ItemKey, type MenuEntry, type MenuRequest } from './menuKeys';
import { ObtainChannels } from './ObtainChannels';

const WIDTH = 335;
/** Height of a menu button with the gap below it. */
const ROW_HEIGHT = 52;
/** Pixels between two menu buttons. */
const ROW_GAP = 4;
/** What is shown beside the tip: a page of the controller `m_c3`. */
const Side = { none: 0, actions: 1, channels: 2 } as const;
/** Row of the table `CommonParams` that lists the first pieces of the branded set of six. */
const FIRST_OF_SIX = 110;
/** Row of the table `CommonParams` that lists the first pieces of the branded set of four. */
const FIRST_OF_FOUR = 111;
const { menuKey53: FORGE, menuKey54: RANK_UP } = ItemKey;
/** Id of the main task in which the player learns to forge a branded piece. */
const FORGING_TASK = 250;

/** Whether a piece belongs to the branded set of four. */
const isOfSetOfFour = (item: SItem) => item.getLocalInfo?.subtype === ItemConst.SUBTYPE_1_15;

declare module '../../core/windows/featurePopups' {
  interface FeaturePopups {
    PopItemTips: PopItemTips;
  }
}

/** What the pop-up of an item shows besides the item's tip. */
interface ItemTipOptions {
  /** The piece that the player wears in the same slot; null for none. */
  worn: SItem | null;
  /** Number of the equipment slot for which the ways to fill it are listed; −1 for the ways to get the item itself. */
  slotToFill: number;
  /** Whether the list of ways is open from the start. */
  showsChannels: boolean;
  /** For branded pieces: whether the player already has this one, so that the next one is offered. */
  hasEquip: boolean;
  /** Whether the pop-up offers to make a branded piece. */
  isBranded: boolean;
}

/**
 * The pop-up of an item. It shows the tip of the item, and beside it the piece that the player wears in the same slot.
 * It also has a menu of actions, or a list of ways to get the item.
 * For branded pieces (a kind of equipment) it can show the next better piece, with a menu that forges it.
 */
export class PopItemTips extends BaseView<UI_PopItemTips> {
  readonly itemWidth = WIDTH;
  private _data: SItem | null = null;
  /** The piece that the player wears in the same slot; null for none. */
  private _other: SItem | null = null;
  /**
   * If the pop-up lists the ways to fill an equipment slot: the number of this slot. −1 if it lists the ways to get the
   * item itself.
   */
  private _invent = -1;
  /** Whether the list of ways is open from the start. */
  private _isShowChannel = false;
  /** Whether the player already has this branded piece. Then the pop-up offers to make the next one. */
  private _hasEquip = false;
  /** Whether the pop-up offers to make a branded piece. */
  private isRimeMenu = false;
  /** Id of the branded piece that can be made; −1 for none. */
  private comItemId = -1;
  /** The reincarnation level that the player needs to make it. */
  private needTurn = 0;
  /** The menu for which the window with the clicked item has asked; null for none. */
  private menu: MenuRequest | null = null;
  private menuAry: MenuEntry[] = [];
  private channels!: ObtainChannels;

  constructor() {
    super(UI_PopItemTips);
    this.modal = true;
    this.name = GConst.POPKEY;
    this.isClearRes = false;
  }

  /** Height of the taller one of the two tips. */
  get itemHeight(): number {
    if (!this.view) return 0;
    const { m_bgLoader, m_bgLoader2, m_c1 } = this.view;
    const showsWorn = m_c1.selectedIndex === 1;
    return Math.max(m_bgLoader.height, showsWorn ? m_bgLoader2.height : 0);
  }

  override InitUI(): void {
    const { view } = this;
    this.channels = new ObtainChannels(view.m_chanMc, () => this.onWayChosen());
    view.m_popList.itemRenderer = (i, button) => {
      button.text = this.menuAry[i].label;
    };
    view.m_popList.listen('clickItem', this, ({ index }) => this.onItemClick(this.menuAry[index].data));
    view.m_getBtn.onClick(this, this.toggleChannels);
    view.m_chanMc.m_shouBtn.onClick(this, () => this.showSide(this.sideWithoutChannels));
    this.fill();
  }

  /** Sets the item. If the content of the window doesn't exist yet, `InitUI` shows the item later. */
  update(item: SItem, options: ItemTipOptions): void {
    this._data = item;
    this._other = options.worn;
    this._invent = options.slotToFill;
    this._isShowChannel = options.showsChannels;
    this._hasEquip = options.hasEquip;
    this.isRimeMenu = options.isBranded;
    this.menu = null;
    if (this.view) this.fill();
  }

  /** Shows the menu of actions. `max` is the type of menu (`MenuType`), and `min` the kind within that type. */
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
    for (const tip of [this.tip, this.wornTip]) tip.upEffect(0);
    view.m_bgLoader.url = '';
    view.m_bgLoader2.url = '';
    this.removeArrow();
    this.notify(GameEvent.ITEM_TIPS_REMOVE);
  }

  override onResize(): void {
    this.moveToCentre();
  }

  private get tip(): ItemTipsCom {
    return this.view.m_itemCon;
  }

  private get wornTip(): ItemTipsCom {
    return this.view.m_itemCon2;
  }

  /** What is shown beside the tip while the list of ways is closed. */
  private get sideWithoutChannels(): number {
    return this.menuAry.length > 0 ? Side.actions : Side.none;
  }

  private fill(): void {
    const { _data: item, view } = this;
    if (!item?.getLocalInfo) return;
    this.chooseMadePiece(item);
    this.menuAry = [];
    view.m_popList.numItems = 0;
    view.m_c3.selectedIndex = Side.none;
    this.tip.update(item, this.comItemId, this.getRecord(item), this._isShowChannel);
    view.m_isEquip.visible = item.containerId === BagModel.ID_EQUIP && BagModel.ins().isMyEquip(item.id);
    this.showBackground(view.m_bg, view.m_bgLoader, this.tip, item, true);
    this.showWorn();
    this.fillChannels(item);
    if (this.comItemId > 0) this.showPop(-1, -1);
    else if (this.menu) this.fillMenu(item, this.menu);
    this.moveToCentre();
  }

  private showWorn(): void {
    const { _other: worn, view } = this;
    view.m_c1.selectedIndex = worn ? 1 : 0;
    if (!worn) return;
    this.wornTip.update(worn);
    const isEquipment = worn.getLocalInfo?.type === ItemConst.BIG_TYPE_1;
    this.showBackground(view.m_bg2, view.m_bgLoader2, this.wornTip, worn, isEquipment);
  }

  /** Fits the background to a tip, and shows the picture for the item's quality if `isColoured`. */
  private showBackground(
    plain: UI_PopItemTips['m_bg'],
    coloured: UI_PopItemTips['m_bgLoader'],
    tip: ItemTipsCom,
    item: SItem,
    isColoured: boolean,
  ): void {
    const height = tip.itemHeight + tip.y;
    plain.height = height;
    coloured.height = height;
    const quality = item.getLocalInfo?.quality ?? 0;
    coloured.url = isColoured ? ResUrl.getUiImageUrl(`itemTip_bg${quality}`, 'common') : '';
  }

  private fillChannels(item: SItem): void {
    const { _invent: slot, channels, view } = this;
    const hasRow = channels.chooseWays(slot > 0 ? slot : item.configId);
    view.m_c2.selectedIndex = hasRow && channels.isOffered ? 1 : 0;
    if (hasRow && (slot > 0 || this._isShowChannel)) this.showSide(Side.channels);
  }

  private toggleChannels(): void {
    const isOpen = this.view.m_c3.selectedIndex === Side.channels;
    this.showSide(isOpen ? this.sideWithoutChannels : Side.channels);
  }

  private showSide(side: number): void {
    if (side === Side.channels) this.channels.show();
    this.view.m_c3.selectedIndex = side;
    this.moveToCentre();
  }

  /** Closes the pop-up when the player has chosen a way to get the item. No earlier pop-up opens again. */
  private onWayChosen(): void {
    TipManager.ins().lastTipsData = null;
    this.hideImmediately();
  }

  private fillMenu(item: SItem, { max, min }: MenuRequest): void {
    const { view } = this;
    this.menuAry = this.isRimeMenu ? this.getBrandedMenu(item) : getMenuList(max, min, item);
    view.m_popList.numItems = this.menuAry.length;
    view.m_popList.height = Math.max(ROW_HEIGHT * this.menuAry.length - ROW_GAP, 0);
    if (view.m_c3.selectedIndex !== Side.channels) view.m_c3.selectedIndex = this.sideWithoutChannels;
    this.removeArrow();
    if (this.isForgingLesson(item)) arrows.show(view.m_popList, Direction.bottom);
    this.moveToCentre();
  }

  // The following methods concern branded pieces (a kind of equipment).

  /**
   * Sets `comItemId` and `needTurn` to the branded piece that the player can make: the shown piece if he doesn't have
   * it yet, otherwise the next one.
   */
  private chooseMadePiece(item: SItem): void {
    this.comItemId = -1;
    if (!this.isRimeMenu) return;
    const { ItemsCompose } = ConfigData.ins();
    const made = this._hasEquip ? (ItemsCompose[item.configId]?.nextId ?? 0) : item.configId;
    this.needTurn = ItemsCompose[made]?.needTurn ?? 0;
    if (made > 0) this.comItemId = made;
  }

  /** Returns the data with which this pop-up can be opened again; null if it doesn't offer to make a branded piece. */
  private getRecord(item: SItem): TipsToReturnTo | null {
    if (!this.isRimeMenu) return null;
    return { data: item, isShowChannel: this._isShowChannel, hasEquip: this._hasEquip, isRimeMenu: true };
  }

  private getBrandedMenu(item: SItem): MenuEntry[] {
    return getYaoShuangMenu(this.comItemId, isOfSetOfFour(item) ? FIRST_OF_FOUR : FIRST_OF_SIX);
  }

  /** Whether the main task asks the player to forge this piece, so that an arrow points at the button. */
  private isForgingLesson(item: SItem): boolean {
    const isForgeable = this.isRimeMenu && this.menuAry[0]?.data === FORGE && !isOfSetOfFour(item);
    return isForgeable && TaskTraceModel.ins().taskState === FORGING_TASK;
  }

  private removeArrow(): void {
    arrows.stop(this.view.m_popList);
  }

  /** Carries out an action of the menu. */
  private onItemClick(key: number): void {
    const item = this._data;
    if (!item) return;
    if (key === FORGE || key === RANK_UP) {
      this.onComposeYaoShuang(item);
      return;
    }
    this.hideImmediately();
    itemActions[key]?.(item);
  }

  private onComposeYaoShuang(item: SItem): void {
    const record = this.getRecord(item);
    const outcome = composeBranded(this.comItemId, this.needTurn, (missing) =>
      TipManager.ins().showObtainAlert(missing, true, record),
    );
    const hasWays = this.view.m_c2.selectedIndex === 1;
    if (outcome === 'sent') this.hideImmediately();
    else if (outcome === 'diamonds' && hasWays) this.showSide(Side.channels);
  }

  /** Also makes the window as high as the item's tip, because only a click outside of the window closes it. */
  private moveToCentre(): void {
    if (!this.view) return;
    this.height = this.view.m_bgLoader.height;
    this.setXY(Math.trunc((Stage.width - WIDTH) / 2), Math.trunc((Stage.height - this.itemHeight) / 2));
  }
}
