/*
 * Checks that a sprite sheet stays loaded while a part shows it, and is freed once it has been
 * idle long enough.
 */
import { expect, it, vi } from 'vitest';
import { Clock, canvasTexture, DisplayNode, Loader, makeCanvas, Sheet, setFetching } from '../engine';
import { AtlasPart } from '../figures/parts/AtlasPart';
import { releaseAtlases } from './AtlasRelease';

/** In this time, a sheet that nothing shows is freed. */
const LONG_MS = 200_000;
const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };

/**
 * The first call only notes since when an idle sheet has been unused. The second can free it,
 * because the 200,000 ms in between exceed the limit of 180,000.
 */
function releaseTwice(): void {
  releaseAtlases();
  Clock.now += LONG_MS;
  releaseAtlases();
}

it.each([true, false])(
  'frees a sheet when nothing has shown it for a while (the part counts its sheets: %s)',
  (isCounted) => {
    const url = `idle-${isCounted}.json`;
    Loader.keep(url, new Sheet({ frames }, canvasTexture(makeCanvas(4, 4), 1).source));
    const part = new AtlasPart(new DisplayNode());
    // A sheet whose part doesn't count it is kept only through its own `isShown`.
    part.recycleRes = isCounted;
    part.request(url, () => {});
    releaseTwice();
    expect(Loader.has(url)).toBe(true);
    part.recycle();
    releaseTwice();
    expect(Loader.has(url)).toBe(false);
  },
);

it('frees a sheet that has arrived after its figure had left', async () => {
  const file = new TextEncoder().encode(JSON.stringify({ frames, meta: { image: 'late.png' } }));
  setFetching({ bytes: async () => file.buffer, image: async () => makeCanvas(4, 4) });
  const part = new AtlasPart(new DisplayNode());
  part.request('late.json', () => {});
  // The part leaves while the file is still loading, so no figure shows the sheet when it arrives.
  part.recycle();
  await vi.waitFor(() => expect(Loader.has('late.json')).toBe(true));
  releaseTwice();
  expect(Loader.has('late.json')).toBe(false);
  setFetching(null);
});
