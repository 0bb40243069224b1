import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { RoleModel } from '../role/RoleModel';

/** Something that teams are made for. */
interface TeamCfgRow {
  id: number;
  type: number;
  name: string;
  /** Places in such a team. */
  maxLimit: number;
  /** Row of the opening rules that opens it. */
  needValue: number;
  /** Where it is played. */
  entry: number;
  sceneType: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    TeamCfg: Table<TeamCfgRow>;
  }
}

const TOWN = 12;
const GUILD_GOAL = 3;
const FIELD_GOAL = 4;
const FIELD = 1;

/** What teams are made for, and for how many. */
export class TeamGoals extends BaseClass {
  static readonly MAX_MEMBER_VALUE = 6;
  private firstRow: TeamCfgRow | undefined;

  /** The kind that all buttons create. */
  teamCfg(): TeamCfgRow | undefined {
    this.firstRow ??= this.rows[0];
    return this.firstRow;
  }

  /** Places in a team. */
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

  /** Whether the player may follow a call for members of a team of that row. */
  getMapOpenCheck(key: number): boolean {
    const { TeamCfg, WorldMapInfo, SystemOpenBtnInfo } = ConfigData.ins();
    const { curSceneId } = GConst;
    const { level, guildid } = RoleModel.ins().info;
    const isGrownFor = (map: number) => level >= (WorldMapInfo[map]?.minLevel ?? 0);
    const goal = TeamCfg[key];
    if (goal?.type === FIELD_GOAL) {
      const isField = WorldMapInfo[curSceneId]?.subType === FIELD;
      if (curSceneId === TOWN || (isField && isGrownFor(curSceneId))) return true;
    }
    if (goal?.type === GUILD_GOAL && guildid > 0) return true;
    const rule = goal?.entry === curSceneId ? SystemOpenBtnInfo[goal.needValue] : undefined;
    return (rule !== undefined && ViewOpenManager.ins().isOpenByStyle(rule.style)) || isGrownFor(TOWN);
  }

  private get rows(): TeamCfgRow[] {
    return Object.values(ConfigData.ins().TeamCfg);
  }
}
