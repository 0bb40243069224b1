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

/** Constants that several features use. Times are in milliseconds. */
const shared = {
  /** The size for which the interface is designed, in pixels. */
  UI_WIDTH: 1280,
  UI_HEIGHT: 720,
  /** Size of the pictures that a map is made of, in pixels. */
  tileWidth: 512,
  tileHeight: 512,
  /** Size of a map cell, in pixels. Players and monsters walk from cell to cell. */
  gridWidth: 56,
  gridHeight: 28,
  /** The player looks for a target within this many cells. */
  MAX_GRID_DISTANCE: 9,
  BASIC_FPS: 60,
  /** Height of the menu at the lower edge, in pixels. */
  POS_MENU_HEIGHT: 138,
  /** Speed at which animations of characters are played. 1 is the normal speed. */
  defPlayerSpeed: 1,
  /** Name of the small map's display node. */
  RANDER_MINI_MAP_KEY: 'RaderMiniView',
  /** The interface package with the arrows of the guide. */
  PACKAGE_COMMON1: 'Common1',

  /** How long one step of the player takes. */
  TIME_MOVE_ONCE: 450,
  /** How long a plain attack takes. */
  TIME_PHYSICS_ATTACK_USE: 670,
  /** How long the use of a skill takes. */
  TIME_SKILL_USE: 670,
  /** The pause after a plain attack. */
  TIME_ATTACK_PHY_GAP: 85,
  /** The cooldown that all skills share. Warriors have none. */
  TIME_SKILL_PUBLIC: 617,
  /** How long a hit keeps the player from acting. */
  TIME_STUCK: 600,
  /** The cooldown of most items. */
  CD_ITEM_CONST: 500,

  /** Ingots that one yuan buys. */
  YUAN_BAO_BI_LI: 100,
  /** An automatic fight uses group skills if at least this many monsters are near. */
  GROUP_ATT_NUM: 2,
  /** How near monsters must be for group skills, in cells. */
  GROUP_ATT_GRID: 3,
  /** Items that shine when they lie on the ground, unless they are bound. */
  materialsArr: [15200, 15201, 15202, 15203, 10033, 180402, 18144, 18111, 18112, 18113, 18114],
  /** The item that paralyses enemies. */
  MABI_ITEM_ID: 1018180,

  // Jobs. `JobEnum` has the same numbers.
  JOB_WARRIOR: 1,
  JOB_MAGE: 2,
  JOB_CLERGY: 3,
  // Attack modes: whom the player may attack.
  PK_MODE0: 0,
  PK_MODE1: 1,
  PK_MODE2: 2,
  PK_MODE3: 3,
  PK_MODE4: 4,
  PK_MODE5: 5,
  PK_MODE6: 6,
  PK_MODE7: 7,
  PK_MODE8: 8,

  // Names of small windows. When a window with one of these names closes, no parent window opens again in its place.
  POPKEY: 'pop_key_window',
  ALERT_KEY: 'alert_key_window',
  GUIDE_ALERT_KEY: 'guide_key_window',

  /** The Chinese numerals from 0 to 13. */
  numArray: ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二', '十三'],
  /** The colour of a player's name by his VIP level, from 0 to 15. '' doesn't change the colour. */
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
  /** Outline of the messages on the screen. */
  FILTER_TEXT: [{ color: '#000000', blur: 1, x: 2, y: 2 }],
  /** Glow of the messages on the screen that the server sends with type 19. */
  FILTER_MSG19: [{ color: '#f207df', blur: 0.8, x: 8, y: 8 }],
};

/** The present state of the client. All features read it; only the feature that owns a value changes it. */
const state = {
  /**
   * How far the player has got on his way into the game: one of `SceneStep`. Before `SceneStep.Game`, the client shows
   * no messages and ignores the server's fight messages.
   */
  sceneStep: 0,

  /** Id of the player. */
  MYID: 0,
  /** Job of the player: one of `JobEnum`. */
  MYJOB: 0,
  /** 1 for a man, 2 for a woman. */
  MY_SEX: 1,

  /** Id of the map on which the player is; -1 before the first map. */
  curSceneId: -1,
  /** Id of the map's pictures and cells. Several maps may share them. */
  curMapId: 0,
  curSceneName: '',
  /** Id of the previous map. When the server refuses a transfer, it is the current map. */
  lastSceneId: -1,
  /** Id of the previous map, without maps through which the player only passes, such as the demon hunt. */
  oldSceneId: -1,
  /** Column and row of the map cell in which the player stands. */
  curSceneX: 0,
  curSceneY: 0,
  /** Size of the map in pixels. */
  mapWidth: 0,
  mapHeight: 0,
  /** Size of the map in cells. */
  mapCol: 0,
  mapRow: 0,
  /** Whether the map is shared by several servers. */
  IS_SPANBATTLE: false,
  /** Whether players may attack each other on the map. */
  CAN_PK: false,
  /** Whether the map that is being loaded was reached by a transfer. */
  IS_FASTTRAN: false,
  /** Whether the player stands in a safe area. */
  ISSAFE: true,
  /** The player's attack mode: one of `PK_MODE0` to `PK_MODE8`. */
  pkMode: 0,

  /** Whether the player is new and hasn't seen the welcome window yet. */
  isFirstGame: false,
  /** Whether the tables are loaded. */
  configLoadingOk: false,
  /** Whether the client runs in the publisher's native app. */
  isMoble: false,
  /** Whether the phone's screen has a notch. Wide windows leave room for it. */
  hasNotch: false,
  /** Whether the page is hidden. */
  isBackStage: false,
  loginParams: new LoginParamsInfo(),
  MY_LOGIN_INFO: new ServerParamsInfo(),
  /** The NPC to whom the player is being led; -1 for none. */
  curAutoTraceNpcId: -1,
  /** Whether the server has opened a guide, by the guide's id. */
  guidesOpen: {} as Record<number, boolean>,
  /** The arrow of the guide that was opened last; 0 for none. */
  arrowIndex: 0,
  /** Players below this level can't be attacked. */
  NewPlayerLevelProtected: 80,
  /** Whether the server lets this player use the tools of a game master. */
  opengm: false,
  /** Id of the event that doubles rewards now; 0 for none. */
  curDoubleId: 0,
  /** How much money the player had paid when he logged in; -1 until the server has sent it. */
  cReCharge: -1,

  // These flags never change while the client runs.
  IS_MATCH_SERVER: false,
  isClient: false,
  isTest: false,
  isRuvoGuest: false,
  ISPERSONCHATING: false,
  is1212Returned: false,
  isDebug: false,

  // Places on the stage, in pixels. Pictures of new items and skills fly to them.
  GOLD_POS: spot(),
  /** Place of the button that opens the bag. */
  PACK_POS: spot(),
  DEF_POS: spot(),
  HERO_COPY_POS: spot(),
  /** Places of the buttons that open windows, by the column `style` of the opening rules. */
  ICON_POS: {} as Record<string, Spot>,
};

/** The shared constants, ids and state of the client. */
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
