import { eventName } from '../Observer';

/** An item that a boss may drop. */
export interface DropPreview {
  itemId: number;
  itemCount: number;
}

/** More events of the whole client that many features use. */
export const operationEvents = {
  /** The skills and items on the quick keys have arrived. */
  QUICK_SKILL_KEY: eventName('QUICK_SKILL_KEY'),
  /** The list of items that bosses have dropped has arrived. */
  BOSSFIGHT_LOOTITEMS_UPDATE: eventName('BOSSFIGHT_LOOTITEMS_UPDATE'),
  /** The numbers of living bosses have arrived. */
  BOSSFIGHT_BOSSNUM_UPDATE: eventName('BOSSFIGHT_BOSSNUM_UPDATE'),
  /** The times at which dead bosses revive have arrived. */
  BOSSFIGHT_BOSSBORN_UPDATE: eventName('BOSSFIGHT_BOSSBORN_UPDATE'),
  /** The list of bosses that drop branded pieces has arrived. */
  BOSS_MAP_UPDATE: eventName('BOSS_MAP_UPDATE'),
  /** The player has reached a new level. `before` is the old one. */
  PLAYER_LEVEL_UP: eventName<[before: number]>('PLAYER_LEVEL_UP'),
  /** The player's honour points, with which he pays for the levels of his medal, have changed. */
  PLAYER_MEDALNUM_UP: eventName('PLAYER_MEDALNUM_UP'),
  /** The number of days on which the player has logged in has changed. */
  PLAYER_ACHIEVE_LOGINDAY_UP: eventName('PLAYER_ACHIEVE_LOGINDAY_UP'),
  /** The number of bosses that the player has killed has changed. */
  PLAYER_ACHIEVE_KILLBOSSNUM_UP: eventName('PLAYER_ACHIEVE_KILLBOSSNUM_UP'),
  /** The progress of an achievement in fights has changed. */
  PLAYER_ACHIEVE_BATTLE_UP: eventName('PLAYER_ACHIEVE_BATTLE_UP'),
  /** The player has strengthened a piece of equipment, which counts for an achievement. */
  PLAYER_ACHIEVE_STRENGNUM_UP: eventName('PLAYER_ACHIEVE_STRENGNUM_UP'),
  /** A gift for a level was claimed. */
  GRADEGIFT_RECEIVE_REWARD: eventName('GRADEGIFT_RECEIVE_REWARD'),
  /** Asks the server to open a window. The texts are the number of the window and a value for it. */
  SEND_M2409: eventName<[a: string, b: string]>('SEND_M2409'),
  /** The player has chosen an option in the dialogue with an NPC. */
  SEND_M2402: eventName<[npc: string, option: string]>('SEND_M2402'),
  /** The first map since the login is shown. */
  SCENE_FIRST_ENTER: eventName('SCENE_FIRST_ENTER'),
  /** The player has logged in for the first time today. */
  LOGIN_TODAY_FIRST: eventName('LOGIN_TODAY_FIRST'),
  /** The player has revived at this place. */
  GET_REVIVE: eventName<[scene: number, x: number, y: number]>('GET_REVIVE'),
  /** Shows the health of this monster at the upper edge. */
  SHOW_BOSS_PANEL: eventName<[monster: object]>('SHOW_BOSS_PANEL'),
  /** Tells the player that his bag is full. */
  OPEN_PACKFULL_WINDOW: eventName('OPEN_PACKFULL_WINDOW'),
  /** The player has pressed any mouse button on the map, or touched it. */
  MOUSE_DOWN_ALL: eventName('MOUSE_DOWN_ALL'),
  /** The number of this item in the bag has changed. */
  EVENT_BAGITEM_UPDATEID: eventName<[configId: number]>('EVENT_BAGITEM_UPDATEID'),
  /** The player has signed in for a day that he had missed. */
  UPDATE_SIGN_AGAIN: eventName<[value: number]>('UPDATE_SIGN_AGAIN'),
  /** The attributes of the player's character on the map have changed. */
  CHANGE_PROP: eventName('CHANGE_PROP'),
  /** The list of the player's titles has arrived. */
  UPDATE_MY_TITLE: eventName('UPDATE_MY_TITLE'),
  /** The offer for players who are online has changed. */
  ONLINEBENEFITSRECHARGE: eventName('ONLINEBENEFITSRECHARGE'),
  /** The player has received a reward from the offer for players who are online. */
  GET_ONLINEBENEFITS_RECHARGE: eventName<[value: number]>('GET_ONLINEBENEFITS_RECHARGE'),
  /** The places of the team's members have arrived. */
  SHOW_TEAMMATE_POS: eventName<[text: string]>('SHOW_TEAMMATE_POS'),
  /** This world boss is dead. */
  WORLD_BOSS_DIE_UPDATE: eventName<[boss: number]>('WORLD_BOSS_DIE_UPDATE'),
  /** A countdown of the red bag activity begins. */
  REDBAGRAIN_DOWNTIME: eventName<[state: number, time: number, kind?: number]>('REDBAGRAIN_DOWNTIME'),
  /** A new day has begun, and the server has sent how many days it has been open. */
  CHANGE_SERVER_DAY: eventName('CHANGE_SERVER_DAY'),
  /** An enchantment was activated. */
  ENCHANTING_ACTIVATION_UPDATE: eventName<[index?: number]>('ENCHANTING_ACTIVATION_UPDATE'),
  /** The window of rankings must be drawn again. */
  RANK_VIEW_UPDATE: eventName('RANK_VIEW_UPDATE'),
  /** The player may use the tools of a game master. */
  DEBUG_DISPATCH: eventName('DEBUG_DISPATCH'),
  /** An event that doubles rewards has begun or ended. */
  CHANGE_DOUBLE_SCORE: eventName('CHANGE_DOUBLE_SCORE'),
  /** An activity of the day has begun or ended. */
  UPDATE_DAILYACT_OPEN: eventName('UPDATE_DAILYACT_OPEN'),
  /** Plays the effect of a title's new level. */
  SHOW_TITLELVUP_EFF: eventName('SHOW_TITLELVUP_EFF'),
  /** Adds the icon of a buff that the server's list doesn't contain. */
  ADD_SPECIAL_SKILL_BUFF: eventName<[buff: number, value: number, time: number]>('ADD_SPECIAL_SKILL_BUFF'),
  /** Shows a countdown of this many seconds before a match. */
  UDPATE_PRE_LEFTTIP_CONTENT: eventName<[time: number]>('UDPATE_PRE_LEFTTIP_CONTENT'),
  /** Asks the player whether he wants to revive in a match. */
  ALERT_KFMATCH_REVIVE: eventName<[record: unknown]>('ALERT_KFMATCH_REVIVE'),
  /** The score of a match has changed. */
  UPDATE_KFMATCHSUB_INFO: eventName<[record: unknown]>('UPDATE_KFMATCHSUB_INFO'),
  /** The server has sent which gifts for new functions the player has claimed. */
  MODEOPEN: eventName('ModeOpen'),
  /** The player has entered another map. The size is in pixels. */
  CHANGE_MAP: eventName<[map: number, width: number, height: number]>('changeMap'),
  /** The list of messages that wait for the player (`pendingMessages`) has changed. */
  MESSAGE_UPDATE: eventName('message_update'),
  /** Shows or hides the sign that the player walks automatically. */
  EVENT_SHOW_AUTO_FIND: eventName<[on: boolean]>('show_auto_find'),
  /** Unfolds or folds the list of tasks. */
  SHOW_TASK_TRACE: eventName<[shown: boolean]>('showTaskTrace'),
  /** Shows a progress bar for some milliseconds. */
  NOTIFY_PROGRESS_BAR: eventName<[milliseconds: number, kind: number]>('notify_progress_bar'),
  /** The player has another attack mode. */
  PK_MODE_CHANGED: eventName('pk_mode_changed'),
  /** The player has entered a map that sets his attack mode, or he can choose the mode again. */
  GAME_MODE_CHANGE_PK: eventName<[mode?: { type: number }]>('game_mode_change_pk'),
  /** The skill or item on a quick key has changed. */
  UPDATE_QUICKKEY: eventName<[slot: object]>('update_quickKey'),
  /**
   * The player has reached a new level. Unlike `PLAYER_LEVEL_UP`, it isn't announced for the level that arrives after
   * the login.
   */
  EXCEPT_PLAYER_LEVEL_UP: eventName<[before: number]>('except_player_level_up'),
  /** The player has pressed the shift key. */
  PRESS_SHIFT: eventName('pressShift'),
  /** Shows the player's way on the small map. */
  NAVIGATION_SHOW: eventName<[cells: { x: number; y: number }[]]>('navigation_show'),
  /** Removes the way from the small map. */
  NAVIGATION_CLEAR: eventName('navigation_clear'),
  /** The player has entered or left a safe area. */
  SAFE_AREA_CHANGED: eventName<[isSafe: boolean]>('safe_area_changed'),
  /** Shows a text in one of the styles of `MessageType`. */
  SHOWMESSAGE: eventName<[type: number, text: string]>('show_message'),
  /** An object, such as a monster, has disappeared from the map. */
  REMOVE_MONSTER: eventName<[monster: [kind: number, id: number]]>('remove_monster'),
  /** The items that a boss may drop have arrived. */
  BOSS_DROP_ITEMS_PREVIEW: eventName<[monster: number, items: DropPreview[]]>('boss_drop_items_preview'),
  /** The rewards for the time in which the player was offline have arrived. */
  OFFLINE_PANEL_UPDATE: eventName('offline_panel_update'),
  /** The player has pressed the left mouse button, on the map or on a window. */
  MOUSE_DOWN: eventName<[event: object]>('MOUSE_CK_DOWN'),
  /** The player has died on the loot map. */
  USER_DEATH: eventName('user_death'),
  /** The red dots must be checked again. */
  THE_RED_UPDATE: eventName('the_red_update'),
  /** The red dots of activities must be checked again. */
  ACTIVITY_RED_UPDATE: eventName('activity_red_update'),
  /** The activity icons must be checked again. */
  UPDATE_ACTIVITY_ICON: eventName('update_activity_icon'),
};
