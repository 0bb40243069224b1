import { GameEvent } from '../core/events/GameEvent';
import { Logger } from '../core/Logger';
import { eventName, Observer } from '../core/Observer';
import type { GameByteArray } from './GameByteArray';
import { GameSocket } from './GameSocket';
import { Question } from './Question';

export const SOCKET_OPEN = eventName('socket_open');
export const SOCKET_CLOSE = eventName('socket_close');
export const SOCKET_ERROR = eventName('socket_error');

export type CommandHandler = (command: number, payload: GameByteArray) => void;

/** The client's one connection, with the one handler of each command. */
export class CSSocket extends GameSocket {
  private static instance: CSSocket | undefined;
  private static readonly eventDic = new Map<number, { listener: CommandHandler; thisObj: object }>();

  static ins(): CSSocket {
    CSSocket.instance ??= new CSSocket();
    return CSSocket.instance;
  }

  /** The first handler of a command stays for the whole run. */
  static regist(command: number, listener: CommandHandler, thisObj: object): void {
    if (CSSocket.eventDic.has(command)) Logger.warn(`警告重复注册协议: ${command}`);
    else CSSocket.eventDic.set(command, { listener, thisObj });
  }

  /** Gives −1 when somebody handled the command, else its number. */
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
