import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  Clock,
  canvasTexture,
  DisplayNode,
  Drawing,
  Loader,
  LoadPriority,
  makeCanvas,
  Pointer,
  type PointerInfo,
  Sheet,
  SheetMovie,
  Stage,
  Storage,
  setFetching,
  Texture,
  Tween,
} from '.';
import { fetchBytes } from './fetching';

beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.unlistenAll();
});

afterEach(() => {
  vi.unstubAllGlobals();
});

function box(name: string, x: number, y: number, parent: DisplayNode = Stage.root): DisplayNode {
  const node = new Drawing().rect(0, 0, 100, 100).fill(0xffffff);
  node.name = name;
  node.through = false;
  node.position.set(x, y);
  return parent.addChild(node);
}

test('the stage keeps the design size whole on every screen', () => {
  const sizes: [number, number, number, number][] = [
    [2340, 1080, 1560, 720],
    [1024, 768, 1280, 960],
    [1280, 720, 1280, 720],
  ];
  for (const [screenWidth, screenHeight, width, height] of sizes) {
    Stage.resize(screenWidth, screenHeight);
    expect([Stage.width, Stage.height]).toEqual([width, height]);
  }
});

test('every display comes to sixty frames a second', () => {
  let now = 0;
  let draw = () => {};
  const show = (run: () => void) => {
    draw = run;
  };
  vi.stubGlobal('document', { hidden: false, addEventListener: () => {} });
  vi.stubGlobal('requestAnimationFrame', show);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  Clock.start();
  const framesAt = (rate: number) => {
    const { frame } = Clock;
    const start = now;
    for (let i = 1; i <= rate * 10; i++) {
      // No display is quite even.
      now = start + (i * 1000) / rate + Math.sin(i);
      draw();
    }
    return Math.round((Clock.frame - frame) / 10);
  };
  expect([50, 60, 75, 90, 100, 120, 144, 240].map(framesAt)).toEqual([50, 60, 60, 60, 60, 60, 60, 60]);
  vi.restoreAllMocks();
});

test('what is kept outlasts the run, or at least the page where the store is full or forbidden', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const kept = new Map<string, string>();
  const good = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
    removeItem: (key: string) => kept.delete(key),
  };
  const full = {
    ...good,
    setItem: () => {
      throw new Error('full');
    },
  };
  const stores: [string, () => unknown][] = [
    ['good', () => good],
    ['full', () => full],
    [
      'forbidden',
      () => {
        throw new Error('denied');
      },
    ],
  ];
  for (const [name, get] of stores) {
    vi.stubGlobal('localStorage', undefined);
    Object.defineProperty(globalThis, 'localStorage', { configurable: true, get });
    Storage.set('account', name);
    expect([Storage.get('account'), kept.get('account')]).toEqual([name, 'good']);
  }
  Storage.remove('account');
  expect(Storage.get('account')).toBeNull();
  vi.restoreAllMocks();
});

test('the second half of a double click presses nothing that the first one has brought', () => {
  const heard: string[] = [];
  const opener = box('opener', 0, 0);
  const opened = box('opened', 0, 0);
  for (const node of [opener, opened]) node.listen('click', heard, ({ current }) => heard.push(current.name));
  const [x, y] = [50, 50];
  opened.visible = false;
  opener.listen('click', opened, () => {
    opened.visible = true;
  });
  Pointer.tap(x, y);
  Pointer.tap(x, y);
  expect(heard).toEqual(['opener']);
  // Whoever goes on clicking, or clicks elsewhere, means what is there now.
  Pointer.tap(x, y);
  Pointer.tap(x, y);
  opened.visible = false;
  Pointer.tap(x + 30, y);
  expect(heard).toEqual(['opener', 'opened', 'opened', 'opener']);
  Clock.step(400);
  Pointer.tap(x + 30, y);
  expect(heard.at(-1)).toBe('opened');
});

test('a click reaches the innermost node first, travels up and can be stopped', () => {
  const holder = Stage.root.addChild(new DisplayNode());
  const lower = box('lower', 0, 0, holder);
  const upper = box('upper', 50, 50, holder);
  const heard: string[] = [];
  const hear = (info: PointerInfo) => heard.push(info.current.name);
  for (const node of [lower, upper]) node.listen('click', heard, hear).listen('click', heard, hear);
  holder.name = 'holder';
  holder.listen('click', heard, hear);

  Pointer.tap(75, 75);
  expect(heard).toEqual(['upper', 'holder']);
  heard.length = 0;
  lower.listen('click', lower, (info) => info.stop());
  Pointer.tap(10, 10);
  expect(heard).toEqual(['lower']);
  heard.length = 0;
  upper.touchable = false;
  lower.unlisten('click', heard, hear);
  Pointer.press(75, 75);
  Pointer.release(10, 10);
  expect(heard).toEqual([]);
});

test('a node that the pointer reaches or leaves hears of itself', () => {
  const heard: string[] = [];
  for (const node of [box('left', 0, 0), box('right', 200, 0)])
    for (const type of ['over', 'out'])
      node.listen<PointerInfo>(type, heard, ({ current }) => heard.push(`${type} ${current.name}`));
  for (const x of [10, 210, 400]) Pointer.move(x, 10);
  expect(heard).toEqual(['over left', 'out left', 'over right', 'out right']);
});

test('an empty place of the layers belongs to the bare stage', () => {
  const layer = Stage.root.addChild(new DisplayNode());
  box('far', 500, 500, layer);
  const targets: DisplayNode[] = [];
  Stage.root.listen('down', targets, (info) => targets.push(info.target));
  Pointer.press(10, 10);
  Pointer.release(10, 10);
  expect(targets).toEqual([Stage.root]);
});

test('a scroll rectangle shifts, clips the drawing and the pointer', () => {
  const view = Stage.root.addChild(new DisplayNode());
  const inside = box('inside', 200, 0, view);
  view.scrollRect = { x: 150, y: 0, width: 100, height: 100 };
  expect(inside.toStage(0, 0)).toMatchObject({ x: 50, y: 0 });
  expect(Pointer.nodeAt(60, 10)).toBe(inside);
  expect(Pointer.nodeAt(120, 10)).toBe(Stage.root);
  view.scrollRect = null;
  expect(inside.toStage(0, 0)).toMatchObject({ x: 200, y: 0 });
});

test('double click, long press and capture', () => {
  const node = box('node', 0, 0);
  const heard: string[] = [];
  for (const type of ['click', 'doubleClick', 'longPress', 'move', 'up']) {
    node.listen(type, heard, (info) => heard.push(info.type));
  }
  Pointer.tap(5, 5);
  Pointer.tap(5, 5);
  expect(heard.filter((type) => type.includes('lick'))).toEqual(['click', 'click', 'doubleClick']);
  heard.length = 0;
  Pointer.press(5, 5);
  Clock.step(600);
  Pointer.release(5, 5);
  expect(heard).toEqual(['longPress', 'up']);
  heard.length = 0;
  Pointer.press(5, 5);
  Pointer.capture(node);
  Pointer.move(900, 600);
  Pointer.release(900, 600);
  expect(heard).toEqual(['move', 'up']);
});

test('each finger presses, holds and lets go on its own', () => {
  const [stick, skill] = [box('stick', 0, 0), box('skill', 300, 0)];
  const heard: string[] = [];
  for (const node of [stick, skill])
    for (const type of ['move', 'up', 'click', 'longPress'])
      node.listen(type, heard, (info) => heard.push(`${node.name} ${info.type}`));
  const by = (finger: number, act: () => void) => {
    Pointer.finger = finger;
    act();
  };
  by(1, () => Pointer.press(5, 5));
  Pointer.capture(stick);
  by(2, () => Pointer.press(310, 5));
  by(1, () => Pointer.move(200, 90));
  by(2, () => Pointer.release(310, 5));
  expect(heard).toEqual(['stick move', 'skill up', 'skill click']);
  heard.length = 0;
  by(2, () => Pointer.press(310, 5));
  by(1, () => Pointer.release(200, 90));
  Clock.step(600);
  by(2, () => Pointer.release(310, 5));
  expect(heard).toEqual(['stick up', 'skill longPress', 'skill up']);
  Pointer.finger = 0;
});

test('a mouse clicks with one button while the other is held', () => {
  box('skill', 300, 0);
  const heard: string[] = [];
  for (const type of ['click', 'rightClick', 'up'])
    Stage.root.listen(type, heard, ({ button }) => heard.push(`${type} ${button}`));
  Pointer.press(600, 300, 2);
  Pointer.move(310, 5);
  Pointer.press(310, 5);
  Pointer.release(310, 5);
  Pointer.release(310, 5, 2);
  expect(heard).toEqual(['up 0', 'click 0', 'up 2']);
});

test('a finger may tremble, a mouse may not', () => {
  const node = box('node', 0, 0);
  let clicks = 0;
  node.listen('click', node, () => clicks++);
  for (const tremble of [0, 20]) {
    Pointer.touchTolerance = tremble;
    Pointer.press(50, 50);
    Pointer.move(50, 65);
    Pointer.release(50, 65);
  }
  Pointer.touchTolerance = 0;
  expect(clicks).toBe(1);
});

test('a newer tween replaces the older, and one started at the end lives', () => {
  const target = { x: 0, y: 0 };
  Tween.to(target, { x: 100 }, 100);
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

test('a picture that can’t be had comes to its place once the network is back, if it is still wanted there', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isOnline = false;
  const image = vi.fn(async (_address: string) => {
    if (!isOnline) throw new Error('offline');
    return { width: 8, height: 8 } as HTMLCanvasElement;
  });
  setFetching({ bytes: () => Promise.reject(new Error('none')), image });
  const shown = { tile: 0, old: 0 };
  let isWanted = true;
  Loader.loadPicture({ url: 'tile.png', isWanted: () => true, show: () => shown.tile++ });
  Loader.loadPicture({ url: 'old.png', isWanted: () => isWanted, show: () => shown.old++ });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown).toEqual({ tile: 0, old: 0 });
  isOnline = true;
  isWanted = false;
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shown).toEqual({ tile: 1, old: 0 });
  setFetching(null);
  vi.useRealTimers();
});

test('a hidden page is drawn now and then: the renderer would keep all that has come and gone', () => {
  const render = vi.fn();
  Reflect.set(Stage, 'renderer', { render });
  for (const hidden of [false, true]) {
    Stage.hidden = hidden;
    for (let time = 0; time < 60; time += 6) {
      Clock.step(6000);
      Stage.render();
    }
  }
  expect(render).toHaveBeenCalledTimes(10 + 5);
  Stage.hidden = false;
  Reflect.set(Stage, 'renderer', null);
});

test('a request is given up when nothing comes, not while it waits for others on a slow line', async () => {
  vi.useFakeTimers();
  const ends: string[] = [];
  const waiting: Record<string, (reply: Response) => void> = {};
  vi.stubGlobal('fetch', (address: string, { signal }: RequestInit) => {
    return new Promise<Response>((done, fail) => {
      waiting[address] = done;
      signal?.addEventListener('abort', () => fail(signal.reason));
    });
  });
  for (const address of ['first', 'second'])
    fetchBytes(address).then(
      () => ends.push(`${address} came`),
      () => ends.push(`${address} given up`),
    );
  await vi.advanceTimersByTimeAsync(8000);
  waiting.first(new Response('a'));
  await vi.advanceTimersByTimeAsync(8000);
  expect(ends).toEqual(['first came']);
  await vi.advanceTimersByTimeAsync(4000);
  expect(ends).toEqual(['first came', 'second given up']);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('the loader retries, answers kept resources at once and reports failures', async () => {
  const bytes = vi.fn(async (address: string) => {
    if (address.includes('bad')) throw new Error('gone');
    if (bytes.mock.calls.length < 3) throw new Error('later');
    return new TextEncoder().encode('{"a":1}').buffer as ArrayBuffer;
  });
  setFetching({ bytes, image: () => Promise.reject(new Error('none')) });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const failed: string[] = [];
  Loader.onError(failed, (url) => failed.push(url));
  const progress: number[] = [];
  const ok = await new Promise((done) =>
    Loader.load(['a.json', 'bad.json'], { done, progress: (part) => progress.push(part) }),
  );
  expect(ok).toBe(false);
  expect(progress).toEqual([0.5, 1]);
  expect(failed).toEqual(['bad.json']);
  expect(Loader.get('a.json')).toEqual({ a: 1 });
  let same = false;
  Loader.load('a.json', {
    done: () => {
      same = true;
    },
  });
  expect(same).toBe(true);
  Loader.offError(failed);
  setFetching(null);
});

test('what the player waits for comes alone and first, then what was asked for last', async () => {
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
  for (const name of ['people', 'window']) Loader.load(name);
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
  for (let left = 0; left < 2; left++) await next();
  // Whoever waits no longer holds nobody up.
  Loader.parallel = 0;
  Loader.load('map', { type: 'bytes', priority: LoadPriority.awaited });
  Loader.load('sun');
  Loader.parallel = 1;
  Loader.cancel('map');
  expect(asked.splice(0)).toEqual(['sun']);
  await next();
  Loader.parallel = 10;
  setFetching(null);
});

test('a page that a web server answers with is no file', async () => {
  const type = { 'content-type': 'text/html; charset=utf-8' };
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { headers: type }));
  await expect(fetchBytes('res/notice.txt')).rejects.toThrow('page');
  vi.unstubAllGlobals();
});

test('a request that stands still is tried again, then fails; a slow one may take its time', async () => {
  vi.useFakeTimers();
  const asked: string[] = [];
  /** Sends a letter every eight seconds, and stands still after as many as the address says. */
  const send = async (address: string, { signal }: { signal: AbortSignal }) => {
    asked.push(address);
    let letters = Number.parseInt(address, 10);
    const body = new ReadableStream<Uint8Array>({
      start: (out) => signal.addEventListener('abort', () => out.error(signal.reason)),
      async pull(out) {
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
  expect([Loader.get('5-whole.txt'), asked.length]).toEqual(['xxxxx', 5]);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a movie ends every pass with an event, and a late sheet never replaces a newer one', async () => {
  const sheet = (frames: number) => ({
    frames: Object.fromEntries(
      Array.from({ length: frames }, (_, i) => [
        i,
        { frame: { x: i, y: 0, w: 1, h: 1 }, sourceSize: { w: 9, h: 9 } },
      ]),
    ),
    meta: { image: 'x.png', interval: 100 },
  });
  const waiting = new Map<string, () => void>();
  setFetching({
    bytes: (address) =>
      new Promise((done) => {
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
  await vi.waitFor(() => expect(Loader.has('old.json')).toBe(true));
  expect(movie.count).toBe(2);
  movie.play();
  Clock.step(401);
  expect(ends).toBe(2);
  movie.play(0, false);
  Clock.step(1000);
  expect([ends, movie.playing, movie.index]).toEqual([3, false, 1]);
  setFetching(null);
});

test('a node that is destroyed on its way stops no other tween', () => {
  const log = vi.spyOn(console, 'error');
  const [gone, other] = [new DisplayNode(), { x: 0 }];
  Tween.to(gone, { x: 100 }, 100);
  Tween.to(other, { x: 100 }, 100);
  Clock.step(50);
  gone.destroy();
  Clock.step(60);
  expect([other.x, Tween.isRunning(gone), log.mock.calls]).toEqual([100, false, []]);
  log.mockRestore();
});

test('a failing callback stops no other tween, and a movie may start itself again at its end', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [bad, good] = [{ x: 0 }, { x: 0 }];
  const fail = () => {
    throw new Error('callback');
  };
  Tween.to(bad, { x: 1 }, 50, { onUpdate: fail });
  Tween.to(good, { x: 1 }, 50);
  Clock.step(100);
  expect([bad.x, good.x]).toEqual([1, 1]);
  expect(log).toHaveBeenCalled();
  log.mockRestore();

  const movie = new SheetMovie();
  const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
  movie.setSheet(new Sheet({ frames, meta: { interval: 5 } }, Texture.EMPTY.source));
  let ends = 0;
  movie.listen('complete', movie, () => {
    if (++ends < 100) movie.play(0, false);
  });
  movie.play(0, false);
  Clock.step();
  expect(ends).toBe(1);
  movie.clear();
});

test('a movie is hit where its frame is drawn, not on the empty canvas around it', () => {
  const frame = {
    frame: { x: 0, y: 0, w: 40, h: 90 },
    spriteSourceSize: { x: 492, y: 422, w: 40, h: 90 },
    sourceSize: { w: 1024, h: 1024 },
  };
  const movie = Stage.root.addChild(new SheetMovie());
  movie.setSheet(new Sheet({ frames: { a: frame } }, Texture.WHITE.source));
  movie.pivot.set(512, 512);
  movie.position.set(300, 300);
  const hits = [
    [300, 260],
    [300, 305],
    [330, 260],
  ].map(([x, y]) => movie.hitTestPoint(x, y));
  expect(hits).toEqual([true, false, false]);
  movie.destroy();
});

test('an unloaded sheet lasts until the last movie lets go of it', () => {
  const frames = { 0: { frame: { x: 0, y: 0, w: 1, h: 1 } } };
  const make = () => new Sheet({ frames }, canvasTexture(makeCanvas(4, 4), 1).source);
  const movies = [new SheetMovie(), new SheetMovie(), new SheetMovie()];
  const sheet = make();
  const freed = vi.spyOn(sheet.source, 'unload');
  Loader.keep('shared.json', sheet);
  for (const movie of movies) movie.setSheet(sheet);
  Loader.unload('shared.json');
  movies[0].setSheet(make());
  movies[1].clear();
  expect([freed.mock.calls.length, movies[2].texture.source]).toEqual([0, sheet.source]);
  movies[2].destroy();
  expect(freed).toHaveBeenCalledOnce();
  // What a kept batch still binds can be drawn.
  expect(sheet.source.style.addressModeU).toBeDefined();
});
