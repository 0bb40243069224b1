/** Time in which the same error is logged only once. */
const PAUSE_MS = 60_000;
/** When each error was last logged, by the place in the code where it happened. */
const loggedAt = new Map<string, number>();

/** Logs an error, unless the same one was logged a moment ago. `subject` says what has failed. */
export function logError(subject: string, error: unknown): void {
  const { message, stack = message } = error instanceof Error ? error : new Error(String(error));
  // The message may contain numbers that differ each time.
  const place = stack.replace(message, '');
  if (Date.now() - (loggedAt.get(place) ?? 0) < PAUSE_MS) return;
  loggedAt.set(place, Date.now());
  console.error(`${subject}:`, error);
}

/** Runs a function. If it throws an error, logs it, so that everything else goes on. */
export function runSafely(subject: string, run: () => void): void {
  try {
    run();
  } catch (error) {
    logError(subject, error);
  }
}
