import { BitWriter } from './BitWriter';

// Compresses sounds without loss, in the format FLAC. All sounds have one channel and the same sample rate.

/** Samples per second. */
export const RATE = 22_050;
/** The number that stands for this rate in a frame's header. */
const RATE_CODE = 6;
/** Samples of a frame; the last frame of a sound has fewer. */
const FRAME_SAMPLES = 4096;
const BITS_PER_SAMPLE = 16;
/** A frame begins with these bits, so that decoders find it. */
const SYNC_CODE = 0xfff8;
// Polynomials of the checksums.
const HEADER_POLYNOMIAL = 0x07;
const FRAME_POLYNOMIAL = 0x8005;

/** Calculates a checksum (CRC) with so many bits. */
export function checksum(bytes: ArrayLike<number>, width: 8 | 16 | 32, polynomial: number): number {
  const highestBit = 2 ** (width - 1);
  let sum = 0;
  for (let i = 0; i < bytes.length; i++) {
    sum = (sum ^ (bytes[i] * 2 ** (width - 8))) >>> 0;
    for (let bit = 0; bit < 8; bit++) {
      const shifted = sum & highestBit ? (sum << 1) ^ polynomial : sum << 1;
      sum = (shifted >>> 0) % 2 ** width;
    }
  }
  return sum;
}

/** The block that describes the whole sound. A decoder needs it before the first frame. */
export function makeStreamInfo(samples: number): Uint8Array {
  const bits = new BitWriter();
  const shortestFrame = FRAME_SAMPLES;
  const longestFrame = FRAME_SAMPLES;
  bits.write(shortestFrame, 16).write(longestFrame, 16);
  // The sizes of the frames in bytes: unknown.
  bits.write(0, 24).write(0, 24);
  // The numbers of channels and bits are stored less one.
  bits
    .write(RATE, 20)
    .write(0, 3)
    .write(BITS_PER_SAMPLE - 1, 5);
  bits.write(samples, 36);
  // A checksum of all samples: not given.
  for (let i = 0; i < 16; i++) bits.write(0, 8);
  return Uint8Array.from(bits.bytes);
}

/** A compressed part of a sound. */
export interface Frame {
  data: Uint8Array;
  /** Number of samples from the beginning of the sound to the end of this frame. */
  end: number;
}

export function* compress(samples: Int16Array): Iterable<Frame> {
  let number = 0;
  for (let start = 0; start < samples.length; start += FRAME_SAMPLES) {
    const frameSamples = samples.subarray(start, start + FRAME_SAMPLES);
    yield { data: makeFrame(frameSamples, number), end: start + frameSamples.length };
    number++;
  }
}

function makeFrame(samples: Int16Array, number: number): Uint8Array {
  const bits = new BitWriter();
  writeFrameHeader(bits, samples.length, number);
  writeSamples(bits, samples);
  const sum = checksum(bits.bytes, 16, FRAME_POLYNOMIAL);
  return Uint8Array.from([...bits.bytes, sum >> 8, sum & 255]);
}

function writeFrameHeader(bits: BitWriter, samples: number, number: number): void {
  bits.write(SYNC_CODE, 16);
  // 7: the number of samples follows in 16 bits.
  bits.write(7, 4).write(RATE_CODE, 4);
  // One channel (0), and 16 bits per sample (4).
  bits.write(0, 4).write(4, 3).write(0, 1);
  // Numbers from 128 on would need more bytes, but no sound here has so many frames.
  bits.write(number, 8);
  bits.write(samples - 1, 16);
  bits.write(checksum(bits.bytes, 8, HEADER_POLYNOMIAL), 8);
}

/**
 * Predicts each sample from the two before it, as if the wave went on in a straight line, and writes only the errors of
 * the predictions. They are small numbers, which need few bits.
 */
function writeSamples(bits: BitWriter, samples: Int16Array): void {
  // The first samples can't be predicted and are written as they are.
  const plainSamples = Math.min(2, samples.length);
  bits.write(8 + plainSamples, 7).write(0, 1);
  for (const sample of samples.subarray(0, plainSamples)) bits.write(sample & 0xffff, BITS_PER_SAMPLE);
  const errors = Array.from(
    samples.subarray(plainSamples),
    (sample, i) => sample - 2 * samples[i + 1] + samples[i],
  );
  // Positive errors become even numbers, and negative ones odd numbers.
  writeRiceCodes(
    bits,
    errors.map((error) => (error >= 0 ? error * 2 : -error * 2 - 1)),
  );
}

/**
 * Writes numbers in Rice codes, which are short for small numbers. The higher part of a number becomes a row of as many
 * zeros, ended by a one. The lowest bits follow as they are; how many these are depends on the mean of all numbers.
 */
function writeRiceCodes(bits: BitWriter, values: readonly number[]): void {
  const mean = values.reduce((sum, value) => sum + value, 0) / Math.max(values.length, 1);
  const lowBits = Math.min(Math.max(Math.round(Math.log2(mean + 1)), 0), 14);
  bits.write(0, 6).write(lowBits, 4);
  for (const value of values) {
    const rest = value >> lowBits;
    const lowPart = value & (2 ** lowBits - 1);
    bits.write(0, rest).write(1, 1).write(lowPart, lowBits);
  }
}
