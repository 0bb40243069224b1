import { FOREST, TOWN } from './scenes';
import { table, tableWithDefaults } from './table';

/** Levels of each skill. */
const LEVELS = 3;
const COMMON = {
  id: 0,
  name: '',
  initSkill: 0,
  originSkill: 0,
  cMax: LEVELS,
  type: 1,
  subType: 1,
  job: 0,
  index: 0,
  keyIndex: 0,
  cd: 0,
  range: 1,
  effectRange: 0,
  isLocked: 0,
  useSkill: 0,
  summomPramas: '',
  expression1: [],
  expression2: [],
  expression3: [],
  expression4: [],
  expressionReplace: [],
  yesorno: 0,
  yesorno2: 0,
  generalAttack: 0,
  skillTypeDes: 1,
  priority: 0,
  prioritySingle: 0,
  dec: '',
  decParam: [],
  skillSigns: 0,
  skillSignsDes: '0',
  needLevel: 1,
  spquiredLevel: 0,
  isContinue: 0,
  isContinue2: 0,
  actType: 0,
  delayTime: 0,
  hurtKind: 1,
};

/** Columns of the table, and what the server makes of a cast. */
export type Skill = Partial<typeof COMMON> & {
  id: number;
  name: string;
  job: number;
  dec: string;
  /** Buff that it puts on whom it strikes, or on the caster of a harmless one. */
  buffId?: number;
  buffMs?: number;
  /** Carries the caster to the target, pulls the target near, or hides the caster. */
  moves?: 'charge' | 'shadow' | 'pull' | 'hide';
  heals?: number;
  /** Creature that it calls. */
  calls?: number;
  /** Attribute that a passive skill raises. */
  strengthens?: 'hpAdd' | 'defenceAdd' | 'magicDefenceAdd';
  /** Sheet that flies to the target. */
  flies?: number;
};

/** A stage's effect: resource, drawn directions, kind, anchor, sound, time. */
const stage = (resource: number, anchor = 0): never[] => [resource, 1, 0, anchor, 0, 0] as never[];

export const skills: readonly Skill[] = [
  {
    id: 101,
    name: '破甲刺',
    job: 10,
    index: 1,
    keyIndex: 1,
    range: 2,
    dec: '剑锋直透两格，伤害提高{0}%',
    needLevel: 1,
    generalAttack: 1,
  },
  {
    id: 111,
    name: '冰轮斩',
    job: 10,
    index: 2,
    keyIndex: 2,
    cd: 3000,
    effectRange: 1,
    dec: '横扫四周的敌人，伤害提高{0}%',
    needLevel: 5,
  },
  {
    id: 121,
    name: '炎爆剑',
    job: 10,
    index: 3,
    keyIndex: 3,
    cd: 8000,
    dec: '蓄满烈焰的一剑，伤害提高{0}%',
    needLevel: 12,
  },
  {
    id: 201,
    name: '惊雷',
    job: 20,
    index: 1,
    keyIndex: 1,
    range: 8,
    actType: 1,
    dec: '召来落雷，伤害提高{0}%',
    generalAttack: 1,
  },
  {
    id: 211,
    name: '寒潮',
    job: 20,
    index: 2,
    keyIndex: 2,
    cd: 4000,
    range: 8,
    effectRange: 2,
    actType: 1,
    dec: '冰晶席卷一片，伤害提高{0}%',
    needLevel: 5,
    buffId: 3,
    flies: 402,
  },
  {
    id: 221,
    name: '燎原',
    job: 20,
    index: 3,
    keyIndex: 3,
    cd: 9000,
    range: 8,
    effectRange: 2,
    actType: 1,
    dec: '火焰蔓延，伤害提高{0}%',
    needLevel: 12,
  },
  {
    id: 301,
    name: '火灵符',
    job: 30,
    index: 1,
    keyIndex: 1,
    range: 8,
    actType: 1,
    dec: '掷出燃烧的灵符，伤害提高{0}%',
    generalAttack: 1,
    flies: 401,
  },
  {
    id: 311,
    name: '毒雾',
    job: 30,
    index: 2,
    keyIndex: 2,
    cd: 5000,
    range: 7,
    effectRange: 2,
    actType: 1,
    dec: '毒雾使敌人虚弱，伤害提高{0}%',
    needLevel: 5,
    buffId: 1,
  },
  {
    id: 321,
    name: '唤骨',
    job: 30,
    index: 3,
    keyIndex: 3,
    cd: 20000,
    range: 0,
    isLocked: 2,
    hurtKind: 0,
    actType: 1,
    dec: '召唤骷髅助战，能力提高{0}%',
    needLevel: 12,
    calls: 4019,
    summomPramas: '{"id":4019}',
  },
  {
    id: 331,
    name: '唤兽',
    job: 30,
    index: 4,
    keyIndex: 4,
    cd: 30000,
    range: 0,
    isLocked: 2,
    hurtKind: 0,
    actType: 1,
    dec: '召唤神兽助战，能力提高{0}%',
    needLevel: 25,
    calls: 4135,
    summomPramas: '{"id":4135}',
  },
  {
    id: 131,
    name: '野蛮冲撞',
    job: 10,
    index: 4,
    keyIndex: 4,
    cd: 6000,
    range: 5,
    dec: '冲向目标并将其撞退，伤害提高{0}%',
    needLevel: 15,
    moves: 'charge',
  },
  {
    id: 191,
    name: '隐身诀',
    job: 10,
    index: 5,
    keyIndex: 5,
    cd: 15_000,
    isLocked: 2,
    hurtKind: 0,
    dec: '隐去身形，持续时间提高{0}%',
    needLevel: 30,
    moves: 'hide',
    buffId: 8,
    buffMs: 6000,
  },
  {
    id: 161,
    name: '裂地击',
    job: 10,
    index: 6,
    keyIndex: 6,
    cd: 10_000,
    range: 2,
    effectRange: 2,
    dec: '震裂脚下的大地，伤害提高{0}%',
    needLevel: 20,
  },
  {
    id: 261,
    name: '焚天火雨',
    job: 20,
    index: 6,
    keyIndex: 6,
    cd: 10_000,
    range: 8,
    effectRange: 3,
    actType: 1,
    dec: '火雨自天而降，伤害提高{0}%',
    needLevel: 20,
  },
  {
    id: 231,
    name: '冰影护身',
    job: 20,
    index: 4,
    keyIndex: 4,
    cd: 12_000,
    isLocked: 2,
    hurtKind: 0,
    actType: 1,
    dec: '寒冰护体，持续时间提高{0}%',
    needLevel: 15,
    buffId: 4,
  },
  {
    id: 281,
    name: '风影步',
    job: 20,
    index: 5,
    keyIndex: 5,
    cd: 5000,
    range: 7,
    isLocked: 9,
    hurtKind: 0,
    dec: '化作清风掠至目标处，距离提高{0}%',
    needLevel: 30,
    moves: 'shadow',
  },
  {
    id: 351,
    name: '回春术',
    job: 30,
    index: 5,
    keyIndex: 5,
    cd: 6000,
    isLocked: 1,
    range: 7,
    hurtKind: 0,
    actType: 1,
    dec: '恢复生命，效果提高{0}%',
    needLevel: 8,
    heals: 120,
    buffId: 5,
  },
  {
    id: 371,
    name: '缚魔索',
    job: 30,
    index: 6,
    cd: 8000,
    range: 8,
    actType: 1,
    dec: '将目标拉到身前，伤害提高{0}%',
    needLevel: 35,
    moves: 'pull',
  },
  // Passive ones, for players who have turned.
  {
    id: 171,
    name: '铁骨',
    job: 10,
    index: 7,
    subType: 0,
    dec: '筋骨如铁，生命上限提高{0}%',
    needLevel: 40,
    spquiredLevel: 1,
    strengthens: 'hpAdd',
  },
  {
    id: 271,
    name: '灵台',
    job: 20,
    index: 7,
    subType: 0,
    dec: '灵台清明，魔防提高{0}%',
    needLevel: 40,
    spquiredLevel: 1,
    strengthens: 'magicDefenceAdd',
  },
  {
    id: 361,
    name: '道体',
    job: 30,
    index: 7,
    subType: 0,
    dec: '道体自成，物防提高{0}%',
    needLevel: 40,
    spquiredLevel: 1,
    strengthens: 'defenceAdd',
  },
  // Companions' own, and that of the demon form.
  {
    id: 3061,
    name: '我佛慈悲',
    type: 4,
    job: 0,
    cd: 10_000,
    isLocked: 2,
    range: 8,
    hurtKind: 0,
    actType: 1,
    skillSigns: 5,
    skillSignsDes: '治疗',
    dec: '恢复主人的生命，效果提高{0}%',
    heals: 300,
  },
  {
    id: 3081,
    name: '玄甲破阵',
    type: 4,
    job: 0,
    cd: 12_000,
    range: 8,
    effectRange: 2,
    actType: 1,
    skillSigns: 4,
    skillSignsDes: '破阵',
    dec: '破阵而入，伤害提高{0}%',
  },
  {
    id: 3101,
    name: '青鸾回风',
    type: 4,
    job: 0,
    cd: 11_000,
    range: 8,
    effectRange: 3,
    actType: 1,
    skillSigns: 3,
    skillSignsDes: '疾风',
    dec: '卷起回风，伤害提高{0}%',
  },
  {
    id: 3121,
    name: '一笑倾城',
    type: 4,
    job: 0,
    cd: 13_000,
    isLocked: 2,
    range: 8,
    hurtKind: 0,
    actType: 1,
    skillSigns: 5,
    skillSignsDes: '治疗',
    dec: '恢复主人的生命，效果提高{0}%',
    heals: 420,
  },
  {
    id: 3141,
    name: '磐石震地',
    type: 4,
    job: 0,
    cd: 12_000,
    range: 6,
    effectRange: 2,
    actType: 1,
    skillSigns: 4,
    skillSignsDes: '破阵',
    dec: '震裂大地，伤害提高{0}%',
  },
  {
    id: 3161,
    name: '霜华漫天',
    type: 4,
    job: 0,
    cd: 10_000,
    range: 8,
    effectRange: 2,
    actType: 1,
    skillSigns: 2,
    skillSignsDes: '冰法',
    dec: '霜华落处，伤害提高{0}%',
  },
  {
    id: 3501,
    name: '魔神之怒',
    type: 0,
    job: 0,
    cd: 3000,
    range: 6,
    effectRange: 3,
    actType: 1,
    dec: '魔神一怒，伤害提高{0}%',
  },
];

/** The skill that an id of some level belongs to. */
export const skillOf = (id: number): Skill | undefined =>
  skills.find((skill) => id >= skill.id && id < skill.id + LEVELS);

/** By how many percent a level of a skill does more; levels count from 0. */
const gainAt = (level: number): number => 10 + level * 15;
/** The share by which a skill does more at the level that its id stands for. */
export const skillGain = (id: number): number => gainAt(id - (skillOf(id)?.id ?? id)) / 100;

/** By how much passive skills raise an attribute, in hundredths of a percent. */
export const passiveGain = (ids: readonly number[], column: string): number =>
  ids
    .filter((id) => skillOf(id)?.strengthens === column)
    .reduce((sum, id) => sum + skillGain(id) * 10_000, 0);

/** Places in row 74 of `CommonParams`; automatic fights leave passive skills alone. */
const KINDS = { active: 1, group: 2, passive: 3, summon: 4 };
function kindOf({ subType, calls, effectRange }: Skill): number {
  if (subType === 0) return KINDS.passive;
  if (calls) return KINDS.summon;
  return effectRange ? KINDS.group : KINDS.active;
}

const rows = skills.flatMap((skill) =>
  Array.from({ length: LEVELS }, (_, n) => ({
    ...skill,
    id: skill.id + n,
    initSkill: skill.id,
    originSkill: skill.id,
    skillTypeDes: kindOf(skill),
    // Automatic fights begin with what was learned last.
    priority: skill.index ?? 0,
    prioritySingle: skill.index ?? 0,
    needLevel: (skill.needLevel ?? 1) + n * 10,
    // Whoever has begun to strike goes on with his plain attack.
    isContinue: skill.generalAttack ?? 0,
    isContinue2: skill.generalAttack || skill.hurtKind === 0 ? 0 : 1,
    range:
      skill.moves === 'shadow' ? Math.round((skill.range ?? 1) * (1 + gainAt(n) / 100)) : (skill.range ?? 1),
    decParam: [Array.from({ length: LEVELS }, (_x, level) => gainAt(level))],
    expression1: skill.actType ? stage(2, 1) : [],
    expression2: skill.flies ? stage(skill.flies) : [],
    expression3: stage(skill.id),
  })),
);

/** What skills are learned from: none for the first attack, and more with each level. */
const SKILL_BOOK = 12101;
export function booksOf(id: number): [item: number, count: number][] {
  const level = ((id - 1) % 10) + 1;
  const isFirst = skills.find((skill) => skill.id === id - level + 1)?.generalAttack === 1;
  if (level === 1) return isFirst ? [] : [[SKILL_BOOK, 1]];
  return [[SKILL_BOOK, level]];
}

/** What suits each job, the most important skill first; the plain attack needs no place. */
const SETS: readonly [job: number, name: string, skills: number[], heroes: number[]][] = [
  [1, '练级', [111, 121, 161, 131, 191], [3061, 3081]],
  [1, '讨伐领主', [121, 161, 191, 111, 131], [3081, 3061]],
  [1, '与人对战', [131, 191, 121, 161, 111], [3081, 3061]],
  [2, '练级', [221, 261, 211, 231, 281], [3061, 3081]],
  [2, '讨伐领主', [261, 211, 231, 221, 281], [3081, 3061]],
  [2, '与人对战', [281, 231, 211, 261, 221], [3081, 3061]],
  [3, '练级', [331, 321, 311, 351, 371], [3061, 3081]],
  [3, '讨伐领主', [311, 331, 351, 321, 371], [3081, 3061]],
  [3, '与人对战', [371, 311, 351, 331, 321], [3081, 3061]],
];
const weighted = (skills: readonly number[]) => skills.map((skill, i) => [skill, skills.length - i]);
/** With a second job its best two join the own best three; such rows have the numbers of both. */
const bothJobs = SETS.flatMap(([job, name, skills, heroes], i) =>
  SETS.filter(([other], j) => other !== job && j % 3 === i % 3).map(
    ([other, , others]): (typeof SETS)[number] => [
      job * 10 + other,
      name,
      [...skills.slice(0, 3), ...others.slice(0, 2)],
      heroes,
    ],
  ),
);
const recommended = [...SETS, ...bothJobs].map(([job, name, skills, heroes], i) => [
  ...[i + 1, job, SETS.findIndex((set) => set[1] === name) + 1, name],
  ...[weighted(skills), weighted(heroes)],
]);

export const skillTables = {
  Skills: tableWithDefaults(COMMON, rows),
  SkillLevel: tableWithDefaults(
    { key: 0, magID: 0, skillBook: [], skillLevelDes: '', buffId: 0, castInterval: 670, callNum: 0 },
    rows.map(({ id, buffId = 0, calls, subType = 1, hurtKind = 1 }) => ({
      key: id * 100 + 1,
      magID: id,
      skillBook: booksOf(id),
      skillLevelDes:
        subType === 0
          ? '0'
          : `${hurtKind === 0 ? '效果' : '伤害'}提高<font color='{0}'>${gainAt((id - 1) % 10)}%</font>`,
      buffId,
      callNum: calls ? 1 : 0,
    })),
  ),
  // What the demon form strikes with, by its buff.
  CiYou: table('buffId skill', [[3011, 3501]]),
  assembly: table('id name mapid', [
    [1, '雾岭城', [TOWN]],
    [2, '迷雾林', [FOREST]],
  ]),
  recommend: table('id type type2 name skillid heroskillid', recommended),
};
