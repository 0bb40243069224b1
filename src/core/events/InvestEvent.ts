import { eventName } from '../Observer';

/** Investments: money that the player gets back with interest. */
export const InvestEvent = {
  /** The state of the investments has arrived. */
  GET_INVESTMENT_INFO: eventName('get_investment_info'),
};
