/** Somebody whom a line can mention. */
export interface Person {
  name: string;
  level: number;
  sex?: number;
  job: number;
}

/** Those whom a channel reaches. */
export interface Audience {
  list(): readonly Person[];
  /** Asks the server for the newest list. */
  refresh?(): void;
}

/** By channel; the features that know these people fill it. */
export const audiences = new Map<number, Audience>();

/** Tests of a sender whose words the player doesn't want to hear. */
export const unheard: ((player: number) => boolean)[] = [];
