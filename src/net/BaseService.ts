import { BaseClass } from '../core/BaseClass';
import { type EventName, eventName, Observer } from '../core/Observer';
import { type CommandHandler, CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';
import { Requests } from './Requests';
import { unanswered } from './unanswered';

/** Command, result code and what else its text may need. */
export type CommandError = [command: number, code: number, ...more: unknown[]];

const idle: GameByteArray[] = [];

/**
 * Base of the services: each speaks the commands of one feature. A service registers its handlers in its
 * constructor, writes requests into pooled buffers and tells the client what came by events.
 */
export class BaseService extends BaseClass {
  static readonly CMD_SERVICE_ERROR = eventName<[error: CommandError]>('cmd_service_error');

  protected regNetMsg(command: number, handler: CommandHandler, owner: object = this): void {
    CSSocket.regist(command, handler, owner);
  }

  /** Takes answers that say nothing new: what they confirm comes by another command. */
  protected regUnneeded(...commands: number[]): void {
    for (const command of commands) CSSocket.regist(command, () => {}, this);
  }

  /**
   * Declares requests that spend, claim or toggle, and are answered by their own command: the same one doesn't go out
   * again before that, nor by the second half of a double click.
   */
  protected regOnce(...requests: number[]): void {
    for (const request of requests) unanswered.guard(request, request);
  }

  /** The same for requests that another command answers. */
  protected regOnceUntil(answer: number, ...requests: number[]): void {
    for (const request of requests) unanswered.guard(request, answer);
  }

  /** An empty buffer for a request; `sendToServer` takes it back. */
  protected getBytes(): GameByteArray {
    return (idle.pop() ?? new GameByteArray()).clear();
  }

  /** False when the request still waits for its answer and hasn't gone out again. */
  protected sendToServer(command: number, payload?: GameByteArray): boolean {
    const goesOut = unanswered.take(command, payload);
    if (goesOut) CSSocket.ins().sendData(command, payload);
    if (payload) idle.push(payload);
    return goesOut;
  }

  /** A queue for one command whose answers don't say what they belong to; made once, as a field. */
  protected requestQueue<Subject>(): Requests<Subject> {
    return new Requests();
  }

  /** Hears an event; the handler gets the event's name first. */
  protected observe<Args extends unknown[]>(
    name: EventName<Args>,
    handler: (name: string, ...args: NoInfer<Args>) => void,
  ): void {
    Observer.ins().register(name, this, handler as unknown as (...args: never[]) => void, [name]);
  }

  protected notify<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
    Observer.ins().notify(name, args as never);
  }

  protected removeObserve(): void {
    Observer.ins().offAllCaller(this);
  }

  /** Has the text of a refused command shown. */
  protected showCmdError(command: number, code: number, ...more: unknown[]): void {
    // A list of one: the error is one argument, not many.
    Observer.ins().notify(BaseService.CMD_SERVICE_ERROR, [[command, code, ...more]]);
  }
}
