import { type Container, WebGLRenderer } from 'pixi.js';
import { Clock, makeCanvas, Stage } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { placesInView, records } from './crowd';
import { enterGame, haltFrames } from './game';
import { FRAME_MS, pause, undisturbed } from './measure';

const FIGURES = 100;
const FRAMES = 50;
const ROUNDS = 12;

/** What was built for the game's own renderer has to be built anew for another. */
function renew(node: Container): void {
  if (node.renderGroup) node.renderGroup.structureDidChange = true;
  node.children.forEach(renew);
}

/** The server tells of a hundred newcomers at once: no frame may take longer than it lasts. */
export default {
  name: 'longest frame while 100 figures come into view / 16 ms',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    await enterGame();
    haltFrames();
    const { objMgr } = MapManager.ins();
    const places = placesInView(FIGURES);
    // A small picture: the texts are drawn as finely as ever, but nobody waits for the graphics side.
    const renderer = new WebGLRenderer();
    await renderer.init({ canvas: makeCanvas(64, 36), width: 64, height: 36, skipExtensionImports: true });
    Stage.hidden = true;
    renew(Stage.root);
    const times = Array.from({ length: FRAMES }, () => [] as number[]);
    for (let round = 0; round < ROUNDS; round++) {
      const crowd = records(places, round * FIGURES);
      for (const [frame, list] of times.entries()) {
        const start = performance.now();
        if (frame === 0) for (const record of crowd) objMgr.getObjAppear(record);
        Clock.step(FRAME_MS);
        renderer.render({ container: Stage.root });
        list.push(performance.now() - start);
        await pause(10);
      }
      // Off the map, but not back to the pool: the next ones are made anew.
      for (const { id } of crowd) BaseSceneManager.assets.getAvatarFight(id)?.removeSelf();
    }
    return { ours: Math.max(...times.map(undisturbed)), bare: 16 };
  },
};
