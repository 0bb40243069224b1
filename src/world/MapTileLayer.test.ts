import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { Clock, type Sprite, setFetching } from '../engine';
import { MapTileLayer } from './MapTileLayer';

/** Size of a tile, and of the part of the map that the camera sees. */
const SIZE = 100;
/** Milliseconds that the browser needs to decode a picture. */
const DECODING_MS = 40;
/** Whether the browser can decode pictures. */
let canDecode = true;

/** A picture that the page keeps as a compressed file. */
class CompressedPicture {
  width = SIZE;
  height = SIZE;
  set src(_address: string) {
    setTimeout(() => this.onload());
  }
  onload = () => {};
}

beforeAll(() => {
  vi.useFakeTimers();
  setFetching(null);
  vi.stubGlobal('fetch', async () => new Response(''));
  vi.stubGlobal('Image', CompressedPicture);
  vi.stubGlobal('createImageBitmap', async () => {
    await new Promise((done) => setTimeout(done, DECODING_MS));
    if (!canDecode) throw new Error('out of memory');
    return { width: SIZE, height: SIZE, close() {} };
  });
});
afterAll(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

it('hides a tile that comes back into view until its picture is decoded, and never longer', async () => {
  const layer = new MapTileLayer(SIZE);
  layer.init(1, 3 * SIZE, SIZE);
  const look = (column: number) => {
    layer.showRect({ x: column * SIZE, y: 0, width: SIZE, height: SIZE });
    Clock.step(16);
  };
  const tiles = () => layer.children.slice(1) as Sprite[];
  /** The columns of the tiles that are drawn. */
  const drawn = () => tiles().flatMap(({ visible, x }) => (visible ? [x / SIZE] : []));
  /** The renderer removes the pictures that it hasn't drawn for a minute, and the page has compressed them by then. */
  const forgetPictures = async () => {
    await pass(10_000);
    for (const { texture } of tiles()) texture.source.unload();
  };

  look(0);
  await forgetPictures();
  look(1);
  await pass(1000);
  look(0);
  expect(drawn()).toEqual([]);
  await pass(DECODING_MS + 10);
  expect(drawn()).toEqual([0]);
  // The picture is still on the graphics card.
  look(1);
  look(0);
  expect(drawn()).toEqual([0]);

  // The tile leaves the view, and comes back, while it is being decoded.
  await forgetPictures();
  for (const column of [1, 0, 1, 0]) look(column);
  expect(drawn()).toEqual([]);
  look(1);
  await pass(DECODING_MS + 10);
  expect(drawn()).toEqual([1]);
  look(0);
  expect(drawn()).toEqual([0]);

  // Without a decoded picture, the browser decodes the file while it draws the frame.
  await forgetPictures();
  canDecode = false;
  look(1);
  look(0);
  await pass(DECODING_MS + 10);
  expect(drawn()).toEqual([0]);
  canDecode = true;

  // The player leaves the map while a tile is being decoded, and comes back before its pictures are freed.
  await forgetPictures();
  look(1);
  look(0);
  layer.reset();
  layer.init(2, 3 * SIZE, SIZE);
  look(2);
  await pass(1000);
  expect(drawn()).toEqual([2]);
  layer.init(1, 3 * SIZE, SIZE);
  look(0);
  await pass(1000);
  expect(drawn()).toEqual([0]);
  layer.reset();
});
