import { eventName } from '../Observer';

/** What servers play together. */
export const CrossEvent = {
  /** The spoils of the demon god come under the hammer. */
  THE_OPEN_AUCTION: eventName('the_open_auction'),
  UPDATE_AUCTION_MESSAGE: eventName('update_auction_message'),
  /** The fight with him is over. */
  CROSS_IS_COMPLETE: eventName('cross_is_complete'),
  GET_YAOSHENG_PAI_GOODS: eventName('get_yaosheng_pai_goods'),
  UPDATE_YAOSHENG_RANK: eventName('update_yaosheng_rank'),
  /** How far the achievements of the hang-up maps are. */
  UPDATE_GUAJI_ACHIEVE: eventName('update_guaji_achieve'),
  UPDATE_GUAJI_RED: eventName('update_guaji_red'),
  /** The servers that play together with the own one. */
  GET_SERVICE_ID: eventName<[servers: readonly number[]]>('get_service_id'),
  /** Who leads the flag fight: 0 nobody, 1 red, 2 blue. */
  SHOW_FLAG_FIGHT_TIPS: eventName<[side: number]>('show_flag_fight_tips'),
};
