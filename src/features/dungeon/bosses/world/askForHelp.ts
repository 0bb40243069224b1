import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { TimerManager } from '../../../../core/TimerManager';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { BaseSceneManager } from '../../../../world/BaseSceneManager';
import { Chat } from '../../../chat/Chat';
import { ChatService } from '../../../chat/ChatService';
import { helpCall } from '../../../chat/chatMarkup';
import { WorldBossService } from './WorldBossService';

const PAUSE_SECONDS = 5;
const owner = {};
/** Until the chat may be asked again. */
let secondsLeft = 0;

/** Calls the guild to the world boss of the own map; its chat hears of it once in five seconds. */
export function askForHelp(): void {
  const model = WorldBossModel.ins();
  const boss = model.getWorldBossInfo(GConst.curSceneId);
  if (!boss) {
    notices.tip('不在地图内，无法请求协助');
    return;
  }
  if (!model.isCanHelp()) {
    notices.tip('协助者无法请求协助');
    return;
  }
  const cell = BaseSceneManager.myPlayer?.logicPos;
  if (cell) WorldBossService.ins().callForHelp(cell.x, cell.y);
  const { id, name, guildid } = RoleModel.ins().info;
  if (!guildid) return;
  if (secondsLeft > 0) {
    notices.tip(`${secondsLeft}秒后可再次发起协助`);
    return;
  }
  const call = helpCall(name, boss.monsterName, GConst.curSceneId, id);
  ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_FACTION, call);
  secondsLeft = PAUSE_SECONDS;
  TimerManager.loop(1000, owner, count);
}

function count(turns = 1): void {
  secondsLeft = Math.max(secondsLeft - turns, 0);
  if (secondsLeft === 0) TimerManager.clear(owner, count);
}
