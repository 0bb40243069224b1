import { EnumPlayerAction } from '../../core/enums';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { serverNow } from '../../core/serverDate';
import { ZelLang } from '../../core/texts/ZelLang';
import { BiaoCheEvents, EscortModel } from '../../model/map/EscortModel';
import { isPKLootMap } from '../../model/map/mapKinds';
import { PKLootModel } from '../../model/map/PKLootModel';
import { PKLootService } from '../../model/map/PKLootService';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneService } from '../../world/SceneService';

const LOOT_DIG = 1;

/** What is done where the player has gone; true when that begins something that goes on. */
export type Arrival = (targetId: number) => boolean;

/** By the action that was the goal. Automatic fights and pick-up add theirs. */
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

/** Goals after which the player stands before it goes on. */
export const STANDS_FIRST: ReadonlySet<string> = new Set([
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT,
  EnumPlayerAction.AUTO_RAND_KILL_MONSTER,
  EnumPlayerAction.KILL_MONSTER_ENTRYID,
]);

function dig(id: number): boolean {
  const { info } = BaseSceneManager.assets.getCollectObj(id) ?? {};
  if (!info || info.isDeadState) return false;
  if (info.digtime > 0 && serverNow() <= info.digtime) {
    notices.tip('其他玩家正在采集中');
  } else if (isPKLootMap()) {
    if (PKLootModel.ins().getHasTimes(LOOT_DIG) > 0) PKLootService.ins().reqCollectTime(id);
    else notices.tip(ZelLang.getLang('lootTips4'));
  }
  return false;
}
