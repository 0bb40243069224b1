/*
 * Paints frames, tags and small icons for item cells. A builder opens a picture of the requested
 * size through art and traces a path, and fillStroke then paints it; many measures are parts of
 * the width, while line widths stay in pixels. Layers go from back to front, because later strokes
 * cover earlier ones.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, rounded, text, tone } from '../../drawing/paint';

/** Colours of the item qualities, from common to holy. */
export const qualityTones = [
  '#6b6255',
  '#a8a29a',
  '#4fae46',
  '#3f8fe0',
  '#a45be6',
  '#f08a28',
  '#e8432f',
  '#58e0ff',
  '#ffe9a0',
] as const;

/** The frame of an empty item cell. With a colour, it is the frame of a special set. */
export function cellFrame(size: number, color?: string): Art {
  return art(
    size,
    size,
    (pen, w) => {
      // The corner radius shrinks with the inset, from 4.8 at 0.5 to 3.64 at 3.4, so that the
      // nested outlines follow one another.
      const shape = (inset: number) =>
        rounded(pen, inset, inset, w - inset * 2, w - inset * 2, 5 - inset * 0.4);
      shape(0.5);
      const glow = pen.createRadialGradient(w / 2, w / 2, 0, w / 2, w / 2, w * 0.72);
      // A colour must have the form #rrggbb, because the opacity is appended as hex digits: 78 is
      // about 0.47 and 10 about 0.06.
      glow.addColorStop(0, color ? `${color}78` : '#3a3026');
      glow.addColorStop(1, color ? `${color}10` : '#3a302600');
      fillStroke(pen, '#0b0908');
      fillStroke(pen, glow, tone.edge, 1);
      shape(1.8);
      const metal = color
        ? ['#ffffff', color, '#2a2018', color]
        : ['#b08a57', '#5f4628', '#4a3620', '#8b6a40'];
      fillStroke(pen, null, down(pen, 0, w, metal), color ? 2.2 : 1.7);
      shape(3.4);
      fillStroke(pen, null, 'rgba(0,0,0,0.8)', 1);
      for (const [x, y] of [
        [4.5, 4.5],
        [w - 4.5, 4.5],
        [4.5, w - 4.5],
        [w - 4.5, w - 4.5],
      ]) {
        pen.beginPath();
        pen.arc(x, y, color ? 2.4 : 1.5, 0, Math.PI * 2);
        fillStroke(pen, color ?? '#c79a5f', tone.edge, 0.8);
      }
    },
    14,
  );
}

/** A coloured tag for the upper right corner of a cell. */
export function cornerTag(letters: string, colors: readonly string[]): Art {
  return art(26, 16, (pen, w, h) => {
    pen.beginPath();
    // The left side slants from 0.5 at the top to 7 at the bottom; the letters sit 3 pixels right
    // of the middle to allow for it.
    for (const [x, y] of [
      [0.5, 0.5],
      [w - 1, 0.5],
      [w - 1, h - 1],
      [7, h - 1],
    ]) {
      pen.lineTo(x, y);
    }
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, colors), tone.edge, 1);
    text(pen, letters, w / 2 + 3, h / 2, 11, '#fff6d0', tone.edge, 2);
  });
}

/** The plate with a plus, behind the strengthening level of a piece. */
export function levelPlate(): Art {
  return art(30, 15, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 7);
    fillStroke(pen, 'rgba(10,7,5,0.72)', 'rgba(247,213,138,0.55)', 1);
    text(pen, '+', 7, h / 2, 12, tone.gold, tone.edge, 2);
  });
}

/** A shining frame around a cell that is selected or under the pointer. */
export function cellRing(size: number, color: string = tone.gold): Art {
  return art(
    size,
    size,
    (pen, w) => {
      pen.shadowColor = color;
      pen.shadowBlur = 6;
      rounded(pen, 3, 3, w - 6, w - 6, 5);
      fillStroke(pen, null, color, 2);
    },
    16,
  );
}

/**
 * Traces a five-pointed star and leaves the painting to the caller. The ten corners are 36 degrees
 * apart, starting straight up, and the odd ones are drawn in to 0.45 of the radius, so a radius of
 * 10 gives inner corners at 4.5.
 */
function star(pen: Pen, x: number, y: number, radius: number): void {
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    const angle = (i * Math.PI) / 5 - Math.PI / 2;
    const reach = i % 2 ? radius * 0.45 : radius;
    pen.lineTo(x + Math.cos(angle) * reach, y + Math.sin(angle) * reach);
  }
  pen.closePath();
}

export function starIcon(size: number, lit = true): Art {
  return art(size, size, (pen, w) => {
    star(pen, w / 2, w / 2 + 0.5, w / 2 - 1.5);
    fillStroke(
      pen,
      down(pen, 0, w, lit ? ['#fff6c0', '#f6bb2d', '#b36c0d'] : ['#5b5348', '#332d26']),
      tone.edge,
      1.2,
    );
  });
}

export function moonIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    // The outer arc runs clockwise around the left side, and the inner one runs back anticlockwise
    // from a centre further right. The lines that join their ends close the crescent.
    pen.arc(w / 2, w / 2, w / 2 - 1.5, Math.PI * 0.35, Math.PI * 1.65);
    pen.arc(w * 0.72, w / 2, w * 0.34, Math.PI * 1.55, Math.PI * 0.45, true);
    pen.closePath();
    fillStroke(pen, down(pen, 0, w, ['#eaf4ff', '#7fb4ee', '#2d5f9c']), tone.edge, 1.2);
  });
}

/** A green arrow up for a better item, a red arrow down for a worse one. */
export function compareArrow(better: boolean, size = 18): Art {
  return art(size, size, (pen, w) => {
    // Flipping the picture turns y into w - y, so one list of corners serves both directions.
    // Moving the origin comes first, or the arrow would land above the picture.
    if (!better) {
      pen.translate(0, w);
      pen.scale(1, -1);
    }
    pen.beginPath();
    for (const [x, y] of [
      [0.5, 0.06],
      [0.94, 0.52],
      [0.68, 0.52],
      [0.68, 0.94],
      [0.32, 0.94],
      [0.32, 0.52],
      [0.06, 0.52],
    ]) {
      pen.lineTo(x * w, y * w);
    }
    pen.closePath();
    // The flip also turns the gradient, so the red tones are listed from dark to light and the
    // light still falls on the upper end.
    fillStroke(
      pen,
      down(pen, 0, w, better ? ['#d6ffab', '#4cc22c', '#1f7a0d'] : ['#a01408', '#e0301c', '#ffab95']),
      tone.edge,
      1.2,
    );
  });
}

/** A coin, an ingot or a diamond, for the three kinds of money. */
export function moneyIcon(kind: 'gold' | 'ingot' | 'diamond', size = 22): Art {
  return art(size, size, (pen, w) => {
    if (kind === 'gold') {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - 1.5, 0, Math.PI * 2);
      fillStroke(pen, down(pen, 0, w, ['#ffefa8', '#e8ac2e', '#9a640f']), tone.edge, 1.2);
      pen.beginPath();
      pen.rect(w * 0.38, w * 0.38, w * 0.24, w * 0.24);
      fillStroke(pen, '#6e4508', '#fff1b5', 0.8);
    } else if (kind === 'ingot') {
      pen.beginPath();
      pen.moveTo(w * 0.04, w * 0.4);
      pen.quadraticCurveTo(w * 0.12, w * 0.9, w * 0.3, w * 0.88);
      pen.lineTo(w * 0.7, w * 0.88);
      pen.quadraticCurveTo(w * 0.88, w * 0.9, w * 0.96, w * 0.4);
      pen.quadraticCurveTo(w * 0.82, w * 0.62, w * 0.7, w * 0.6);
      pen.lineTo(w * 0.3, w * 0.6);
      pen.quadraticCurveTo(w * 0.18, w * 0.62, w * 0.04, w * 0.4);
      fillStroke(pen, down(pen, 0, w, ['#fff4b8', '#f4c03c', '#a86b10']), tone.edge, 1.2);
      pen.beginPath();
      // From a half turn to 0 clockwise is the upper half, a dome that rises out of the ingot.
      pen.ellipse(w / 2, w * 0.52, w * 0.22, w * 0.26, 0, Math.PI, 0);
      fillStroke(pen, down(pen, w * 0.2, w * 0.4, ['#fffbe0', '#f0b93a']), tone.edge, 1);
    } else {
      const points = [
        [0.25, 0.14],
        [0.75, 0.14],
        [0.96, 0.4],
        [0.5, 0.94],
        [0.04, 0.4],
      ];
      pen.beginPath();
      for (const [x, y] of points) pen.lineTo(x * w, y * w);
      pen.closePath();
      fillStroke(pen, down(pen, 0, w, ['#e8fbff', '#5cc8f5', '#1b6cae']), tone.edge, 1.2);
      // The facet lines start and end on corners of the outline and meet at 0.4, its widest level.
      pen.beginPath();
      pen.moveTo(w * 0.04, w * 0.4);
      pen.lineTo(w * 0.96, w * 0.4);
      pen.moveTo(w * 0.25, w * 0.14);
      pen.lineTo(w * 0.38, w * 0.4);
      pen.lineTo(w * 0.5, w * 0.94);
      pen.lineTo(w * 0.62, w * 0.4);
      pen.lineTo(w * 0.75, w * 0.14);
      fillStroke(pen, null, 'rgba(255,255,255,0.6)', 0.8);
    }
  });
}

/** A padlock. */
export function lockIcon(size = 14, isOpen = false): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    // An open lock has its shackle moved right and up. The half circle is stroked twice, dark at
    // 3.4 and light at 1.6, and the body comes after it. These widths don't grow with the size, so
    // a large lock has a relatively thin shackle.
    pen.arc(w * (isOpen ? 0.72 : 0.5), w * (isOpen ? 0.36 : 0.42), w * 0.24, Math.PI, 0);
    pen.strokeStyle = tone.edge;
    pen.lineWidth = 3.4;
    pen.stroke();
    pen.strokeStyle = '#d8d2c6';
    pen.lineWidth = 1.6;
    pen.stroke();
    rounded(pen, w * 0.16, w * 0.44, w * 0.68, w * 0.48, 2);
    const metal = isOpen ? ['#b8b0a4', '#6a6258'] : ['#ffe08a', '#c08325'];
    fillStroke(pen, down(pen, w * 0.4, w * 0.5, metal), tone.edge, 1);
  });
}

/** A letter on a coloured disc. */
export function badge(letters: string, fill: readonly string[], size = 18): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 1, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, w, fill), tone.edge, 1);
    // The letters take 0.62 of the disc: a size of 18 gives 11.
    text(pen, letters, w / 2, w / 2 + 0.5, Math.round(w * 0.62), '#fff8e0', '', 0);
  });
}
