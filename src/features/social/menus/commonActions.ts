import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { GuildServer } from '../guild/GuildServer';

// Actions for another player that appear in several menus.

interface Player {
  id: number;
  name: string;
}

const NAME_COLOUR = 0x84c1ff;
/** Number of the leader's post in a guild. */
const LEADER = 0;

const colouredName = ({ name }: Player) => ZelLang.toColor(escapeMarkup(name), NAME_COLOUR);

/**
 * Opens the window that shows another player's equipment. If the window is already open for somebody else, it is
 * closed first.
 */
export function inspectPlayer(player: Player): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_PLAYER);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, player);
}

export function openPrivateChat(player: Player): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_EMAIL);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_EMAIL, [1, 1, player]);
}

/** Invites a player into the own team. If the own player has no team, only shows a notice. */
export function inviteToTeam({ id }: Player): void {
  if (RoleModel.ins().info.groupid !== 0) TeamService.ins().sendTeamInviteReq(id);
  else notices.tip(Lang.get('team_1832_1'));
}

/** Asks the player to confirm, and then makes a member the leader of the guild. */
export function handOverGuild(member: Player): void {
  const server = GuildServer.ins();
  const question = `${ZelLang.getLang('factionMember_txt_1')} ${colouredName(member)} ？`;
  notices.confirm(question, server, () => server.appoint(member.id, LEADER));
}

/** Asks the player to confirm, and then expels a member from the guild. */
export function expelFromGuild(member: Player): void {
  const server = GuildServer.ins();
  const question = ZelLang.getLang('factionMember_txt_2', colouredName(member));
  notices.confirm(question, server, () => server.expel([member.id]));
}
