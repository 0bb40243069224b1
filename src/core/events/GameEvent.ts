import { eventName } from '../Observer';

/** Events of the whole client that many features use. */
export const GameEvent = {
  /** The client can't restart, because the phone has no network. */
  STILL_OFFLINE: eventName('still_offline'),
  /** Shows or hides the list of tasks in the main window. */
  COMMAND_RIGHT_PANEL: eventName<[on: boolean]>('command_right_panel'),
  /** The player has entered the main city. */
  COMMAND_HIDE_BTN: eventName('command_hide_btn'),
  /** The player has entered a dungeon. `type` is one of `CopyType`. */
  COMMAND_OPEN_COPY: eventName<[copy: { type: number }]>('command_open_copy'),
  /** The player has left a dungeon. `type` is one of `CopyType`. */
  COMMAND_CLOSE_COPY: eventName<[copy: { type: number }]>('command_close_copy'),
  /**
   * Opens or closes the window of the map where teams gather before they enter their tower. `type` is 1 to open it, and
   * 0 to close it.
   */
  ENTRY_TOWER_JIJIE: eventName<[tower: { type: number }]>('entry_tower_jijie'),
  /** The player has entered the tower for teams. */
  ENTRY_TEAM_TOWER: eventName('entry_team_tower'),
  /** The player has entered a map of the guild siege. `type` is 1 for the inner map, and 2 for the outer one. */
  CHANGE_HCPK_LINK: eventName<[link: { type: number }]>('change_hcpk_link'),
  /** Hides the sign that leads to the next floor of a tower. */
  REMOVE_EFF: eventName('remove_eff'),
  /** Hides the text that explains the current dungeon. */
  HIDE_COPY_TIP: eventName('hide_copy_tip'),
  /** The player has left the map of the demon god. */
  EXIT_YAOSHENG_MAP: eventName('exit_yaosheng_map'),
  /** The experience dungeon has ended. `showsResult` opens the window with the result. */
  QUIT_EXP_COPY: eventName<[showsResult: boolean]>('quit_exp_copy'),
  /** The progress of the player on the loot map has changed. */
  COLLECTION_BOX_UPDATE: eventName('COLLECTION_BOX_UPDATE'),
  /** The list of living bosses in the home of the bosses has arrived. */
  BOSS_HOME_DATA: eventName<[text: string]>('boss_home_data'),
  /** The player walks to a boss in order to kill it. */
  XUNLU_KILL_BOSS: eventName<[boss: number]>('xunlu_kill_boss'),
  /** The numbers of players in the two teams of the flag fight have arrived. */
  COMMAND_OPEN_FLAG_FIGHT:
    eventName<[teams: { red_team_num: number; blue_team_num: number }]>('command_open_flag_fight'),
  /** A new day has begun. */
  THE_DAY_UPDATE: eventName('the_day_update'),
  /** Makes the list beside the map show the team or the tasks. */
  CHANGE_TEAM_OR_TASK_PANEL: eventName<[team: unknown, page?: number]>('change_team_or_task_panel'),
  /** The player has closed the settings for automatic fights. */
  HANG_UP_SETTING_CHANAGE: eventName('hang_up_setting_chanage'),
  SHOW_ANI: eventName('show_ani'),
  /** The player has entered another map. */
  CHANGE_MAP: eventName('change_map'),
  /** The player's character appears in the game for the first time since the login. */
  INPUT_GAME_OK: eventName('intput_game_ok'),
  /** Changes the list beside the map. 0 shows the team, and 1 shows again what the player saw before. */
  CHECK_TASK_TAB: eventName<[value: number]>('check_task_tab'),
  /** Shows a text beside the pointer; an empty text hides it. */
  SHOW_BASE_TIPS: eventName<[text: string]>('show_base_tips'),
  /** The equipment page must be drawn again. */
  UP_TAB_ROLE: eventName('up_tab_role'),
  /**
   * The player can fuse a full page of his equipment into a soul. `value` is 0 after a fusion, and -1 when the list of
   * fused pages has arrived.
   */
  UP_SOUL_EQUIP: eventName<[value: number]>('up_soul_equip'),
  /** Opens the pop-up of a soul (a page of equipment that can be fused). `value` is the `subtype` of this equipment. */
  SHOW_SOUL_ALERT: eventName<[value: number]>('show_soul_alert'),
  /** The pop-up of a soul (a page of equipment that can be fused) has closed. */
  EQUIP_SOULT_CLOSE: eventName('equip_soult_close'),
  /** The native app has sent the state of the phone's battery, as several texts. */
  PHONE_POWER_CHANGE: eventName<string[]>('phone_power_change'),
  /** The tip of an item has closed. */
  ITEM_TIPS_REMOVE: eventName('item_tips_remove'),
  /** The player has been reincarnated and gets a reward. */
  UPDATE_ZHUANSHENG_BACK: eventName('update_zhuansheng_back'),
  /** A reward for a reincarnation was claimed. */
  UPDATE_ZS_REWARD_BACK: eventName('update_zs_reward_back'),
  /** The number of kills for the reincarnation tasks has changed. */
  UP_ZHUAN_TASK_KILL_NUM: eventName('up_zhuan_task_kill_num'),
  /** The player has a new reincarnation level. */
  PLAYER_TURN_LEVEL_UP: eventName('PLAYER_turn_LEVEL_UP'),
  /** The player has received the gift for this reincarnation level. */
  PLAYER_TURN_GET_REWARD_UP: eventName<[turn: number]>('player_turn_get_reward_up'),
  /** The list of claimed gifts for reincarnations has changed. */
  TURN_GIFTS_CHANGED: eventName('turn_gifts_changed'),
  /** A function has opened for the player. The record is its row of the opening rules. */
  FUNC_HAS_OPEN: eventName<[record: unknown]>('FUNC_HAS_OPEN'),
  /** The list of things that the player can improve has changed. */
  SYSTEM_UP_CHANGED: eventName('SYSTEM_UP_CHANGED'),
  /** A guide points at a window. The record is a `GuideWinVo`. */
  GUIDE_NEW_COME: eventName<[record: unknown]>('guide_new_come'),
  /** A guide points at the close button of this window. */
  GUIDE_CLOSE_WIN: eventName<[value: number]>('guide_close_win'),
  /** The buttons of the main window have stopped moving. */
  FIGHT_EFFECTOVER_UP_POS: eventName('fight_effectover_up_pos'),
  /** Shows the player how to use the scroll that takes him back to the city. */
  GUIDE_ITEM_HUICHENG: eventName('guide_item_huicheng'),
  /** The player has clicked where the arrow of this guide points, so its next step begins. */
  GUIDE_UPDATA_NEXT_SETP: eventName<[value: number]>('guide_updata_next_setp'),
  /** The player has used this item. */
  ITEM_USED: eventName<[value: number]>('item_used'),
  /** The main window shows an item that paralyses enemies for some time. It must check again whether to show it. */
  TIME_MABI: eventName('time_mabi'),
  /** The dragon soul has burst (monsters dropped more items), and the effect has ended. */
  DABAO_EFFECT_OVER: eventName('da_bao_effect_overs'),
  /** The player's privilege cards have changed. */
  UPDATE_PRIVILEGE_CARD: eventName('UPDATE_PRIVILEGE_CARD'),
  /** The publisher's app has tried to log the player in. `on` says whether it succeeded. */
  SDK_LOGIN_SUCC: eventName<[on: boolean]>('sdk_login_succ'),
  /** The text that runs along the upper edge of the screen has appeared or disappeared. */
  UPDATE_FLYTEXT_BG: eventName<[on: boolean]>('update_flytext_bg'),
  /** The publisher's app must be told the player's data. */
  SDK_SUB_USER: eventName('sdk_sub_user'),
  /** The publisher's app must be told how long the player has been online. */
  SDK_SUB_TIME: eventName('sdk_sub_time'),
};
