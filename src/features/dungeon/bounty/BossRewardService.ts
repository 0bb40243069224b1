import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Sends the claims for bounties, and handles the lists of killed bosses. */
export class BossRewardService extends BaseService {
  private readonly model = BossRewardModel.ins();

  constructor() {
    super();
    this.question(Commands.C2681, 'oncePerSubject', Commands.C2681, Commands.C2680);
    this.question(Commands.C2683, 'oneAtATime', Commands.C2680, Commands.C2682);
    this.regNetMsg(Commands.C2680, this.onAll);
    this.regNetMsg(Commands.C2682, this.onDay);
    // The next list shows what the claim has changed.
    this.ignoreReplies(Commands.C2681);
  }

  /** Claims the reward of a group. Returns false if this request is already waiting for its answer. */
  claimGroup(type: number): boolean {
    return this.sendToServer(Commands.C2681, this.getBytes().writeInt32(type));
  }

  /** Claims the daily reward. Returns false if this request is already waiting for its answer. */
  claimDay(): boolean {
    return this.sendToServer(Commands.C2683);
  }

  /** The progress of today and of all groups has arrived. */
  private onAll(_command: number, payload: GameByteArray): void {
    this.readDay(payload);
    for (let left = payload.readInt32(); left > 0; left--) {
      const type = payload.readInt32();
      const isClaimed = payload.readInt32() !== 0;
      const killed = payload.readList(payload.readInt32(), () => payload.readInt32());
      this.model.firstKillBoss.set(type, { isClaimed, killed });
    }
    this.notify(BossRewardEvent.UPDATE_BOSS_REWARD);
  }

  private onDay(_command: number, payload: GameByteArray): void {
    this.readDay(payload);
    this.notify(BossRewardEvent.UPDATE_BOSS_REWARD);
  }

  private readDay(payload: GameByteArray): void {
    this.model.hasNormalReward = payload.readInt32();
    this.model.normalReward = payload.readInt32();
  }
}
