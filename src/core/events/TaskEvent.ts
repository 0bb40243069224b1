import { eventName } from '../Observer';

/** A task that the server has the client show. */
export interface TaskTrace {
  task_type: number;
  task_state: number;
  /** How far it is. */
  task_param: number;
}

/** Tasks. */
export const TaskEvent = {
  /** A new player stands idle, and his main task waits for a click. */
  MAIN_TASK_WAITS: eventName('main_task_waits'),
  MAIN_TASK_CHANGE: eventName<[task?: number]>('task_main_task_change'),
  /** The task leads to this townsperson now; 0 for nobody. */
  TASK_NPC_ID_EFFECT: eventName<[npc: number]>('task_npc_id_effect'),
  /** The tracked tasks, each an argument. */
  TASK_TRACK_2001: eventName<TaskTrace[]>('task_track_2001'),
  /** The panel has turned to another main task. */
  TASK_UPDATE: eventName('task_update'),
  TASK_CAN_SUBMIT: eventName('task_can_submit'),
  UPDATE_ZHILIAO_DATA: eventName('update_zhiliao_data'),
};
