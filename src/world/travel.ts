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

// Ways to bring the own player to another map or to an NPC. Links are texts that name an action and its values:
// `textLinks` carries them out.
const { TEXTLINK_TRACE_NPC, TEXTLINK_MONSTER_AUTOFIGHT } = EnumPlayerAction;
/** The cell of the main city where a flight ends. */
const HOME = { x: 89, y: 110 };

/** Follows a link on a map. If the player is on another map, `travel` takes him there first. */
export function followOn(map: number, travel: () => unknown, link: string): void {
  journey.doOnMap({ map, travel, onArrival: () => textLinks.follow(link) });
}

/**
 * Asks for a transfer to the place where players arrive on a map. Returns false when the player may not enter
 * it.
 */
export function goToMap(map: number): boolean {
  const row = ConfigData.ins().WorldMapInfo[map];
  return row !== undefined && SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
}

/** Asks for a transfer to the main city. Returns false when the player's present map doesn't allow it. */
export const goHome = (): boolean => goToMap(GConst.SCENE_MAIN_CITY);

/** Flies to the main city. That works on every map. */
export function flyHome(): void {
  SceneService.ins().reqInfoTran(GConst.SCENE_MAIN_CITY, HOME.x, HOME.y);
}

/**
 * Walks to an NPC in the main city. If the player is on another map, he stops fighting and flies to the city
 * first.
 */
export function goToCityNpc(npc: number): void {
  const leave = () => {
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    flyHome();
  };
  followOn(GConst.SCENE_MAIN_CITY, leave, [TEXTLINK_TRACE_NPC, 0, 0, 0, npc].join());
}

/** Walks to an NPC on any map. If it isn't the player's present map, he flies there first. */
export function goToNpc(npc: number): void {
  const place = ConfigData.ins().CreatureNpc[npc];
  if (!place) return;
  const { map, x, y } = place;
  const row = ConfigData.ins().WorldMapInfo[map];
  if (!row) return;
  const fly = () => SceneService.ins().reqInfoTran(map, row.repopX, row.repopY);
  followOn(map, fly, [TEXTLINK_TRACE_NPC, map, x, y, npc].join());
}

// The table `PlayerPanelTrans` lists transfers: flights that windows offer. A transfer is named by its `transId`.

const findTransfer = (id: number) => firstBy(ConfigData.ins().PlayerPanelTrans, { transId: id });

/** Id of the map to which a transfer leads; 0 when there is no such transfer. */
export const mapOfTransfer = (id: number): number => findTransfer(id)?.mapId ?? 0;

export const leadsToNpc = (id: number): boolean => Boolean(findTransfer(id)?.npcId);

/** Flies to the map of a transfer. */
export function flyByTransfer(id: number): void {
  const transfer = findTransfer(id);
  if (!transfer) return;
  const [x, y] = randomItem(transfer.randomPos) ?? [0, 0];
  SceneService.ins().reqInfoTran(transfer.mapId, x, y);
}

/** Flies to the map of a transfer. If it leads to an NPC, the player talks to it on arrival. */
export function reqPlayerPanelTrans(id: number): void {
  const { mapId = 0, npcId = 0 } = findTransfer(id) ?? {};
  if (!npcId) {
    flyByTransfer(id);
    return;
  }
  journey.travelTo({
    map: mapId,
    travel: () => flyByTransfer(id),
    onArrival: () => TaskTraceModel.ins().clickNpc(npcId),
  });
}

/** Starts an automatic fight at the cell `tx`, `ty` of a map. From another map the player flies to the cell `x`, `y` first. */
export function reqTransToRunPoint(scene: number, x: number, y: number, tx: number, ty: number): void {
  const fly = () => SceneService.ins().reqInfoTran(scene, x, y);
  followOn(scene, fly, [TEXTLINK_MONSTER_AUTOFIGHT, scene, tx, ty].join());
}
