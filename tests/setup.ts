import { readFile } from 'node:fs/promises';
import { loadImage } from '@napi-rs/canvas';
import { afterAll } from 'vitest';
import '../src/engine/node-host';
import { setFetching } from '../src/engine/fetching';

const pathOf = (address: string) => address.split('?')[0];

// Files that a page loads from the web server are read from the built resource tree.
setFetching({
  async bytes(address) {
    const { buffer, byteOffset, byteLength } = await readFile(pathOf(address));
    return buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer;
  },
  // `loadImage` gets the bytes: it parses the path of a missing file as a URL, which can crash Node while a test file ends.
  image: async (address) =>
    (await loadImage(await readFile(pathOf(address)))) as unknown as HTMLCanvasElement,
});

// Pictures that finish loading after the last test of a file must not write to the console any more.
afterAll(() => {
  Object.assign(console, { debug() {}, log() {}, info() {}, warn() {}, error() {} });
});
