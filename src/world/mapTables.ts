import type { Table } from '../core/ConfigData';

/** A scene, and what may be done there. */
interface WorldMapInfoRow {
  /** Number of the map's files. */
  screenId: number;
  areaName: string;
  /** Number by which the scene is entered, and the cell where one arrives. */
  entry: number;
  repopX: number;
  repopY: number;
  /** Other than 0 for cross-server scenes. */
  minLevelHeroic?: number;
  flags?: number;
  size?: [width: number, height: number];
  type?: number;
  subType?: number;
  /** Level from which one may follow others there. */
  minLevel?: number;
  /** Scrolls that don't work here: 16 the random one, 32 the one that leads home. */
  flagsMap?: number[];
  pkMode?: number[];
  /** Players can look at each other. */
  isLookInfo?: number;
  /** 2: the fallen are sent back to a safe place. */
  resurrection?: number;
  /** 1: whoever rests that many seconds fights by itself. */
  hangUp?: number;
  hangUpTime?: number;
  /** Cells between which one roams while fighting by itself. */
  hangUpLsit?: [x: number, y: number][];
  /** 2: the side panel lists the bosses of the map; and whether it does so at once. */
  specialList?: number;
  specialListOpen?: number;
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    WorldMapInfo: Table<WorldMapInfoRow>;
  }
}
