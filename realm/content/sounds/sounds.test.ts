import { expect, it } from 'vitest';
import { checksum, compress } from './flac';

/** Decodes a frame. It follows the rules of the format and shares no code with the encoder. */
function decodeFrame(data: Uint8Array): number[] {
  let position = 0;
  const read = (bits: number) => {
    let value = 0;
    for (let i = 0; i < bits; i++) {
      const bit = (data[position >> 3] >> (7 - (position & 7))) & 1;
      value = value * 2 + bit;
      position++;
    }
    return value;
  };
  const skip = read;
  skip(40);
  const length = read(16) + 1;
  skip(8);
  const plainSamples = read(7) - 8;
  skip(1);
  const samples = Array.from({ length: plainSamples }, () => (read(16) << 16) >> 16);
  skip(6);
  const lowBits = read(4);
  while (samples.length < length) {
    let rest = 0;
    while (read(1) === 0) rest++;
    const code = rest * 2 ** lowBits + read(lowBits);
    const error = code % 2 ? -(code + 1) / 2 : code / 2;
    samples.push(error + 2 * samples[samples.length - 1] - samples[samples.length - 2]);
  }
  return samples;
}

it('compresses a sound without changing a sample', () => {
  const samples = Int16Array.from(
    { length: 5000 },
    (_, i) => Math.sin(i * 0.05) * 32_000 + ((i * 7919) % 300),
  );
  const decoded: number[] = [];
  for (const { data } of compress(samples)) {
    decoded.push(...decodeFrame(data));
    // The checksum of a frame together with its own checksum is 0.
    expect(checksum(data, 16, 0x8005)).toBe(0);
  }
  expect(decoded).toEqual([...samples]);
});
