import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { serverDate } from '../../../core/serverDate';
import { twoDigits } from '../../../core/texts/times';
import { type ActivityHYRow, ExperAllMode } from '../../dungeon/experience/ExperAllMode';

// The daily tasks that give points for the boxes of `DayActivePanel`.

/** Ids of three tasks that are shown as one: the task with the first id stands for all of them. */
const GROUP = [11, 12, 13];
const [GROUP_HEAD] = GROUP;
/** `timeLimit` of tasks that the player can do only a few times a day. */
const LIMITED = 1;
/** `settlement` of tasks that give their points only after the last time. */
const PAID_AT_THE_END = 1;

/** The pages of a task's row. `waiting` is a task whose hours haven't begun yet. */
export const TaskView = { normal: 0, done: 1, waiting: 2, over: 3 } as const;

interface TaskState {
  /** One of `TaskView`. */
  view: number;
  /** How often the player has done the task, and how often he can do it, such as 1/3. */
  times: string;
  /** The points that the player has got, and those that he can get, such as 5/10. */
  points: string;
  /** When the task opens next, as a number hhmmss; 0 if it is open or doesn't open any more today. */
  opensAt: number;
}

/** Formats a time of day that is given as a number hhmmss. The seconds are shown only if they aren't 0. */
export function clockText(hhmmss: number): string {
  const seconds = hhmmss % 100;
  const text = `${Math.floor(hhmmss / 10_000)}:${twoDigits(Math.floor(hhmmss / 100) % 100)}`;
  return seconds ? `${text}:${twoDigits(seconds)}` : text;
}

/** The present time of day as a number hhmmss. */
function clockNow(): number {
  const { hours, minutes, seconds } = serverDate();
  return hours * 10_000 + minutes * 100 + seconds;
}

const isGroup = ({ id }: ActivityHYRow) => id === GROUP_HEAD;

/** The tasks that a row stands for: the whole group, or only itself. */
function tasksIn(row: ActivityHYRow): readonly ActivityHYRow[] {
  const ids = isGroup(row) ? GROUP : [row.id];
  return ids.flatMap((id) => ExperAllMode.ins().getActiveCfg(id) ?? []);
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

/** The points that a task gives each time. */
export function pointsOf(row: ActivityHYRow): number {
  return isGroup(row) ? sum(tasksIn(row).map(({ settlement }) => settlement)) : row.eachActivity;
}

/** Whether the last hours of a task are over for today. */
function isPast({ open }: ActivityHYRow): boolean {
  const lastEnd = open.at(-1)?.[1];
  return lastEnd !== undefined && clockNow() >= lastEnd;
}

/** The tasks that are shown today. Those whose hours are over come last. */
export function tasksOfToday(): readonly ActivityHYRow[] {
  const { weekday } = serverDate();
  const rankOf = (row: ActivityHYRow) => (isPast(row) ? 1000 : 0) + row.sort;
  return Object.values(ConfigData.ins().ActivityHY)
    .filter((row) => isListed(row, weekday))
    .sort((a, b) => rankOf(a) - rankOf(b));
}

function isListed({ id, open, openDay, openWeek }: ActivityHYRow, weekday: number): boolean {
  const isKnownToServer = ExperAllMode.ins().getDataByLiveId(id) !== undefined;
  const isHeldToday = openDay <= GConst.MY_LOGIN_INFO.openToday && openWeek.includes(weekday);
  const isShownByHead = open.length === 0 && id !== GROUP_HEAD && GROUP.includes(id);
  return isKnownToServer && isHeldToday && !isShownByHead;
}

/** The player's progress in a task, and its hours. */
export function stateOf(row: ActivityHYRow): TaskState {
  const tasks = tasksIn(row);
  const done = sum(tasks.map(timesDone));
  const total = sum(tasks.map(({ time }) => time));
  const isDone = row.timeLimit === LIMITED && done >= total;
  const { view, opensAt } = hoursOf(row, isDone);
  return { view, opensAt, times: timesText(row, done, total), points: pointsText(row, done === total) };
}

/** How often the player has done a task today. */
const timesDone = ({ id }: ActivityHYRow): number => ExperAllMode.ins().getDataByLiveId(id)?.num ?? 0;

/** The points that the player has got, and the most that he can get, such as 5/10. */
function pointsText(row: ActivityHYRow, isFinished: boolean): string {
  const earned = sum(tasksIn(row).map((task) => timesDone(task) * task.eachActivity));
  if (isGroup(row)) return `${earned}/${pointsOf(row)}`;
  const isUnpaid = row.settlement === PAID_AT_THE_END && !isFinished;
  return `${isUnpaid ? 0 : earned}/${row.eachActivity * row.time}`;
}

function timesText(row: ActivityHYRow, done: number, total: number): string {
  if (isGroup(row)) return `${done >= total ? 1 : 0}/1`;
  return row.timeLimit === LIMITED ? `${done}/${total}` : '不限';
}

/** Which page a task's row shows at this time of day, and when the task opens next. */
function hoursOf({ open, timeLimit }: ActivityHYRow, isDone: boolean): Pick<TaskState, 'view' | 'opensAt'> {
  const viewWithoutHours = isDone ? TaskView.done : TaskView.normal;
  if (open.length === 0 || timeLimit === 0) return { view: viewWithoutHours, opensAt: 0 };
  const now = clockNow();
  const next = open.find(([, end]) => now <= end);
  if (!next) return { view: isDone ? TaskView.done : TaskView.over, opensAt: 0 };
  const [start] = next;
  return now < start ? { view: TaskView.waiting, opensAt: start } : { view: TaskView.normal, opensAt: 0 };
}
