import { GConst } from '../../../core/GConst';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { choices } from '../../../ui/menus/choices';
import { FriendList, GuildMenu, type MenuEntry, MenuType, TeamList } from '../../../ui/menus/menuKeys';
import type { MenuPlayer, PlayerMenuData, TeamMenuData } from '../../../ui/menus/playerMenus';

export const isTeamData = (data: PlayerMenuData): data is TeamMenuData => Array.isArray(data);

/** The friend window says some of them in its own words. */
const FRIEND_WORDS: Record<number, string> = {
  1: 'friend_prachat',
  2: 'friend_checkquick',
  3: 'friend_addfriend',
  5: 'friend_addblock',
};

const CHAT = [1, 9, 2, 3, 5];
const FRIENDS: Record<number, number[]> = {
  [FriendList.friends]: [1, 2, 4, 5, 6],
  [FriendList.enemies]: [1, 2, 3, 5, 6],
  [FriendList.blacklist]: [2, 3, 4, 6],
};
const GUILD = [1, 9, 2, 3, 5, 11, 12];
const JOIN_OR_INVITE = [10, 11];
/** Maps on which nobody joins a team any more. */
const CLOSED_TEAMS = [GConst.SCENE_TM_S, GConst.SCENE_TM_T];

/** The own team; the team list may know of it before the own record does. */
function ownTeam(): number {
  const { info } = RoleModel.ins();
  const listed = TeamModel.ins().teamId;
  if (info.groupid < listed) info.groupid = listed;
  return info.groupid;
}

function guildKeys(miniType: number, player: MenuPlayer): number[] {
  if (miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_SUB_BOSS)
    return player.post === 0 ? GUILD : [...GUILD, 16];
  if (miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_BOSS) return [...GUILD, 14, 15, 16, 13];
  return miniType === GuildMenu.PLAYER_MENU_TYPE_FACTION_REQ_JOIN ? [...GUILD, 17, 18] : GUILD;
}

function memberKeys([member, , count]: TeamMenuData): number[] {
  const { id, group } = RoleModel.ins().info;
  const isLeader = group === 1;
  if (member.id !== id) return isLeader ? [2, 39, 38, 41] : [2, 41];
  if (!isLeader) return [41, 44];
  return count > 1 ? [43, 42, 41, 44] : [42, 41, 44];
}

function nearbyKeys({ teamId = 0 }: MenuPlayer): number[] {
  const own = ownTeam();
  const keys = [2, 3, 5];
  if (teamId === own || (teamId <= 0 && own <= 0)) return keys;
  if (own <= 0) return [...keys, 10];
  return teamId <= 0 ? [...keys, 11] : [...keys, ...JOIN_OR_INVITE];
}

function teamKeys(miniType: number, data: PlayerMenuData): number[] {
  if (isTeamData(data)) return memberKeys(data);
  const keys = miniType === TeamList.TYPE_LIST_NEARBY_PLAYER ? nearbyKeys(data) : [2, ...JOIN_OR_INVITE];
  return CLOSED_TEAMS.includes(GConst.curSceneId)
    ? keys.filter((key) => !JOIN_OR_INVITE.includes(key))
    : keys;
}

function portraitKeys({ groupid = 0 }: MenuPlayer): number[] {
  const own = ownTeam();
  if (groupid <= 0 && own > 0) return [9, 5, 11, 12];
  return groupid > 0 && own <= 0 ? [9, 5, 10, 12] : [9, 5, 10, 11, 12];
}

/** What can be done with a player, where he was clicked. */
export function playerMenu(type: number, miniType: number, data: PlayerMenuData): MenuEntry[] {
  if (type === MenuType.MENU_TEAM) return choices(teamKeys(miniType, data));
  const player = isTeamData(data) ? data[0] : data;
  if (type === MenuType.MENU_CHAT) return choices(CHAT);
  if (type === MenuType.MENU_FRIEND) return choices(FRIENDS[miniType] ?? [], FRIEND_WORDS);
  if (type === MenuType.MENU_GUILD) return choices(guildKeys(miniType, player));
  return type === MenuType.MENU_OTEHRINFO ? choices(portraitKeys(player)) : [];
}
