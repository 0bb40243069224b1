import { eventName } from '../../core/Observer';

/** What the panels of the welfare window hear. */
export const BenefitsEvent = {
  GET_ONLINE_AWAED_MESSAGE: eventName<[info: object]>('getOnlineAwardMessage'),
  GET_SIGN_PANEL_AWARD: eventName('getSignPanelAward'),
  GET_SIGN_PANEL_UPDATE: eventName('getSignPanelUpdate'),
  GET_SIGN_RESULT: eventName<[code: number]>('getSignResult'),
  GET_SIGN_AWARD_RESULT: eventName<[code: number]>('getSignAwardResult'),
  /** Turns the window to a page. */
  CHECK_TAB: eventName<[page: number]>('check_tab'),
};
