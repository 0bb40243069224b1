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

/** A number out of JSON; whatever else stands there is 0. */
export const numberOf = (value: unknown): number => Number(value) || 0;

/** The objects of a list out of JSON. */
export const objectsOf = (value: unknown): JsonObject[] =>
  Array.isArray(value) ? value.filter((one) => typeof one === 'object' && one !== null) : [];

/** The rows of numbers of a list out of JSON. */
export const rowsOf = (value: unknown): number[][] =>
  Array.isArray(value) ? value.filter(Array.isArray).map((row) => row.map(numberOf)) : [];

export function parseList(text: string): unknown[] | null {
  const value = parseJson(text);
  return Array.isArray(value) ? value : null;
}
