/** Runs what a feature handed in; its error is logged and stops nobody else. */
export function guarded(run: () => void): void {
  try {
    run();
  } catch (error) {
    console.error(error);
  }
}
