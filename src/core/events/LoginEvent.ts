import { eventName } from '../Observer';

/** What goes wrong with the account's connection. */
export const LoginEvent = {
  /** The login server lets nobody in so. */
  REFUSED: eventName<[command: number, code: number]>('login_refused'),
  /** The shell has named a server that isn't in the list. */
  SERVER_UNKNOWN: eventName('server_unknown'),
  EVT_ERR_SERVER_MESS: eventName<[value: number]>('evt_err_server_mess'),
  EVT_UPDATE_UNLINE: eventName('evt_update_unline'),
};
