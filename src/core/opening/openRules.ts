import type { Table } from '../ConfigData';
import { GConst } from '../GConst';
import { serverNow } from '../serverDate';
import { Lang } from '../texts/Lang';
import { openFacts } from './openFacts';

/**
 * A row of the table that says when a window, a tab or an icon opens for the player, and where the icon stands. "Opens"
 * means that the player may use it from then on.
 */
export interface SystemOpenBtnRow {
  key: number;
  /** Id of the window. */
  mid: number;
  /** Number of the tab; 0 for the window itself. */
  subType: number;
  /** Number of the tab inside the tab. */
  pos: number;
  /** A name by which the row can be found, in place of its `key`. */
  style: string | number;
  /** Column of the function menu, from 1; 0 if the icon isn't in the menu. */
  line: number;
  /** Place in this column. */
  pos2: number;
  /** 1 for an activity icon of the main window. */
  type: number;
  /** 666 for rows that never have an activity icon. */
  isShow: number;
  /** 0 if the icon is hidden while the icon bar is folded. */
  hshow: number;
  /** 1 if the window closes when the player changes maps. */
  closeWin: number;
  /** 1 for a child window: it replaces its parent window, which opens again when the child is closed. */
  midType: number;
  /** Ids of the windows that may be the parent. */
  upMid: number[];
  /** The rule: a key of `RULES`. */
  openType: number;
  /** The numbers that the rule compares with, such as a level and a day. */
  needValue: number[];
  name: string;
  /** 202 hides the activity icon. 7 marks the rewards of the first seven days. */
  sysType: number;
  /** The publisher's platform to which the row belongs. */
  plats: string;
  /** Row of the icon bar: 1 for the upper, 2 for the lower, -1 for none. */
  row?: number;
  /** Whether a light runs around the icon. */
  eff?: number;
}

declare module '../ConfigData' {
  interface ConfigTables {
    SystemOpenBtnInfo: Table<SystemOpenBtnRow>;
  }
}

/** Whether a rule lets the player open a window, tab or icon. */
interface Verdict {
  open: boolean;
  /** What the player must still do. It is shown only if `open` is false. */
  refusal?: string;
}

/** `sysType` of the rewards for the first seven days. Their row is closed when all rewards are claimed. */
const SEVEN_DAYS = 7;

const red = (text: string | number) => `<font color='#ff2222'>${text}</font>`;
const TASK_FIRST = red('完成主线任务开启');
const fromDay = (day: number) => red(`开服第${day}天开启`);

/** Returns a text such as "开启 坐骑 需要等级达到 31 级". */
export function needText({ name }: SystemOpenBtnRow, condition: string, value: number, unit: string): string {
  const amount = red(`&nbsp;&nbsp;${value}&nbsp;&nbsp;${unit}`);
  return red(`开启&nbsp;&nbsp;${red(name)}&nbsp;&nbsp;${condition}${amount}`);
}

const levelText = (row: SystemOpenBtnRow, level: number) => needText(row, '需要等级达到', level, '级');
export const turnText = (row: SystemOpenBtnRow, level: number) => needText(row, '需要转生达到', level, '转');

const today = () => GConst.MY_LOGIN_INFO.getServerDay();

/** Whether the last day has passed. If `last` is missing or 0, there is no last day. */
const isPast = (last: number | undefined) => last !== undefined && last !== 0 && today() > last;

/** Checks the reincarnation level, the level and the day. The refusal names all conditions that aren't met. */
function testGrowth(row: SystemOpenBtnRow, [turn, level, day]: number[]): Verdict {
  const hasTurn = openFacts.zslevel() >= turn;
  const hasLevel = openFacts.level() >= level;
  const hasDay = today() >= day;
  const refuse = (refusal: string) => ({ open: false, refusal });
  if (hasTurn && hasLevel) return hasDay ? { open: true } : refuse(fromDay(day));
  if (hasTurn) return refuse(red(`角色达到${level}级开启`));
  if (hasLevel) return refuse(hasDay ? red(`转生达到${turn}转开启`) : fromDay(day));
  if (hasDay) return refuse(`${red(`转生达到${turn}转且`)}&nbsp;&nbsp;${red(`角色达到${level}级开启`)}`);
  const needs = `需要转生达到${red(turn)}转;角色等级达到${red(level)}级;开服第${red(`${day}天`)}`;
  return refuse(red(`开启${red(`${row.name};`)}${needs}`));
}

type Rule = (row: SystemOpenBtnRow, need: number[]) => Verdict;

/**
 * The rules, by the column `openType`. A `day` is the number of days since the server was opened, and `turn` is a
 * reincarnation level.
 */
const RULES: Record<number, Rule> = {
  /** Always open. */
  0: () => ({ open: true }),
  /** From a level on. */
  1(row, [level]) {
    if (openFacts.level() < level) return { open: false, refusal: levelText(row, level) };
    return { open: row.sysType !== SEVEN_DAYS || openFacts.hasSevenDayReward() };
  },
  /** From a main task on. */
  2(_row, [type, state]) {
    const task = openFacts.taskIdOf(type, state);
    if (task === undefined) return { open: false };
    return { open: openFacts.mainTaskId() >= task, refusal: TASK_FIRST };
  },
  /** From one day to another. */
  3(_row, [first, last]) {
    const day = today();
    if (day < first) return { open: false, refusal: fromDay(first) };
    return { open: day <= last, refusal: red(`开服${first}~${last}天开启`) };
  },
  /** On one platform, from one time to another, in Unix seconds. The end may be 0 for none. */
  4({ plats }, [start, end]) {
    const now = serverNow();
    return { open: plats === openFacts.plat() && now >= start && (now <= end || end === 0) };
  },
  /** From a level and a day on. The last day may be missing; if it is 0, the days don't count. */
  10(row, [level, first, last]) {
    if (openFacts.level() < level) return { open: false, refusal: levelText(row, level) };
    const open = last === 0 || (today() >= first && !isPast(last));
    return { open, refusal: red(`开服第${first}开启`) };
  },
  /** From a level and a day on, without a refusal. */
  11: (_row, [level, first]) => ({ open: openFacts.level() >= level && today() >= first }),
  /** From a reincarnation level and a day on. The last day may be missing. */
  15(row, [turn, first, last]) {
    if (openFacts.zslevel() < turn) return { open: false, refusal: turnText(row, turn) };
    if (isPast(last)) return { open: false, refusal: red(`开服第${first}-${last}天开启`) };
    return { open: today() >= first, refusal: fromDay(first) };
  },
  /** From a level on, between two days. */
  98: (_row, [level, first, last]) => ({
    open: openFacts.level() >= level && today() >= first && today() <= last,
  }),
  /** From a level and a day on, after a main task. */
  104(_row, need) {
    if (need.length === 0) return { open: false };
    const [level, task, first] = need;
    if (openFacts.level() < level) {
      return { open: false, refusal: Lang.get('zhuansheng_errTip1', level) };
    }
    if (openFacts.mainTaskId() <= task) return { open: false, refusal: TASK_FIRST };
    return { open: today() >= first, refusal: fromDay(first) };
  },
  /** From a reincarnation level, a level and a day on. */
  105: testGrowth,
};

/** Checks whether a row is open now. A row with an unknown rule is never open. */
export function testRow(row: SystemOpenBtnRow): Verdict {
  return RULES[row.openType]?.(row, row.needValue ?? []) ?? { open: false };
}
