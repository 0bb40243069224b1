import { BaseClass } from '../core/BaseClass';
import { type EventName, eventName, Observer } from '../core/Observer';
import { type CommandHandler, CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';
import { type Key, Question, type Waits } from './Question';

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

  /** Declares requests that don't go out twice: each is answered by its own command. */
  protected regOnce(...requests: Key[]): void {
    for (const request of requests) new Question([request], 'each');
  }

  /**
   * Declares requests for which something more is to be told: how many may wait, and what answers them if not their
   * own commands. As a field it tells what waits, and what an answer is about.
   */
  protected question<Subject = unknown>(
    requests: Key | readonly Key[],
    waits: Waits,
    ...answers: Key[]
  ): Question<Subject> {
    return new Question<Subject>([requests].flat() as Key[], waits, answers);
  }

  /** An empty buffer for a request; `sendToServer` takes it back. */
  protected getBytes(): GameByteArray {
    return (idle.pop() ?? new GameByteArray()).clear();
  }

  /**
   * The one way out. What a request is about is what it says, unless whoever reads the answer wants that told.
   * @returns false when an answer must come first, or there is no connection.
   */
  protected sendToServer<Subject>(
    to: number | Question<Subject>,
    payload?: GameByteArray,
    subject?: Subject,
  ): boolean {
    const [question, command] =
      typeof to === 'number' ? [Question.of(to), to] : [to as Question, Number(to.requests[0])];
    const isTold = subject !== undefined;
    return this.send(question, command, payload, isTold ? subject : payload?.buffer.join(), isTold);
  }

  protected send(
    question: Question | undefined,
    command: number,
    payload: GameByteArray | undefined,
    subject: unknown,
    isTold = false,
  ): boolean {
    const send = () => CSSocket.ins().sendData(command, payload);
    const hasGone = question ? question.send(subject, send, isTold) : send();
    if (payload) idle.push(payload);
    return hasGone;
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
