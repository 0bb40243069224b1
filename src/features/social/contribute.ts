import { GConst } from '../../core/GConst';
import { provide } from '../../core/provide';
import { registries } from '../../core/registries';
import { playerMenus } from '../../ui/menus/playerMenus';
import { muteRules, nameLookups } from '../chat/people';
import { FriendEvent } from './friends/FriendEvent';
import { FriendModel } from './friends/FriendModel';
import { FriendService } from './friends/FriendService';
import { FriendWin } from './friends/FriendWin';
import { showRequest } from './friends/PlayAddTipView';
import { contribute as guilds } from './guild/contribute';
import { EmailEvent } from './mail/EmailEvent';
import { EmailModel } from './mail/EmailModel';
import { EmailService } from './mail/EmailService';
import { EmailWin } from './mail/EmailWin';
import { actOnPlayer } from './menus/playerActions';
import { playerMenu } from './menus/playerMenus';
import { contribute as rankings } from './rank/contribute';
import { contribute as teams } from './team/contribute';

/** Registers friends, enemies, blocked players, private chats, mail, teams, guilds and rankings. */
export function contribute(): void {
  teams();
  guilds();
  rankings();
  addFriendsAndMail();
  addPlayerMenus();
}

function addFriendsAndMail(): void {
  const { windows, icons, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_FRIEND, FriendWin);
  windows.register(GConst.WINDOW_MODULE_EMAIL, EmailWin);
  services.add('friends', () => FriendService.ins());
  services.add('mail', () => EmailService.ins());
  enterGameScene.add('friends', () => FriendModel.ins().init());
  enterGameScene.add('count of mail', () => EmailService.ins().askForCount());

  FriendModel.ins().requestOpened.add(showRequest);
  const hasRed = () => EmailModel.ins().hasRed() || FriendModel.ins().siliaogRed;
  icons.add(GConst.WINDOW_MODULE_EMAIL, { hasRed }, EmailEvent.GET_MAILNUM, FriendEvent.GET_CHAT_LIST_RED);
}

/**
 * Adds the menus for other players. Also tells the chat which players are blocked, and which ones can be found by
 * name.
 */
function addPlayerMenus(): void {
  provide(playerMenus, { entries: playerMenu, act: actOnPlayer });
  // Messages of blocked players aren't shown.
  muteRules.push((id) => FriendModel.ins().hasBlack(id));
  // In the chat, the player can write to friends, enemies and chat partners by their names.
  nameLookups.push((name) => FriendModel.ins().findByName(name));
}
