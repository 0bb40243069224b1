import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import type { Cost } from '../item/cost';
import type { Reward } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import type { BossPortrait } from './records';

/** A boss that each player fights alone, in his own copy of the map. */
export interface BossPersonRow extends BossPortrait {
  index: number;
  /** Id of the task that leads to this boss; 0 for a boss that players choose in the window. */
  taskId: number | string;
  /** What `limitValue` counts: 1 the player's level, 2 his reincarnation level. */
  limitType: number;
  limitValue: number;
  monsterName: string;
  level: number;
  /** Seconds that the fight may last. Without a value there is no limit. */
  countdown?: number;
  /** Price of a fight. */
  itemCost: Cost;
  /** Additional price for getting the rewards without a fight. */
  mopCost: Cost;
  /** The drops that the window shows. */
  dropShow: readonly Reward[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    BossPerson: Table<BossPersonRow>;
  }
}

/** `limitType` of bosses that ask for a level. The player's level must be above `limitValue`. */
export const LEVEL = 1;
/** `perBossResult` when the player has killed the boss. */
export const WON = 0;

/** The bosses that the player fights alone: how many fights he has left today, and the present fight. */
export class PersonalBossModel extends BaseClass {
  /** The bosses that are listed in the window. */
  readonly personBoss = Object.values(ConfigData.ins().BossPerson).filter(
    ({ taskId }) => Number(taskId) === 0,
  );
  /** For each boss: how many fights the player has left today, and how often he has won. */
  perBossTzNum: readonly (readonly [index: number, left: number, cleared: number])[] = [];
  /** Index in `personBoss` of the boss that is selected in the window. */
  perSelectIndex = 0;
  /** Result of the last fight: 0 for a victory. `undefined` during a fight. */
  perBossResult: number | undefined;
  /** Seconds that the last fight took. */
  perBossCostTime = 0;
  /** The boss that the player fights, or fought last. */
  opponent: BossPersonRow | undefined;
  /** Server second at which the present fight began; 0 when there is none. */
  begunAt = 0;

  /** Server second at which the time for the fight is over; 0 without a fight or a limit. */
  get endsAt(): number {
    const countdown = this.opponent?.countdown ?? 0;
    if (this.begunAt === 0 || countdown === 0) return 0;
    return this.begunAt + countdown;
  }

  get selected(): BossPersonRow | undefined {
    return this.personBoss[this.perSelectIndex];
  }

  /** How many fights against a boss the player has left today. */
  leftOf(boss: BossPersonRow): number {
    return this.perBossTzNum.find(([index]) => index === boss.index)?.[1] ?? 0;
  }

  /** How often the player has won against a boss. */
  clearedOf(boss: BossPersonRow): number {
    return this.perBossTzNum.find(([index]) => index === boss.index)?.[2] ?? 0;
  }

  /** Whether the player may fight a boss. His level must be above the limit; a reincarnation level may equal it. */
  isOpen({ limitType, limitValue }: BossPersonRow): boolean {
    const { level, zslevel } = RoleModel.ins().info;
    return limitType === LEVEL ? level > limitValue : zslevel >= limitValue;
  }

  /** The player has arrived on the map of a boss. The fight hasn't begun yet. */
  enter(index: number): void {
    this.opponent = ConfigData.ins().BossPerson[index];
    this.perBossResult = undefined;
    this.perBossCostTime = 0;
    this.begunAt = 0;
  }

  /** The fight begins now. */
  begin(): void {
    if (this.opponent) this.begunAt = GConst.MY_LOGIN_INFO.serverTime;
  }

  /** The fight is over. Keeps how long it took, at most the time limit. */
  end(): void {
    if (this.begunAt === 0) return;
    const seconds = GConst.MY_LOGIN_INFO.serverTime - this.begunAt;
    this.perBossCostTime = Math.min(seconds, this.opponent?.countdown ?? seconds);
    this.begunAt = 0;
  }
}
