import { md5 } from 'js-md5';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { eventName, Observer } from '../core/Observer';
import { parseObject } from '../core/parseJson';
import { BaseService } from './BaseService';
import { Commands } from './Commands';
import type { GameByteArray } from './GameByteArray';
import { plainReplies, type SubReply } from './plainReplies';
import { Question } from './Question';
import { settings } from './settings';

/** A shorter text is never a JSON object with a value. */
const SHORTEST_OBJECT = 5;
const SYSTEM_FLAGS = 32;

/**
 * Sends and receives sub-commands. They all travel in command 2040, and consist of a type, a sub-type and a text.
 * Features add handlers for the answers that they need; other answers are ignored.
 */
export class M2666Server extends BaseService {
  static readonly GM_OPENED = operationEvents.DEBUG_DISPATCH;
  static readonly SYSTEMS_OPENED = eventName<[record: { ary: number[] }]>('onM2666Message');

  /** The handlers by type and sub-type: "16/2". "16/" stands for all sub-types. */
  private readonly handlers = new Map<string, SubReply>(Object.entries(plainReplies));

  constructor() {
    super();
    this.regNetMsg(Commands.C2040, this.receive);
    this.onReply(16, 2, (text) => this.onSysOpen(text));
  }

  /** Shows the text for an error code. Does nothing if the code is 0, which means success. */
  showRefusal(code: number): void {
    if (code > 0) this.showCmdError(Commands.C2040, code);
  }

  /**
   * Sets the handler of a sub-command. Without a sub-type, it handles all sub-types that have no handler of their own.
   */
  onReply(type: number, sub: number | null, handler: SubReply): void {
    this.handlers.set(`${type}/${sub ?? ''}`, handler);
  }

  /** Returns the name of a sub-command for the methods `question` and `regOnce` of a service. */
  static key = (type: number, sub: number): string => `${type}/${sub}`;

  /** Sends a sub-command with a signature. Returns whether it was sent. */
  ask(type: number, sub: number, text: string | number = ''): boolean {
    const signature = md5(`${text}${settings.signSalt}`);
    const bytes = this.getBytes().writeInt32(GConst.MY_LOGIN_INFO.servernum).writeInt32(type).writeInt32(sub);
    bytes.writeUTFString(`${text}`).writeUTFString(signature);
    return this.send(Question.of(M2666Server.key(type, sub)), Commands.C2040, bytes, text);
  }

  /**
   * Sends a sub-command that claims or buys something. The same one isn't sent again before an answer of its type has
   * arrived. Returns whether it was sent.
   */
  askOnce(type: number, sub: number, text: string | number = ''): boolean {
    const key = M2666Server.key(type, sub);
    if (!Question.of(key)) new Question([key], 'oncePerSubject', [`${type}`]);
    return this.ask(type, sub, text);
  }

  /** Handles command 2040: calls the handler of its sub-command. */
  receive(_command: number, payload: GameByteArray): void {
    const type = payload.readUint32();
    const sub = payload.readUint32();
    const text = payload.readUTFString();
    Question.answer(`${type}`);
    Question.answer(M2666Server.key(type, sub));
    const handler = this.handlers.get(`${type}/${sub}`) ?? this.handlers.get(`${type}/`);
    const isObject = text.length >= SHORTEST_OBJECT && text.startsWith('{') && text.endsWith('}');
    handler?.(text, isObject ? parseObject(text) : null);
  }

  /** The text is a number. Each of its bits says whether a system of the game is open. */
  onSysOpen(text: string): void {
    const bits = Number(text);
    const ary = Array.from({ length: SYSTEM_FLAGS }, (_, i) => (bits >>> i) & 1);
    Observer.ins().notify(M2666Server.SYSTEMS_OPENED, { ary });
  }
}
