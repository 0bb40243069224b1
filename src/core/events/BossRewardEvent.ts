import { eventName } from '../Observer';

/** Rewards for the first killing of bosses. */
export const BossRewardEvent = {
  UPDATE_BOSS_REWARD: eventName('update_boss_reward'),
};
