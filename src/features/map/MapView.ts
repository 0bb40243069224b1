import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { EnumPlayerAction } from '../../core/enums';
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
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { ClickType, MiniMap2 } from '../../play/minimap/MiniMap2';
import { SCALE } from '../../play/minimap/marks';
import type { ItemClick } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { BattleBossService } from '../dungeon/bosses/BattleBossService';
import { MapBinderEx } from './MapBinderEx';
import { PointInfoTip } from './PointInfoTip';
import { npcPlaces, portPlaces } from './places';
import { QuickBuyAlert } from './QuickBuyAlert';
import type { TabButton004 } from './TabButton004';
import { TreeData } from './TreeData';

const [SAFE, DANGEROUS] = ['#22BB11', '#f00000'];
/** Signs of `flagsMap`: scrolls that don't work on a map. */
const [NO_RANDOM, NO_RETURN] = [16, 32];
const { RANDOM_ITEM, HUI_CHENG_ITEM } = ItemConst;
const [NPCS, PORTS] = [1, 2];
/** The list of places opens beside the button of the townspeople: there is its upper right corner. */
const LIST_AT = { x: -16, y: -10 };

/** The whole map: a click on it, or on a name beside it, leads there. */
export class MapView extends BaseView<UI_MapView> {
  private open: TabButton004 | null = null;
  private points: PointInfoTip | null = null;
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
    view.m_list.listen<ItemClick>('clickItem', this, this.onGroup);
    view.m_lootList.itemRenderer = (index, item) => this.showLoot(index, item as UI_YSBossCell);
    view.m_lootList.listen<ItemClick>('clickItem', this, ({ index }) => this.goToLoot(index));
    view.m_npcBtn.onClick(this, () => this.togglePoints(NPCS, view.m_npcBtn.grayed));
    view.m_portBtn.onClick(this, () => this.togglePoints(PORTS, view.m_portBtn.grayed));
    view.m_btnSuiji.onClick(this, () => this.useScroll(RANDOM_ITEM));
    view.m_btnHuicheng.onClick(this, () => this.useScroll(HUI_CHENG_ITEM));
  }

  override onShown(): void {
    BattleBossService.ins().askForBosses();
    this.showMap();
    const { scope } = this;
    scope.on(operationEvents.SAFE_AREA_CHANGED, this.showSafety);
    scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.showLoots);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => this.showScrolls());
    scope.on(ItemEvent.GET_BAG_GOODS, this.showScrolls);
    scope.on(ItemEvent.GET_ITEM_CHANGE, () => this.showScrolls());
    const { x, y } = ZelMapUtil.toLogicByXY(BaseSceneManager.myPlayer.x, BaseSceneManager.myPlayer.y);
    this.view.m_pointText.text = `(${x},${y})`;
    this.showName();
    this.showSafety();
    this.showScrolls();
    this.showGroups();
    PKLootService.ins().repLootData();
    this.showLoots();
  }

  protected override onHide(): void {
    const { curMap } = MiniMap2;
    curMap.hideCallback();
    curMap.stop();
    this.points?.hideImmediately();
    this.view.m_bigmap.node = null;
    curMap.visible = false;
    this.open = null;
    TimerManager.clearAll(this);
  }

  private showMap(): void {
    const { curMap } = MiniMap2;
    curMap.start(ClickType.walks);
    curMap.visible = true;
    this.view.m_bigmap.node = curMap;
    this.fitMap();
    curMap.setCallback(
      () => this.showName(),
      (x, y) => {
        this.showSafety();
        this.view.m_pointText.text = `(${x}, ${y})`;
      },
    );
  }

  private fitMap(): void {
    const { m_bigmap: holder, m_mask1: mask } = this.view;
    const { curMap } = MiniMap2;
    const [width, height] = [curMap.getRealWidth() * SCALE, curMap.getRealHeight() * SCALE];
    holder.setSize(width, height);
    // Large maps are made to fit the frame.
    const zoom = Math.min(1, holder.sourceWidth / width, holder.sourceHeight / height);
    holder.scale.set(zoom);
    mask.setSize(width * zoom, height * zoom);
    mask.setXY(holder.x - mask.width / 2, holder.y - mask.height / 2);
  }

  private showName(): void {
    const { view } = this;
    this.fitMap();
    view.m_c2.selectedIndex = ConfigData.ins().BossFightMap[GConst.curSceneId] ? 1 : 0;
    if (GConst.curSceneName) view.m_mapName.text = GConst.curSceneName;
  }

  private showSafety(): void {
    const isSafe = !GConst.CAN_PK || GConst.ISSAFE;
    const { m_dangText: text } = this.view;
    text.color = isSafe ? SAFE : DANGEROUS;
    text.text = isSafe ? '安全区' : '危险区';
  }

  // Groups of places

  private showGroups(): void {
    const { m_list: list, m_npcBtn, m_portBtn } = this.view;
    const [npcs, ports] = [npcPlaces(), portPlaces()];
    m_npcBtn.grayed = !npcs;
    m_portBtn.grayed = !ports;
    const groups: TreeData[] = [];
    if (npcs) groups.push(new TreeData('地图NPC', npcs));
    if (ports) groups.push(new TreeData('传送点', ports));
    list.itemRenderer = (index, item) => {
      (item as TabButton004).datas = groups[index];
    };
    list.numItems = groups.length;
    list.resizeToFit();
    if (groups.length > 0) TimerManager.callLater(this, this.openFirst);
  }

  private openFirst(): void {
    this.unfold(this.view.m_list.getItem(0) as TabButton004);
  }

  /** One group at a time is open; a click on its places leaves it so. */
  private onGroup({ item, stageX, stageY }: ItemClick): void {
    if (!this.open?.isClickList(stageX, stageY)) this.unfold(item as TabButton004);
  }

  private unfold(group: TabButton004): void {
    const { open } = this;
    if (open) open.isOpen = false;
    this.open = open === group ? null : group;
    if (this.open) this.open.isOpen = true;
    this.view.m_list.resizeToFit();
  }

  private togglePoints(kind: number, isNone: boolean): void {
    if (isNone) return;
    this.points ??= new PointInfoTip();
    const { points } = this;
    points.data = kind;
    if (points.isShowing) {
      points.hide();
      return;
    }
    points.show();
    const { x, y } = this.view.m_npcBtn.toStage(LIST_AT.x, LIST_AT.y);
    points.setXY(Math.round(x - points.width), Math.round(y));
  }

  // Boxes of the loot map

  private showLoots(): void {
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

  private goToLoot(index: number): void {
    const model = PKLootModel.ins();
    const box = model.getNearbyByType(model.lootMapAry[index].type, BaseSceneManager.myPlayer.logicPos);
    if (!box) return;
    OnHookManager.ins().stop();
    const { TEXTLINK_TRACE_AUTOFIGHT } = EnumPlayerAction;
    const { x, y, entry } = box;
    ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_AUTOFIGHT, GConst.curSceneId, x, y, entry);
  }

  // Scrolls

  private showScrolls(): void {
    const { m_btnSuiji, m_btnHuicheng } = this.view;
    const { flagsMap = [] } = ConfigData.ins().WorldMapInfo[GConst.curSceneId] ?? {};
    for (const [button, item, flag] of [
      [m_btnSuiji, RANDOM_ITEM, NO_RANDOM],
      [m_btnHuicheng, HUI_CHENG_ITEM, NO_RETURN],
    ] as const) {
      button.m_num.text = `(${BagModel.ins().getItemCount(item)})`;
      button.grayed = flagsMap.includes(flag);
    }
  }

  private useScroll(item: number): void {
    if (BagModel.ins().getItemCount(item) > 0) {
      ownItems.useItem(item);
      return;
    }
    this.quickBuy ??= new QuickBuyAlert();
    this.quickBuy.open();
  }
}
