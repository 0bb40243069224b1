/** What the window of growth is opened with: a page from 1, and a place on it from 0. */
export interface GrowData {
  tab?: number;
  subTab?: number;
}

const PLACES = 3;

export function askedPlace(data: unknown): number {
  const place = (data as GrowData | null | undefined)?.subTab ?? 0;
  return place > 0 && place < PLACES ? place : 0;
}
