import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { playerMenus } from '../../ui/menus/playerMenus';
import { acquaintances, unheard } from '../chat/people';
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

/** Brings friends, enemies, blocked players, private chats, mail, teams and guilds. */
export function contribute(): void {
  teams();
  guilds();
  rankings();
  const { windows, icons, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_FRIEND, FriendWin);
  windows.register(GConst.WINDOW_MODULE_EMAIL, EmailWin);
  services.add('friends', () => FriendService.ins());
  services.add('mail', () => EmailService.ins());
  enterGameScene.add('friends', () => FriendModel.ins().init());
  enterGameScene.add('count of mail', () => EmailService.ins().askForCount());

  FriendModel.ins().requestOpened.add(showRequest);
  Object.assign(playerMenus, { entries: playerMenu, act: actOnPlayer });
  const hasNews = () => EmailModel.ins().hasRed() || FriendModel.ins().siliaogRed;
  const news = [EmailEvent.GET_MAILNUM, FriendEvent.GET_CHAT_LIST_RED] as const;
  icons.add(GConst.WINDOW_MODULE_EMAIL, { hasRed: hasNews }, ...news);

  unheard.push((id) => FriendModel.ins().hasBlack(id));
  acquaintances.push((name) => FriendModel.ins().findByName(name));
}
