import { expect, it } from 'vitest';
import { Clock, canvasTexture, DisplayNode, Loader, makeCanvas, Sheet } from '../engine';
import { AtlasPart } from '../figures/parts/AtlasPart';
import { releaseAtlases } from './AtlasRelease';

const LONG = 200_000;

it.each([true, false])('frees a sheet when nobody has shown it for long (counted: %s)', (counted) => {
  const url = `idle-${counted}.json`;
  const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
  Loader.keep(url, new Sheet({ frames }, canvasTexture(makeCanvas(4, 4), 1).source));
  const part = new AtlasPart(new DisplayNode());
  part.recycleRes = counted;
  part.request(url, () => {});
  const pass = () => {
    releaseAtlases();
    Clock.now += LONG;
    releaseAtlases();
  };
  pass();
  expect(Loader.has(url)).toBe(true);
  part.recycle();
  pass();
  expect(Loader.has(url)).toBe(false);
});
