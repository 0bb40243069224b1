import { eventName } from '../Observer';

/** Races and offers of a server's first days. */
export const KaiFuEvent = {
  KAI_FU_RED: eventName('kai_fu_red'),
  /** How the player or others stand in a race. */
  LEVEL_REWARD_STATE_UPDATE: eventName('LEVEL_REWARD_STATE_UPDATE'),
  UPDATE_RANK_PANEL_INFO: eventName('update_rank_panel_info'),
  UP_FABAO_JIJIN_INFO: eventName('up_fabao_jijin_info'),
  UP_FABAO_LIBAO_INFO: eventName('up_fabao_libao_info'),
  UP_DAY_RECHARGE_INFO: eventName('up_fabao_Recharge_info'),
  UPDATE_MONEY_TREE_INFO: eventName('update_money_tree_info'),
  UPDATE_LOOPRE_INFO: eventName('UPDATE_LOOPRE_INFO'),
};
