import { bitsOf } from '../../../core/bits';
import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { Logger } from '../../../core/Logger';
import { featurePopups } from '../../../core/windows/featurePopups';
import { itemOf } from '../../../model/item/SItem';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DragonSoulModel } from './DragonSoulModel';

/** Asks how the dragon soul stands, takes its gifts, and hears of its bursts. */
export class DragonSoulService extends BaseService {
  /** The rewards of super bursts have been told. */
  isFrist = false;

  constructor() {
    super();
    this.regOnce(Commands.C2726, Commands.C2727);
    this.regNetMsg(Commands.C2725, this.onState);
    this.regNetMsg(Commands.C2726, () => this.notify(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT));
    this.regNetMsg(Commands.C2727, this.onGift);
    this.ignoreReplies(Commands.C2728);
    this.regNetMsg(Commands.C2729, this.onRewards);
  }

  sendGetDragon(): void {
    this.sendToServer(Commands.C2725);
  }

  sendDaBao(): void {
    this.sendToServer(Commands.C2726);
  }

  /** Takes the gift of a level; false when that was asked for already. */
  getDragonReward(level: number): boolean {
    Logger.log(`领取  ${level}   级奖励`);
    return this.sendToServer(Commands.C2727, this.getBytes().writeInt32(level));
  }

  sendSetAutoBao(isOn: number): void {
    this.sendToServer(Commands.C2728, this.getBytes().writeInt32(isOn));
  }

  /** Asks for the rewards of super bursts. */
  askForBurstRewards(): void {
    this.sendToServer(Commands.C2729);
  }

  private onState(_command: number, payload: GameByteArray): void {
    const model = DragonSoulModel.ins();
    const read = () => payload.readInt32();
    const level = read();
    const gifts = read();
    Object.assign(model, {
      dragonLv: level,
      dragFlags: bitsOf(gifts, 32),
      dragonSoulValue: read(),
      dragonBaoValue: read(),
      baoNum: read(),
      isAutoBao: read() === 1,
      myDaBaoNum: read(),
    });
    if (payload.bytesAvailable > 0) {
      const count = read();
      const gain = count - (model.SuperbaoNum ?? count);
      model.SuperbaoNum = count;
      if (gain > 0) this.notify(DragonSoulEvent.GET_SUPERBAO_UPDATE_TIPS, gain);
    }
    this.notify(DragonSoulEvent.DRAGON_SOUL_INFO);
  }

  private onGift(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() === 0) this.notify(DragonSoulEvent.GET_DRAGON_SOUL_REWARD);
  }

  private onRewards(_command: number, payload: GameByteArray): void {
    const model = DragonSoulModel.ins();
    const before = model.dabaoItemAry;
    const items = payload.readList(payload.readInt32(), () =>
      itemOf(payload.readInt32(), payload.readInt32()),
    );
    if (before && before.length !== items.length) {
      const known = new Set(before.map(({ configId }) => configId));
      const news = items.filter(({ configId }) => !known.has(configId)).at(-1);
      if (news) featurePopups.open('DragonItemAlert', (alert) => alert.upData(news));
    }
    model.dabaoItemAry = items;
    this.notify(DragonSoulEvent.GET_SUPERBAO_SOUL_REWARD);
    this.isFrist = true;
  }
}
