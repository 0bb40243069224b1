import { ConfigData } from '../core/ConfigData';
import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import type { BaseView } from '../core/windows/BaseView';
import { journey } from '../model/map/journey';
import { leadsToNpc, mapOfTransfer, reqPlayerPanelTrans, reqTransToRunPoint } from '../world/travel';
import { closeOnArrival } from './closeOnArrival';

/** What is special about joining an activity. */
interface JoinRoute {
  /** Why it can't be joined now, as the player is told; nothing when it can. */
  refusal?(): string | undefined;
  /** It opens a window: the player stays where he is. */
  isWindow?: boolean;
  /** How it is joined that isn't simply a place to go to. */
  join?(): void;
  /** Its maps, where it has more than the one to which players are led. */
  maps?: readonly number[];
}

/** Where the player fights, when the activity has a place of its own. */
interface JoinPlace {
  scene: number;
  x: number;
  y: number;
}

/** Rows of `PlayerPanelTrans` that lead to activities, by their route. */
const TRANSFERS: Readonly<Record<number, number>> = {
  ...{ 101: 33, 103: 29, 104: 27, 106: 194, 107: 182, 108: 27 },
  ...{ 109: 30, 112: 177, 113: 32, 115: 192, 119: 194, 125: 6 },
};

/** The red bags, by their route. */
export const RED_BAGS = 114;

/** Activities by their route; features add theirs. The others are places to go to. */
export const joinRoutes = new Map<number, JoinRoute>();

/** The maps of an activity that has some of its own. */
function mapsOf(route: number): readonly number[] {
  const map = mapOfTransfer(TRANSFERS[route] ?? 0) || ConfigData.ins().DailyAct[route]?.mapid;
  return joinRoutes.get(route)?.maps ?? (map ? [map] : []);
}

/** Whether players come to a map for an activity. */
export function isActivityMap(scene = GConst.curSceneId): boolean {
  const routes = [
    ...[...joinRoutes.keys()],
    ...Object.keys({ ...TRANSFERS, ...ConfigData.ins().DailyAct }).map(Number),
  ];
  return scene !== GConst.SCENE_MAIN_CITY && routes.some((route) => mapsOf(route).includes(scene));
}

/**
 * Brings the player to an activity, wherever he asks for it: calendar, list and reminder. What holds him on this map
 * says so or asks first. The window `from` which he chose it closes.
 */
export function joinActivity(route: number, from: BaseView | null = null, place?: JoinPlace): void {
  const way = joinRoutes.get(route);
  const transfer = TRANSFERS[route] ?? 0;
  const target = place?.scene ?? (leadsToNpc(transfer) ? mapOfTransfer(transfer) : 0);
  // Who has come further would be led back to where it begins.
  const mayWalk = target === GConst.curSceneId && !way?.join;
  const isThere = !mayWalk && !way?.isWindow && mapsOf(route).includes(GConst.curSceneId);
  const refusal = isThere ? '已处于此地图，请勿重复点击' : way?.refusal?.();
  if (refusal) {
    notices.tip(refusal);
    return;
  }
  const go = () => {
    if (way?.join) way.join();
    else if (place) goTo(place);
    else reqPlayerPanelTrans(transfer);
  };
  if (way?.isWindow || mayWalk) {
    go();
    from?.hide();
  } else {
    closeOnArrival(from);
    journey.leave(go);
  }
}

function goTo({ scene, x, y }: JoinPlace): void {
  const { repopX, repopY } = ConfigData.ins().WorldMapInfo[scene] ?? {};
  if (repopX && repopY) reqTransToRunPoint(scene, repopX, repopY, x, y);
}
