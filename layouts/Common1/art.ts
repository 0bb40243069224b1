/*
 * Fills two tables while the module loads: pictures by name, and number fonts by name. Fixed
 * entries come first; the loops after them add families of pictures to the same table from small
 * lists of colours and letters. Names in a family are a prefix plus a key or a position counted
 * from one, so renaming a key or reordering a list changes which name leads to which picture. A
 * later entry replaces an earlier one of the same name without a warning, so the prefixes have to
 * stay distinct.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, tone } from '../../drawing/paint';
import type { FontDef } from '../../src/toolkit/format';
import * as cells from '../art/cells';
import * as controls from '../art/controls';
import { type DigitLook, digits, word } from '../art/digits';
import * as panels from '../art/panels';

/** Looks of the numbers that rise from a hit or a healing. The code that places them counts on each `advance`. */
const NUMBERS: Record<string, DigitLook> = {
  numHarm: { size: 27, advance: 21, fill: ['#fff3c4', '#ffb347', '#e2491c'] },
  numCure: { size: 28, advance: 22, fill: ['#ecffd4', '#6fe250', '#1f8c22'], edge: '#06260a' },
  numCrit: {
    size: 35,
    advance: 27,
    fill: ['#fff9c8', '#ffd23c', '#ff4a12'],
    edge: '#5a0d04',
    rim: '#fff4cf',
    more: '+-!',
  },
  numHeal: { size: 31, advance: 25, fill: ['#f0ffd8', '#7ee04a', '#2f8f14'], edge: '#0c2405' },
  numFlame: { size: 34, advance: 27, fill: ['#fff0b8', '#ff9a2e', '#c62a08'], edge: '#3a0800' },
  numFrost: { size: 37, advance: 30, fill: ['#f2fdff', '#7fdcff', '#2a7ad0'], edge: '#04203c' },
  numThunder: { size: 37, advance: 30, fill: ['#fdf4ff', '#d49bff', '#7a32d6'], edge: '#1e0540' },
  numBlaze: { size: 37, advance: 30, fill: ['#fff3cf', '#ff8a4a', '#d01f3a'], edge: '#3a0410' },
  numHoly: { size: 37, advance: 30, fill: ['#ffffff', '#ffefae', '#d9a52c'], edge: '#3d2800' },
  numSoul: { size: 31, advance: 25, fill: ['#f4fff0', '#6fe8c0', '#128a78'], edge: '#03261f' },
  numBeast: { size: 32, advance: 26, fill: ['#fff6d0', '#e8c04a', '#8a5a10'], edge: '#2d1a00' },
  numCut: { size: 20, advance: 15, fill: ['#ffffff', '#ff9fb4', '#d8204a'], edge: '#3a0010' },
  numSlay: {
    size: 44,
    advance: 37,
    fill: ['#ffe3d6', '#ff3c28', '#8a0008'],
    edge: '#240002',
    rim: '#ffdcae',
  },
  numGreat: {
    size: 44,
    advance: 37,
    fill: ['#ffffe8', '#ffe04a', '#ff7a12'],
    edge: '#5a1a00',
    rim: '#ffffff',
  },
  numMirage: { size: 26, advance: 20, fill: ['#e4f4ff', '#62b6ff', '#1c5fc0'], edge: '#041c3a' },
  numPierce: { size: 30, advance: 24, fill: ['#ffffff', '#c8d4e4', '#5a6c86'], edge: '#10161f' },
};

/** Words that appear beside these numbers: letters, size, colours from top to bottom, and colour of the edge. */
const LABELS: Record<string, [letters: string, size: number, fill: readonly string[], edge?: string]> = {
  miss: ['闪避', 24, ['#f4f8ff', '#a9c4e4', '#5c7ea8'], '#0d1a2a'],
  block: ['格挡', 24, ['#fff6d8', '#d8b070', '#8a5f2a']],
  immune: ['免疫', 24, ['#ffffff', '#ffe9a0', '#d9a52c'], '#3d2800'],
  crit: ['暴击', 38, ['#fff9c8', '#ffc03c', '#ff3a12'], '#5a0d04'],
  reflect: ['反伤', 20, ['#ffe8f0', '#ff7a9a', '#b01c48'], '#3a0010'],
  recover: ['恢复', 26, ['#f0ffd8', '#7ee04a', '#2f8f14'], '#0c2405'],
  drain: ['吸血', 28, ['#ffe0d8', '#ff6a4a', '#a8140a'], '#2a0503'],
  beast: ['神兽', 24, ['#fff6d0', '#e8c04a', '#8a5a10'], '#2d1a00'],
  cut: ['切割', 22, ['#ffffff', '#ff9fb4', '#d8204a'], '#3a0010'],
  slay: ['斩杀', 36, ['#ffe3d6', '#ff3c28', '#8a0008'], '#240002'],
  multiply: ['会心', 36, ['#ffffe8', '#ffe04a', '#ff7a12'], '#5a1a00'],
  assist: ['协战', 22, ['#e4f4ff', '#62b6ff', '#1c5fc0'], '#041c3a'],
  holy: ['圣击', 24, ['#ffffff', '#ffefae', '#d9a52c'], '#3d2800'],
  pierce: ['穿透', 24, ['#ffffff', '#c8d4e4', '#5a6c86'], '#10161f'],
  heal: ['治疗', 24, ['#f0ffd8', '#7ee04a', '#2f8f14'], '#0c2405'],
  soul: ['战魂', 26, ['#f4fff0', '#6fe8c0', '#128a78'], '#03261f'],
};

/** Elements of damage and of war souls: a letter on a coloured disc. */
const ELEMENTS: Record<string, [letter: string, colors: readonly string[]]> = {
  flame: ['炎', ['#ffc46a', '#e2491c', '#6a1004']],
  frost: ['冰', ['#c8f6ff', '#3a9ee0', '#0c3c78']],
  thunder: ['雷', ['#efd0ff', '#9a4ae0', '#3a0c78']],
  blaze: ['火', ['#ffd0b0', '#e8402e', '#6a0618']],
  light: ['光', ['#fffbe0', '#ecc04a', '#8a5a08']],
};

/**
 * This is the starting content only: the loops below write further names into the same object.
 * Several entries are one helper with other arguments, such as the 72-sized item frames that
 * differ in colour alone, so a change in that helper shows in all of them.
 */
const pictures: Record<string, Art> = {
  window: panels.windowBody(),
  weave: panels.weave(),
  title_plate: panels.titlePlate(),
  divider: panels.divider(),
  money_field: panels.inset(['#0b0908', '#17120e'], 12),
  title_bar: panels.titleBar(),
  flourish: panels.flourish(),
  inset: panels.inset(),
  inset_light: panels.inset(['#2a231c', '#201a15']),
  raised: panels.raised(),
  row_light: panels.raised(['#7d5830', '#573a1d', '#432b14']),
  band: panels.band('rgba(140,92,40,0.55)'),
  band_gold: panels.band('rgba(206,148,40,0.6)'),
  band_rime: panels.band('rgba(58,132,184,0.6)'),
  band_soul: panels.band('rgba(126,70,176,0.6)'),
  band_centred: panels.band('rgba(140,92,40,0.55)', true),
  band_gold_centred: panels.band('rgba(206,148,40,0.6)', true),
  line_003: panels.ruler(300),
  tip: panels.tipBody(tone.bronze),
  hint: panels.hint(),
  btn_red: controls.buttonFace('red'),
  btn_blue: controls.buttonFace('blue'),
  btn_stone: controls.buttonFace('stone'),
  btn_light: controls.buttonGlow(),
  tab_off: controls.tabFace(false),
  tab_on: controls.tabFace(true),
  tab_side_off: controls.tabFace(false, 110, 44, 'left'),
  tab_side_on: controls.tabFace(true, 110, 44, 'left'),
  tab_hanging_off: controls.hangingTab(false),
  tab_hanging_on: controls.hangingTab(true),
  close: controls.signButton(32, 'red', controls.signs.cross),
  plus: controls.signButton(26, 'stone', controls.signs.plus),
  minus: controls.signButton(26, 'stone', controls.signs.minus),
  arrow_left: controls.signButton(32, 'stone', controls.signs.left),
  arrow_right: controls.signButton(32, 'stone', controls.signs.right),
  arrow_up: controls.signButton(26, 'stone', controls.signs.up),
  arrow_down: controls.signButton(26, 'stone', controls.signs.down),
  help: controls.signButton(26, 'blue', controls.signs.question),
  check_off: controls.checkBox(false),
  check_on: controls.checkBox(true),
  red_dot: controls.redDot(),
  bar_back: controls.barBack(),
  bar_thin: controls.barBack(12),
  bar_thin_gold: controls.barBack(12, tone.gold),
  bar_red: controls.barFill('red'),
  bar_green: controls.barFill('green'),
  bar_blue: controls.barFill('blue'),
  bar_gold: controls.barFill('gold'),
  bar_red_thin: controls.barFill('red', 8),
  bar_green_thin: controls.barFill('green', 8),
  track: controls.scrollTrack(),
  grip: controls.scrollGrip(),
  cell: cells.cellFrame(64),
  cell_ring: cells.cellRing(64),
  cd_shade: art(66, 66, (pen, w) => {
    // The square measures 66, two more than the 64 of `cell`, so when centred it covers the cell
    // with one unit to spare on each side. The black is translucent, which keeps the content below
    // visible.
    pen.fillStyle = 'rgba(0,0,0,0.62)';
    pen.fillRect(0, 0, w, w);
  }),
  frame_item_002: cells.cellFrame(72),
  item_007: cells.cellFrame(72, '#c4b0ff'),
  item_bg_003: cells.cellFrame(72, '#8fa0b8'),
  item_rimebg: cells.cellFrame(72, '#58c8ff'),
  item_tejie: cells.cellFrame(72, '#ffb03c'),
  item_linzhu: cells.cellFrame(72, '#c66bff'),
  level_plate: cells.levelPlate(),
  img_xing1: cells.badge('', ['#f2b63c', '#7a4210'], 20),
  img_xing2: cells.badge('', ['#9adcff', '#1c4a8c'], 20),
  img_013: cells.lockIcon(28),
  icon_item_higher: cells.compareArrow(true),
  icon_item_lower: cells.compareArrow(false),
  icon_item_higher2: cells.compareArrow(true, 24),
  icon_item_lower2: cells.compareArrow(false, 24),
  icon_gold: cells.moneyIcon('gold'),
  icon_ingot: cells.moneyIcon('ingot'),
  icon_diamond: cells.moneyIcon('diamond'),
  icon_lock: cells.lockIcon(),
  icon_insured: cells.badge('保', ['#6fae4b', '#2a561b'], 15),
  icon_time: cells.badge('时', ['#5f96c4', '#1d4163'], 15),
  icon_got: cells.badge('✓', ['#7fb95a', '#2a561b'], 26),
  icon_holy: cells.badge('圣', ['#ffe08a', '#a86b10'], 16),
  icon_sell: cells.badge('售', ['#c9573a', '#6a1c0f'], 16),
  icon_double: cells.badge('倍', ['#e8a02c', '#8a3c0c'], 20),
  worn: word('已装备', 14, ['#d8ffbe', '#6cc63c']),
  best: word('荐', 15, ['#fff3c4', '#ff9a2e']),
  title_SystemMeg: word('系统提示', 20, ['#fff0c4', '#f0c674', '#b98a4a']),
  title_Recovery: word('回收', 20, ['#fff0c4', '#f0c674', '#b98a4a']),
  arrow_guide: art(48, 40, (pen, w, h) => {
    pen.beginPath();
    // Corners are fractions of the size, running from the tip over the top to the tail and back
    // underneath. On 48 by 40 the tip falls at (47.04, 20), and the shaft lies between y = 12 and
    // y = 28, so it is 16 high.
    for (const [x, y] of [
      [0.98, 0.5],
      [0.55, 0.04],
      [0.55, 0.3],
      [0.04, 0.3],
      [0.04, 0.7],
      [0.55, 0.7],
      [0.55, 0.96],
    ]) {
      // On an empty path the first `lineTo` merely sets the starting point, so no `moveTo` is
      // needed.
      pen.lineTo(x * w, y * h);
    }
    // A fill closes itself but a stroke does not: without this the edge would be missing between
    // the last corner and the tip.
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#fff6c8', '#ffc83c', '#e07b14']), '#4a1d00', 2);
  }),
};

/** Backgrounds for the kind of a skill, in this order: attack, spell, support, protection, rage. */
const SIGNS: [light: string, dark: string][] = [
  ['#d9644a', '#5a140a'],
  ['#5a9ad0', '#12304e'],
  ['#74b84e', '#1c4010'],
  ['#d8a844', '#5a3808'],
  ['#b070e0', '#3a1460'],
];
// Positions count from zero and names from one, so the third pair, support, becomes `sign_3`. A
// new kind belongs at the end of the list; put in the middle, it would shift the names of those
// after it.
for (const [index, colors] of SIGNS.entries()) pictures[`sign_${index + 1}`] = panels.tag(colors);

/**
 * The length of this list sets how many pictures both families in the loop below get, here
 * `lz_jipin_1` to `lz_jipin_6` and `fusion_1` to `fusion_6`.
 */
const COUNTS = ['一', '二', '三', '四', '五', '六'];
for (const [index, letter] of COUNTS.entries()) {
  // Number of superior attributes of a piece, then number of pieces that were fused into it.
  pictures[`lz_jipin_${index + 1}`] = cells.cornerTag(`极${index + 1}`, ['#ffb04a', '#c8341c', '#7a120a']);
  // This family shows the Chinese numeral, while the corner tag shows an ordinary digit: for index
  // 2 the badge reads 三 and the tag 极3.
  pictures[`fusion_${index + 1}`] = cells.badge(letter, ['#8affe0', '#1c8a78', '#0a3c34'], 17);
}

// The keys become strings and end up in the names, from `img_zyrh_1` to `img_zyrh_6`. Unlike the
// lists above, the number is written out, so a pair keeps its name wherever it stands.
for (const [name, [light, dark]] of Object.entries({
  1: ['#ff9a6b', '#a82a10'],
  2: ['#8fd0ff', '#1c5aa8'],
  3: ['#c8f08a', '#357a15'],
  4: ['#ffc08a', '#a83c6b'],
  5: ['#e0b0ff', '#5a1ca8'],
  6: ['#8affe0', '#157a62'],
})) {
  // The letter and the size are the same for all six, so the two colours alone tell these badges
  // apart.
  pictures[`img_zyrh_${name}`] = cells.badge('融', [light, dark], 20);
}

// `block` has no fourth value, so its `edge` is undefined. That counts as leaving the argument
// out, just as `worn` does above, and `word` then chooses the edge itself.
for (const [name, [letters, size, fill, edge]] of Object.entries(LABELS)) {
  // For example, `crit` becomes `state_crit`, with the letters 暴击 at size 38. The prefix also
  // keeps `state_beast` or `state_holy` away from other pictures made for the same theme.
  pictures[`state_${name}`] = word(letters, size, fill, edge);
}
// The name comes from the key and not from the position, so elements can be reordered freely, but
// renaming a key renames its picture.
for (const [name, [letter, colors]] of Object.entries(ELEMENTS)) {
  pictures[`element_${name}`] = cells.badge(letter, colors, 34);
}

/**
 * Starts empty and gets one font for each entry of `NUMBERS` in the loop below. A new look added
 * there needs no further registration.
 */
const fonts: Record<string, FontDef> = {};
for (const [name, look] of Object.entries(NUMBERS)) {
  // The same name goes to `digits` and serves as the key of the font, so the two cannot drift
  // apart. One call yields both the pictures and the font, which belong together: the size and
  // `advance` of a look apply to both halves.
  const made = digits(name, look);
  // Merges into the existing table instead of making a new one, so everything added before stays.
  // A digit picture whose name is already taken would replace the earlier picture.
  Object.assign(pictures, made.pictures);
  fonts[name] = made.font;
}

/**
 * The export stands after the loops because they do their work as the module is evaluated; a
 * module that imports this one in the usual way finds both tables filled.
 */
export { fonts, pictures };
