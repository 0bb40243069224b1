/*
 * Feeds marker texts to `GameTextLink` and compares the results with exact markup, spaces
 * included. The tests share one item, a few names and the player's id, set before the first test.
 * The table of cases covers reading; a later test follows an item from the player's input through
 * the sent marker to the line that others read.
 */
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { plainText } from '../../toolkit';
import { ConfigData, type ConfigTables } from '../ConfigData';
import { GConst } from '../GConst';
import { GameTextLink, markerNames } from './GameTextLink';

const ItemCfg = { 7: { entry: 7, name1: '剑', displayId: 1, field4: '#ff9c33' } };
const SWORD = "<font color='#ff9c33'>剑</font>";
/** The name of an item that a player shows. */
const SHOWN = "<font color='#ff9c33'>[剑]</font>";
const place = (text: string) => `<font color='#84c1ff'>${text}</font>`;
/** The record of an item that a player shows. */
const record = (level: number, num: number, noLevel: number) =>
  `sthing,7,#ff9c33,${level},0,1,${num},${noLevel},0,0,无,无,2, , `;

beforeAll(() => {
  // Item 7 is the only row, so item 8 is an unknown one, whose marker must vanish from the text.
  vi.spyOn(ConfigData, 'ins').mockReturnValue({ ItemCfg } as unknown as ConfigTables);
  markerNames.scene = (id) => (id === 12 ? '雾岭城' : '');
  markerNames.skill = (id) => (id === 101 ? '刺杀' : '');
  // Makes player 5 the player himself, whose name is only coloured, while player 6 becomes a link.
  GConst.MYID = 5;
});
afterAll(() => vi.restoreAllMocks());

describe('replaces markers by rich text', () => {
  // For shown items, a number above 1 wins over the level: level 5 with number 3 gives x3, with
  // number 1 it gives +5. A `noLevel` of 1 counts as level 0, so no suffix remains. The link to an
  // inner tab ends in a comma because the pattern takes "3," as one group.
  test.each([
    ['the player’s own name', '##player5,Ann##到', `${place('Ann')}到`],
    [
      'the name of another player',
      '##player6,A"n<b>##',
      ` <a href='event:player,6,A″n&lt;b&gt;'>${place('A″n&lt;b&gt;')}</a> `,
    ],
    [
      'a window',
      '##operate,228,0,前往##',
      "<a href='event:operate,228,0'><font color='#00B600'>前往</font></a>",
    ],
    [
      'an inner tab',
      '##operate,12,1,3,去##',
      "<a href='event:operate,12,1,3,'><font color='#00B600'>去</font></a>",
    ],
    [
      'a window, with an item in the text of the link',
      '##operate,12,1,领取#&thing7#&##',
      `<a href='event:operate,12,1'><font color='#00B600'>领取&nbsp;<a href='event:thing,7'> ${SWORD}</a>&nbsp;</font></a>`,
    ],
    [
      'a place',
      '##position,12,89,110##',
      "<a href='event:position,task_track_link_scene,12,89,110'> <font color='#ffff00'>雾岭城 ( 89, 110 )</font></a> ",
    ],
    [
      'an item, in both forms of its marker',
      '##thing7##|#&thing7#&',
      `&nbsp;<a href='event:thing,7'> ${SWORD}</a>&nbsp;|&nbsp;<a href='event:thing,7'> ${SWORD}</a>&nbsp;`,
    ],
    ['an unknown item', 'a##thing8##b', 'ab'],
    [
      'a map, a fashion, a skill',
      '##map,12####fashion3####skillid101####skillid102##',
      `${place('雾岭城')}刺杀`,
    ],
    ['a line break', 'a\\nb', 'a\nb'],
    [
      'a forged item',
      `a#&#stovething,{"item_id":7,\n"strengthen_level":3,"fuse_str":"x"}#&#b`,
      `a<a href='thing,7,3,x'>${SWORD}</a>b`,
    ],
    ['a forged item with broken data', 'a#&#stovething,{"item_id"#&#b', 'ab'],
    [
      'several items that a player shows',
      `@ZEL[剑],${record(5, 3, 0)}LEZ@`,
      `<a href='event:${record(5, 3, 0)}'>${SHOWN}</a>&nbsp;<font color='#ff00ff'> x3</font> `,
    ],
    [
      'an item that a player shows with its level',
      `@ZEL[剑],${record(5, 1, 0)}'LEZ@`,
      `<a href='event:${record(5, 1, 0)}'>${SHOWN}</a>&nbsp;<font color='#ff00ff'> +5</font> `,
    ],
    [
      'an item that a player shows without its level',
      `@ZEL[剑],${record(5, 1, 1)}LEZ@`,
      `<a href='event:${record(5, 1, 1)}'>${SHOWN}</a>&nbsp;`,
    ],
  ])('%s', (_name, text, expected) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(GameTextLink.convertLuaStr(text)).toBe(expected);
  });

  test('a line with thousands of unfinished items is searched quickly', () => {
    const line = '@ZEL,'.repeat(1000) + `,${record(1, 1, 0)}`.repeat(1000);
    const start = performance.now();
    expect(GameTextLink.convertLuaStr(line)).toBe(line);
    expect(performance.now() - start).toBeLessThan(500);
  });

  test('replaces only the first item where links aren’t possible', () => {
    expect(GameTextLink.itemReplace('得##thing7####thing7##')).toBe(`得&nbsp;${SWORD}&nbsp;##thing7##`);
  });
});

test('an item that a player puts into his line appears in the line that others read', () => {
  const item = { configId: 7, sLevel: 4, keepTime: 0, bind: 1, dropMapId: 0, dropSourType: 2 };
  // Commas separate the fields of a record, so the one in `mergeData` becomes "_". The empty
  // `longData` becomes a space.
  const typed = GameTextLink.addSitemShow({ ...item, mergeData: '{"a":1,"b":"x"}', longData: '' });
  expect(plainText(typed)).toBe('[剑]');
  // The second link has no item record in its target, so it passes unchanged. The apostrophe
  // before LEZ@ is added in this step and dropped again when the marker is read.
  const sent = GameTextLink.convertSendStrToSitemShow(`看${typed}！<a href='event:other'>x</a>`);
  expect(sent).toBe(
    `看@ZEL[剑],sthing,7,#ff9c33,4,0,1,1,0,0,0,无,无,2,{"a":1_"b":"x"}, 'LEZ@！<a href='event:other'>x</a>`,
  );
  expect(plainText(GameTextLink.convertLuaStr(sent))).toContain('看[剑]\u00a0 +4');
});

// A gps marker counts only if it is the whole text, so a word before it gives false. "##1##" has
// the marks but no known word between them.
test.each([
  ['##player1,a##', true],
  ['得到##thing7##', true],
  ['##stovething,1,2,3,4,5##', true],
  [`x,${record(1, 1, 0)}`, true],
  ['@ZELgps,12,3,4,城LEZ@', true],
  ['来 @ZELgps,12,3,4,城LEZ@', false],
  ['##1##', false],
])('whether %s contains a marker: %s', (text, expected) => {
  expect(GameTextLink.isSysFormat(text)).toBe(expected);
});
