import { GConst } from '../core/GConst';
import { BaseSceneManager } from './BaseSceneManager';

/** The way that the own player is on, and what he does at its end. */
let current: { map: number; then: () => void } | null = null;

/** Where the own player is bound, and what he does there: one journey at a time. */
export const journey = {
  /** The player came to this map for something: no hunt begins by itself. Until he leaves it. */
  hasPurpose: false,

  /** The map that he wants to reach; 0 while he is bound for nowhere. */
  get goal(): number {
    return current?.map ?? 0;
  },

  /** `travel` sets off; `then` runs once map and own record are there. Takes the place of the last journey. */
  to(map: number, travel: () => void, then: () => void): void {
    current = { map, then };
    travel();
  },

  /** The player wants something else, or can't get there. */
  callOff(): void {
    current = null;
  },

  /** The player can act where he is now; true when that was his goal. A map on the way keeps the journey. */
  arrive(): boolean {
    if (!current || current.map !== GConst.curSceneId || !BaseSceneManager.isReady) return false;
    const { then } = current;
    current = null;
    journey.hasPurpose = true;
    then();
    return true;
  },
};
