/**
 * Reports an error that was caught so that the client can go on. In a browser, it then appears in the console and reaches
 * `Host.onScriptError`, like an error that nothing has caught.
 */
export function reportCaught(error: unknown): void {
  // Node has no such function.
  if (globalThis.reportError) globalThis.reportError(error);
  else console.error(error);
}

/** Calls a function and returns its result. An error is reported, so that the caller can go on; there is no result then. */
export function runSafely<Result>(run: () => Result): Result | undefined {
  try {
    return run();
  } catch (error) {
    reportCaught(error);
    return undefined;
  }
}
