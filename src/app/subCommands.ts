import { BattleManager } from '../combat/battle/BattleManager';
import { operationEvents } from '../core/events/operationEvents';
import { Observer } from '../core/Observer';
import { registries } from '../core/registries';
import { M2666Server } from '../net/M2666Server';
import { RoleModel } from '../role/RoleModel';

/** The mark and the letters of what floats up when somebody recovers. */
const RECOVERED = 26;
const LETTERS = 12;
const NOBODY = -1;

/** Replies of the signed channel that features answer which know nothing of it. */
export function answerSubCommands(): void {
  registries.services.add(43, 'replies of sub-commands', () => {
    M2666Server.ins().answer(140, 1, (_text, fields) => {
      if (!fields) return;
      RoleModel.ins().info.loginday = Number(fields.logindays) || 0;
      Observer.ins().notify(operationEvents.ACTIVITY_RED_UPDATE);
    });
    M2666Server.ins().answer(79, 1, (_text, fields) => {
      if (!fields?.id || !fields.num) return;
      BattleManager.ins.recoverText(Number(fields.id), RECOVERED, NOBODY, `+${fields.num}`, LETTERS);
    });
  });
}
