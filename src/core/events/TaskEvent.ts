import { eventName } from '../Observer';
import { UNIQUEID } from '../UNIQUEID';

/** Tasks. */
export const TaskEvent = {
  MAIN_TASK_CHANGE: eventName(UNIQUEID.TASK_NOTIFY_NEXT),
  /** The task leads to this townsperson now. */
  TASK_NPC_ID_EFFECT: eventName<[npc: number]>('task_npc_id_effect'),
};
