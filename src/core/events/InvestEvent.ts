import { eventName } from '../Observer';

/** Investments. */
export const InvestEvent = {
  GET_INVESTMENT_INFO: eventName('get_investment_info'),
};
