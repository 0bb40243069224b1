import { tableOfRecords } from './table';

// Bits of `states`: what a player or monster with the buff can't do.
const NO_RUN = 1 << 1;
const SILENT = 1 << 3;
const DIZZY = 1 << 5;
const CHANGED = 1 << 7;
const PARALYSED = 1 << 12;

/** A buff: a change that stays on a player or monster for some time. */
export interface Buff {
  id: number;
  name: string;
  desc: string;
  /** The number of the icon. */
  display: number;
  /** The colour of the body: 1 green, 2 grey, 3 blue, 4 gold. */
  color?: number;
  /** The sprite sheet that is played on the player or monster. */
  effect?: number;
  /** The actions that the buff prevents, as a sum of the bits above. */
  states?: number;
  /** The change of health in each second; negative for damage. */
  life?: number;
  /** The reduction of all damage, in percent. */
  guards?: number;
}

// Ids of buffs that other files refer to.
export const PARALYSIS = 2;
export const HIDDEN = 8;
/** A player who has changed a special ring can't change it again until this buff ends. The buff names the slot. */
export const RING_WAIT = 579;

export const buffs: readonly Buff[] = [
  { id: 1, name: '中毒', desc: '每秒损失{0}点生命', display: 1, color: 1, effect: 102, life: -6 },
  { id: PARALYSIS, name: '麻痹', desc: '无法行动', display: 2, color: 2, effect: 103, states: PARALYSED },
  { id: 3, name: '冰缓', desc: '无法奔跑', display: 3, color: 3, states: NO_RUN },
  { id: 4, name: '金身', desc: '伤害减免{0}%', display: 4, color: 4, effect: 104, guards: 30 },
  { id: 5, name: '回春', desc: '每秒恢复{0}点生命', display: 5, effect: 101, life: 12 },
  { id: 6, name: '眩晕', desc: '头晕目眩', display: 6, effect: 103, states: DIZZY },
  { id: 7, name: '沉默', desc: '无法施放技能', display: 7, color: 2, states: SILENT },
  { id: HIDDEN, name: '隐身', desc: '怪物看不见你', display: 8 },
  { id: RING_WAIT, name: '戒灵沉寂', desc: '该部位的特戒片刻后方可更换', display: 0 },
  { id: 3011, name: '法相', desc: '法相附身', display: 8, color: 4, effect: 101, states: CHANGED },
  // The branded shields of bosses, one for each strength.
  ...[...'一二三四五六七八'].map((stage, i) => ({
    id: 4001 + i,
    name: '曜霜护盾',
    desc: `${stage}阶曜霜护盾`,
    display: 9,
  })),
];

export const buffTables = {
  Buff: tableOfRecords(
    buffs.map(({ id, name, desc, display, color = 0, effect = 0, life = 0, guards = 0 }) => ({
      id,
      name,
      desc,
      display,
      skillsPrama: (Math.abs(life) || guards) * 100,
      color,
      effect,
      entry: id,
      type: 1,
      duration: 10_000,
      exchangeType: 0,
      number: 0,
      skills: [],
      skillsInfluence: 0,
    })),
  ),
};
