import { writeIfChanged } from '../../../tools/layout/files';
import { RATE } from './flac';
import { makeOgg } from './ogg';

/** The value of a sound wave at a time in seconds, from -1 to 1. */
type Wave = (time: number) => number;

/** Angle of a full turn. A sine wave with 440 turns a second has a pitch of 440 Hz. */
const TURN = Math.PI * 2;
/** Pitch of note 0, in Hz. */
const LOWEST_NOTE = 523.25;
const MAX_SAMPLE = 32_000;

/** A number from -1 to 1 that looks random, but is always the same for the same `index`. */
const randomAt = (index: number): number => {
  const value = Math.sin(index * 127.1) * 43_758.5453;
  return (value - Math.floor(value)) * 2 - 1;
};

/** Noise, such as wind: random values that flow into each other, `pitch` of them in a second. */
const noise = (time: number, pitch: number): number => {
  const position = time * pitch;
  const index = Math.floor(position);
  return randomAt(index) + (randomAt(index + 1) - randomAt(index)) * (position - index);
};

/** The sound of a bell that is struck at the time `start`. */
const bell = (time: number, start: number, pitch: number): number => {
  const age = time - start;
  if (age < 0) return 0;
  const loudness = Math.min(age * 300, 1) * Math.exp((-age * 5) / 0.9);
  // The higher tones of a bell fade sooner.
  const tones =
    Math.sin(age * pitch * TURN) +
    0.45 * Math.sin(age * pitch * 2.01 * TURN) * Math.exp(-age * 5) +
    0.2 * Math.sin(age * pitch * 3.98 * TURN) * Math.exp(-age * 9);
  return loudness * tones;
};

/** The sound of a foot that touches the ground at the time `start`. */
const thud = (time: number, start: number, pitch: number): number => {
  const age = time - start;
  if (age < 0) return 0;
  const body = Math.sin(age * (pitch - age * 300) * TURN) * Math.exp(-age * 46);
  const gravel = noise(age, 3600) * 0.5 * Math.exp(-age * 60) * Math.min(age * 400, 1);
  return body + gravel;
};

/** Bells that play some notes one after the other, `pace` seconds apart. Notes are counted in semitones. */
const tune = (time: number, notes: readonly number[], pace: number): number =>
  notes.reduce((sum, note, i) => sum + bell(time, i * pace, LOWEST_NOTE * 2 ** (note / 12)), 0);

/** A rush of wind with some bells: the player is moved to another place. */
const delivery: Wave = (time) => {
  const swell = Math.sin((Math.PI * time) / 1.1) ** 2;
  const rush = noise(time, 900 + time * 5200) * 0.34 * swell;
  return rush + 0.12 * tune(time - 0.25, [12, 19, 24], 0.09);
};

/** All sounds by the name of their file. */
const sounds: Record<string, { seconds: number; wave: Wave }> = {
  // Two steps, as long as a walk over two cells. The client repeats the sound while the player walks.
  footstep: {
    seconds: 0.9,
    wave: (time) => 0.34 * (thud(time, 0.02, 105) + thud(time, 0.47, 92)),
  },
  lvlup: { seconds: 1.9, wave: (time) => 0.24 * tune(time, [0, 4, 7, 12, 16], 0.11) },
  mission_over: { seconds: 1.6, wave: (time) => 0.26 * tune(time, [7, 12, 16], 0.14) },
  delivery: { seconds: 1.1, wave: delivery },
};

/** Writes all sound files into the folder `root`. */
export function writeSounds(root: string): void {
  for (const [name, { seconds, wave }] of Object.entries(sounds)) {
    const samples = Int16Array.from({ length: Math.round(seconds * RATE) }, (_, i) => {
      const time = i / RATE;
      // The sound fades at the end. Otherwise, it would end with a click.
      const fade = Math.min((seconds - time) * 60, 1);
      const value = Math.max(Math.min(wave(time) * fade, 1), -1);
      return value * MAX_SAMPLE;
    });
    writeIfChanged(`${root}/sound/${name}.ogg`, makeOgg(samples));
  }
}
