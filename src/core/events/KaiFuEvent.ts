import { eventName } from '../Observer';

/** Competitions and offers in the first days of a server. */
export const KaiFuEvent = {
  /** The red dots of these activities must be checked again. */
  KAI_FU_RED: eventName('kai_fu_red'),
  /** The player's result in a competition, or a reward, may have changed. */
  LEVEL_REWARD_STATE_UPDATE: eventName('LEVEL_REWARD_STATE_UPDATE'),
  /** The ranking of a competition has arrived. */
  UPDATE_RANK_PANEL_INFO: eventName('update_rank_panel_info'),
  /** The investments have changed. */
  UP_FABAO_JIJIN_INFO: eventName('up_fabao_jijin_info'),
  /** The number of bought gift packs has arrived. */
  UP_FABAO_LIBAO_INFO: eventName('up_fabao_libao_info'),
  /** The rewards for recharges on each day have changed. */
  UP_DAY_RECHARGE_INFO: eventName('up_fabao_Recharge_info'),
  /** The state of the money tree has arrived. */
  UPDATE_MONEY_TREE_INFO: eventName('update_money_tree_info'),
  /** The state of the repeated recharge reward has arrived. */
  UPDATE_LOOPRE_INFO: eventName('UPDATE_LOOPRE_INFO'),
};
