import { checksum, frames, streamInfo } from './flac';

const SERIAL = 0x7265616c;
const [FIRST, LAST] = [2, 4];

function page(packet: Uint8Array, number: number, end: number, flags: number): Uint8Array {
  const lacing = [...Array<number>(Math.floor(packet.length / 255)).fill(255), packet.length % 255];
  const bytes = new Uint8Array(27 + lacing.length + packet.length);
  const view = new DataView(bytes.buffer);
  bytes.set([...'OggS'].map((letter) => letter.charCodeAt(0)));
  bytes[5] = flags;
  view.setUint32(6, end, true);
  view.setUint32(14, SERIAL, true);
  view.setUint32(18, number, true);
  bytes[26] = lacing.length;
  bytes.set(lacing, 27);
  bytes.set(packet, 27 + lacing.length);
  view.setUint32(22, checksum(bytes, 32, 0x04c11db7), true);
  return bytes;
}

/** A sound file of one channel, its samples kept without loss. */
export function writeOgg(samples: Int16Array): Buffer {
  const info = streamInfo(samples.length);
  const letters = (text: string) => [...text].map((letter) => letter.charCodeAt(0));
  const head = [0x7f, ...letters('FLAC'), 1, 0, 0, 1, ...letters('fLaC'), 0, 0, 0, info.length, ...info];
  // An empty comment must follow.
  const comment = [0x84, 0, 0, 8, 0, 0, 0, 0, 0, 0, 0, 0];
  const pages = [page(Uint8Array.from(head), 0, 0, FIRST), page(Uint8Array.from(comment), 1, 0, 0)];
  for (const { data, end } of frames(samples))
    pages.push(page(data, pages.length, end, end === samples.length ? LAST : 0));
  return Buffer.concat(pages);
}
