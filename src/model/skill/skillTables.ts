import type { Table } from '../../core/ConfigData';

/** `type` of companions' skills. */
export const OF_COMPANIONS = 4;

/** A level of a skill. The levels of one skill have consecutive ids. */
export interface SkillsRow {
  id: number;
  name: string;
  /** Id of the skill's first level, and of its icon. */
  initSkill: number;
  /** Id of the skill's group, which all its levels share. */
  originSkill: number;
  /** The highest level. */
  cMax: number;
  /** Tab of the skill lists, from 1. 4 is for companions' skills, 0 for skills that no list contains. */
  type: number;
  /** 0 for a passive skill. */
  subType: number;
  /** 10 × the job (0 for all jobs) + the merged job. */
  job: number;
  /** Place of the skill in lists: lower numbers come first. */
  index: number;
  /** Slot of the skill bar, from 1, to which the icon of a new skill flies. 12 marks the job's default skill. */
  keyIndex: number;
  /** Cooldown in milliseconds. */
  cd: number;
  /** Range in cells. */
  range: number;
  /** Not 0 for a skill that hits an area. */
  effectRange: number;
  /** Which targets the skill can have: a `SkillLockType`. */
  isLocked: number;
  /** Bits for the states in which the skill can be cast: 1 silenced, 2 paralysed. */
  useSkill: number;
  /** JSON text about the creature that the skill summons. */
  summomPramas: string;
  /** Effects of the skill's stages. `LSkillEffect` reads them. */
  expression1?: readonly number[];
  expression2?: readonly number[];
  expression3?: readonly number[];
  expression4?: readonly number[];
  expressionReplace?: readonly number[];
  /** Id of the normal form if this is an awakened skill; otherwise 0. */
  yesorno: number;
  /** 1 for a skill that can't be put into a skill plan. */
  yesorno2: number;
  /** 1 for the job's default attack. */
  generalAttack: number;
  /** Kind of the skill, which its tip names. Automatic fights don't use kind 3. */
  skillTypeDes: number;
  /** Priority in automatic fights against several targets. The highest comes first. */
  priority: number;
  /** Priority in automatic fights against a single target. */
  prioritySingle: number;
  /** Description with placeholders. */
  dec: string;
  /** For each placeholder its values by level. */
  decParam: readonly (readonly (number | string)[])[];
  skillSigns: number;
  skillSignsDes: string;
  /** Level that the player needs to learn the skill. Some tables leave out a 0, here and in the next column. */
  needLevel?: number;
  /** Reincarnation level that the player needs to learn the skill. */
  spquiredLevel?: number;
  isContinue: number;
  isContinue2: number;
  /** How the caster moves: a `SkillActEnum`. */
  actType: number;
  /** Milliseconds from the cast to the hit. */
  delayTime: number;
  /** 0 for a skill that does no damage. Some tables leave this out: ask `isHarmless`. */
  hurtKind?: number;
  /** Energy that a companion's skill costs. */
  spellWushuang?: number;
}

/** Further values of a skill's level. */
export interface SkillLevelRow {
  /** Id of the skill's level. */
  magID: number;
  /** Books that the player needs to learn this level. */
  skillBook: readonly (readonly [itemId: number, count: number])[];
  /** Description of the level; "0" for none. */
  skillLevelDes: string;
  /** Id of the buff that the skill gives. */
  buffId: number;
  /** Milliseconds during which the caster can't do anything else. */
  castInterval: number;
  /** How many creatures the skill can summon at a time. */
  callNum: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Skills: Table<SkillsRow>;
    /** The key is 100 × the skill's id + 1. */
    SkillLevel: Table<SkillLevelRow>;
  }
}
