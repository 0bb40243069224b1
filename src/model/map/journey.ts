import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { EscortModel } from './EscortModel';
import { IllusionStay } from './IllusionStay';

/**
 * Takes the player to another map: asks the server for it, or starts a walk. Returns false if that is refused at once.
 */
type Travel = () => unknown;

/** A trip to another map. */
interface Trip {
  /** Id of the map that the player wants to reach. */
  map: number;
  travel: Travel;
  /** What the player does on the map. Returns false when there was nothing to do. */
  onArrival: () => unknown;
}

/** The map that the player travels to, and what he does there; null when he isn't travelling. */
let current: Pick<Trip, 'map' | 'onArrival'> | null = null;
/** Whether a `travel` function is running. If it starts a journey itself, the player isn't asked a second time. */
let isLeaving = false;
let hasPurpose = false;
/** Whether the player has set out for another map himself, and hasn't arrived there yet. */
let hasSetOut = false;
/** Whether the player has gone to the present map himself. False after a login, a revival or the end of a dungeon. */
let hasComeHimself = false;

function startTravel(travel: Travel): unknown {
  const wasLeaving = isLeaving;
  isLeaving = true;
  try {
    return travel();
  } finally {
    isLeaving = wasLeaving;
  }
}

/**
 * In the illusion realm, asks the player whether he wants to leave, because he loses the time that he has paid for.
 * `leave` runs when he agrees. Returns whether he was asked.
 */
function askToLeaveIllusion(leave: () => void): boolean {
  const stay = IllusionStay.ins();
  const isStaying = stay.isInMultiTreasureMap();
  if (isStaying) stay.showExitConfirmAlert(leave);
  return isStaying;
}

/**
 * A player who escorts a cart can't change maps, because he would lose the cart. Shows him a message and returns true.
 * Returns false if he escorts none.
 */
function refuseWhileEscorting(): boolean {
  const isEscorting = EscortModel.ins().isYaBiaoing();
  if (isEscorting) notices.tip('当前正在运镖，无法切换地图');
  return isEscorting;
}

/**
 * The player's way to another map. Everything that takes him to another map goes through here. There is one journey at
 * a time: a new one replaces the last, and any other action of the player cancels it.
 */
export const journey = {
  /** Whether the player came to this map in order to do something here. Then no automatic fight starts by itself. */
  get hasPurpose(): boolean {
    return hasPurpose;
  },

  /** Whether the player has gone to this map himself, but neither for a task nor for a boss. */
  get isStroll(): boolean {
    return hasComeHimself && !hasPurpose;
  },

  /** Id of the map that the player travels to; 0 when he isn't travelling. */
  get goal(): number {
    return current?.map ?? 0;
  },

  /** Whether a `travel` function is running: it may start the actions with which a new journey begins. */
  get isSettingOut(): boolean {
    return isLeaving;
  },

  /** Whether the player can leave this map without a question and without losing anything. */
  get isFree(): boolean {
    return !IllusionStay.ins().isInMultiTreasureMap() && !EscortModel.ins().isYaBiaoing();
  },

  /**
   * Runs `travel`. If the player would lose something by leaving the map, he is asked first. `map` is the id of the map
   * to which `travel` leads: the player isn't asked if he is already there. Returns false when the player can't leave
   * or is still being asked.
   */
  leave(travel: Travel, map = 0): boolean {
    if (isLeaving) {
      travel();
      return true;
    }
    const isOtherMap = map !== GConst.curSceneId;
    const go = () => {
      current = null;
      hasSetOut = isOtherMap;
      startTravel(travel);
    };
    current = null;
    if (isOtherMap && (askToLeaveIllusion(go) || refuseWhileEscorting())) return false;
    go();
    return true;
  },

  /** Runs `travel` without a question: for exit buttons, which have asked the player already. */
  leaveUnasked(travel: Travel): void {
    current = null;
    hasSetOut = false;
    startTravel(travel);
  },

  /** Starts a journey. `onArrival` runs when the new map and the player's own data have arrived. */
  travelTo({ map, travel, onArrival }: Trip): void {
    journey.leave(() => {
      current = { map, onArrival };
      if (travel() === false) current = null;
    }, map);
  },

  /** Runs `onArrival` on the map: at once if the player is there, otherwise after a journey. */
  doOnMap({ map, travel, onArrival }: Trip): void {
    if (map !== GConst.curSceneId) {
      journey.travelTo({ map, travel, onArrival });
      return;
    }
    current = null;
    hasPurpose = onArrival() !== false;
  },

  /**
   * Uses `travel` to take the player to a map to which he would otherwise walk. His journey goes on from there. Returns
   * false if he stays on this map, or must answer a question first.
   */
  takeShortcut(travel: Travel): boolean {
    const before = current;
    const go = () => {
      travel();
      current = before;
    };
    const hasLeft = journey.leave(go, before?.map);
    // A player who can't leave now keeps his journey, and walks.
    if (!hasLeft) current = before;
    return hasLeft;
  },

  /** Remembers where the player is walking to. `onArrival` runs when he arrives on that map. */
  setGoal(map: number, onArrival: () => unknown): void {
    current = { map, onArrival };
  },

  /** Takes the next part of the present journey, for example through a portal. */
  continueBy(travel: Travel): void {
    const before = current;
    const go = () => {
      current = before;
      hasSetOut = true;
      if (startTravel(travel) === false) current = null;
    };
    // While the player is being asked there is no journey; it continues only if he agrees.
    if (askToLeaveIllusion(go)) current = null;
    else go();
  },

  /**
   * Ends the journey, because the player does something else or can't get there. Does nothing inside a `travel` call.
   */
  cancel(): void {
    if (!isLeaving) current = null;
  },

  /**
   * The player can act on a new map. Runs `onArrival` if it is the goal of the journey, and returns whether it was. On
   * a map along the way the journey continues.
   */
  arrive(): boolean {
    if (!current || current.map !== GConst.curSceneId) return false;
    const { onArrival } = current;
    current = null;
    hasPurpose = onArrival() !== false;
    return true;
  },

  /** The player has found something to do on this map, such as his main task. */
  findPurpose(): void {
    hasPurpose = true;
  },

  /** The player leaves the map: whatever he came for is over. */
  forgetPurpose(): void {
    hasPurpose = false;
    hasComeHimself = hasSetOut;
    hasSetOut = false;
  },
};
