import { GConst } from '../../src/core/GConst';
import { SceneService } from '../../src/world/SceneService';
import { enterGame, mapIsThere } from './game';
import { growthBy } from './held';
import { pause } from './measure';

const TOWN = { scene: 12, x: 89, y: 110 };
const FOREST = { scene: 101, x: 64, y: 83 };
const CHANGES = 20;
const STAY_MS = 600;

async function goTo({ scene, x, y }: typeof TOWN): Promise<void> {
  SceneService.ins().reqInfoTran(scene, x, y);
  while (GConst.curSceneId !== scene) await pause(20);
  await mapIsThere();
  await pause(STAY_MS);
}

async function travel(): Promise<void> {
  for (let i = 0; i < CHANGES; i++) await goTo(i % 2 ? TOWN : FOREST);
}

/** Whoever has travelled for long holds no more than whoever has just begun. */
export default {
  name: 'textures, listeners, timers and memory after twenty map changes / before (the worst of them)',
  target: 1.05,
  run: async () => ({
    ours: await growthBy({
      times: CHANGES,
      begin: enterGame,
      round: travel,
    }),
    bare: 1,
  }),
};
