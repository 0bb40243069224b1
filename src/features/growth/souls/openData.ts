/** What the window for artifacts and war souls is opened with. */
export interface GrowData {
  /** Number of the tab, from 1. */
  tab?: number;
  /** Index of the artifact or soul. */
  subTab?: number;
}

/** Number of artifacts, and of souls. */
const PLACES = 3;

/** Index of the artifact or soul that the window is asked to show. By default it is the first one. */
export function askedPlace(data: unknown): number {
  const place = (data as GrowData | null | undefined)?.subTab ?? 0;
  return place > 0 && place < PLACES ? place : 0;
}
