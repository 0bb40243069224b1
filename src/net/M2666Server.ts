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

const SHORTEST_OBJECT = 5;
const SYSTEM_FLAGS = 32;

/**
 * One command that carries many small ones, each known by a type and a sub-type. Features add the replies
 * that they answer; others are dropped.
 */
export class M2666Server extends BaseService {
  static readonly GM_OPENED = operationEvents.DEBUG_DISPATCH;
  static readonly SYSTEMS_OPENED = eventName<[record: { ary: number[] }]>('onM2666Message');

  private readonly replies = new Map<string, SubReply>(Object.entries(plainReplies));

  constructor() {
    super();
    this.regNetMsg(Commands.C2040, this.onReply);
    this.answer(16, 2, (text) => this.onSysOpen(text));
  }

  /** Has the text shown of what a reply refuses; 0 is a success. */
  showRefusal(code: number): void {
    if (code > 0) this.showCmdError(Commands.C2040, code);
  }

  /** What to do at a reply; without a sub-type, at all of that type. */
  answer(type: number, sub: number | null, reply: SubReply): void {
    this.replies.set(`${type}/${sub ?? ''}`, reply);
  }

  /** By this name a service declares what it asks here. */
  static key = (type: number, sub: number): string => `${type}/${sub}`;

  /** The signature covers the text; its salt never travels. @returns whether it went out. */
  ask(type: number, sub: number, text: string | number = ''): boolean {
    const signature = md5(`${text}${settings.signSalt}`);
    const bytes = this.getBytes().writeInt32(GConst.MY_LOGIN_INFO.servernum).writeInt32(type).writeInt32(sub);
    bytes.writeUTFString(`${text}`).writeUTFString(signature);
    return this.send(Question.of(M2666Server.key(type, sub)), Commands.C2040, bytes, text);
  }

  /** The same for what is claimed or spent: not again before something of its type has come. */
  claim(type: number, sub: number, text: string | number = ''): boolean {
    const key = M2666Server.key(type, sub);
    if (!Question.of(key)) new Question([key], 'each', [`${type}`]);
    return this.ask(type, sub, text);
  }

  onReply(_command: number, payload: GameByteArray): void {
    const [type, sub, text] = [payload.readUint32(), payload.readUint32(), payload.readUTFString()];
    for (const key of [`${type}`, M2666Server.key(type, sub)]) Question.answer(key);
    const reply = this.replies.get(`${type}/${sub}`) ?? this.replies.get(`${type}/`);
    const isObject = text.length >= SHORTEST_OBJECT && text.startsWith('{') && text.endsWith('}');
    reply?.(text, isObject ? parseObject(text) : null);
  }

  /** Which systems are open, one bit each. */
  onSysOpen(text: string): void {
    const bits = Number(text);
    const ary = Array.from({ length: SYSTEM_FLAGS }, (_, i) => (bits >>> i) & 1);
    Observer.ins().notify(M2666Server.SYSTEMS_OPENED, { ary });
  }
}
