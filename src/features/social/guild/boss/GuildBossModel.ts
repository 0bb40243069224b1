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

/**
 * An auction that takes place after an event. `tradeCenterID` lists the rows of the table `TradeCenterRegular` with
 * the sold items.
 */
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

/** A player's place in the ranking of his guild. Players are ranked by the damage that they have done to the boss. */
export interface PlayerDamageData {
  playID: number;
  /** The damage that the player has done to the boss. The server sends this number as text. */
  damage: string;
  /** Name of the player. */
  mname: string;
  rank: number;
}

/** A guild's place in the ranking by damage. */
export interface GuildDamageData {
  /** Id of the guild. */
  guild: number;
  /** The damage that the guild's members have done to the boss. The server sends this number as text. */
  damage: string;
  /** Name of the guild. */
  gname: string;
  rank: number;
  /** The players of the guild, ordered by damage. */
  PlayerData: readonly PlayerDamageData[];
}

// Added to a clock time (hours × 100 + minutes) to mean the same time tomorrow.
const ONE_DAY = 2400;
/** Converts a clock time (hours × 100 + minutes) to minutes since midnight. */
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
  /** The ranking of the guilds; null until the server has sent it. */
  guildRank: readonly GuildDamageData[] | null = null;
  /** The own guild's place in the ranking; null for none. */
  myGuildRank: GuildDamageData | null = null;
  /** The own player's place in the ranking of his guild; null for none. */
  myRank: PlayerDamageData | null = null;
  /**
   * Runs with the place of the own guild when the fight ends. Doesn't run if the guild has no place, or if the player
   * isn't on the boss's map.
   */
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

  /** Stores the state that the server has sent. When the fight has ended, the result is shown. */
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

  /** Deletes the ranking of the last fight. */
  private forgetRanking(): void {
    this.guildRank = null;
    this.myGuildRank = null;
    this.myRank = null;
  }

  /**
   * Announces the fight at the right times. The client knows from the clock when the fight comes soon; the server
   * says whether it has begun. Calls itself again when the state may have changed.
   */
  initOpenTime(): void {
    TimerManager.clear(this, this.initOpenTime);
    const row = this.getGuildCfg();
    if (!row) return;
    if (this.state !== BossState.Running) this.followClock(row);
    Observer.ins().notify(GuildBossEvent.GUILD_BOSS_STATE, this.state);
  }

  /** Sets the state to `Soon` shortly before the fight, and starts a timer for the next change. */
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

  /**
   * Milliseconds between two clock times, which are hours × 100 + minutes. For a time tomorrow, add 2400 to `target`.
   */
  getTime(now: number, target: number): number {
    return ((minutesOf(target) - minutesOf(now)) * 60 - serverDate().seconds) * 1000;
  }
}
