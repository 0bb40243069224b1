import { ball, cloth } from '../figures/brush';
import type { Painter } from './fit';

const at = (x: number, y: number) => ({ x, y, depth: 0 });

/** A polished stone with a shining four-leaf clover. It raises the chance of success at the forge. */
export const luckStone =
  (color: string, light: string): Painter =>
  (pen) => {
    cloth(
      pen,
      [at(30, 4), at(50, 14), at(56, 34), at(44, 54), at(16, 54), at(4, 34), at(10, 14)],
      color,
      0.16,
    );
    for (const angle of [0, 1, 2, 3]) {
      const turn = (angle + 0.5) * (Math.PI / 2);
      ball(pen, at(30 + Math.cos(turn) * 10, 31 + Math.sin(turn) * 10), 8, light);
    }
    ball(pen, at(30, 31), 4, '#ffffff');
  };
