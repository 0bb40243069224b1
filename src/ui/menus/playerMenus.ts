import type { MenuEntry } from './menuKeys';

/** The player whose menu opens. Which of the other fields are known depends on the window that shows him. */
export interface MenuPlayer {
  id: number;
  name: string;
  /** Id of the player's team; 0 for none. */
  groupid?: number;
  /** Id of the player's team in the records of some lists, which don't have `groupid`. */
  teamId?: number;
  /** Id of the player's team in other records, which have neither `groupid` nor `teamId`. */
  state?: number;
  /** The player's rank in the guild; 0 is the leader. */
  post?: number;
}

/** The data for a menu in the list of the player's own team. `count` is the number of members. */
export type TeamMenuData = readonly [member: MenuPlayer, unused: unknown, count: number];
export type PlayerMenuData = MenuPlayer | TeamMenuData;

/** The menus for other players. The feature `social` replaces these functions. */
export const playerMenus = {
  /** The entries of a menu. `type` is a `MenuType`, and `miniType` the kind within that type. */
  entries: (_type: number, _miniType: number, _data: PlayerMenuData): MenuEntry[] => [],
  /** Carries out the action with this key. `list` is the kind of menu. Returns false when there is no such action. */
  act: (_key: number, _list: number, _data: PlayerMenuData): boolean => false,
};
