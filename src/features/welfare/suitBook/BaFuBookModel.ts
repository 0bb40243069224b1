import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy, firstBy } from '../../../core/lookups';
import { Lang } from '../../../core/texts/Lang';

/** The suit for a job and a reincarnation level. */
export interface SuitBookRow {
  zsLevel: number;
  job: number;
  /** Ids of the pieces. The first one is the clothes. */
  equipList: readonly number[];
  weaponsId: number;
  superWeaponsId: number;
}

/** The bonus for a number of worn pieces (`suitCpNum`). Each attribute has a column of its own. */
type SuitBonusRow = Readonly<Record<string, number>>;

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    BaFuCfg: Table<SuitBookRow>;
  }
}

/** Row of `CommonParams` with the item that the player gets as a gift. */
const GIFT_ITEM = 30;
/** The value of `gainNum` when the gift is claimed. */
const CLAIMED = 1;
/** Names of attributes that are the lower end of a range. The upper end writes both. */
const LOWER_END = /^min[A-Z]/;
const HIDDEN_ATTRIBUTES = ['minCutAttack', 'maxCutAttack'];

/** The suits for all reincarnation levels, and the gift for opening the book of suits. */
export class BaFuBookModel extends BaseClass {
  private gainNum = 0;

  get isGiftClaimed(): boolean {
    return this.gainNum === CLAIMED;
  }

  setGainData(state: number): void {
    this.gainNum = state;
  }

  /** The suit for a reincarnation level and a job. */
  getTaoByLevel(zsLevel: number, job: number): SuitBookRow | undefined {
    return firstBy(ConfigData.ins().BaFuCfg, { zsLevel, job });
  }

  /** The reincarnation levels for which there are suits. */
  getZSLevelList(): number[] {
    return [...new Set(Object.values(ConfigData.ins().BaFuCfg).map(({ zsLevel }) => zsLevel))];
  }

  /** The bonuses of a suit, ordered by the number of pieces that they need. */
  getTaoArrByLevel(reincarnation: number, career: number): SuitBonusRow[] {
    const rows = allBy(ConfigData.ins().EquipSuit, { reincarnation, career });
    return [...(rows as unknown as readonly SuitBonusRow[])].sort((a, b) => a.suitCpNum - b.suitCpNum);
  }

  /** Writes the attributes of a bonus, one in each line. */
  getAttrStrByCpNum(row: SuitBonusRow): string {
    const lines: string[] = [];
    for (const { name2: name, sign, isPer2 } of Object.values(ConfigData.ins().PlayerBattleNum)) {
      const title = Lang.get(sign);
      if (!title || !row[name] || LOWER_END.test(name) || HIDDEN_ATTRIBUTES.includes(name)) continue;
      lines.push(`${title} ${valueText(row, name, Boolean(isPer2))}`);
    }
    return lines.join('\n');
  }

  /** The item that the player gets as a gift. */
  getAwardId(): number {
    return ConfigData.ins().CommonParams[GIFT_ITEM]?.Params?.[0] ?? 0;
  }
}

/** Writes the value of an attribute: as a range if it has a lower end, or in percent, or as a number. */
function valueText(row: SuitBonusRow, name: string, isPercent: boolean): string {
  const value = row[name];
  const lowerEnd = name.startsWith('max') ? row[name.replace(/^max/, 'min')] : undefined;
  if (lowerEnd !== undefined) return `${lowerEnd} - ${value}`;
  return isPercent ? `${(value / 100).toFixed(2)}%` : `${value}`;
}
