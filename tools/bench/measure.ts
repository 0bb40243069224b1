/** Duration of a frame of the client, in milliseconds. */
export const FRAME_MS = 1000 / 60;

/** The times of both sides of a comparison, in milliseconds. */
export interface SideTimes {
  ours: number[];
  bare: number[];
}

export const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const sort = (values: readonly number[]) => [...values].sort((a, b) => a - b);

export const median = (values: readonly number[]) => sort(values)[values.length >> 1];

/** A low value of several measurements: only a tenth of them are lower. Other programs disturb such measurements little. */
export const lowValue = (values: readonly number[]) => sort(values)[Math.floor(values.length / 10)];
