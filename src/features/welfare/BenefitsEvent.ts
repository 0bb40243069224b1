import { eventName } from '../../core/Observer';

/** Events for the pages of the daily rewards. They are announced when the server has answered. */
export const BenefitsEvent = {
  /** The gifts for time online have arrived. */
  GET_ONLINE_AWAED_MESSAGE: eventName<[info: object]>('getOnlineAwardMessage'),
  /** The chests of the sign-ins have arrived. */
  GET_SIGN_PANEL_AWARD: eventName('getSignPanelAward'),
  /** The number of sign-ins of this month has arrived. */
  GET_SIGN_PANEL_UPDATE: eventName('getSignPanelUpdate'),
  /** The server has answered a sign-in. The code is 1 for success. */
  GET_SIGN_RESULT: eventName<[code: number]>('getSignResult'),
  /** The server has answered a request to open a chest. The code is 1 for success. */
  GET_SIGN_AWARD_RESULT: eventName<[code: number]>('getSignAwardResult'),
  /** Shows another page of the window. */
  CHECK_TAB: eventName<[page: number]>('check_tab'),
};
