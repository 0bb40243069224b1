import { createCanvas } from '@napi-rs/canvas';
import { registerLetters } from './node-letters';

/**
 * Lets the engine run under Node: canvases measure and draw text there as in a page, so windows and
 * figures can be tested without a browser. Import it before anything of the engine.
 */
globalThis.navigator ??= { userAgent: 'node', platform: '', maxTouchPoints: 0 } as Navigator;

const { BrowserAdapter, DOMAdapter } = await import('pixi.js');
DOMAdapter.set({
  ...BrowserAdapter,
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as unknown as HTMLCanvasElement,
});

// The first family that texts name, and the last: no letter is left to what the system has.
const { OWN_LETTERS } = await import('./letters');
for (const family of ['SimHei', OWN_LETTERS]) registerLetters(family);
