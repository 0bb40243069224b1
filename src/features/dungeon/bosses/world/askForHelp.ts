import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { TimerManager } from '../../../../core/TimerManager';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { BaseSceneManager } from '../../../../world/BaseSceneManager';
import { Chat } from '../../../chat/Chat';
import { ChatService } from '../../../chat/ChatService';
import { helpCall } from '../../../chat/playerText';
import { WorldBossService } from './WorldBossService';

/** Seconds between two messages in the guild's chat. */
const PAUSE_SECONDS = 5;
/** The object to which the timer of this file belongs. */
const owner = {};
/** Seconds until the next message in the chat is allowed. */
let secondsLeft = 0;

/**
 * Calls the player's guild for help against the world boss on the present map. Each call is sent to the server, but the
 * guild's chat shows only one in five seconds.
 */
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
  if (RoleModel.ins().info.guildid) writeToGuild(boss.monsterName);
}

function writeToGuild(bossName: string): void {
  if (secondsLeft > 0) {
    notices.tip(`${secondsLeft}秒后可再次发起协助`);
    return;
  }
  const { id, name } = RoleModel.ins().info;
  const call = helpCall(name, bossName, GConst.curSceneId, id);
  ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_FACTION, call);
  secondsLeft = PAUSE_SECONDS;
  TimerManager.loop(1000, owner, countDown);
}

function countDown(seconds = 1): void {
  secondsLeft = Math.max(secondsLeft - seconds, 0);
  if (secondsLeft === 0) TimerManager.clear(owner, countDown);
}
