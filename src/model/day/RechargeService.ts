import { ActivityEvent } from '../../core/events/ActivityEvent';
import { Hook } from '../../core/Hook';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';
import { ActivityModel } from './ActivityModel';
import { RECHARGED } from './dayData';

/** Commands that need no handler: their effects arrive with other commands, or aren't shown. */
const IGNORED = [Commands.C2508, Commands.C2509, Commands.C2802, Commands.C2803, Commands.C2901];

/** Asks the server what the player has recharged, and claims the gifts for it. */
export class RechargeService extends BaseService {
  /** The server has sent which rewards for the total of all recharges are claimed: one bit for each. */
  readonly rewardsTold = new Hook<[bits: number]>();

  constructor() {
    super();
    this.question(Commands.C2507, 'oncePerSubject', Commands.C2507, Commands.C2506);
    this.question(Commands.C2803, 'oncePerSubject', Commands.C2803, Commands.C2505);
    this.regNetMsg(Commands.C2505, this.onRecharged);
    this.regNetMsg(Commands.C2506, this.onGifts);
    this.regNetMsg(Commands.C2507, this.onGiftClaimed);
    this.ignoreReplies(...IGNORED);
  }

  /** Asks for everything about the player's recharges. */
  initData(): void {
    for (const command of [Commands.C2505, Commands.C2506, Commands.C2508]) this.sendToServer(command);
  }

  /** Asks for the sums that the player has recharged. Belongs to the protocol, but no window sends it. */
  askForTotal(): void {
    this.sendToServer(Commands.C2505);
  }

  /** Asks which gifts for the first recharge are claimed. */
  askForFirstGifts(): void {
    this.sendToServer(Commands.C2506);
  }

  claimFirstGift(day: number): void {
    this.sendToServer(Commands.C2507, this.getBytes().writeInt32(day));
  }

  /** Claims a reward for the total of all recharges. */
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
    // The server doesn't send the gifts for the first recharge by itself.
    if (model.hasSupportGiftRed() && !model.firstRechargeDone()) this.askForFirstGifts();
  }

  private onGiftClaimed(): void {
    this.notify(ActivityEvent.GET_CALLBACK);
    this.askForFirstGifts();
  }
  private onGifts(_command: number, payload: GameByteArray): void {
    const model = ActivityModel.ins();
    model.RewardChargeDay = payload.readInt32();
    model.setZanZhu(payload.readInt32());
    this.notify(ActivityEvent.GET_SHOW_CHONG);
  }
}
