import { TimerManager } from '../core/TimerManager';
import { Pointer } from '../engine';
import { Question } from '../net/Question';
import { Button } from '../toolkit';

/** Most answers are there before anybody sees a change. */
const LOOK_MS = 150;
const [PLAIN, DARK] = [0xffffff, 0x8c8c8c];

/** Buttons whose clicks have asked for something, and whether the answer is still to come. */
const waiting = new Map<Button, () => boolean>();

function look(): void {
  for (const [button, isWaiting] of waiting) {
    const waits = isWaiting();
    button.tint = waits ? DARK : PLAIN;
    if (!waits) waiting.delete(button);
  }
  if (waiting.size > 0) TimerManager.once(LOOK_MS, waiting, look);
}

/** A button stays dark until the server has answered what its click has asked. */
export function darkenWhatWaits(): void {
  Question.clicked.add((isWaiting) => {
    const button = Pointer.click?.node;
    if (!(button instanceof Button)) return;
    waiting.set(button, isWaiting);
    TimerManager.once(LOOK_MS, waiting, look);
  });
}
