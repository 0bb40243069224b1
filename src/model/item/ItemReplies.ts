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
import { isListedByTurn, showWorn } from './wearing';

/** Why a slot changed, where that matters. */
const Reason = { offered: 95, pickedUp: 85 } as const;
/** Its use counts as a look into a panel. */
const [PANEL_ITEM, PANEL] = [10057, 5];
const POTION = 1;
const COMPANION = 19;
/** Refusals that say nothing. */
const SILENT_USE = 20;
/** Row of `CommonParams`: the least and the highest grade whose new pieces are announced. */
const ANNOUNCED = 101;
const NOT_TO_STORE = 2;
const SEARCH_FAR = 5;
const ORDINARY_SLOTS = 10;
const BRANDED: readonly number[] = [ItemConst.SUBTYPE_1_8, ItemConst.SUBTYPE_1_15];

/** What a reply was about. */
interface About {
  container?: number;
  configId?: number;
  data?: BagChange['data'];
}
type Reply = (payload: GameByteArray, command: number) => About | undefined;

/** The kind of answers on the signed channel to a choice from a box. */
const CHOSEN = 67;

/** Hears what the server says of the player's items, keeps the bag at it, and tells everybody who follows. */
export abstract class ItemReplies extends BaseService {
  /** A thing that calls a pet was used: the next one that comes is shown to the player. */
  isActivationPet = false;

  /** What is used as soon as it comes lies in the pack until the answer. */
  private readonly uses = this.question<number>('use', 'anyNumber', Commands.C1710);

  private readonly replies: Partial<Record<number, Reply>> = {
    [Commands.C1700]: this.onWorn,
    [Commands.C1701]: this.onSlot,
    [Commands.C1702]: this.onDone,
    [Commands.C1703]: this.onDone,
    [Commands.C1704]: this.onDone,
    [Commands.C1705]: this.onDone,
    [Commands.C1706]: this.onMoved,
    [Commands.C1707]: this.onDone,
    [Commands.C1708]: this.onDone,
    [Commands.C1709]: this.onSorted,
    [Commands.C1710]: this.onUsed,
    [Commands.C1711]: this.onOffered,
    [Commands.C1713]: this.onExpanded,
    [Commands.C1714]: this.onExpansion,
    [Commands.C1715]: this.onRecycled,
    [Commands.C1720]: this.onRenamed,
    [Commands.C1721]: this.onFound,
  };

  constructor() {
    super();
    this.regOnce(Commands.C1713, Commands.C1720);
    // Another choice would open another box.
    this.question(Commands.C1716, 'oneAtATime');
    // Its answer doesn't say what was recycled.
    this.question(Commands.C1715, 'oneAtATime');
    for (const command of Object.keys(this.replies)) this.regNetMsg(Number(command), this.onReply);
    this.regNetMsg(Commands.C1712, this.onList);
    this.regNetMsg(Commands.C1716, (_command, payload) =>
      this.notify(BagEvent.UPDATE_ITEMSELFBOX, `${payload.readByte()}`),
    );
    M2666Server.ins().onReply(CHOSEN, null, (text) => this.notify(BagEvent.UPDATE_ITEMSELFBOX, text));
  }

  abstract reqUseItem(id: number, count?: number, flag?: boolean): boolean;

  reqContainerList(container: number): void {
    this.sendToServer(Commands.C1712, this.getBytes().writeUint8(container));
  }

  /** Every reply but lists and boxes ends alike. */
  private onReply(command: number, payload: GameByteArray): void {
    const about = this.replies[command]?.call(this, payload, command) ?? {};
    this.notify(BagEvent.BAG_DATA_UPDATE, { cmdid: command, bagtype: about.container, data: about.data });
    const bag = BagModel.ins();
    if (about.configId) bag.addCheckItemId(about.configId);
    notices.bagFull(bag.residueGridNum() <= 0);
  }

  private onList(_command: number, payload: GameByteArray): void {
    const container = payload.readUint8();
    payload.readUint16();
    const items = payload.readList(payload.readUint16(), () => readItem(payload, container));
    BagModel.ins().saveContainerList(container, items);
    this.notify(ItemEvent.GET_BAG_GOODS);
    if (container === BagModel.ID_PACK) {
      this.notify(operationEvents.THE_RED_UPDATE);
      notices.bagFull(BagModel.ins().residueGridNum() <= 0);
      this.notify(BagEvent.BAG_FULL_NOTICE);
    } else if (container === BagModel.ID_EQUIP) {
      BagModel.ins().isWornKnown = true;
      this.notify(MyDetailService.UPDATE_ROLE_EQUIP);
    }
  }

  // One slot

  private onSlot(payload: GameByteArray): About {
    const bag = BagModel.ins();
    const reason = payload.readUint32();
    const container = payload.readUint8();
    const slot = payload.readUint16();
    const isFilled = payload.readUint8() === 1;
    const old = bag.getItemInfoByIndex(container, slot);
    const before = old?.configId ?? 0;
    const item = isFilled ? readItem(payload, container, slot) : readGone(payload, container, slot, before);
    bag.changeItemByIndex(container, slot, isFilled ? 1 : 0, item);
    if (isFilled) this.welcome(item);
    if (reason === Reason.offered) offerNewItem(item);
    else if (reason === Reason.pickedUp) itemHooks.found.run(item.configId);
    if (container === BagModel.ID_PACK) {
      if (isFilled) this.useOrWear(item, old);
      FashionModel.ins().checkRed(item.configId, before);
      this.notify(operationEvents.EVENT_BAGITEM_UPDATEID, item.configId);
      if (isFilled) this.announce(item, old);
    }
    this.notify(ItemEvent.GET_ITEM_CHANGE, [item, isFilled]);
    if (isFilled && bag.isItemEquip(item.configId)) this.tellForge(item);
    if (container === BagModel.ID_EQUIP) this.notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP, item);
    this.notify(operationEvents.THE_RED_UPDATE);
    const configId = isFilled ? item.configId : 0;
    const data = { item: isFilled ? item : null, index: slot, result: isFilled ? 1 : 0, configId };
    return { container, configId: item.configId, data };
  }

  /** What came is handed to those who wait for it. */
  private welcome(item: SItem): void {
    if (item.containerId === BagModel.ID_JEWEL_BAG) JewelModel.ins().addNewAddJewel(item);
    if (BagModel.ins().isZhiSheng(item.configId)) this.userZhiSheng(item);
    if (item.containerId === BagModel.ID_PACK) DecomposeSettings.ins().onAutoDecompose([item]);
    if (item.id === EquipEntryUtil.longEquipId) this.notify(EquipTransferEvent.SHOW_TRANSFER_ALERT, item);
  }

  /** Uses a whole pile, but for what was asked for already. */
  private useUp({ id, configId, num }: SItem, old: SItem | undefined): void {
    const asked = old?.id === id && this.uses.isWaiting(configId) ? old.num : 0;
    if (num > asked) this.uses.send(configId, () => this.reqUseItem(id, num - asked));
  }

  private useOrWear(item: SItem, old: SItem | undefined): void {
    const bag = BagModel.ins();
    const row = item.getLocalInfo;
    if (bag.isAutoUse(item.configId)) this.useUp(item, old);
    if (row?.type !== 1 || !BRANDED.includes(row.subtype)) return;
    const worn = bag.getItemInfoByIndex(BagModel.ID_EQUIP, row.inventorytype)?.getLocalInfo;
    if (!worn || worn.advance < row.advance) notices.newItem(item);
  }

  private announce(item: SItem, old: SItem | undefined): void {
    const bag = BagModel.ins();
    const { configId, getLocalInfo: row } = item;
    const isBook = bag.isSkillBook(configId) && !bag.isAutoUse(configId) && Boolean(row?.Popup);
    if (isBook || configId === ItemConst.ZHU_JIU_YIN) notices.newItem(item);
    if (bag.isAutoUse2(configId)) this.useUp(item, old);
    if (bag.isExpPop(configId)) notices.newItem(item);
  }

  private tellForge(item: SItem): void {
    const slot = item.getLocalInfo?.inventorytype ?? 0;
    if (slot >= 1 && slot <= ORDINARY_SLOTS) {
      this.notify(ForgeEvent.UPDATE_MERGE_DATA);
      this.notify(ForgeEvent.UPDATE_SPLIT_DATA);
    }
    this.notify(ItemEvent.UP_BAG_EQUIP);
  }

  /** Offers all such items of the pack. */
  offerTurns(): void {
    const bag = BagModel.ins();
    for (const item of bag.getContainerList(BagModel.ID_PACK))
      if (bag.isZhiSheng(item.configId)) this.userZhiSheng(item);
  }

  /** Offers an item that lifts the player straight to a turn, while he is in its range. */
  private userZhiSheng(item: SItem): void {
    const [from, to] = (item.getLocalInfo?.useParams ?? []).map(Number);
    const { zslevel } = RoleModel.ins().info;
    if (!(zslevel >= from && zslevel < to)) return;
    const use = () => this.reqUseItem(item.id);
    notices.whenCalm(item, () => {
      if (BagModel.ins().getItemInfoById(item.id) && RoleModel.ins().info.zslevel < to)
        notices.offer(Lang.get('reincarnation_des', to), this, { label: '使用', run: use });
    });
  }

  // Results

  private onDone(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result !== 0) this.showCmdError(command, result);
  }

  private onWorn(payload: GameByteArray, command: number): About | undefined {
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
    if (isListedByTurn(row)) {
      this.notify(GameEvent.UP_TAB_ROLE);
      const [least = 2, most = 20] = ConfigData.ins().CommonParams[ANNOUNCED]?.Params ?? [];
      if (row.advance >= least && row.advance <= most) itemHooks.turnPieceWorn.run(row.inventorytype);
    }
    return { configId };
  }

  private onMoved(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result === NOT_TO_STORE) notices.tip('当前物品禁止存放至仓库');
    else if (result !== 0) this.showCmdError(command, result);
  }

  /** A refused sort leaves the client's order in doubt, too. */
  private onSorted(payload: GameByteArray): About {
    payload.readUint8();
    const container = payload.readUint8();
    this.reqContainerList(container);
    return { container };
  }

  private onUsed(payload: GameByteArray, command: number): About {
    const result = payload.readUint8();
    const configId = payload.readUint32();
    if (configId === PANEL_ITEM) this.notify(operationEvents.SEND_M2409, `${PANEL}`, '0');
    if (result !== 0) {
      if (configId === ItemConst.PET_ZHAN_JI) this.isActivationPet = false;
      if (result !== SILENT_USE) this.showCmdError(command, result);
      return { configId };
    }
    const bag = BagModel.ins();
    const { type, subtype, entry = 0 } = bag.getItemCfg(configId) ?? {};
    this.notify(GameEvent.ITEM_USED, configId);
    if (type === 0 && subtype === POTION && entry === ItemConst.MED_ITEM)
      bag.setItemCdById({ cd: bag.getItemCd(configId), itemId: configId });
    if (type === 0 && subtype === COMPANION) HeroService.ins().reqHeroInfo();
    return { configId };
  }

  private onOffered(payload: GameByteArray): About | undefined {
    const item = BagModel.ins().getItemInfoById(payload.readUint32());
    if (!item) return undefined;
    const { type, subtype } = item.getLocalInfo ?? {};
    if (type !== ItemConst.BIG_TYPE_1 || subtype !== ItemConst.SUBTYPE_1_8) offerNewItem(item);
    return { configId: item.configId };
  }

  private onExpanded(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result === 0) this.reqContainerList(BagModel.ID_STORE);
    else this.showCmdError(command, result);
  }

  private onExpansion(payload: GameByteArray): undefined {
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

  private onFound(payload: GameByteArray, command: number): undefined {
    const result = payload.readUint8();
    if (result === 0 || result === SEARCH_FAR) {
      const found = [payload.readInt32(), payload.readInt32(), payload.readInt32()] as const;
      this.notify(BagEvent.UPDATE_SEARCHPLAYER, ...found);
      return;
    }
    this.notify(BagEvent.UPDATE_SEARCHPLAYER, 0);
    this.showCmdError(command, result);
  }
}

/** What left a slot; where the server doesn't name it, a thing of the kind that lay there. */
function readGone(payload: GameByteArray, container: number, slot: number, before: number): SItem {
  const item = new SItem();
  item.containerId = container;
  item.index = slot;
  if (payload.bytesAvailable > 0) item.id = payload.readUint32();
  item.configId = (payload.bytesAvailable > 0 && payload.readUint32()) || before;
  return item;
}
