import { eventName } from '../Observer';

/** A task that the main window lists. */
export interface TaskTrace {
  task_type: number;
  /** Says which task of this type it is, like an id. Together, type and state find the task's table row. */
  task_state: number;
  /** The progress, such as the number of killed monsters. */
  task_param: number;
}

/** Tasks. */
export const TaskEvent = {
  /** The main task of a new player doesn't continue by itself any more. He must click it. */
  MAIN_TASK_WAITS: eventName('main_task_waits'),
  /** The player's main task has changed. */
  MAIN_TASK_CHANGE: eventName<[task?: number]>('task_main_task_change'),
  /** The main task leads to this NPC; 0 for none. */
  TASK_NPC_ID_EFFECT: eventName<[npc: number]>('task_npc_id_effect'),
  /** The server has sent the tasks that the main window lists. Each task is an argument. */
  TASK_TRACK_2001: eventName<TaskTrace[]>('task_track_2001'),
  /** The main task in the main window's list of tasks has changed. */
  TASK_UPDATE: eventName('task_update'),
  /** The player has finished a task and can claim its reward. */
  TASK_CAN_SUBMIT: eventName('task_can_submit'),
  /** The data of the medic (an NPC who heals players) have changed. */
  UPDATE_ZHILIAO_DATA: eventName('update_zhiliao_data'),
};
