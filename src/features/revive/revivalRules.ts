import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { isFlagFightMode } from '../../model/map/mapKinds';
import { tower } from '../../play/tower';
import { BaseSceneManager } from '../../world/BaseSceneManager';

/** Where the player is revived: in a safe area, or where he died. The server knows these numbers. */
export const Place = { safe: 0, here: 1 } as const;
export type Place = (typeof Place)[keyof typeof Place];

/** Pages of the window's layout. There is one for each kind of map that has its own rules. */
export const Page = {
  ordinary: 0,
  /** A map for automatic fights that several servers share. */
  hangUp: 1,
  /** The peerless tower, while the player has free revivals. */
  peerlessTower: 2,
  teamTower: 3,
  demonGod: 4,
  flagFight: 5,
  worldBoss: 6,
  /** A map that sends dead players back to a safe area. */
  sentBack: 7,
} as const;

/** How players are revived on a kind of map. */
export interface RevivalRule {
  page: number;
  /** Whether the player is on such a map. `freeRevivals` is the number of free revivals that he has left. */
  applies: (freeRevivals: number) => boolean;
  /**
   * Seconds until the player is revived automatically; 0 for never. On maps for automatic fights, seconds until he may
   * be revived in a safe area.
   */
  seconds: number;
  /** Where he is revived then. */
  place: Place;
}

const isOnMap = (...maps: readonly number[]) => maps.includes(GConst.curSceneId);
const currentMap = () => ConfigData.ins().WorldMapInfo[GConst.curSceneId];
/** The value of `resurrection` for maps that send dead players back. */
const SENT_BACK = 2;
const { safe, here } = Place;

const RULES: readonly RevivalRule[] = [
  { page: Page.hangUp, applies: () => isOnMap(...GConst.SCENE_CROSS_GUAJI_ARR), seconds: 60, place: safe },
  { page: Page.worldBoss, applies: () => BaseSceneManager.OnWorldBossMap, seconds: 10, place: safe },
  {
    page: Page.peerlessTower,
    applies: (freeRevivals) => tower.isWuShuang && freeRevivals > 0,
    seconds: 10,
    place: here,
  },
  { page: Page.teamTower, applies: () => isOnMap(GConst.SCENE_TEAM_TOWER), seconds: 0, place: safe },
  {
    page: Page.demonGod,
    applies: () => isOnMap(GConst.SCENE_YAOSHEN_BOSS, GConst.SCENE_YAOSHEN_BOSS_1),
    seconds: 20,
    place: here,
  },
  { page: Page.flagFight, applies: () => isFlagFightMode(), seconds: 30, place: safe },
  { page: Page.sentBack, applies: () => currentMap()?.resurrection === SENT_BACK, seconds: 15, place: safe },
  { page: Page.ordinary, applies: () => currentMap() !== undefined, seconds: 10, place: safe },
];

/** Finds the rule for the player's present map: the first one that applies. Returns `undefined` for an unknown map. */
export const findRule = (freeRevivals: number): RevivalRule | undefined =>
  RULES.find(({ applies }) => applies(freeRevivals));

/** Reads a price in ingots from a row of `CommonParams`. */
const priceInRow = (row: number): number => ConfigData.ins().CommonParams[row]?.Params?.[0] ?? 0;
/** The price of a revival in place on the map of a world boss. */
export const worldBossPrice = (): number => priceInRow(109);
/** The price of a revival in place in the tower for teams. */
export const teamTowerPrice = (): number => priceInRow(26);
