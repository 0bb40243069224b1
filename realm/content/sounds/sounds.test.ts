import { expect, it } from 'vitest';
import { checksum, frames } from './flac';

/** Reads what the encoder wrote, by the format's own rules. */
function decode(data: Uint8Array): number[] {
  let at = 0;
  const read = (count: number) => {
    let value = 0;
    for (let i = 0; i < count; i++, at++) value = value * 2 + ((data[at >> 3] >> (7 - (at & 7))) & 1);
    return value;
  };
  read(40);
  const length = read(16) + 1;
  read(8);
  const order = read(7) - 8;
  read(1);
  const samples = Array.from({ length: order }, () => (read(16) << 16) >> 16);
  read(6);
  const low = read(4);
  while (samples.length < length) {
    let high = 0;
    while (read(1) === 0) high++;
    const folded = high * 2 ** low + read(low);
    const error = folded % 2 ? -(folded + 1) / 2 : folded / 2;
    samples.push(error + 2 * samples[samples.length - 1] - samples[samples.length - 2]);
  }
  return samples;
}

it('keeps every sample of a sound', () => {
  const samples = Int16Array.from(
    { length: 5000 },
    (_, i) => Math.sin(i * 0.05) * 32_000 + ((i * 7919) % 300),
  );
  const decoded: number[] = [];
  for (const { data } of frames(samples)) {
    decoded.push(...decode(data));
    expect(checksum(data, 16, 0x8005)).toBe(0);
  }
  expect(decoded).toEqual([...samples]);
});
