import type { Table } from '../../../core/ConfigData';

/** When a guide starts by itself. */
export enum GuideTypeEnum {
  getPre = 1,
  newtask = 2,
  onclicktask = 3,
}

/** Guides that the client starts by name. */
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

export interface GuideRow {
  id: number;
  type: GuideTypeEnum | 0;
  taskState: number;
  /** Its steps, in their order. */
  setp: readonly number[];
}

export interface GuideStepRow {
  id: number;
  /** The window that it points into; 0 for the main window. */
  winid: number;
  /** The window's method that gives the target, or "frame" for its close button. */
  fun: string;
  showTime: number;
  /** Nothing else can be clicked. */
  force: number;
  /** Window that the click closes. */
  closeid: number;
  offset: readonly [x?: number, y?: number];
  direction: number;
  tit: string;
  /** May come while a new item is being offered. */
  itemAlert: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    Guide: Table<GuideRow>;
    GuideSetp: Table<GuideStepRow>;
  }
}
