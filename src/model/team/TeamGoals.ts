import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { RoleModel } from '../role/RoleModel';

/** An activity for teams. */
interface TeamCfgRow {
  id: number;
  type: number;
  name: string;
  /** The highest number of members. */
  maxLimit: number;
  /** Row of `SystemOpenBtnInfo` that says when the activity is open. */
  needValue: number;
  /** Id of the map. */
  entry: number;
  sceneType: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    TeamCfg: Table<TeamCfgRow>;
  }
}

/** Id of the town's map. */
const TOWN = 12;
/** `type` of the activity for members of a guild. */
const GUILD_GOAL = 3;
/** `type` of the activity on maps that are open to all players. */
const FIELD_GOAL = 4;
/** `subType` of maps that are open to all players. */
const FIELD = 1;

/** The activities for which players make teams. */
export class TeamGoals extends BaseClass {
  /** Number of members in a team if the tables don't say it. */
  static readonly MAX_MEMBER_VALUE = 6;
  private firstRow: TeamCfgRow | undefined;

  /** The activity of all teams that players create. It is the first of the table. */
  teamCfg(): TeamCfgRow | undefined {
    this.firstRow ??= this.rows[0];
    return this.firstRow;
  }

  /** The highest number of members in a team. */
  get size(): number {
    return this.teamCfg()?.maxLimit ?? TeamGoals.MAX_MEMBER_VALUE;
  }

  getTeamCfgKey(type: number): TeamCfgRow | undefined {
    return this.rows.find((row) => row.type === type);
  }

  getTeamPanelType(type: number): TeamCfgRow | undefined {
    return this.getTeamCfgKey(type);
  }

  getTeamCfgByEntry(map: number): TeamCfgRow | undefined {
    return this.rows.find(({ entry }) => entry === map);
  }

  /**
   * Whether the player may join a team for an activity, which `key` names by its id. A player with the level for the
   * town may join every team. Players with a lower level may join only if the activity allows it on their present map.
   */
  getMapOpenCheck(key: number): boolean {
    if (hasLevelFor(TOWN)) return true;
    const goal = ConfigData.ins().TeamCfg[key];
    return goal !== undefined && isOpenHere(goal);
  }

  private get rows(): TeamCfgRow[] {
    return Object.values(ConfigData.ins().TeamCfg);
  }
}

/** Whether an activity lets the player join from his present map, also with a low level. */
function isOpenHere({ type, entry, needValue }: TeamCfgRow): boolean {
  if (type === FIELD_GOAL && isOnOpenMap()) return true;
  if (type === GUILD_GOAL && RoleModel.ins().info.guildid > 0) return true;
  const rule = ConfigData.ins().SystemOpenBtnInfo[needValue];
  return entry === GConst.curSceneId && rule !== undefined && ViewOpenManager.ins().isOpenByStyle(rule.style);
}

/** Whether the player's present map is the town, or another map that is open to all players of his level. */
function isOnOpenMap(): boolean {
  const map = GConst.curSceneId;
  if (map === TOWN) return true;
  return ConfigData.ins().WorldMapInfo[map]?.subType === FIELD && hasLevelFor(map);
}

function hasLevelFor(map: number): boolean {
  return RoleModel.ins().info.level >= (ConfigData.ins().WorldMapInfo[map]?.minLevel ?? 0);
}
