import { createCanvas } from '@napi-rs/canvas';
import { registerFont } from './node-fonts';

/**
 * Lets the engine run under Node, where canvases measure and draw text as in a page. So windows and figures can be
 * tested without a browser. Import this file before the rest of the engine.
 */
globalThis.navigator ??= { userAgent: 'node', platform: '', maxTouchPoints: 0 } as Navigator;

const { BrowserAdapter, DOMAdapter } = await import('pixi.js');
DOMAdapter.set({
  ...BrowserAdapter,
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as unknown as HTMLCanvasElement,
});

// Texts ask for SimHei first and for the client's own font last. With both names registered, every machine draws texts
// with the same letters.
const { OWN_FONT } = await import('./fonts');
for (const family of ['SimHei', OWN_FONT]) registerFont(family);
