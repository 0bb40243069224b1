import { ColorConst } from '../../core/ColorConst';
import { ConfigData, type Table } from '../../core/ConfigData';
import { firstBy } from '../../core/lookups';
import { HtmlText } from '../../core/texts/HtmlText';
import { Lang } from '../../core/texts/Lang';
import { cutDecimals } from '../../core/texts/numbers';
import type { SItem } from '../item/SItem';
import { PIECES } from './Suit';
import { YaoShuangEquipModel } from './YaoShuangEquipModel';

declare module '../../core/ResUrl' {
  interface ItemCfgRow {
    antiCritHurt?: number;
    antiParalysis?: number;
  }
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /**
     * The special effects of two branded pieces that don't belong to the suit: `FourSlot.strike` and
     * `FourSlot.recovery`.
     */
    Fourelephants: Table<{
      /** Configuration id of the piece. */
      item: number;
      /** The chance of the effect, in hundredths of a percent. */
      ratio: number;
      attack: number;
      Hit: number;
      continued: number;
      /** Duration of the effect in milliseconds. */
      Duration: number;
      time: number;
    }>;
  }
}

const { UI_GREEN, UI_RED } = ColorConst;
/** The row of `CommonParams` with the names of the pieces in the branded suit. */
const NAMES_ROW = 53;
/** The slots of the four branded pieces that don't belong to the suit, by what they do. */
const FourSlot = { strike: 34, firmness: 35, calm: 36, recovery: 37 } as const;

const heading = (text: string) => `<br>${HtmlText.createColor(text, '#FFCC00')}<br>`;
const inPercent = (value: number) => cutDecimals(value / 100);

/** The names of the pieces in the branded suit, in the order of their slots. */
export const suitNames = (): readonly unknown[] => ConfigData.ins().CommonParams[NAMES_ROW]?.Params2 ?? [];

/**
 * Names the six pieces of the branded suit. A piece is green if the player wears it in the item's grade or a higher
 * one.
 */
export function getYaoShuangTitlStr({ getLocalInfo: row }: SItem): string[] {
  const { grades } = YaoShuangEquipModel.ins().suit;
  const neededGrade = row?.advance ?? 0;
  return suitNames().map((name, i) => {
    const isMet = grades[i] > 0 && grades[i] >= neededGrade;
    const text = `[${isMet ? grades[i] : neededGrade}阶${name}]`;
    return isMet ? HtmlText.createColor(text, UI_GREEN) : text;
  });
}

/** The heading of the branded suit: its grade, and how many pieces of at least this grade the player wears. */
export function getRimeTile(grade: number): string {
  const count = YaoShuangEquipModel.ins().getTaoNumByTaoLv(grade);
  const color = count >= PIECES ? UI_GREEN : UI_RED;
  return Lang.get('rimeglowEquipTips1', grade, color, count, PIECES);
}

/** Describes the effect of a branded piece's suit, and says whether the player has it. */
export function getTaoZAttStr({ getLocalInfo: piece }: SItem): string {
  const model = YaoShuangEquipModel.ins();
  const grade = piece?.advance ?? 0;
  const row = model.getTaoByLv(grade);
  const tier = model.getMinTaoLv();
  const key = tier > 0 && tier >= grade ? 'yaoshuang_2' : 'yaoshuang_1';
  return `${heading('套装效果')}${row ? Lang.get(key, row.level) : ''}<br>`;
}

/** Describes the effect of a branded piece that doesn't belong to the suit. */
export function getYaoShuang4AttStr(item: SItem): string {
  return heading('特殊效果') + effectText(item);
}

function effectText({ configId, getLocalInfo: piece }: SItem): string {
  const write = (key: string, ...values: number[]) => Lang.get(key, ...values);
  const slot = piece?.inventorytype;
  const row = firstBy(ConfigData.ins().Fourelephants, { item: configId });
  if (row) {
    if (slot === FourSlot.strike) return write('Four_elephants1', inPercent(row.ratio), row.attack);
    if (slot !== FourSlot.recovery) return '';
    return write('Four_elephants4', row.Hit, row.continued, cutDecimals(row.Duration / 1000), row.time);
  }
  if (slot === FourSlot.calm) return write('Four_elephants3', inPercent(piece?.antiCritHurt ?? 0));
  if (slot === FourSlot.firmness) return write('Four_elephants2', inPercent(piece?.antiParalysis ?? 0));
  return '';
}
