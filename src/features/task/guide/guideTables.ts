import type { Table } from '../../../core/ConfigData';

/** Kinds of guides that belong to a main task, by the moment at which they start. */
export enum GuideTypeEnum {
  /** The player has picked up all drops of the hunt in which he gets his first companion. */
  getPre = 1,
  /** The player has got the task. */
  newtask = 2,
  /** The player has clicked the task. */
  onclicktask = 3,
}

/** Ids of the guides that the code starts. */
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

/** A guide: an arrow that leads the player through windows, step by step. */
export interface GuideRow {
  id: number;
  /** 0 for guides that don't belong to a task. The code starts them by their ids. */
  type: GuideTypeEnum | 0;
  /** State of the main task that the guide belongs to. */
  taskState: number;
  /** Ids of the steps, in their order. */
  setp: readonly number[];
}

/** A step of a guide: the player has to click the target that the arrow points at. */
export interface GuideStepRow {
  id: number;
  /** Id of the window with the target; 0 for the main window. */
  winid: number;
  /** Name of the window's method that returns the target, or "frame" for the close button. */
  fun: string;
  /** Milliseconds before the arrow appears. */
  showTime: number;
  /** 1 if the player can't click anything else. */
  force: number;
  /** Id of the window that closes after the click; 0 for none. */
  closeid: number;
  /** Moves the arrow and the hole in the dark cover, in pixels. */
  offset: readonly [x?: number, y?: number];
  /** On which side of the target the arrow stands: a value of `Direction`. */
  direction: number;
  /** The text of the arrow. */
  tit: string;
  /** 1 if the step may appear while the player is shown a new item. */
  itemAlert: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Guide: Table<GuideRow>;
    GuideSetp: Table<GuideStepRow>;
  }
}
