import type { Container } from 'pixi.js';
import { Clock, Stage } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { findPlacesInView, makeRecords } from './crowd';
import { enterGame, stopFrames } from './game';
import { FRAME_MS, lowValue, pause } from './measure';
import { createSmallRenderer } from './renderer';

const FIGURES = 100;
/** Frames that are measured after the figures have come. */
const FRAMES = 50;
const ROUNDS = 12;

/** Makes a new renderer build its own data for all nodes. They still have the data of the client's renderer. */
function markChanged(node: Container): void {
  if (node.renderGroup) node.renderGroup.structureDidChange = true;
  node.children.forEach(markChanged);
}

/** The server announces a hundred new figures at once. No frame may take longer than the time until the next one. */
export default {
  name: 'longest frame while 100 figures come into view / 16 ms',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    await enterGame();
    stopFrames();
    const { objMgr } = MapManager.ins();
    const places = findPlacesInView(FIGURES);
    const renderer = await createSmallRenderer();
    Stage.hidden = true;
    markChanged(Stage.root);
    /** The times of each frame, one from each round. */
    const times = Array.from({ length: FRAMES }, () => [] as number[]);
    for (let round = 0; round < ROUNDS; round++) {
      const crowd = makeRecords(places, round * FIGURES);
      for (const [frame, frameTimes] of times.entries()) {
        const start = performance.now();
        if (frame === 0) {
          for (const record of crowd) objMgr.getObjAppear(record);
        }
        Clock.step(FRAME_MS);
        renderer.render({ container: Stage.root });
        frameTimes.push(performance.now() - start);
        await pause(10);
      }
      // Figures that the server removes are used again. These must not be, because new ones are to be measured.
      for (const { id } of crowd) BaseSceneManager.assets.getAvatarFight(id)?.removeSelf();
    }
    return { ours: Math.max(...times.map(lowValue)), bare: 16 };
  },
};
