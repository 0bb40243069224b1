/*
 * Draws the faces, edges and bars of controls as `Art` pictures, and the signs that go on buttons.
 * A drawing callback usually lays a path with a small inset, fills it from a palette, adds light
 * or grain, and puts the edges on last. The pen keeps its path and line styles between calls, so a
 * paint call works on the path laid just before it, and that order must be kept. `signButton` sets
 * the line styles and then lets a sign stroke with them.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  across,
  art,
  clipped,
  down,
  fillStroke,
  grain,
  metalEdge,
  plate,
  rounded,
  tone,
} from '../../drawing/paint';
import { gem } from './panels';

type Metal = 'red' | 'blue' | 'green' | 'stone';

/**
 * Colours from top to bottom. The third is the darkest and the fourth a little lighter again,
 * which gives the lower edge a faint return of light.
 */
const FACE: Record<Metal, readonly string[]> = {
  red: ['#c9573a', '#93301c', '#6a1c0f', '#8a2c18'],
  blue: ['#5f96c4', '#33618c', '#1d4163', '#2f5c86'],
  green: ['#7fb95a', '#467f31', '#2a561b', '#437a2e'],
  stone: ['#6d5a45', '#45382b', '#30261d', '#43362a'],
};

/** A push button without its text. `metal` is its colour. */
export function buttonFace(metal: Metal, width = 120, height = 40): Art {
  // A fifth of the height, but 7 at most: a height of 30 gives 6, while 40 would give 8 and is
  // held at 7.
  const cut = Math.min(7, height / 5);
  return art(
    width,
    height,
    (pen, w, h) => {
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, cut);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, FACE[metal]));
      clipped(pen, () => {
        grain(pen, w, h, 0.04, 5);
        // The third argument of `down` is a length, not an end position. At height 40 this shine
        // fades from 0 to 20, and the warm light below it starts at 24 and runs for 16.
        pen.fillStyle = down(pen, 0, h * 0.5, ['rgba(255,255,255,0.24)', 'rgba(255,255,255,0.02)']);
        pen.fillRect(0, 0, w, h * 0.48);
        pen.fillStyle = down(pen, h * 0.6, h * 0.4, ['rgba(255,220,160,0)', 'rgba(255,220,160,0.2)']);
        pen.fillRect(0, h * 0.6, w, h * 0.4);
      });
      metalEdge(pen, shape, h, 2);
      shape(4.5);
      fillStroke(pen, null, 'rgba(255,228,170,0.22)', 1);
    },
    [18, Math.floor(height / 2) - 1, 18, Math.floor(height / 2) - 1],
  );
}

/** Light over a button that is under the pointer. */
export function buttonGlow(width = 120, height = 40): Art {
  return art(
    width,
    height,
    (pen, w, h) => {
      plate(pen, 3, 3, w - 6, h - 6, 5);
      fillStroke(
        pen,
        down(pen, 3, h - 6, ['rgba(255,240,200,0.22)', 'rgba(255,214,140,0.04)', 'rgba(255,190,96,0.34)']),
        'rgba(255,236,180,0.85)',
        1.4,
      );
    },
    [18, Math.floor(height / 2) - 1, 18, Math.floor(height / 2) - 1],
  );
}

/** A tab. It has no edge towards its page. */
export function tabFace(selected: boolean, width = 110, height = 38, side: 'top' | 'left' = 'top'): Art {
  return art(
    width,
    height,
    (pen, w, h) => {
      const shape = (inset: number) => {
        pen.beginPath();
        // The shape runs past the picture on the side of the page, so the line there is cut off:
        // with height 38 and inset 0.5 the lower side lies at 44.5. Corner radii go clockwise from
        // the top left, so a top tab rounds its upper two.
        if (side === 'top') pen.roundRect(inset, inset, w - inset * 2, h + 6, [8, 8, 0, 0]);
        else pen.roundRect(inset, inset, w + 6, h - inset * 2, [8, 0, 0, 8]);
      };
      shape(0.5);
      fillStroke(
        pen,
        down(pen, 0, h, selected ? ['#a5713a', '#6d4722', '#4a2f16'] : ['#3d342b', '#2a231d', '#1f1a16']),
      );
      clipped(pen, () => {
        if (selected) {
          pen.fillStyle = down(pen, 0, h * 0.5, ['rgba(255,230,170,0.35)', 'rgba(255,230,170,0)']);
          pen.fillRect(0, 0, w, h * 0.5);
        }
        grain(pen, w, h, 0.04, 9);
      });
      shape(0.5);
      fillStroke(pen, null, tone.edge, 1);
      shape(1.5);
      fillStroke(pen, null, selected ? tone.bronzeLight : '#6a5033', 1.2);
    },
    [16, 12, 16, 12],
  );
}

/** A square button with round corners and a golden sign. The sign is drawn twice: first its dark edge, then itself. */
export function signButton(size: number, metal: Metal, sign: (pen: Pen, size: number) => void): Art {
  return art(size, size, (pen, w) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, w - inset * 2, w / 4);
    shape(0.5);
    fillStroke(pen, down(pen, 0, w, FACE[metal]));
    metalEdge(pen, shape, w, 1.8);
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    // The dark pass must come first, because its wider line would cover the gold. At size 44 the
    // widths are about 6.8 and 4, which leaves some 1.4 of dark on either side. `sign` runs once
    // in each pass, so it must start its own paths and leave colour, width and transform alone.
    for (const [color, width] of [
      [tone.edge, size / 6.5],
      [tone.gold, size / 11],
    ] as const) {
      pen.strokeStyle = color;
      pen.lineWidth = width;
      sign(pen, w);
    }
  });
}

function strokes(...lines: [number, number, number, number][]): (pen: Pen, size: number) => void {
  return (pen, size) => {
    // Each line is a path of its own, so the two lines of an arrow are joined by their round caps,
    // not by `lineJoin`. The numbers are shares of the size: at 50, the first line of `cross` runs
    // from 16, 16 to 34, 34.
    for (const [x1, y1, x2, y2] of lines) {
      pen.beginPath();
      pen.moveTo(x1 * size, y1 * size);
      pen.lineTo(x2 * size, y2 * size);
      pen.stroke();
    }
  };
}

export const signs = {
  cross: strokes([0.32, 0.32, 0.68, 0.68], [0.68, 0.32, 0.32, 0.68]),
  plus: strokes([0.5, 0.28, 0.5, 0.72], [0.28, 0.5, 0.72, 0.5]),
  minus: strokes([0.28, 0.5, 0.72, 0.5]),
  left: strokes([0.58, 0.28, 0.38, 0.5], [0.38, 0.5, 0.58, 0.72]),
  right: strokes([0.42, 0.28, 0.62, 0.5], [0.62, 0.5, 0.42, 0.72]),
  up: strokes([0.28, 0.58, 0.5, 0.38], [0.5, 0.38, 0.72, 0.58]),
  down: strokes([0.28, 0.42, 0.5, 0.62], [0.5, 0.62, 0.72, 0.42]),
  question: (pen: Pen, size: number) => {
    pen.beginPath();
    // The hook starts at the left and goes clockwise over the top for 252 degrees. It ends below
    // its centre, a little to the right, and the next line leads from there to the stem's foot.
    pen.arc(size / 2, size * 0.4, size * 0.13, Math.PI, Math.PI * 2.4);
    pen.lineTo(size / 2, size * 0.6);
    pen.stroke();
    pen.beginPath();
    pen.arc(size / 2, size * 0.74, size * 0.012, 0, Math.PI * 2);
    pen.stroke();
  },
};

/** A check box. A ticked one has a golden tick. */
export function checkBox(ticked: boolean, size = 22): Art {
  return art(size, size, (pen, w) => {
    rounded(pen, 0.5, 0.5, w - 1, w - 1, 3);
    fillStroke(pen, down(pen, 0, w, ['#0f0d0b', '#211b16']), tone.edge, 1);
    rounded(pen, 1.5, 1.5, w - 3, w - 3, 2);
    fillStroke(pen, null, tone.bronze, 1.2);
    if (!ticked) return;
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    // The points of the tick grow with `size`, but these widths are fixed. Dark goes first and
    // leaves 1.1 on either side of the gold.
    for (const [color, width] of [
      [tone.edge, 5],
      [tone.gold, 2.8],
    ] as const) {
      pen.beginPath();
      pen.moveTo(w * 0.25, w * 0.52);
      pen.lineTo(w * 0.44, w * 0.72);
      pen.lineTo(w * 0.78, w * 0.28);
      pen.strokeStyle = color;
      pen.lineWidth = width;
      pen.stroke();
    }
  });
}

/** The red dot: something can be done here. */
export function redDot(size = 16): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 1.5, 0, Math.PI * 2);
    // The light starts up and left of the middle, so the disc looks like a ball. The outer circle
    // is larger than the disc, so the rim stays just short of the darkest red.
    const shine = pen.createRadialGradient(w * 0.38, w * 0.34, 0, w / 2, w / 2, w / 2);
    shine.addColorStop(0, '#ffb3a0');
    shine.addColorStop(0.35, '#ff4a2e');
    shine.addColorStop(1, '#b3130a');
    pen.fillStyle = shine;
    pen.fill();
    pen.strokeStyle = '#ffe3b8';
    pen.lineWidth = 1.2;
    pen.stroke();
  });
}

/** The dark groove behind a progress bar. */
export function barBack(height = 14, edge = '#6a5033'): Art {
  // The first and third of the four numbers at the end follow the round ends. Height 14 gives 8
  // each, but the width stays 40: at height 36 they take 38 of it, and at 37 all.
  return art(
    40,
    height,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, h / 2);
      fillStroke(pen, down(pen, 0, h, ['#060504', '#1d1814']), tone.edge, 1);
      rounded(pen, 1, 1, w - 2, h - 2, h / 2);
      fillStroke(pen, null, edge, 1);
    },
    [Math.ceil(height / 2) + 1, 0, Math.ceil(height / 2) + 1, 0],
  );
}

/** The groove of an upright scroll bar. */
export function scrollTrack(): Art {
  return art(
    8,
    40,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, 4);
      fillStroke(pen, 'rgba(8,6,5,0.8)', '#4c3a26', 1);
    },
    [0, 8, 0, 8],
  );
}

/** The handle of a scroll bar. */
export function scrollGrip(): Art {
  return art(
    8,
    30,
    (pen, w, h) => {
      rounded(pen, 1, 1, w - 2, h - 2, 3);
      fillStroke(pen, down(pen, 0, h, ['#d3a561', '#9a6f3b', '#7d5830']), tone.edge, 1);
    },
    [0, 8, 0, 8],
  );
}

const LIQUID = {
  red: ['#ff8d70', '#e0301c', '#a01408', '#c7271a'],
  green: ['#c4f28a', '#5fb52f', '#357a15', '#57a62c'],
  blue: ['#9fd4ff', '#3a8fe0', '#1c5aa8', '#3383d1'],
  gold: ['#fff0b0', '#eeb23c', '#a8701a', '#dca036'],
} as const;

/** The coloured part of a progress bar. */
export function barFill(kind: keyof typeof LIQUID, height = 10): Art {
  return art(
    24,
    height,
    (pen, w, h) => {
      rounded(pen, 0, 0, w, h, h / 2);
      fillStroke(pen, down(pen, 0, h, LIQUID[kind]));
      clipped(pen, () => {
        pen.fillStyle = 'rgba(255,255,255,0.35)';
        pen.fillRect(0, h * 0.12, w, h * 0.22);
      });
    },
    [Math.ceil(height / 2), 0, Math.ceil(height / 2), 0],
  );
}

/** A tab at the right side of a window. */
export function hangingTab(isOpen: boolean): Art {
  return art(
    46,
    104,
    (pen, w, h) => {
      // The left side lies at -4, outside the picture, whatever the inset is. So no line shows
      // there, while the two right corners are cut by 12.
      const shape = (inset: number) => {
        pen.beginPath();
        pen.moveTo(-4, inset);
        pen.lineTo(w - 12 - inset, inset);
        pen.lineTo(w - inset, 12 + inset);
        pen.lineTo(w - inset, h - 12 - inset);
        pen.lineTo(w - 12 - inset, h - inset);
        pen.lineTo(-4, h - inset);
        pen.closePath();
      };
      shape(0.5);
      fillStroke(
        pen,
        across(pen, 0, w, isOpen ? ['#4a2f16', '#7a4c22', '#a5713a'] : ['#1a1613', '#2a231d', '#3d342b']),
      );
      clipped(pen, () => grain(pen, w, h, 0.05, 9));
      shape(0.5);
      fillStroke(pen, null, tone.edge, 1);
      shape(1.8);
      fillStroke(pen, null, isOpen ? tone.bronzeLight : '#6a5033', 1.5);
      if (isOpen) {
        for (const y of [13, h - 13]) gem(pen, w / 2 - 2, y, 3.4, ['#ff9a7a', tone.redLight, tone.redDark]);
      }
    },
    [4, 20, 16, 20],
  );
}
