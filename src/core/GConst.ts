import { knownIds } from './constants/knownIds';
import { sceneIds } from './constants/sceneIds';
import { windowIds } from './constants/windowIds';
import { LoginParamsInfo } from './records/LoginParamsInfo';
import { ServerParamsInfo } from './records/ServerParamsInfo';

interface Spot {
  x: number;
  y: number;
}

const spot = (): Spot => ({ x: 0, y: 0 });

/** Sizes, times and limits that many features share. Times are milliseconds. */
const shared = {
  UI_WIDTH: 1280,
  UI_HEIGHT: 720,
  /** Map tiles and cells of the walk grid, in pixels. */
  tileWidth: 512,
  tileHeight: 512,
  gridWidth: 56,
  gridHeight: 28,
  MAX_GRID_DISTANCE: 9,
  BASIC_FPS: 60,
  /** Height kept free for the bottom menu. */
  POS_MENU_HEIGHT: 138,
  defPlayerSpeed: 1,
  RANDER_MINI_MAP_KEY: 'RaderMiniView',
  PACKAGE_COMMON1: 'Common1',

  TIME_MOVE_ONCE: 450,
  TIME_PHYSICS_ATTACK_USE: 670,
  TIME_SKILL_USE: 670,
  TIME_ATTACK_PHY_GAP: 85,
  TIME_SKILL_PUBLIC: 617,
  TIME_STUCK: 600,
  CD_ITEM_CONST: 500,

  /** Ingots that one yuan buys. */
  YUAN_BAO_BI_LI: 100,
  /** From this many monsters within `GROUP_ATT_GRID` cells on, group skills are worth it. */
  GROUP_ATT_NUM: 2,
  GROUP_ATT_GRID: 3,
  /** Unbound drops of these items shine on the map. */
  materialsArr: [15200, 15201, 15202, 15203, 10033, 180402, 18144, 18111, 18112, 18113, 18114],
  MABI_ITEM_ID: 1018180,

  JOB_WARRIOR: 1,
  JOB_MAGE: 2,
  JOB_CLERGY: 3,
  PK_MODE0: 0,
  PK_MODE1: 1,
  PK_MODE2: 2,
  PK_MODE3: 3,
  PK_MODE4: 4,
  PK_MODE5: 5,
  PK_MODE6: 6,
  PK_MODE7: 7,
  PK_MODE8: 8,

  /** Names that mark a window as a pop-up: closing it brings no other window back. */
  POPKEY: 'pop_key_window',
  ALERT_KEY: 'alert_key_window',
  GUIDE_ALERT_KEY: 'guide_key_window',

  numArray: ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二', '十三'],
  /** Name colour by VIP level; an empty text leaves the name's own. */
  vipchargeColor: [
    '',
    ...Array<string>(3).fill('#22bb11'),
    ...Array<string>(3).fill('#4e7cff'),
    ...Array<string>(3).fill('#e63bff'),
    ...Array<string>(3).fill('#eeaa00'),
    '',
    '',
    '',
  ],
  COLOR_GREEN: '#0ECC05',
  /** Glows of on-screen messages. */
  FILTER_TEXT: [{ color: '#000000', blur: 1, x: 2, y: 2 }],
  FILTER_MSG19: [{ color: '#f207df', blur: 0.8, x: 8, y: 8 }],
};

/** What is so now, for everybody to read. The feature that owns a value writes it. */
const state = {
  /** 0 login, 1 role creation, 2 loading, 3 game: below 3, messages and battle replies are dropped. */
  sceneStep: 0,
  MYID: 0,
  MYJOB: 0,
  MY_SEX: 1,
  curSceneId: -1,
  /** Number of the map's files. */
  curMapId: 0,
  curSceneName: '',
  lastSceneId: -1,
  oldSceneId: -1,
  curSceneX: 0,
  curSceneY: 0,
  mapWidth: 0,
  mapHeight: 0,
  mapCol: 0,
  mapRow: 0,
  /** The scene is a cross-server one. */
  IS_SPANBATTLE: false,
  CAN_PK: false,
  /** Only while a scene loads that a transfer led to. */
  IS_FASTTRAN: false,
  ISSAFE: true,
  pkMode: 0,
  /** The welcome window is still owed. */
  isFirstGame: false,
  configLoadingOk: false,
  /** The native shell is there. */
  isMoble: false,
  isBackStage: false,
  loginParams: new LoginParamsInfo(),
  MY_LOGIN_INFO: new ServerParamsInfo(),
  curAutoTraceNpcId: -1,
  /** Guides that the server has opened, and the arrow of the last. */
  guidesOpen: {} as Record<number, boolean>,
  arrowIndex: 0,
  NewPlayerLevelProtected: 80,
  /** The server has opened the GM tools for this player. */
  opengm: false,
  curDoubleId: 0,
  cReCharge: -1,
  IS_MATCH_SERVER: false,
  isClient: false,
  isTest: false,
  isRuvoGuest: false,
  ISPERSONCHATING: false,
  is1212Returned: false,
  isDebug: false,

  /** Places of the interface that icons fly to, in stage pixels. */
  GOLD_POS: spot(),
  PACK_POS: spot(),
  DEF_POS: spot(),
  HERO_COPY_POS: spot(),
  ICON_POS: {} as Record<string, Spot>,
};

/** Constants and state of the whole client, by the names that every feature uses. */
export const GConst = {
  ...shared,
  ...windowIds,
  ...sceneIds,
  ...knownIds,
  ...state,
  setGuideOpen(guide: number, isOpen: boolean): void {
    GConst.guidesOpen[guide] = isOpen;
  },
};
