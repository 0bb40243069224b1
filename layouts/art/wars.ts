/*
 * Provides two menu icons by number: coin stacks taken from the treasures and a tower painted
 * here. Both are wrapped by `menuFace`.
 */
import type { Art } from '../../drawing/art';
import { down, fillStroke, tone } from '../../drawing/paint';
import { menuFace, sealed } from './menu';
import { coinStacks } from './treasures';

export const warIcons: Record<number, Art> = {
  // Stacks of coins.
  620: menuFace(sealed(coinStacks, '夺')),
  // A tower with a flag.
  423: menuFace((pen, size) => {
    const left = size * 0.3;
    const top = size * 0.42;
    const width = size * 0.4;
    pen.beginPath();
    pen.moveTo(left - size * 0.05, size * 0.8);
    pen.lineTo(left, top);
    // Each of the five steps is size * 0.08 wide. Steps 0, 2 and 4 are raised and 1 and 3 are not,
    // which gives three battlements.
    for (let i = 0; i < 5; i++) {
      const x = left + (width / 5) * i;
      const y = i % 2 === 0 ? top - size * 0.08 : top;
      pen.lineTo(x, y);
      pen.lineTo(x + width / 5, y);
    }
    pen.lineTo(left + width + size * 0.05, size * 0.8);
    pen.closePath();
    fillStroke(pen, down(pen, top, size * 0.4, ['#f0d8a0', '#a87838']), tone.edge, 1.5);
    pen.fillStyle = '#3a2010';
    pen.fillRect(size * 0.45, size * 0.62, size * 0.1, size * 0.18);
    pen.fillRect(size * 0.49, size * 0.14, size * 0.03, size * 0.22);
    // The path stays open, so the edge along the pole is filled but gets no outline.
    pen.beginPath();
    pen.moveTo(size * 0.52, size * 0.15);
    pen.lineTo(size * 0.74, size * 0.21);
    pen.lineTo(size * 0.52, size * 0.28);
    fillStroke(pen, '#d8452c', tone.edge, 1);
  }),
};
