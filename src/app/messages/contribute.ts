/*
 * Enters the message display in the registries. contribute() only hands over functions; main.ts
 * runs the services after it, and the tip component is bound in the interfaceReady step.
 */
import { registries } from '../../core/registries';
import { UI_MessageTip } from '../../gen/Common';
import { Packages } from '../../toolkit';
import { GameMessage } from './GameMessage';
import { MessageTips } from './MessageTips';
import { MsgTipManager } from './MsgTipManager';

/** Brings the floating messages and the confirm dialog. */
export function contribute(): void {
  registries.services.add(0, 'notices', () => MsgTipManager.ins());
  registries.services.add(0, 'floating messages', () => GameMessage.ins);
  registries.interfaceReady.add(2, 'message tips', () => Packages.bind(UI_MessageTip.URL, MessageTips));
}
