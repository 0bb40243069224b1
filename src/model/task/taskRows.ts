import { ConfigData, type Table } from '../../core/ConfigData';

/** Item, count and bind flag in the middle of five numbers. */
export type RewardEntry = readonly [
  unused: number,
  itemId: number,
  count: number,
  bind: number,
  more?: number,
];

export interface TaskRow {
  taskId: number;
  taskType: number;
  taskState: number;
  taskTitle: string;
  /** {0} is the progress, {1} the count needed. */
  taskDescribe: string;
  taskNum: number;
  /** How its line in the panel looks. */
  clientType: number;
  attribute: number;
  /** The `BossRewardView` row of a bounty. */
  subAttribute2: number;
  condition: readonly (readonly [kind: number, value: number])[];
  /** Runs by itself only while its conditions hold. */
  Automatictask: number;
  /** Milliseconds and the link that then runs by itself, divided by "|". */
  taskAction: string;
  /** Leads there when no way does. */
  jump: string;
  links: string;
  /** Milliseconds after which a window closes. */
  timerFun: readonly number[];
  arrow: readonly number[];
  tagNpcId: number;
  /** Windows that its townsperson opens, each with an argument. */
  openWin: string;
  nextTaskList: readonly number[];
  /** The `channel` row with ways to grow strong enough for it. */
  strongerchannel: number;
  npcTalk: string;
  exp: number;
  award1: readonly RewardEntry[];
  award2: readonly RewardEntry[];
  award3: readonly RewardEntry[];
  /** The choice with which it is handed in. */
  comType: number;
}

interface ChannelRow {
  id: number;
  way: readonly (readonly number[])[];
  /** A name for each way, divided by "|". */
  des: string;
  icon: readonly (readonly string[])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    TaskDescribe: Table<TaskRow>;
    channel: Table<ChannelRow>;
  }
}

/** A window named in a table, with its argument. */
export interface WindowEntry {
  window: number;
  argument: string;
}

/** Reads "window_argument,window_argument". */
export const windowEntries = (text: string | undefined): WindowEntry[] =>
  (text || '')
    .split(',')
    .filter((entry) => entry !== '')
    .map((entry) => {
      const [window, argument = ''] = entry.split('_');
      return { window: Number(window), argument };
    });

let source: object | null = null;
const byState = new Map<string, TaskRow>();

/** The row of a type and state; of several the last. */
export function rowOfState(type: number, state: number): TaskRow | undefined {
  const table = ConfigData.ins().TaskDescribe;
  if (source !== table) {
    source = table;
    byState.clear();
    for (const row of Object.values(table)) byState.set(`${row.taskType}_${row.taskState}`, row);
  }
  return byState.get(`${type}_${state}`);
}
