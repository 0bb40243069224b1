import { BaseClass } from '../../../../core/BaseClass';
import { ConfigData, type Table } from '../../../../core/ConfigData';
import { GConst } from '../../../../core/GConst';
import { Hook } from '../../../../core/Hook';
import { Observer } from '../../../../core/Observer';
import { serverDate } from '../../../../core/serverDate';
import { TimerManager } from '../../../../core/TimerManager';
import type { LotRow } from '../../../../model/trade/market';
import { GuildModel } from '../GuildModel';
import type { GuildBossRow } from '../records';
import { GuildBossEvent } from './GuildBossEvent';

/** An auction after an event. `tradeCenterID` has the rows of `TradeCenterRegular` that are sold. */
interface AuctionRow {
  auctionType: number;
  tradeCenterID: readonly number[];
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    EventAuction: Table<AuctionRow>;
  }
}

/** The state of the fight. `Soon` means that it was announced but hasn't begun. */
export enum BossState {
  Running = 1,
  Over = 2,
  Soon = 3,
}

/** The place of a player within his guild, by the damage that he has done to the boss. */
export interface PlayerDamageData {
  playID: number;
  /** A number; the server sends it as text. */
  damage: string;
  /** Name of the player. */
  mname: string;
  rank: number;
}

/** The place of a guild in the ranking. */
export interface GuildDamageData {
  /** Id of the guild. */
  guild: number;
  /** A number; the server sends it as text. */
  damage: string;
  /** Name of the guild. */
  gname: string;
  rank: number;
  /** The players of the guild, first place first. */
  PlayerData: readonly PlayerDamageData[];
}

// Clock times are hours × 100 + minutes. Tomorrow's begin with 2400.
const ONE_DAY = 2400;
/** Minutes from midnight to a clock time. */
const minutesOf = (clock: number) => Math.floor(clock / 100) * 60 + (clock % 100);

/** The state of the fight between the guilds and their boss, with its ranking and blessings. */
export class GuildBossModel extends BaseClass {
  state: BossState = BossState.Over;
  guildId = 0;
  /** Number of blessings that the player has bought with gold. */
  goldCount = 0;
  /** Number of blessings that the player has bought with ingots. */
  vcoinCount = 0;
  /** Number of blessings that all members of the guild have bought. */
  guildCount = 0;
  /** The ranking of the guilds; null until it has arrived. */
  guildRank: readonly GuildDamageData[] | null = null;
  /** The place of the own guild; null for none. */
  myGuildRank: GuildDamageData | null = null;
  /** The own player's place within his guild; null for none. */
  myRank: PlayerDamageData | null = null;
  /** Runs at the end of the fight with the place of the own guild, if it has one and the player is on the boss's map. */
  readonly ended = new Hook<[rank: number]>();
  /** The items of each auction, by its type. */
  private lots: Map<number, readonly LotRow[]> | undefined;

  /** The table row of the boss. */
  getGuildCfg(): GuildBossRow | undefined {
    return Object.values(ConfigData.ins().FactionBoss)[0];
  }

  /** The items that an auction of this type sells after the fight. */
  getReward(kind: number): readonly LotRow[] {
    const { EventAuction, TradeCenterRegular } = ConfigData.ins();
    this.lots ??= new Map(
      Object.values(EventAuction).map(({ auctionType, tradeCenterID }) => [
        auctionType,
        tradeCenterID.flatMap((id) => TradeCenterRegular[id] ?? []),
      ]),
    );
    return this.lots.get(kind) ?? [];
  }

  /** Stores a new ranking. If the player or his guild isn't in it, they keep their last place. */
  setRanking(ranking: readonly GuildDamageData[]): void {
    this.guildRank = ranking;
    const players = ranking.flatMap(({ PlayerData }) => PlayerData);
    this.myRank = players.find(({ playID }) => playID === GConst.MYID) ?? this.myRank;
    this.myGuildRank = ranking.find(({ guild }) => guild === GuildModel.ins().guildid) ?? this.myGuildRank;
    Observer.ins().notify(GuildBossEvent.GUILD_BOSS_RANK);
  }

  /** Handles the server's message that the fight has begun or ended. */
  setState(state: BossState, guild: number): void {
    this.guildId = guild;
    if (state !== this.state && state === BossState.Over) this.announceEnd();
    if (state !== this.state && state === BossState.Running) this.forgetRanking();
    this.state = state;
    this.initOpenTime();
  }

  private announceEnd(): void {
    const isOnMap = GConst.curSceneId === this.getGuildCfg()?.mapId;
    const ownPlace = this.guildRank?.find(({ guild }) => guild === GuildModel.ins().guildid);
    if (isOnMap && ownPlace) this.ended.run(ownPlace.rank);
  }

  /** Forgets the places of the last fight. */
  private forgetRanking(): void {
    this.guildRank = null;
    this.myGuildRank = null;
    this.myRank = null;
  }

  /**
   * Announces the state of the fight. The time before the fight is known from the clock; whether it has begun, only the
   * server says. Calls itself again when the state may change.
   */
  initOpenTime(): void {
    TimerManager.clear(this, this.initOpenTime);
    const row = this.getGuildCfg();
    if (!row) return;
    if (this.state !== BossState.Running) this.followClock(row);
    Observer.ins().notify(GuildBossEvent.GUILD_BOSS_STATE, this.state);
  }

  /** Sets the state to `Soon` if the clock says so, and waits for the start or for the next announcement. */
  private followClock({ wintime, startime }: GuildBossRow): void {
    const { hours, minutes } = serverDate();
    const now = hours * 100 + minutes;
    const untilStart = this.getTime(now, startime);
    const isSoon = wintime <= now && now <= startime && untilStart > 0;
    if (isSoon) {
      this.state = BossState.Soon;
      TimerManager.once(untilStart, this, this.initOpenTime);
      return;
    }
    const untilAnnouncement = this.getTime(now, wintime);
    const untilNextOne = untilAnnouncement < 0 ? this.getTime(now, wintime + ONE_DAY) : untilAnnouncement;
    TimerManager.once(untilNextOne, this, this.initOpenTime);
  }

  /** Milliseconds from now to a clock time. Both are hours × 100 + minutes; tomorrow's times begin with 2400. */
  getTime(now: number, target: number): number {
    return ((minutesOf(target) - minutesOf(now)) * 60 - serverDate().seconds) * 1000;
  }
}
