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

/** The page with ready-made phrases, in the window with emojis and items. */
const PHRASES = 2;

/** Registers the chat window and its services. */
export function contribute(): void {
  const { services, windows, interfaceReady } = registries;
  services.add('chat', () => ChatService.ins());
  windows.register(GConst.WINDOW_MODULE_CHAT, ChatWin);
  interfaceReady.add('chat', bindComponents);
  broadcastShown.add((text) => ChatService.ins().addSystemLine(text));
  otherSettings.chatEdit = {
    read: () => ChatModel.ins().getQuckMsg(PHRASES),
    restore: restorePhrases,
  };
}

function bindComponents(): void {
  Packages.bind(UI_ChatItemNode.URL, ChatItemNode);
  Packages.bind(UI_ChatTools.URL, ChatTools);
  Packages.bind(UI_ChatPlayerAlert.URL, ChatPlayerAlert);
}

/** Loads the phrases that the player has changed. If he has never changed any, loads those of the table. */
function restorePhrases(phrases: unknown): void {
  if (Array.isArray(phrases) && phrases.length > 0) ChatModel.ins().updateServerQuickAry(phrases.map(String));
  else ChatModel.ins().initQuick();
}
