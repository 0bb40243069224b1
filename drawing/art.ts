import type { SKRSContext2D } from '@napi-rs/canvas';
import type { FontDef, Pair, Quad } from '../src/toolkit/format';

export type Pen = SKRSContext2D;

/** A picture of a package, drawn when the package is built. */
export interface Art {
  size: Pair;
  /** Borders (left, top, right, bottom) that keep their size when the picture is stretched. */
  slice?: Quad;
  paint(pen: Pen, width: number, height: number): void;
}

/** What `layouts/<Package>/art.ts` may export. */
export interface PackageArt {
  pictures?: Record<string, Art>;
  fonts?: Record<string, FontDef>;
}
