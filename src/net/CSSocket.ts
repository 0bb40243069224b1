import { singleton } from '../core/BaseClass';
import { GameEvent } from '../core/events/GameEvent';
import { Logger } from '../core/Logger';
import { eventName, Observer } from '../core/Observer';
import type { GameByteArray } from './GameByteArray';
import { GameSocket } from './GameSocket';
import { Question } from './Question';

export const SOCKET_OPEN = eventName('socket_open');
export const SOCKET_CLOSE = eventName('socket_close');
export const SOCKET_ERROR = eventName('socket_error');

/** Handles a command of the server. It must read the payload before it returns: the buffer is used again. */
export type CommandHandler = (command: number, payload: GameByteArray) => void;

/** The client's connection to the server. It calls the handler of each command that arrives. */
export class CSSocket extends GameSocket {
  /** The handlers, by command. */
  private static readonly eventDic = new Map<number, { listener: CommandHandler; thisObj: object }>();

  static ins(): CSSocket {
    return singleton(CSSocket);
  }

  /** Sets the handler of a command. A second handler is ignored with a warning. */
  static regist(command: number, listener: CommandHandler, thisObj: object): void {
    if (CSSocket.eventDic.has(command)) Logger.warn(`警告重复注册协议: ${command}`);
    else CSSocket.eventDic.set(command, { listener, thisObj });
  }

  /** Calls the handler of a command. Returns -1, or the number of the command if it has no handler. */
  static doNotifyMsg(command: number, payload: GameByteArray): number {
    Question.answer(command);
    const entry = CSSocket.eventDic.get(command);
    if (!entry) return command;
    entry.listener.call(entry.thisObj, command, payload);
    return -1;
  }

  protected override onRecvPacket(command: number, payload: GameByteArray): void {
    try {
      if (CSSocket.doNotifyMsg(command, payload) >= 0) Logger.log(`未监听协议:${command}`);
    } finally {
      payload.clear();
    }
  }

  protected override onSocketOpen(): void {
    Observer.ins().notify(SOCKET_OPEN);
  }

  protected override onSocketClose(): void {
    Logger.info('CSSocket.onSocketClose socket 断开');
    Question.forgetAll();
    Observer.ins().notify(SOCKET_CLOSE);
    Observer.ins().notify(GameEvent.SDK_SUB_USER);
  }

  protected override onSocketError(): void {
    Observer.ins().notify(SOCKET_ERROR);
  }
}
