import { CanvasSource, DOMAdapter, Texture } from 'pixi.js';

export type Context2D = CanvasRenderingContext2D;

/** A canvas of the platform's own kind, in a page as under Node. */
export function makeCanvas(width: number, height: number): HTMLCanvasElement {
  return DOMAdapter.get().createCanvas(width, height) as HTMLCanvasElement;
}

let ruler: Context2D | undefined;

/** The shared context that texts are measured with. */
export function measureContext(): Context2D {
  ruler ??= makeCanvas(8, 8).getContext('2d') as Context2D;
  return ruler;
}

/** A texture of what is drawn on the canvas; `resolution` of its pixels make one design pixel. */
export function canvasTexture(canvas: HTMLCanvasElement, resolution: number): Texture {
  return new Texture({ source: new CanvasSource({ resource: canvas, resolution }) });
}
