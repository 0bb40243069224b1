import { eventName } from '../Observer';

/** The dragon soul and its bursts. */
export const DragonSoulEvent = {
  DRAGON_SOUL_INFO: eventName('dragon_soul_info'),
  GET_DRAGON_SOUL_REWARD: eventName('get_dragon_soul_reward'),
  /** A burst begins: what falls meanwhile shows when its effect is over. */
  PLAYING_DRAGON_BAO_EFFECT: eventName('playing_dragon_bao_effect'),
  GET_SUPERBAO_SOUL_REWARD: eventName('get_superbao_soul_reward'),
  /** There are so many super bursts more. */
  GET_SUPERBAO_UPDATE_TIPS: eventName<[gain: number]>('get_superbao_update_tips'),
};
