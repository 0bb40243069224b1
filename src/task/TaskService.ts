import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { WindowManager } from '../core/WindowManager';
import { BaseService } from '../net/BaseService';
import { Commands } from '../net/Commands';
import type { GameByteArray } from '../net/GameByteArray';

/** Window ids that the server names but the client doesn't open. */
const IGNORED = new Set([60, 143, 247, 248, 249]);
const WELCOME = 99;

/** Hears which windows the server wants open. */
export class TaskService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1989, this.onOpenWindow);
    Observer.ins().register(operationEvents.SEND_M2402, this, this.onSendM2402);
    Observer.ins().register(operationEvents.SEND_M2409, this, this.sendM2409);
  }

  /** Chooses one of the things that somebody offers in a talk; links give the numbers as texts. */
  onSendM2402(npc: string | number, option: string | number): void {
    this.sendToServer(Commands.C1982, this.getBytes().writeUint32(Number(npc)).writeUint32(Number(option)));
  }

  /** Asks for a window; the server answers with the one to open. */
  sendM2409(a: string | number, b: string | number): void {
    this.sendToServer(Commands.C1989, this.getBytes().writeInt16(Number(a)).writeInt16(Number(b)));
  }

  private onOpenWindow(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() !== 0) return;
    const id = payload.readUint16();
    if (id === WELCOME) {
      // Before the tables are there, the first map opens it.
      GConst.isFirstGame = !GConst.configLoadingOk;
      if (GConst.configLoadingOk) WindowManager.ins().openWindow(GConst.WINDOW_MODULE_WELCOME);
    } else if (!IGNORED.has(id)) {
      WindowManager.ins().openWindow(id, [payload.readUint8(), payload.readUint8(), payload.readUint8()]);
    }
  }
}
