import { CanvasSource, DOMAdapter, Texture } from 'pixi.js';

export type Context2D = CanvasRenderingContext2D;

/** Makes a canvas, in a page as well as under Node. */
export function makeCanvas(width: number, height: number): HTMLCanvasElement {
  return DOMAdapter.get().createCanvas(width, height) as HTMLCanvasElement;
}

let measuring: Context2D | undefined;

/** A shared context for measuring texts. Set its font before each use. */
export function measureContext(): Context2D {
  measuring ??= makeCanvas(8, 8).getContext('2d') as Context2D;
  return measuring;
}

/** Makes a texture from a canvas. `resolution` is the number of its pixels per design pixel. */
export function canvasTexture(canvas: HTMLCanvasElement, resolution: number): Texture {
  return new Texture({ source: new CanvasSource({ resource: canvas, resolution }) });
}
