import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { TimerManager } from '../../core/TimerManager';
import { BaseView } from '../../core/windows/BaseView';
import { MapBinder, UI_MapView, type UI_YSBossCell } from '../../gen/Map';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent, ItemEvent } from '../../model/item/events';
import { ownItems } from '../../model/item/ownItems';
import { isPKLootMap } from '../../model/map/mapKinds';
import { PKLootModel } from '../../model/map/PKLootModel';
import { PKLootService } from '../../model/map/PKLootService';
import { goToLoot } from '../../play/goToLoot';
import { ClickType, MiniMap2 } from '../../play/minimap/MiniMap2';
import { SCALE } from '../../play/minimap/marks';
import type { ItemClick } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { BattleBossService } from '../dungeon/bosses/BattleBossService';
import { MapBinderEx } from './MapBinderEx';
import { PlaceKind, PointInfoTip } from './PointInfoTip';
import { npcPlaces, portPlaces } from './places';
import { QuickBuyAlert } from './QuickBuyAlert';
import type { TabButton004 } from './TabButton004';
import { TreeData } from './TreeData';

const SAFE_COLOR = '#22BB11';
const DANGER_COLOR = '#f00000';
/** Marks in `flagsMap` of a map on which a scroll can't be used. */
const ScrollFlag = { noRandom: 16, noReturn: 32 } as const;
const { RANDOM_ITEM, HUI_CHENG_ITEM } = ItemConst;
/** The upper right corner of the small list of places, measured in pixels from the button for NPCs. */
const PLACE_LIST = { x: -16, y: -10 };

/** The window of the map. A click on the map, or on a place in the lists beside it, lets the player walk there. */
export class MapView extends BaseView<UI_MapView> {
  /** The open group in the list of places; null for none. */
  private openGroup: TabButton004 | null = null;
  private placeList: PointInfoTip | null = null;
  private quickBuy: QuickBuyAlert | null = null;

  constructor() {
    super(UI_MapView);
    this.modal = true;
    this.center(true);
    MapBinder.bindAll();
    MapBinderEx.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_bigmap.mask = view.m_mask1;
    view.m_list.listen('clickItem', this, this.onGroupClick);
    view.m_lootList.itemRenderer = (index, item) => this.showLoot(index, item);
    view.m_lootList.listen('clickItem', this, ({ index }) =>
      goToLoot(PKLootModel.ins().lootMapAry[index].type),
    );
    view.m_npcBtn.onClick(this, () => this.togglePlaceList(PlaceKind.npcs));
    view.m_portBtn.onClick(this, () => this.togglePlaceList(PlaceKind.portals));
    view.m_btnSuiji.onClick(this, () => this.useScroll(RANDOM_ITEM));
    view.m_btnHuicheng.onClick(this, () => this.useScroll(HUI_CHENG_ITEM));
  }

  override onShown(): void {
    BattleBossService.ins().askForBosses();
    this.addMap();
    const { scope } = this;
    scope.on(operationEvents.SAFE_AREA_CHANGED, this.showSafety);
    scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.listLoot);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.showScrolls());
    scope.on(ItemEvent.GET_BAG_GOODS, this.showScrolls);
    scope.on(ItemEvent.GET_ITEM_CHANGE, () => this.showScrolls());
    const { x, y } = ZelMapUtil.toLogicByXY(BaseSceneManager.myPlayer.x, BaseSceneManager.myPlayer.y);
    this.view.m_pointText.text = `(${x},${y})`;
    this.showName();
    this.showSafety();
    this.showScrolls();
    this.listGroups();
    PKLootService.ins().repLootData();
    this.listLoot();
  }

  protected override onHide(): void {
    const { curMap } = MiniMap2;
    curMap.hideCallback();
    curMap.stop();
    this.placeList?.hideImmediately();
    this.view.m_bigmap.node = null;
    curMap.visible = false;
    this.openGroup = null;
    TimerManager.clearAll(this);
  }

  // The map

  private addMap(): void {
    const { curMap } = MiniMap2;
    curMap.start(ClickType.walks);
    curMap.visible = true;
    this.view.m_bigmap.node = curMap;
    this.fitMap();
    curMap.setCallback(
      () => this.showName(),
      (x, y) => this.onMove(x, y),
    );
  }

  /** Shows the cell that the player has reached. */
  private onMove(x: number, y: number): void {
    this.showSafety();
    this.view.m_pointText.text = `(${x}, ${y})`;
  }

  /** Puts the map into the middle of its frame, and makes it smaller if it is too large. */
  private fitMap(): void {
    const { m_bigmap: holder, m_mask1: mask } = this.view;
    const { curMap } = MiniMap2;
    const width = curMap.getRealWidth() * SCALE;
    const height = curMap.getRealHeight() * SCALE;
    holder.setSize(width, height);
    const zoom = Math.min(1, holder.sourceWidth / width, holder.sourceHeight / height);
    holder.scale.set(zoom);
    curMap.marks.zoom = zoom;
    mask.setSize(width * zoom, height * zoom);
    mask.setXY(holder.x - mask.width / 2, holder.y - mask.height / 2);
  }

  private showName(): void {
    const { view } = this;
    this.fitMap();
    const bosses = ConfigData.ins().BossFightMap[GConst.curSceneId];
    view.m_c2.selectedIndex = bosses ? 1 : 0;
    if (GConst.curSceneName) view.m_mapName.text = GConst.curSceneName;
  }

  /** Shows whether players may fight here. */
  private showSafety(): void {
    const isSafe = !GConst.CAN_PK || GConst.ISSAFE;
    const text = this.view.m_dangText;
    text.color = isSafe ? SAFE_COLOR : DANGER_COLOR;
    text.text = isSafe ? '安全区' : '危险区';
  }

  // The lists of NPCs and portals

  /** Lists the two groups of places, and opens the first one. */
  private listGroups(): void {
    const { m_list: list, m_npcBtn, m_portBtn } = this.view;
    const npcs = npcPlaces();
    const portals = portPlaces();
    m_npcBtn.grayed = !npcs;
    m_portBtn.grayed = !portals;
    const groups: TreeData[] = [];
    if (npcs) groups.push(new TreeData('地图NPC', npcs));
    if (portals) groups.push(new TreeData('传送点', portals));
    list.itemRenderer = (index, item) => {
      item.datas = groups[index];
    };
    list.numItems = groups.length;
    list.resizeToFit();
    if (groups.length > 0) TimerManager.callLater(this, this.openFirstGroup);
  }

  private openFirstGroup(): void {
    this.toggleGroup(this.view.m_list.getItem(0) as TabButton004);
  }

  /** A click on a group opens or closes it. A click on one of its places doesn't. */
  private onGroupClick({ item, stageX, stageY }: ItemClick): void {
    const isOnPlace = this.openGroup?.isClickList(stageX, stageY);
    if (!isOnPlace) this.toggleGroup(item as TabButton004);
  }

  /** Opens a group and closes the other one. If the group is open, it is closed. */
  private toggleGroup(group: TabButton004): void {
    const lastGroup = this.openGroup;
    if (lastGroup) lastGroup.isOpen = false;
    this.openGroup = lastGroup === group ? null : group;
    if (this.openGroup) this.openGroup.isOpen = true;
    this.view.m_list.resizeToFit();
  }

  /** Opens or closes the small list of places beside its buttons. */
  private togglePlaceList(kind: number): void {
    const { m_npcBtn, m_portBtn } = this.view;
    const button = kind === PlaceKind.npcs ? m_npcBtn : m_portBtn;
    // The button is grey if the map has no such places.
    if (button.grayed) return;
    this.placeList ??= new PointInfoTip();
    const { placeList } = this;
    placeList.data = kind;
    if (placeList.isShowing) {
      placeList.hide();
      return;
    }
    placeList.show();
    const { x, y } = m_npcBtn.toStage(PLACE_LIST.x, PLACE_LIST.y);
    placeList.setXY(Math.round(x - placeList.width), Math.round(y));
  }

  // The chests and monsters on the loot map

  /** Lists the kinds of chests and monsters. On other maps, the list is empty. */
  private listLoot(): void {
    this.view.m_lootList.numItems = isPKLootMap() ? PKLootModel.ins().lootMapAry.length : 0;
  }

  private showLoot(index: number, row: UI_YSBossCell): void {
    const { type, name, num } = PKLootModel.ins().lootMapAry[index];
    row.m_c1.selectedIndex = type - 1;
    row.m_c2.selectedIndex = type;
    row.m_bossName.text = name;
    row.m_bossNum.text = `${num}`;
    row.m_bossNum.color = num > 0 ? ColorConst.UI_GREEN : ColorConst.UI_RED;
  }

  // The scrolls that take the player elsewhere

  private showScrolls(): void {
    const { m_btnSuiji, m_btnHuicheng } = this.view;
    const flagsMap = ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.flagsMap ?? [];
    m_btnSuiji.m_num.text = `(${BagModel.ins().getItemCount(RANDOM_ITEM)})`;
    m_btnSuiji.grayed = flagsMap.includes(ScrollFlag.noRandom);
    m_btnHuicheng.m_num.text = `(${BagModel.ins().getItemCount(HUI_CHENG_ITEM)})`;
    m_btnHuicheng.grayed = flagsMap.includes(ScrollFlag.noReturn);
  }

  /** Uses a scroll, or offers to buy one. */
  private useScroll(itemId: number): void {
    if (BagModel.ins().getItemCount(itemId) > 0) {
      ownItems.useItem(itemId);
      return;
    }
    this.quickBuy ??= new QuickBuyAlert();
    this.quickBuy.open();
  }
}
