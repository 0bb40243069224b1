import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { M2666Server } from '../../../../net/M2666Server';

/** Type of the messages in which the server calls players to a world boss. */
const CALL = 19;
/** Type of the messages about the fight that follows. */
const FIGHT = 20;
/** Sub-command of `FIGHT` with which the client says that it is ready. */
const READY = 6;
/** Sub-command of `FIGHT` with which the client returns the winner's name. */
const WINNER = 2;
/** Sub-command of `FIGHT` with which the server sends the winner's name. */
const FIGHT_WON = 8;

const foldTasks = () => Observer.ins().notify(operationEvents.SHOW_TASK_TRACE, [false]);

/** Registers the handlers for the server's calls to world bosses. */
export function handleSummons(): void {
  const server = M2666Server.ins();
  server.onReply(CALL, 1, (_text, fields) => openBosses(fields));
  server.onReply(FIGHT, 1, startFight);
  server.onReply(FIGHT, FIGHT_WON, (_text, fields) =>
    server.ask(FIGHT, WINNER, JSON.stringify({ name: fields?.name })),
  );
}

/** The server calls the player: shows him the bosses, or tells him why he may not come. */
function openBosses(fields: Readonly<Record<string, unknown>> | null): void {
  if (fields?.ret !== 0) {
    M2666Server.ins().showRefusal(Number(fields?.ret));
    return;
  }
  foldTasks();
  ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
}

function startFight(): void {
  foldTasks();
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
  M2666Server.ins().ask(FIGHT, READY, '{}');
}
