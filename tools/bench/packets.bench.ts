import { FrameReader, FrameWriter } from '../../src/net/Codec';
import { GameByteArray } from '../../src/net/GameByteArray';
import { median } from './measure';

const PACKETS = 100_000;
/** Each packet contains so many numbers of four bytes, and one more byte. */
const NUMBERS = 8;
const FIRST_NUMBER = 100_000;
const LAST_BYTE = 7;
const ROUNDS = 7;
const WARM_UP_ROUNDS = 3;
/** Size of the pieces in which a connection delivers the packets. */
const PIECE_BYTES = 4096;

/** All packets, one after the other. */
function makeStream(): Uint8Array {
  const writer = new FrameWriter();
  const payload = new GameByteArray();
  for (let i = 0; i < NUMBERS; i++) payload.writeUint32(FIRST_NUMBER + i);
  payload.writeUint8(LAST_BYTE);
  const frame = writer.write(1501, payload);
  if (!frame) throw new Error('the packet is too long');
  const stream = new Uint8Array(frame.length * PACKETS);
  for (let i = 0; i < PACKETS; i++) stream.set(frame, i * frame.length);
  return stream;
}

/** Reads all packets and returns the sum of their numbers. */
function readPackets(stream: Uint8Array): number {
  let sum = 0;
  const reader = new FrameReader();
  // Most pieces end in the middle of a packet.
  for (let start = 0; start < stream.length; start += PIECE_BYTES) {
    reader.push(stream.subarray(start, start + PIECE_BYTES), (_command, payload) => {
      for (let i = 0; i < NUMBERS; i++) sum += payload.readUint32();
      sum += payload.readUint8();
    });
  }
  return sum;
}

/** Parses all records and returns the sum of their numbers. */
function readRecords(texts: readonly string[]): number {
  let sum = 0;
  for (const text of texts) {
    for (const value of Object.values(JSON.parse(text))) sum += value as number;
  }
  return sum;
}

/** Measures `run`, which must return the expected sum. */
function measure(run: () => number, expectedSum: number): number {
  const times: number[] = [];
  for (let round = -WARM_UP_ROUNDS; round < ROUNDS; round++) {
    const start = performance.now();
    if (run() !== expectedSum) throw new Error('the records were read wrongly');
    if (round >= 0) times.push(performance.now() - start);
  }
  return median(times);
}

/** Splitting a stream into packets and reading them, compared with parsing the same data as JSON. */
export default {
  name: 'reading 100,000 packets / the same records with JSON.parse',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    const stream = makeStream();
    const record = { id: 100_000, x: 100_001, y: 100_002, hp: 100_003, maxhp: 100_004, level: 100_005 };
    const text = JSON.stringify({ ...record, look: 100_006, owner: 100_007, kind: 7 });
    // Two different texts, so that the browser can't reuse the last result.
    const texts = Array.from({ length: PACKETS }, (_, i) => (i % 2 ? text : `${text} `));
    // The numbers of a packet are 100,000 to 100,007: the last digits add up to 28.
    const sum = (NUMBERS * FIRST_NUMBER + 28 + LAST_BYTE) * PACKETS;
    return { ours: measure(() => readPackets(stream), sum), bare: measure(() => readRecords(texts), sum) };
  },
};
