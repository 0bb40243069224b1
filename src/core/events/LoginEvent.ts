import { eventName } from '../Observer';

/** Problems with the login and the connection. */
export const LoginEvent = {
  /** The login server refuses the login. */
  REFUSED: eventName<[command: number, code: number]>('login_refused'),
  /** The native app has chosen a server that isn't in the server list. */
  SERVER_UNKNOWN: eventName('server_unknown'),
  /** The game server refuses the login, with this error code. */
  EVT_ERR_SERVER_MESS: eventName<[value: number]>('evt_err_server_mess'),
  /** The account was logged in elsewhere. */
  EVT_UPDATE_UNLINE: eventName('evt_update_unline'),
};
