import { Observer } from '../../src/core/Observer';
import { TimerManager } from '../../src/core/TimerManager';
import { Clock, Stage, Tween } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { pause } from './measure';

// Finds leaks: counts what the client holds (textures, listeners, timers, memory) after doing the same thing again and
// again.

/** Unused pictures are kept for a while. The clock is set forward by more than this time, so that they are deleted. */
const IDLE_MS = 200_000;
const IDLE_FRAMES = 12_000;
/** Milliseconds until everything that isn't needed any more has been deleted. */
const CLEAN_UP_MS = 1500;
const ROUNDS = 3;
/** Counts in a row of which the lowest is used: new figures may come into view while the client counts. */
const COUNTS = 4;
/** Things of which none may stay. The number of the others varies a little, so their growth is compared with their number. */
const EXACT_KINDS: readonly string[] = ['listeners', 'timers', 'windows'];

declare global {
  /** Megabytes in use after a garbage collection. The program that runs the benches provides it. */
  function usedHeap(): Promise<number>;
}

/** Numbers of things that the client holds, by kind. */
type Held = Record<string, number>;

let textures = 0;

/** Counts the textures of the graphics card from now on. */
function countTextures(): void {
  const { createTexture, deleteTexture } = WebGL2RenderingContext.prototype;
  Object.assign(WebGL2RenderingContext.prototype, {
    createTexture(this: WebGL2RenderingContext) {
      textures++;
      return createTexture.call(this);
    },
    deleteTexture(this: WebGL2RenderingContext, texture: WebGLTexture | null) {
      if (texture) textures--;
      deleteTexture.call(this, texture);
    },
  });
}

/** Number of entries in a private list or map of an object. Lists inside a map are counted entry by entry. */
function countEntries(owner: object, member: string): number {
  const entries: unknown = Reflect.get(owner, member);
  if (Array.isArray(entries)) return entries.length;
  if (!(entries instanceof Map)) return 0;
  let count = 0;
  for (const value of entries.values()) count += Array.isArray(value) ? value.length : 1;
  return count;
}

/** Removes all figures from the map, deletes unused pictures, and counts what is left. */
async function countOnce(countMore: () => Held): Promise<Held> {
  BaseSceneManager.assets.reset();
  MapManager.ins().clearRes();
  Clock.now += IDLE_MS;
  Clock.frame += IDLE_FRAMES;
  await pause(CLEAN_UP_MS);
  const listeners =
    countEntries(Observer.ins(), 'registrations') +
    countEntries(Stage.root, '_listeners') +
    countEntries(Clock, 'handlers');
  const timers = countEntries(TimerManager, 'timers') + countEntries(Tween, 'runs');
  return { textures, listeners, timers, memory: await usedHeap(), ...countMore() };
}

/** Counts several times, and returns the lowest number of each kind. */
async function countHeld(countMore: () => Held): Promise<Held> {
  const lowest: Held = {};
  for (let i = 0; i < COUNTS; i++) {
    const held = await countOnce(countMore);
    for (const [kind, number] of Object.entries(held))
      lowest[kind] = Math.min(lowest[kind] ?? number, number);
  }
  return lowest;
}

/** The action that is repeated while the objects are counted. */
interface Repeated {
  /** How often the same thing is done in a round. */
  times: number;
  /** Enters the game and prepares the first round. */
  begin(): Promise<void>;
  /** Does one round: repeats the same thing `times` times. */
  round(): Promise<void>;
  /** Counts further things that the client holds. */
  countMore?(): Held;
}

/**
 * How much one kind of thing has grown in a round: 1 for not at all. Takes the round with the least growth, because a
 * leak grows in every round.
 */
function growthOf(kind: string, counts: readonly Held[], times: number): number {
  const growths = counts.slice(1).map((after, i) => {
    const before = counts[i][kind];
    const unit = EXACT_KINDS.includes(kind) ? times : before;
    return 1 + (after[kind] - before) / unit;
  });
  return Math.min(...growths);
}

/** Measures the growth of each kind of object, and returns the largest; 1 if nothing grows. */
export async function measureGrowth(repeated: Repeated): Promise<number> {
  const { times, begin, round, countMore = () => ({}) } = repeated;
  countTextures();
  await begin();
  // The first round loads pictures and tables that stay, so counting begins after it.
  await round();
  const counts = [await countHeld(countMore)];
  for (let i = 0; i < ROUNDS; i++) {
    await round();
    counts.push(await countHeld(countMore));
  }
  const kinds = Object.keys(counts[0]);
  return Math.max(...kinds.map((kind) => growthOf(kind, counts, times)));
}
