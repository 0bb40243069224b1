import { eventName } from '../Observer';

/** The player's own character. */
export const MyselfEvent = {
  /** Some attributes of the player have changed. */
  MYPRO_UPDATE: eventName('mypro_update'),
  /** All data of the player have arrived. */
  MY_INFO_BACK: eventName('my_info_back'),
  /** The player's fighting power has changed. */
  MY_ATTACK: eventName('my_attack'),
  /** The player has joined or left a guild. */
  MYPRO_UPDATE_ONE_GUILDID: eventName('mypro_update_one_guildid'),
  /** The player's amount of money has changed. */
  MONEY_CHANGE: eventName('my_money_change'),
  /** An automatic fight has begun or ended. */
  ONHOOK_CHANGE: eventName('my_onhook_change'),
  /** The player stops everything that his character does automatically. */
  DOUBLE_CLICK: eventName<[now?: boolean]>('my_double_click'),
  /** The main task continues automatically. */
  TASK_AUTO_DO: eventName('my_task_auto_do'),
  /** The automatic fight for a task has ended. */
  TASK_STOP_AUTO_KILL_MONSTER: eventName('my_task_stop_auto_kill_monster'),
  /** No drop is left to pick up. */
  ITEM_NO_PICK: eventName('my_item_no_pick'),
  /** A special skill has ended, and the next attack may begin. */
  SKILL_RELEASE_SKILL: eventName<[skillId?: number]>('my_skill_release_skill'),
  /** The player has got or lost a buff. */
  BUFF_CHANGE: eventName('my_buff_change'),
  /** The player has changed which kinds of drops he picks up. */
  SETTING_PICK_CHANGE_TYPE: eventName('my_setting_pick_change_type'),
  /** The player has changed whether he picks up this item. */
  SETTING_PICK_CHANGE_ITEM: eventName<[value: number]>('my_setting_pick_change_item'),
  /** Cancels the remaining steps of the player. */
  CLEARE_MOVE: eventName('my_cleare_move'),
  /** The player has lost this buff. */
  MY_BUFF_REMOVE: eventName<[value: number]>('my_buff_remove'),
  /** The map and the player's data for it are loaded. */
  MY_SCENE_INFO_AND_CFG_OVER: eventName('my_scene_info_and_cfg_over'),
  /** The player's character has sent a step to the server, and waits for the answer. */
  MOVE_UNLOCK: eventName('my_move_unlock'),
  /** The player has got a new rank. */
  RANK_UPGRADE: eventName('my_rank_upgrade'),
  /** The player's rank has arrived. */
  RANK_LEVEL: eventName<[value: number]>('my_rank_level'),
  /** A fusion of equipment has succeeded. */
  BINGJIA_FUSE_SUCC: eventName('my_bingjia_fuse_succ'),
  /** The player's companion has used this skill. */
  SKILL_MYHERO_REC: eventName<[value: number]>('my_skill_myhero_rec'),
  /** The player was turned into something else, or back. */
  MORPHOLOGYCHANGE: eventName<[on: boolean]>('my_morphologychange'),
};
