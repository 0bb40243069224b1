import { eventName } from '../Observer';

/** Daily activity, and the copy in which experience is fought for. */
export const ExpCopyEvent = {
  GET_LIVELY_DATA: eventName('getLivelyData'),
  GO_INTO_MAP: eventName('go_into_map'),
  UPDATE_ROLE_ENERGY: eventName('update_role_energy'),
  /** How many monsters are left. */
  UPDATE_COPY_INFO: eventName('update_exp_copy_info'),
  GET_EXP_INFO: eventName('get_exp_info'),
};
