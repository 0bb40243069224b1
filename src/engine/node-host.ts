import { existsSync } from 'node:fs';
import { createCanvas, GlobalFonts } from '@napi-rs/canvas';

/**
 * Lets the engine run under Node: canvases measure and draw text there as in a page, so windows and
 * figures can be tested without a browser. Import it before anything of the engine.
 */
globalThis.navigator ??= { userAgent: 'node', platform: '', maxTouchPoints: 0 } as Navigator;

const CHINESE_FONTS = [
  '/usr/share/fonts/truetype/wqy/wqy-microhei.ttc',
  '/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc',
];
for (const path of CHINESE_FONTS) if (existsSync(path)) GlobalFonts.registerFromPath(path, 'SimHei');

const { BrowserAdapter, DOMAdapter } = await import('pixi.js');
DOMAdapter.set({
  ...BrowserAdapter,
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as unknown as HTMLCanvasElement,
});
