import type { DisplayNode } from '../../engine';

/** Tasks, guides and talks with townspeople. */
export const task = {
  /** To whom the boss of the main task belongs. */
  OwnerName: '',
  /** Whose dialogue is open; −1 for nobody. */
  theNpcId: -1,
  /** Cells from which one can talk to somebody whose table doesn't say. */
  theNpcDis: 2,
  /** Who the current task leads to. */
  currTagNpdId: 0,
  /** Leads to a place that can't be walked to. */
  feiLinkTxt: '',
  bossName: '',
  isWorldBossMap: () => false,
  clickNpc: (_id: number, _param?: unknown[]): void => {},
  /** Whom the player clicked last; 0 for nobody. */
  clickNPCId: 0,
  /** State of the current main task. */
  taskState: 0,
  /** Arms or cancels the task's own run. */
  autoDoMainTask: (_on: boolean): void => {},
  doCurrTransTask: () => false,
  awakeAutoTask: (): void => {},
  /** The notice of new items is up; the guide's steps wait for it. */
  isNewsAlert: false,
  /** Goes on with the guide's step that waited. */
  resumeGuide: (): void => {},
  /** A function that opened has been announced. */
  updateAlertVO: (_function: number): void => {},
  /** Leads to the target of a task: scene, cell, kind, and whom or what to meet there. */
  send2411: (_fields: readonly string[]): void => {},
  isPickCardItem: (_itemId: number) => false,
  /** Whether the guide that offers a look at a later item is due. */
  isPreviewGuide: () => false,
  /** Shows that guide; false when it isn't due. */
  showPreviewGuide: () => false,
  isGetPreView: false,
  /** Offers a look at a later item. */
  showPreview: (): void => {},
  showGuideId: (_guide: 'baghuanshen' | 'huanshen'): void => {},
  /** Goes on with a step of the guide that waits for this window. */
  openWinNextGuild: (_window: number): void => {},
  /** An item was picked up from the ground. */
  checkPickItem: (_itemId: number): void => {},
  /** Tells the server that the player looked into a panel. */
  sendOpenPanel: (_panel: number, _value: number): void => {},
  /** Points an arrow at something; the function that comes back takes it away. */
  showArrow:
    (_target: DisplayNode, _direction: number): (() => void) =>
    () => {},
  /** Walks to somebody in the main city, from wherever the player is. */
  gotoNpc: (_npc: number): void => {},
  /** The guide through the summon slots is at its first half. */
  isSummonGuide: () => false,
  /** The recycling window opened, which a task may wait for. */
  tellRecycling: (): void => {},
};
