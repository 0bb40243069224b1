import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Host } from '../../../engine';
import { TeamService } from '../../../model/team/TeamService';
import { FriendList } from '../../../ui/menus/menuKeys';
import type { MenuPlayer, PlayerMenuData } from '../../../ui/menus/playerMenus';
import { ChatService } from '../../chat/ChatService';
import { FriendService } from '../friends/FriendService';
import { GuildServer } from '../guild/GuildServer';
import { expelFromGuild, handOverGuild, inspectPlayer, inviteToTeam, openPrivateChat } from './commonActions';
import { isTeamData } from './playerMenus';

/** Numbers that the server expects as the answer to an application to the guild. */
const ACCEPT = 0;
const REFUSE = 1;

/** Gives a guild member the next higher post. If that makes him the leader, the player must confirm it. */
function promote(player: MenuPlayer): void {
  // A lower number is a higher post.
  const post = (player.post ?? 0) - 1;
  if (post === 0) handOverGuild(player);
  else GuildServer.ins().appoint(player.id, post);
}

/** Asks to join the team of a player. */
function joinTeamOf({ groupid, teamId, state }: MenuPlayer): void {
  // The lists store the id of the player's team in different fields.
  const team = groupid || teamId || state;
  if (team) TeamService.ins().sendTeamJoinReq(team);
}

function report({ id }: MenuPlayer): void {
  ChatService.ins().sendLaren(id);
  notices.tip('举报成功！感谢您的反馈，客服人员会尽快处理。');
}

/** Removes a player from one of the lists in the friend window. */
function removeFromList({ id }: MenuPlayer, list: number): void {
  if (list === FriendList.friends) FriendService.ins().reqFriendDelete(id);
  else if (list === FriendList.enemies) FriendService.ins().reqEnemyDelete(id);
  else if (list === FriendList.blacklist) FriendService.ins().reqFriendDeleteBlackName(id);
}

/**
 * The function for each menu entry. The key is the entry's number, and `list` is the list in which the player was
 * clicked.
 */
const ACTIONS: Record<number, (player: MenuPlayer, list: number) => void> = {
  1: openPrivateChat,
  2: inspectPlayer,
  3: ({ id, name }) => FriendService.ins().reqFriendAdd(name, id),
  4: ({ name }) => FriendService.ins().reqEnemyAdd(name),
  5: ({ id, name }) => FriendService.ins().reqFriendAddBlackName(name, id),
  6: removeFromList,
  9: ({ name }) => Host.copyText(name),
  10: joinTeamOf,
  11: inviteToTeam,
  12: report,
  13: handOverGuild,
  14: promote,
  15: ({ id, post = 0 }) => GuildServer.ins().appoint(id, post + 1),
  16: expelFromGuild,
  17: ({ id }) => GuildServer.ins().answerApplicant(id, ACCEPT),
  18: ({ id }) => GuildServer.ins().answerApplicant(id, REFUSE),
  19: () => TeamService.ins().askForLead(),
  38: ({ id }) => {
    if (id) TeamService.ins().sendTeamChangeCaptain(id);
  },
  39: ({ id }) => TeamService.ins().sendTeamKickedOut(id),
  41: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM, [1]),
  42: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_TEAM_EDIT),
  43: () => TeamService.ins().sendTeamCaptainCall(),
  44: () => TeamService.ins().sendTeamLeave(),
};

/** Runs the menu entry that the player has chosen. Returns false if there is no entry with this key. */
export function actOnPlayer(key: number, list: number, data: PlayerMenuData): boolean {
  const player = isTeamData(data) ? data[0] : data;
  const action = ACTIONS[key];
  if (player) action?.(player, list);
  return action !== undefined;
}
