import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { serverDate } from '../../../core/serverDate';
import { twoDigits } from '../../../core/texts/times';
import { type ActivityHYRow, ExperAllMode } from '../../dungeon/experience/ExperAllMode';

/** These count as one: the first stands for all of them. */
const TOGETHER = [11, 12, 13];
const [FIRST] = TOGETHER;
const LIMITED = 1;

/** Pages of a task's row. */
export const TaskView = { normal: 0, done: 1, waiting: 2, over: 3 } as const;

interface TaskState {
  view: number;
  /** How often it was done, of how often it counts; the points that came of it, of all there are. */
  times: string;
  points: string;
  /** When it opens next, as a number hhmmss. */
  opensAt: number;
}

/** A number hhmmss as a clock shows it; seconds only where there are some. */
export function clockText(hhmmss: number): string {
  const seconds = hhmmss % 100;
  const text = `${Math.floor(hhmmss / 10_000)}:${twoDigits(Math.floor(hhmmss / 100) % 100)}`;
  return seconds ? `${text}:${twoDigits(seconds)}` : text;
}

function clockNow(): number {
  const { hours, minutes, seconds } = serverDate();
  return hours * 10_000 + minutes * 100 + seconds;
}

/** A task with those that count as one with it. */
function partsOf({ id }: ActivityHYRow): readonly ActivityHYRow[] {
  return (id === FIRST ? TOGETHER : [id]).flatMap((part) => ExperAllMode.ins().getActiveCfg(part) ?? []);
}

const isWhole = ({ id }: ActivityHYRow) => id === FIRST;
const sum = (values: readonly number[]) => values.reduce((all, value) => all + value, 0);

/** The points that a task gives each time. */
export const pointsOf = (row: ActivityHYRow): number =>
  isWhole(row) ? sum(partsOf(row).map(({ settlement }) => settlement)) : row.eachActivity;

/** The hours of a task have passed for today. */
function isPast({ open }: ActivityHYRow): boolean {
  const end = open.at(-1)?.[1];
  return end !== undefined && clockNow() >= end;
}

/** What the server counts and this day has, what is past behind the others. */
export function tasksOfToday(): readonly ActivityHYRow[] {
  const model = ExperAllMode.ins();
  const { weekday } = serverDate();
  const isListed = ({ id, open, openDay, openWeek }: ActivityHYRow) =>
    model.getDataByLiveId(id) !== undefined &&
    openDay <= GConst.MY_LOGIN_INFO.openToday &&
    openWeek.includes(weekday) &&
    !(open.length === 0 && id !== FIRST && TOGETHER.includes(id));
  const rank = (row: ActivityHYRow) => (isPast(row) ? 1000 : 0) + row.sort;
  return Object.values(ConfigData.ins().ActivityHY)
    .filter(isListed)
    .sort((one, other) => rank(one) - rank(other));
}

export function stateOf(row: ActivityHYRow): TaskState {
  const parts = partsOf(row).map((part) => ({
    ...part,
    num: ExperAllMode.ins().getDataByLiveId(part.id)?.num ?? 0,
  }));
  const [done, total] = [sum(parts.map(({ num }) => num)), sum(parts.map(({ time }) => time))];
  const isLimited = row.timeLimit === LIMITED;
  const isDone = isLimited && done >= total;
  const earned = sum(parts.map(({ num, eachActivity }) => num * eachActivity));
  const isPaidAtLast = !isWhole(row) && row.settlement === 1 && done !== total;
  const most = isWhole(row) ? pointsOf(row) : row.eachActivity * row.time;
  const { view, opensAt } = hoursOf(row, isDone);
  const counted = isWhole(row) ? `${done >= total ? 1 : 0}/1` : `${done}/${total}`;
  return {
    ...{ view, opensAt },
    times: isLimited || isWhole(row) ? counted : '不限',
    points: `${isPaidAtLast ? 0 : earned}/${most}`,
  };
}

/** What the hours of a task make of its row. */
function hoursOf({ open, timeLimit }: ActivityHYRow, isDone: boolean): { view: number; opensAt: number } {
  const view = isDone ? TaskView.done : TaskView.normal;
  if (open.length === 0 || timeLimit === 0) return { view, opensAt: 0 };
  const now = clockNow();
  const next = open.find(([, end]) => now <= end);
  if (!next) return { view: isDone ? TaskView.done : TaskView.over, opensAt: 0 };
  const [start] = next;
  return now < start ? { view: TaskView.waiting, opensAt: start } : { view: TaskView.normal, opensAt: 0 };
}
