import { TimerManager } from '../core/TimerManager';
import { Pointer } from '../engine';
import { Question } from '../net/Question';
import { Button } from '../toolkit';

/**
 * Milliseconds between two checks. Most answers arrive before the first check, so that their buttons never turn dark.
 */
const CHECK_MS = 150;
const NORMAL_TINT = 0xffffff;
const DARK_TINT = 0x8c8c8c;

/** The buttons whose clicks have sent a request, each with a function that tells whether the answer is missing. */
const waitingButtons = new Map<Button, () => boolean>();

function updateTints(): void {
  for (const [button, isWaiting] of waitingButtons) {
    const waits = isWaiting();
    button.tint = waits ? DARK_TINT : NORMAL_TINT;
    if (!waits) waitingButtons.delete(button);
  }
  if (waitingButtons.size > 0) TimerManager.once(CHECK_MS, waitingButtons, updateTints);
}

/** Makes buttons dark whose click has sent a request, until the server has answered. */
export function darkenWaitingButtons(): void {
  Question.clicked.add((isWaiting) => {
    const button = Pointer.click?.node;
    if (!(button instanceof Button)) return;
    waitingButtons.set(button, isWaiting);
    TimerManager.once(CHECK_MS, waitingButtons, updateTints);
  });
}
