import { eventName } from '../../../core/Observer';

export const TradeRecordEvent = {
  /** The auctions or the players' sales have changed. */
  UPDATE_TRADE_RECORD: eventName('UPDATE_TRADE_RECORD'),
  /** The own player's past trades have arrived. */
  UPDATE_TRADE_COMPLETE_RECORD: eventName('UPDATE_TRADE_COMPLETE_RECORD'),
};
