import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { RecycleModel } from '../item/RecycleModel';
import { type PickPair, packPick } from './pickWord';
import type { RecycleSettings } from './RecycleSettings';
import { SettingDataEvent } from './SettingDataEvent';
import { SettingModel } from './SettingModel';

/** Brings the player's settings from the server and keeps them there. */
export class SettingService extends BaseService {
  private readonly picking = this.question(Commands.C1215, 'anyNumber');
  /** What was asked for last, while an answer is still to come. */
  private readonly askedPicks = new Map<number, PickPair>();

  constructor() {
    super();
    this.regNetMsg(Commands.C1212, this.onCookie);
    this.ignoreReplies(Commands.C1213);
    this.regNetMsg(Commands.C1214, (_command, payload) => SettingModel.ins().analyzePick(payload));
    this.regNetMsg(Commands.C1215, (_command, payload) => {
      if (payload.bytesAvailable > 0) SettingModel.ins().onServerSave(payload);
    });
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

  /** Changes how some items are treated; what is asked for in quick succession builds on each other. */
  changePicks(items: readonly number[], change: (pair: PickPair) => PickPair): void {
    if (!this.picking.isWaiting()) this.askedPicks.clear();
    const bytes = this.getBytes().writeUint16(items.length);
    for (const id of items) {
      const pair = change(this.askedPicks.get(id) ?? SettingModel.ins().pickSetsItem.get(id) ?? [1, 1]);
      this.askedPicks.set(id, pair);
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

  saveNumber(key: number, value: number): void {
    this.sendToServer(Commands.C1217, this.getBytes().writeInt32(key).writeInt32(value));
  }

  private onCookie(_command: number, payload: GameByteArray): void {
    SettingModel.ins().analyzeCookie(payload);
    this.notify(SettingDataEvent.ALL_DATA_BACK);
  }

  private analysisRecData(_command: number, payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    const flag = () => payload.bytesAvailable > 0 && payload.readUint8() === 1;
    const types = payload.readList(payload.readInt32(), () => payload.readUint8());
    const items = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readUint8()] as const,
    );
    RecycleModel.ins().initLocal({
      types: types.length > 0 ? types : undefined,
      items: items.length > 0 ? items : undefined,
      isAuto: flag(),
      isPremium: flag(),
      isSet: flag(),
    });
  }

  private onOtherSettings(_command: number, payload: GameByteArray): void {
    const pairs = payload.readList(payload.readInt32(), () => [payload.readUint32(), payload.readUint32()]);
    SettingModel.ins().otherSettingData = Object.fromEntries(pairs);
    this.notify(SettingDataEvent.OTHER_SETTING_DATA);
  }
}
