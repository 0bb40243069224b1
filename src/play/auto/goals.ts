/*
 * Maps automatic actions to what happens on arrival: the pickup handler requests the item and
 * returns false, while the others begin a fight and return true.
 */
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import type { ARRIVALS, Arrival } from '../actions/arrivals';
import { ItemPickUpManager } from './ItemPickUpManager';
import { OnHookManager } from './OnHookManager';

/**
 * Ignores the argument of the arrival, so the fight accepts more than one kind of monster.
 */
const hunt: Arrival = () => {
  OnHookManager.ins.autoKillMonster();
  return true;
};

/** What the player does by itself where it has gone: pick up, and fight. */
export const AUTO_GOALS: typeof ARRIVALS = {
  [EnumPlayerAction.EXECUTE_ACTION_PICK]: (id) => {
    if (BaseSceneManager.assets.isItemExsit(id)) ItemPickUpManager.ins.reqPickItem(id);
    return false;
  },
  [EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT]: hunt,
  [EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT]: hunt,
  [EnumPlayerAction.AUTO_RAND_KILL_MONSTER]: hunt,
  [EnumPlayerAction.KILL_MONSTER_ENTRYID]: (entry) => {
    // Must come first: `start` resets the purpose that the next call sets.
    if (ConfigData.ins.Boss[entry]) OnHookManager.ins.start();
    OnHookManager.ins.autoKillMonsterByEntery(entry);
    return true;
  },
};
