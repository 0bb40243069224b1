import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { RecycleModel } from '../item/RecycleModel';
import { type PickPair, packPick } from './pickWord';
import type { RecycleSettings } from './RecycleSettings';
import { SettingDataEvent } from './SettingDataEvent';
import { SettingModel } from './SettingModel';

/** Loads the player's settings from the server, and saves them there. */
export class SettingService extends BaseService {
  /** Requests that change how items are picked up. */
  private readonly picking = this.question(Commands.C1215, 'anyNumber');
  /** The values that were sent for each item, until all requests are answered. */
  private readonly sentPicks = new Map<number, PickPair>();

  constructor() {
    super();
    this.regNetMsg(Commands.C1212, this.onCookie);
    this.ignoreReplies(Commands.C1213);
    this.regNetMsg(Commands.C1214, (_command, payload) => SettingModel.ins().analyzePick(payload));
    this.regNetMsg(Commands.C1215, this.onPicksChanged);
    this.regNetMsg(Commands.C1216, this.analysisRecData);
    this.regNetMsg(Commands.C1217, this.onOtherSettings);
  }

  reqCookie(): void {
    this.sendToServer(Commands.C1212);
  }

  saveCookie(cookie: object): void {
    this.sendToServer(Commands.C1213, this.getBytes().writeUTFString(JSON.stringify(cookie)));
  }

  reqPick(): void {
    this.sendToServer(Commands.C1214);
  }

  /**
   * Changes how some items are picked up. `change` gets an item's present values and returns the new ones. Values that
   * were sent but aren't confirmed yet count as present, so that quick changes add up.
   */
  changePicks(items: readonly number[], change: (pair: PickPair) => PickPair): void {
    if (!this.picking.isWaiting()) this.sentPicks.clear();
    const bytes = this.getBytes().writeUint16(items.length);
    for (const id of items) {
      const present = this.sentPicks.get(id) ?? SettingModel.ins().pickSetsItem.get(id) ?? [1, 1];
      const pair = change(present);
      this.sentPicks.set(id, pair);
      bytes.writeUint32(packPick(id, pair));
    }
    this.sendToServer(Commands.C1215, bytes);
  }

  saveRecycling({ types = [], items = [], isAuto, isPremium, isSet }: RecycleSettings): void {
    const bytes = this.getBytes().writeInt32(types.length);
    for (const type of types) bytes.writeUint8(type);
    bytes.writeInt32(items.length);
    for (const [itemId, binding] of items) bytes.writeInt32(itemId).writeUint8(binding);
    for (const flag of [isAuto, isPremium, isSet]) bytes.writeUint8(flag ? 1 : 0);
    this.sendToServer(Commands.C1216, bytes);
  }

  /** Saves a single number under a key of `OtherSettingKey`. */
  saveNumber(key: number, value: number): void {
    this.sendToServer(Commands.C1217, this.getBytes().writeInt32(key).writeInt32(value));
  }

  private onCookie(_command: number, payload: GameByteArray): void {
    SettingModel.ins().analyzeCookie(payload);
    this.notify(SettingDataEvent.ALL_DATA_BACK);
  }

  private onPicksChanged(_command: number, payload: GameByteArray): void {
    if (payload.bytesAvailable > 0) SettingModel.ins().onServerSave(payload);
  }

  /** Reads the settings for recycling. An empty reply means that there are none. */
  private analysisRecData(_command: number, payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    // The message may end before some of the flags. They count as 0 then.
    const readFlag = () => payload.bytesAvailable > 0 && payload.readUint8() === 1;
    const types = payload.readList(payload.readInt32(), () => payload.readUint8());
    const items = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readUint8()] as const,
    );
    RecycleModel.ins().initLocal({
      types: types.length > 0 ? types : undefined,
      items: items.length > 0 ? items : undefined,
      isAuto: readFlag(),
      isPremium: readFlag(),
      isSet: readFlag(),
    });
  }

  private onOtherSettings(_command: number, payload: GameByteArray): void {
    const pairs = payload.readList(payload.readInt32(), () => [payload.readUint32(), payload.readUint32()]);
    SettingModel.ins().otherSettingData = Object.fromEntries(pairs);
    this.notify(SettingDataEvent.OTHER_SETTING_DATA);
  }
}
