import { eventName } from '../Observer';

export const BattleBossEvent = {
  GO_INTO_BOSS_MAP: eventName('go_into_boss_map'),
  WB_BOSS_QUIT_MAP: eventName('wb_boss_quit_boss'),
  /** The player leaves the map of his own boss. */
  QUIT_TO_PER_MAP: eventName('quit_to_map'),
  /** The countdown before a fight is over. */
  END_COUNT_TIME: eventName('end_count_time'),
  /** The way to a boss leads through the main city: to somebody there, or to a portal. */
  TO_NPC_IN_MAP: eventName('to_npc_in_map'),
  TO_PORT_IN_MAP: eventName('to_port_in_map'),
  /** What the window of boss fights shows: its tab, an elite group, a branded group and the boss in it. */
  CHANGE_TAB: eventName<[tab: number]>('change_tab'),
  CHANGE_JYSECOND_TAB: eventName<[group: number]>('change_jysecond_tab'),
  CHANGE_YSSECOND_TAB: eventName<[group: number, child: number]>('change_yssecond_tab'),
  CHANGE_YSTHIRD_TAB: eventName<[child: number]>('change_ysthird_tab'),
};
