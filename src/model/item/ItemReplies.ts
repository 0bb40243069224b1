import { ConfigData } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { EquipTransferEvent } from '../../core/events/EquipTransferEvent';
import { ForgeEvent } from '../../core/events/ForgeEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { featurePopups } from '../../core/windows/featurePopups';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { M2666Server } from '../../net/M2666Server';
import { HeroService } from '../companion/HeroService';
import { DecomposeSettings } from '../equipment/DecomposeSettings';
import { EquipEntryUtil } from '../equipment/EquipEntryUtil';
import { JewelModel } from '../equipment/JewelModel';
import { FashionModel } from '../role/FashionModel';
import { MyDetailService } from '../role/MyDetailService';
import { RoleModel } from '../role/RoleModel';
import { BagModel } from './BagModel';
import { type BagChange, BagEvent, ItemEvent } from './events';
import { itemHooks } from './itemHooks';
import { offerNewItem } from './newItems';
import { RecycleModel } from './RecycleModel';
import { readItem } from './readItem';
import { SItem } from './SItem';
import { isPaged, showWorn } from './wearing';

/** Reasons that the server gives for a changed slot. All others need no reaction. */
const ChangeReason = {
  /** The client must offer the item to the player. */
  offered: 95,
  pickedUp: 85,
} as const;
/** When the player uses this item, the client reports to the server that he has opened the panel `REPORTED_PANEL`. */
const PANEL_ITEM = 10057;
const REPORTED_PANEL = '5';
/** The `subtype` of potions. */
const POTION = 1;
/** The `subtype` of items that call a companion. */
const COMPANION = 19;
/** The server's result if the player can't use an item, but no message is needed. */
const SILENT_REFUSAL = 20;
/** Scrolls that the client uses by itself when the player's health is low. */
const RESCUE_SCROLLS: readonly number[] = [ItemConst.HUI_CHENG_ITEM, ItemConst.RANDOM_ITEM];
/** The server's result if an item can't be moved, because it isn't allowed in the storage. */
const NOT_FOR_STORAGE = 2;
/** The server's results for a search that has found a player. */
const FOUND_RESULTS = [0, 5];
/**
 * The row of `CommonParams` with the lowest and the highest grade of the pieces that are announced when they are put
 * on.
 */
const ANNOUNCED_GRADES_ROW = 101;
/** The last of the slots for ordinary equipment, which begin with slot 1. */
const LAST_ORDINARY_SLOT = 10;
/** Subtypes of branded pieces, a special kind of equipment with a window of its own. */
const BRANDED: readonly number[] = [ItemConst.SUBTYPE_1_8, ItemConst.SUBTYPE_1_15];

/** The container and the item that a message of the server is about. */
interface MessageTopic {
  container?: number;
  configId?: number;
  data?: BagChange['data'];
}
type Handler = (payload: GameByteArray, command: number) => MessageTopic | undefined;

/** The channel of `M2666Server` on which the server may answer the choice from a box. */
const BOX_CHANNEL = 67;

/** Handles the server's messages about the own player's items: updates the bag and tells windows and other features. */
export abstract class ItemReplies extends BaseService {
  /** Whether the player has used an item that calls a pet. Then the next new pet is shown to him. */
  isActivationPet = false;

  /** Requests to use an item that is used automatically. Until the answer, the item still lies in the pack. */
  private readonly automaticUses = this.question<number>('use', 'anyNumber', Commands.C1710);

  private readonly handlers: Partial<Record<number, Handler>> = {
    [Commands.C1700]: this.onWorn,
    [Commands.C1701]: this.onSlotChanged,
    [Commands.C1702]: this.onResult,
    [Commands.C1703]: this.onResult,
    [Commands.C1704]: this.onResult,
    [Commands.C1705]: this.onResult,
    [Commands.C1706]: this.onMoved,
    [Commands.C1707]: this.onResult,
    [Commands.C1708]: this.onResult,
    [Commands.C1709]: this.onSorted,
    [Commands.C1710]: this.onUsed,
    [Commands.C1711]: this.onOffered,
    [Commands.C1713]: this.onStorageExpanded,
    [Commands.C1714]: this.onStorageInfo,
    [Commands.C1715]: this.onRecycled,
    [Commands.C1720]: this.onRenamed,
    [Commands.C1721]: this.onSearched,
  };

  constructor() {
    super();
    this.regOnce(Commands.C1713, Commands.C1720);
    // `C1716` chooses a reward from a box. A second choice before the answer would open another box.
    this.question(Commands.C1716, 'oneAtATime');
    // `C1715` recycles items. The answer doesn't say which ones, so only one request is sent at a time.
    this.question(Commands.C1715, 'oneAtATime');
    for (const command of Object.keys(this.handlers)) this.regNetMsg(Number(command), this.onMessage);
    this.regNetMsg(Commands.C1712, this.onContainer);
    this.regNetMsg(Commands.C1716, (_command, payload) => this.onBoxAnswer(`${payload.readByte()}`));
    M2666Server.ins().onReply(BOX_CHANNEL, null, (text) => this.onBoxAnswer(text));
  }

  abstract reqUseItem(id: number, count?: number, flag?: boolean): boolean;

  /** Asks for all items of a container. */
  reqContainerList(container: number): void {
    this.sendToServer(Commands.C1712, this.getBytes().writeUint8(container));
  }

  /** Calls the handler of a message, and then tells everybody that the bag may have changed. */
  private onMessage(command: number, payload: GameByteArray): void {
    const topic = this.handlers[command]?.call(this, payload, command) ?? {};
    this.notify(BagEvent.BAG_DATA_UPDATE, { cmdid: command, bagtype: topic.container, data: topic.data });
    if (topic.configId) BagModel.ins().addCheckItemId(topic.configId);
    this.updateBagFullNotice();
  }

  private updateBagFullNotice(): void {
    notices.bagFull(BagModel.ins().residueGridNum() <= 0);
  }

  private onContainer(_command: number, payload: GameByteArray): void {
    const container = payload.readUint8();
    payload.readUint16();
    const items = payload.readList(payload.readUint16(), () => readItem(payload, container));
    BagModel.ins().saveContainerList(container, items);
    this.notify(ItemEvent.GET_BAG_GOODS);
    if (container === BagModel.ID_PACK) {
      this.notify(operationEvents.THE_RED_UPDATE);
      this.updateBagFullNotice();
      this.notify(BagEvent.BAG_FULL_NOTICE);
    } else if (container === BagModel.ID_EQUIP) {
      BagModel.ins().isWornKnown = true;
      this.notify(MyDetailService.UPDATE_ROLE_EQUIP);
    }
  }

  private onBoxAnswer(result: string): void {
    this.notify(BagEvent.UPDATE_ITEMSELFBOX, result);
  }

  // Handlers for changes of a single slot

  /** A slot was filled or emptied. Windows rely on the order in which they are told. */
  private onSlotChanged(payload: GameByteArray): MessageTopic {
    const bag = BagModel.ins();
    const reason = payload.readUint32();
    const container = payload.readUint8();
    const slot = payload.readUint16();
    const isFilled = payload.readUint8() === 1;
    const old = bag.getItemInfoByIndex(container, slot);
    const oldConfigId = old?.configId ?? 0;
    // The new item, or the one that has left the slot.
    const item = isFilled
      ? readItem(payload, container, slot)
      : readRemovedItem(payload, { container, slot, oldConfigId });
    bag.changeItemByIndex(container, slot, isFilled ? 1 : 0, item);
    if (isFilled) this.passOn(item);
    if (reason === ChangeReason.offered) offerNewItem(item);
    else if (reason === ChangeReason.pickedUp) itemHooks.found.run(item.configId);
    if (container === BagModel.ID_PACK) {
      if (isFilled) this.useOrOffer(item, old);
      FashionModel.ins().checkRed(item.configId, oldConfigId);
      this.notify(operationEvents.EVENT_BAGITEM_UPDATEID, item.configId);
      if (isFilled) this.useOrOfferLater(item, old);
    }
    this.notify(ItemEvent.GET_ITEM_CHANGE, [item, isFilled]);
    if (isFilled && bag.isItemEquip(item.configId)) this.notifyFurnace(item);
    if (container === BagModel.ID_EQUIP) this.notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP, item);
    this.notify(operationEvents.THE_RED_UPDATE);
    const configId = isFilled ? item.configId : 0;
    const data = { item: isFilled ? item : null, index: slot, result: isFilled ? 1 : 0, configId };
    return { container, configId: item.configId, data };
  }

  /** Hands a new item to the models that need it. */
  private passOn(item: SItem): void {
    if (item.containerId === BagModel.ID_JEWEL_BAG) JewelModel.ins().addNewAddJewel(item);
    if (BagModel.ins().isZhiSheng(item.configId)) this.userZhiSheng(item);
    if (item.containerId === BagModel.ID_PACK) DecomposeSettings.ins().onAutoDecompose([item]);
    if (item.id === EquipEntryUtil.longEquipId) this.notify(EquipTransferEvent.SHOW_TRANSFER_ALERT, item);
  }

  /**
   * Uses a whole stack of items, without those that an earlier request uses already. `old` is the item that the slot
   * held before.
   */
  private useAll({ id, configId, num }: SItem, old: SItem | undefined): void {
    const isSameStack = old?.id === id;
    const requested = isSameStack && this.automaticUses.isWaiting(configId) ? old.num : 0;
    if (num > requested) this.automaticUses.send(configId, () => this.reqUseItem(id, num - requested));
  }

  /**
   * Uses a new item of the pack if it is marked for automatic use. Offers a branded piece that is better than the worn
   * one.
   */
  private useOrOffer(item: SItem, old: SItem | undefined): void {
    const bag = BagModel.ins();
    const row = item.getLocalInfo;
    if (bag.isAutoUse(item.configId)) this.useAll(item, old);
    if (row?.type !== ItemConst.BIG_TYPE_1 || !BRANDED.includes(row.subtype)) return;
    const worn = bag.getItemInfoByIndex(BagModel.ID_EQUIP, row.inventorytype)?.getLocalInfo;
    if (!worn || worn.advance < row.advance) notices.newItem(item);
  }

  /** Uses or offers new items that the windows must be told about first, for example skill books. */
  private useOrOfferLater(item: SItem, old: SItem | undefined): void {
    const bag = BagModel.ins();
    const { configId, getLocalInfo: row } = item;
    const isOfferedBook = bag.isSkillBook(configId) && !bag.isAutoUse(configId) && Boolean(row?.Popup);
    if (isOfferedBook || configId === ItemConst.ZHU_JIU_YIN) notices.newItem(item);
    if (bag.isAutoUse2(configId)) this.useAll(item, old);
    if (bag.isExpPop(configId)) notices.newItem(item);
  }

  private notifyFurnace(item: SItem): void {
    const slot = item.getLocalInfo?.inventorytype ?? 0;
    if (slot >= 1 && slot <= LAST_ORDINARY_SLOT) {
      this.notify(ForgeEvent.UPDATE_MERGE_DATA);
      this.notify(ForgeEvent.UPDATE_SPLIT_DATA);
    }
    this.notify(ItemEvent.UP_BAG_EQUIP);
  }

  /** Offers all items in the pack that raise the player to a reincarnation level. */
  offerReincarnationItems(): void {
    const bag = BagModel.ins();
    for (const item of bag.getContainerList(BagModel.ID_PACK)) {
      if (bag.isZhiSheng(item.configId)) this.userZhiSheng(item);
    }
  }

  /** Offers an item that raises the player to a reincarnation level, if his own level allows it. */
  private userZhiSheng(item: SItem): void {
    const [lowest, target] = (item.getLocalInfo?.useParams ?? []).map(Number);
    const { zslevel } = RoleModel.ins().info;
    if (!(zslevel >= lowest && zslevel < target)) return;
    const use = () => this.reqUseItem(item.id);
    notices.whenCalm(item, () => {
      // The player may have used the item or reached the level while the offer waited.
      if (BagModel.ins().getItemInfoById(item.id) && RoleModel.ins().info.zslevel < target)
        notices.offer(Lang.get('reincarnation_des', target), this, { label: '使用', run: use });
    });
  }

  // Handlers for the answers to requests. A result of 0 means success.

  private onResult(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result !== 0) this.showCmdError(command, result);
  }

  private onWorn(payload: GameByteArray, command: number): MessageTopic | undefined {
    const result = payload.readByte();
    if (result !== 0) {
      itemHooks.wearing.run(0);
      this.showCmdError(command, result);
      return undefined;
    }
    const configId = payload.bytesAvailable > 0 ? payload.readInt32() : 0;
    const row = configId > 0 ? BagModel.ins().getItemCfg(configId) : undefined;
    if (row?.type !== ItemConst.BIG_TYPE_1) {
      itemHooks.wearing.run(0);
      return { configId };
    }
    showWorn(row);
    if (isPaged(row)) {
      this.notify(GameEvent.UP_TAB_ROLE);
      const [lowest = 2, highest = 20] = ConfigData.ins().CommonParams[ANNOUNCED_GRADES_ROW]?.Params ?? [];
      if (row.advance >= lowest && row.advance <= highest) itemHooks.turnPieceWorn.run(row.inventorytype);
    }
    return { configId };
  }

  private onMoved(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result === NOT_FOR_STORAGE) notices.tip('当前物品禁止存放至仓库');
    else if (result !== 0) this.showCmdError(command, result);
  }

  /** Asks for the sorted items. This is done after a refusal, too, because the order may be wrong then. */
  private onSorted(payload: GameByteArray): MessageTopic {
    payload.readUint8();
    const container = payload.readUint8();
    this.reqContainerList(container);
    return { container };
  }

  private onUsed(payload: GameByteArray, command: number): MessageTopic {
    const result = payload.readUint8();
    const configId = payload.readUint32();
    if (configId === PANEL_ITEM) this.notify(operationEvents.SEND_M2409, REPORTED_PANEL, '0');
    if (result !== 0) {
      if (configId === ItemConst.PET_ZHAN_JI) this.isActivationPet = false;
      // The player has died before the scroll could save him. He hasn't used it himself, so he isn't told.
      const isTooLate = RESCUE_SCROLLS.includes(configId) && RoleModel.ins().info.hp <= 0;
      if (result !== SILENT_REFUSAL && !isTooLate) this.showCmdError(command, result);
      return { configId };
    }
    const bag = BagModel.ins();
    const { type, subtype, entry = 0 } = bag.getItemCfg(configId) ?? {};
    this.notify(GameEvent.ITEM_USED, configId);
    if (type !== ItemConst.BIG_TYPE_0) return { configId };
    if (subtype === POTION && entry === ItemConst.MED_ITEM)
      bag.setItemCdById({ cd: bag.getItemCd(configId), itemId: configId });
    if (subtype === COMPANION) HeroService.ins().reqHeroInfo();
    return { configId };
  }

  /**
   * The server asks the client to offer an item of the pack. Branded pieces are left out: they were offered when they
   * came into the pack.
   */
  private onOffered(payload: GameByteArray): MessageTopic | undefined {
    const item = BagModel.ins().getItemInfoById(payload.readUint32());
    if (!item) return undefined;
    const { type, subtype } = item.getLocalInfo ?? {};
    const isBranded = type === ItemConst.BIG_TYPE_1 && subtype === ItemConst.SUBTYPE_1_8;
    if (!isBranded) offerNewItem(item);
    return { configId: item.configId };
  }

  private onStorageExpanded(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result === 0) this.reqContainerList(BagModel.ID_STORE);
    else this.showCmdError(command, result);
  }

  private onStorageInfo(payload: GameByteArray): undefined {
    BagModel.ins().storageExpandCount = payload.readInt32();
    this.notify(BagEvent.STORAGE_EXPAND_INFO);
  }

  private onRecycled(payload: GameByteArray): undefined {
    if (payload.readByte() !== 0) return;
    this.notify(BagEvent.RECOVERY_ITEM_BACK);
    const { recEquipAry } = RecycleModel.ins();
    if (recEquipAry) itemHooks.recycled.run(recEquipAry);
  }

  private onRenamed(payload: GameByteArray): undefined {
    const result = payload.readByte();
    if (result !== 0) {
      notices.tip(Lang.get(`player_chanage_err${result}`));
      return;
    }
    notices.tip(Lang.get('player_chanage_ok'));
    featurePopups.peek('ChangeNameAlert')?.hide();
    this.notify(ItemEvent.CHANAGE_NAME_UPDATE);
  }

  private onSearched(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (FOUND_RESULTS.includes(result)) {
      const found = [payload.readInt32(), payload.readInt32(), payload.readInt32()] as const;
      this.notify(BagEvent.UPDATE_SEARCHPLAYER, ...found);
      return;
    }
    this.notify(BagEvent.UPDATE_SEARCHPLAYER, 0);
    this.showCmdError(command, result);
  }
}

/**
 * Returns the item that has left a slot. If the server leaves out its ids, they are those of the item that the slot
 * held before.
 */
function readRemovedItem(
  payload: GameByteArray,
  { container, slot, oldConfigId }: { container: number; slot: number; oldConfigId: number },
): SItem {
  const item = new SItem();
  item.containerId = container;
  item.index = slot;
  if (payload.bytesAvailable > 0) item.id = payload.readUint32();
  const sentConfigId = payload.bytesAvailable > 0 ? payload.readUint32() : 0;
  item.configId = sentConfigId || oldConfigId;
  return item;
}
