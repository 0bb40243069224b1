import type { Table } from '../core/ConfigData';

/** A map, and what players can do there. */
interface WorldMapInfoRow {
  /** Id of the folder with the map's files. Several maps may share one. */
  screenId: number;
  areaName: string;
  /** Id of the map that `goOtherMap` expects. */
  entry: number;
  /** The cell where players arrive. */
  repopX: number;
  repopY: number;
  /** Not 0 when players of several servers meet on the map. */
  minLevelHeroic?: number;
  /** Bits: 0 to 2 say which figures players can walk through, 12 forbids attacks on players. */
  flags?: number;
  /** Size of the map in pixels, if it differs from the size in the map's files. */
  size?: [width: number, height: number];
  type?: number;
  subType?: number;
  /** Level that a player needs to follow another player to the map. */
  minLevel?: number;
  /** Scrolls that don't work there: 16 is the one to a random place, 32 the one to the main city. */
  flagsMap?: number[];
  /** The attack modes that are allowed; all when it is empty. */
  pkMode?: number[];
  /** Whether players can open the window with another player's equipment. */
  isLookInfo?: number;
  /** 2 when dead players are revived at a safe place. */
  resurrection?: number;
  /** 1 when an automatic fight starts after the player has stood still for `hangUpTime` seconds. */
  hangUp?: number;
  hangUpTime?: number;
  /** The cells between which players walk during an automatic fight. */
  hangUpLsit?: [x: number, y: number][];
  /** 2 when the panel at the side lists the map's bosses. */
  specialList?: number;
  /** Not 0 when the list of bosses is open on arrival. */
  specialListOpen?: number;
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    WorldMapInfo: Table<WorldMapInfoRow>;
  }
}
