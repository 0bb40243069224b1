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
import { fusedInto, mayWear } from './wearing';

const SCROLLS: readonly number[] = [ItemConst.HUI_CHENG_ITEM, ItemConst.RANDOM_ITEM];
const POTION = 1;
const POTIONS: readonly number[] = [ItemConst.MED_ITEM, ItemConst.MED_ITEM_2, ItemConst.MED_ITEM_3, 10040];
const LEAVE_BOSS = '是否确认退出副本，退出将不消耗副本次数，门票将不会返还<br>副本进度将会消失';

const cellOf = (container: number, slot: number) => `${container}/${slot}`;

/** Asks the server for everything that the player does with items, after asking the player where he must decide. */
export class ItemService extends ItemReplies {
  /** While one takes the player away, the next would be wasted. */
  private readonly scrolls = this.question('scroll', 'oncePerSubject', Commands.C1710);
  /** Things that are on their way to a cell of another container: until the answer it counts as taken. */
  private readonly moves = this.question<string>(Commands.C1706, 'anyNumber');

  reqGlobalData(): void {
    for (const container of [BagModel.ID_EQUIP, BagModel.ID_PACK, BagModel.ID_STORE])
      this.reqContainerList(container);
  }

  // Using

  /** Uses some of a stack; true when that was asked for, of the server or first of the player. */
  reqUseItem(id: number, count = 1, flag = true): boolean {
    const item = BagModel.ins().getItemInfoById(id);
    if (!item) return false;
    const { configId, getLocalInfo: row } = item;
    const send = () => this.sendUse(id, count, flag);
    if (row && row.requiredlevel > RoleModel.ins().info.level) {
      notices.tip(`等级达${row.requiredlevel}级才可使用物品`);
      return false;
    }
    const isScroll = configId === ItemConst.HUI_CHENG_ITEM;
    if (isScroll && PersonalBossModel.ins().perBossResult === 0) this.notify(BattleBossEvent.QUIT_TO_PER_MAP);
    else if (isScroll && GConst.curSceneId === GConst.PERSON_COPY_BOSS) {
      notices.confirm(LEAVE_BOSS, this, () => {
        this.notify(BattleBossEvent.QUIT_TO_PER_MAP);
        journey.leaveUnasked(send);
      });
      return true;
    }
    if (this.checkItemCd(configId)) {
      notices.tip('物品处于cd中');
      return false;
    }
    if (isScroll) return journey.leave(send);
    send();
    return true;
  }

  /** Uses one item of a kind: 1 when there is one, else 2. */
  useBagItem(configId: number, _first?: unknown, _second?: unknown, flag = true): 1 | 2 {
    const item = configId > 0 ? BagModel.ins().getUnzippedItem(configId) : undefined;
    if (!item?.id) return 2;
    if (POTIONS.includes(configId)) this.reqUseItem(item.id, 1, flag);
    else this.reqUseItem(item.id);
    return 1;
  }

  /** Potions wait after each other. */
  checkItemCd(configId: number): boolean {
    const row = BagModel.ins().getItemCfg(configId);
    return row?.type === 0 && row.subtype === POTION && BagModel.ins().getItemCdById(row.entry) > 0;
  }

  checkAutoBuyItem(configId: number): boolean {
    return buyScrolls(configId);
  }

  // Wearing

  reqItemEquipProp({ id, configId }: { id: number; configId: number }): void {
    const { subtype = -1, inventorytype = 0 } = BagModel.ins().getItemCfg(configId) ?? {};
    const worn = RongHunModel.ins().getEquipByTypeAndInven(subtype, inventorytype);
    // What a jade has added goes along with the piece.
    if (!worn || !BagModel.ins().isBingJiaEquip(worn) || listOf(worn.mergeData).length > 0) {
      this.wear(id);
      return;
    }
    const fused = fusedInto(worn);
    if (fused) notices.confirm(`是否继承融合【${fused.name1}】，否则无法替换`, this, () => this.wear(id));
    else this.wear(id);
  }

  reqItemUnloadEquip(item: SItem): void {
    const takeOff = () => this.sendToServer(Commands.C1702, this.getBytes().writeUint32(item.id));
    const fused = BagModel.ins().isBingJiaEquip(item) ? fusedInto(item) : undefined;
    if (!fused) {
      takeOff();
      return;
    }
    // The piece and what was in it.
    this.takeOut(item, `需要拆分【${fused.name1}】才可卸下，是否拆分并卸下？`, 2, takeOff);
  }

  /** Takes out what was melted into a piece when the player agrees to pay for it; that needs room, and may lead on. */
  takeOut(item: SItem, question: string, cells = 1, then?: () => void): void {
    const fee = fusingFee(item);
    const price = fee[1] > 0 ? `<br>拆分将消耗${fee[1]}金币` : '';
    notices.confirm(`${question}${price}`, this, () => {
      if (!isEnough(fee)) notices.tip('金币不足');
      else if (this.hasRoom(BagModel.ID_PACK, cells) && FurnaceService.ins().split(item.id)) then?.();
    });
  }

  // Destroying

  reqDestroyItem(container: number, id: number): void {
    const destroy = () => this.sendCommondsDestroyItem(container, id);
    if (BagModel.ins().DestroyItemTip) notices.confirm('您确定要销毁该物品吗？', this, destroy);
    else destroy();
  }

  sendCommondsDestroyItem(container: number, id: number): void {
    this.sendToServer(Commands.C1704, this.getBytes().writeUint8(container).writeUint32(id));
  }

  reqDiscardItem(container: number, id: number): void {
    this.sendToServer(Commands.C1703, this.getBytes().writeUint8(container).writeUint32(id));
  }

  /** Turns items into what they are worth. @returns whether it was asked for. */
  onRecycle(ids: readonly number[]): boolean {
    const bytes = this.getBytes().writeInt32(ids.length);
    for (const id of ids) bytes.writeUint32(id).writeUint32(0);
    return this.sendToServer(Commands.C1715, bytes);
  }

  // Moving

  reqSwapItemInSameContainer(container: number, from: number, to: number): void {
    this.sendToServer(Commands.C1705, this.getBytes().writeUint8(container).writeInt16(from).writeInt16(to));
  }

  /** Moves a thing from wherever it lies by now into the first free cell of another container. */
  moveTo(item: SItem, to: number): void {
    const slot = this.slotOf(item);
    if (slot === 0 || !this.hasRoom(to)) return;
    const cell = this.getAnEmptyGridIndex(to);
    this.sendToServer(
      this.moves,
      this.getBytes().writeUint8(item.containerId).writeInt16(slot).writeUint8(to).writeInt16(cell),
      cellOf(to, cell),
    );
  }

  reqStackItem(container: number, from: number, to: number): void {
    this.sendToServer(Commands.C1707, this.getBytes().writeUint8(container).writeInt16(from).writeInt16(to));
  }

  /** Takes some off a stack into a cell of their own. */
  splitOff(item: SItem, count: number): void {
    const slot = this.slotOf(item);
    if (slot === 0 || !this.hasRoom(item.containerId)) return;
    this.sendToServer(
      Commands.C1708,
      this.getBytes().writeUint8(item.containerId).writeInt16(slot).writeUint32(count),
    );
  }

  reqSortItem(container: number): void {
    this.sendToServer(Commands.C1709, this.getBytes().writeUint8(container));
  }

  getAnEmptyGridIndex(container: number): number {
    const isTaken = (slot: number) =>
      BagModel.ins().getItemInfoByIndex(container, slot) || this.moves.isWaiting(cellOf(container, slot));
    let slot = 1;
    while (isTaken(slot)) slot++;
    return slot;
  }

  // Storage

  reqItemExpandStorage(): void {
    this.sendToServer(Commands.C1713, this.getBytes());
  }

  reqItemExpandStorageInfo(): void {
    this.sendToServer(Commands.C1714, this.getBytes());
  }

  // Boxes, names, search

  /** Takes what was chosen from a box. */
  chooseFromBox(choice: string): void {
    this.sendToServer(Commands.C1716, this.getBytes().writeUTFString(choice));
  }

  renamePlayer(name: string): void {
    this.sendToServer(Commands.C1720, this.getBytes().writeUTFString(name));
  }

  search(text: string): void {
    this.sendToServer(Commands.C1721, this.getBytes().writeUTFString(text));
  }

  /** Where a thing lies now: what the player looks at may have moved, or gone. */
  private slotOf({ id, containerId }: SItem): number {
    const slot = BagModel.ins().getItemInfoById(id, containerId)?.index ?? 0;
    if (slot === 0) notices.tip('该物品已经不在原处');
    return slot;
  }

  /** Whether a container has free cells; says so when not. */
  private hasRoom(container: number, cells = 1): boolean {
    const left = BagModel.ins().getPackLeftNum(container);
    const last = left + BagModel.ins().getConItemGridNum(container);
    const isThere = left >= cells && this.getAnEmptyGridIndex(container) <= last;
    if (!isThere) notices.tip(container === BagModel.ID_STORE ? '仓库已满' : ZelLang.getLang('packfulltips'));
    return isThere;
  }

  private wear(id: number): void {
    const item = BagModel.ins().getItemInfoById(id);
    if (item?.getLocalInfo && !mayWear(item.getLocalInfo)) return;
    this.sendToServer(Commands.C1700, this.getBytes().writeInt32(id));
  }

  private sendUse(id: number, count: number, flag: boolean): void {
    const { configId = 0 } = BagModel.ins().getItemInfoById(id) ?? {};
    if (configId === ItemConst.PET_ZHAN_JI) this.isActivationPet = true;
    const bytes = this.getBytes().writeUint32(id).writeUint32(count);
    const question = SCROLLS.includes(configId) ? this.scrolls : undefined;
    this.send(question, Commands.C1710, bytes.writeUint8(flag ? 1 : 0), configId);
  }
}
