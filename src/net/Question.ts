import { Hook } from '../core/Hook';
import { notices } from '../core/notices';
import { Clock, Pointer } from '../engine';

/** Nobody waits longer for an answer: not every refusal has one. What comes later holds all the same. */
export const LONGEST_ANSWER_MS = 5000;
/** Some requests are answered by two messages, one right after the other. */
const TOGETHER_MS = 500;

/**
 * How many requests of one question may wait for their answers:
 * - `each`: one for each subject; what is claimed, bought or toggled twice would be lost, paid for or undone.
 * - `alone`: one; only the answer tells what the next one costs or does.
 * - `inTurn`: any number; the server answers one after the other.
 */
export type Waits = 'each' | 'alone' | 'inTurn';

/** A command, or a small one that travels in another. */
export type Key = number | string;

interface Request<Subject> {
  readonly subject: Subject;
  /** Its subject is told to whoever reads the answer, which always comes, sooner or later. */
  readonly isTold: boolean;
  readonly at: number;
  /** What has answered it, and when. */
  readonly answers: Key[];
  answeredAt: number;
}

/** Two may share a request that says different things. */
const all: Question[] = [];
const byRequest = new Map<Key, Question>();
const byAnswer = new Map<Key, Question[]>();

/**
 * Something that is asked of the server, and what of it waits for an answer. Whatever goes out passes here: nothing is
 * noted that wasn't sent, and an answer frees the one request that it belongs to.
 */
export class Question<Subject = unknown> {
  /** Heard when a player's click has asked for something: whether the answer is still to come. */
  static readonly clicked = new Hook<[isWaiting: () => boolean]>();

  /** When the latest request went out that has been answered. */
  private static heardUpTo = Number.NEGATIVE_INFINITY;

  /** What the answer is about that is being read, however late; nothing when it came unasked. */
  asked: Subject | undefined;
  /** What went out and wasn't answered, or only just. */
  private sent: Request<Subject>[] = [];

  constructor(
    readonly requests: readonly Key[],
    private readonly waits: Waits,
    /** The commands that answer it; if none are named, the request's own. */
    readonly answers: readonly Key[] = [],
  ) {
    if (answers.length === 0) this.answers = requests;
    all.push(this as Question);
    for (const key of requests) byRequest.set(key, this as Question);
    for (const key of this.answers) byAnswer.set(key, [...(byAnswer.get(key) ?? []), this as Question]);
  }

  /** Who knows of a request; nobody where asking twice harms nothing. */
  static of(request: Key): Question | undefined {
    return byRequest.get(request);
  }

  /** Something has come: it answers the oldest request that it may belong to. */
  static answer(key: Key): void {
    const questions = byAnswer.get(key) ?? [];
    const open = questions.map((question) => question.firstFor(key));
    const first = open.reduce(
      (one, other) => (other && (!one || other.at < one.at) ? other : one),
      undefined,
    );
    for (const [i, question] of questions.entries())
      question.asked = first && open[i] === first ? first.subject : undefined;
    if (!first) return;
    first.answers.push(key);
    first.answeredAt = Math.min(first.answeredAt, Clock.now);
    Question.heardUpTo = Math.max(Question.heardUpTo, first.at);
  }

  /** With the connection all that was asked is gone. */
  static forgetAll(): void {
    for (const question of all) question.sent = [];
  }

  /** Whether an answer is still to come, to a request about this or to any. */
  isWaiting(...about: [] | [Subject]): boolean {
    return this.sent.some((one) => isOpen(one) && (about.length === 0 || one.subject === about[0]));
  }

  /** Sends a request, unless an answer must come first. @returns whether it went out. */
  send(subject: Subject, send: () => boolean, isTold = false): boolean {
    if (this.waits !== 'inTurn') {
      Pointer.ignoreSecondClick();
      if (this.waits === 'alone' ? this.isWaiting() : this.isWaiting(subject)) {
        if (Pointer.click) notices.tip('请不要频繁点击');
        return false;
      }
    }
    if (!send()) return false;
    // Where a later request has been answered already, the answer to an old one got lost: the next isn't its.
    this.sent = this.sent.filter((one) => isRecent(one) || one.at >= Question.heardUpTo);
    const request = { subject, isTold, at: Clock.now, answers: [], answeredAt: Number.POSITIVE_INFINITY };
    this.sent.push(request);
    if (Pointer.click) Question.clicked.run(() => this.sent.includes(request) && isOpen(request));
    return true;
  }

  /** The oldest request that such an answer may belong to: one that had this answer already isn't meant. */
  private firstFor(answer: Key): Request<Subject> | undefined {
    this.sent = this.sent.filter(
      (one) => (one.isTold || isRecent(one)) && Clock.now - one.answeredAt < TOGETHER_MS,
    );
    return this.sent.find(({ answers }) => !answers.includes(answer));
  }
}

const isRecent = ({ at }: Request<unknown>): boolean => Clock.now - at < LONGEST_ANSWER_MS;
const isOpen = (one: Request<unknown>): boolean => one.answers.length === 0 && isRecent(one);
