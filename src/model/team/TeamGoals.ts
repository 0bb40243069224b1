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

  /** Whether the player may join a team for an activity from his present map. `key` is the activity's id. */
  getMapOpenCheck(key: number): boolean {
    const { TeamCfg, WorldMapInfo, SystemOpenBtnInfo } = ConfigData.ins();
    const { curSceneId } = GConst;
    const { level, guildid } = RoleModel.ins().info;
    const hasLevelFor = (map: number) => level >= (WorldMapInfo[map]?.minLevel ?? 0);
    const goal = TeamCfg[key];
    if (goal?.type === FIELD_GOAL) {
      const isField = WorldMapInfo[curSceneId]?.subType === FIELD;
      if (curSceneId === TOWN || (isField && hasLevelFor(curSceneId))) return true;
    }
    if (goal?.type === GUILD_GOAL && guildid > 0) return true;
    const rule = goal?.entry === curSceneId ? SystemOpenBtnInfo[goal.needValue] : undefined;
    if (rule && ViewOpenManager.ins().isOpenByStyle(rule.style)) return true;
    return hasLevelFor(TOWN);
  }

  private get rows(): TeamCfgRow[] {
    return Object.values(ConfigData.ins().TeamCfg);
  }
}
