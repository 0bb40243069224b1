import { md5 } from 'js-md5';
import { GConst } from '../core/GConst';
import { Logger } from '../core/Logger';
import { eventName, Observer } from '../core/Observer';
import { parseObject } from '../core/parseJson';
import { BaseService } from './BaseService';
import { Commands } from './Commands';
import type { GameByteArray } from './GameByteArray';
import { settings } from './settings';

/** A reply's text, and the object that it holds when it is one. */
export type SubReply = (text: string, object: Record<string, unknown> | null) => void;

const SHORTEST_OBJECT = 5;
const SYSTEM_FLAGS = 32;

/**
 * One command that carries many small ones, each known by a type and a sub-type. Features add the replies
 * that they answer; others are dropped.
 */
export class M2666Server extends BaseService {
  static readonly GM_OPENED = eventName('DEBUG_DISPATCH');
  static readonly SYSTEMS_OPENED = eventName<[record: { ary: number[] }]>('onM2666Message');

  private readonly replies = new Map<string, SubReply>();

  constructor() {
    super();
    this.regNetMsg(Commands.C2040, this.onM2666Back);
    this.answer(16, 2, (text) => this.onSysOpen(text));
    this.answer(46, 1, (_text, object) => Logger.log('strobj: ', JSON.stringify(object)));
    this.answer(87, 1, (text) => {
      if (text !== '1') return;
      GConst.opengm = true;
      Observer.ins().notify(M2666Server.GM_OPENED);
    });
  }

  /** What to do at a reply; without a sub-type, at all of that type. */
  answer(type: number, sub: number | null, reply: SubReply): void {
    this.replies.set(`${type}/${sub ?? ''}`, reply);
  }

  reqCMD2666(type: number, sub: number, text: string | number = ''): void {
    const signature = md5(`${text}${settings.signSalt}`);
    const bytes = this.getBytes().writeInt32(0).writeInt32(type).writeInt32(sub);
    this.sendToServer(Commands.C2040, bytes.writeUTFString(`${text}`).writeUTFString(signature));
  }

  onM2666Back(_command: number, payload: GameByteArray): void {
    const [type, sub, text] = [payload.readUint32(), payload.readUint32(), payload.readUTFString()];
    const reply = this.replies.get(`${type}/${sub}`) ?? this.replies.get(`${type}/`);
    const isObject = text.length >= SHORTEST_OBJECT && text.startsWith('{') && text.endsWith('}');
    reply?.(text, isObject ? (parseObject(text) ?? null) : null);
  }

  /** Which systems are open, one bit each. */
  onSysOpen(text: string): void {
    const bits = Number(text);
    const ary = Array.from({ length: SYSTEM_FLAGS }, (_, i) => (bits >>> i) & 1);
    Observer.ins().notify(M2666Server.SYSTEMS_OPENED, { ary });
  }
}
