import { eventName } from '../Observer';

/** Activities that several servers share. */
export const CrossEvent = {
  /** The auction of the demon god's loot begins. */
  THE_OPEN_AUCTION: eventName('the_open_auction'),
  /** The auction has changed, for example by a new bid. */
  UPDATE_AUCTION_MESSAGE: eventName('update_auction_message'),
  /** The fight against the demon god has ended. */
  CROSS_IS_COMPLETE: eventName('cross_is_complete'),
  /** The list of items in the auction has arrived. */
  GET_YAOSHENG_PAI_GOODS: eventName('get_yaosheng_pai_goods'),
  /** The damage ranking of the demon god has arrived. */
  UPDATE_YAOSHENG_RANK: eventName('update_yaosheng_rank'),
  /** The achievements of the maps for automatic fights have changed. */
  UPDATE_GUAJI_ACHIEVE: eventName('update_guaji_achieve'),
  /** The player has claimed a reward for an achievement on the maps for automatic fights. */
  UPDATE_GUAJI_RED: eventName('update_guaji_red'),
  /** The ids of the servers that play together with this one have arrived. */
  GET_SERVICE_ID: eventName<[servers: readonly number[]]>('get_service_id'),
  /** The leading team of the flag fight has changed: 1 for red, 2 for blue, 0 for none. */
  SHOW_FLAG_FIGHT_TIPS: eventName<[side: number]>('show_flag_fight_tips'),
};
