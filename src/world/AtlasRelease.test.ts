import { expect, it } from 'vitest';
import { Clock, canvasTexture, DisplayNode, Loader, makeCanvas, Sheet } from '../engine';
import { AtlasPart } from '../figures/parts/AtlasPart';
import { releaseAtlases } from './AtlasRelease';

/** In this time, a sheet that nothing shows is freed. */
const LONG_MS = 200_000;

it.each([true, false])(
  'frees a sheet when nothing has shown it for a while (the part counts its sheets: %s)',
  (isCounted) => {
    const url = `idle-${isCounted}.json`;
    const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
    Loader.keep(url, new Sheet({ frames }, canvasTexture(makeCanvas(4, 4), 1).source));
    const part = new AtlasPart(new DisplayNode());
    part.recycleRes = isCounted;
    part.request(url, () => {});
    const releaseTwice = () => {
      releaseAtlases();
      Clock.now += LONG_MS;
      releaseAtlases();
    };
    releaseTwice();
    expect(Loader.has(url)).toBe(true);
    part.recycle();
    releaseTwice();
    expect(Loader.has(url)).toBe(false);
  },
);
