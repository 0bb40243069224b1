import { eventName } from '../Observer';

/** Rewards for bosses: those of the day, and for the first killing of each. */
export const BossRewardEvent = {
  UPDATE_BOSS_REWARD: eventName('update_boss_reward'),
};
