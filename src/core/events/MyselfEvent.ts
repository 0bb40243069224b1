import { eventName } from '../Observer';

/** The own player. */
export const MyselfEvent = {
  MYPRO_UPDATE: eventName('mypro_update'),
  MY_INFO_BACK: eventName('my_info_back'),
  MY_ATTACK: eventName('my_attack'),
  MYPRO_UPDATE_ONE_GUILDID: eventName('mypro_update_one_guildid'),
  MONEY_CHANGE: eventName('my_money_change'),
  ONHOOK_CHANGE: eventName('my_onhook_change'),
  DOUBLE_CLICK: eventName<[now?: boolean]>('my_double_click'),
  TASK_AUTO_DO: eventName('my_task_auto_do'),
  TASK_STOP_AUTO_KILL_MONSTER: eventName('my_task_stop_auto_kill_monster'),
  ITEM_NO_PICK: eventName('my_item_no_pick'),
  SKILL_RELEASE_SKILL: eventName<[skillId?: number]>('my_skill_release_skill'),
  BUFF_CHANGE: eventName('my_buff_change'),
  SETTING_PICK_CHANGE_TYPE: eventName('my_setting_pick_change_type'),
  SETTING_PICK_CHANGE_ITEM: eventName<[value: number]>('my_setting_pick_change_item'),
  CLEARE_MOVE: eventName('my_cleare_move'),
  MY_BUFF_REMOVE: eventName<[value: number]>('my_buff_remove'),
  MY_SCENE_INFO_AND_CFG_OVER: eventName('my_scene_info_and_cfg_over'),
  MOVE_UNLOCK: eventName('my_move_unlock'),
  RANK_UPGRADE: eventName('my_rank_upgrade'),
  RANK_LEVEL: eventName<[value: number]>('my_rank_level'),
  BINGJIA_FUSE_SUCC: eventName('my_bingjia_fuse_succ'),
  SKILL_MYHERO_REC: eventName<[value: number]>('my_skill_myhero_rec'),
  MORPHOLOGYCHANGE: eventName<[on: boolean]>('my_morphologychange'),
};
