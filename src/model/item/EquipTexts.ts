import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { allBy, firstBy } from '../../core/lookups';
import { ResUrl } from '../../core/ResUrl';
import { Lang } from '../../core/texts/Lang';
import { getHoloyAdv, isHoloy } from '../equipment/ringGrades';
import {
  type Attribute,
  attributesOf,
  columnOf,
  type JobChoice,
  keyMarkup,
  percentOf,
  valueMarkup,
  valueText,
} from './attributes';
import { BagModel } from './BagModel';
import type { SItem } from './SItem';
import { tipAttributes } from './tipAttributes';

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** What pairs of pieces of one turn give a job. */
    EquipSuit: Table<{ career: number; reincarnation: number; suitCpNum: number }>;
    EquipSuitInfo: Table<{ suitType: number; suitAdvance: number }>;
  }
}

/** Colours that say something: met, not met, not enough. */
const [MET, UNMET, SHORT] = ['#5CAC54', '#8b8b8b', '#ff2222'];
const LIGHT = '#ddccaa';
const SPACE = '&nbsp;';

/** Pairs of slots that count for a suit of one turn, and what they are called there. */
const TURN_PAIRS = [
  { slots: [1, 2], names: ['武器', '衣服'] },
  { slots: [3, 4], names: ['头盔', '项链'] },
  { slots: [5, 6], names: ['手镯', '护手'] },
  { slots: [7, 8], names: ['戒指', '指环'] },
  { slots: [9, 10], names: ['腰带', '鞋子'] },
] as const;
/** A line ends after these pairs. */
const LINE_ENDS = [2, 4];
const ACCESSORY_PAIRS = [
  [22, 23],
  [24, 25],
] as const;
const ACCESSORIES: Record<number, string> = {
  22: '斗笠',
  23: '盾牌',
  24: '灵镜',
  25: '玉佩',
  26: '斩杀',
  27: '神石',
};
const SPECIAL_SLOTS = [74, 75, 76, 77, 78, 79];
const SPECIAL_NAMES_ROW = 64;
const [ACCESSORY, SPECIAL] = [7, 13];

const font = (color: string, text: string) => `<font color='${color}'>${text}</font>`;

/** Writes the attributes of equipment and of its suits as tips show them. */
export class EquipTexts extends BaseClass {
  /** Slots of ordinary equipment. */
  readonly equipNameAry = [
    '',
    '武器',
    '衣服',
    '头盔',
    '项链',
    '手镯',
    '护手',
    '戒指',
    '指环',
    '腰带',
    '靴子',
  ];

  // Attributes

  /** The rows' attributes summed up. */
  getMoreItem(rows: readonly object[]): Record<string, number> {
    return Object.fromEntries(
      Object.values(ConfigData.ins().PlayerBattleNum).map(({ name2 }) => [
        name2,
        rows.reduce((sum, row) => sum + columnOf(row, name2), 0),
      ]),
    );
  }

  // Lines

  getDanAttStr(
    value: number,
    second: number | undefined,
    name: string,
    nameColor = '#958262',
    valueColor = '#d6ccb4',
    isPercent = false,
    suffix = '',
    tail = '',
    arrow = false,
  ): string {
    const mark = arrow ? this.getJianImg(true, '-3px,1px,1px,1px') : '';
    const text = valueText(value, second ?? 0, isPercent);
    return `${keyMarkup(name, nameColor)}${valueMarkup(text, valueColor)}${suffix}${mark}<br/>${tail}`;
  }

  /** A small arrow that says better or worse. */
  getJianImg(up = true, padding = '-1px,1px,1px,1px'): string {
    const url = ResUrl.getUiImageUrl(up ? 'itemTip_up' : 'itemTip_down', 'main');
    const gap = SPACE.repeat(2);
    return up
      ? `${gap}<img src='${url}' style= 'height:11px; width:9px; padding:${padding};' />${gap}`
      : `${gap}<img src='${url}' style= "height:11px; width:9px;" />${SPACE}`;
  }

  getHasAttStr(
    row: object,
    nameColor = '#DDCCAA',
    valueColor = MET,
    ownJob = true,
    tail = '',
    ownAdds = false,
  ): string {
    return this.lines(row, nameColor, valueColor, { ownJob, ownAdds })
      .map((line) => line + tail)
      .join('');
  }

  getHasAttrDatas(row: object): { attrName: string; attrVal: string }[] {
    return attributesOf(row, { ownJob: true }).map(({ name, value, high, row: { isPer2 } }) => ({
      attrName: name,
      attrVal: high > 0 ? `${value}-${high}` : isPer2 === 1 ? percentOf(value) : `${value}`,
    }));
  }

  getTaoAttStr(row: object, nameColor = '#9A8465', valueColor = '#d6ccb4', ownAdds = false): string {
    return this.lines(row, nameColor, valueColor, { ownJob: true, ownAdds })
      .map((line) => SPACE.repeat(2) + line)
      .join('');
  }

  /** Name and value of each attribute, for rows of tips. */
  getTejieTaoAttr(row: object, nameColor = '#DDCCAA', valueColor = '#DDCCAA', ownAdds = true): string[][] {
    return attributesOf(row, { ownJob: true, ownAdds }).map((one) => [
      keyMarkup(one.name, nameColor),
      valueMarkup(textOf(one), valueColor),
      one.name,
    ]);
  }

  getEquipAttTipStr(
    item: SItem,
    ownColors = true,
    nameColor = '',
    valueColor = '',
    allowsOther = false,
  ): string {
    const valueShade = ownColors ? '#d6ccb4' : valueColor;
    return tipAttributes(item, allowsOther, () => true)
      .map(({ row: { colour, name2, isPer2 }, name, value, high }) => {
        const nameShade = ownColors ? `#${colour}` : nameColor;
        if (name2 === 'paralysisReincarnation') return paralysisLine(value, nameShade, valueShade);
        const isPercent = isPer2 === 1 && name2 !== 'cutCoefficient';
        return this.getDanAttStr(value, high, name, nameShade, valueShade, isPercent);
      })
      .join('');
  }

  // Suits of one turn

  /** The turn of the suit piece that is worn on a slot. */
  getMinTrun(slot: number): number {
    const worn = BagModel.ins().wornRow(slot);
    return worn && worn.flags >= 2 ? worn.spquiredlevel : 0;
  }

  getTaoZAttStr(item: SItem): string {
    const turn = item.getLocalInfo?.spquiredlevel ?? 0;
    const active = item.containerId === 0 ? MET : UNMET;
    let complete = 0;
    const pairs = TURN_PAIRS.map(({ slots, names }, i) => {
      const isMet = slots.map((slot) => this.getMinTrun(slot) === turn);
      const isComplete = isMet.every(Boolean);
      if (isComplete) complete++;
      const bracket = isComplete ? active : UNMET;
      const [first, second] = isMet.map((met) => (met ? active : UNMET));
      const parts = [
        font(bracket, '['),
        font(first, names[0]),
        font(bracket, '·'),
        font(second, names[1]),
        font(bracket, ']'),
      ];
      return parts.join('') + (LINE_ENDS.includes(i) ? '<br>' : '');
    });
    const effects = [...allBy(ConfigData.ins().EquipSuit, { career: GConst.MYJOB, reincarnation: turn })]
      .sort((a, b) => a.suitCpNum - b.suitCpNum)
      .map((row) => {
        const shade = row.suitCpNum <= complete ? active : UNMET;
        return `${font('#EEAA00', `激活${row.suitCpNum}个组合`)}<br>${this.getTaoAttStr(row, shade, shade)}`;
      });
    return [...pairs, ...effects].join('');
  }

  // Suits of accessories and of special pieces

  getSuitName(slot: number): string {
    return ACCESSORIES[slot] ?? '';
  }

  getSuitName1(slot: number): string {
    return `${this.specialNames[slot - SPECIAL_SLOTS[0]] ?? ''}`;
  }

  getTaoAttStr1(item: SItem, titleOnly: true): string;
  getTaoAttStr1(item: SItem, titleOnly?: false): string[][];
  getTaoAttStr1(item: SItem, titleOnly = false): string | string[][] {
    const row = item.getLocalInfo;
    const pair = ACCESSORY_PAIRS.find((slots) => slots.some((slot) => slot === row?.inventorytype));
    if (row?.type !== 1 || row.subtype !== ACCESSORY || !pair || row.advance <= 0) return titleOnly ? '' : [];
    if (!titleOnly) return this.suitRows(row.suitType, row.advance);
    const pieces = pair.map((slot) => {
      const worn = BagModel.ins().wornRow(slot)?.advance ?? 0;
      const isMet = worn >= row.advance;
      return font(isMet ? MET : UNMET, `[${isMet ? worn : row.advance}阶${this.getSuitName(slot)}]`);
    });
    return `<br>${font('#FFCC00', '套装效果')}<br>${pieces.join(SPACE.repeat(2))}`;
  }

  getTeJieTile(item: SItem): string {
    const advance = Math.max(item.getLocalInfo?.advance ?? 0, 1);
    const count = SPECIAL_SLOTS.filter(
      (slot) => (BagModel.ins().wornRow(slot)?.advance ?? 0) >= advance,
    ).length;
    const total = SPECIAL_SLOTS.length;
    const stage = getHoloyAdv(advance);
    return Lang.get('teJieEquipTips1', stage, count >= total ? MET : SHORT, count, total);
  }

  getTaoAttStr2(item: SItem, titleOnly: true): string;
  getTaoAttStr2(item: SItem, titleOnly?: false): string[][];
  getTaoAttStr2(item: SItem, titleOnly = false): string | string[][] {
    const row = item.getLocalInfo;
    if (row?.type !== 1 || row.subtype !== SPECIAL || row.advance <= 0) return titleOnly ? '' : [];
    if (!titleOnly) return this.suitRows(row.suitType, row.advance);
    const isHoly = isHoloy(row.advance);
    const pieces = SPECIAL_SLOTS.map((slot, i) => {
      const worn = BagModel.ins().wornRow(slot)?.advance ?? 0;
      const isMet = worn >= row.advance;
      const stage = isHoly ? getHoloyAdv(row.advance) : isMet ? worn : row.advance;
      const text = `[${stage}阶${isHoly ? '神圣' : ''}${this.getSuitName1(slot)}]`;
      const isLineEnd = (i + 1) % (isHoly ? 2 : 3) === 0;
      // Stages of two digits take the room of the gap.
      const gap = SPACE.repeat(!isHoly && worn >= 10 ? 1 : 3);
      return font(isMet ? MET : UNMET, text) + (isLineEnd ? '<br/>' : gap);
    });
    return pieces.join('');
  }

  private get specialNames(): readonly unknown[] {
    return ConfigData.ins().CommonParams[SPECIAL_NAMES_ROW]?.Params2 ?? [];
  }

  private suitRows(type: number, advance: number): string[][] {
    const row = firstBy(ConfigData.ins().EquipSuitInfo, { suitType: type, suitAdvance: advance });
    return row ? this.getTejieTaoAttr(row, LIGHT, MET, false) : [];
  }

  private lines(row: object, nameColor: string, valueColor: string, jobs: JobChoice): string[] {
    return attributesOf(row, jobs).map(({ row: { isPer2 }, name, value, high }) =>
      this.getDanAttStr(value, high, name, nameColor, valueColor, isPer2 === 1),
    );
  }
}

const textOf = ({ value, high, row }: Attribute) => valueText(value, high, row.isPer2 === 1);

export const paralysisLine = (value: number, nameColor: string, valueColor: string) =>
  `${font(nameColor, '对')}${font(valueColor, `${value}`)}${font(nameColor, '转及以下怪物必定麻痹')}<br/>`;
