import { Observer } from '../core/Observer';
import { Clock } from '../engine';
import { SOCKET_CLOSE } from './CSSocket';

/** An answer that took longer won't come. */
const LOST_MS = 10_000;
/** So long after a request its button takes clicks again, whatever has become of it. */
export const LONGEST_ANSWER_MS = LOST_MS + 50;

/**
 * What the requests of one command are about, when its answers don't say that: the server answers in the order in
 * which it was asked. What it never answers is forgotten after a while, and all of it with the connection.
 */
export class Requests<Subject> {
  private waiting: { subject: Subject; at: number }[] = [];

  constructor() {
    Observer.ins().register(SOCKET_CLOSE, this, this.clear);
  }

  /** A request goes out; refused ones are answered too. */
  add(subject: Subject): void {
    this.forgetLost();
    this.waiting.push({ subject, at: Clock.now });
  }

  /** The same, but false while any answer is still to come: then nothing may go out. */
  addAlone(subject: Subject): boolean {
    if (this.isWaiting) return false;
    this.add(subject);
    return true;
  }

  /** The same, but false while an answer about this is still to come: then it mustn't go out again. */
  addOnce(subject: Subject): boolean {
    if (this.isAbout(subject)) return false;
    this.add(subject);
    return true;
  }

  /** What the answer is about that has just come; nothing when it came too late or unasked. */
  answered(): Subject | undefined {
    this.forgetLost();
    return this.waiting.shift()?.subject;
  }

  /** An answer is still to come. */
  get isWaiting(): boolean {
    this.forgetLost();
    return this.waiting.length > 0;
  }

  /** An answer to a request about this is still to come. */
  isAbout(subject: Subject): boolean {
    this.forgetLost();
    return this.waiting.some((one) => one.subject === subject);
  }

  clear(): void {
    this.waiting = [];
  }

  private forgetLost(): void {
    this.waiting = this.waiting.filter(({ at }) => Clock.now - at < LOST_MS);
  }
}
