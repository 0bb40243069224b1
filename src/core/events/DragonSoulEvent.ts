import { eventName } from '../Observer';

/** The dragon soul. A burst makes monsters drop more items. */
export const DragonSoulEvent = {
  /** The state of the dragon soul has arrived. */
  DRAGON_SOUL_INFO: eventName('dragon_soul_info'),
  /** A reward of the dragon soul was claimed. */
  GET_DRAGON_SOUL_REWARD: eventName('get_dragon_soul_reward'),
  /** The effect of a burst begins. New drops stay hidden until it ends. */
  PLAYING_DRAGON_BAO_EFFECT: eventName('playing_dragon_bao_effect'),
  /** The player has received the items of a super burst. */
  GET_SUPERBAO_SOUL_REWARD: eventName('get_superbao_soul_reward'),
  /** The player has got this many more super bursts. */
  GET_SUPERBAO_UPDATE_TIPS: eventName<[gain: number]>('get_superbao_update_tips'),
};
