import { bitsOf } from '../../../core/bits';
import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { Logger } from '../../../core/Logger';
import { featurePopups } from '../../../core/windows/featurePopups';
import { itemOf, type SItem } from '../../../model/item/SItem';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DragonSoulModel } from './DragonSoulModel';

/** Sends the requests for the dragon soul, and handles the server's answers. */
export class DragonSoulService extends BaseService {
  /** Whether the server has sent the rewards of super bursts today. */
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

  /** Claims the gift of a level. Returns false if a request is still open. */
  getDragonReward(level: number): boolean {
    Logger.log(`领取  ${level}   级奖励`);
    return this.sendToServer(Commands.C2727, this.getBytes().writeInt32(level));
  }

  /** Switches automatic bursts on (1) or off (0). */
  sendSetAutoBao(isOn: number): void {
    this.sendToServer(Commands.C2728, this.getBytes().writeInt32(isOn));
  }

  /** Asks for the rewards of super bursts. */
  askForBurstRewards(): void {
    this.sendToServer(Commands.C2729);
  }

  private onState(_command: number, payload: GameByteArray): void {
    const model = DragonSoulModel.ins();
    model.dragonLv = payload.readInt32();
    model.dragFlags = bitsOf(payload.readInt32(), 32);
    model.dragonSoulValue = payload.readInt32();
    model.dragonBaoValue = payload.readInt32();
    model.baoNum = payload.readInt32();
    model.isAutoBao = payload.readInt32() === 1;
    model.myDaBaoNum = payload.readInt32();
    // The number of super bursts may be missing.
    if (payload.bytesAvailable > 0) this.updateSuperBursts(payload.readInt32());
    this.notify(DragonSoulEvent.DRAGON_SOUL_INFO);
  }

  /** Announces new super bursts. The first number after the login isn't announced. */
  private updateSuperBursts(count: number): void {
    const model = DragonSoulModel.ins();
    const gain = count - (model.SuperbaoNum ?? count);
    model.SuperbaoNum = count;
    if (gain > 0) this.notify(DragonSoulEvent.GET_SUPERBAO_UPDATE_TIPS, gain);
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
    if (before && before.length !== items.length) showNewReward(before, items);
    model.dabaoItemAry = items;
    this.notify(DragonSoulEvent.GET_SUPERBAO_SOUL_REWARD);
    this.isFrist = true;
  }
}

/** Opens a pop-up for the last item that wasn't in the list before. */
function showNewReward(before: readonly SItem[], items: readonly SItem[]): void {
  const knownIds = new Set(before.map(({ configId }) => configId));
  const newItem = items.filter(({ configId }) => !knownIds.has(configId)).at(-1);
  if (newItem) featurePopups.open('DragonItemAlert', (alert) => alert.upData(newItem));
}
