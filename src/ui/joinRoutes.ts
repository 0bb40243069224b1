import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import type { BaseView } from '../core/windows/BaseView';
import { journey } from '../model/map/journey';
import { leadsToNpc, mapOfTransfer, reqPlayerPanelTrans, reqTransToRunPoint } from '../world/travel';
import { closeOnArrival } from './closeOnArrival';

/**
 * Describes how players join an activity, if they do more than travel to its map. An activity is known by its route, a
 * number that stays the same when the table `DailyAct` lists the activity several times.
 */
interface JoinRoute {
  /** Returns a text that tells the player why he can't join now; undefined if he can. */
  refusal?(): string | undefined;
  /** Whether joining only opens a window. The player then stays on his map. */
  isWindow?: boolean;
  /** Joins the activity, in place of the usual trip. */
  join?(): void;
  /** Ids of the activity's maps. By default, it is the map to which the trip leads. */
  maps?: readonly number[];
}

/** The place on a map where the player fights during an activity. */
interface JoinPlace {
  scene: number;
  x: number;
  y: number;
}

/**
 * For each activity (by its route): the row of the table `PlayerPanelTrans` with the trip that takes the player there.
 */
const TRIPS: Readonly<Record<number, number>> = {
  101: 33,
  103: 29,
  104: 27,
  106: 194,
  107: 182,
  108: 27,
  109: 30,
  112: 177,
  113: 32,
  115: 192,
  119: 194,
  125: 6,
};

/** Number (route) of the activity in which players get red bags. */
export const RED_BAGS = 114;

/** The activities that are joined in a special way, by their routes. Features add theirs. */
export const joinRoutes = new Map<number, JoinRoute>();

/** Ids of the maps on which an activity takes place; empty if it has no map of its own. */
function mapsOf(route: number): readonly number[] {
  const maps = joinRoutes.get(route)?.maps;
  if (maps) return maps;
  const map = mapOfTransfer(TRIPS[route] ?? 0) || ConfigData.ins().DailyAct[route]?.mapid;
  return map ? [map] : [];
}

/** Whether an activity takes place on a map. The main city doesn't count, because players are there for other reasons. */
export function isActivityMap(scene = GConst.curSceneId): boolean {
  if (scene === GConst.SCENE_MAIN_CITY) return false;
  const listed = Object.keys({ ...TRIPS, ...ConfigData.ins().DailyAct }).map(Number);
  return [...joinRoutes.keys(), ...listed].some((route) => mapsOf(route).includes(scene));
}

/** Whether the player is on the map to which the usual trip leads, so that he can walk the rest of the way. */
function canWalk(route: number, place: JoinPlace | undefined): boolean {
  if (joinRoutes.get(route)?.join) return false;
  if (place) return place.scene === GConst.curSceneId;
  const trip = TRIPS[route] ?? 0;
  return leadsToNpc(trip) && mapOfTransfer(trip) === GConst.curSceneId;
}

/** The reason why the player can't join an activity now; undefined if he can. */
function findRefusal(route: number, isWalk: boolean): string | undefined {
  const special = joinRoutes.get(route);
  // If the player is on a later map of the activity, another trip would take him back to its first map.
  const isThere = !isWalk && !special?.isWindow && mapsOf(route).includes(GConst.curSceneId);
  return isThere ? '已处于此地图，请勿重复点击' : special?.refusal?.();
}

/**
 * Lets the player join an activity that he has chosen in a window, or tells him why he can't. `place` is where he
 * fights, if the activity has such a place. The window `from` closes when he has joined.
 */
export function joinActivity(route: number, from: BaseView | null = null, place?: JoinPlace): void {
  const isWalk = canWalk(route, place);
  const refusal = findRefusal(route, isWalk);
  if (refusal) {
    notices.tip(refusal);
    return;
  }
  const special = joinRoutes.get(route);
  const join = () => {
    if (special?.join) special.join();
    else if (place) goTo(place);
    else reqPlayerPanelTrans(TRIPS[route] ?? 0);
  };
  if (special?.isWindow || isWalk) {
    join();
    from?.hide();
    return;
  }
  closeOnArrival(from);
  journey.leave(join);
}

/** Takes the player to the entrance of a map, from where he walks to a place and fights. */
function goTo({ scene, x, y }: JoinPlace): void {
  const { repopX, repopY } = ConfigData.ins().WorldMapInfo[scene] ?? {};
  if (repopX && repopY) reqTransToRunPoint(scene, repopX, repopY, x, y);
}
