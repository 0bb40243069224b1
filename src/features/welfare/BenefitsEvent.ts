import { eventName } from '../../core/Observer';

/** Events about the daily rewards. Most of them are announced when an answer of the server has arrived. */
export const BenefitsEvent = {
  /** The server has sent the gifts for time online. */
  GET_ONLINE_AWAED_MESSAGE: eventName<[info: object]>('getOnlineAwardMessage'),
  /** The server has sent the chests that the player can open after a number of sign-ins. */
  GET_SIGN_PANEL_AWARD: eventName('getSignPanelAward'),
  /** The server has sent how often the player has signed in this month. */
  GET_SIGN_PANEL_UPDATE: eventName('getSignPanelUpdate'),
  /** The server has answered a sign-in. The code 1 means success. */
  GET_SIGN_RESULT: eventName<[code: number]>('getSignResult'),
  /** The server has answered a request to open a chest. The code 1 means success. */
  GET_SIGN_AWARD_RESULT: eventName<[code: number]>('getSignAwardResult'),
  /** Asks the window of daily rewards to show another page. */
  CHECK_TAB: eventName<[page: number]>('check_tab'),
};
