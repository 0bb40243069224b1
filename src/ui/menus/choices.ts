import { ZelLang } from '../../core/texts/ZelLang';
import type { MenuEntry } from './menuKeys';

/** For each action in the menus of players: the key of its label in the interface texts. */
const LABELS: Record<number, string> = {
  1: 'player_menu_1',
  2: 'player_menu_3',
  3: 'player_menu_4',
  4: 'friend_addenemy',
  5: 'player_menu_5',
  6: 'friend_removelist',
  9: 'chat_behaviour4',
  10: 'player_menu_6',
  11: 'player_menu_7',
  12: 'player_menu_8',
  13: 'player_menu_11',
  14: 'player_menu_12',
  15: 'player_menu_13',
  16: 'player_menu_14',
  17: 'player_menu_15',
  18: 'player_menu_16',
  38: 'player_menu_9',
  39: 'team_kickedout',
  41: 'player_team_10',
  42: 'player_team_11',
  43: 'player_team_12',
  44: 'player_team_13',
};

/** Makes the entries of a player's menu. `ownLabels` replaces the usual labels of some actions. */
export function choices(keys: readonly number[], ownLabels: Record<number, string> = {}): MenuEntry[] {
  return keys.map((data) => ({ label: ZelLang.getLang(ownLabels[data] ?? LABELS[data]), data }));
}
