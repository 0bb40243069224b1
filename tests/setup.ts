import { readFile } from 'node:fs/promises';
import { loadImage } from '@napi-rs/canvas';
import { afterAll } from 'vitest';
import '../src/engine/node-host';
import { setFetching } from '../src/engine/fetching';
import { settings } from '../src/net/settings';

// Some tests name hours and dates of this time zone. The operator may have set another one.
settings.zone = 8;

const pathOf = (address: string) => address.split('?')[0];

/** The pictures that are being decoded. */
const decoding = new Set<Promise<unknown>>();
/** Whether all tests of the file are over. */
let isOver = false;

/**
 * Decodes a picture. `loadImage` gets the bytes: it parses the path of a missing file as a URL, which can crash Node
 * while a test file ends.
 */
async function decode(address: string): Promise<HTMLCanvasElement> {
  const bytes = await readFile(pathOf(address));
  if (isOver) throw new Error('The tests are over.');
  const picture = loadImage(bytes);
  decoding.add(picture);
  return (await picture) as unknown as HTMLCanvasElement;
}

// Files that a page loads from the web server are read from the built resource tree.
setFetching({
  async bytes(address) {
    const { buffer, byteOffset, byteLength } = await readFile(pathOf(address));
    return buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer;
  },
  image: decode,
});

// Pictures that finish loading after the last test of a file must not write to the console any more. If one were still
// being decoded when the file's thread ends, the library would report a memory leak.
afterAll(async () => {
  Object.assign(console, { debug() {}, log() {}, info() {}, warn() {}, error() {} });
  isOver = true;
  await Promise.allSettled(decoding);
});
