import { BaseClass } from '../../core/BaseClass';
import { hasBit } from '../../core/bits';
import { ConfigData, type Table } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { allBy } from '../../core/lookups';
import { eventName, Observer } from '../../core/Observer';
import { serverDate } from '../../core/serverDate';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { SiegeInfo } from './siege';

/**
 * Kinds of rewards in the siege: those that the notice shows, those for the ranking, and those for the player's score.
 */
export enum RewardKind {
  Preview = 1,
  Rank = 2,
  Score = 3,
}

/** A reward of the siege. */
export interface SiegewarRewardRow {
  index: number;
  type: RewardKind;
  /** Score from which the player can claim this reward. */
  num1: number;
  item: readonly Reward[];
}

/** A gate of the palace. */
interface SiegewarDoorRow {
  /** Id of the gate's creature. */
  entry: number;
  hp: number;
  name: string;
  /** Id of the portal behind the gate. */
  mapJump: number;
  /** Map and cell where players stand when they attack the gate. */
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
    /** Row 1 contains the length of a siege in seconds. */
    SiegewarTime: Table<{ lasts: number }>;
  }
}

export const SiegeEvent = {
  /** Data about the siege has arrived. `guildChange` says whether another guild holds the city now. */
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

/** State of a reward: not reached yet, ready to be claimed, or claimed. */
export enum RewardState {
  TooEarly = 0,
  Ready = 1,
  Taken = 2,
}

/** The money that a player has got from a red bag. */
interface GrabRecord {
  name: string;
  type: number;
  money: number;
}

/** `state` while a siege is going on. */
const RUNS = 1;
/** Players may enter the map this many seconds before the siege begins. */
const GATHERING = 600;
/** Length of a siege in seconds, if the tables don't say it. */
const LASTS = 2400;
/** Result of `getGuildWarHp` before the server has sent anything about the gates. */
const UNKNOWN = -1;
/** Result of `getGuildWarHp` for a gate that wasn't attacked: the server doesn't mention it. */
const UNHARMED = 100;

/** The siege, in which guilds fight for the city: its state, the gates of the palace, and the player's rewards. */
export class SiegeWarModel extends BaseClass {
  /** Index of the reward for players who wait for the first siege. */
  static readonly PreRewardId = 19;
  /** Server day of the first siege. */
  static readonly GuildWarOpenSvcDay = 3;
  /** Id of the portal that only members of the guild that holds the city can use. */
  static readonly MidPortCfgId = 3;

  /** The last siege and the next one; `undefined` until the server has sent them. */
  siegeWarfareData: SiegeInfo | undefined;
  /** The score that the player has reached in the siege. */
  totalScore = 0;
  /** Whether a reward for the player's score can be claimed. */
  guildWarDetailRed = false;
  /** Whether the notice of the first siege has a red dot. */
  guildWarWinRed = false;
  /** Whether the player has seen the notice of the first siege. After that, its window shows the siege itself. */
  isGuildWarOpen = false;
  /** Number of red bags that the player can open. */
  siegewarRedBagData = 0;
  /** What players have got from red bags. */
  arrGrabRed: GrabRecord[] = [];
  /** One bit for each claimed reward. */
  private taken = 0;
  /** Health of the gates by the ids of their creatures; `undefined` until the server has sent it. */
  private gates: ReadonlyMap<number, number> | undefined;

  /** Server second at which the siege begins; 0 until it is known. */
  get wt(): number {
    return this.siegeWarfareData?.wt ?? 0;
  }

  /** Server second at which the siege ends. */
  get endsAt(): number {
    return this.wt + (ConfigData.ins().SiegewarTime[1]?.lasts ?? LASTS);
  }

  getGuildWarState(): number {
    return this.siegeWarfareData?.state ?? 0;
  }

  isRunning(): boolean {
    return this.getGuildWarState() === RUNS;
  }

  /** Name of the guild that holds the city; empty for none. */
  getEnterGuildName(): string {
    const { guildId = 0, guildName = '' } = this.siegeWarfareData ?? {};
    return guildId > 0 ? guildName : '';
  }

  /** Whether the player's own guild holds the city. */
  checkEnterGuildIsUs(): boolean {
    const holder = this.siegeWarfareData?.guildId ?? 0;
    return holder > 0 && holder === RoleModel.ins().info.guildid;
  }

  /** Whether the siege is today. */
  isGuildWarDay(): boolean {
    const start = serverDate(this.wt);
    const today = serverDate();
    return start.month === today.month && start.day === today.day;
  }

  /** Whether the siege hasn't begun yet, but players may already enter its map. */
  isGuildWarPreShowTime(): boolean {
    const left = Math.floor(this.wt - GConst.MY_LOGIN_INFO.serverTime);
    return !this.isRunning() && left > 0 && left <= GATHERING;
  }

  canEnterGuildWarMap(): boolean {
    return this.isRunning() || this.isGuildWarPreShowTime();
  }

  /** Whether a map belongs to the siege. Without an argument, the present map is meant. */
  isOnMap(scene = GConst.curSceneId): boolean {
    return scene === GConst.SCENE_GC_W || scene === GConst.SCENE_GC_N;
  }

  /** Sets the health of the gates. Without an argument, forgets it. */
  updatePortHpData(gates?: ReadonlyMap<number, number>): void {
    this.gates = gates;
  }

  /** Health of a gate: 0 when it is destroyed, −1 if it isn't known. */
  getGuildWarHp(gate: number): number {
    if (!this.gates) return UNKNOWN;
    return this.gates.get(gate) ?? UNHARMED;
  }

  /** The gates of the palace. */
  get doors(): readonly SiegewarDoorRow[] {
    return Object.values(ConfigData.ins().SiegewarDoor);
  }

  /** Whether a monster is a gate of the city that the player's own guild holds. He can't attack it. */
  isOwnGate(monster: number): boolean {
    return this.checkEnterGuildIsUs() && ConfigData.ins().SiegewarDoor[monster] !== undefined;
  }

  /** Whether a gate is left on the present map that the player can break. */
  get hasGateToBreak(): boolean {
    if (GConst.curSceneId !== GConst.SCENE_GC_W || !this.isRunning()) return false;
    return !this.checkEnterGuildIsUs() && this.doors.some(({ entry }) => this.getGuildWarHp(entry) !== 0);
  }

  /** Says why the player can't use a portal of the siege's map; `undefined` if he can. */
  refusalOfPort(port: number): string | undefined {
    if (GConst.curSceneId !== GConst.SCENE_GC_W || !RoleModel.ins().info.guildid) return undefined;
    const door = this.doors.find(({ mapJump }) => mapJump === port);
    const isForHolders = port === SiegeWarModel.MidPortCfgId;
    if (!door && !isForHolders) return undefined;
    if (!this.isRunning()) return '攻城战未开启，无法传送';
    if (isForHolders) {
      const isHeldByOthers = this.getEnterGuildName() !== '' && !this.checkEnterGuildIsUs();
      return isHeldByOthers ? '占城方才可进去' : undefined;
    }
    const isStanding = door !== undefined && this.getGuildWarHp(door.entry) !== 0;
    return isStanding ? `攻破皇宫${door.name}才可进去` : undefined;
  }

  rewardsOf(type: RewardKind): readonly SiegewarRewardRow[] {
    return allBy(ConfigData.ins().SiegewarReward, { type });
  }

  getPersonalRewardState({ index, num1 }: SiegewarRewardRow): RewardState {
    if (this.isTaken(index)) return RewardState.Taken;
    return this.totalScore >= num1 ? RewardState.Ready : RewardState.TooEarly;
  }

  /** Whether the player can claim the reward for waiting for the first siege. */
  get preRewardCanGet(): boolean {
    const { openToday } = GConst.MY_LOGIN_INFO;
    return (
      !this.isGuildWarOpen &&
      !this.isTaken(SiegeWarModel.PreRewardId) &&
      openToday <= SiegeWarModel.GuildWarOpenSvcDay
    );
  }

  /** Sets which rewards are claimed. */
  initPersonalRewards(taken: number): void {
    this.taken = taken;
    this.updateRedPoint();
  }

  /** Checks again whether rewards can be claimed, and announces a change. */
  updateRedPoint(): void {
    const { guildWarDetailRed: hadDetailRed, guildWarWinRed: hadNoticeRed } = this;
    this.guildWarDetailRed = this.rewardsOf(RewardKind.Score).some(
      (row) => this.getPersonalRewardState(row) === RewardState.Ready,
    );
    this.guildWarWinRed = !this.isGuildWarOpen && (this.guildWarDetailRed || this.preRewardCanGet);
    const hasChanged = hadDetailRed !== this.guildWarDetailRed || hadNoticeRed !== this.guildWarWinRed;
    if (hasChanged) Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  private isTaken(reward: number): boolean {
    return hasBit(this.taken, reward - 1);
  }
}
