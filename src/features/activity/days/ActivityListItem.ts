import { GConst } from '../../../core/GConst';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import { serverDate } from '../../../core/serverDate';

/** How it stands with an activity by what the server says. */
export const ActivityState = { open: 0, soon: 1, later: 3, over: 4 } as const;

/** What the server says of an activity of today. */
export interface ActivityListItem {
  name: string;
  /** Its hours as the server writes them. */
  time: string;
  starth: number;
  startm: number;
  endh: number;
  endm: number;
  needlevel: number;
  awards: string;
  /** An `ActivityState`. It depends on the server's clock, so it is worked out each time. */
  readonly state: number;
}

export interface ActivityRow {
  id: number;
  /** 3 and 4 are shown on some weekdays only. */
  type: number;
  /** How it is joined. */
  route: number;
  item: ActivityListItem;
}

const TYPES = [1, 2, 3, 4];
const SOON_MINUTES = 5;
const JOIN = '参与活动';
const WEDNESDAY = 3;
/** Held back on the third day of a server and on Wednesdays. */
const HELD_BACK = [107, 110];

/** Hour and minute out of `20:05`. */
const clockOf = (text = '') => text.split(':').map((part) => Number.parseInt(part, 10) || 0);

function stateOf(id: number, says: string, [starth = 0, startm = 0, endh = 0, endm = 0]: number[]): number {
  const { hours, minutes, weekday } = serverDate();
  if (HELD_BACK.includes(id) && (GConst.MY_LOGIN_INFO.openToday === 3 || weekday === WEDNESDAY))
    return ActivityState.later;
  const [places, ...rest] = says.split('|');
  if (says === JOIN || (rest.length > 0 && Number.parseInt(places, 10) > 0)) return ActivityState.open;
  const now = hours * 60 + minutes;
  if (now >= endh * 60 + endm) return ActivityState.over;
  const untilStart = starth * 60 + startm - now;
  // Somebody who comes while it is about to begin may be sent there already.
  return Math.abs(untilStart) <= SOON_MINUTES ? ActivityState.soon : ActivityState.later;
}

/** Reads one activity; nothing for one that this day of the server doesn't have, and for none at all. */
export function readActivity(fields: JsonObject): ActivityRow | undefined {
  const [id, type, first, last] = [fields.id, fields.type, fields.openday, fields.endday].map(numberOf);
  const day = GConst.MY_LOGIN_INFO.getServerDay();
  const isInDays = (first === 0 && last === 0) || (first <= day && (last > day || last === 0));
  if (!isInDays || id === 0 || !TYPES.includes(type)) return undefined;
  const [name, time = '', level = '', awards = '', says = ''] = `${fields.info ?? ''}`.split('#');
  const [start, end] = time.split('-').map(clockOf);
  const hours = [...start, ...(end ?? [])];
  const [starth = 0, startm = 0, endh = 0, endm = 0] = hours;
  return {
    ...{ id, type, route: numberOf(fields.avater) },
    item: {
      ...{ name, time, starth, startm, endh, endm, awards },
      needlevel: Number.parseInt(level, 10) || 0,
      get state() {
        return stateOf(id, says, hours);
      },
    },
  };
}
