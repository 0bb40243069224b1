import type { MenuEntry } from './menuKeys';

/** Somebody whose menu opens; who tells of him decides what is known. */
export interface MenuPlayer {
  id: number;
  name: string;
  /** His team, by the name that the record's sender gives it. */
  groupid?: number;
  teamId?: number;
  state?: number;
  /** His rank in the guild; 0 leads it. */
  post?: number;
}

/** What the menu of the own team's list is opened with: the member and how many there are. */
export type TeamMenuData = readonly [member: MenuPlayer, unused: unknown, count: number];
export type PlayerMenuData = MenuPlayer | TeamMenuData;

/** What can be done with a player, where he was clicked, and doing it: those who know players bring both. */
export const playerMenus = {
  entries: (_type: number, _miniType: number, _data: PlayerMenuData): MenuEntry[] => [],
  act: (_key: number, _list: number, _data: PlayerMenuData): boolean => false,
};
