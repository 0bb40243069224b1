import { Logger } from './Logger';

/** Reads JSON that came from outside; a bad text is said in the log and gives nothing. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    Logger.warn('no JSON:', text.slice(0, 200));
    return undefined;
  }
}

export type JsonObject = Record<string, unknown>;

export function parseObject(text: string): JsonObject | null {
  const value = parseJson(text);
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as JsonObject) : null;
}

export function parseList(text: string): unknown[] | null {
  const value = parseJson(text);
  return Array.isArray(value) ? value : null;
}
