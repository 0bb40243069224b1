/*
 * Handles a click on the help button: it sends the player's cell to the dungeon model and posts a
 * call for help in the guild's chat. The two parts differ in pace, because only the chat message
 * has to wait for a countdown. That countdown belongs to the module, so it is shared by all
 * bosses.
 */
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import type { SceneMonsterPro } from '../../../figures/records';
import { neighbours } from '../../../model/neighbours';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { Chat } from '../../chat/Chat';
import { ChatService } from '../../chat/ChatService';
import { helpCall } from '../../chat/chatMarkup';

const PAUSE_SECONDS = 5;
const owner = {};
/** Until the chat may be asked again. */
let secondsLeft = 0;

/** Asks the guild for help with a boss; its chat hears of it once in five seconds. */
export function askForHelp({ name }: SceneMonsterPro): void {
  const { dungeon } = neighbours;
  if (!dungeon.isCanHelp()) {
    notices.tip('协助者无法请求协助');
    return;
  }
  const cell = BaseSceneManager.myPlayer?.logicPos;
  // Comes before the check of the countdown, so the position is sent even when the chat must wait.
  if (cell) dungeon.reqCMD2705(cell.x, cell.y);
  if (secondsLeft > 0) {
    notices.tip(`${secondsLeft}秒后可再次发起协助`);
    return;
  }
  const { id, name: me } = RoleModel.ins().info;
  ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_FACTION, helpCall(me, name, GConst.curSceneId, id));
  secondsLeft = PAUSE_SECONDS;
  // No second loop can start while one runs, since `secondsLeft` reaches 0 only in the call that
  // clears the timer.
  TimerManager.loop(1000, owner, count);
}

function count(): void {
  secondsLeft--;
  if (secondsLeft === 0) TimerManager.clear(owner, count);
}
