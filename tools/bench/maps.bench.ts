import { enterGame, FOREST, TOWN, travelTo } from './game';
import { measureGrowth } from './growth';
import { pause } from './measure';

const CHANGES = 20;
/** Milliseconds that the player stays on each map. */
const STAY_MS = 600;

async function travelToAndFro(): Promise<void> {
  for (let i = 0; i < CHANGES; i++) {
    await travelTo(i % 2 ? TOWN : FOREST);
    await pause(STAY_MS);
  }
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
