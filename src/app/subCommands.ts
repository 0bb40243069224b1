import { registries } from '../core/registries';
import { M2666Server } from '../net/M2666Server';
import { BattleManager } from '../play/battle/BattleManager';

/** The mark and the letters of what floats up when somebody recovers. */
const RECOVERED = 26;
const LETTERS = 12;
const NOBODY = -1;

/** Replies of the signed channel that features answer which know nothing of it. */
export function answerSubCommands(): void {
  registries.services.add('replies of sub-commands', () => {
    M2666Server.ins().onReply(79, 1, (_text, fields) => {
      if (!fields?.id || !fields.num) return;
      BattleManager.ins().recoverText(Number(fields.id), RECOVERED, NOBODY, `+${fields.num}`, LETTERS);
    });
  });
}
