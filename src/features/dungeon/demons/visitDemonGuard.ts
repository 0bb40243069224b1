import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import type { NpcVisit } from '../../task/npcVisits';
import { KillDemonService } from './KillDemonService';

/** The NPC who lets players into the dungeon of the demon hunt. */
const DEMON_GUARD = 87_103;
/** Type of the teams that were formed for the hunt. */
const DEMON_TEAM = 1;
/** Value of `group` for a member of a team, and for its leader. */
const Group = { member: 0, leader: 1 } as const;
const QUESTION = '是否前往屠魔之战，与魔界守卫对话召唤BOSS？';

const showNotice = (key: string) => notices.tip(Lang.get(key));

/** Lets the player into the dungeon if he is alone, or if he leads a team that was formed for the hunt. */
export const visitDemonGuard: NpcVisit = (npc) => {
  if (npc !== DEMON_GUARD) return false;
  const { teamId, myTeamList } = TeamModel.ins();
  const isInTeam = teamId > 0;
  if (isInTeam && RoleModel.ins().info.group === Group.member) showNotice('team_tips5');
  else if (isInTeam && myTeamList?.type !== DEMON_TEAM) showNotice('team_3');
  else notices.confirm(QUESTION, KillDemonService, enterDungeon);
  return true;
};

function enterDungeon(): void {
  // This also tells the player why he may not enter yet.
  if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_AMBASSADOR, 0, -1, true)) return;
  if (RoleModel.ins().info.group === Group.leader) TeamService.ins().sendTeamEnterCopy();
  else KillDemonService.ins().enter();
}
