import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { escapeMarkup } from '../../../toolkit';
import { gatherForTower } from '../../dungeon/tower/gatherForTower';

/** Teams for the tower: they are joined between servers; at home one goes to where they gather. */
const TOWER = 2;
const REFUSED_AFTER = 10;

interface Offer {
  leader: number;
  name: string;
  type: number;
  team: number;
}

/** Somebody praised a team in the chat: asks whether the player wants to join it. */
export function askToJoin({ leader, name, type, team }: Offer): void {
  const isAway = GConst.IS_SPANBATTLE;
  if (!type || (isAway && type !== TOWER)) return;
  if (!ViewOpenManager.ins().isOpenByStyle('team', true)) return;
  const model = TeamModel.ins();
  const isTaken = () => {
    if (model.teamId > 0) notices.tip('您已在队伍中');
    return model.teamId > 0;
  };
  if (isTaken()) return;
  if (leader === RoleModel.ins().info.id) return;
  const goal = model.getTeamPanelType(type);
  const gathers = type === TOWER && !isAway;
  const join = () => {
    if (isTaken() || !goal || !model.getMapOpenCheck(goal.id)) return;
    if (gathers) gatherForTower();
    else TeamService.ins().sendTeamJoinReq(team);
  };
  const question = gathers ? 'team_accept_invitation1' : 'team_accept_invitation';
  notices.choose(
    Lang.get(question, escapeMarkup(name), goal?.name ?? ''),
    model,
    { label: '确定', run: join },
    { label: '拒绝', run: () => {}, seconds: REFUSED_AFTER },
  );
}
