import * as play from '../gallery/play';
import { enterGame, FOREST, TOWN, travelTo } from './game';
import { pause } from './measure';

/** Milliseconds that the player stays on each map. It takes some seconds until the page frees a picture that it has drawn. */
const STAY_MS = 10_000;
const MOST_MEGABYTES = 100;

/** The pictures that the page has decoded. */
const decoded: WeakRef<ImageBitmap>[] = [];

/** Records all pictures that the page decodes from now on. */
function recordPictures(): void {
  const decode = globalThis.createImageBitmap;
  globalThis.createImageBitmap = async (...source: unknown[]) => {
    const picture: ImageBitmap = await Reflect.apply(decode, globalThis, source);
    decoded.push(new WeakRef(picture));
    return picture;
  };
}

/** Megabytes of the decoded pictures in memory. The size of the heap doesn't contain them. */
async function measurePictures(): Promise<number> {
  // Collects the garbage.
  await usedHeap();
  // The size of a closed picture is 0.
  const pixels = decoded.map((reference) => {
    const { width = 0, height = 0 } = reference.deref() ?? {};
    return width * height;
  });
  return (pixels.reduce((sum, count) => sum + count, 0) * 4) / 1e6;
}

/** The page must keep few decoded pictures: a phone's browser ends pages that use too much memory. */
export default {
  name: `decoded pictures in memory after crowds on two maps / ${MOST_MEGABYTES} MB`,
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    recordPictures();
    await enterGame();
    for (const map of [FOREST, TOWN]) {
      await travelTo(map);
      play.command('crowd_100');
      await pause(STAY_MS);
    }
    return { ours: await measurePictures(), bare: MOST_MEGABYTES };
  },
};
