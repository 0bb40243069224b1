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

/** Whoever a menu is about. */
interface Somebody {
  id: number;
  name: string;
}

const NAME_COLOUR = 0x84c1ff;
const LEADER = 0;
const coloured = ({ name }: Somebody) => ZelLang.toColor(escapeMarkup(name), NAME_COLOUR);

/** Shows what a player wears, also while the window shows another. */
export function lookAt(player: Somebody): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_CHECH_PLAYER);
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CHECH_PLAYER, player);
}

/** Opens the private chat with a player. */
export function talkTo(player: Somebody): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_EMAIL);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_EMAIL, [1, 1, player]);
}

export function inviteToTeam({ id }: Somebody): void {
  if (RoleModel.ins().info.groupid !== 0) TeamService.ins().sendTeamInviteReq(id);
  else notices.tip(Lang.get('team_1832_1'));
}

/** Makes a member the guild's leader, after a question. */
export function handOverGuild(member: Somebody): void {
  const server = GuildServer.ins();
  const text = `${ZelLang.getLang('factionMember_txt_1')} ${coloured(member)} ？`;
  notices.confirm(text, server, () => server.appoint(member.id, LEADER));
}

/** Turns a member out of the guild, after a question. */
export function expelFromGuild(member: Somebody): void {
  const server = GuildServer.ins();
  const text = ZelLang.getLang('factionMember_txt_2', coloured(member));
  notices.confirm(text, server, () => server.expel([member.id]));
}
