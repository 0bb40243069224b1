import type { SystemOpenBtnRow } from '../../../core/opening/openRules';
import { RoleModel } from '../../../model/role/RoleModel';

/** What an opening rule asks of a player who wants to join, in words and as levels. */
interface Requirement {
  text: string;
  level: number;
  turn: number;
}

const LEVEL = [1, 10, 11, 104];
const TURN = [15, 102];
const BOTH = 105;

/** Rules of other kinds can't be told: nobody meets them here. */
export function requirementOf({ openType, needValue }: SystemOpenBtnRow): Requirement | undefined {
  const [first = 0, second = 0] = needValue;
  if (LEVEL.includes(openType)) return { text: `${first}级以上`, level: first, turn: 0 };
  if (TURN.includes(openType)) return { text: `${first}转以上`, level: 0, turn: first };
  if (openType === BOTH) return { text: `${first}转${second}级以上`, level: second, turn: first };
  return undefined;
}

export function meets({ level, turn }: Requirement): boolean {
  const { info } = RoleModel.ins();
  return info.level >= level && info.zslevel >= turn;
}
