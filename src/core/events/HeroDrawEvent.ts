import { eventName } from '../Observer';

/** A thing that a draw brought, and how many of it. */
export type DrawReward = readonly [item: number, count: number];

/** Drawing companions, and the shop that belongs to it. */
export const HeroDrawEvent = {
  UPDATE_DRAW_TOTAL_INFO: eventName('UPDATE_DRAW_TOTAL_INFO'),
  UPDATE_DRAW_REWARD_SHOW: eventName<[rewards: readonly DrawReward[]]>('UPDATE_DRAWCALL_REWARD_SHOW'),
  STAR_SOUL_SHOP_BUY_SUCC: eventName('STAR_SOUL_SHOP_BUY_SUCC'),
  /** Something was drawn; what it is shows after the light. */
};
