import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy, firstBy } from '../../../core/lookups';
import { Lang } from '../../../core/texts/Lang';

export interface SuitBookRow {
  zsLevel: number;
  job: number;
  /** Its pieces, the dress first. */
  equipList: readonly number[];
  weaponsId: number;
  superWeaponsId: number;
}

type SuitRow = Readonly<Record<string, number>>;

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    BaFuCfg: Table<SuitBookRow>;
  }
}

const GIFT = 30;
const CLAIMED = 1;
/** Shown together with the upper end of their range. */
const LOWER = /^min[A-Z]/;
const UNSHOWN = ['minCutAttack', 'maxCutAttack'];

/** The suits of all turns, and a gift for who looks them up. */
export class BaFuBookModel extends BaseClass {
  private gainNum = 0;

  get isGiftTaken(): boolean {
    return this.gainNum === CLAIMED;
  }

  setGainData(state: number): void {
    this.gainNum = state;
  }

  getTaoByLevel(zsLevel: number, job: number): SuitBookRow | undefined {
    return firstBy(ConfigData.ins().BaFuCfg, { zsLevel, job });
  }

  getZSLevelList(): number[] {
    return [...new Set(Object.values(ConfigData.ins().BaFuCfg).map(({ zsLevel }) => zsLevel))];
  }

  /** What so many worn pieces add, the fewest first. */
  getTaoArrByLevel(reincarnation: number, career: number): SuitRow[] {
    const rows = allBy(ConfigData.ins().EquipSuit, {
      reincarnation,
      career,
    }) as unknown as readonly SuitRow[];
    return [...rows].sort((one, other) => one.suitCpNum - other.suitCpNum);
  }

  /** A line for each attribute that a row has. */
  getAttrStrByCpNum(row: SuitRow): string {
    return Object.values(ConfigData.ins().PlayerBattleNum)
      .flatMap(({ name2: name, sign, isPer2 }) => {
        const title = Lang.get(sign);
        const value = row[name];
        if (!title || !value || LOWER.test(name) || UNSHOWN.includes(name)) return [];
        const least = row[name.replace(/^max/, 'min')];
        if (name.startsWith('max') && least !== undefined) return [`${title} ${least} - ${value}`];
        return [`${title} ${isPer2 ? `${(value / 100).toFixed(2)}%` : value}`];
      })
      .join('\n');
  }

  getAwardId(): number {
    return ConfigData.ins().CommonParams[GIFT]?.Params?.[0] ?? 0;
  }
}
