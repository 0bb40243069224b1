import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { Cost } from '../item/cost';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { BossPortrait } from './records';

/** A boss whom everybody fights alone. */
export interface BossPersonRow extends BossPortrait {
  index: number;
  /** The task that leads to it; 0 for one that the window lists. */
  taskId: number | string;
  /** What it asks for: 1 a level, 2 a turn. */
  limitType: number;
  limitValue: number;
  monsterName: string;
  level: number;
  /** Seconds that the fight may take; without them there is no limit. */
  countdown?: number;
  /** What a fight costs, and what doing without one costs besides. */
  itemCost: Cost;
  mopCost: Cost;
  dropShow: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BossPerson: Table<BossPersonRow>;
  }
}

export const LEVEL = 1;
export const WON = 0;

/** The bosses that everybody fights alone, how often the player may still do so today, and how it went. */
export class PersonalBossModel extends BaseClass {
  readonly personBoss = Object.values(ConfigData.ins().BossPerson).filter(
    ({ taskId }) => Number(taskId) === 0,
  );
  /** For each boss what is left today, and how often it has been beaten. */
  perBossTzNum: readonly (readonly [index: number, left: number, cleared: number])[] = [];
  perSelectIndex = 0;
  /** How the fight ended: 0 when it was won; nothing while it lasts. */
  perBossResult: number | undefined;
  /** Seconds that the last fight took. */
  perBossCostTime = 0;
  /** Whom the player fights, and since when; 0 before it has begun and when it is over. */
  opponent: BossPersonRow | undefined;
  begunAt = 0;

  /** When time is up; 0 where there is no limit, and while nobody fights. */
  get endsAt(): number {
    const { countdown = 0 } = this.opponent ?? {};
    return this.begunAt && countdown && this.begunAt + countdown;
  }

  get selected(): BossPersonRow | undefined {
    return this.personBoss[this.perSelectIndex];
  }

  leftOf({ index }: BossPersonRow): number {
    return this.perBossTzNum.find(([one]) => one === index)?.[1] ?? 0;
  }

  clearedOf({ index }: BossPersonRow): number {
    return this.perBossTzNum.find(([one]) => one === index)?.[2] ?? 0;
  }

  /** A level has to be passed, a turn reached. */
  isOpen({ limitType, limitValue }: BossPersonRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    return limitType === LEVEL ? level > limitValue : zslevel >= limitValue;
  }

  /** The player comes to a boss. */
  enter(index: number): void {
    this.opponent = ConfigData.ins().BossPerson[index];
    this.perBossResult = undefined;
    this.perBossCostTime = this.begunAt = 0;
  }

  begin(): void {
    if (this.opponent) this.begunAt = GConst.MY_LOGIN_INFO.serverTime;
  }

  end(): void {
    if (this.begunAt === 0) return;
    const took = GConst.MY_LOGIN_INFO.serverTime - this.begunAt;
    this.perBossCostTime = Math.min(took, this.opponent?.countdown ?? took);
    this.begunAt = 0;
  }
}
