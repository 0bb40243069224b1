import { FrameReader, FrameWriter } from '../../src/net/Codec';
import { GameByteArray } from '../../src/net/GameByteArray';
import { median } from './measure';

const PACKETS = 100_000;
/** A packet of 40 bytes: its head, and eight numbers with a last byte. */
const NUMBERS = 8;
const ROUNDS = 7;
const WARM_UP = 3;

/** All packets in one piece, as a busy connection brings them. */
function makeStream(): Uint8Array {
  const writer = new FrameWriter();
  const payload = new GameByteArray();
  for (let i = 0; i < NUMBERS; i++) payload.writeUint32(100_000 + i);
  payload.writeUint8(7);
  const frame = writer.write(1501, payload);
  if (!frame) throw new Error('the packet is too long');
  const stream = new Uint8Array(frame.length * PACKETS);
  for (let i = 0; i < PACKETS; i++) stream.set(frame, i * frame.length);
  return stream;
}

function readPackets(stream: Uint8Array): number {
  let sum = 0;
  const reader = new FrameReader();
  // Connections deliver pieces that end anywhere.
  for (let at = 0; at < stream.length; at += 4096) {
    reader.push(stream.subarray(at, at + 4096), (_command, payload) => {
      for (let i = 0; i < NUMBERS; i++) sum += payload.readUint32();
      sum += payload.readUint8();
    });
  }
  return sum;
}

function readTexts(texts: readonly string[]): number {
  let sum = 0;
  for (const text of texts) for (const value of Object.values(JSON.parse(text))) sum += value as number;
  return sum;
}

function timeOf(run: () => number, expected: number): number {
  const times: number[] = [];
  for (let round = -WARM_UP; round < ROUNDS; round++) {
    const start = performance.now();
    if (run() !== expected) throw new Error('the records were read wrongly');
    if (round >= 0) times.push(performance.now() - start);
  }
  return median(times);
}

/** Framing and reading packets against parsing the same records as JSON. */
export default {
  name: 'reading 100,000 packets / the same records with JSON.parse',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    const stream = makeStream();
    const record = { id: 100_000, x: 100_001, y: 100_002, hp: 100_003, maxhp: 100_004, level: 100_005 };
    const text = JSON.stringify({ ...record, look: 100_006, owner: 100_007, kind: 7 });
    const texts = Array.from({ length: PACKETS }, (_, i) => (i % 2 ? text : `${text} `));
    const sum = (NUMBERS * 100_000 + 28 + 7) * PACKETS;
    return { ours: timeOf(() => readPackets(stream), sum), bare: timeOf(() => readTexts(texts), sum) };
  },
};
