import { SKILL_PAGE } from './itemIds';
import { pairOf, pairSkills } from './pairSkills';
import { FOREST, TOWN } from './scenes';
import { table, tableOfRecords, tableWithDefaults } from './table';

/** The number of levels that each skill has. */
const LEVELS = 3;

/** The columns of the table of skills, with the values of a skill that doesn't name them. */
const DEFAULTS = {
  id: 0,
  name: '',
  initSkill: 0,
  originSkill: 0,
  /** The highest level. */
  cMax: LEVELS,
  /** The page of the list of skills; 4 for skills of companions, 0 for skills that aren't listed. */
  type: 1,
  /** 0 for a passive skill. */
  subType: 1,
  /** 10 × the number of the job, plus the number of the second job if the skill needs one; 0 for all jobs. */
  job: 0,
  /** The position in the list. */
  index: 0,
  /** The slot of the skill bar that a new skill gets, from 1. */
  keyIndex: 0,
  /** The cooldown in milliseconds. */
  cd: 0,
  /** The range in cells. */
  range: 1,
  /** The radius of the area that is hit, in cells; 0 for a single target. */
  effectRange: 0,
  /** The targets that the skill can have: 0 for enemies, 1 for friends, 2 for the caster. */
  isLocked: 0,
  useSkill: 0,
  /** The summoned creature, as JSON. */
  summomPramas: '',
  expression1: [],
  expression2: [],
  expression3: [],
  expression4: [],
  expressionReplace: [],
  yesorno: 0,
  yesorno2: 0,
  /** 1 for the plain attack of a job. */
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
  /** 1 if the caster moves his hands as for a spell. */
  actType: 0,
  delayTime: 0,
  /** 0 for a skill that does no damage. */
  hurtKind: 1,
};

/** A skill: columns of the table, and what the server does when the skill is cast. */
export type Skill = Partial<typeof DEFAULTS> & {
  id: number;
  name: string;
  job: number;
  dec: string;
  /** The buff that the target gets, or the caster if the skill does no damage. */
  buffId?: number;
  /** How long the buff lasts, in milliseconds. */
  buffMs?: number;
  /** `charge` and `shadow` bring the caster to the target, `pull` brings the target near, `hide` hides the caster. */
  moves?: 'charge' | 'shadow' | 'pull' | 'hide';
  /** The health that the skill restores. */
  heals?: number;
  /** The creature that the skill summons. */
  calls?: number;
  /** The attribute that a passive skill raises. */
  strengthens?: 'hpAdd' | 'defenceAdd' | 'magicDefenceAdd';
  /** The sprite sheet that flies to the target. */
  flies?: number;
  /** The id of the skill whose awakened form this is. */
  awakens?: number;
};

/**
 * The effect of one stage of a skill: the sprite sheet, the number of directions it is drawn in, the kind, the anchor,
 * the sound and the time.
 */
const stage = (resource: number, anchor = 0): never[] => [resource, 1, 0, anchor, 0, 0] as never[];

/** All skills. Each one has `LEVELS` levels, whose ids follow its own. */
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
    dec: '让怪物看不见你，持续时间提高{0}%',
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
  // Passive skills, for players with a reincarnation level.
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
  ...pairSkills,
  // Skills of companions, then the skill of the demon form.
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

/** The skill that has a level with this id. */
export const skillOf = (id: number): Skill | undefined =>
  skills.find((skill) => id >= skill.id && id < skill.id + LEVELS);

/** How much stronger an awakened form is, in percent. Its level doesn't count: a skill awakes at its highest one. */
const AWAKENED_GAIN = 70;
/** How much stronger a skill is at a level, in percent. Levels count from 0. */
const gainAt = (level: number, skill?: Pick<Skill, 'awakens'>): number =>
  skill?.awakens ? AWAKENED_GAIN : 10 + level * 15;

/** How much stronger the skill level with this id is, as a share: 0.1 for 10 %. */
export function skillGain(id: number): number {
  const skill = skillOf(id);
  return gainAt(id - (skill?.id ?? id), skill) / 100;
}

/** The awakened form of a skill level; `undefined` if the player must still raise the skill, or if it has none. */
export function awakenedFormOf(id: number): number | undefined {
  const form = skills.find(({ awakens }) => awakens === id - LEVELS + 1);
  return form && form.id + LEVELS - 1;
}

/** How much these skills, if they are passive, raise an attribute, in hundredths of a percent. */
export const passiveGain = (ids: readonly number[], column: string): number =>
  ids
    .filter((id) => skillOf(id)?.strengthens === column)
    .reduce((sum, id) => sum + skillGain(id) * 10_000, 0);

/** Kinds of skills. Their names are in row 74 of `CommonParams`. Automatic fights don't cast passive skills. */
const KINDS = { active: 1, group: 2, passive: 3, summon: 4 };
function kindOf({ subType, calls, effectRange }: Skill): number {
  if (subType === 0) return KINDS.passive;
  if (calls) return KINDS.summon;
  return effectRange ? KINDS.group : KINDS.active;
}

/** The range of a skill at a level, in cells. Only the range of a jump grows with the level. */
function rangeAt({ range = 1, moves }: Skill, level: number): number {
  return moves === 'shadow' ? Math.round(range * (1 + gainAt(level) / 100)) : range;
}

const rows = skills.flatMap((skill) =>
  Array.from({ length: LEVELS }, (_, n) => ({
    ...skill,
    id: skill.id + n,
    initSkill: skill.id,
    originSkill: skill.awakens ?? skill.id,
    yesorno: skill.awakens ? skill.awakens + n : 0,
    skillTypeDes: kindOf(skill),
    // Automatic fights cast the skills first that players learn last.
    priority: skill.index ?? 0,
    prioritySingle: skill.index ?? 0,
    needLevel: (skill.needLevel ?? 1) + n * 10,
    // After the plain attack and after other attacks, the player continues with the plain attack.
    isContinue: skill.generalAttack ?? 0,
    isContinue2: skill.generalAttack || skill.hurtKind === 0 ? 0 : 1,
    range: rangeAt(skill, n),
    decParam: [Array.from({ length: LEVELS }, (_x, level) => gainAt(level, skill))],
    expression1: skill.actType ? stage(2, 1) : [],
    expression2: skill.flies ? stage(skill.flies) : [],
    expression3: stage(skill.id),
  })),
);

/** The price for learning a skill level: as many skill pages as its number. The plain attack is free at level 1. */
export function booksOf(id: number): [item: number, count: number][] {
  const level = ((id - 1) % 10) + 1;
  const isPlainAttack = skills.find((skill) => skill.id === id - level + 1)?.generalAttack === 1;
  if (level === 1 && isPlainAttack) return [];
  return [[SKILL_PAGE, level]];
}

/** Recommended skills for each job and purpose, the most important one first. `heroes` are skills of companions. */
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
/** Adds a weight to each skill. The first skill has the highest. */
const weighted = (skills: readonly number[]) => skills.map((skill, i) => [skill, skills.length - i]);
/** Recommendations for players with two jobs. The skill for both jobs isn't among them, because it has its own slot. */
const bothJobs = SETS.flatMap(([job, name, skills, heroes]) =>
  [1, 2, 3]
    .filter((second) => second !== job)
    .map((second): (typeof SETS)[number] => [pairOf(job, second), name, skills, heroes]),
);

/** The text about what a skill level adds; "0" for passive skills and awakened forms. */
function levelTextOf(skill: Pick<Skill, 'id' | 'subType' | 'hurtKind' | 'awakens'>): string {
  const { id, subType = 1, hurtKind = 1, awakens } = skill;
  if (subType === 0 || awakens) return '0';
  const subject = hurtKind === 0 ? '效果' : '伤害';
  return `${subject}提高<font color='{0}'>${gainAt((id - 1) % 10)}%</font>`;
}

export const skillTables = {
  Skills: tableWithDefaults(DEFAULTS, rows),
  SkillLevel: tableWithDefaults(
    { key: 0, magID: 0, skillBook: [], skillLevelDes: '', buffId: 0, castInterval: 670, callNum: 0 },
    rows.map((row) => ({
      key: row.id * 100 + 1,
      magID: row.id,
      skillBook: booksOf(row.id),
      skillLevelDes: levelTextOf(row),
      buffId: row.buffId ?? 0,
      callNum: row.calls ? 1 : 0,
    })),
  ),
  // The skill of the demon form, by the buff that gives the form.
  CiYou: table('buffId skill', [[3011, 3501]]),
  assembly: table('id name mapid', [
    [1, '雾岭城', [TOWN]],
    [2, '迷雾林', [FOREST]],
  ]),
  recommend: tableOfRecords(
    [...SETS, ...bothJobs].map(([job, name, skills, heroes], i) => ({
      id: i + 1,
      type: job,
      type2: SETS.findIndex((set) => set[1] === name) + 1,
      name,
      skillid: weighted(skills),
      heroskillid: weighted(heroes),
    })),
  ),
};
