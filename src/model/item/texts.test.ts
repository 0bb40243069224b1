/*
 * Checks the texts that describe a piece's attributes, its tip and its suits, using small made-up
 * tables. The helpers strip the markup, so most cases compare plain words and numbers, while the
 * suit cases also look at raw colours. The player's job and the worn pieces in container 0 are
 * shared state: each case starts with job 2 and nothing worn, and the suit cases then put on what
 * they need.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { makeItem, put, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { plainText } from '../../toolkit';
import { EquipAttrUtil } from '../../ui/tips/EquipAttrUtil';
import { BagModel } from './BagModel';
import { EquipTexts } from './EquipTexts';

const attribute = (name2: string, more = {}) => ({
  name2,
  sign: name2,
  AttributeShow: 1,
  colour: 'aabbcc',
  ...more,
});
/**
 * The position in this list becomes the attribute's id, counted from 1, and the fusion data below
 * refers to these ids. Add new attributes at the end, or ids such as 3 for `minMagicAttack` shift.
 */
const attributes = [
  attribute('minAttack'),
  attribute('maxAttack'),
  attribute('minMagicAttack'),
  attribute('maxMagicAttack'),
  attribute('minTao'),
  attribute('maxTao'),
  attribute('minDefence'),
  attribute('maxDefence'),
  attribute('hp'),
  attribute('crit', { isPer2: 1 }),
  attribute('attackAdd', { isPer2: 1 }),
  attribute('secret', { sign: '' }),
  attribute('slay', { special: 1 }),
  attribute('zhansha', { special: 1, isPer2: 1 }),
  attribute('paralysisReincarnation', { special: 1 }),
];
/**
 * The spaces around the first name check that names are trimmed. A name with `{0}` takes the value
 * into its own text. Attributes missing here are shown by their column name.
 */
const names: Record<string, string> = { hp: ' 生命 ', crit: '暴击', zhansha: '斩杀{0}%以下的敌人' };
const gear = {
  type: 1,
  subtype: 0,
  inventorytype: 1,
  allowableclass: 0,
  flags: 0,
  spquiredlevel: 0,
  advance: 0,
};
/**
 * Six different numbers, so that a text reveals which job's attack it has used.
 */
const attacks = { minAttack: 1, maxAttack: 2, minMagicAttack: 3, maxMagicAttack: 4, minTao: 5, maxTao: 6 };
const suitPiece = (inventorytype: number) => ({ ...gear, inventorytype, flags: 2, spquiredlevel: 1 });
// The suit row for career 2 must stay out of a warrior's text, and its 70 would give it away. The
// rows for two pairs and one pair stand in descending order, while the text is expected in
// ascending order.
serveTables({
  PlayerBattleNum: Object.fromEntries(attributes.map((row, i) => [i + 1, row])),
  Lang: {
    ...Object.fromEntries(attributes.map(({ name2 }) => [name2, { des: names[name2] ?? name2 }])),
    teJieEquipTips1: { des: '{0}阶 {1} {2}/{3}' },
  },
  ItemCfg: {
    1: { ...gear, ...attacks, hp: 10, secret: 1 },
    2: { ...gear, inventorytype: 13, hp: 10 },
    3: { ...gear, slay: 7, zhansha: 569.9, paralysisReincarnation: 2 },
    11: suitPiece(1),
    12: suitPiece(2),
    13: suitPiece(3),
    22: { ...gear, subtype: 7, inventorytype: 22, advance: 2, suitType: 5 },
    74: { ...gear, subtype: 13, inventorytype: 74, advance: 3 },
  },
  EquipSuit: {
    1: { career: 1, reincarnation: 1, suitCpNum: 2, hp: 90 },
    2: { career: 1, reincarnation: 1, suitCpNum: 1, hp: 50 },
    3: { career: 2, reincarnation: 1, suitCpNum: 1, hp: 70 },
  },
  EquipSuitInfo: { 1: { suitType: 5, suitAdvance: 2, crit: 567 } },
  GodEquipLevel: { 2: { equipment: 2, hp: 1000 }, 9: { equipment: 2, order: 3, star: 1, hp: 100 } },
});
const bag = BagModel.ins();
const texts = EquipTexts.ins();
const lines = (markup: string) => plainText(markup).split('\n').filter(Boolean);
const item = (configId: number, more = {}) => makeItem({ configId, ...more });
/**
 * Joins the first two parts of each row, the name and the value, and ignores the rest.
 */
const rows = (...given: Parameters<EquipAttrUtil['getEquipAttStr']>) =>
  EquipAttrUtil.ins()
    .getEquipAttStr(...given)
    .map((row) => row.slice(0, 2).map(plainText).join('').trim());

beforeEach(() => {
  // Job 2 selects the magic attack, 3 - 4. It is set before each case because a suit case switches
  // to job 1.
  GConst.MYJOB = 2;
  bag.saveContainerList(0, []);
});

describe('attributes of a row', () => {
  // By default only the attack of the player's job appears; `false` as the fourth argument lists
  // all three. A defence whose maximum is 0 is left out, and so is `secret`, which has an empty
  // sign. Percentages are stored in hundredths: 567 becomes 5.67%, and 569.9 is cut to 5.69%, not
  // rounded to 5.7%. In the last row, the final `true` drops `attackAdd`.
  it.each([
    [[attacks], ['maxMagicAttack：3 - 4']],
    [
      [attacks, '', '', false],
      ['maxAttack：1 - 2', 'maxMagicAttack：3 - 4', 'maxTao：5 - 6'],
    ],
    [[{ minDefence: 3, maxDefence: 0, hp: 5, secret: 9 }], ['生命：5']],
    [[{ crit: 567, attackAdd: 100 }], ['暴击：5.67%', 'attackAdd：1%']],
    [[{ crit: 569.9, attackAdd: 100 }, '', '', true, '', true], ['暴击：5.69%']],
  ] as [Parameters<typeof texts.getHasAttStr>, string[]][])('%j', (given, expected) => {
    expect(lines(texts.getHasAttStr(...given))).toEqual(expected);
  });

  it('are listed with names and values for windows', () => {
    const row = { ...attacks, crit: 250 };
    expect(texts.getHasAttrDatas(row).map(({ attrName, attrVal }) => attrName + attrVal)).toEqual([
      'maxMagicAttack3-4',
      '暴击2.5%',
    ]);
    // Rows are added column by column, 250 + 1 = 251, and an attribute that no row has comes out
    // as 0.
    expect(texts.getMoreItem([row, { crit: 1 }])).toMatchObject({ crit: 251, hp: 0, maxTao: 6 });
  });

  it('are written as one number if they are no range', () => {
    expect(texts.getDanAttStr(5, 0, ' 力 ')).toBe(
      "<font color='#958262'>力：</font><font color='#d6ccb4'>5</font><br/>",
    );
  });
});

describe('the tip of a piece', () => {
  it('shows the attack of the player’s job, and adds the fusion', () => {
    expect(rows(item(1))).toEqual(['maxMagicAttack：3 - 4', '生命：10']);
    // In each triple, the first number is the attribute's id and the last one the amount: 3 + 10 =
    // 13 for the minimum and 4 + 20 = 24 for the maximum.
    const mergeData = '{"attr":[[3,1,10],[4,1,20]],"entry":9}';
    expect(rows(item(1, { mergeData }))[0]).toBe('maxMagicAttack：13 - 24');
  });

  it('adds the level and the skill of god equipment', () => {
    const hp = (sLevel: number, equipSkillId = 0) => rows(item(2, { sLevel, equipSkillId }));
    // Level 41 picks the row with order 3 and star 1, which adds 100 to the piece's own 10. The
    // skill adds 1000 from the other row, so both bonuses stack to 1110.
    expect([hp(0), hp(41), hp(41, 1)]).toEqual([['生命：10'], ['生命：110'], ['生命：1110']]);
  });

  it('lists special effects separately, each with its own text', () => {
    // Special effects are missing from the normal list, so a window has to ask for them with the
    // fifth argument.
    expect(rows(item(3))).toEqual([]);
    expect(rows(item(3), false, '#fff', '#fff', true)).toEqual([
      'slay：7',
      '斩杀5.69%以下的敌人',
      '对2转及以下怪物必定麻痹',
    ]);
  });
});

describe('suits', () => {
  it('of a reincarnation level show which pairs are complete', () => {
    // Suits are chosen by career, so the job must match the rows with career 1.
    GConst.MYJOB = 1;
    for (const [slot, id] of [
      [1, 11],
      [2, 12],
      [3, 13],
    ])
      put(0, slot, id, id);
    const text = texts.getTaoZAttStr(item(11, { containerId: 0 }));
    const met = '#5CAC54';
    const unmet = '#8b8b8b';
    // The colour of a bracket tells whether the pair is complete, that of a name whether this
    // piece is worn. The helmet is worn but its partner isn't, so its name is lit inside a grey
    // bracket.
    expect(text).toContain(`<font color='${met}'>[</font><font color='${met}'>武器</font>`);
    expect(text).toContain(`<font color='${unmet}'>[</font><font color='${met}'>头盔</font>`);
    expect(
      lines(text)
        .slice(2)
        .map((line) => line.trim()),
    ).toEqual(['激活1个组合', '生命：50', '激活2个组合', '生命：90']);
    // One complete pair earns the 50. The 90 needs two pairs, so it is listed in grey.
    expect(text).toContain(`<font color='${unmet}'>90</font>`);
  });

  it('of accessories and pearls show which pieces are missing', () => {
    put(0, 22, 1, 22);
    expect(plainText(texts.getTaoAttStr1(item(22), true)).trim()).toBe(
      '套装效果\n[2阶斗笠]\u00a0\u00a0[2阶盾牌]',
    );
    // The same method returns rows without the second argument and a text with `true`. A piece
    // that belongs to no suit gives an empty list or an empty text accordingly.
    expect(texts.getTaoAttStr1(item(22)).map(([key, value]) => plainText(key + value))).toEqual([
      '暴击：5.67%',
    ]);
    expect([texts.getTaoAttStr1(item(1)), texts.getTaoAttStr1(item(1), true)]).toEqual([[], '']);
    put(0, 74, 2, 74);
    // The 3 is the piece's `advance`, and one of six pieces is worn. The colour code stays visible
    // because this text is compared without stripping.
    expect(texts.getTeJieTile(item(74))).toBe('3阶 #ff2222 1/6');
  });
});
