import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { numberOf, objectsOf, parseList, parseObject } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { sumUp } from '../../../model/item/sumUp';
import { RoleModel } from '../../../model/role/RoleModel';
import { tower } from '../../../play/tower';

interface TeamTowerRow {
  floor: number;
  reward: readonly Reward[];
  /** Waits for the player once the floor is passed; on some floors only. */
  stageReward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SingleTower: Table<{ wayPoint: readonly [x: number, y: number]; reward: readonly Reward[] }>;
    TeamTower: Table<TeamTowerRow>;
    /** What the ranks are paid, by the first rank of a bracket. */
    SingleReward: Table<{ reward: readonly Reward[] }>;
    SelectBuff: Table<{ buffId: number; buffName: string; sameType: number }>;
  }
}

export interface TowerRank {
  id: number;
  /** −1 where nobody stands yet. */
  job: number;
  /** The floor, and the seconds that it took. */
  num: number;
  num2: number;
  /** His server, where several are ranked together. */
  num3?: number;
  playername: string;
  rank: number;
}

/** Buffs of one family: their effects add up. */
interface ChosenBuff {
  sameType: number;
  num: number;
  /** The text before and after the number. */
  strArr: readonly string[];
}

const sizeOf = (table: object) => Object.keys(table).length;

/** The sky tower: floors that are climbed alone, and others that a team climbs. */
export class TowerModel extends BaseClass {
  readonly maxRank = 50;
  /** The floors that come next. */
  curSingleIndex = 1;
  curTeamIndex = 1;
  /** The floor at which the last climb alone began. */
  beganAt = 1;
  curWave = 0;
  /** A floor is cleared, and the way to the next is open. */
  isNext = false;
  /** The player was in it on the last scene that he came to. */
  isClimbing = false;
  /** Visits with a team that were used today. */
  teamNum = 0;
  /** Team floors whose reward was taken. */
  gainAwradArr: readonly number[] = [];
  rankObj: readonly TowerRank[] = this.withFreePlaces([]);
  myRank = 0;
  myNum = 0;
  singleBuffArr: readonly ChosenBuff[] = [];
  /** Buffs of which the player may choose one. */
  buffArr: readonly number[] = [];
  /** The player has looked at the tower in this run. */
  isOpen = false;

  get getSingleMaxIndex(): number {
    return sizeOf(ConfigData.ins().SingleTower);
  }

  get getTeamMaxIndex(): number {
    return sizeOf(ConfigData.ins().TeamTower);
  }

  get getCurIndexSingleCfg() {
    return ConfigData.ins().SingleTower[Math.min(this.curSingleIndex, this.getSingleMaxIndex)];
  }

  get getCurIndexTeamCfg(): TeamTowerRow | undefined {
    return ConfigData.ins().TeamTower[Math.min(this.curTeamIndex, this.getTeamMaxIndex)];
  }

  /** Visits with a team that are left today. */
  get teamVisits(): number {
    return Math.max(1 - this.teamNum, 0);
  }

  /** The team floors with a reward of their own, from the lowest up. */
  getTeamPhaseAward(): TeamTowerRow[] {
    return Object.values(ConfigData.ins().TeamTower)
      .filter(({ stageReward: [first] }) => first?.length > 0)
      .sort((a, b) => a.floor - b.floor);
  }

  /** The lowest of them that isn't taken yet, be it passed or ahead. */
  get nextPhase(): TeamTowerRow | undefined {
    return this.getTeamPhaseAward().find(
      ({ floor }) => floor >= this.curTeamIndex || !this.gainAwradArr.includes(floor),
    );
  }

  /** What the passed team floors have given in all. */
  getAllAwardByTeamTower(): Reward[] {
    const passed = Object.values(ConfigData.ins().TeamTower).filter(({ floor }) => floor < this.curTeamIndex);
    return sumUp(passed.flatMap(({ reward }) => reward));
  }

  /** What the floors have given that the player has passed alone in this climb. */
  get climbRewards(): Reward[] {
    const { SingleTower } = ConfigData.ins();
    const count = Math.max(this.curSingleIndex - this.beganAt, 0);
    return sumUp(Array.from({ length: count }, (_, i) => SingleTower[this.beganAt + i]?.reward ?? []).flat());
  }

  hasRed(): boolean {
    const { nextPhase } = this;
    return nextPhase !== undefined && nextPhase.floor < this.curTeamIndex;
  }

  setSingleServiceData(text: string): void {
    const record = parseObject(text);
    if (!record) return;
    this.curSingleIndex = numberOf(record.single_now_floor) || 1;
    this.curTeamIndex = numberOf(record.group_now_floor) || 1;
    tower.hasTeamWon = this.curTeamIndex > 1;
    this.curWave = numberOf(record.now_round);
    tower.curEndTime = numberOf(record.end_time);
    this.teamNum = numberOf(record.infinite_group_time);
    tower.reliveTime = numberOf(record.remain_relive_time);
    const taken = record.group_reward_data;
    this.gainAwradArr = typeof taken === 'string' ? (parseList(taken) ?? []).map(numberOf) : [];
  }

  setSingleRankData(text: string): void {
    const rows = objectsOf(parseObject(text)?.list).map(
      ({ id, job, num, num2, num3, playername, rank }): TowerRank => ({
        ...{ id: numberOf(id), job: numberOf(job), num: numberOf(num), num2: numberOf(num2) },
        ...{ num3: num3 === undefined ? undefined : numberOf(num3), rank: numberOf(rank) },
        playername: String(playername ?? ''),
      }),
    );
    const own = rows.find(({ id }) => id === RoleModel.ins().info.id);
    this.myRank = own?.rank ?? 0;
    this.myNum = own?.num ?? 0;
    this.rankObj = this.withFreePlaces(rows);
  }

  /** As many places as are ranked, whoever is there. */
  private withFreePlaces(rows: readonly TowerRank[]): TowerRank[] {
    const free = { id: 0, job: -1, num: 0, num2: 0, playername: '虚位以待' };
    return Array.from({ length: this.maxRank }, (_, i) => rows[i] ?? { ...free, rank: i + 1 });
  }

  getBuffCfgByBuffId(buffId: number) {
    return firstBy(ConfigData.ins().SelectBuff, { buffId });
  }

  setSingleBuffData(ids: readonly number[]): void {
    const families = new Map<number, ChosenBuff>();
    for (const id of ids) {
      const row = this.getBuffCfgByBuffId(id);
      if (!row) continue;
      const { buffName, sameType } = row;
      const digits = buffName.replace(/\D/g, '');
      const known = families.get(sameType) ?? { sameType, num: 0, strArr: buffName.split(digits || '\n') };
      families.set(sameType, { ...known, num: known.num + Number(digits) });
    }
    this.singleBuffArr = [...families.values()].sort((a, b) => a.sameType - b.sameType);
  }
}

/** What a family of buffs does. */
export const buffText = ({ strArr: [before = '', after = ''], num }: ChosenBuff): string =>
  `${before}${num}${after}`;
