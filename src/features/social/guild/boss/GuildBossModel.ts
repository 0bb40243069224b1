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

interface AuctionRow {
  auctionType: number;
  tradeCenterID: readonly number[];
}

declare module '../../../../core/ConfigData' {
  interface ConfigTables {
    EventAuction: Table<AuctionRow>;
  }
}

export enum BossState {
  Running = 1,
  Over = 2,
  Soon = 3,
}

/** What a player has done to the boss; the server writes it as a text. */
export interface PlayerDamageData {
  playID: number;
  damage: string;
  mname: string;
  rank: number;
}

/** What a guild has done, with its players from the best on. */
export interface GuildDamageData {
  guild: number;
  damage: string;
  gname: string;
  rank: number;
  PlayerData: readonly PlayerDamageData[];
}

/** Clock times are hours × 100 + minutes. */
const DAY = 2400;
const minutesOf = (clock: number) => Math.floor(clock / 100) * 60 + (clock % 100);

/** How it stands with the boss that the guilds fight. */
export class GuildBossModel extends BaseClass {
  state: BossState = BossState.Over;
  guildId = 0;
  /** Blessings that the player has bought with gold and with ingots, and those of his guild. */
  goldCount = 0;
  vcoinCount = 0;
  guildCount = 0;
  guildRank: readonly GuildDamageData[] | null = null;
  myGuildRank: GuildDamageData | null = null;
  myRank: PlayerDamageData | null = null;
  /** The fight is over while the player stands there, and his guild has a place. */
  readonly ended = new Hook<[rank: number]>();
  private lots: Map<number, readonly LotRow[]> | undefined;

  getGuildCfg(): GuildBossRow | undefined {
    return Object.values(ConfigData.ins().FactionBoss)[0];
  }

  /** What is put up for auction after the fight, by kind. */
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

  /** A new ranking; who isn't on it keeps his last place. */
  takeRanking(ranking: readonly GuildDamageData[]): void {
    this.guildRank = ranking;
    const players = ranking.flatMap(({ PlayerData }) => PlayerData);
    this.myRank = players.find(({ playID }) => playID === GConst.MYID) ?? this.myRank;
    this.myGuildRank = ranking.find(({ guild }) => guild === GuildModel.ins().guildid) ?? this.myGuildRank;
    Observer.ins().notify(GuildBossEvent.GUILD_BOSS_RANK);
  }

  setState(state: BossState, guild: number): void {
    this.guildId = guild;
    const isThere = GConst.curSceneId === this.getGuildCfg()?.mapId;
    if (state === BossState.Over && this.state !== BossState.Over && isThere) {
      const own = this.guildRank?.find((one) => one.guild === GuildModel.ins().guildid);
      if (own) this.ended.run(own.rank);
    }
    // The places of the last fight count for nothing in this one.
    if (state === BossState.Running && this.state !== BossState.Running)
      this.guildRank = this.myGuildRank = this.myRank = null;
    this.state = state;
    this.initOpenTime();
  }

  /** Knows by the clock when the fight is about to begin; that it does, only the server says. */
  initOpenTime(): void {
    TimerManager.clear(this, this.initOpenTime);
    const row = this.getGuildCfg();
    if (!row) return;
    const { hours, minutes } = serverDate();
    const now = hours * 100 + minutes;
    if (this.state !== BossState.Running) {
      const { wintime, startime } = row;
      const untilStart = this.getTime(now, startime);
      const isSoon = wintime <= now && now <= startime && untilStart > 0;
      if (isSoon) this.state = BossState.Soon;
      const untilNotice = this.getTime(now, wintime);
      const next = untilNotice < 0 ? this.getTime(now, wintime + DAY) : untilNotice;
      TimerManager.once(isSoon ? untilStart : next, this, this.initOpenTime);
    }
    Observer.ins().notify(GuildBossEvent.GUILD_BOSS_STATE, this.state);
  }

  /** Milliseconds from a clock time to another; from 2400 on it is tomorrow's. */
  getTime(now: number, target: number): number {
    return ((minutesOf(target) - minutesOf(now)) * 60 - serverDate().seconds) * 1000;
  }
}
