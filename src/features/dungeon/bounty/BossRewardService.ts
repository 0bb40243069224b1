import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Hears what killing bosses pays, and claims it. */
export class BossRewardService extends BaseService {
  private readonly model = BossRewardModel.ins();

  constructor() {
    super();
    this.question(Commands.C2681, 'oncePerSubject', Commands.C2681, Commands.C2680);
    this.question(Commands.C2683, 'oneAtATime', Commands.C2680, Commands.C2682);
    this.regNetMsg(Commands.C2680, (_command, payload) => {
      this.readDay(payload);
      for (let left = payload.readInt32(); left > 0; left--) {
        const [type, isClaimed] = [payload.readInt32(), payload.readInt32() !== 0];
        const killed = payload.readList(payload.readInt32(), () => payload.readInt32());
        this.model.firstKillBoss.set(type, { isClaimed, killed });
      }
      this.notify(BossRewardEvent.UPDATE_BOSS_REWARD);
    });
    this.regNetMsg(Commands.C2682, (_command, payload) => {
      this.readDay(payload);
      this.notify(BossRewardEvent.UPDATE_BOSS_REWARD);
    });
    // What a claim changes comes with the next list.
    this.ignoreReplies(Commands.C2681);
  }

  /** Takes the reward of a group; false when that was asked for already. */
  claimGroup(type: number): boolean {
    return this.sendToServer(Commands.C2681, this.getBytes().writeInt32(type));
  }

  /** Takes the reward of the day; false when that was asked for already. */
  claimDay(): boolean {
    return this.sendToServer(Commands.C2683);
  }

  private readDay(payload: GameByteArray): void {
    this.model.hasNormalReward = payload.readInt32();
    this.model.normalReward = payload.readInt32();
  }
}
