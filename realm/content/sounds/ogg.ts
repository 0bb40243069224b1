import { checksum, compress, makeStreamInfo } from './flac';

// Writes sound files in the container format Ogg. A file consists of pages; here, each page holds one packet.

/** Any number that marks all pages of a sound as parts of the same stream. */
const STREAM_ID = 0x7265616c;
const CHECKSUM_POLYNOMIAL = 0x04c11db7;
const HEADER_BYTES = 27;

/** Says whether a page is the first or last one of the file. */
const PageFlag = { none: 0, first: 2, last: 4 } as const;

const toBytes = (text: string) => [...text].map((letter) => letter.charCodeAt(0));

interface Page {
  packet: Uint8Array;
  number: number;
  /** Number of samples from the beginning of the sound to the end of this page. */
  endSample: number;
  flag: number;
}

function makePage({ packet, number, endSample, flag }: Page): Uint8Array {
  // The length of the packet is the sum of these bytes. The last one must be less than 255.
  const lengthBytes = [...Array<number>(Math.floor(packet.length / 255)).fill(255), packet.length % 255];
  const bytes = new Uint8Array(HEADER_BYTES + lengthBytes.length + packet.length);
  const view = new DataView(bytes.buffer);
  bytes.set(toBytes('OggS'));
  bytes[5] = flag;
  view.setUint32(6, endSample, true);
  view.setUint32(14, STREAM_ID, true);
  view.setUint32(18, number, true);
  bytes[26] = lengthBytes.length;
  bytes.set(lengthBytes, HEADER_BYTES);
  bytes.set(packet, HEADER_BYTES + lengthBytes.length);
  // The checksum is calculated while its own field is still 0.
  view.setUint32(22, checksum(bytes, 32, CHECKSUM_POLYNOMIAL), true);
  return bytes;
}

/** Returns the contents of a sound file with one channel. No sample is changed by the compression. */
export function makeOgg(samples: Int16Array): Buffer {
  const info = makeStreamInfo(samples.length);
  const version = [1, 0];
  const furtherHeaders = [0, 1];
  const infoHeader = [0, 0, 0, info.length];
  const head = [
    0x7f,
    ...toBytes('FLAC'),
    ...version,
    ...furtherHeaders,
    ...toBytes('fLaC'),
    ...infoHeader,
    ...info,
  ];
  // The format requires a comment. This one is empty.
  const comment = [0x84, 0, 0, 8, 0, 0, 0, 0, 0, 0, 0, 0];
  const pages = [
    makePage({ packet: Uint8Array.from(head), number: 0, endSample: 0, flag: PageFlag.first }),
    makePage({ packet: Uint8Array.from(comment), number: 1, endSample: 0, flag: PageFlag.none }),
  ];
  for (const { data, end } of compress(samples)) {
    const flag = end === samples.length ? PageFlag.last : PageFlag.none;
    pages.push(makePage({ packet: data, number: pages.length, endSample: end, flag }));
  }
  return Buffer.concat(pages);
}
