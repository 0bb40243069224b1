import { eventName } from '../../../core/Observer';

/** What is for sale has changed; the player's past trades have come. */
export const TradeRecordEvent = {
  UPDATE_TRADE_RECORD: eventName('UPDATE_TRADE_RECORD'),
  UPDATE_TRADE_COMPLETE_RECORD: eventName('UPDATE_TRADE_COMPLETE_RECORD'),
};
