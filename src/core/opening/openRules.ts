import type { Table } from '../ConfigData';
import { GConst } from '../GConst';
import { serverNow } from '../serverDate';
import { Lang } from '../texts/Lang';
import { openFacts } from './openFacts';

/** When a window, one of its tabs or an icon opens to the player. */
export interface SystemOpenBtnRow {
  key: number;
  /** Window id. */
  mid: number;
  /** Tab of the window; 0 is the window itself. */
  subType: number;
  /** Sub-tab below the tab. */
  pos: number;
  /** A second name of the row. */
  style: string | number;
  /** Column of the function menu, from 1; 0 is not in it. */
  line: number;
  /** Place in the column. */
  pos2: number;
  /** 1 is an activity icon of the main interface. */
  type: number;
  /** 666 is never listed as an icon. */
  isShow: number;
  /** 0 is hidden while the icon bar is folded. */
  hshow: number;
  /** 1 closes the window when the scene changes. */
  closeWin: number;
  /** 1 leads back to one of the windows `upMid`. */
  midType: number;
  upMid: number[];
  openType: number;
  /** Values of the rule. */
  needValue: number[];
  name: string;
  sysType: number;
  plats: string;
  /** Row of the icon bar: 1 the upper, 2 the lower, −1 none; and whether a light runs around the icon. */
  row?: number;
  eff?: number;
}

declare module '../ConfigData' {
  interface ConfigTables {
    SystemOpenBtnInfo: Table<SystemOpenBtnRow>;
  }
}

/** Whether a rule holds, and what to tell the player when it doesn't. */
interface Verdict {
  open: boolean;
  refusal?: string;
}

/** Rows of this kind also need a reward of the first seven days to be there. */
const SEVEN_DAYS = 7;

const red = (text: string | number) => `<font color='#ff2222'>${text}</font>`;
const TASK_FIRST = red('完成主线任务开启');
const fromDay = (day: number) => red(`开服第${day}天开启`);

/** What a feature still asks for before it opens. */
export function needText({ name }: SystemOpenBtnRow, what: string, value: number, unit: string): string {
  const amount = red(`&nbsp;&nbsp;${value}&nbsp;&nbsp;${unit}`);
  return red(`开启&nbsp;&nbsp;${red(name)}&nbsp;&nbsp;${what}${amount}`);
}

const levelText = (row: SystemOpenBtnRow, level: number) => needText(row, '需要等级达到', level, '级');
export const turnText = (row: SystemOpenBtnRow, level: number) => needText(row, '需要转生达到', level, '转');

const today = () => GConst.MY_LOGIN_INFO.getServerDay();

/** A last day that is missing or 0 is none. */
const isPast = (last: number | undefined) => last !== undefined && last !== 0 && today() > last;

/** Turn level, level and server day together; the text names what is missing. */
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

/** The rules by `openType`. */
const RULES: Record<number, Rule> = {
  0: () => ({ open: true }),
  1(row, [level]) {
    if (openFacts.level() < level) return { open: false, refusal: levelText(row, level) };
    return { open: row.sysType !== SEVEN_DAYS || openFacts.hasSevenDayReward() };
  },
  2(_row, [type, state]) {
    const task = openFacts.taskIdOf(type, state);
    if (task === undefined) return { open: false };
    return { open: openFacts.mainTaskId() >= task, refusal: TASK_FIRST };
  },
  3(_row, [first, last]) {
    const day = today();
    if (day < first) return { open: false, refusal: fromDay(first) };
    return { open: day <= last, refusal: red(`开服${first}~${last}天开启`) };
  },
  4({ plats }, [start, end]) {
    const now = serverNow();
    return { open: plats === openFacts.plat() && now >= start && (now <= end || end === 0) };
  },
  10(row, [level, first, last]) {
    if (openFacts.level() < level) return { open: false, refusal: levelText(row, level) };
    const open = last === 0 || (today() >= first && !isPast(last));
    return { open, refusal: red(`开服第${first}开启`) };
  },
  11: (_row, [level, first]) => ({ open: openFacts.level() >= level && today() >= first }),
  15(row, [turn, first, last]) {
    if (openFacts.zslevel() < turn) return { open: false, refusal: turnText(row, turn) };
    if (isPast(last)) return { open: false, refusal: red(`开服第${first}-${last}天开启`) };
    return { open: today() >= first, refusal: fromDay(first) };
  },
  98: (_row, [level, first, last]) => ({
    open: openFacts.level() >= level && today() >= first && today() <= last,
  }),
  104(_row, need) {
    if (need.length === 0) return { open: false };
    const [level, task, first] = need;
    if (openFacts.level() < level) {
      return { open: false, refusal: Lang.get('zhuansheng_errTip1', level) };
    }
    if (openFacts.mainTaskId() <= task) return { open: false, refusal: TASK_FIRST };
    return { open: today() >= first, refusal: fromDay(first) };
  },
  105: testGrowth,
};

/** Whether a row is open now; one with an unknown rule never is. */
export function testRow(row: SystemOpenBtnRow): Verdict {
  return RULES[row.openType]?.(row, row.needValue ?? []) ?? { open: false };
}
