import { ConfigData } from '../core/ConfigData';
import { EnumPlayerAction } from '../core/enums';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { GConst } from '../core/GConst';
import { GOperation } from '../core/GOperation';
import { firstBy } from '../core/lookups';
import { Observer } from '../core/Observer';
import { ArrayUtils } from '../core/random';
import { TaskTraceModel } from '../model/task/TaskTraceModel';
import { SceneEvent } from './events';
import { journey } from './journey';
import { SceneService } from './SceneService';

const { TEXTLINK_TRACE_NPC, TEXTLINK_MONSTER_AUTOFIGHT } = EnumPlayerAction;

/** Follows a link on a map; from another one the player travels there first. */
export function followOn(map: number, travel: () => void, link: string): void {
  const follow = () => GOperation.opLinkText(link);
  if (map === GConst.curSceneId) follow();
  else journey.to(map, travel, follow);
}

/** Travels to where one arrives on a map. */
export function goToMap(map: number): void {
  const row = ConfigData.ins().WorldMapInfo[map];
  if (row) SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
}

export const goHome = (): void => goToMap(GConst.SCENE_MAIN_CITY);

/** Walks to somebody in the main city; from another map the player is taken there first, out of any fight. */
export function goToCityNpc(npc: number): void {
  const leave = () => {
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    goHome();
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

/** Flies a way of the table `PlayerPanelTrans`. */
export function flyBy(id: number): void {
  const way = wayOf(id);
  if (!way) return;
  const [x, y] = ArrayUtils.randomItem(way.randomPos) ?? [0, 0];
  SceneService.ins().reqInfoTran(way.mapId, x, y);
}

/** Flies such a way, and talks to whom it leads to. */
export function reqPlayerPanelTrans(id: number): void {
  const { mapId = 0, npcId = 0 } = wayOf(id) ?? {};
  if (npcId)
    journey.to(
      mapId,
      () => flyBy(id),
      () => TaskTraceModel.ins().clickNpc(npcId),
    );
  else flyBy(id);
}

/** Goes to a place, on another map if need be, and fights at the next. */
export function reqTransToRunPoint(scene: number, x: number, y: number, tx: number, ty: number): void {
  const fly = () => SceneService.ins().reqInfoTran(scene, x, y);
  followOn(scene, fly, [TEXTLINK_MONSTER_AUTOFIGHT, scene, tx, ty].join());
}
