import { WebGLRenderer } from 'pixi.js';
import { Clock, Loader, makeCanvas, Stage } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BareCrowd } from './bareCrowd';
import { placesInView, records, step } from './crowd';
import { enterGame, haltFrames } from './game';
import { FRAME_MS, pause, undisturbed } from './measure';

const FIGURES = 400;
/** Frames between two steps of a figure. */
const STEP_FRAMES = 40;
const WARM_UP = 8 * STEP_FRAMES;
const FRAMES = 200;

/** A town full of people, against the same pictures and texts moved with the bare renderer. */
export default {
  name: '200 players and 200 monsters walking / their pictures and texts with the bare renderer',
  target: 1.5,
  async run(): Promise<{ ours: number; bare: number }> {
    await enterGame();
    haltFrames();
    const { view, objMgr } = MapManager.ins();
    const places = placesInView(FIGURES);
    const crowd = records(places);
    for (const record of crowd) objMgr.getObjAppear(record);
    const walk = (frame: number) => {
      for (let i = frame % STEP_FRAMES; i < FIGURES; i += STEP_FRAMES)
        step(crowd[i].id, places[i], Math.floor(frame / STEP_FRAMES) + i);
      Clock.step(FRAME_MS);
    };
    // Everybody steps into all directions once, and all the sheets for it come.
    Stage.hidden = true;
    for (let frame = 0; frame < WARM_UP; frame++) {
      walk(frame);
      if (frame % 20 === 0) await pause(20);
    }
    while (Reflect.get(Loader, 'jobs').size > 0) await pause(50);
    const renderer = new WebGLRenderer();
    await renderer.init({ canvas: makeCanvas(64, 36), width: 64, height: 36, skipExtensionImports: true });
    // The script's time counts, on machines without a graphics card too, where drawing would hold it up.
    renderer.gl.drawElements = () => {};
    renderer.render({ container: view });
    const bare = new BareCrowd(view);
    const sides = {
      ours(frame: number) {
        walk(frame);
        renderer.render({ container: view });
      },
      bare() {
        bare.follow();
        renderer.render({ container: bare.layer });
      },
    };
    const times = { ours: [] as number[], bare: [] as number[] };
    for (let frame = 0; frame < FRAMES; frame++) {
      for (const side of ['ours', 'bare'] as const) {
        const start = performance.now();
        sides[side](frame);
        times[side].push(performance.now() - start);
        await pause(4);
      }
    }
    return { ours: undisturbed(times.ours), bare: undisturbed(times.bare) };
  },
};
