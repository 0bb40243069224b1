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
    /**
     * The attributes that a player of a job (`career`) gets when he wears enough complete pairs (`suitCpNum`) of a
     * reincarnation suit.
     */
    EquipSuit: Table<{ career: number; reincarnation: number; suitCpNum: number }>;
    /** The attributes that a suit adds, by the kind of suit and its grade. */
    EquipSuitInfo: Table<{ suitType: number; suitAdvance: number }>;
  }
}

/** Green, for conditions that the player meets. */
const MET = '#5CAC54';
/** Grey, for conditions that the player doesn't meet. */
const UNMET = '#8b8b8b';
/** Red, for a count that isn't complete. */
const INCOMPLETE = '#ff2222';
const LIGHT = '#ddccaa';
const SPACE = '&nbsp;';

/** The pairs of slots that count for a reincarnation suit, with the names of the pieces. */
const REINCARNATION_PAIRS = [
  { slots: [1, 2], names: ['武器', '衣服'] },
  { slots: [3, 4], names: ['头盔', '项链'] },
  { slots: [5, 6], names: ['手镯', '护手'] },
  { slots: [7, 8], names: ['戒指', '指环'] },
  { slots: [9, 10], names: ['腰带', '鞋子'] },
] as const;
/** The text begins a new line after the pairs with these indices. */
const LINE_ENDS = [2, 4];
/** Pieces with at least this value in `flags` belong to a reincarnation suit. */
const SUIT_FLAG = 2;

/** The pairs of slots whose accessories form a suit. */
const ACCESSORY_PAIRS = [
  [22, 23],
  [24, 25],
] as const;
/** Names of the accessories, by slot. */
const ACCESSORIES: Record<number, string> = {
  22: '斗笠',
  23: '盾牌',
  24: '灵镜',
  25: '玉佩',
  26: '斩杀',
  27: '神石',
};
/** The slots of the pearls around the special rings. Six pearls form a suit. */
const PEARL_SLOTS = [74, 75, 76, 77, 78, 79];
/** The row of `CommonParams` that holds the names of the pearls. */
const PEARL_NAMES_ROW = 64;
/** The `subtype` of accessories. */
const ACCESSORY = 7;
/** The `subtype` of pearls. */
const PEARL = 13;

const font = (color: string, text: string) => `<font color='${color}'>${text}</font>`;

/** Writes the attributes of equipment and of suits for tips and windows. */
export class EquipTexts extends BaseClass {
  /** Names of ordinary equipment, by slot. */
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

  /** Adds up each attribute over several table rows. */
  getMoreItem(rows: readonly object[]): Record<string, number> {
    return Object.fromEntries(
      Object.values(ConfigData.ins().PlayerBattleNum).map(({ name2 }) => [
        name2,
        rows.reduce((sum, row) => sum + columnOf(row, name2), 0),
      ]),
    );
  }

  // Lines of text about single attributes

  /** Writes the line of one attribute. `second` is the higher end of a range; 0 for other attributes. */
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

  /** A small arrow that points up for "better" or down for "worse". */
  getJianImg(up = true, padding = '-1px,1px,1px,1px'): string {
    const url = ResUrl.getUiImageUrl(up ? 'itemTip_up' : 'itemTip_down', 'main');
    const gap = SPACE.repeat(2);
    return up
      ? `${gap}<img src='${url}' style= 'height:11px; width:9px; padding:${padding};' />${gap}`
      : `${gap}<img src='${url}' style= "height:11px; width:9px;" />${SPACE}`;
  }

  /** Writes a line for each attribute of a table row, with `tail` after each line. */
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

  /** The names and values of a table row's attributes, as plain text. */
  getHasAttrDatas(row: object): { attrName: string; attrVal: string }[] {
    return attributesOf(row, { ownJob: true }).map((attribute) => ({
      attrName: attribute.name,
      attrVal: plainValue(attribute),
    }));
  }

  /** Writes an indented line for each attribute of a suit. */
  getTaoAttStr(row: object, nameColor = '#9A8465', valueColor = '#d6ccb4', ownAdds = false): string {
    return this.lines(row, nameColor, valueColor, { ownJob: true, ownAdds })
      .map((line) => SPACE.repeat(2) + line)
      .join('');
  }

  /**
   * Lists the attributes of a table row for a tip. Each entry has the coloured name, the coloured value and the plain
   * name.
   */
  getTejieTaoAttr(row: object, nameColor = '#DDCCAA', valueColor = '#DDCCAA', ownAdds = true): string[][] {
    return attributesOf(row, { ownJob: true, ownAdds }).map((attribute) => [
      keyMarkup(attribute.name, nameColor),
      valueMarkup(valueWithRange(attribute), valueColor),
      attribute.name,
    ]);
  }

  /**
   * Writes the attributes of an item for its tip. With `ownColors`, each attribute has the colour of the attribute
   * table, and the two given colours aren't used.
   */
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

  // Texts about reincarnation suits

  /** The reincarnation level of the suit piece that is worn in a slot; 0 if there is none. */
  getMinTrun(slot: number): number {
    const worn = BagModel.ins().wornRow(slot);
    return worn && worn.flags >= SUIT_FLAG ? worn.spquiredlevel : 0;
  }

  /** Writes which pairs of an item's reincarnation suit the player wears, and what complete pairs add. */
  getTaoZAttStr(item: SItem): string {
    const suitLevel = item.getLocalInfo?.spquiredlevel ?? 0;
    const active = item.containerId === BagModel.ID_EQUIP ? MET : UNMET;
    const pairs = REINCARNATION_PAIRS.map(({ slots, names }) => {
      const isWorn = slots.map((slot) => this.getMinTrun(slot) === suitLevel);
      return { names, isWorn, isComplete: isWorn.every(Boolean) };
    });
    const pairTexts = pairs.map(({ names, isWorn, isComplete }, i) => {
      const bracket = isComplete ? active : UNMET;
      const [first, second] = isWorn.map((worn) => (worn ? active : UNMET));
      const parts = [
        font(bracket, '['),
        font(first, names[0]),
        font(bracket, '·'),
        font(second, names[1]),
        font(bracket, ']'),
      ];
      return parts.join('') + (LINE_ENDS.includes(i) ? '<br>' : '');
    });
    const completePairs = pairs.filter(({ isComplete }) => isComplete).length;
    const effects = [...allBy(ConfigData.ins().EquipSuit, { career: GConst.MYJOB, reincarnation: suitLevel })]
      .sort((a, b) => a.suitCpNum - b.suitCpNum)
      .map((row) => {
        const color = row.suitCpNum <= completePairs ? active : UNMET;
        return `${font('#EEAA00', `激活${row.suitCpNum}个组合`)}<br>${this.getTaoAttStr(row, color, color)}`;
      });
    return [...pairTexts, ...effects].join('');
  }

  // Texts about suits of accessories and of pearls

  /** The name of the accessory in a slot; empty for other slots. */
  getSuitName(slot: number): string {
    return ACCESSORIES[slot] ?? '';
  }

  /** The name of the pearl in a slot; empty for other slots. */
  getSuitName1(slot: number): string {
    const names: readonly unknown[] = ConfigData.ins().CommonParams[PEARL_NAMES_ROW]?.Params2 ?? [];
    return `${names[slot - PEARL_SLOTS[0]] ?? ''}`;
  }

  /**
   * Describes the suit of an accessory: with `titleOnly`, as a text that names its two pieces, otherwise as a list of
   * the attributes that it adds. Empty for other items.
   */
  getTaoAttStr1(item: SItem, titleOnly: true): string;
  getTaoAttStr1(item: SItem, titleOnly?: false): string[][];
  getTaoAttStr1(item: SItem, titleOnly = false): string | string[][] {
    const row = item.getLocalInfo;
    const pair = ACCESSORY_PAIRS.find((slots) => slots.some((slot) => slot === row?.inventorytype));
    if (row?.type !== 1 || row.subtype !== ACCESSORY || !pair || row.advance <= 0) return titleOnly ? '' : [];
    if (!titleOnly) return this.suitRows(row.suitType, row.advance);
    const pieces = pair.map((slot) => {
      const wornGrade = wornGradeIn(slot);
      const isMet = wornGrade >= row.advance;
      const grade = isMet ? wornGrade : row.advance;
      return font(isMet ? MET : UNMET, `[${grade}阶${this.getSuitName(slot)}]`);
    });
    return `<br>${font('#FFCC00', '套装效果')}<br>${pieces.join(SPACE.repeat(2))}`;
  }

  /** The heading of a pearl's suit: its grade, and how many pearls of this grade or a higher one the player wears. */
  getTeJieTile(item: SItem): string {
    const grade = Math.max(item.getLocalInfo?.advance ?? 0, 1);
    const count = PEARL_SLOTS.filter((slot) => wornGradeIn(slot) >= grade).length;
    const total = PEARL_SLOTS.length;
    const color = count >= total ? MET : INCOMPLETE;
    return Lang.get('teJieEquipTips1', getHoloyAdv(grade), color, count, total);
  }

  /**
   * Describes the suit of a pearl: with `titleOnly`, as a text that names its six pieces, otherwise as a list of the
   * attributes that it adds. Empty for other items.
   */
  getTaoAttStr2(item: SItem, titleOnly: true): string;
  getTaoAttStr2(item: SItem, titleOnly?: false): string[][];
  getTaoAttStr2(item: SItem, titleOnly = false): string | string[][] {
    const row = item.getLocalInfo;
    if (row?.type !== 1 || row.subtype !== PEARL || row.advance <= 0) return titleOnly ? '' : [];
    if (!titleOnly) return this.suitRows(row.suitType, row.advance);
    return isHoloy(row.advance) ? this.holyPearls(row.advance) : this.normalPearls(row.advance);
  }

  /** Names the six pearls of a holy grade, two in a line. */
  private holyPearls(grade: number): string {
    const texts = PEARL_SLOTS.map((slot, i) => {
      const color = wornGradeIn(slot) >= grade ? MET : UNMET;
      const text = font(color, `[${getHoloyAdv(grade)}阶神圣${this.getSuitName1(slot)}]`);
      const isLineEnd = (i + 1) % 2 === 0;
      return text + (isLineEnd ? '<br/>' : SPACE.repeat(3));
    });
    return texts.join('');
  }

  /** Names the six pearls of a normal grade, three in a line. */
  private normalPearls(grade: number): string {
    const texts = PEARL_SLOTS.map((slot, i) => {
      const wornGrade = wornGradeIn(slot);
      const isMet = wornGrade >= grade;
      const text = font(isMet ? MET : UNMET, `[${isMet ? wornGrade : grade}阶${this.getSuitName1(slot)}]`);
      const isLineEnd = (i + 1) % 3 === 0;
      // A grade of two digits is wider, so the gap after it is smaller.
      const gap = SPACE.repeat(wornGrade >= 10 ? 1 : 3);
      return text + (isLineEnd ? '<br/>' : gap);
    });
    return texts.join('');
  }

  /** The texts of the attributes that a suit adds. `type` is the kind of suit. */
  private suitRows(type: number, grade: number): string[][] {
    const row = firstBy(ConfigData.ins().EquipSuitInfo, { suitType: type, suitAdvance: grade });
    return row ? this.getTejieTaoAttr(row, LIGHT, MET, false) : [];
  }

  private lines(row: object, nameColor: string, valueColor: string, jobs: JobChoice): string[] {
    return attributesOf(row, jobs).map(({ row: { isPer2 }, name, value, high }) =>
      this.getDanAttStr(value, high, name, nameColor, valueColor, isPer2 === 1),
    );
  }
}

/** The grade of the piece that is worn in a slot; 0 if there is none. */
const wornGradeIn = (slot: number): number => BagModel.ins().wornRow(slot)?.advance ?? 0;

const valueWithRange = ({ value, high, row }: Attribute) => valueText(value, high, row.isPer2 === 1);

/** Writes a value for a window. Unlike in tips, a range is written without spaces: "10-20". */
function plainValue({ value, high, row }: Attribute): string {
  if (high > 0) return `${value}-${high}`;
  return row.isPer2 === 1 ? percentOf(value) : `${value}`;
}

/** Writes the line that says: attacks always paralyse monsters up to the reincarnation level `value`. */
export const paralysisLine = (value: number, nameColor: string, valueColor: string) =>
  `${font(nameColor, '对')}${font(valueColor, `${value}`)}${font(nameColor, '转及以下怪物必定麻痹')}<br/>`;
