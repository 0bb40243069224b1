import type { Table } from '../../../core/ConfigData';

/** When the guide of a main task starts. */
export enum GuideTypeEnum {
  /** When the player has picked up all drops in the task that gives him his first companion. */
  getPre = 1,
  /** When the player gets the task. */
  newtask = 2,
  /** When the player clicks the task. */
  onclicktask = 3,
}

/** Ids of guides that are started by the code, not by a main task. */
export enum GuideIDEnum {
  hangshengPower = 4,
  huichengitem = 9,
  huanshengReward = 10,
  huanshengIcon = 13,
  xuanshangType = 14,
  guishuType = 15,
  attList3 = 16,
  afterHuansheng = 23,
  baghuanshen = 24,
  huanshen = 25,
  yaoshuangBtn = 26,
  yaoshuangBosslist = 27,
  taskReward = 30,
  xuanshangMap = 31,
  xuanshangNpcMap = 32,
  taskType17 = 33,
  task240 = 35,
}

/** A guide: an arrow shows the player step by step which buttons to click. */
export interface GuideRow {
  id: number;
  /** When the guide of a main task starts. 0 if the guide belongs to no task, and the code starts it. */
  type: GuideTypeEnum | 0;
  /** State of the main task to which the guide belongs. */
  taskState: number;
  /** Ids of the steps in order. */
  setp: readonly number[];
}

/** A step of a guide. An arrow points at the object that the player must click. */
export interface GuideStepRow {
  id: number;
  /** Id of the window in which the target is; 0 for the main window. */
  winid: number;
  /** Name of the window's method that returns the target. "frame" stands for the close button. */
  fun: string;
  /** Delay in milliseconds before the arrow appears. */
  showTime: number;
  /** 1 if the player can't click anything but the target. */
  force: number;
  /** Id of a window that closes after the click; 0 for none. */
  closeid: number;
  /** How far the arrow and the hole in the dark cover are moved, in pixels. */
  offset: readonly [x?: number, y?: number];
  /** Side of the target on which the arrow is shown, see `Direction`. */
  direction: number;
  /** The text beside the arrow. */
  tit: string;
  /** 1 if the step may be shown while a window shows the player a new item. */
  itemAlert: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Guide: Table<GuideRow>;
    GuideSetp: Table<GuideStepRow>;
  }
}
