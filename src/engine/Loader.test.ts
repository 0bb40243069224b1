/*
 * Checks in which order `Loader` requests files, how it repeats failed requests and when it gives
 * up, with the network and mostly the clock under the control of each test. Tests that call
 * `setFetching` replace the functions that fetch bytes and pictures, while tests that stub the
 * global `fetch` also run the code in `./fetching`. All tests share the one `Loader`, which
 * remembers loaded and missing addresses. So a test needs addresses that no earlier one has used,
 * and has to put back `parallel`, its listeners and the fetching functions.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Loader, LoadPriority, setFetching, type Texture } from '.';
import { fetchBytes } from './fetching';
import type { Sheet } from './Sheet';

afterEach(() => {
  vi.unstubAllGlobals();
});

test('after a network failure, pictures are loaded again if they are still wanted', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isOnline = false;
  const image = vi.fn(async (_address: string) => {
    if (!isOnline) throw new Error('offline');
    return { width: 8, height: 8 } as HTMLCanvasElement;
  });
  // The stub rejects with a plain `Error`, which counts as a passing failure. After pauses of 500,
  // 1500 and 4500 ms, the fourth and last try fails at 6500 ms, and `loadPicture` asks again 4000
  // ms later, at 10,500 ms. That is just after the connection has come back.
  setFetching({ bytes: () => Promise.reject(new Error('none')), image });
  const shown = { tile: 0, old: 0 };
  let isWanted = true;
  Loader.loadPicture({ url: 'tile.png', isWanted: () => true, show: () => shown.tile++ });
  Loader.loadPicture({ url: 'old.png', isWanted: () => isWanted, show: () => shown.old++ });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown).toEqual({ tile: 0, old: 0 });
  isOnline = true;
  // Both pictures already have a timer for their next request. The loader asks `isWanted` again
  // when that timer runs, so `old.png` isn't shown although the network works.
  isWanted = false;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown).toEqual({ tile: 1, old: 0 });
  setFetching(null);
  vi.useRealTimers();
});

test('a loaded picture takes little memory after some seconds, or when it is unloaded', async () => {
  vi.useFakeTimers();
  class CompressedPicture {
    width = 8;
    height = 8;
    set src(_address: string) {
      // `onload` is read only when the timer runs, so it doesn't matter whether the handler is set
      // before or after `src`.
      setTimeout(() => this.onload());
    }
    onload = () => {};
  }
  const sheet = { frames: { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } }, meta: { image: 'figure.png' } };
  vi.stubGlobal(
    'fetch',
    async (address: string) => new Response(address.endsWith('json') ? JSON.stringify(sheet) : ''),
  );
  // Each call makes a new object with its own `close`, so that the test can count for each picture
  // how often its decoded form was freed.
  vi.stubGlobal('createImageBitmap', async () => ({ width: 8, height: 8, close: vi.fn() }));
  vi.stubGlobal('Image', CompressedPicture);
  Loader.load([
    'icon.png',
    { url: 'figure.json', type: 'sheet' },
    { url: 'package.png', staysDecoded: true },
  ]);
  await vi.advanceTimersByTimeAsync(1000);
  const sources = ['icon.png', 'figure.json', 'package.png'].map(
    (url) => (Loader.get(url) as Texture | Sheet).source,
  );
  // Keeps the decoded pictures themselves, because `resource` of a source is replaced later.
  // `countClosed` therefore goes on counting these first three, not the one that is decoded again
  // for the figure.
  const pictures = sources.map(({ resource }) => resource);
  const unloaded = sources.map((source) => vi.spyOn(source, 'unload'));
  const countClosed = () => pictures.map(({ close }) => close.mock.calls.length);
  expect(countClosed()).toEqual([0, 0, 0]);
  await vi.advanceTimersByTimeAsync(10_000);
  // Only `package.png` was requested with `staysDecoded`, so its decoded picture remains open.
  expect(countClosed()).toEqual([1, 1, 0]);
  // The pictures stay on the graphics card, and can be copied there again.
  expect(unloaded.map(({ mock }) => mock.calls.length)).toEqual([0, 0, 0]);
  expect(sources[0].resource).toBeInstanceOf(CompressedPicture);
  // The renderer removes a picture from the graphics card that it hasn't drawn for a minute. It is decoded again as soon as
  // a figure needs it.
  sources[1].unload();
  Loader.get<Sheet>('figure.json')?.addUser();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sources[1].resource).toHaveProperty('close');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(sources[1].resource).toBeInstanceOf(CompressedPicture);
  Loader.unload('package.png');
  await vi.advanceTimersByTimeAsync(1000);
  expect(countClosed()).toEqual([1, 1, 1]);
  // Unloading frees the memory but leaves the source usable, because the renderer may still refer
  // to it.
  expect(sources[2].resource).toBeInstanceOf(CompressedPicture);
  vi.useRealTimers();
});

test('a request without data is aborted, but not while other requests still receive data', async () => {
  vi.useFakeTimers();
  const ends: string[] = [];
  const waiting: Record<string, (reply: Response) => void> = {};
  vi.stubGlobal('fetch', (address: string, { signal }: RequestInit) => {
    return new Promise<Response>((done, fail) => {
      waiting[address] = done;
      // A real `fetch` rejects when its signal is aborted, so the stub has to do the same.
      // Otherwise the promise would stay open and "given up" would never be noted.
      signal?.addEventListener('abort', () => fail(signal.reason));
    });
  });
  for (const address of ['first', 'second']) {
    fetchBytes(address).then(
      () => ends.push(`${address} came`),
      () => ends.push(`${address} given up`),
    );
  }
  await vi.advanceTimersByTimeAsync(8000);
  waiting.first(new Response('a'));
  await vi.advanceTimersByTimeAsync(8000);
  // At 16 s the second request has received nothing, but only 8 s have passed since the first one
  // got its answer. At 20 s it is 12 s, and the second request is given up.
  expect(ends).toEqual(['first came']);
  await vi.advanceTimersByTimeAsync(4000);
  expect(ends).toEqual(['first came', 'second given up']);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('the loader retries, reports failures, and answers at once for loaded resources', async () => {
  vi.useFakeTimers();
  const bytes = vi.fn(async (address: string, _cache?: RequestCache) => {
    if (address.includes('bad')) throw new Error('gone');
    // The running call is already counted. Calls 1 and 2 are the first tries of the two files, so
    // `a.json` fails once and succeeds when it is repeated after 500 ms.
    if (bytes.mock.calls.length < 3) throw new Error('later');
    return new TextEncoder().encode('{"a":1}').buffer as ArrayBuffer;
  });
  setFetching({ bytes, image: () => Promise.reject(new Error('none')) });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const failed: string[] = [];
  // The array is also the owner of the listener, by which `offError` finds it at the end.
  Loader.onError(failed, (url) => failed.push(url));
  const progress: number[] = [];
  const done = vi.fn();
  Loader.load(['a.json', 'bad.json'], { done, progress: (part) => progress.push(part) });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(done).toHaveBeenCalledExactlyOnceWith(false);
  // A failed address counts as answered too, so the share reaches 1 although `done` receives
  // false.
  expect(progress).toEqual([0.5, 1]);
  expect(failed).toEqual(['bad.json']);
  expect(Loader.get('a.json')).toEqual({ a: 1 });
  // The browser's cached copy may be the reason for a failure.
  expect(bytes.mock.calls.slice(-3).map(([, cache]) => cache)).toEqual(['reload', 'reload', 'reload']);
  let same = false;
  Loader.load('a.json', {
    done: () => {
      same = true;
    },
  });
  expect(same).toBe(true);
  Loader.offError(failed);
  setFetching(null);
  vi.useRealTimers();
});

// Each answer is made by a function, because the body of a `Response` can be read only once and
// every request needs a new one.
test.each([
  ['404', () => new Response('', { status: 404 })],
  ['an HTML page', () => new Response('<!doctype html>', { headers: { 'content-type': 'text/html' } })],
  ['half a file', () => new Response('{"frames":')],
])(
  'after %s, a file is requested again only after minutes, or when the player waits for it',
  async (name, answer) => {
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const send = vi.fn(async () => answer());
    vi.stubGlobal('fetch', send);
    const url = `sword after ${name}.json`;
    // Asks for the file ten times, each time when the last request has failed, as the figure of a walking player does.
    const walk = async () => {
      let failures = 0;
      const step = () => Loader.load(url, { type: 'sheet', done });
      const done = () => {
        failures++;
        if (failures < 10) step();
      };
      step();
      await vi.advanceTimersByTimeAsync(2000);
      return [failures, send.mock.calls.length];
    };
    // The first request is sent twice, the second time at once and past the browser's cache. The
    // other nine are answered without the network after 100 ms each, which takes 900 of the 2000
    // ms.
    expect(await walk()).toEqual([10, 2]);
    expect(await walk()).toEqual([10, 2]);
    Loader.load(url, { type: 'sheet', priority: LoadPriority.awaited });
    expect(send).toHaveBeenCalledTimes(3);
    await vi.advanceTimersByTimeAsync(200_000);
    // The awaited request was also repeated once, which makes four. Its mark as missing lasts 180
    // s, so after 200 s the next walk sends two more.
    expect(await walk()).toEqual([10, 6]);
    vi.useRealTimers();
  },
);

test.each([429, 500, 502, 503])(
  'a player gets past a server that answers %i for some seconds',
  async (status) => {
    vi.useFakeTimers();
    let isBack = false;
    const send = vi.fn(async () => (isBack ? new Response('ok') : new Response('', { status })));
    vi.stubGlobal('fetch', send);
    const done = vi.fn();
    const url = `after-${status}.txt`;
    Loader.load(url, { done, priority: LoadPriority.awaited });
    await vi.advanceTimersByTimeAsync(5000);
    expect(send.mock.calls.length).toBeLessThan(5);
    isBack = true;
    await vi.advanceTimersByTimeAsync(5000);
    // These answers must not count as a missing file: that would be repeated only once, at once,
    // and `done` would receive false long before the server is back.
    expect(done).toHaveBeenCalledExactlyOnceWith(true);
    Loader.unload(url);
    vi.useRealTimers();
  },
);

test('files that fail hold up no file that the player waits for, and an outage costs few files', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isDown = true;
  let running = 0;
  let mostRunning = 0;
  setFetching({
    async bytes(address) {
      running++;
      mostRunning = Math.max(mostRunning, running);
      await new Promise((done) => setTimeout(done, 50));
      running--;
      if (isDown && !address.startsWith('window')) throw new Error('503');
      return new ArrayBuffer(0);
    },
    image: () => Promise.reject(new Error('none')),
  });
  const ends: Record<string, boolean> = {};
  const load = (url: string, priority?: number) =>
    Loader.load(url, { type: 'bytes', priority, done: (ok) => Object.assign(ends, { [url]: ok }) });
  for (let i = 0; i < 200; i++) load(`outage ${i}`);
  await vi.advanceTimersByTimeAsync(100);
  for (let i = 0; i < 12; i++) load(`window ${i}`, LoadPriority.awaited);
  await vi.advanceTimersByTimeAsync(120);
  expect(Object.values(ends)).toEqual(Array(12).fill(true));
  await vi.advanceTimersByTimeAsync(7800);
  isDown = false;
  await vi.advanceTimersByTimeAsync(10_000);
  // The first ten files fail for the fourth time at 6700 ms and are lost. Until then, running or
  // paused, they hold all ten places, so the other 190 aren't tried. The next ten fail twice, but
  // the server is back at 8020 ms, before their third try at 8800 ms.
  expect([Object.values(ends).filter((ok) => !ok).length, Object.keys(ends).length]).toEqual([10, 212]);
  expect(mostRunning).toBe(10);
  // The player waits for a file that fails: the others are loaded during its pauses.
  isDown = true;
  load('broken', LoadPriority.awaited);
  await vi.advanceTimersByTimeAsync(20);
  load('window in the background');
  await vi.advanceTimersByTimeAsync(100);
  // `broken` fails after 50 ms and pauses until 550 ms. The other file starts in that pause and is
  // there at 100 ms.
  expect([ends.broken, ends['window in the background']]).toEqual([undefined, true]);
  // A paused job keeps one of the places, and its timer is lost with the fake clock, so it would
  // hinder the next tests.
  Loader.cancel('broken');
  setFetching(null);
  vi.useRealTimers();
});

test('awaited resources are loaded first and alone, then the newest requests', async () => {
  const asked: string[] = [];
  const came: (() => void)[] = [];
  const bytes = (address: string) => {
    asked.push(address);
    return new Promise<ArrayBuffer>((done) => came.push(() => done(new ArrayBuffer(0))));
  };
  setFetching({ bytes, image: () => Promise.reject(new Error('none')) });
  Loader.parallel = 2;
  for (const name of ['trees', 'people', 'birds', 'clouds']) Loader.load(name);
  Loader.load('ground', { type: 'bytes', priority: LoadPriority.ground });
  Loader.load('window', { type: 'bytes', priority: LoadPriority.awaited });
  // Both join jobs that exist already. `people` isn't requested twice, and `window` stays awaited,
  // because a job keeps the most urgent priority of its requests.
  for (const name of ['people', 'window']) Loader.load(name);
  // Answers the oldest open request, lets the loader react, and returns the addresses requested
  // since the last look.
  const next = async () => {
    came.shift()?.();
    await new Promise((done) => setTimeout(done));
    return asked.splice(0).join();
  };
  expect([asked.splice(0), await next(), await next(), await next(), await next()]).toEqual([
    ['trees', 'people'],
    'window',
    '',
    'ground,clouds',
    'birds',
  ]);
  // Answers `clouds` and `birds`, so that no request is running when the next part begins.
  for (let left = 0; left < 2; left++) await next();
  // A cancelled request doesn't hold up the others.
  Loader.parallel = 0;
  Loader.load('map', { type: 'bytes', priority: LoadPriority.awaited });
  Loader.load('sun');
  // Changing `parallel` starts nothing by itself. `cancel` does: it skips `map` and starts `sun`.
  Loader.parallel = 1;
  Loader.cancel('map');
  expect(asked.splice(0)).toEqual(['sun']);
  await next();
  Loader.parallel = 10;
  setFetching(null);
});

test('strangers are loaded last and in their order, and nothing is loaded that nobody wants any more', async () => {
  const asked: string[] = [];
  setFetching({
    bytes: async (address) => {
      asked.push(address);
      return new ArrayBuffer(0);
    },
    image: () => Promise.reject(new Error('none')),
  });
  // With no places, all requests gather in the queue, and their order is settled before the first
  // one starts.
  Loader.parallel = 0;
  const { strangers, usual } = LoadPriority;
  const load = (name: string, priority: number, isWanted?: () => boolean) => {
    const done = vi.fn();
    Loader.load(name, { type: 'bytes', priority, isWanted, done });
    return done;
  };
  const gone = () => false;
  load('monster', strangers);
  load('left', strangers, gone);
  load('shared', strangers, gone);
  load('rider', strangers);
  load('monster', strangers);
  // One wanted request is enough for the file to be loaded, although the first one for `shared`
  // has lost interest.
  const shared = load('shared', strangers);
  load('closed window', usual, gone);
  load('icon', usual);
  // The second request makes `rider` more urgent and moves it from the strangers to the front of
  // the usual files, before `icon`.
  load('rider', usual);
  Loader.parallel = 1;
  Loader.load('npc', { type: 'bytes' });
  await new Promise((done) => setTimeout(done, 20));
  expect(asked).toEqual(['npc', 'rider', 'icon', 'monster', 'shared']);
  expect(shared).toHaveBeenCalledExactlyOnceWith(true);
  // A file that nobody wanted any more can be requested again later.
  const back = load('left', strangers);
  await new Promise((done) => setTimeout(done, 20));
  expect(back).toHaveBeenCalledExactlyOnceWith(true);
  Loader.parallel = 10;
  setFetching(null);
});

test('an HTML page in place of a file counts as a failure', async () => {
  const type = { 'content-type': 'text/html; charset=utf-8' };
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { headers: type }));
  await expect(fetchBytes('res/notice.txt')).rejects.toThrow('page');
  vi.unstubAllGlobals();
});

test('a stalled download is retried and then fails, while a slow one succeeds', async () => {
  vi.useFakeTimers();
  const asked: string[] = [];
  /** Sends one letter every eight seconds. The number in the address says after how many letters it stalls. */
  const send = async (address: string, { signal }: { signal: AbortSignal }) => {
    asked.push(address);
    let letters = Number.parseInt(address, 10);
    const body = new ReadableStream<Uint8Array>({
      start: (out) => signal.addEventListener('abort', () => out.error(signal.reason)),
      async pull(out) {
        // The number is compared before it is lowered: with 1, the first call sends a letter and
        // the second one stalls. The promise never ends, so the body stays open without data.
        if (letters-- === 0) return new Promise(() => {});
        await new Promise((done) => setTimeout(done, 8000));
        out.enqueue(new TextEncoder().encode('x'));
        if (address.endsWith('whole.txt') && letters === 0) out.close();
      },
    });
    return new Response(body);
  };
  vi.stubGlobal('fetch', send);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const ended: [string, boolean][] = [];
  for (const url of ['5-whole.txt', '1-half.txt']) Loader.load(url, { done: (ok) => ended.push([url, ok]) });
  await vi.advanceTimersByTimeAsync(100_000);
  expect(ended).toEqual([
    ['5-whole.txt', true],
    ['1-half.txt', false],
  ]);
  // Five requests: one for the whole file, and four for the half one, which is tried once and
  // repeated three times.
  expect([Loader.get('5-whole.txt'), asked.length]).toEqual(['xxxxx', 5]);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
