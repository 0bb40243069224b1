import { eventName } from '../Observer';

/** An item that the player has drawn, and how many of it. */
export type DrawReward = readonly [item: number, count: number];

/** Drawing companions, and the shop that belongs to it. */
export const HeroDrawEvent = {
  /** The state of all draws has arrived. */
  UPDATE_DRAW_TOTAL_INFO: eventName('UPDATE_DRAW_TOTAL_INFO'),
  /** The player has drawn these items. */
  UPDATE_DRAW_REWARD_SHOW: eventName<[rewards: readonly DrawReward[]]>('UPDATE_DRAWCALL_REWARD_SHOW'),
  /** The player has bought something in the shop. */
  STAR_SOUL_SHOP_BUY_SUCC: eventName('STAR_SOUL_SHOP_BUY_SUCC'),
};
