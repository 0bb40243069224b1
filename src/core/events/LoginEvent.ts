import { eventName } from '../Observer';

/** What goes wrong with the account's connection. */
export const LoginEvent = {
  EVT_ERR_SERVER_MESS: eventName<[value: number]>('evt_err_server_mess'),
  EVT_UPDATE_UNLINE: eventName('evt_update_unline'),
};
