import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { allBy, firstBy } from '../../../core/lookups';
import { Lang } from '../../../core/texts/Lang';

/** A suit (a set of equipment) for players of one job and one reincarnation level. */
export interface SuitBookRow {
  zsLevel: number;
  job: number;
  /** Item ids of the pieces. The first one is the clothes. */
  equipList: readonly number[];
  weaponsId: number;
  superWeaponsId: number;
}

/** The bonus for wearing `suitCpNum` pieces of a suit. Each attribute has its own column. */
type SuitBonusRow = Readonly<Record<string, number>>;

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    BaFuCfg: Table<SuitBookRow>;
  }
}

/** Row of `CommonParams` with the item that the player gets as a gift in this window. */
const GIFT_ITEM = 30;
/** Value of `gainNum` after the player has claimed the gift. */
const CLAIMED = 1;
/** Attributes like `minAttack` aren't written on their own: the text of `maxAttack` contains both. */
const LOWER_END = /^min[A-Z]/;
const HIDDEN_ATTRIBUTES = ['minCutAttack', 'maxCutAttack'];

/** The book of suits: sets of equipment for each reincarnation level, and a gift for the player. */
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

  /** The bonuses for wearing pieces of a suit, fewest pieces first. */
  getTaoArrByLevel(reincarnation: number, career: number): SuitBonusRow[] {
    const rows = allBy(ConfigData.ins().EquipSuit, { reincarnation, career });
    return [...(rows as unknown as readonly SuitBonusRow[])].sort((a, b) => a.suitCpNum - b.suitCpNum);
  }

  /** Writes a bonus as text, with one attribute in each line. */
  getAttrStrByCpNum(row: SuitBonusRow): string {
    const lines: string[] = [];
    for (const { name2: name, sign, isPer2 } of Object.values(ConfigData.ins().PlayerBattleNum)) {
      const title = Lang.get(sign);
      if (!title || !row[name] || LOWER_END.test(name) || HIDDEN_ATTRIBUTES.includes(name)) continue;
      lines.push(`${title} ${valueText(row, name, Boolean(isPer2))}`);
    }
    return lines.join('\n');
  }

  /** Item id of the gift. */
  getAwardId(): number {
    return ConfigData.ins().CommonParams[GIFT_ITEM]?.Params?.[0] ?? 0;
  }
}

/** Writes the value of an attribute: as a range ("10-20"), in percent, or as a plain number. */
function valueText(row: SuitBonusRow, name: string, isPercent: boolean): string {
  const value = row[name];
  const lowerEnd = name.startsWith('max') ? row[name.replace(/^max/, 'min')] : undefined;
  if (lowerEnd !== undefined) return `${lowerEnd} - ${value}`;
  return isPercent ? `${(value / 100).toFixed(2)}%` : `${value}`;
}
