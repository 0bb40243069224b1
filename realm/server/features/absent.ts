import { unixTime } from '../base/clock';
import { Kind } from '../base/things';
import type { Game } from '../world/Game';

const HOUR = 3600;

type AbsentRow = readonly [
  name: string,
  level: number,
  job: number,
  sex: number,
  /** Name of the guild; empty for none. */
  faction: string,
  /** Hours between the last logout and the start of the server. */
  hoursAway: number,
];

const ROWS: readonly AbsentRow[] = [
  ['苏小楼', 46, 2, 2, '听雪楼', 2],
  ['燕十七', 52, 1, 1, '铁血堂', 96],
  ['卖药郎', 28, 3, 1, '', 200],
  ['黑风', 60, 1, 1, '', 5],
  ['沈青书', 61, 3, 1, '雾岭盟', 36],
  ['柳三变', 33, 2, 1, '听雪楼', 216],
  ['顾惜朝', 48, 1, 1, '铁血堂', 0.25],
];

/** Computer players who are never online. They only appear in lists, as friends, enemies and members of guilds. */
export const absent = ROWS.map(([name, level, job, sex, faction, hoursAway], i) => ({
  id: 900_001 + i,
  name,
  level,
  job,
  sex,
  faction,
  lastSeen: unixTime() - hoursAway * HOUR,
}));

/** Whether a player or computer player has this name. Guilds and lists of friends know both by their names. */
export const isNameTaken = ({ roles, world }: Game, name: string): boolean =>
  roles.isTaken(name) ||
  absent.some((one) => one.name === name) ||
  [...world.things.values()].some((one) => one.kind === Kind.Player && !one.isTemporary && one.name === name);
