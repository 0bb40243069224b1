import { GConst } from '../../src/core/GConst';
import { SceneService } from '../../src/world/SceneService';
import { enterGame, waitForMap } from './game';
import { measureGrowth } from './growth';
import { pause } from './measure';

const TOWN = { scene: 12, x: 89, y: 110 };
const FOREST = { scene: 101, x: 64, y: 83 };
const CHANGES = 20;
/** Milliseconds that the player stays on each map. */
const STAY_MS = 600;

async function travelTo({ scene, x, y }: typeof TOWN): Promise<void> {
  SceneService.ins().reqInfoTran(scene, x, y);
  while (GConst.curSceneId !== scene) await pause(20);
  await waitForMap();
  await pause(STAY_MS);
}

async function travelToAndFro(): Promise<void> {
  for (let i = 0; i < CHANGES; i++) await travelTo(i % 2 ? TOWN : FOREST);
}

/** Changing maps must leave nothing behind. */
export default {
  name: 'textures, listeners, timers and memory after twenty map changes / before (the worst of them)',
  target: 1.05,
  run: async () => ({
    ours: await measureGrowth({ times: CHANGES, begin: enterGame, round: travelToAndFro }),
    bare: 1,
  }),
};
