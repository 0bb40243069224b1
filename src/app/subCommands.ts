import { registries } from '../core/registries';
import { M2666Server } from '../net/M2666Server';
import { BattleManager } from '../play/battle/BattleManager';

/** When a player regains health, a number floats up. This is the id of the picture before the number. */
const RECOVERY_STATE = 26;
/** The style of the digits with which regained health is written. */
const RECOVERY_TYPE = 12;
const NO_MONSTER = -1;
/** Type and subtype of the server's message that a player has regained health. */
const RECOVERY_MESSAGE = [79, 1] as const;

/** Shows how much health a player has regained, when the server sends it as a sub-command. */
export function answerSubCommands(): void {
  registries.services.add('replies of sub-commands', () => {
    M2666Server.ins().onReply(...RECOVERY_MESSAGE, (_text, fields) => {
      if (!fields?.id || !fields.num) return;
      BattleManager.ins().recoverText(
        Number(fields.id),
        RECOVERY_STATE,
        NO_MONSTER,
        `+${fields.num}`,
        RECOVERY_TYPE,
      );
    });
  });
}
