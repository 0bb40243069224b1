/**
 * Writes console messages whose severity reaches one shared threshold; the comparisons rely on
 * these numbers rising with severity.
 */
export enum LogLevel {
  Debug = 0,
  Log = 1,
  Info = 2,
  Warn = 3,
  Error = 4,
}

/** Writes messages to the browser's console. Messages below `Level` are left out. */
export class Logger {
  /**
   * Read at each call, so changes apply at once: at `Warn` (3), `info` (2) is dropped.
   */
  static Level = LogLevel.Debug;

  static debug(...values: unknown[]): void {
    if (Logger.Level <= LogLevel.Debug) console.debug(...values);
  }

  static log(...values: unknown[]): void {
    if (Logger.Level <= LogLevel.Log) console.log(...values);
  }

  static info(...values: unknown[]): void {
    if (Logger.Level <= LogLevel.Info) console.info(...values);
  }

  static warn(...values: unknown[]): void {
    if (Logger.Level <= LogLevel.Warn) console.warn(...values);
  }

  static error(...values: unknown[]): void {
    // No declared level exceeds 4, so none of them silences errors.
    if (Logger.Level <= LogLevel.Error) console.error(...values);
  }
}
