import { Clock } from '../engine';
import type { GameByteArray } from './GameByteArray';

/** The second half of a double click comes within that time. */
const DOUBLE_CLICK_MS = 300;
/** Refusals aren't always answered: after that time a request may go out again. */
const LOST_MS = 3000;

interface Sent {
  at: number;
  isAnswered: boolean;
}

/** Requests that go out once until their answer, by command: when each last went out, by what it said. */
const guarded = new Map<number, Map<string, Sent>>();
/** Requests that a command answers. */
const asked = new Map<number, Set<number>>();

/** Keeps what spends, claims or toggles from going out twice. */
export const unanswered = {
  guard(request: number, answer: number): void {
    if (!guarded.has(request)) guarded.set(request, new Map());
    asked.set(answer, (asked.get(answer) ?? new Set()).add(request));
  },

  /** Whether a request may go out now; a guarded one is noted with that. */
  take(request: number, payload?: GameByteArray): boolean {
    const sent = guarded.get(request);
    if (!sent) return true;
    const said = payload?.buffer.join() ?? '';
    const last = sent.get(said);
    const since = Clock.now - (last?.at ?? Number.NEGATIVE_INFINITY);
    if (since < (last?.isAnswered ? DOUBLE_CLICK_MS : LOST_MS)) return false;
    for (const [key, { at }] of sent) if (Clock.now - at >= LOST_MS) sent.delete(key);
    sent.set(said, { at: Clock.now, isAnswered: false });
    return true;
  },

  answered(answer: number): void {
    for (const request of asked.get(answer) ?? [])
      for (const one of guarded.get(request)?.values() ?? []) one.isAnswered = true;
  },

  /** With the connection all that was asked is gone. */
  clear(): void {
    for (const sent of guarded.values()) sent.clear();
  },
};
