import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { allBy } from '../../core/lookups';
import { eventName, Observer } from '../../core/Observer';
import { serverDate } from '../../core/serverDate';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { SiegeInfo } from './siege';

/** What the siege gives: shown before, to the best, and for the own score. */
export enum RewardKind {
  Preview = 1,
  Rank = 2,
  Score = 3,
}

export interface SiegewarRewardRow {
  index: number;
  type: RewardKind;
  /** The score that it takes. */
  num1: number;
  item: readonly Reward[];
}

/** A gate of the palace. */
interface SiegewarDoorRow {
  /** Its kind of monster. */
  entry: number;
  hp: number;
  name: string;
  /** The portal behind it. */
  mapJump: number;
  /** Where one stands to strike it. */
  map: number;
  positionX2: number;
  positionY2: number;
}

interface SiegewarLotRow {
  type: number;
  item: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    SiegewarReward: Table<SiegewarRewardRow>;
    SiegewarDoor: Table<SiegewarDoorRow>;
    SiegewarLot: Table<SiegewarLotRow>;
    /** How many seconds a siege lasts. */
    SiegewarTime: Table<{ lasts: number }>;
  }
}

export const SiegeEvent = {
  GET_SEIGE_WARFARE_INFO: eventName<[change: { guildChange: boolean }]>('GET_SEIGE_WARFARE_INFO'),
  SEIGE_SCORE_UPDATE: eventName('SEIGE_SCORE_UPDATE'),
  SEIGE_REWARD_UPDATE: eventName('SEIGE_REWARD_UPDATE'),
  SEIGE_PORT_UPDATE: eventName('SEIGE_PORT_UPDATE'),
  SEIGE_RANK_REWARD_UPDATE:
    eventName<[ranking: readonly { rank: number; playername: string }[]]>('SEIGE_RANK_REWARD_UPDATE'),
  SEIGE_START_COUNT_DOWN: eventName<[left: number]>('SEIGE_START_COUNT_DOWN'),
  SWITCH_TO_SEIGE_PANEL: eventName('SWITCH_TO_SEIGE_PANEL'),
  SIEGEWAR_RED_BAG_UPDATE: eventName('SIEGEWAR_RED_BAG_UPDATE'),
  GET_GRAB_RED_UPDATE: eventName<[total: number, left: number]>('GET_GRAB_RED_UPDATE'),
  GET_GRAB_RED_RECORD: eventName('GET_GRAB_RED_RECORD'),
};

/** Whether a reward can be taken. */
export enum RewardState {
  TooEarly = 0,
  Ready = 1,
  Taken = 2,
}

interface GrabRecord {
  name: string;
  type: number;
  money: number;
}

const RUNS = 1;
/** So many seconds before the siege players may come to its map. */
const GATHERING = 600;
/** Seconds that it lasts where the tables don't say it. */
const LASTS = 2400;
const [UNKNOWN, STANDS] = [-1, 100];

/** How the siege of the city stands: who holds it, what the gates bear, and what the player has won. */
export class SiegeWarModel extends BaseClass {
  static readonly PreRewardId = 19;
  static readonly GuildWarOpenSvcDay = 3;
  /** The portal by which those who hold the city come into the palace. */
  static readonly MidPortCfgId = 3;

  siegeWarfareData: SiegeInfo | undefined;
  totalScore = 0;
  guildWarDetailRed = false;
  guildWarWinRed = false;
  /** The player has seen the notice of the first siege. */
  isGuildWarOpen = false;
  siegewarRedBagData = 0;
  arrGrabRed: GrabRecord[] = [];
  /** A bit for each reward that was taken. */
  private taken = 0;
  private gates: ReadonlyMap<number, number> | undefined;

  get wt(): number {
    return this.siegeWarfareData?.wt ?? 0;
  }

  /** The second at which the siege that has begun is over. */
  get endsAt(): number {
    return this.wt + (ConfigData.ins().SiegewarTime[1]?.lasts ?? LASTS);
  }

  getGuildWarState(): number {
    return this.siegeWarfareData?.state ?? 0;
  }

  isRunning(): boolean {
    return this.getGuildWarState() === RUNS;
  }

  getEnterGuildName(): string {
    const { guildId = 0, guildName = '' } = this.siegeWarfareData ?? {};
    return guildId > 0 ? guildName : '';
  }

  checkEnterGuildIsUs(): boolean {
    const holder = this.siegeWarfareData?.guildId ?? 0;
    return holder > 0 && holder === RoleModel.ins().info.guildid;
  }

  isGuildWarDay(): boolean {
    const [start, today] = [serverDate(this.wt), serverDate()];
    return start.month === today.month && start.day === today.day;
  }

  isGuildWarPreShowTime(): boolean {
    const left = Math.floor(this.wt - GConst.MY_LOGIN_INFO.serverTime);
    return !this.isRunning() && left > 0 && left <= GATHERING;
  }

  canEnterGuildWarMap(): boolean {
    return this.isRunning() || this.isGuildWarPreShowTime();
  }

  isOnMap(scene = GConst.curSceneId): boolean {
    return scene === GConst.SCENE_GC_W || scene === GConst.SCENE_GC_N;
  }

  // Gates

  /** Without a map of them nothing is known any more. */
  updatePortHpData(gates?: ReadonlyMap<number, number>): void {
    this.gates = gates;
  }

  getGuildWarHp(gate: number): number {
    return this.gates ? (this.gates.get(gate) ?? STANDS) : UNKNOWN;
  }

  get doors(): readonly SiegewarDoorRow[] {
    return Object.values(ConfigData.ins().SiegewarDoor);
  }

  /** Why a portal of the siege's map is closed to the player; nothing when it is open. */
  refusalOfPort(port: number): string | undefined {
    if (GConst.curSceneId !== GConst.SCENE_GC_W || !RoleModel.ins().info.guildid) return undefined;
    const door = this.doors.find(({ mapJump }) => mapJump === port);
    const isPalace = port === SiegeWarModel.MidPortCfgId;
    if (!door && !isPalace) return undefined;
    if (!this.isRunning()) return '攻城战未开启，无法传送';
    if (isPalace)
      return this.getEnterGuildName() && !this.checkEnterGuildIsUs() ? '占城方才可进去' : undefined;
    return door && this.getGuildWarHp(door.entry) !== 0 ? `攻破皇宫${door.name}才可进去` : undefined;
  }

  // Rewards

  rewardsOf(type: RewardKind): readonly SiegewarRewardRow[] {
    return allBy(ConfigData.ins().SiegewarReward, { type });
  }

  getPersonalRewardState({ index, num1 }: SiegewarRewardRow): RewardState {
    if (this.isTaken(index)) return RewardState.Taken;
    return this.totalScore >= num1 ? RewardState.Ready : RewardState.TooEarly;
  }

  /** Something is given to all who wait for the first siege. */
  get preRewardCanGet(): boolean {
    const { openToday } = GConst.MY_LOGIN_INFO;
    return (
      !this.isGuildWarOpen &&
      !this.isTaken(SiegeWarModel.PreRewardId) &&
      openToday <= SiegeWarModel.GuildWarOpenSvcDay
    );
  }

  initPersonalRewards(taken: number): void {
    this.taken = taken;
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    const before = [this.guildWarDetailRed, this.guildWarWinRed];
    this.guildWarDetailRed = this.rewardsOf(RewardKind.Score).some(
      (row) => this.getPersonalRewardState(row) === RewardState.Ready,
    );
    this.guildWarWinRed = !this.isGuildWarOpen && (this.guildWarDetailRed || this.preRewardCanGet);
    if (before[0] !== this.guildWarDetailRed || before[1] !== this.guildWarWinRed)
      Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  private isTaken(reward: number): boolean {
    return ((this.taken >>> (reward - 1)) & 1) === 1;
  }
}
