/** Calls a function of a feature. An error is logged, so that the caller can go on. */
export function runSafely(run: () => void): void {
  try {
    run();
  } catch (error) {
    console.error(error);
  }
}
