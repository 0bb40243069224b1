import type { Container, WebGLRenderer } from 'pixi.js';
import { Clock, Loader, Stage } from '../../src/engine';
import { MapManager } from '../../src/play/MapManager';
import { BareCrowd } from './bareCrowd';
import { findPlacesInView, makeRecords } from './crowd';
import { enterGame, stopFrames } from './game';
import { FRAME_MS, lowValue, pause, type SideTimes } from './measure';
import { createSmallRenderer } from './renderer';

/** What the server tells about each figure, as a list of records. */
export type Crowd = ReturnType<typeof makeRecords>;
type Places = ReturnType<typeof findPlacesInView>;

const FRAMES = 200;

interface CrowdScene {
  figures: number;
  /** Frames that are played before the measurement. They must be enough for each figure to do everything once. */
  warmUpFrames: number;
  /** Lets the crowd do something in a frame. */
  act(frame: number, crowd: Crowd, places: Places): void;
}

/** Plays frames until all sprite sheets that the crowd needs have loaded. */
async function warmUp(frames: number, playFrame: (frame: number) => void): Promise<void> {
  for (let frame = 0; frame < frames; frame++) {
    playFrame(frame);
    if (frame % 20 === 0) await pause(20);
  }
  while (Reflect.get(Loader, 'jobs').size > 0) {
    playFrame(frames);
    await pause(50);
  }
}

/** Measures the frames of both sides in turn, so that other programs disturb both equally. */
async function measureFrames(renderer: WebGLRenderer, view: Container, playFrame: (frame: number) => void) {
  const bareCrowd = new BareCrowd(view);
  const sides = {
    ours(frame: number) {
      playFrame(frame);
      renderer.render({ container: view });
    },
    bare() {
      bareCrowd.update();
      renderer.render({ container: bareCrowd.layer });
    },
  };
  const times: SideTimes = { ours: [], bare: [] };
  for (let frame = 0; frame < FRAMES; frame++) {
    for (const side of ['ours', 'bare'] as const) {
      const start = performance.now();
      sides[side](frame);
      times[side].push(performance.now() - start);
      await pause(4);
    }
  }
  return times;
}

/**
 * Measures a frame in which a crowd on the map does something. The bare side shows the same pictures and texts, but uses
 * the renderer directly.
 */
export async function compareWithBare(scene: CrowdScene): Promise<{ ours: number; bare: number }> {
  await enterGame();
  stopFrames();
  const { view, objMgr } = MapManager.ins();
  const places = findPlacesInView(scene.figures);
  const crowd = makeRecords(places);
  for (const record of crowd) objMgr.getObjAppear(record);
  const playFrame = (frame: number) => {
    scene.act(frame, crowd, places);
    Clock.step(FRAME_MS);
  };
  // The client must not draw, too.
  Stage.hidden = true;
  await warmUp(scene.warmUpFrames, playFrame);
  const renderer = await createSmallRenderer();
  // Without a graphics card, drawing would take longer than the script, which is what the bench measures.
  renderer.gl.drawElements = () => {};
  renderer.render({ container: view });
  const times = await measureFrames(renderer, view, playFrame);
  return { ours: lowValue(times.ours), bare: lowValue(times.bare) };
}
