import { EnumPlayerAction } from '../core/enums';
import { GConst } from '../core/GConst';
import { PKLootModel } from '../model/map/PKLootModel';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { OnHookManager } from './auto/OnHookManager';

/** The kind of the chests on the loot map: a `clientType` of `PkActivity`. All other kinds are monsters. */
const CHESTS = 3;

/**
 * Lets the player walk to the nearest chest or monster of a kind on the loot map. There he digs up the chest, or attacks
 * the monster. Returns false if the map has none.
 */
export function goToLoot(type: number): boolean {
  const target = PKLootModel.ins().getNearbyByType(type, BaseSceneManager.myPlayer.logicPos);
  if (!target) return false;
  const { uid, entry, x, y } = target;
  const { TEXTLINK_TRACE_COLLECT, TEXTLINK_TRACE_AUTOFIGHT } = EnumPlayerAction;
  OnHookManager.ins().stop();
  const actions = ActMyseflManager.ins();
  if (type === CHESTS) actions.executeAction(TEXTLINK_TRACE_COLLECT, GConst.curSceneId, x, y, uid);
  else actions.executeAction(TEXTLINK_TRACE_AUTOFIGHT, GConst.curSceneId, x, y, entry);
  return true;
}
