import { unixTime } from '../base/clock';
import { Kind } from '../base/things';
import type { Game } from '../world/Game';

const HOUR = 3600;

/** People of the realm whom nobody meets: known by name, each gone for some hours. */
export const absent = (
  [
    ['苏小楼', 46, 2, 2, '听雪楼', 2],
    ['燕十七', 52, 1, 1, '铁血堂', 96],
    ['卖药郎', 28, 3, 1, '', 200],
    ['黑风', 60, 1, 1, '', 5],
    ['沈青书', 61, 3, 1, '雾岭盟', 36],
    ['柳三变', 33, 2, 1, '听雪楼', 216],
    ['顾惜朝', 48, 1, 1, '铁血堂', 0.25],
  ] as const
).map(([name, level, job, sex, faction, hours], i) => ({
  ...{ id: 900_001 + i, name, level, job, sex, faction, lastSeen: unixTime() - hours * HOUR },
}));

/** Whether somebody bears a name already. Guilds and friends know people by it, also those whom the realm plays. */
export const isNameTaken = ({ roles, world }: Game, name: string): boolean =>
  roles.isTaken(name) ||
  absent.some((one) => one.name === name) ||
  [...world.things.values()].some((one) => one.kind === Kind.Player && !one.isTemporary && one.name === name);
