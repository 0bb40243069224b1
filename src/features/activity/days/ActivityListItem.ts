import { GConst } from '../../../core/GConst';
import { type JsonObject, numberOf } from '../../../core/parseJson';
import { serverDate } from '../../../core/serverDate';

/** The states of an activity in the server's list: it can be joined, begins soon, begins later today, or is over. */
export const ActivityState = { open: 0, soon: 1, later: 3, over: 4 } as const;

/** The server's description of one of today's activities. */
export interface ActivityListItem {
  name: string;
  /** The hours of the activity, such as 20:00-21:00. */
  time: string;
  starth: number;
  startm: number;
  endh: number;
  endm: number;
  needlevel: number;
  awards: string;
  /** One of `ActivityState`. It depends on the server's clock, so it is worked out each time. */
  readonly state: number;
}

/** An entry of the server's list of today's activities. */
export interface ActivityRow {
  id: number;
  /** 1 to 4. The window shows activities of type 3 and 4 only on some weekdays. */
  type: number;
  /** The activity's route, which says how players join it. See `joinRoutes`. */
  route: number;
  item: ActivityListItem;
}

const TYPES = [1, 2, 3, 4];
/** An activity begins soon if it begins in at most this many minutes. */
const SOON_MINUTES = 5;
/** The server's text for an activity that can be joined. */
const CAN_JOIN = '参与活动';
const WEDNESDAY = 3;
/** Activities that don't take place on Wednesdays, nor on the third day of a server. */
const PAUSED_ON_WEDNESDAY = [107, 110];

/** Reads an entry of the server's list. Returns `undefined` for an activity that isn't held on this day of the server. */
export function readActivity(fields: JsonObject): ActivityRow | undefined {
  const id = numberOf(fields.id);
  const type = numberOf(fields.type);
  const isActivity = id !== 0 && TYPES.includes(type);
  if (!isActivity || !isHeldToday(numberOf(fields.openday), numberOf(fields.endday))) return undefined;
  const [name, time = '', level = '', awards = '', stateText = ''] = `${fields.info ?? ''}`.split('#');
  const [start, end] = time.split('-').map(parseClock);
  const hours = { starth: start[0] ?? 0, startm: start[1] ?? 0, endh: end?.[0] ?? 0, endm: end?.[1] ?? 0 };
  return {
    id,
    type,
    route: numberOf(fields.avater),
    item: {
      name,
      time,
      awards,
      ...hours,
      needlevel: Number.parseInt(level, 10) || 0,
      get state() {
        return stateOf(id, stateText, hours);
      },
    },
  };
}

/** Whether today is in a range of server days. `lastDay` doesn't belong to it; 0 means that it has no end. */
function isHeldToday(firstDay: number, lastDay: number): boolean {
  if (firstDay === 0 && lastDay === 0) return true;
  const today = GConst.MY_LOGIN_INFO.getServerDay();
  return firstDay <= today && (today < lastDay || lastDay === 0);
}

/** Reads the hour and the minute of a text like 20:05. */
const parseClock = (text = ''): number[] => text.split(':').map((part) => Number.parseInt(part, 10) || 0);

type Hours = Pick<ActivityListItem, 'starth' | 'startm' | 'endh' | 'endm'>;

function stateOf(id: number, stateText: string, { starth, startm, endh, endm }: Hours): number {
  const { hours, minutes, weekday } = serverDate();
  const isPauseDay = GConst.MY_LOGIN_INFO.openToday === 3 || weekday === WEDNESDAY;
  if (isPauseDay && PAUSED_ON_WEDNESDAY.includes(id)) return ActivityState.later;
  if (canJoin(stateText)) return ActivityState.open;
  const now = hours * 60 + minutes;
  if (now >= endh * 60 + endm) return ActivityState.over;
  // Shortly after the start, the server may not have opened the activity yet.
  const minutesToStart = starth * 60 + startm - now;
  return Math.abs(minutesToStart) <= SOON_MINUTES ? ActivityState.soon : ActivityState.later;
}

/** Whether players can join, as the server's text says: `CAN_JOIN`, or a text like "2|3" whose first number isn't 0. */
function canJoin(stateText: string): boolean {
  const [count, ...others] = stateText.split('|');
  return stateText === CAN_JOIN || (others.length > 0 && Number.parseInt(count, 10) > 0);
}
