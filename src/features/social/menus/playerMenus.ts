import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { choices } from '../../../ui/menus/choices';
import { FriendList, GuildMenu, type MenuEntry, MenuType, TeamList } from '../../../ui/menus/menuKeys';
import type { MenuPlayer, PlayerMenuData, TeamMenuData } from '../../../ui/menus/playerMenus';

// The numbers in this file are menu entries. `choices` has their labels, and `playerActions.ts` has their functions.

export const isTeamData = (data: PlayerMenuData): data is TeamMenuData => Array.isArray(data);

/** Some menu entries have another label in the friend window. This maps their numbers to the keys of those labels. */
const FRIEND_LABELS: Record<number, string> = {
  1: 'friend_prachat',
  2: 'friend_checkquick',
  3: 'friend_addfriend',
  5: 'friend_addblock',
};

/** Menu entries for the sender of a chat message. */
const CHAT = [1, 9, 2, 3, 5];
/** Menu entries for each list of the friend window. */
const FRIENDS: Record<number, number[]> = {
  [FriendList.friends]: [1, 2, 4, 5, 6],
  [FriendList.enemies]: [1, 2, 3, 5, 6],
  [FriendList.blacklist]: [2, 3, 4, 6],
};
/** Menu entries for a member of the own guild, without those that need a higher post. */
const GUILD = [1, 9, 2, 3, 5, 11, 12];
/** Two menu entries: ask to join the clicked player's team, and invite him into the own team. */
const JOIN_OR_INVITE = [10, 11];
/** Maps on which players can't join a team or invite others. */
const MAPS_WITH_CLOSED_TEAMS = [GConst.SCENE_TM_S, GConst.SCENE_TM_T];

/**
 * Copies the id of the own team from `TeamModel` to the player's record, which may be out of date. Returns the id; 0
 * for none.
 */
function updateOwnTeam(): number {
  const { info } = RoleModel.ins();
  const latestTeam = TeamModel.ins().teamId;
  if (info.groupid < latestTeam) info.groupid = latestTeam;
  return info.groupid;
}

/** Menu entries for a member of the guild, or for a player who has applied to join it. */
function guildKeys(miniType: number, player: MenuPlayer): number[] {
  if (miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_SUB_BOSS)
    return player.post === 0 ? GUILD : [...GUILD, 16];
  if (miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_BOSS) return [...GUILD, 14, 15, 16, 13];
  return miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_REQ_JOIN ? [...GUILD, 17, 18] : GUILD;
}

/** Menu entries for a member of the own team. */
function memberKeys([member, , count]: TeamMenuData): number[] {
  const { id, group } = RoleModel.ins().info;
  const isLeader = group === 1;
  if (member.id !== id) return isLeader ? [2, 39, 38, 41] : [2, 41];
  if (!isLeader) return [41, 44];
  return count > 1 ? [43, 42, 41, 44] : [42, 41, 44];
}

/** Menu entries for a player in the list of players nearby. */
function nearbyKeys({ teamId = 0 }: MenuPlayer): number[] {
  const ownTeam = updateOwnTeam();
  const keys = [2, 3, 5];
  if (teamId === ownTeam || (teamId <= 0 && ownTeam <= 0)) return keys;
  if (ownTeam <= 0) return [...keys, 10];
  return teamId <= 0 ? [...keys, 11] : [...keys, ...JOIN_OR_INVITE];
}

/** Menu entries for the lists of the team window. */
function teamKeys(miniType: number, data: PlayerMenuData): number[] {
  if (isTeamData(data)) return memberKeys(data);
  const keys = miniType === TeamList.TYPE_LIST_NEARBY_PLAYER ? nearbyKeys(data) : [2, ...JOIN_OR_INVITE];
  const areTeamsClosed = MAPS_WITH_CLOSED_TEAMS.includes(GConst.curSceneId);
  return areTeamsClosed ? keys.filter((key) => !JOIN_OR_INVITE.includes(key)) : keys;
}

/** Menu entries for the window about another player. */
function portraitKeys({ groupid = 0 }: MenuPlayer): number[] {
  const ownTeam = updateOwnTeam();
  if (groupid <= 0 && ownTeam > 0) return [9, 5, 11, 12];
  return groupid > 0 && ownTeam <= 0 ? [9, 5, 10, 12] : [9, 5, 10, 11, 12];
}

/**
 * The entries of a menu for another player. `type` says in which window he was clicked, and `miniType` in which list of
 * that window.
 */
export function playerMenu(type: number, miniType: number, data: PlayerMenuData): MenuEntry[] {
  if (type === MenuType.MENU_TEAM) return choices(teamKeys(miniType, data));
  const player = isTeamData(data) ? data[0] : data;
  if (type === MenuType.MENU_CHAT) return choices(CHAT);
  if (type === MenuType.MENU_FRIEND) return choices(FRIENDS[miniType] ?? [], FRIEND_LABELS);
  if (type === MenuType.MENU_GUILD) return choices(guildKeys(miniType, player));
  return type === MenuType.MENU_OTEHRINFO ? choices(portraitKeys(player)) : [];
}
