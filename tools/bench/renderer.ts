import { WebGLRenderer } from 'pixi.js';
import { makeCanvas } from '../../src/engine';

/** Creates a renderer with a small picture, which needs little time for drawing. Only the time of the script matters. */
export async function createSmallRenderer(): Promise<WebGLRenderer> {
  const renderer = new WebGLRenderer();
  await renderer.init({ canvas: makeCanvas(64, 36), width: 64, height: 36, skipExtensionImports: true });
  return renderer;
}
