import { EnumPlayerAction } from '../../core/enums';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { serverNow } from '../../core/serverDate';
import { Lang } from '../../core/texts/Lang';
import { BiaoCheEvents, EscortModel } from '../../model/map/EscortModel';
import { isPKLootMap } from '../../model/map/mapKinds';
import { PKLootModel } from '../../model/map/PKLootModel';
import { PKLootService } from '../../model/map/PKLootService';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneService } from '../../world/SceneService';

/** Id of the task of the loot maps that counts the objects which the player may dig up. */
const LOOT_DIG = 1;

/** What the player does when he has reached his goal. Returns true if that starts something longer, like a fight. */
export type Arrival = (targetId: number) => boolean;

/**
 * What the player does at his goal, by the action that led him there. The automatic fight and the pick-up add theirs.
 */
export const ARRIVALS: Partial<Record<string, Arrival>> = {
  [EnumPlayerAction.TEXTLINK_TRACE_NPC]: (id) => {
    if (EscortModel.ins().isPaidBy(id)) Observer.ins().notify(BiaoCheEvents.SHOW_REWARD);
    else TaskTraceModel.ins().clickNpc(id);
    return false;
  },
  [EnumPlayerAction.EXECUTE_ACTION_SET_PATHS]: (id) => {
    if (id !== 0) TaskTraceModel.ins().clickNpc(id);
    return false;
  },
  [EnumPlayerAction.EXECUTE_ACTION_TRANSIT]: (id) => {
    SceneService.ins().clickPort(id);
    return false;
  },
  [EnumPlayerAction.TEXTLINK_TRACE_COLLECT]: dig,
};

/** Actions after which the player stops before he does what he came for. */
export const STANDS_FIRST: ReadonlySet<string> = new Set([
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT,
  EnumPlayerAction.AUTO_RAND_KILL_MONSTER,
  EnumPlayerAction.KILL_MONSTER_ENTRYID,
]);

/** Digs up an object on a loot map, or tells the player why he can't. Returns false: nothing longer starts. */
function dig(id: number): boolean {
  const info = BaseSceneManager.assets.getCollectObj(id)?.info;
  if (!info || info.isDeadState) return false;
  if (info.digtime > 0 && serverNow() <= info.digtime) {
    notices.tip('其他玩家正在采集中');
  } else if (isPKLootMap()) {
    if (PKLootModel.ins().getHasTimes(LOOT_DIG) > 0) PKLootService.ins().reqCollectTime(id);
    else notices.tip(Lang.get('lootTips4'));
  }
  return false;
}
