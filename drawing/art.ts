import type { SKRSContext2D } from '@napi-rs/canvas';
import type { FontDef, Pair, Quad } from '../src/toolkit/format';

export type Pen = SKRSContext2D;

/** A picture of an interface package. The build calls `paint` and puts the result into the package's atlas. */
export interface Art {
  size: Pair;
  /** Widths of the borders (left, top, right, bottom) that keep their size when the picture is stretched. */
  slice?: Quad;
  paint(pen: Pen, width: number, height: number): void;
}

/** The exports of `layouts/<Package>/art.ts`. */
export interface PackageArt {
  pictures?: Record<string, Art>;
  fonts?: Record<string, FontDef>;
}
