import { GameGlobal } from '../../core/GameGlobal';
import { notices } from '../../core/notices';

/** Teams, guilds and friends. */
export const social = {
  /** A player whose words the own player doesn't want to hear. */
  hasBlack: (_player: number) => false,
  /** Offers to join a team that somebody praised. */
  askToJoin: (_offer: { leader: number; name: string; type: number; team: number }): void => {},
  /** Whether the player may rename the guild; says so when not. */
  isCanUseGuildCard: () => {
    notices.tip(GameGlobal.ins.getLang('guild_chanage_err1'));
    return false;
  },
};
