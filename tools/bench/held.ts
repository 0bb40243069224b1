import { Observer } from '../../src/core/Observer';
import { TimerManager } from '../../src/core/TimerManager';
import { Clock, Stage, Tween } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { pause } from './measure';

/** Longer than anything is kept that nobody shows, in milliseconds and in frames. */
const [IDLE_MS, IDLE_FRAMES] = [200_000, 12_000];
const SETTLE_MS = 1500;
/** People and monsters come and go while one counts; what is never given back grows in every round. */
const ROUNDS = 3;

declare global {
  /** Megabytes in use after a collection; the one who runs the benches answers. */
  function usedHeap(): Promise<number>;
}

type Held = Record<string, number>;

let textures = 0;

/** Counts what the graphics side holds. */
function watchTextures(): void {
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

const sizeOf = (owner: object, member: string): number => {
  const held: unknown = Reflect.get(owner, member);
  if (held instanceof Map)
    return [...held.values()].reduce((sum, one) => sum + (Array.isArray(one) ? one.length : 1), 0);
  return Array.isArray(held) ? held.length : 0;
};

/** The least that is held when everybody has left the map and nothing was shown for long: newcomers keep coming. */
async function count(further: () => Held): Promise<Held> {
  const least: Held = {};
  for (let look = 0; look < 4; look++) {
    BaseSceneManager.assets.reset();
    MapManager.ins().clearRes();
    Clock.now += IDLE_MS;
    Clock.frame += IDLE_FRAMES;
    await pause(SETTLE_MS);
    const held = {
      textures,
      listeners:
        sizeOf(Observer.ins(), 'registrations') +
        sizeOf(Stage.root, '_listeners') +
        sizeOf(Clock, 'handlers'),
      timers: sizeOf(TimerManager, 'timers') + sizeOf(Tween, 'runs'),
      memory: await usedHeap(),
      ...further(),
    };
    for (const [kind, number] of Object.entries(held)) least[kind] = Math.min(least[kind] ?? number, number);
  }
  return least;
}

/** Kept exactly: one more for each time is as bad as twice as much of the rest. */
const EXACT: readonly string[] = ['listeners', 'timers', 'windows'];

/** Something done again and again. */
interface Repeated {
  /** How often in a round. */
  times: number;
  /** Leads to where it is done. */
  begin(): Promise<void>;
  /** Does it so often; after the first round all that it shows is known. */
  round(): Promise<void>;
  /** Counts further things. */
  held?(): Held;
}

/** What is held after a round for each thing before it, of the kind that grows most. */
export async function growthBy(repeated: Repeated): Promise<number> {
  const { times, begin, round, held = () => ({}) } = repeated;
  watchTextures();
  await begin();
  await round();
  const counts = [await count(held)];
  for (let i = 0; i < ROUNDS; i++) {
    await round();
    counts.push(await count(held));
  }
  const growths = Object.keys(counts[0]).map((kind) =>
    Math.min(
      ...counts.slice(1).map((after, i) => {
        const before = counts[i][kind];
        return 1 + (after[kind] - before) / (EXACT.includes(kind) ? times : before);
      }),
    ),
  );
  return Math.max(...growths);
}
