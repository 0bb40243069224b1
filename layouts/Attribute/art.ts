/*
 * Builds the lettering of the attribute screen when the module loads: three sets of digits, a word
 * for each attribute and three headings. Each call of `digits` returns a font and the pictures
 * that belong to it, which go out through separate exports.
 */
import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';
import { digits, word } from '../art/digits';

const GOLD = ['#fffbe0', '#ffd75a', '#d98a14'];
const GREEN = ['#f2ffe6', '#9be84f', '#3f8f1c'];
const VIOLET = ['#fff0ff', '#e39bff', '#8a3fc0'];
const ORANGE = ['#fff4de', '#ffb04a', '#c9501a'];

const power = digits('numPower', { size: 34, fill: GOLD, more: '+ ' });
const companion = digits('numCompanion', { size: 30, fill: VIOLET, more: '+ ' });
const cut = digits('numCut', { size: 30, fill: ORANGE, more: '+ ' });

/** Names of the attributes on the screen, by their field in the player's record. */
const NAMES: Record<string, string> = {
  hp: '生命',
  mana: '魔法',
  inter: '内功',
  maxAttack: '攻击',
  maxMagicAttack: '魔法攻击',
  maxTao: '道术攻击',
  maxDefence: '防御',
  maxMagicDefence: '魔法防御',
  attribute_Cut: '切割',
  attackAdd: '攻击加成',
  magicAttackAdd: '魔法加成',
  taoAttackAdd: '道术加成',
  luck: '幸运',
  crit: '暴击率',
  critHurt: '暴击伤害',
  attackSpeed: '攻速',
  monsterDamageAdd: '对怪增伤',
};

/** A dark band behind a number, clear at its left and right end. */
function beam(): Art {
  // The dark part is strongest between 30% and 70% of the width, from x = 90 to 210, and fades to
  // nothing at both ends.
  return art(300, 46, (pen, w, h) => {
    const light = pen.createLinearGradient(0, 0, w, 0);
    for (const [at, alpha] of [
      [0, 0],
      [0.3, 0.62],
      [0.7, 0.62],
      [1, 0],
    ]) {
      light.addColorStop(at, `rgba(20,12,6,${alpha})`);
    }
    pen.fillStyle = light;
    pen.fillRect(0, 0, w, h);
  });
}

/**
 * The keys repeat the names passed to `digits`; keep them the same.
 */
export const fonts = { numPower: power.font, numCompanion: companion.font, numCut: cut.font };

/**
 * Each attribute's field becomes part of its key, so `hp` gives `proTip_hp`. A new entry in
 * `NAMES` needs no change here.
 */
export const pictures: Record<string, Art> = {
  ...power.pictures,
  ...companion.pictures,
  ...cut.pictures,
  ...Object.fromEntries(Object.entries(NAMES).map(([key, name]) => [`proTip_${key}`, word(name, 18, GREEN)])),
  word_power: word('战力', 26, GOLD),
  word_companion: word('召唤伤害', 24, VIOLET),
  word_cut: word('切割伤害', 24, ORANGE),
  beam: beam(),
};
