import { type DecomposeGain, ForgeEvent } from '../../core/events/ForgeEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { VipEvent } from '../../core/events/VipEvent';
import { Logger } from '../../core/Logger';
import type { EventName } from '../../core/Observer';
import { parseList } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import type { SItem } from '../item/SItem';
import { MedalService } from '../role/MedalService';
import { ComposeModel, type Unreminded } from './ComposeModel';
import { DecomposeSettings } from './DecomposeSettings';
import { ForgeModel, type GodEquip } from './ForgeModel';
import { JewelModel, type SJewelItem } from './JewelModel';

/** The kind of recipe that makes equipment. */
const EQUIPMENT_RECIPE = 2;
/** How many items one request makes. */
const ONE_TIME = 1;
/** The order in which the server sends the strengthening levels of the slots. */
const STRENGTH_ORDER = [3, 4, 5, 6, 7, 8, 9, 10, 1, 2];

/** Events for the answers that contain only a result. */
const RESULTS: Partial<Record<Commands, EventName<[result: number]>>> = {
  [Commands.C2199]: ForgeEvent.INHERIT_DATA_CALLBACK,
  [Commands.C2200]: ForgeEvent.ENCHANTING_UPDATE,
  [Commands.C2201]: ForgeEvent.UPDATE_DA_ZAO,
  [Commands.C2202]: ForgeEvent.UPDATE_DA_ZAO,
  [Commands.C2203]: ForgeEvent.COMPOSE_UP_BACK,
  [Commands.C2210]: ForgeEvent.JEWEL_SLOT_OPEN_DATA_CALLBACK,
  [Commands.C2211]: ForgeEvent.JEWEL_SLOT_EMBED_CALLBACK,
  [Commands.C2212]: ForgeEvent.JEWEL_SLOT_REMOVE_CALLBACK,
};

/** Answers that need no handler, because the changed items arrive in messages of their own. */
const IGNORED = [
  Commands.C2195,
  Commands.C2198,
  Commands.C2573,
  Commands.C2574,
  Commands.C3475,
] as readonly Commands[];

/**
 * Sends the requests of the furnace, of jewels and of god equipment, and handles the answers. Some requests belong to the
 * protocol, but no window sends them: `offerMaterials`, `raiseGodPiece`, `inherit`, `enchant`, `openHole`, `setJewels` and
 * `takeJewels`.
 */
export class FurnaceService extends BaseService {
  /** The strengthening level of each slot. */
  readonly equipStrength = new Map<number, number>();

  private readonly replies: Partial<Record<Commands, (payload: GameByteArray) => void>> = {
    [Commands.C2190]: this.onDecomposed,
    [Commands.C2192]: this.onSetting,
    [Commands.C2194]: this.onUnreminded,
    [Commands.C2196]: this.onGodEquipment,
    [Commands.C2197]: this.onFused,
    [Commands.C2213]: this.onHoles,
    [Commands.C3476]: this.onStrengths,
  };

  constructor() {
    super();
    this.regOnce(Commands.C2190, Commands.C2195, Commands.C2197, Commands.C2198, Commands.C2199);
    this.regOnce(Commands.C2202);
    // The player must see which materials are left before he makes the next item.
    this.question([Commands.C2201, Commands.C2203], 'oneAtATime');
    this.question(Commands.C2573, 'oneAtATime');
    this.question(Commands.C2574, 'oneAtATime');
    for (const command of [...Object.keys(this.replies), ...Object.keys(RESULTS), ...IGNORED])
      this.regNetMsg(Number(command), this.parseData);
    DecomposeSettings.ins().unwantedFound.add((items) => this.takeApart(items));
  }

  parseData(command: Commands, payload: GameByteArray): void {
    this.replies[command]?.call(this, payload);
    const event = RESULTS[command];
    if (event) this.notify(event, payload.readByte());
    if (command === Commands.C2200) MedalService.ins().askForMedals();
    if (command === Commands.C2203) this.notify(operationEvents.THE_RED_UPDATE);
  }

  // Requests to take items apart

  takeApart(items: readonly Pick<SItem, 'id' | 'num'>[]): void {
    const bytes = this.getBytes().writeUint32(items.length);
    for (const { id, num } of items) bytes.writeInt32(id).writeInt32(num);
    this.sendToServer(Commands.C2190, bytes);
  }

  /** Saves which items are taken apart automatically. Does nothing until the old settings have arrived. */
  saveTakingApart(setting: string): void {
    if (DecomposeSettings.ins().isSettingKnown)
      this.sendToServer(Commands.C2191, this.getBytes().writeUTFString(setting));
  }

  /** Asks which items are taken apart automatically. */
  askForTakingApart(): void {
    this.sendToServer(Commands.C2192);
  }

  // Requests to make items

  /** Switches the red dot for making an item off or on again. */
  muteRecipe(target: number, isOff: boolean): void {
    this.sendToServer(
      Commands.C2193,
      this.getBytes()
        .writeUint32(target)
        .writeUint8(isOff ? 1 : 0),
    );
  }

  /** Asks for the items whose red dot the player has switched off. */
  askForMuted(): void {
    this.sendToServer(Commands.C2194);
  }

  /** Makes a piece of equipment. Returns whether the request was sent. */
  makePiece(target: number): boolean {
    const payload = this.getBytes().writeInt32(EQUIPMENT_RECIPE).writeInt32(target).writeUint32(0);
    return this.sendToServer(Commands.C2201, payload);
  }

  /** Makes an item that isn't equipment. Returns whether the request was sent. */
  compose(target: number): boolean {
    const payload = this.getBytes().writeUint32(target).writeUint8(ONE_TIME).writeUint8(ONE_TIME);
    return this.sendToServer(Commands.C2203, payload);
  }

  offerMaterials(materials: readonly { configId: number; num: number }[], value: number): void {
    const bytes = this.getBytes().writeUint32(materials.length);
    for (const { configId, num } of materials) bytes.writeInt32(configId).writeInt32(num);
    this.sendToServer(Commands.C2202, bytes.writeInt32(value));
  }

  // Requests to improve equipment

  raiseGodPiece(value: number): void {
    this.sendNumbers(Commands.C2195, value);
  }

  askForGodPieces(): void {
    this.sendToServer(Commands.C2196);
  }

  /** Fuses an item into a piece. Returns whether the request was sent. */
  fuse(piece: number, material: number): boolean {
    return this.sendNumbers(Commands.C2197, piece, material);
  }

  /** Splits a piece and the item that was fused into it. Returns whether the request was sent. */
  split(piece: number): boolean {
    return this.sendNumbers(Commands.C2198, piece);
  }

  /** Moves the attributes of one piece to another one. */
  inherit(from: number, to: number): void {
    this.sendNumbers(Commands.C2199, from, to);
  }

  enchant(text: string): void {
    this.sendToServer(Commands.C2200, this.getBytes().writeUTFString(text));
  }

  /** Draws new attributes for the fusion of a piece. The locked ones stay. Returns whether the request was sent. */
  recast(piece: number, locked: readonly number[]): boolean {
    return this.sendNumbers(Commands.C2573, piece, locked.length, ...locked);
  }

  /** Chooses between the old and the new attributes of a fusion. Returns whether the request was sent. */
  chooseRecast(piece: number, choice: number): boolean {
    return this.sendNumbers(Commands.C2574, piece, choice);
  }

  // Requests about jewels in the holes of equipment

  openHole(hole: number): void {
    this.sendNumbers(Commands.C2210, hole);
  }

  setJewels(jewels: readonly { holeId: number; guid: number }[]): void {
    this.sendNumbers(Commands.C2211, jewels.length, ...jewels.flatMap(({ holeId, guid }) => [holeId, guid]));
  }

  takeJewels(jewels: readonly { holeId: number }[]): void {
    this.sendNumbers(Commands.C2212, jewels.length, ...jewels.map(({ holeId }) => holeId));
  }

  askForJewels(): void {
    this.sendToServer(Commands.C2213);
  }

  private sendNumbers(command: Commands, ...values: readonly number[]): boolean {
    const bytes = this.getBytes();
    for (const value of values) bytes.writeInt32(value);
    return this.sendToServer(command, bytes);
  }

  // Handlers for the server's answers

  private onDecomposed(payload: GameByteArray): void {
    const read = (): DecomposeGain => ({
      itemId: payload.readInt32(),
      itemNum: payload.readInt32(),
      isBind: payload.readByte(),
    });
    const gains = payload.readList(payload.readUint32(), read);
    this.notify(ForgeEvent.DECOMPOSE_REQUEST, gains);
  }

  private onSetting(payload: GameByteArray): void {
    DecomposeSettings.ins().takeSetting(payload.readUTFString());
    this.notify(ForgeEvent.DECOMPOSE_REQUEST_DATA);
  }

  private onUnreminded(payload: GameByteArray): void {
    const stored = parseList(payload.readUTFString()) ?? [];
    ComposeModel.ins().comNoTipsAry = stored.filter((entry) => entry !== null) as Unreminded[];
    this.notify(ForgeEvent.UPDATE_COM_NO_ALERT_ITEM);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onGodEquipment(payload: GameByteArray): void {
    const read = () => payload.readInt32();
    const pieces = payload.readList(read(), (): GodEquip => [read(), read(), read(), read()]);
    ForgeModel.ins().setGodEquipData(new Map(pieces.map((piece) => [piece[0], piece])));
    this.notify(ForgeEvent.UPDATE_FORGE_DATA);
    this.notify(VipEvent.GET_VIP_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onFused(payload: GameByteArray): void {
    if (payload.readInt32() !== 0) this.notify(MyselfEvent.BINGJIA_FUSE_SUCC);
  }

  private onHoles(payload: GameByteArray): void {
    const text = payload.readUTFString();
    const holes = new Map<number, SJewelItem>();
    try {
      for (const { slot, jewel } of text ? JSON.parse(text) : []) holes.set(slot, { slot, jewel });
    } catch (error) {
      Logger.error('宝石打孔数据出错', error);
    }
    JewelModel.ins().setJewelSlotInfo(holes);
    this.notify(ForgeEvent.JEWEL_SLOT_ALL_DATA_CALLBACK, holes);
  }

  private onStrengths(payload: GameByteArray): void {
    const levels = payload.readList(payload.readUint16(), () => payload.readUint8());
    for (const [i, slot] of STRENGTH_ORDER.slice(0, levels.length).entries())
      this.equipStrength.set(slot, levels[i]);
  }
}
