import { WebGLRenderer } from 'pixi.js';
import { Clock, Loader, makeCanvas, Stage } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BareCrowd } from './bareCrowd';
import { placesInView, records } from './crowd';
import { enterGame, haltFrames } from './game';
import { FRAME_MS, pause, undisturbed } from './measure';

export type Crowd = ReturnType<typeof records>;
type Places = ReturnType<typeof placesInView>;

const FRAMES = 200;

/** Lets a crowd do something frame by frame, against its pictures and texts moved with the bare renderer. */
export async function againstBare(
  figures: number,
  warmUp: number,
  act: (frame: number, crowd: Crowd, places: Places) => void,
): Promise<{ ours: number; bare: number }> {
  await enterGame();
  haltFrames();
  const { view, objMgr } = MapManager.ins();
  const places = placesInView(figures);
  const crowd = records(places);
  for (const record of crowd) objMgr.getObjAppear(record);
  const play = (frame: number) => {
    act(frame, crowd, places);
    Clock.step(FRAME_MS);
  };
  // Everybody does it all once, and all the sheets for it come.
  Stage.hidden = true;
  for (let frame = 0; frame < warmUp; frame++) {
    play(frame);
    if (frame % 20 === 0) await pause(20);
  }
  while (Reflect.get(Loader, 'jobs').size > 0) {
    play(warmUp);
    await pause(50);
  }
  const renderer = new WebGLRenderer();
  await renderer.init({ canvas: makeCanvas(64, 36), width: 64, height: 36, skipExtensionImports: true });
  // The script's time counts, on machines without a graphics card too, where drawing would hold it up.
  renderer.gl.drawElements = () => {};
  renderer.render({ container: view });
  const bare = new BareCrowd(view);
  const sides = {
    ours(frame: number) {
      play(frame);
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
}
