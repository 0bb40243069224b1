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
    /** What the first and the last of the four can do, by the piece. */
    Fourelephants: Table<{
      item: number;
      ratio: number;
      attack: number;
      Hit: number;
      continued: number;
      Duration: number;
      time: number;
    }>;
  }
}

const { UI_GREEN, UI_RED } = ColorConst;
const NAMES_ROW = 53;
const FourSlot = { strike: 34, firmness: 35, calm: 36, recovery: 37 } as const;

const heading = (text: string) => `<br>${HtmlText.createColor(text, '#FFCC00')}<br>`;
const inPercent = (value: number) => cutDecimals(value / 100);

/** What the slots of the suit are called. */
export const suitNames = (): readonly unknown[] => ConfigData.ins().CommonParams[NAMES_ROW]?.Params2 ?? [];

/** Names the pieces with their grades, the worn ones in green when they are good enough. */
export function getYaoShuangTitlStr({ getLocalInfo: row }: SItem): string[] {
  const { grades } = YaoShuangEquipModel.ins().suit;
  const asked = row?.advance ?? 0;
  return suitNames().map((name, i) => {
    const isMet = grades[i] > 0 && grades[i] >= asked;
    const text = `[${isMet ? grades[i] : asked}阶${name}]`;
    return isMet ? HtmlText.createColor(text, UI_GREEN) : text;
  });
}

export function getRimeTile(grade: number): string {
  const count = YaoShuangEquipModel.ins().getTaoNumByTaoLv(grade);
  const color = count >= PIECES ? UI_GREEN : UI_RED;
  return Lang.get('rimeglowEquipTips1', grade, color, count, PIECES);
}

/** What the suit of a piece's grade can do, and whether it does. */
export function getTaoZAttStr({ getLocalInfo: piece }: SItem): string {
  const model = YaoShuangEquipModel.ins();
  const grade = piece?.advance ?? 0;
  const row = model.getTaoByLv(grade);
  const tier = model.getMinTaoLv();
  const key = tier > 0 && tier >= grade ? 'yaoshuang_2' : 'yaoshuang_1';
  return `${heading('套装效果')}${row ? Lang.get(key, row.level) : ''}<br>`;
}

/** What a piece of the four can do. */
export function getYaoShuang4AttStr(item: SItem): string {
  return heading('特殊效果') + fourText(item);
}

function fourText({ configId, getLocalInfo: piece }: SItem): string {
  const say = (key: string, ...values: number[]) => Lang.get(key, ...values);
  const slot = piece?.inventorytype;
  const row = firstBy(ConfigData.ins().Fourelephants, { item: configId });
  if (row) {
    if (slot === FourSlot.strike) return say('Four_elephants1', inPercent(row.ratio), row.attack);
    if (slot !== FourSlot.recovery) return '';
    return say('Four_elephants4', row.Hit, row.continued, cutDecimals(row.Duration / 1000), row.time);
  }
  if (slot === FourSlot.calm) return say('Four_elephants3', inPercent(piece?.antiCritHurt ?? 0));
  if (slot === FourSlot.firmness) return say('Four_elephants2', inPercent(piece?.antiParalysis ?? 0));
  return '';
}
