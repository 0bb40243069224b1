import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { gatherForTower } from '../../dungeon/tower/gatherForTower';

/** Type of the teams that fight in the tower, a dungeon with many floors. */
const TOWER = 2;
/** If the player doesn't answer within this time, the question counts as refused. */
const REFUSAL_SECONDS = 10;

/** A message in the chat that looks for members of a team. */
interface Recruitment {
  /** Id of the captain. */
  leader: number;
  /** Name of the captain. */
  name: string;
  /** Type of the team, which says what it is for. */
  type: number;
  /** Id of the team. */
  team: number;
}

/**
 * Asks the player whether he wants to join a team, after he has clicked its message in the chat. Players can join a
 * team for the tower only on a map that several servers share. If the player isn't there, he travels to the map where
 * such teams meet.
 */
export function askToJoin(recruitment: Recruitment): void {
  const { leader, name, type } = recruitment;
  const isOnSharedMap = GConst.IS_SPANBATTLE;
  if (!type || (isOnSharedMap && type !== TOWER)) return;
  if (!ViewOpenManager.ins().isOpenByStyle('team', true)) return;
  if (refuseIfInTeam() || leader === RoleModel.ins().info.id) return;
  const travels = type === TOWER && !isOnSharedMap;
  const question = travels ? 'team_accept_invitation1' : 'team_accept_invitation';
  const model = TeamModel.ins();
  notices.choose(
    Lang.get(question, escapeMarkup(name), model.getTeamPanelType(type)?.name ?? ''),
    model,
    { label: '确定', run: () => join(recruitment, travels) },
    { label: '拒绝', run: () => {}, seconds: REFUSAL_SECONDS },
  );
}

/**
 * Asks the captain whether the player can join the team. If `travels` is true, takes the player to the map where such
 * teams meet instead.
 */
function join({ type, team }: Recruitment, travels: boolean): void {
  const model = TeamModel.ins();
  const goal = model.getTeamPanelType(type);
  // While the question was open, the player may have joined another team.
  if (refuseIfInTeam() || !goal || !model.getMapOpenCheck(goal.id)) return;
  if (travels) gatherForTower();
  else TeamService.ins().sendTeamJoinReq(team);
}

/** If the player already has a team, shows a notice and returns true. */
function refuseIfInTeam(): boolean {
  const isInTeam = TeamModel.ins().teamId > 0;
  if (isInTeam) notices.tip('您已在队伍中');
  return isInTeam;
}
