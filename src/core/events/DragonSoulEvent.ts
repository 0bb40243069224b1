import { eventName } from '../Observer';

/** The dragon soul collects energy. With full energy it bursts: for a moment, monsters drop more items. */
export const DragonSoulEvent = {
  /** The state of the dragon soul has arrived. */
  DRAGON_SOUL_INFO: eventName('dragon_soul_info'),
  /** A reward of the dragon soul was claimed. */
  GET_DRAGON_SOUL_REWARD: eventName('get_dragon_soul_reward'),
  /** The dragon soul bursts, and the effect begins. New drops stay hidden until the effect ends. */
  PLAYING_DRAGON_BAO_EFFECT: eventName('playing_dragon_bao_effect'),
  /** The player has received the items of a super burst (a stronger burst of the dragon soul). */
  GET_SUPERBAO_SOUL_REWARD: eventName('get_superbao_soul_reward'),
  /** The player can now make `gain` more super bursts of the dragon soul. */
  GET_SUPERBAO_UPDATE_TIPS: eventName<[gain: number]>('get_superbao_update_tips'),
};
