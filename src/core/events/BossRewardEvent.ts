import { eventName } from '../Observer';

/** Rewards for killed bosses. */
export const BossRewardEvent = {
  /** The rewards of the day, or those for the first kill of each boss, have changed. */
  UPDATE_BOSS_REWARD: eventName('update_boss_reward'),
};
