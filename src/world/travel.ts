import { ConfigData } from '../core/ConfigData';
import { EnumPlayerAction } from '../core/enums';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { GConst } from '../core/GConst';
import { firstBy } from '../core/lookups';
import { Observer } from '../core/Observer';
import { randomItem } from '../core/random';
import { textLinks } from '../core/textLinks';
import { journey } from '../model/map/journey';
import { TaskTraceModel } from '../model/task/TaskTraceModel';
import { SceneEvent } from './events';
import { SceneService } from './SceneService';

const { TEXTLINK_TRACE_NPC, TEXTLINK_MONSTER_AUTOFIGHT } = EnumPlayerAction;
/** The cell of the main city to which one flies. */
const HOME = { x: 89, y: 110 };

/** Follows a link on a map; from another one the player travels there first. */
export function followOn(map: number, travel: () => unknown, link: string): void {
  journey.doOnMap({ map, travel, onArrival: () => textLinks.follow(link) });
}

/** Travels to where one arrives on a map; false when it may not be entered. */
export function goToMap(map: number): boolean {
  const row = ConfigData.ins().WorldMapInfo[map];
  return row !== undefined && SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
}

/** Leaves for the main city from where one may be. */
export const goHome = (): boolean => goToMap(GConst.SCENE_MAIN_CITY);

/** Flies to the main city, from wherever it is. */
export function flyHome(): void {
  SceneService.ins().reqInfoTran(GConst.SCENE_MAIN_CITY, HOME.x, HOME.y);
}

/** Walks to somebody in the main city; from another map the player is taken there first, out of any fight. */
export function goToCityNpc(npc: number): void {
  const leave = () => {
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    flyHome();
  };
  followOn(GConst.SCENE_MAIN_CITY, leave, [TEXTLINK_TRACE_NPC, 0, 0, 0, npc].join());
}

/** Walks to a townsman wherever he stands. */
export function goToNpc(npc: number): void {
  const place = ConfigData.ins().CreatureNpc[npc];
  if (!place) return;
  const { map, x, y } = place;
  const row = ConfigData.ins().WorldMapInfo[map];
  if (!row) return;
  const fly = () => SceneService.ins().reqInfoTran(map, row.repopX, row.repopY);
  followOn(map, fly, [TEXTLINK_TRACE_NPC, map, x, y, npc].join());
}

const wayOf = (id: number) => firstBy(ConfigData.ins().PlayerPanelTrans, { transId: id });

/** The map to which such a way leads; 0 for none. */
export const whereTo = (id: number): number => wayOf(id)?.mapId ?? 0;

/** Whether somebody waits where such a way ends. */
export const leadsToSomebody = (id: number): boolean => Boolean(wayOf(id)?.npcId);

/** Flies a way of the table `PlayerPanelTrans`. */
export function flyBy(id: number): void {
  const way = wayOf(id);
  if (!way) return;
  const [x, y] = randomItem(way.randomPos) ?? [0, 0];
  SceneService.ins().reqInfoTran(way.mapId, x, y);
}

/** Flies such a way, and talks to whom it leads to. */
export function reqPlayerPanelTrans(id: number): void {
  const { mapId = 0, npcId = 0 } = wayOf(id) ?? {};
  if (npcId)
    journey.travelTo({
      map: mapId,
      travel: () => flyBy(id),
      onArrival: () => TaskTraceModel.ins().clickNpc(npcId),
    });
  else flyBy(id);
}

/** Goes to a place, on another map if need be, and fights at the next. */
export function reqTransToRunPoint(scene: number, x: number, y: number, tx: number, ty: number): void {
  const fly = () => SceneService.ins().reqInfoTran(scene, x, y);
  followOn(scene, fly, [TEXTLINK_MONSTER_AUTOFIGHT, scene, tx, ty].join());
}
