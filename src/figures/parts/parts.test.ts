/*
 * Drives `AvatarParts` with the real `Loader` and `Clock`, but without network or waiting. Sheets
 * are put into the loader by hand and time passes only through `Clock.step`, so the expected frame
 * numbers can be worked out exactly. A request for any other sheet stays open until a test cancels
 * it. The loader and the sheet counts are shared by all tests, while each test gets a new figure.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { Direction } from '../../core/kinds';
import { Clock, DisplayNode, Loader, Sheet, setFetching, Texture } from '../../engine';
import { AtlasPart } from './AtlasPart';
import { AvatarParts, PartEnum } from './AvatarParts';

const { BODY, WEAPON } = PartEnum;
/** Adds a sprite sheet with a number of frames of 100 ms. */
const addSheet = (url: string, frames: number) => {
  const frame = { frame: { x: 0, y: 0, w: 1, h: 1 } };
  // `entries()` pairs each frame with its index, so 3 frames get the keys "0", "1" and "2".
  const file = { frames: Object.fromEntries(Array(frames).fill(frame).entries()), meta: { interval: 100 } };
  Loader.keep(url, new Sheet(file, Texture.WHITE.source));
};
const show = (parts: AvatarParts, url: string, part = BODY, direction = Direction.bottom) =>
  parts.loadAtlasAvatar(url, part, direction);

// With no parallel requests allowed, a sheet that wasn't added here stays pending instead of being
// fetched.
Loader.parallel = 0;
addSheet('stand', 6);
addSheet('walk', 6);
addSheet('strike', 8);
addSheet('sword', 8);

let parts: AvatarParts;
beforeEach(() => {
  parts = new DisplayNode().addChild(new AvatarParts());
  parts.isRepeat = true;
  show(parts, 'stand');
});

describe('a figure', () => {
  it('continues at its frame if the next action has as many frames, and starts at the first one if not', () => {
    // 310 ms at 100 ms a frame lead to frame 3. `walk` also has 6 frames and goes on there;
    // `strike` has 8 and starts at 0.
    Clock.step(310);
    show(parts, 'walk');
    expect(parts.body.index).toBe(3);
    show(parts, 'strike');
    expect(parts.body.index).toBe(0);
    Clock.step(210);
    show(parts, 'sword', WEAPON);
    expect(parts.getPart(WEAPON)?.index).toBe(2);
    // 20 lies beyond the 8 frames, so both parts stop at the last one, 7.
    parts.stopAt(20);
    expect([parts.body.index, parts.getPart(WEAPON)?.index]).toEqual([7, 7]);
  });

  it('stands still while a sheet is loading, and ends the action if the sheet is missing', () => {
    const onEnd = vi.fn();
    parts.body.listen('complete', parts, onEnd);
    parts.isRepeat = false;
    show(parts, 'missing');
    parts.playAtFirst();
    // Far longer than the 600 ms of a six-frame action: waiting for the sheet must not count as
    // playing.
    Clock.step(2000);
    expect([parts.body.index, onEnd.mock.calls.length]).toEqual([0, 0]);
    Loader.cancel('missing');
    Clock.step(2000);
    expect(onEnd).toHaveBeenCalledOnce();
  });

  it.each([
    ['shows a sheet that is there again after a failure', true, 4],
    ['doesn’t show an action that ended without its sheet', false, 6],
  ])('%s', (_title, isRepeat, frames) => {
    // Each case needs its own address, because a sheet stays in the loader after the test that
    // added it.
    const url = `late ${isRepeat}`;
    parts.isRepeat = isRepeat;
    show(parts, url);
    Loader.cancel(url);
    addSheet(url, 4);
    Clock.step(5000);
    expect(parts.body.count).toBe(frames);
  });

  it('keeps the action to which it has returned when the missing sheet of another one is there again', () => {
    show(parts, 'late step');
    Loader.cancel('late step');
    show(parts, 'stand');
    addSheet('late step', 4);
    Clock.step(5000);
    expect(parts.body.count).toBe(6);
  });

  it('asks only for the sheet that it needs now, and after a turn back for the first one again', async () => {
    const asked: string[] = [];
    // Never settles, so no answer can change the figures during the test.
    const never = new Promise<never>(() => {});
    setFetching({
      bytes: (address) => {
        asked.push(address);
        return never;
      },
      image: () => never,
    });
    for (const url of ['north', 'east', 'north']) show(parts, url);
    const other = new DisplayNode().addChild(new AvatarParts());
    show(other, 'south');
    other.reset();
    Loader.parallel = 10;
    Loader.load('door', { type: 'bytes' });
    // `east` was replaced and the figure wanting `south` was reset, so neither is fetched; `north`
    // is asked for once despite two requests.
    expect(asked).toEqual(['door', 'north']);
    Loader.parallel = 0;
    setFetching(null);
  });

  it('is mirrored when it looks to the left, and covers its weapon when it looks away', () => {
    const depths = () =>
      [BODY, WEAPON].map((part) => parts.children.indexOf(parts.getPart(part) as AtlasPart));
    show(parts, 'sword', WEAPON);
    show(parts, 'walk', BODY, Direction.left);
    expect(parts.scaleX).toBe(-1);
    show(parts, 'stand', BODY, Direction.top);
    // Facing away, the body has the higher child index, 1, and is drawn over the weapon at 0.
    expect([parts.scaleX, ...depths()]).toEqual([1, 1, 0]);
    show(parts, 'stand', BODY, Direction.bottom);
    expect(depths()).toEqual([0, 1]);
  });

  it('counts each of its sheets once, until it goes back to the pool', () => {
    const counts = () => ['walk', 'strike'].map((url) => AtlasPart.RES_DIC.get(url)?.count);
    // Figures of earlier tests may still hold these sheets, so only the difference is checked.
    const before = counts().map((count) => count ?? 0);
    for (const url of ['walk', 'strike', 'walk']) show(parts, url);
    expect(counts()).toEqual(before.map((count) => count + 1));
    parts.reset();
    expect(counts()).toEqual(before);
  });
});
