export const FRAME_MS = 1000 / 60;

export const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));

const sorted = (values: readonly number[]) => [...values].sort((a, b) => a - b);

export const median = (values: readonly number[]) => sorted(values)[values.length >> 1];

/** What it takes when nothing else wants the processor: the tenth part of the values is lower. */
export const undisturbed = (values: readonly number[]) => sorted(values)[Math.floor(values.length / 10)];
