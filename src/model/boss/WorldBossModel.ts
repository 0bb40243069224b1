import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { serverNow } from '../../core/serverDate';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from '../task/TaskTraceModel';
import type { BossPortrait } from './records';

/** A world boss: all players fight it together, on a map of its own. */
export interface BossWorldRow extends BossPortrait {
  index: number;
  mapId: number;
  /** `taskState` of the task that leads to this boss; empty or 0 for a boss that is listed for everybody. */
  taskId: number | string;
  /** Level that the player needs. */
  limitValue: number;
  /** Reincarnation level that the player needs. */
  limitValue1: number;
  monsterName: string;
  grade: number;
  /** How often a player may enter in a day. */
  times: number;
  /** The rewards that the window shows. */
  ownShow: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BossWorld: Table<BossWorldRow>;
  }
}

/** A call for help by a member of the player's guild. */
export interface WorldBossHelpData {
  id: number;
  level: number;
  job: number;
  /** The map of the boss, and the caller's cell there. */
  mapId: number;
  x: number;
  y: number;
  name: string;
}

/** What a player does on the map of a world boss. The boss's reward goes to the owner. */
export const PeopleState = { owner: 0, fighter: 1, helper: 2, guest: 4 } as const;

/** A player on the map of a world boss. */
export interface WorldBossPeopleData {
  id: number;
  /** A value of `PeopleState`. */
  state: number;
  level: number;
  job: number;
  name: string;
  /** Number of the side on which the player fights. Helpers with the same number are allies. */
  flag: number;
}

/** What a player still needs before he may fight a boss. */
const Missing = { nothing: 0, both: 1, reincarnation: 2, level: 3 } as const;

const ownPlayer = () => RoleModel.ins().info;

/** The world bosses: when they revive, how often the player may still enter, and the players on the present map. */
export class WorldBossModel extends BaseClass {
  /** Name of the boss that the player has to kill for the main task. */
  static readonly bossName = '魔殿教主';
  /** Server second at which the boss of each map revives, by the map's id. */
  bossAlivedata: ReadonlyMap<number, number> = new Map();
  /**
   * The player's visits to world bosses today; `undefined` until the server has sent them. `used` is how many visits he
   * has used up. He gets one of them back at the server second `recoverAt`. `recovers` is how many he can still get
   * back today, including that one.
   */
  worldBossTime: { used: number; recoverAt: number; recovers: number } | undefined;
  /** The players on the present map. */
  OnWorldBossPeople: readonly WorldBossPeopleData[] = [];
  /** The boss that the player has selected; `undefined` until he has selected one. */
  private chosen: BossWorldRow | undefined;
  private calls: readonly WorldBossHelpData[] = [];
  /** Drops of the last world boss that was killed. */
  wbDorpItemList: readonly Reward[] = [];
  /** Name of the player who owned the last world boss. */
  worldBossBelongName = '';
  /** Whether the own player owned the last world boss. */
  isOwner = false;

  /** The bosses that the window lists. The boss of the main task comes first. */
  get worldBoss(): readonly BossWorldRow[] {
    const rows = Object.values(ConfigData.ins().BossWorld).filter(({ taskId }) => !Number(taskId));
    const taskBoss = this.getWorldBossData(TaskTraceModel.ins().taskId);
    return taskBoss ? [taskBoss, ...rows] : rows;
  }

  /** The selected boss. It stays selected when the main task adds a boss to the list or removes one. */
  get selected(): BossWorldRow | undefined {
    return this.chosen ?? this.worldBoss[0];
  }

  /** Index of the selected boss in `worldBoss`. */
  get worldBossIndex(): number {
    return this.chosen ? Math.max(this.worldBoss.indexOf(this.chosen), 0) : 0;
  }

  set worldBossIndex(index: number) {
    this.chosen = this.worldBoss[index];
  }

  isWorldBossMap(scene = GConst.curSceneId): boolean {
    return this.getWorldBossInfo(scene) !== undefined;
  }

  /** Name of the boss that the main task wants killed on the present map; empty when there is none here. */
  get nameOnTaskMap(): string {
    const taskBoss = this.getWorldBossData(TaskTraceModel.ins().taskId);
    return taskBoss?.mapId === GConst.curSceneId ? WorldBossModel.bossName : '';
  }

  getWorldBossInfo(mapId: number): BossWorldRow | undefined {
    return firstBy(ConfigData.ins().BossWorld, { mapId });
  }

  /** The boss that a task leads to. */
  getWorldBossData(task: number): BossWorldRow | undefined {
    const state = TaskTraceModel.ins().getTaskVoById(task)?.taskState;
    return state ? firstBy(ConfigData.ins().BossWorld, { taskId: state }) : undefined;
  }

  /** Selects the last boss of the list that the player may fight. */
  trimWorldBossList(): void {
    const last = this.worldBoss.findLastIndex((row) => this.isOpen(row));
    if (last >= 0) this.worldBossIndex = last;
  }

  /** Whether the player's levels are high enough for a boss. */
  isOpen(row: BossWorldRow): boolean {
    return this.getWorldCon(row).num === Missing.nothing;
  }

  /** Server second at which a dead boss revives; 0 while it is alive. */
  returnsAt({ mapId }: BossWorldRow): number {
    const time = this.bossAlivedata.get(mapId) ?? 0;
    return time > serverNow() ? time : 0;
  }

  /** What the player still needs for a boss: a value of `Missing`, and the text that says so. */
  getWorldCon(row: BossWorldRow): { num: number; str: string } {
    const { limitValue: level, limitValue1: reincarnation } = row;
    const needsLevel = ownPlayer().level < level;
    const needsReincarnation = ownPlayer().zslevel < reincarnation;
    if (needsLevel && needsReincarnation)
      return { num: Missing.both, str: `${reincarnation}转${level}级解锁` };
    if (needsReincarnation) return { num: Missing.reincarnation, str: `${reincarnation}转解锁` };
    if (needsLevel) return { num: Missing.level, str: `${level}级解锁` };
    return { num: Missing.nothing, str: '' };
  }

  /** The levels that the player needs for a boss, as a text, for example "角色1转60级". */
  getConText({ limitValue: level, limitValue1: reincarnation }: BossWorldRow): string {
    const reincarnationText = reincarnation || !level ? `${reincarnation}转` : '';
    const levelText = level ? `${level}级` : '';
    return `角色${reincarnationText}${levelText}`;
  }

  /** The calls for help. The player's own comes first; calls for bosses that are too strong for him come last. */
  get worldBossHelpList(): readonly WorldBossHelpData[] {
    return [...this.calls].sort((a, b) => this.trimBossHelpList(a) - this.trimBossHelpList(b));
  }

  set worldBossHelpList(calls: readonly WorldBossHelpData[]) {
    this.calls = calls;
  }

  /** The own player's entry in `OnWorldBossPeople`. */
  get self(): WorldBossPeopleData | undefined {
    return this.OnWorldBossPeople.find(({ id }) => id === ownPlayer().id);
  }

  /** Whether the player may call for help. A player who came as a helper himself may not. */
  isCanHelp(): boolean {
    const { self } = this;
    return self !== undefined && !isSupporter(self);
  }

  /** Rank of a call in `worldBossHelpList`; the lowest comes first. */
  private trimBossHelpList({ id, mapId }: WorldBossHelpData): number {
    if (id === ownPlayer().id) return 0;
    const row = this.getWorldBossInfo(mapId);
    return row && !this.isOpen(row) ? 2 : 1;
  }
}

/** Whether a player came to help the owner of the boss. */
export const isSupporter = ({ state }: WorldBossPeopleData): boolean =>
  state === PeopleState.helper || state === PeopleState.guest;
