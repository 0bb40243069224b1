import { eventName } from '../Observer';

type Rewards = readonly (readonly [item: number, count: number])[];

/** Maps on which a boss is fought. */
export enum BattleBossMapType {
  perMap = 0,
  worldMap = 1,
  heroCopyMap = 2,
}

export const BattleBossEvent = {
  /** The server lets the player onto the map of a boss. */
  GO_INTO_BOSS_MAP: eventName<[map: BattleBossMapType]>('go_into_boss_map'),
  WB_BOSS_QUIT_MAP: eventName('wb_boss_quit_boss'),
  /** The player leaves the map of his own boss. */
  QUIT_TO_PER_MAP: eventName('quit_to_map'),
  /** How the fight with the own boss ended: 0 when it was won. */
  KILL_PER_BOSS: eventName<[result: number]>('kill_per_boss'),
  /** The same once more, with what it has brought. */
  SHOW_RESULT_WIN: eventName<[result: number, rewards: Rewards]>('show_result_win'),
  /** The three seconds before a fight are over. */
  END_COUNT_TIME: eventName('end_count_time'),
  /** What a boss has brought that was beaten without a fight. */
  SD_PER_BOSS: eventName<[rewards: Rewards]>('sd_per_boss'),
  /** How often the player may still fight his own bosses. */
  UPDATE_PER_TIMES: eventName('update_per_times'),
  /** How often the player may still go to world bosses, and which of them live. */
  UPDATE_WORLD_PANEL: eventName('update_world_panel'),
  UPDATE_ON_WB_FACE: eventName('update_on_wb_face'),
  /** Who is on the map of a world boss, and who calls for help there. */
  UPDATE_ON_WBMAP_PEOPLE: eventName('update_on_wbmap_people'),
  UPDATE_GUILD_SHOW: eventName('update_guild_show'),
  /** A world boss has fallen. */
  WB_BOSS_SHOW_RESULT: eventName<[map: number, isOwner: boolean]>('wb_boss_show_result'),
  /** The way to a boss leads through the main city: to somebody there, or to a portal. */
  /** What the window of boss fights shows: its tab, an elite group, a branded group and the boss in it, a boss of one's own, a world boss. */
  CHANGE_TAB: eventName<[tab: number]>('change_tab'),
  CHANGE_JYSECOND_TAB: eventName<[group: number]>('change_jysecond_tab'),
  CHANGE_YSSECOND_TAB: eventName<[group: number, child: number]>('change_yssecond_tab'),
  CHANGE_YSTHIRD_TAB: eventName<[child: number]>('change_ysthird_tab'),
  CHANGE_PERSECOND_TAB: eventName<[index: number]>('change_persecond_tab'),
  CHANGE_WORLDSECOND_TAB: eventName<[index: number]>('change_worldsecond_tab'),
};
