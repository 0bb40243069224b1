import { readFile } from 'node:fs/promises';
import { loadImage } from '@napi-rs/canvas';
import { afterAll } from 'vitest';
import '../src/engine/node-host';
import { setFetching } from '../src/engine/fetching';

const pathOf = (address: string) => address.split('?')[0];

// What a page asks the server for lies in the built resource tree.
setFetching({
  async bytes(address) {
    const { buffer, byteOffset, byteLength } = await readFile(pathOf(address));
    return buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer;
  },
  image: async (address) => (await loadImage(pathOf(address))) as unknown as HTMLCanvasElement,
});

// Pictures that are still on their way when a file is done have nobody left to tell.
afterAll(() => {
  Object.assign(console, { debug() {}, log() {}, info() {}, warn() {}, error() {} });
});
