import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { firstBy } from '../../core/lookups';
import { serverNow } from '../../core/serverDate';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { TaskTraceModel } from '../task/TaskTraceModel';
import type { BossPortrait } from './records';

/** A boss whom all fight together. */
export interface BossWorldRow extends BossPortrait {
  index: number;
  mapId: number;
  /** State of the task that leads to it; nothing for one that all may fight. */
  taskId: number | string;
  /** The level and the turn that it asks for. */
  limitValue: number;
  limitValue1: number;
  monsterName: string;
  grade: number;
  /** Entries of a day. */
  times: number;
  ownShow: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BossWorld: Table<BossWorldRow>;
  }
}

/** A member of the guild who calls for help. */
export interface WorldBossHelpData {
  id: number;
  level: number;
  job: number;
  mapId: number;
  x: number;
  y: number;
  name: string;
}

/** What somebody does on the map of a world boss. */
export const PeopleState = { owner: 0, fighter: 1, helper: 2, guest: 4 } as const;

export interface WorldBossPeopleData {
  id: number;
  state: number;
  level: number;
  job: number;
  name: string;
  /** Whose side he is on. */
  flag: number;
}

/** Why somebody can't fight a boss yet: 0 when he can. */
const Missing = { nothing: 0, both: 1, turn: 2, level: 3 } as const;

const me = () => RoleModel.ins().info;

/** The bosses whom all fight together: when they return, how often the player may still come, and who is there. */
export class WorldBossModel extends BaseClass {
  /** The creature that the main task leads to. */
  static readonly bossName = '魔殿教主';
  /** When the bosses of the maps live again. */
  bossAlivedata: ReadonlyMap<number, number> = new Map();
  /** Entries that are used, and when and how often one comes back; unknown at first. */
  worldBossTime: { used: number; recoverAt: number; recovers: number } | undefined;
  /** Who is on the own map, and who calls for help. */
  OnWorldBossPeople: readonly WorldBossPeopleData[] = [];
  private looked: BossWorldRow | undefined;
  private calls: readonly WorldBossHelpData[] = [];
  /** What the last boss has brought, and whose it was. */
  wbDorpItemList: readonly Reward[] = [];
  worldBossBelongName = '';
  isOwner = false;

  /** The boss of the main task comes first. */
  get worldBoss(): readonly BossWorldRow[] {
    const rows = Object.values(ConfigData.ins().BossWorld).filter(({ taskId }) => !Number(taskId));
    const asked = this.getWorldBossData(TaskTraceModel.ins().taskId);
    return asked ? [asked, ...rows] : rows;
  }

  /** The boss that is looked at, also when another comes in front of it, or it leaves the list. */
  get selected(): BossWorldRow | undefined {
    return this.looked ?? this.worldBoss[0];
  }

  /** Its place in the list. */
  get worldBossIndex(): number {
    return this.looked ? Math.max(this.worldBoss.indexOf(this.looked), 0) : 0;
  }

  set worldBossIndex(index: number) {
    this.looked = this.worldBoss[index];
  }

  isWorldBossMap(scene = GConst.curSceneId): boolean {
    return this.getWorldBossInfo(scene) !== undefined;
  }

  /** Whom the main task wants slain on this very map; nobody on others. */
  get nameOnTaskMap(): string {
    const isHere = this.getWorldBossData(TaskTraceModel.ins().taskId)?.mapId === GConst.curSceneId;
    return isHere ? WorldBossModel.bossName : '';
  }

  getWorldBossInfo(mapId: number): BossWorldRow | undefined {
    return firstBy(ConfigData.ins().BossWorld, { mapId });
  }

  /** The boss that a task is about. */
  getWorldBossData(task: number): BossWorldRow | undefined {
    const state = TaskTraceModel.ins().getTaskVoById(task)?.taskState;
    return state ? firstBy(ConfigData.ins().BossWorld, { taskId: state }) : undefined;
  }

  /** The last boss that the player is strong enough for. */
  trimWorldBossList(): void {
    const last = this.worldBoss.findLastIndex((row) => this.isOpen(row));
    if (last >= 0) this.worldBossIndex = last;
  }

  isOpen(row: BossWorldRow): boolean {
    return this.getWorldCon(row).num === Missing.nothing;
  }

  /** When a dead boss returns; 0 while it lives. */
  returnsAt({ mapId }: BossWorldRow): number {
    const time = this.bossAlivedata.get(mapId) ?? 0;
    return time > serverNow() ? time : 0;
  }

  /** What the player lacks for a boss. */
  getWorldCon({ limitValue: level, limitValue1: turn }: BossWorldRow): { num: number; str: string } {
    const [lacksLevel, lacksTurn] = [me().level < level, me().zslevel < turn];
    if (lacksLevel && lacksTurn) return { num: Missing.both, str: `${turn}转${level}级解锁` };
    if (lacksTurn) return { num: Missing.turn, str: `${turn}转解锁` };
    if (lacksLevel) return { num: Missing.level, str: `${level}级解锁` };
    return { num: Missing.nothing, str: '' };
  }

  getConText({ limitValue: level, limitValue1: turn }: BossWorldRow): string {
    return `角色${turn || !level ? `${turn}转` : ''}${level ? `${level}级` : ''}`;
  }

  /** The own call comes first, then those whom the player can help. */
  get worldBossHelpList(): readonly WorldBossHelpData[] {
    return [...this.calls].sort((a, b) => this.trimBossHelpList(a) - this.trimBossHelpList(b));
  }

  set worldBossHelpList(calls: readonly WorldBossHelpData[]) {
    this.calls = calls;
  }

  get self(): WorldBossPeopleData | undefined {
    return this.OnWorldBossPeople.find(({ id }) => id === me().id);
  }

  /** Who has come to help can't call for help himself. */
  isCanHelp(): boolean {
    const { self } = this;
    return self !== undefined && !isSupporter(self);
  }

  private trimBossHelpList({ id, mapId }: WorldBossHelpData): number {
    if (id === me().id) return 0;
    const row = this.getWorldBossInfo(mapId);
    return row && !this.isOpen(row) ? 2 : 1;
  }
}

export const isSupporter = ({ state }: WorldBossPeopleData): boolean =>
  state === PeopleState.helper || state === PeopleState.guest;
