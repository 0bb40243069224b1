import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';

/** Asks the server to create a team with the player's name. */
export function createOwnTeam(): void {
  TeamService.ins().sendTeamCreate(TeamModel.ins().teamCfg()?.type, RoleModel.ins().info.name);
}
