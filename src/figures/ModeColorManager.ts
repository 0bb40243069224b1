import { GConst } from '../core/GConst';
import { RoleModel } from '../model/role/RoleModel';
import { ServerGroups } from '../model/war/ServerGroups';
import { type SceneBasePro, ScenePlayerPro, SScenePetVO } from './records';

/** Colours of names, by the index that the server sends. */
const COLOURS = ['#ffffff', '#FFFF00', '#808080', '#FF0000', '#24b6fa', '#00ff00', '#f3b650', '#FF35F3'];
/** Players with this colour or a higher one have attacked others. They keep their colour in most attack modes. */
const FIRST_GUILTY = 3;
// Indexes of `COLOURS` for the own player's relation to another player.
const ALLY = 4;
const TEAM_MATE = 5;
const STRANGER = 6;
const OTHER_SERVER = 7;
/** Value of `team` for a figure without a side. */
const NO_TEAM = 2;

const { PK_MODE3, PK_MODE4, PK_MODE5, PK_MODE6, PK_MODE7, PK_MODE8 } = GConst;

/** Returns the colour at `index`. A player who has attacked others keeps his own `color`. */
const guiltyOr = (color: number, index: number) => COLOURS[color >= FIRST_GUILTY ? color : index];

/** Chooses the colours of names. In each attack mode they show whom the own player may attack. */
export const ModeColorManager = {
  /**
   * The colour of a figure's name; an empty text when it shouldn't change. `team` is the side of a pet or
   * player in a fight between two sides.
   */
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
  const isInOwnTeam = groupid !== 0 && groupid === RoleModel.ins().info.groupid;
  const isGuiltyMyself = isMine && color >= FIRST_GUILTY;
  return isInOwnTeam && !isGuiltyMyself;
}

/** Colour of a player's name while the attack mode protects the players of the own server. */
function serverColour({ serverId, color }: ScenePlayerPro): string {
  const groups = ServerGroups.ins();
  if (serverId === groups.crossServerId) return guiltyOr(color, ALLY);
  const server = groups.getSerInfo(serverId);
  if (!server) return COLOURS[color];
  return guiltyOr(color, server.colorindex === 1 ? OTHER_SERVER : TEAM_MATE);
}
