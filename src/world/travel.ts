import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { GOperation } from '../core/GOperation';
import { TimerManager } from '../core/TimerManager';
import { SceneService } from './SceneService';

/** How long the way to another map takes, by the request for it. */
const [GATE_MS, FLIGHT_MS] = [1000, 700];

const npcLink = (map: number, x: number, y: number, npc: number) =>
  `task_track_link_npc,${map},${x},${y},${npc}`;

const followLater = (milliseconds: number, link: string) =>
  TimerManager.once(milliseconds, GOperation, GOperation.opLinkText, [link]);

/** Travels to where one arrives on a map. */
export function goToMap(map: number): void {
  const row = ConfigData.ins.WorldMapInfo[map];
  if (row) SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
}

export const goHome = (): void => goToMap(GConst.SCENE_MAIN_CITY);

/** Walks to somebody in the main city; from another map the player is taken there first. */
export function goToCityNpc(npc: number): void {
  const link = npcLink(0, 0, 0, npc);
  if (GConst.curSceneId === GConst.SCENE_MAIN_CITY) GOperation.opLinkText(link);
  else {
    goHome();
    followLater(GATE_MS, link);
  }
}

/** Walks to a townsman wherever he stands. */
export function goToNpc(npc: number): void {
  const place = ConfigData.ins.CreatureNpc[npc];
  if (!place) return;
  const { map, x, y } = place;
  const link = npcLink(map, x, y, npc);
  const row = ConfigData.ins.WorldMapInfo[map];
  if (map === GConst.curSceneId) GOperation.opLinkText(link);
  else if (row) {
    SceneService.ins().reqInfoTran(map, row.repopX, row.repopY);
    followLater(FLIGHT_MS, link);
  }
}
