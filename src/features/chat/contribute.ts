import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { UI_ChatItemNode, UI_ChatPlayerAlert, UI_ChatTools } from '../../gen/Main';
import { otherSettings } from '../../model/settings/otherSettings';
import { Packages } from '../../toolkit';
import { broadcastShown } from '../messages/BroadcastSchedule';
import { ChatItemNode } from './ChatItemNode';
import { ChatModel } from './ChatModel';
import { ChatPlayerAlert } from './ChatPlayerAlert';
import { ChatService } from './ChatService';
import { ChatTools } from './ChatTools';
import { ChatWin } from './ChatWin';

const OWN_PHRASES = 2;

/** Brings the chat and all that the server says in words. */
export function contribute(): void {
  registries.services.add('chat', () => ChatService.ins());
  registries.windows.register(GConst.WINDOW_MODULE_CHAT, ChatWin);
  registries.interfaceReady.add('chat', () => {
    Packages.bind(UI_ChatItemNode.URL, ChatItemNode);
    Packages.bind(UI_ChatTools.URL, ChatTools);
    Packages.bind(UI_ChatPlayerAlert.URL, ChatPlayerAlert);
  });
  broadcastShown.add((text) => ChatService.ins().tellSystem(text));
  otherSettings.chatEdit = {
    read: () => ChatModel.ins().getQuckMsg(OWN_PHRASES),
    restore(phrases) {
      if (Array.isArray(phrases) && phrases.length > 0)
        ChatModel.ins().updateServerQuickAry(phrases.map(String));
      else ChatModel.ins().initQuick();
    },
  };
}
