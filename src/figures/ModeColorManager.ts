import { GConst } from '../core/GConst';
import { RoleModel } from '../model/role/RoleModel';
import { ServerGroups } from '../model/war/ServerGroups';
import { type SceneBasePro, ScenePlayerPro, SScenePetVO } from './records';

/** Name colours by the index that the server gives. */
const COLOURS = ['#ffffff', '#FFFF00', '#808080', '#FF0000', '#24b6fa', '#00ff00', '#f3b650', '#FF35F3'];
/** From this one on a colour says how guilty somebody is, and shows to everybody. */
const FIRST_GUILTY = 3;
const ALLY = 4;
const TEAM_MATE = 5;
const STRANGER = 6;
const OTHER_SERVER = 7;
const NO_TEAM = 2;

const { PK_MODE3, PK_MODE4, PK_MODE5, PK_MODE6, PK_MODE7, PK_MODE8 } = GConst;

const guiltyOr = (color: number, index: number) => COLOURS[color >= FIRST_GUILTY ? color : index];

/** How names look to the own player, by whom it may fight now. */
export const ModeColorManager = {
  /** The colour of a player's or a pet's name; an empty text leaves it as it is. */
  getPKColor(record: SceneBasePro, team = NO_TEAM): string {
    if (record instanceof SScenePetVO) return COLOURS[record.isMine ? ALLY : 0];
    if (!(record instanceof ScenePlayerPro)) return COLOURS[0];
    const { color } = record;
    switch (GConst.pkMode) {
      case PK_MODE3:
        if (team === NO_TEAM) return '';
        return team === 0 ? '#ff3600' : '#1e90fe';
      case PK_MODE4:
        return record.guildid === RoleModel.ins().info.guildid ? guiltyOr(color, ALLY) : COLOURS[STRANGER];
      case PK_MODE5:
        return isTeamMate(record) ? COLOURS[TEAM_MATE] : COLOURS[color];
      case PK_MODE6:
        return serverColour(record);
      case PK_MODE7:
        return record.flagteam === 1 || team === 1 ? '#ff0000' : COLOURS[color];
      case PK_MODE8:
        return record.flagteam === 2 || team === 2 ? '#0000ff' : COLOURS[color];
      default:
        return COLOURS[color] ?? COLOURS[0];
    }
  },
};

function isTeamMate({ groupid, isMine, color }: ScenePlayerPro): boolean {
  const isOurs = groupid !== 0 && groupid === RoleModel.ins().info.groupid;
  return isOurs && !(isMine && color >= FIRST_GUILTY);
}

function serverColour({ serverId, color }: ScenePlayerPro): string {
  const groups = ServerGroups.ins();
  if (serverId === groups.crossServerId) return guiltyOr(color, ALLY);
  const server = groups.getSerInfo(serverId);
  if (!server) return COLOURS[color];
  return guiltyOr(color, server.colorindex === 1 ? OTHER_SERVER : TEAM_MATE);
}
