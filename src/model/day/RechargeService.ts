import { ActivityEvent } from '../../core/events/ActivityEvent';
import { Hook } from '../../core/Hook';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';
import { ActivityModel } from './ActivityModel';
import { RECHARGED } from './dayData';

/** Answers whose state follows by itself, and news that nothing shows. */
const SILENT = [Commands.C2508, Commands.C2509, Commands.C2802, Commands.C2803, Commands.C2901];

/** Asks what the player has recharged, and takes the gifts for it. */
export class RechargeService extends BaseService {
  /** Rewards for all recharging together that were taken: a bit for each. */
  readonly rewardsTold = new Hook<[bits: number]>();

  constructor() {
    super();
    this.question(Commands.C2507, 'oncePerSubject', Commands.C2507, Commands.C2506);
    this.question(Commands.C2803, 'oncePerSubject', Commands.C2803, Commands.C2505);
    this.regNetMsg(Commands.C2505, this.onRecharged);
    this.regNetMsg(Commands.C2506, this.onGifts);
    this.regNetMsg(Commands.C2507, () => {
      this.notify(ActivityEvent.GET_CALLBACK);
      this.askForFirstGifts();
    });
    this.ignoreReplies(...SILENT);
  }

  initData(): void {
    for (const command of [Commands.C2505, Commands.C2506, Commands.C2508]) this.sendToServer(command);
  }

  askForTotal(): void {
    this.sendToServer(Commands.C2505);
  }

  askForFirstGifts(): void {
    this.sendToServer(Commands.C2506);
  }

  /** Takes the gift of a day after the first recharge. */
  claimFirstGift(day: number): void {
    this.sendToServer(Commands.C2507, this.getBytes().writeInt32(day));
  }

  /** Takes a reward for all recharging together. */
  claimTotal(reward: number): void {
    this.sendToServer(Commands.C2803, this.getBytes().writeInt32(reward));
  }

  private onRecharged(_command: number, payload: GameByteArray): void {
    const { money, today, first, rewards } = readFields(payload, RECHARGED);
    const model = ActivityModel.ins();
    model.setMoneyNum(money);
    model.setTodayMonryNum(today);
    model.setFirstFlagNum(first);
    this.rewardsTold.run(rewards);
    this.notify(ActivityEvent.GET_MY_MONEY);
    // The first recharge brings gifts, of which the server tells only when it is asked.
    if (model.hasSupportGiftRed() && !model.firstRechargeDone()) this.askForFirstGifts();
  }

  private onGifts(_command: number, payload: GameByteArray): void {
    const model = ActivityModel.ins();
    model.RewardChargeDay = payload.readInt32();
    model.setZanZhu(payload.readInt32());
    this.notify(ActivityEvent.GET_SHOW_CHONG);
  }
}
