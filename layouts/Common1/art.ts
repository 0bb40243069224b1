import type { FontDef } from '../../src/toolkit/format';
import type { Art } from '../art';
import * as cells from '../art/cells';
import * as controls from '../art/controls';
import { type DigitLook, digits, word } from '../art/digits';
import { art, down, fillStroke, text, tone } from '../art/paint';
import * as panels from '../art/panels';

/** The number arts of damage, healing and levels. */
const NUMBERS: Record<string, DigitLook> = {
  numHarm: { size: 26, fill: ['#fff3c4', '#ffb347', '#e2491c'] },
  numHurt: { size: 24, fill: ['#ffd0c4', '#ff5a3c', '#a8140a'] },
  numCrit: { size: 34, fill: ['#fffbe0', '#ffd23c', '#ff5a1e'], edge: '#4a0b04', more: '+-!' },
  numHeal: { size: 26, fill: ['#f0ffd8', '#7ee04a', '#2f8f14'] },
  numMana: { size: 24, fill: ['#e4f4ff', '#62b6ff', '#1c5fc0'] },
  numFire: { size: 30, fill: ['#fff0b8', '#ff9a2e', '#c62a08'], edge: '#3a0800' },
  numIce: { size: 30, fill: ['#f2fdff', '#7fdcff', '#2a7ad0'], edge: '#04203c' },
  numThunder: { size: 30, fill: ['#fdf4ff', '#d49bff', '#7a32d6'], edge: '#1e0540' },
  numHoly: { size: 30, fill: ['#ffffff', '#ffefae', '#d9a52c'], edge: '#3d2800' },
  numCut: { size: 34, fill: ['#ffffff', '#ff8fa8', '#c4123c'], edge: '#3a0010' },
  numLevel: { size: 15, fill: ['#fff6cf', '#f2c552'], more: '+' },
};

const LABELS: Record<string, string> = {
  miss: '闪避',
  block: '格挡',
  crit: '暴击',
  reflect: '反伤',
  drain: '吸血',
  recover: '恢复',
  holy: '神圣',
  flame: '烈焰',
  frost: '寒冰',
  thunder: '雷霆',
  shadow: '暗影',
  soul: '斩魂',
  joint: '合击',
  cut: '切割',
  slay: '斩杀',
  multiply: '多倍',
  immune: '免疫',
  assist: '协战',
  pierce: '穿透',
  heal: '治疗',
};

const pictures: Record<string, Art> = {
  window: panels.windowBody(),
  title_bar: panels.titleBar(),
  flourish: panels.flourish(),
  inset: panels.inset(),
  inset_light: panels.inset(['#2a231c', '#201a15']),
  raised: panels.raised(),
  row_light: panels.raised(['#7d5830', '#573a1d', '#432b14']),
  band: panels.band('rgba(140,92,40,0.55)'),
  line_003: panels.ruler(300),
  tip: panels.tipBody(tone.bronze),
  btn_red: controls.buttonFace('red'),
  btn_blue: controls.buttonFace('blue'),
  btn_green: controls.buttonFace('green'),
  btn_stone: controls.buttonFace('stone'),
  btn_light: controls.buttonGlow(),
  tab_off: controls.tabFace(false),
  tab_on: controls.tabFace(true),
  tab_side_off: controls.tabFace(false, 110, 44, 'left'),
  tab_side_on: controls.tabFace(true, 110, 44, 'left'),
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
  bar_thin: controls.barBack(8),
  bar_red: controls.barFill('red'),
  bar_green: controls.barFill('green'),
  bar_blue: controls.barFill('blue'),
  bar_gold: controls.barFill('gold'),
  bar_red_thin: controls.barFill('red', 5),
  bar_green_thin: controls.barFill('green', 5),
  bar_blue_thin: controls.barFill('blue', 5),
  track: controls.scrollTrack(),
  grip: controls.scrollGrip(),
  cell: cells.cellFrame(64),
  cell_ring: cells.cellRing(64),
  cd_shade: art(66, 66, (pen, w) => {
    pen.fillStyle = 'rgba(0,0,0,0.62)';
    pen.fillRect(0, 0, w, w);
  }),
  frame_item_002: cells.cellFrame(72),
  item_rimebg: cells.qualityGlow('#58c8ff', 64),
  item_tejie: cells.qualityGlow('#ffb03c', 64),
  item_linzhu: cells.qualityGlow('#c66bff', 64),
  img_xing1: cells.starIcon(18),
  img_xing2: cells.moonIcon(18),
  img_013: cells.badge('饰', ['#c08a3c', '#6e4310'], 22),
  icon_item_higher: cells.compareArrow(true),
  icon_item_lower: cells.compareArrow(false),
  icon_item_higher2: cells.compareArrow(true, 24),
  icon_item_lower2: cells.compareArrow(false, 24),
  icon_gold: cells.moneyIcon('gold'),
  icon_ingot: cells.moneyIcon('ingot'),
  icon_diamond: cells.moneyIcon('diamond'),
  icon_lock: cells.lockIcon(),
  icon_insured: cells.badge('保', ['#6fae4b', '#2a561b'], 16),
  icon_time: cells.badge('时', ['#5f96c4', '#1d4163'], 16),
  icon_got: cells.badge('✓', ['#7fb95a', '#2a561b'], 26),
  icon_holy: cells.badge('圣', ['#ffe08a', '#a86b10'], 16),
  icon_sell: cells.badge('售', ['#c9573a', '#6a1c0f'], 16),
  worn: word('已装备', 14, ['#d8ffbe', '#6cc63c']),
  best: word('荐', 15, ['#fff3c4', '#ff9a2e']),
  title_SystemMeg: word('系统提示', 20, ['#fff0c4', '#f0c674', '#b98a4a']),
  title_Recovery: word('回收', 20, ['#fff0c4', '#f0c674', '#b98a4a']),
  arrow_guide: art(48, 40, (pen, w, h) => {
    pen.beginPath();
    for (const [x, y] of [
      [0.98, 0.5],
      [0.55, 0.04],
      [0.55, 0.3],
      [0.04, 0.3],
      [0.04, 0.7],
      [0.55, 0.7],
      [0.55, 0.96],
    ]) {
      pen.lineTo(x * w, y * h);
    }
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#fff6c8', '#ffc83c', '#e07b14']), '#4a1d00', 2);
  }),
};

for (let count = 1; count <= 5; count++) {
  pictures[`lz_jipin_${count}`] = art(20, 20, (pen, w) => {
    text(pen, `${count}`, w / 2, w / 2 + 1, 15, down(pen, 2, 16, ['#fff3c4', '#ff8a2e']), '#3a0800', 3);
  });
}

for (const [name, [light, dark]] of Object.entries({
  1: ['#ff9a6b', '#a82a10'],
  2: ['#8fd0ff', '#1c5aa8'],
  3: ['#c8f08a', '#357a15'],
  4: ['#ffc08a', '#a83c6b'],
  5: ['#e0b0ff', '#5a1ca8'],
  6: ['#8affe0', '#157a62'],
})) {
  pictures[`img_zyrh_${name}`] = cells.badge('融', [light, dark], 20);
}

for (const [name, letters] of Object.entries(LABELS)) {
  pictures[`state_${name}`] = word(letters, 22, ['#fff6d8', '#ffc75a', '#e0701e']);
}

const fonts: Record<string, FontDef> = {};
for (const [name, look] of Object.entries(NUMBERS)) {
  const made = digits(name, look);
  Object.assign(pictures, made.pictures);
  fonts[name] = made.font;
}

export { fonts, pictures };
