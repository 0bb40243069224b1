import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { numberOf, objectsOf, parseList, parseObject } from '../../../core/parseJson';
import type { Reward } from '../../../model/item/SItem';
import { sumUp } from '../../../model/item/sumUp';
import { RoleModel } from '../../../model/role/RoleModel';
import { tower } from '../../../play/tower';

/** How often a player can enter with a team in a day. */
const TEAM_ENTRIES = 1;

/** A floor of the tower that players climb with a team. */
interface TeamTowerRow {
  floor: number;
  /** The rewards that the player gets for the floor at once. */
  reward: readonly Reward[];
  /** An additional reward that the player claims in the window. Empty or left out for most floors. */
  stageReward: readonly Reward[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    /** The floors that players climb alone. `wayPoint` is the cell from which the next floor is reached. */
    SingleTower: Table<{ wayPoint: readonly [x: number, y: number]; reward: readonly Reward[] }>;
    TeamTower: Table<TeamTowerRow>;
    /** The rewards for places in the ranking. The key is the first place that gets the reward. */
    SingleReward: Table<{ reward: readonly Reward[] }>;
    /** The buffs of the tower. Buffs with the same `sameType` have the same effect, and their numbers add up. */
    SelectBuff: Table<{ buffId: number; buffName: string; sameType: number }>;
  }
}

/** A place in the ranking of players who climb alone. */
export interface TowerRank {
  /** Id of the player who has this place. */
  id: number;
  /** The player's class; −1 for a place that nobody has yet. */
  job: number;
  /** The floor that the player has reached. */
  num: number;
  /** Seconds that the player needed for the floor in `num`. */
  num2: number;
  /** Number of the player's server. Only a ranking of several servers has it. */
  num3?: number;
  playername: string;
  rank: number;
}

/** The sum of all buffs with the same effect that the player has chosen. */
interface ChosenBuff {
  /** Number of the effect, and name of its icon. */
  sameType: number;
  /** The sum of the buffs' numbers. */
  num: number;
  /** The text before the number, and the text after it. */
  strArr: readonly string[];
}

const sizeOf = (table: object) => Object.keys(table).length;

/**
 * The player's progress in the sky tower. It has floors that he climbs alone, and others that he climbs with a team.
 */
export class TowerModel extends BaseClass {
  /** Number of places in the ranking. */
  readonly maxRank = 50;
  /** The next floor that the player has to clear alone. */
  curSingleIndex = 1;
  /** The next floor that the player has to clear with a team. */
  curTeamIndex = 1;
  /** The floor on which the player began his present or last climb alone. */
  startFloor = 1;
  /** Number of the present wave of monsters; 0 before the first one. */
  curWave = 0;
  /** Whether the player has cleared the present floor and can go on to the next one. */
  isNext = false;
  /** Whether the last map that the player entered was the tower. */
  wasClimbing = false;
  /** How often the player has entered with a team today. */
  teamNum = 0;
  /** The team floors whose additional reward the player has claimed. */
  gainAwradArr: readonly number[] = [];
  /** The ranking, with an entry for each of its places. */
  rankObj: readonly TowerRank[] = this.withFreePlaces([]);
  /** The player's place in the ranking; 0 for none. */
  myRank = 0;
  /** The floor that the ranking shows for the player; 0 for none. */
  myNum = 0;
  /** The buffs that the player has chosen. */
  singleBuffArr: readonly ChosenBuff[] = [];
  /** Ids of the buffs that the server offers. The player chooses one of them. */
  buffArr: readonly number[] = [];
  /** Whether the player has opened the tower's window since he logged in. Until then its icon has a red dot. */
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

  /** How often the player can still enter with a team today. */
  get teamEntriesLeft(): number {
    return Math.max(TEAM_ENTRIES - this.teamNum, 0);
  }

  /** The team floors with an additional reward, from the lowest to the highest. */
  getTeamPhaseAward(): TeamTowerRow[] {
    return Object.values(ConfigData.ins().TeamTower)
      .filter(({ stageReward }) => stageReward?.[0]?.length > 0)
      .sort((a, b) => a.floor - b.floor);
  }

  /** The lowest team floor whose additional reward the player hasn't claimed yet. He may not have reached it yet. */
  get nextPhase(): TeamTowerRow | undefined {
    return this.getTeamPhaseAward().find(
      ({ floor }) => floor >= this.curTeamIndex || !this.gainAwradArr.includes(floor),
    );
  }

  /** The sum of the rewards for all team floors that the player has cleared. */
  getAllAwardByTeamTower(): Reward[] {
    const passed = Object.values(ConfigData.ins().TeamTower).filter(({ floor }) => floor < this.curTeamIndex);
    return sumUp(passed.flatMap(({ reward }) => reward));
  }

  /** The sum of the rewards for the floors that the player has cleared in his present or last climb alone. */
  get climbRewards(): Reward[] {
    const { SingleTower } = ConfigData.ins();
    const { startFloor } = this;
    const count = Math.max(this.curSingleIndex - startFloor, 0);
    const rewards = Array.from({ length: count }, (_, i) => SingleTower[startFloor + i]?.reward ?? []);
    return sumUp(rewards.flat());
  }

  /** Whether the player can claim the additional reward of a team floor. */
  hasRed(): boolean {
    const { nextPhase } = this;
    return nextPhase !== undefined && nextPhase.floor < this.curTeamIndex;
  }

  /** Reads the player's progress from the server's JSON text. */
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
    const claimed = record.group_reward_data;
    this.gainAwradArr = typeof claimed === 'string' ? (parseList(claimed) ?? []).map(numberOf) : [];
  }

  /** Reads the ranking from the server's JSON text. */
  setSingleRankData(text: string): void {
    const rows = objectsOf(parseObject(text)?.list).map(
      ({ id, job, num, num2, num3, playername, rank }): TowerRank => ({
        id: numberOf(id),
        job: numberOf(job),
        num: numberOf(num),
        num2: numberOf(num2),
        num3: num3 === undefined ? undefined : numberOf(num3),
        rank: numberOf(rank),
        playername: String(playername ?? ''),
      }),
    );
    const own = rows.find(({ id }) => id === RoleModel.ins().info.id);
    this.myRank = own?.rank ?? 0;
    this.myNum = own?.num ?? 0;
    this.rankObj = this.withFreePlaces(rows);
  }

  /** Adds empty places at the end, until the ranking has `maxRank` places. */
  private withFreePlaces(rows: readonly TowerRank[]): TowerRank[] {
    const free = { id: 0, job: -1, num: 0, num2: 0, playername: '虚位以待' };
    return Array.from({ length: this.maxRank }, (_, i) => rows[i] ?? { ...free, rank: i + 1 });
  }

  getBuffCfgByBuffId(buffId: number) {
    return firstBy(ConfigData.ins().SelectBuff, { buffId });
  }

  /** Sets the buffs that the player has chosen, and adds up those with the same effect. */
  setSingleBuffData(ids: readonly number[]): void {
    const sums = new Map<number, ChosenBuff>();
    for (const id of ids) {
      const row = this.getBuffCfgByBuffId(id);
      if (!row) continue;
      const { buffName, sameType } = row;
      const digits = buffName.replace(/\D/g, '');
      // The text is split at its number. If it has none, it must stay whole: no text contains a line break.
      const sum = sums.get(sameType) ?? { sameType, num: 0, strArr: buffName.split(digits || '\n') };
      sums.set(sameType, { ...sum, num: sum.num + Number(digits) });
    }
    this.singleBuffArr = [...sums.values()].sort((a, b) => a.sameType - b.sameType);
  }
}

/** The text for a chosen buff, for example "攻击提高15%". */
export const buffText = ({ strArr: [before = '', after = ''], num }: ChosenBuff): string =>
  `${before}${num}${after}`;
