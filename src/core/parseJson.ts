import { Logger } from './Logger';

/**
 * Parses a JSON text of the server or of the browser's storage. Returns `undefined` if it is no valid JSON, and logs
 * the beginning of the text.
 */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    Logger.warn('no JSON:', text.slice(0, 200));
    return undefined;
  }
}

export type JsonObject = Record<string, unknown>;

/** Parses a JSON text that should hold an object. Returns null if it doesn't. */
export function parseObject(text: string): JsonObject | null {
  const value = parseJson(text);
  const isObject = typeof value === 'object' && value !== null && !Array.isArray(value);
  return isObject ? (value as JsonObject) : null;
}

/** Parses a JSON text that should hold a list. Returns null if it doesn't. */
export function parseList(text: string): unknown[] | null {
  const value = parseJson(text);
  return Array.isArray(value) ? value : null;
}

/** Converts a JSON value to a number. Returns 0 if it is none. */
export const numberOf = (value: unknown): number => Number(value) || 0;

/** Returns the objects of a JSON list. Other values in it are left out; a value that is no list gives an empty list. */
export const objectsOf = (value: unknown): JsonObject[] =>
  Array.isArray(value) ? value.filter((item) => typeof item === 'object' && item !== null) : [];

/** Returns the inner lists of a JSON list such as `[[1, 2], [3, 4]]`, with numbers only. */
export const rowsOf = (value: unknown): number[][] =>
  Array.isArray(value) ? value.filter(Array.isArray).map((row) => row.map(numberOf)) : [];
