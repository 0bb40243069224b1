import { GameGlobal } from '../../core/GameGlobal';
import { notices } from '../../core/notices';

/** Teams, guilds and friends. */
export const social = {
  /** A player whose words the own player doesn't want to hear. */
  hasBlack: (_player: number) => false,
  /** Offers to join a team that somebody praised. */
  askToJoin: (_offer: { leader: number; name: string; type: number; team: number }): void => {},
  /** Asks where the members of the team are. */
  reqCMD2127: (): void => {},
  /** The own team as the team list has it; 0 for none. */
  myTeamId: () => 0,
  /** The own team, with what it was made for. */
  myTeam: () => ({ teamId: 0, type: 0 }),
  /** Enters the demon hunt with the whole team. */
  sendTeamEnterCopy: (): void => {},
  /** Gives the guild a new name. */
  send1910: (_name: string): void => {},
  /** Whether the player may rename the guild; says so when not. */
  isCanUseGuildCard: () => {
    notices.tip(GameGlobal.ins.getLang('guild_chanage_err1'));
    return false;
  },
  isTeamMember: (_player: number) => false,
};
