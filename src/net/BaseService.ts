import { BaseClass } from '../core/BaseClass';
import { type EventName, eventName, Observer } from '../core/Observer';
import { type CommandHandler, CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';
import { type Key, Question, type Waits } from './Question';

/** A refused command: its number, the error code, and values for the placeholders of the error's text. */
export type CommandError = [command: number, code: number, ...values: unknown[]];

/** Buffers that can be used again for the next requests. */
const unusedBuffers: GameByteArray[] = [];

/**
 * The base class of services. A service sends the requests of a feature and handles the server's answers. It registers
 * its handlers in the constructor, and tells the windows about new data through events.
 */
export class BaseService extends BaseClass {
  static readonly CMD_SERVICE_ERROR = eventName<[error: CommandError]>('cmd_service_error');

  /** Registers the handler of a command. A command has only one handler. */
  protected regNetMsg(command: number, handler: CommandHandler, owner: object = this): void {
    CSSocket.regist(command, handler, owner);
  }

  /** Ignores answers that contain nothing new, because the changes arrive with other commands. */
  protected ignoreReplies(...commands: number[]): void {
    for (const command of commands) CSSocket.regist(command, () => {}, this);
  }

  /**
   * Prevents double purchases: each of these requests is sent again only after the server has answered it. Requests
   * with other data are sent without waiting.
   */
  protected regOnce(...requests: Key[]): void {
    for (const request of requests) new Question([request], 'oncePerSubject');
  }

  /**
   * Sets how many of these requests may wait for an answer at the same time, and which commands answer them (by
   * default, the answer has the number of the request). Keep the returned question if a handler must know which request
   * is being answered.
   */
  protected question<Subject = unknown>(
    requests: Key | readonly Key[],
    waits: Waits,
    ...answers: Key[]
  ): Question<Subject> {
    return new Question<Subject>([requests].flat() as Key[], waits, answers);
  }

  /** Returns an empty buffer for a request. `sendToServer` takes it back, so don't keep it. */
  protected getBytes(): GameByteArray {
    return (unusedBuffers.pop() ?? new GameByteArray()).clear();
  }

  /**
   * Sends a request. `to` is the number of a command, or a question, whose first command is then sent. `subject` says
   * what the request is about: the handler of the answer finds it in `answeredSubject`.
   * Returns false if the request wasn't sent, because another one must be answered first or the connection is lost.
   */
  protected sendToServer<Subject>(
    to: number | Question<Subject>,
    payload?: GameByteArray,
    subject?: Subject,
  ): boolean {
    const question = typeof to === 'number' ? Question.of(to) : (to as Question);
    const command = typeof to === 'number' ? to : Number(to.requests[0]);
    if (subject !== undefined) return this.send(question, command, payload, subject, true);
    // Without a subject, two requests are the same if they contain the same bytes.
    const content = question && payload?.buffer.join();
    return this.send(question, command, payload, content);
  }

  /**
   * Sends a request, unless `question` says that another one must be answered first. Call it directly if only a part of
   * the payload is the subject of the request.
   */
  protected send(
    question: Question | undefined,
    command: number,
    payload: GameByteArray | undefined,
    subject: unknown,
    isSubjectNeeded = false,
  ): boolean {
    const send = () => CSSocket.ins().sendData(command, payload);
    const wasSent = question ? question.send(subject, send, isSubjectNeeded) : send();
    if (payload) unusedBuffers.push(payload);
    return wasSent;
  }

  /** Listens to an event. The handler gets the name of the event before its arguments. */
  protected observe<Args extends unknown[]>(
    name: EventName<Args>,
    handler: NoInfer<(name: string, ...args: Args) => void>,
  ): void {
    Observer.ins().register(name, this, handler as unknown as (...args: never[]) => void, [name]);
  }

  /** Announces an event. */
  protected notify<Args extends unknown[]>(name: EventName<Args>, ...args: Args): void {
    Observer.ins().notify(name, args);
  }

  protected removeObserve(): void {
    Observer.ins().offAllCaller(this);
  }

  /** Shows the text for an error of the server. `values` fill the placeholders of the text. */
  protected showCmdError(command: number, code: number, ...values: unknown[]): void {
    // The outer list contains the arguments of the event. The error is its only argument.
    Observer.ins().notify(BaseService.CMD_SERVICE_ERROR, [[command, code, ...values]]);
  }
}
