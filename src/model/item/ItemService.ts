import { ItemConst } from '../../core/constants/ItemConst';
import { BattleBossEvent } from '../../core/events/BattleBossEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ZelLang } from '../../core/texts/ZelLang';
import { Commands } from '../../net/Commands';
import { PersonalBossModel } from '../boss/PersonalBossModel';
import { FurnaceService } from '../equipment/FurnaceService';
import { fusingFee } from '../equipment/fusingFee';
import { RongHunModel } from '../equipment/RongHunModel';
import { journey } from '../map/journey';
import { RoleModel } from '../role/RoleModel';
import { buyScrolls } from './autoBuy';
import { BagModel } from './BagModel';
import { isEnough } from './cost';
import { ItemReplies } from './ItemReplies';
import { listOf, type SItem } from './SItem';
import { fusedInto, prepareWearing } from './wearing';

/** Scrolls that take the player to another place. */
const SCROLLS: readonly number[] = [ItemConst.HUI_CHENG_ITEM, ItemConst.RANDOM_ITEM];
/** The `subtype` of potions. */
const POTION = 1;
/** Potions that the player can use from the skill bar. */
const POTIONS: readonly number[] = [ItemConst.MED_ITEM, ItemConst.MED_ITEM_2, ItemConst.MED_ITEM_3, 10040];
/** The `perBossResult` of a player who has beaten his personal boss. */
const BOSS_BEATEN = 0;
const LEAVE_BOSS = '是否确认退出副本，退出将不消耗副本次数，门票将不会返还<br>副本进度将会消失';
/** Values that `useBagItem` returns. */
const UseResult = { used: 1, notFound: 2 } as const;

const cellKey = (container: number, slot: number) => `${container}/${slot}`;

/**
 * Sends the player's requests about his items to the server. Where something could be lost, the player is asked first.
 */
export class ItemService extends ItemReplies {
  /** Requests to use a scroll. A second scroll would be wasted while the first one takes the player away. */
  private readonly scrolls = this.question('scroll', 'oncePerSubject', Commands.C1710);
  /** Requests to move an item to another container. Until the answer, the target cell counts as taken. */
  private readonly moves = this.question<string>(Commands.C1706, 'anyNumber');

  /** Asks for the worn equipment, the pack and the storage. */
  reqGlobalData(): void {
    for (const container of [BagModel.ID_EQUIP, BagModel.ID_PACK, BagModel.ID_STORE])
      this.reqContainerList(container);
  }

  // Requests to use items

  /**
   * Uses some of an item. Returns true if the request was sent or the player is being asked, false if he can't use it.
   */
  reqUseItem(id: number, count = 1, flag = true): boolean {
    const item = BagModel.ins().getItemInfoById(id);
    if (!item) return false;
    const { configId, getLocalInfo: row } = item;
    const send = () => this.sendUse(id, count, flag);
    if (row && row.requiredlevel > RoleModel.ins().info.level) {
      notices.tip(`等级达${row.requiredlevel}级才可使用物品`);
      return false;
    }
    const isReturnScroll = configId === ItemConst.HUI_CHENG_ITEM;
    if (isReturnScroll) {
      const hasBeatenBoss = PersonalBossModel.ins().perBossResult === BOSS_BEATEN;
      const isAtBoss = GConst.curSceneId === GConst.PERSON_COPY_BOSS;
      if (hasBeatenBoss) {
        this.notify(BattleBossEvent.QUIT_TO_PER_MAP);
      } else if (isAtBoss) {
        this.askToLeaveBoss(send);
        return true;
      }
    }
    if (this.checkItemCd(configId)) {
      notices.tip('物品处于cd中');
      return false;
    }
    if (isReturnScroll) return journey.leave(send);
    send();
    return true;
  }

  /** Uses an item of the pack, by its configuration id. Returns 1, or 2 if the player has no such item. */
  useBagItem(configId: number, _first?: unknown, _second?: unknown, flag = true): 1 | 2 {
    const item = configId > 0 ? BagModel.ins().getUnzippedItem(configId) : undefined;
    if (!item?.id) return UseResult.notFound;
    if (POTIONS.includes(configId)) this.reqUseItem(item.id, 1, flag);
    else this.reqUseItem(item.id);
    return UseResult.used;
  }

  /** Whether the player must wait before he can use an item again. Only potions have a cooldown here. */
  checkItemCd(configId: number): boolean {
    const row = BagModel.ins().getItemCfg(configId);
    return row?.type === 0 && row.subtype === POTION && BagModel.ins().getItemCdById(row.entry) > 0;
  }

  checkAutoBuyItem(configId: number): boolean {
    return buyScrolls(configId);
  }

  private askToLeaveBoss(useScroll: () => void): void {
    notices.confirm(LEAVE_BOSS, this, () => {
      this.notify(BattleBossEvent.QUIT_TO_PER_MAP);
      journey.leaveUnasked(useScroll);
    });
  }

  // Requests to put on and take off equipment

  /**
   * Puts on a piece. If a fate item (an item with a special power) is fused into the worn piece, the new piece takes
   * over this power, and the player is asked first.
   */
  reqItemEquipProp({ id, configId }: { id: number; configId: number }): void {
    const { subtype = -1, inventorytype = 0 } = BagModel.ins().getItemCfg(configId) ?? {};
    const worn = RongHunModel.ins().getEquipByTypeAndInven(subtype, inventorytype);
    const hasFusion = worn !== undefined && BagModel.ins().isBingJiaEquip(worn);
    // A jade (an item that adds attributes) needs no question: the new piece simply takes over its attributes.
    const hasJade = hasFusion && listOf(worn.mergeData).length > 0;
    const fateItem = hasFusion && !hasJade ? fusedInto(worn) : undefined;
    if (fateItem)
      notices.confirm(`是否继承融合【${fateItem.name1}】，否则无法替换`, this, () => this.wear(id));
    else this.wear(id);
  }

  /**
   * Takes off a piece. If a fate item (an item with a special power) is fused into it, the player must first pay gold
   * to split them.
   */
  reqItemUnloadEquip(item: SItem): void {
    const takeOff = () => this.sendToServer(Commands.C1702, this.getBytes().writeUint32(item.id));
    const fateItem = BagModel.ins().isBingJiaEquip(item) ? fusedInto(item) : undefined;
    if (!fateItem) {
      takeOff();
      return;
    }
    this.splitFusion(item, {
      question: `需要拆分【${fateItem.name1}】才可卸下，是否拆分并卸下？`,
      // The piece and the fate item both come into the pack.
      neededCells: 2,
      onSplit: takeOff,
    });
  }

  /**
   * Asks the player whether he wants to pay for splitting a piece and the item that is fused into it, and sends the
   * request. `onSplit` runs after the request was sent. `neededCells` is the number of free cells that the pack must
   * have.
   */
  splitFusion(
    item: SItem,
    { question, neededCells = 1, onSplit }: { question: string; neededCells?: number; onSplit?: () => void },
  ): void {
    const fee = fusingFee(item);
    const price = fee[1] > 0 ? `<br>拆分将消耗${fee[1]}金币` : '';
    notices.confirm(`${question}${price}`, this, () => {
      if (!isEnough(fee)) {
        notices.tip('金币不足');
        return;
      }
      if (this.checkRoom(BagModel.ID_PACK, neededCells) && FurnaceService.ins().split(item.id)) onSplit?.();
    });
  }

  // Requests to destroy and recycle items

  reqDestroyItem(container: number, id: number): void {
    const destroy = () => this.sendCommondsDestroyItem(container, id);
    if (BagModel.ins().DestroyItemTip) notices.confirm('您确定要销毁该物品吗？', this, destroy);
    else destroy();
  }

  /** Destroys an item without a question. */
  sendCommondsDestroyItem(container: number, id: number): void {
    this.sendToServer(Commands.C1704, this.getBytes().writeUint8(container).writeUint32(id));
  }

  reqDiscardItem(container: number, id: number): void {
    this.sendToServer(Commands.C1703, this.getBytes().writeUint8(container).writeUint32(id));
  }

  /** Exchanges items for the rewards of recycling. Returns whether the request was sent. */
  onRecycle(ids: readonly number[]): boolean {
    const bytes = this.getBytes().writeInt32(ids.length);
    for (const id of ids) bytes.writeUint32(id).writeUint32(0);
    return this.sendToServer(Commands.C1715, bytes);
  }

  // Requests to move items

  reqSwapItemInSameContainer(container: number, from: number, to: number): void {
    this.sendToServer(Commands.C1705, this.getBytes().writeUint8(container).writeInt16(from).writeInt16(to));
  }

  /** Moves an item into the first free cell of another container. */
  moveTo(item: SItem, to: number): void {
    const slot = this.findSlot(item);
    if (slot === 0 || !this.checkRoom(to)) return;
    const cell = this.getAnEmptyGridIndex(to);
    this.sendToServer(
      this.moves,
      this.getBytes().writeUint8(item.containerId).writeInt16(slot).writeUint8(to).writeInt16(cell),
      cellKey(to, cell),
    );
  }

  reqStackItem(container: number, from: number, to: number): void {
    this.sendToServer(Commands.C1707, this.getBytes().writeUint8(container).writeInt16(from).writeInt16(to));
  }

  /** Splits a stack: moves `count` of its items into a free cell of the same container. */
  splitOff(item: SItem, count: number): void {
    const slot = this.findSlot(item);
    if (slot === 0 || !this.checkRoom(item.containerId)) return;
    this.sendToServer(
      Commands.C1708,
      this.getBytes().writeUint8(item.containerId).writeInt16(slot).writeUint32(count),
    );
  }

  reqSortItem(container: number): void {
    this.sendToServer(Commands.C1709, this.getBytes().writeUint8(container));
  }

  /**
   * The first cell that is free and to which no item is on its way. It may lie beyond the last cell of the container.
   */
  getAnEmptyGridIndex(container: number): number {
    const isTaken = (slot: number) =>
      BagModel.ins().getItemInfoByIndex(container, slot) || this.moves.isWaiting(cellKey(container, slot));
    let slot = 1;
    while (isTaken(slot)) slot++;
    return slot;
  }

  // Requests about the number of storage cells

  /** Buys more storage cells. */
  reqItemExpandStorage(): void {
    this.sendToServer(Commands.C1713, this.getBytes());
  }

  /** Asks how many storage cells the player has bought. */
  reqItemExpandStorageInfo(): void {
    this.sendToServer(Commands.C1714, this.getBytes());
  }

  // Requests about boxes, the player's name and the search for players

  /** Takes the chosen reward from a box. */
  chooseFromBox(choice: string): void {
    this.sendToServer(Commands.C1716, this.getBytes().writeUTFString(choice));
  }

  renamePlayer(name: string): void {
    this.sendToServer(Commands.C1720, this.getBytes().writeUTFString(name));
  }

  /** Searches for a player by name. */
  search(text: string): void {
    this.sendToServer(Commands.C1721, this.getBytes().writeUTFString(text));
  }

  /**
   * The slot in which an item lies now. It may have moved since a window showed it. If it is gone, a notice tells the
   * player, and the result is 0.
   */
  private findSlot({ id, containerId }: SItem): number {
    const slot = BagModel.ins().getItemInfoById(id, containerId)?.index ?? 0;
    if (slot === 0) notices.tip('该物品已经不在原处');
    return slot;
  }

  /** Whether a container has enough free cells. If not, a notice tells the player. */
  private checkRoom(container: number, neededCells = 1): boolean {
    const bag = BagModel.ins();
    const freeCells = bag.getPackLeftNum(container);
    const lastCell = freeCells + bag.getConItemGridNum(container);
    // Items that are on their way take up cells, too.
    const hasRoom = freeCells >= neededCells && this.getAnEmptyGridIndex(container) <= lastCell;
    if (!hasRoom) notices.tip(container === BagModel.ID_STORE ? '仓库已满' : ZelLang.getLang('packfulltips'));
    return hasRoom;
  }

  private wear(id: number): void {
    const item = BagModel.ins().getItemInfoById(id);
    if (item?.getLocalInfo && !prepareWearing(item.getLocalInfo)) return;
    this.sendToServer(Commands.C1700, this.getBytes().writeInt32(id));
  }

  private sendUse(id: number, count: number, flag: boolean): void {
    const configId = BagModel.ins().getItemInfoById(id)?.configId ?? 0;
    if (configId === ItemConst.PET_ZHAN_JI) this.isActivationPet = true;
    const bytes = this.getBytes().writeUint32(id).writeUint32(count);
    const question = SCROLLS.includes(configId) ? this.scrolls : undefined;
    this.send(question, Commands.C1710, bytes.writeUint8(flag ? 1 : 0), configId);
  }
}
