/*
 * Checks tweens and sheet movies by stepping the shared clock by hand, so that durations are exact
 * and no test waits for real time. Movies get their sheets either directly, from small frame
 * tables, or through a replaced fetching whose replies the test releases in the order it wants.
 * The last tests cover hit areas and when a shared picture is freed.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import {
  Clock,
  canvasTexture,
  DisplayNode,
  Loader,
  makeCanvas,
  Sheet,
  SheetMovie,
  Stage,
  setFetching,
  Texture,
  Tween,
} from '.';

beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.unlistenAll();
});

test('a new tween replaces the old one of the same object, also from within `onEnd`', () => {
  const target = { x: 0, y: 0 };
  Tween.to(target, { x: 100 }, 100);
  // Replaces the first tween before any step, so `x` never moves. Its `onEnd` starts a third one
  // that needs 10 + 100 ms, which the step of 120 covers.
  Tween.to(target, { y: 50 }, 100, { onEnd: () => Tween.to(target, { y: 0 }, 100, { delay: 10 }) });
  Clock.step(100.5);
  expect(target.x).toBe(0);
  expect(target.y).toBe(50);
  Clock.step(120);
  expect(target).toEqual({ x: 0, y: 0 });
  Tween.to(target, { x: 10 }, 100);
  Tween.kill(target);
  Clock.step(200);
  expect(target.x).toBe(0);
});

test('destroying a moving node doesn’t stop other tweens', () => {
  const log = vi.spyOn(console, 'error');
  const gone = new DisplayNode();
  const other = { x: 0 };
  Tween.to(gone, { x: 100 }, 100);
  Tween.to(other, { x: 100 }, 100);
  Clock.step(50);
  // Destroyed halfway. The next step brings the time to 110 ms, past the end of both tweens, and
  // must neither log an error nor keep `other` from reaching 100.
  gone.destroy();
  Clock.step(60);
  expect([other.x, Tween.isRunning(gone), log.mock.calls]).toEqual([100, false, []]);
  log.mockRestore();
});

test('an error in a callback doesn’t stop other tweens, and a movie can restart itself at its end', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const bad = { x: 0 };
  const good = { x: 0 };
  const fail = () => {
    throw new Error('callback');
  };
  Tween.to(bad, { x: 1 }, 50, { onUpdate: fail });
  Tween.to(good, { x: 1 }, 50);
  Clock.step(100);
  // `bad` reaches its end value although its `onUpdate` throws, and `good`, which was started
  // after it, finishes in the same step.
  expect([bad.x, good.x]).toEqual([1, 1]);
  expect(log).toHaveBeenCalled();
  log.mockRestore();

  const movie = new SheetMovie();
  const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
  movie.setSheet(new Sheet({ frames, meta: { interval: 5 } }, Texture.EMPTY.source));
  let ends = 0;
  movie.listen('complete', movie, () => {
    // A restart from within the event must not complete again in the same step. The limit of 100
    // ends the chain if it did.
    if (++ends < 100) movie.play(0, false);
  });
  movie.play(0, false);
  Clock.step();
  expect(ends).toBe(1);
  movie.clear();
});

test('a movie raises ‘complete’ after each pass, and ignores a sheet that arrives too late', async () => {
  const sheet = (frames: number) => ({
    frames: Object.fromEntries(
      Array.from({ length: frames }, (_, i) => [
        i,
        { frame: { x: i, y: 0, w: 1, h: 1 }, sourceSize: { w: 9, h: 9 } },
      ]),
    ),
    meta: { image: 'x.png', interval: 100 },
  });
  // Completes the download of an address when called, so the test can let the newer sheet arrive
  // first.
  const waiting = new Map<string, () => void>();
  setFetching({
    bytes: (address) =>
      new Promise((done) => {
        // The frame counts differ, 5 for the old sheet and 2 for the new one, so `count` tells
        // which one the movie shows.
        const text = JSON.stringify(sheet(address.startsWith('old') ? 5 : 2));
        waiting.set(address, () => done(new TextEncoder().encode(text).buffer as ArrayBuffer));
      }),
    image: async () => ({ width: 16, height: 16 }) as HTMLCanvasElement,
  });
  const movie = new SheetMovie();
  let ends = 0;
  movie.listen('complete', movie, () => ends++);
  movie.loadSheet('old.json');
  const loaded = new Promise((done) => movie.loadSheet('new.json', done));
  waiting.get('new.json')?.();
  expect(await loaded).toBe(true);
  waiting.get('old.json')?.();
  // Without this wait, the count could be checked before the old sheet has arrived, and the test
  // would prove nothing.
  await vi.waitFor(() => expect(Loader.has('old.json')).toBe(true));
  expect(movie.count).toBe(2);
  movie.play();
  // Two frames of 100 ms make a pass of 200 ms, so 401 ms contain two complete passes.
  Clock.step(401);
  expect(ends).toBe(2);
  movie.play(0, false);
  Clock.step(1000);
  // Without looping, 1000 ms add only one pass, and the movie stays on its last frame.
  expect([ends, movie.playing, movie.index]).toEqual([3, false, 1]);
  setFetching(null);
});

test('a movie is hit only at the visible part of its frame', () => {
  const frame = {
    frame: { x: 0, y: 0, w: 40, h: 90 },
    spriteSourceSize: { x: 492, y: 422, w: 40, h: 90 },
    sourceSize: { w: 1024, h: 1024 },
  };
  const movie = Stage.root.addChild(new SheetMovie());
  movie.setSheet(new Sheet({ frames: { a: frame } }, Texture.WHITE.source));
  movie.pivot.set(512, 512);
  movie.position.set(300, 300);
  // The pivot puts the frame's left edge at 300 + 492 - 512 = 280 and its top at 300 + 422 - 512 =
  // 210. It thus covers 280 to 320 across and 210 to 300 down: the second point lies below it, the
  // third to its right.
  const hits = [
    [300, 260],
    [300, 305],
    [330, 260],
  ].map(([x, y]) => movie.hitTestPoint(x, y));
  expect(hits).toEqual([true, false, false]);
  movie.destroy();
});

test('an unloaded sheet is freed when the last movie stops showing it', () => {
  const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
  // Each call makes a source of its own, so the replacement sheet can't affect the count of the
  // shared one.
  const make = () => new Sheet({ frames }, canvasTexture(makeCanvas(4, 4), 1).source);
  const movies = [new SheetMovie(), new SheetMovie(), new SheetMovie()];
  const sheet = make();
  const freed = vi.spyOn(sheet.source, 'unload');
  Loader.keep('shared.json', sheet);
  for (const movie of movies) movie.setSheet(sheet);
  Loader.unload('shared.json');
  // The movies let go of the sheet in three ways: by showing another, by being cleared and by
  // being destroyed. Only the last one may free the source.
  movies[0].setSheet(make());
  movies[1].clear();
  expect([freed.mock.calls.length, movies[2].texture.source]).toEqual([0, sheet.source]);
  movies[2].destroy();
  expect(freed).toHaveBeenCalledOnce();
  // The renderer may still refer to the source, so it must stay usable.
  expect(sheet.source.style.addressModeU).toBeDefined();
});
