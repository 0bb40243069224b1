import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { EscortModel } from './EscortModel';
import { IllusionStay } from './IllusionStay';

/** What the player asks for or begins to get there; false when it is refused at once. */
type Travel = () => unknown;

/** Where the own player is bound, and what he does there; false when there was nothing to do. */
let current: { map: number; then: () => unknown } | null = null;
/** He is being let out: all that follows from it belongs to the same journey, and asks no second time. */
let isLeaving = false;
let hasPurpose = false;

function letOut(travel: Travel): unknown {
  const before = isLeaving;
  isLeaving = true;
  try {
    return travel();
  } finally {
    isLeaving = before;
  }
}

/** Minutes that are paid for are lost by leaving: the player is asked. `leave` runs once he agrees. */
function asksFirst(leave: () => void): boolean {
  const stay = IllusionStay.ins();
  const isStaying = stay.isInMultiTreasureMap();
  if (isStaying) stay.showExitConfirmAlert(leave);
  return isStaying;
}

/** A hired cart is lost unless the player goes along with it, on foot. */
function isHeld(): boolean {
  const isEscorting = EscortModel.ins().isYaBiaoing();
  if (isEscorting) notices.tip('当前正在运镖，无法切换地图');
  return isEscorting;
}

/**
 * The one door to other maps: whatever takes the own player there passes it, one journey at a time. Whoever sets out
 * takes the place of the last journey; whatever else the player begins ends it.
 */
export const journey = {
  /** The player came to this map for something: no hunt begins by itself. Until he leaves it. */
  get hasPurpose(): boolean {
    return hasPurpose;
  },

  /** The map that he wants to reach; 0 while he is bound for nowhere. */
  get goal(): number {
    return current?.map ?? 0;
  },

  /** Nothing holds him on this map, and he would lose nothing by leaving it. */
  get isFree(): boolean {
    return !IllusionStay.ins().isInMultiTreasureMap() && !EscortModel.ins().isYaBiaoing();
  },

  /**
   * Lets the player go wherever `travel` takes him. What holds him here says so or asks first, unless it is to a place
   * on this map. @returns whether he is on his way.
   */
  leave(travel: Travel, map = 0): boolean {
    if (isLeaving) {
      travel();
      return true;
    }
    const go = () => {
      current = null;
      letOut(travel);
    };
    current = null;
    if (map !== GConst.curSceneId && (asksFirst(go) || isHeld())) return false;
    go();
    return true;
  },

  /** The same for the way out of a place, which has asked the player already. */
  quit(travel: Travel): void {
    current = null;
    letOut(travel);
  },

  /** `travel` sets off to a map; `then` runs once map and own record are there. */
  to(map: number, travel: Travel, then: () => unknown): void {
    journey.leave(() => {
      current = { map, then };
      if (travel() === false) current = null;
    }, map);
  },

  /** The player wants to do something on a map: at once when he is there, else he travels first. */
  be(map: number, travel: Travel, then: () => unknown): void {
    if (map !== GConst.curSceneId) {
      journey.to(map, travel, then);
      return;
    }
    current = null;
    hasPurpose = then() !== false;
  },

  /**
   * `travel` takes him where he would have walked; whatever else it is for, he goes on to his goal from there.
   * @returns false when he stays here, at least until he has answered.
   */
  hurry(travel: Travel): boolean {
    const here = current;
    const go = () => {
      travel();
      current = here;
    };
    const hasLeft = journey.leave(go, here?.map);
    // Whoever is held walks on.
    if (!hasLeft) current = here;
    return hasLeft;
  },

  /** He walks to the next map. */
  walk(map: number, then: () => unknown): void {
    current = { map, then };
  },

  /** The next stretch of the journey that he is on, if any: through a portal, or led by somebody. */
  goOn(travel: Travel): void {
    const here = current;
    const go = () => {
      current = here;
      if (letOut(travel) === false) current = null;
    };
    // Whoever would rather stay isn't led on when he comes there later.
    if (asksFirst(go)) current = null;
    else go();
  },

  /** The player wants something else, or can't get there. What he does to get there ends nothing. */
  callOff(): void {
    if (!isLeaving) current = null;
  },

  /** The player can act where he is now; true when that was his goal. A map on the way keeps the journey. */
  arrive(): boolean {
    if (!current || current.map !== GConst.curSceneId) return false;
    const { then } = current;
    current = null;
    hasPurpose = then() !== false;
    return true;
  },

  /** The map is left: what he came for stays behind. */
  depart(): void {
    hasPurpose = false;
  },
};
