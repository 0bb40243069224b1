import { eventName } from '../Observer';

type Rewards = readonly (readonly [item: number, count: number])[];

/** The kinds of maps with bosses. */
export enum BattleBossMapType {
  /** A map on which the player fights against a boss alone. */
  perMap = 0,
  /** The map of a world boss. */
  worldMap = 1,
  heroCopyMap = 2,
}

/** Fights against bosses. */
export const BattleBossEvent = {
  /** The server lets the player enter the map of a boss. */
  GO_INTO_BOSS_MAP: eventName<[map: BattleBossMapType]>('go_into_boss_map'),
  /** The player leaves the map of a world boss. */
  WB_BOSS_QUIT_MAP: eventName('wb_boss_quit_boss'),
  /** The player leaves the map on which he has fought against a boss alone. */
  QUIT_TO_PER_MAP: eventName('quit_to_map'),
  /** A fight in which the player was alone with a boss has ended. `result` is 0 if he has won. */
  KILL_PER_BOSS: eventName<[result: number]>('kill_per_boss'),
  /**
   * The rewards of a fight in which the player was alone with a boss have arrived. The window with the result opens.
   */
  SHOW_RESULT_WIN: eventName<[result: number, rewards: Rewards]>('show_result_win'),
  /** The countdown of three seconds before a fight has ended. */
  END_COUNT_TIME: eventName('end_count_time'),
  /** The player has skipped the fight against a boss, and gets the rewards without it. */
  SD_PER_BOSS: eventName<[rewards: Rewards]>('sd_per_boss'),
  /** The number of remaining fights in which the player can face a boss alone has changed. */
  UPDATE_PER_TIMES: eventName('update_per_times'),
  /** The list of world bosses has arrived. It says which bosses are alive, and how many fights the player has left. */
  UPDATE_WORLD_PANEL: eventName('update_world_panel'),
  /** The times at which dead world bosses revive have arrived. */
  UPDATE_ON_WB_FACE: eventName('update_on_wb_face'),
  /** The list of players on the map of a world boss has arrived, with those who ask for help. */
  UPDATE_ON_WBMAP_PEOPLE: eventName('update_on_wbmap_people'),
  /** The list of guild members who ask for help against a boss has arrived. */
  UPDATE_GUILD_SHOW: eventName('update_guild_show'),
  /** A world boss is dead. */
  WB_BOSS_SHOW_RESULT: eventName<[map: number, isOwner: boolean]>('wb_boss_show_result'),
  /** Makes the window of boss fights show another tab. */
  CHANGE_TAB: eventName<[tab: number]>('change_tab'),
  /** Makes the tab of elite bosses show another group. */
  CHANGE_JYSECOND_TAB: eventName<[group: number]>('change_jysecond_tab'),
  /**
   * The window of boss fights has a tab for bosses that drop branded pieces (a kind of equipment). Makes this tab show
   * another group and boss.
   */
  CHANGE_YSSECOND_TAB: eventName<[group: number, child: number]>('change_yssecond_tab'),
  /**
   * The window of boss fights has a tab for bosses that drop branded pieces (a kind of equipment). Makes this tab show
   * another boss of the same group.
   */
  CHANGE_YSTHIRD_TAB: eventName<[child: number]>('change_ysthird_tab'),
  /** Makes the tab with the bosses that the player fights alone show another boss. */
  CHANGE_PERSECOND_TAB: eventName<[index: number]>('change_persecond_tab'),
  /** Makes the tab of world bosses show another boss. */
  CHANGE_WORLDSECOND_TAB: eventName<[index: number]>('change_worldsecond_tab'),
};
