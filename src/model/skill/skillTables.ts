import type { Table } from '../../core/ConfigData';

/** `type` of companions' skills. */
export const OF_COMPANIONS = 4;

/** One level of a skill. Its levels have consecutive ids. */
export interface SkillsRow {
  id: number;
  name: string;
  /** Id of level 1; also the icon. */
  initSkill: number;
  originSkill: number;
  /** Highest level. */
  cMax: number;
  /** Tab of the skill lists, from 1; 4 for skills of companions, 0 for skills that no list shows. */
  type: number;
  /** 0 for a skill that works by itself. */
  subType: number;
  /** Tens: the job, 0 for all. Units: the merged job. */
  job: number;
  /** Order in the lists. */
  index: number;
  /** Position in the skill bar to which a new skill flies; 12 for the job's default. */
  keyIndex: number;
  /** Cooldown in milliseconds. */
  cd: number;
  /** Cells. */
  range: number;
  /** Not 0 for a skill that strikes an area. */
  effectRange: number;
  /** Whom it is for: a `SkillLockType`. */
  isLocked: number;
  useSkill: number;
  summomPramas: string;
  /** Stages as `LSkillEffect` reads them. */
  expression1?: readonly number[];
  expression2?: readonly number[];
  expression3?: readonly number[];
  expression4?: readonly number[];
  expressionReplace?: readonly number[];
  /** The normal form of an awakened skill. */
  yesorno: number;
  /** 1 for a skill that can't be put into a plan. */
  yesorno2: number;
  generalAttack: number;
  /** Kind that the tip names; 3 keeps it out of automatic fights. */
  skillTypeDes: number;
  /** Ranks in automatic fights, against many and against one. */
  priority: number;
  prioritySingle: number;
  /** Description, and the values for its placeholders by level. */
  dec: string;
  decParam: readonly (readonly (number | string)[])[];
  skillSigns: number;
  skillSignsDes: string;
  needLevel: number;
  spquiredLevel: number;
  isContinue: number;
  isContinue2: number;
  /** Pose of the cast: a `SkillActEnum`. */
  actType: number;
  /** Milliseconds until it strikes. */
  delayTime: number;
  /** 0 for a harmless skill. */
  hurtKind: number;
  /** Energy that a companion's skill takes. */
  spellWushuang?: number;
}

export interface SkillLevelRow {
  /** The skill's id at this level. */
  magID: number;
  /** Items that learning it takes. */
  skillBook: readonly (readonly [itemId: number, count: number])[];
  /** "0" for none. */
  skillLevelDes: string;
  buffId: number;
  /** Milliseconds that the cast holds its caster. */
  castInterval: number;
  /** Creatures that it can have called at a time. */
  callNum: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Skills: Table<SkillsRow>;
    /** By a hundred times the skill's id, plus 1. */
    SkillLevel: Table<SkillLevelRow>;
  }
}
