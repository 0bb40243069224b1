import { ConfigData, type Table } from '../../core/ConfigData';

/** A reward in the tables. The first and the last number aren't used; `bind` is 1 for a bound item. */
export type RewardEntry = readonly [
  unused: number,
  itemId: number,
  count: number,
  bind: number,
  more?: number,
];

/** A task, or one of its steps. */
export interface TaskRow {
  taskId: number;
  taskType: number;
  taskState: number;
  taskTitle: string;
  /** Text with placeholders: {0} is the progress, {1} the number that the task asks for. */
  taskDescribe: string;
  taskNum: number;
  /** How the task's line in the side panel looks. */
  clientType: number;
  attribute: number;
  /** For a task about a bounty: the id of its `BossRewardView` row. */
  subAttribute2: number;
  condition: readonly (readonly [kind: number, value: number])[];
  /** Not 0 if the task continues automatically. It does so only while its conditions are met. */
  Automatictask: number;
  /** A delay in milliseconds and the link that is then followed automatically, separated by "|". */
  taskAction: string;
  /** A transfer to the task's target, for when no way leads there. */
  jump: string;
  links: string;
  /** A delay in milliseconds, and the window that is closed after it. */
  timerFun: readonly number[];
  arrow: readonly number[];
  /** Id of the NPC who bears the mark of the task. */
  tagNpcId: number;
  /** The windows that this NPC opens. `windowEntries` reads them. */
  openWin: string;
  nextTaskList: readonly number[];
  /** Id of the `channel` row with ways to grow strong enough for the task. */
  strongerchannel: number;
  npcTalk: string;
  exp: number;
  award1: readonly RewardEntry[];
  award2: readonly RewardEntry[];
  award3: readonly RewardEntry[];
  /** Number of the choice in the NPC's window with which the player completes the task. */
  comType: number;
}

/** Ways to grow stronger. */
interface ChannelRow {
  id: number;
  /** For each way: the window that it opens, followed by its tabs. */
  way: readonly (readonly number[])[];
  /** The names of the ways, separated by "|". */
  des: string;
  icon: readonly (readonly string[])[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    TaskDescribe: Table<TaskRow>;
    channel: Table<ChannelRow>;
  }
}

/** A window that an NPC opens, and the argument that the window gets. */
export interface WindowEntry {
  window: number;
  argument: string;
}

/** Reads a list of windows from the tables: "window_argument,window_argument". A window with the id 0 means none. */
export const windowEntries = (text: string | undefined): WindowEntry[] =>
  (text || '')
    .split(',')
    .map((entry) => {
      const [window, argument = ''] = entry.split('_');
      return { window: Number(window), argument };
    })
    .filter(({ window }) => window > 0);

/** The table from which `byState` was built. */
let source: object | null = null;
/** The tasks by type and state. */
const byState = new Map<string, TaskRow>();

/** The task with a type and state. If there are several, the last one. */
export function rowOfState(type: number, state: number): TaskRow | undefined {
  const table = ConfigData.ins().TaskDescribe;
  if (source !== table) {
    source = table;
    byState.clear();
    for (const row of Object.values(table)) byState.set(`${row.taskType}_${row.taskState}`, row);
  }
  return byState.get(`${type}_${state}`);
}
