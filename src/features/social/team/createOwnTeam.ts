import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from './TeamModel';
import { TeamService } from './TeamService';

/** Creates a team that bears the player's name. */
export function createOwnTeam(): void {
  TeamService.ins().sendTeamCreate(TeamModel.ins.teamCfg()?.type, RoleModel.ins().info.name);
}
