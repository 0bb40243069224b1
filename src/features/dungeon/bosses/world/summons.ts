import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { M2666Server } from '../../../../net/M2666Server';

/** Kinds of the signed channel: what is said of world bosses, and of their end. */
const [CALL, FIGHT] = [19, 20];
const [READY, WINNER] = [6, 2];

const foldTasks = () => Observer.ins().notify(operationEvents.SHOW_TASK_TRACE, [false]);

/** Lets the server call the player to world bosses, and say who has won. */
export function hearSummons(): void {
  const server = M2666Server.ins();
  server.onReply(CALL, 1, (_text, fields) => {
    if (fields?.ret !== 0) {
      server.showRefusal(Number(fields?.ret));
      return;
    }
    foldTasks();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
  });
  server.onReply(FIGHT, 1, () => {
    foldTasks();
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
    server.ask(FIGHT, READY, '{}');
  });
  server.onReply(FIGHT, 8, (_text, fields) =>
    server.ask(FIGHT, WINNER, JSON.stringify({ name: fields?.name })),
  );
}
