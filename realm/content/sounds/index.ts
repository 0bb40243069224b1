import { writeIfChanged } from '../../../tools/layout/files';
import { RATE } from './flac';
import { writeOgg } from './ogg';

/** Height of a sound from -1 to 1 at a second. */
type Wave = (time: number) => number;

const TURN = Math.PI * 2;

/** Soft noise that is the same at every build. */
const noise = (time: number, pitch: number): number => {
  const at = time * pitch;
  const value = (n: number) => {
    const wild = Math.sin(n * 127.1) * 43_758.5453;
    return (wild - Math.floor(wild)) * 2 - 1;
  };
  const step = Math.floor(at);
  return value(step) + (value(step + 1) - value(step)) * (at - step);
};

/** A struck bell. */
const bell = (time: number, start: number, pitch: number, length = 0.9): number => {
  const age = time - start;
  if (age < 0) return 0;
  const strike = Math.min(age * 300, 1) * Math.exp((-age * 5) / length);
  return (
    strike *
    (Math.sin(age * pitch * TURN) +
      0.45 * Math.sin(age * pitch * 2.01 * TURN) * Math.exp(-age * 5) +
      0.2 * Math.sin(age * pitch * 3.98 * TURN) * Math.exp(-age * 9))
  );
};

const thud = (time: number, start: number, pitch: number): number => {
  const age = time - start;
  if (age < 0) return 0;
  const body = Math.sin(age * (pitch - age * 300) * TURN) * Math.exp(-age * 46);
  return body + noise(age, 3600) * 0.5 * Math.exp(-age * 60) * Math.min(age * 400, 1);
};

const tune = (time: number, notes: readonly number[], pace: number): number =>
  notes.reduce((sum, note, i) => sum + bell(time, i * pace, 523.25 * 2 ** (note / 12)), 0);

/** Sounds by name: how long they last, and their wave. Two steps are walked in the time of two cells. */
const sounds: Record<string, [seconds: number, wave: Wave]> = {
  footstep: [0.9, (time) => 0.34 * (thud(time, 0.02, 105) + thud(time, 0.47, 92))],
  lvlup: [1.9, (time) => 0.24 * tune(time, [0, 4, 7, 12, 16], 0.11)],
  mission_over: [1.6, (time) => 0.26 * tune(time, [7, 12, 16], 0.14)],
  delivery: [
    1.1,
    (time) => {
      const swell = Math.sin((Math.PI * time) / 1.1) ** 2;
      const rush = noise(time, 900 + time * 5200) * 0.34 * swell;
      return rush + 0.12 * tune(time - 0.25, [12, 19, 24], 0.09);
    },
  ],
};

/** Writes all sounds of the realm. */
export function writeSounds(root: string): void {
  for (const [name, [seconds, wave]] of Object.entries(sounds)) {
    const samples = Int16Array.from({ length: Math.round(seconds * RATE) }, (_, i) => {
      // Nothing ends with a click.
      const fade = Math.min((seconds - i / RATE) * 60, 1);
      return Math.max(Math.min(wave(i / RATE) * fade, 1), -1) * 32_000;
    });
    writeIfChanged(`${root}/sound/${name}.ogg`, writeOgg(samples));
  }
}
