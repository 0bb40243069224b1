import type { SystemOpenBtnRow } from '../../../core/opening/openRules';
import { RoleModel } from '../../../model/role/RoleModel';

/** What a player needs to join an activity. */
interface Requirement {
  /** The requirement as a text for the player. */
  text: string;
  /** The level; 0 for none. */
  level: number;
  /** The reincarnation level; 0 for none. */
  turn: number;
}

/** `openType` of opening rules that need a level. */
const LEVEL = [1, 10, 11, 104];
/** `openType` of opening rules that need a reincarnation level. */
const TURN = [15, 102];
/** `openType` of opening rules that need a reincarnation level and a level. */
const TURN_AND_LEVEL = 105;

/** Reads the requirement of an opening rule. Returns `undefined` for a rule that doesn't need a level. */
export function requirementOf({ openType, needValue }: SystemOpenBtnRow): Requirement | undefined {
  const [first = 0, second = 0] = needValue;
  if (LEVEL.includes(openType)) return { text: `${first}级以上`, level: first, turn: 0 };
  if (TURN.includes(openType)) return { text: `${first}转以上`, level: 0, turn: first };
  if (openType === TURN_AND_LEVEL) return { text: `${first}转${second}级以上`, level: second, turn: first };
  return undefined;
}

/** Whether the player meets a requirement. */
export function meets({ level, turn }: Requirement): boolean {
  const { info } = RoleModel.ins();
  return info.level >= level && info.zslevel >= turn;
}
