import { GConst } from '../../src/core/GConst';
import { Observer } from '../../src/core/Observer';
import { TimerManager } from '../../src/core/TimerManager';
import { Clock, Stage, Tween } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { SceneService } from '../../src/world/SceneService';
import { enterGame, mapIsThere } from './game';
import { pause } from './measure';

const TOWN = { scene: 12, x: 89, y: 110 };
const FOREST = { scene: 101, x: 64, y: 83 };
const CHANGES = 20;
/** People and monsters come and go while one counts; what is never given back grows in every round. */
const ROUNDS = 3;
/** Changes until both maps and what the game shows on them are known. */
const WARM_UP = 20;
const STAY_MS = 600;
/** Longer than anything is kept that nobody shows. */
const IDLE_MS = 200_000;
const SETTLE_MS = 1500;

declare global {
  /** Megabytes in use after a collection; the one who runs the benches answers. */
  function usedHeap(): Promise<number>;
}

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
async function count(): Promise<Record<string, number>> {
  const least: Record<string, number> = {};
  for (let look = 0; look < 4; look++) {
    BaseSceneManager.assets.reset();
    MapManager.ins().clearRes();
    Clock.now += IDLE_MS;
    await pause(SETTLE_MS);
    const held = {
      textures,
      listeners:
        sizeOf(Observer.ins(), 'registrations') + sizeOf(Stage.root, '_heard') + sizeOf(Clock, 'handlers'),
      timers: sizeOf(TimerManager, 'timers') + sizeOf(Tween, 'runs'),
      memory: await usedHeap(),
    };
    for (const [kind, number] of Object.entries(held)) least[kind] = Math.min(least[kind] ?? number, number);
  }
  return least;
}

async function goTo({ scene, x, y }: typeof TOWN): Promise<void> {
  SceneService.ins().reqInfoTran(scene, x, y);
  while (GConst.curSceneId !== scene) await pause(20);
  await mapIsThere();
  await pause(STAY_MS);
}

/** Whoever has travelled for long holds no more than whoever has just begun. */
export default {
  name: 'textures, listeners, timers and memory after twenty map changes / before (the worst of them)',
  target: 1.05,
  async run(): Promise<{ ours: number; bare: number }> {
    watchTextures();
    await enterGame();
    const travel = async (changes: number) => {
      for (let i = 0; i < changes; i++) await goTo(i % 2 ? TOWN : FOREST);
    };
    await travel(WARM_UP);
    const counts = [await count()];
    for (let round = 0; round < ROUNDS; round++) {
      await travel(CHANGES);
      counts.push(await count());
    }
    const growths = Object.keys(counts[0]).map((kind) =>
      Math.min(...counts.slice(1).map((after, i) => after[kind] / counts[i][kind])),
    );
    return { ours: Math.max(...growths), bare: 1 };
  },
};
