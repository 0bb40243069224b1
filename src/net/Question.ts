import { Hook } from '../core/Hook';
import { notices } from '../core/notices';
import { Clock, Pointer } from '../engine';

/** After this time a request no longer blocks others: the server doesn't answer all requests that it refuses. */
export const LONGEST_ANSWER_MS = 5000;
/** Some requests get two answers. The second one arrives within this time after the first. */
const SECOND_ANSWER_MS = 500;

/**
 * How many requests may wait for an answer at the same time:
 * - `oncePerSubject`: one for each subject, for example for each item. Use it for purchases and claims, which mustn't
 *   be sent twice.
 * - `oneAtATime`: only one. Use it if the player must see the answer before he decides on the next request.
 * - `anyNumber`: no limit. The server answers the requests in the order in which they were sent.
 */
export type Waits = 'oncePerSubject' | 'oneAtATime' | 'anyNumber';

/** The number of a command, or the name of a sub-command (see `M2666Server.key`). */
export type Key = number | string;

/** A request that was sent. */
interface Request<Subject> {
  /** What the request is about, for example the id of an item. */
  readonly subject: Subject;
  /**
   * Whether the handler of the answer reads the subject. Then the request waits for its answer without a time limit.
   */
  readonly isSubjectNeeded: boolean;
  readonly sentAt: number;
  /** The answers that have arrived. */
  readonly answers: Key[];
  /** When the first answer arrived; infinite before that. */
  answeredAt: number;
}

const allQuestions: Question[] = [];
/**
 * Finds the question to which a request belongs. If several questions have the same request, the latest one is found.
 */
const byRequest = new Map<Key, Question>();
/** Finds the questions that a command may answer. */
const byAnswer = new Map<Key, Question[]>();

/**
 * A kind of request to the server, and its answers. A question remembers which requests have been sent, so that a
 * second click doesn't buy twice, and finds the request to which an answer belongs.
 */
export class Question<Subject = unknown> {
  /** Runs when a click of the player has sent a request. `isWaiting` returns true until the answer arrives. */
  static readonly clicked = new Hook<[isWaiting: () => boolean]>();

  /** Of all requests that were answered, the latest: the time at which it was sent. */
  private static lastAnsweredSentAt = Number.NEGATIVE_INFINITY;

  /**
   * While the handler of an answer runs: the subject of the request that is being answered. `undefined` if the server
   * has sent the answer without a request.
   */
  answeredSubject: Subject | undefined;
  /** The requests that wait for an answer, and those that may still get a second one. The oldest comes first. */
  private sent: Request<Subject>[] = [];

  constructor(
    readonly requests: readonly Key[],
    private readonly waits: Waits,
    /** The commands that answer the requests. Without any, the answer has the same command as the request. */
    readonly answers: readonly Key[] = [],
  ) {
    if (answers.length === 0) this.answers = requests;
    allQuestions.push(this as Question);
    for (const key of requests) byRequest.set(key, this as Question);
    for (const key of this.answers) byAnswer.set(key, [...(byAnswer.get(key) ?? []), this as Question]);
  }

  /** Returns the question that a request belongs to; `undefined` if the request may always be sent. */
  static of(request: Key): Question | undefined {
    return byRequest.get(request);
  }

  /**
   * Assigns a command that has arrived to the oldest request that it can answer. Call this before the command's
   * handler.
   */
  static answer(key: Key): void {
    const questions = byAnswer.get(key);
    if (!questions) return;
    let answered: Question | undefined;
    let oldest: Request<unknown> | undefined;
    for (const question of questions) {
      question.answeredSubject = undefined;
      const request = question.findRequestFor(key);
      if (!request || (oldest && oldest.sentAt <= request.sentAt)) continue;
      answered = question;
      oldest = request;
    }
    if (!answered || !oldest) return;
    answered.answeredSubject = oldest.subject;
    oldest.answers.push(key);
    oldest.answeredAt = Math.min(oldest.answeredAt, Clock.now);
    Question.lastAnsweredSentAt = Math.max(Question.lastAnsweredSentAt, oldest.sentAt);
  }

  /** Forgets all requests. Call this when the connection is lost, because they won't be answered any more. */
  static forgetAll(): void {
    for (const question of allQuestions) question.sent = [];
  }

  /** Whether a request waits for its answer: a request about this subject, or any request if no subject is given. */
  isWaiting(...about: [] | [Subject]): boolean {
    const isAbout = ({ subject }: Request<Subject>) => about.length === 0 || subject === about[0];
    return this.sent.some((request) => isOpen(request) && isAbout(request));
  }

  /**
   * Calls `send`, which sends a request, unless another request must be answered first. Returns whether the request was
   * sent.
   */
  send(subject: Subject, send: () => boolean, isSubjectNeeded = false): boolean {
    if (this.waits !== 'anyNumber') {
      // The second half of a double click must not send the next request.
      Pointer.ignoreSecondClick();
      const isBlocked = this.waits === 'oneAtATime' ? this.isWaiting() : this.isWaiting(subject);
      if (isBlocked) {
        if (Pointer.click) notices.tip('请不要频繁点击');
        return false;
      }
    }
    if (!send()) return false;
    this.forgetLostRequests();
    const request: Request<Subject> = {
      subject,
      isSubjectNeeded,
      sentAt: Clock.now,
      answers: [],
      answeredAt: Number.POSITIVE_INFINITY,
    };
    this.sent.push(request);
    if (Pointer.click) Question.clicked.run(() => this.sent.includes(request) && isOpen(request));
    return true;
  }

  /**
   * Removes old requests that will get no answer any more. The server answers in order: if it has answered a later
   * request, the answer to an earlier one is lost, and the next answer must not be taken for it.
   */
  private forgetLostRequests(): void {
    this.sent = this.sent.filter(
      (request) => isRecent(request) || request.sentAt >= Question.lastAnsweredSentAt,
    );
  }

  /** Returns the oldest request that this answer may belong to. A request gets the same answer only once. */
  private findRequestFor(answer: Key): Request<Subject> | undefined {
    return this.sent.find(
      (request) =>
        (request.isSubjectNeeded || isRecent(request)) &&
        Clock.now - request.answeredAt < SECOND_ANSWER_MS &&
        !request.answers.includes(answer),
    );
  }
}

const isRecent = ({ sentAt }: Request<unknown>): boolean => Clock.now - sentAt < LONGEST_ANSWER_MS;
const isOpen = (request: Request<unknown>): boolean => request.answers.length === 0 && isRecent(request);
