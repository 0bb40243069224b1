/*
 * Builds the signs that are drawn on skill pictures. The exported functions take colours or other
 * settings, or motifs to combine, and return a `Motif` that draws when it is given a pen. Most
 * shapes go through `shine` for glowing lines or `body` for glowing solids. Both begin the path
 * themselves and call back for its points, so a callback should add to the path and not begin,
 * fill or stroke one. `inCircle`, `placed` and `together` repeat, move and combine drawings. Later
 * strokes cover earlier ones, so the order inside a motif is the order of its layers.
 */
import type { Pen } from '../../../drawing/art';
import { SIDE } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';

/** Draws the sign on the picture of a skill, on a square of 60. */
export type Motif = (pen: Pen) => void;
type Point = readonly [x: number, y: number];

const TURN = Math.PI * 2;
const MIDDLE = SIDE / 2;

/** A shining line: wide, faint strokes in its colour, and a thin white one on top. */
function shine(pen: Pen, color: string, width: number, path: () => void): void {
  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  // The strokes run from wide and faint to thin and white. A width of 4 gives lines of 9.6, 6, 3.2
  // and 1.4.
  for (const [share, style, alpha] of [
    [2.4, color, 0.25],
    [1.5, color, 0.6],
    [0.8, color, 1],
    [0.35, '#ffffff', 0.95],
  ] as const) {
    pen.globalAlpha = alpha;
    pen.strokeStyle = style;
    pen.lineWidth = width * share;
    pen.beginPath();
    // Called once for every pass, four times in all, so the callback must give the same points
    // each time.
    path();
    pen.stroke();
  }
  // Opacity ends at 1, whatever it was before the call. A caller that wants a fainter line can't
  // get it by setting `globalAlpha` beforehand.
  pen.globalAlpha = 1;
}

/** Fills a shape so that it glows. It is brightest at the given point, usually at the upper left. */
function body(pen: Pen, color: string, path: () => void, [x, y]: Point = [20, 14]): void {
  pen.beginPath();
  path();
  // The outer circle lies 10 to the right of the bright point and 16 below it. With the default
  // (20, 14) its centre is (30, 30), the middle of the square. Shapes drawn around another origin
  // have to pass a point of their own.
  const light = pen.createRadialGradient(x, y, 2, x + 10, y + 16, 40);
  light.addColorStop(0, '#ffffff');
  light.addColorStop(0.45, color);
  light.addColorStop(1, '#140c10');
  pen.shadowColor = color;
  pen.shadowBlur = 9;
  pen.fillStyle = light;
  // With `evenodd`, places that the path covers twice stay empty, so overlapping parts in one
  // callback would cut holes.
  pen.fill('evenodd');
  // Ends the glow before the dark edge is drawn, which would otherwise cast a coloured shadow too,
  // as would later drawings.
  pen.shadowBlur = 0;
  pen.strokeStyle = 'rgba(10,6,8,0.8)';
  pen.lineWidth = 1.3;
  pen.stroke();
}

function line(pen: Pen, points: readonly Point[]): void {
  // The first point moves the pen without drawing, so several calls within one path give separate
  // lines. An empty list adds nothing.
  for (const [i, [x, y]] of points.entries()) {
    if (i === 0) pen.moveTo(x, y);
    else pen.lineTo(x, y);
  }
}

function outline(pen: Pen, points: readonly Point[]): void {
  line(pen, points);
  // Joins the last point to the first, so that the edge stroke in `body` has no gap there.
  pen.closePath();
}

/** Draws the same several times in a circle around the middle. */
function inCircle(pen: Pen, count: number, draw: () => void): void {
  for (let i = 0; i < count; i++) {
    // Within `draw` the origin is the middle of the square and x points outwards. Saving and
    // restoring keeps the turns from adding up: with 4 copies they are 0, 90, 180 and 270 degrees.
    pen.save();
    pen.translate(MIDDLE, MIDDLE);
    pen.rotate((i / count) * TURN);
    draw();
    pen.restore();
  }
}

/** Draws a motif smaller, with its middle at another point, and turned by `turn`. */
const placed =
  (motif: Motif, x: number, y: number, size: number, turn = 0): Motif =>
  (pen) => {
    pen.save();
    pen.translate(x, y);
    pen.rotate(turn);
    pen.scale(size, size);
    // Works on the motif before the calls above it do: its middle goes to the origin first, is
    // scaled and turned there, and is then moved to (x, y). At (15, 34) with size 0.62, the
    // motif's point (30, 54) lands at y 48.88.
    pen.translate(-MIDDLE, -MIDDLE);
    motif(pen);
    pen.restore();
  };

export const together =
  (...motifs: readonly Motif[]): Motif =>
  (pen) => {
    // Motifs are drawn in the order given, so the last one lies on top. They share the pen, and a
    // setting that one leaves behind reaches the next.
    for (const motif of motifs) motif(pen);
  };

/** A sword that points to the upper right. */
export const blade =
  (color: string): Motif =>
  (pen) => {
    body(pen, color, () =>
      outline(pen, [
        [52, 5],
        [50, 17],
        [25, 41],
        [18, 34],
        [42, 8],
      ]),
    );
    // The guard crosses the lower end of the blade, and the grip follows after it; both have fixed
    // colours, whatever the blade's.
    shine(pen, '#e0a848', 3.4, () =>
      line(pen, [
        [14, 30],
        [29, 45],
      ]),
    );
    shine(pen, '#a8683a', 4, () =>
      line(pen, [
        [20, 39],
        [9, 50],
      ]),
    );
  };

export const sweep =
  (color: string, count: number): Motif =>
  (pen) => {
    // The arcs share one centre and have radii of 16, 24, 32 and so on, while their widths shrink
    // from 4.5 by 1 each. Up to 5 arcs work; a sixth would get a negative width, which a canvas
    // ignores.
    for (let i = 0; i < count; i++) shine(pen, color, 4.5 - i, () => pen.arc(22, 38, 16 + i * 8, -1.75, 0.3));
  };

/** Seven splinters that fly apart. */
export const shards =
  (color: string): Motif =>
  (pen) =>
    inCircle(pen, 7, () =>
      body(
        pen,
        color,
        () =>
          outline(pen, [
            [17, -3],
            [28, -3],
            [20, 6],
          ]),
        [20, 0],
      ),
    );

/** Four curved blades in a circle. */
export const wheel =
  (color: string): Motif =>
  (pen) =>
    inCircle(pen, 4, () =>
      body(
        pen,
        color,
        () => {
          // One blade, drawn from near the middle out to x 28 and back along a flatter curve,
          // which leaves a sickle shape.
          pen.moveTo(2, -6);
          pen.quadraticCurveTo(24, -32, 28, 0);
          pen.quadraticCurveTo(17, -13, 2, -6);
        },
        [14, -18],
      ),
    );

export const flame =
  (outer: string, inner: string): Motif =>
  (pen) => {
    // Three layers stand on the same base point (30, 54) and shrink towards it. Their tips lie at
    // about y 8, 24 and 38, so the pale core stays low in the flame.
    for (const [color, size] of [
      [outer, 1],
      [inner, 0.66],
      ['#fffbe0', 0.34],
    ] as const) {
      pen.fillStyle = color;
      pen.beginPath();
      pen.moveTo(30, 54 - 46 * size);
      pen.bezierCurveTo(30 + 34 * size, 54 - 22 * size, 30 + 18 * size, 54, 30, 54);
      pen.bezierCurveTo(30 - 22 * size, 54, 30 - 26 * size, 54 - 16 * size, 30 - 10 * size, 54 - 30 * size);
      pen.quadraticCurveTo(30 - 6 * size, 54 - 20 * size, 30, 54 - 46 * size);
      pen.fill();
    }
  };

/** Three flames side by side. */
export const wildfire = (outer: string, inner: string): Motif => {
  const fire = flame(outer, inner);
  // The largest flame comes last and stands in front of the other two.
  return together(placed(fire, 15, 34, 0.62), placed(fire, 45, 33, 0.66), placed(fire, 30, 36, 0.86));
};

/** Burning stones that fall from the upper right. */
export const meteors =
  (color: string): Motif =>
  (pen) => {
    for (const [x, y, size] of [
      [17, 44, 8],
      [40, 40, 6],
      [19, 19, 5],
    ]) {
      // The tail grows with the stone: size 8 at (17, 44) gives a line to (36.2, 20). The stone is
      // drawn afterwards and covers the lower end.
      shine(pen, color, size, () =>
        line(pen, [
          [x, y],
          [x + size * 2.4, y - size * 3],
        ]),
      );
      body(pen, '#ffd070', () => pen.arc(x, y, size, 0, TURN));
    }
  };

export const bolt =
  (color: string): Motif =>
  (pen) => {
    shine(pen, color, 4, () =>
      line(pen, [
        [36, 4],
        [22, 24],
        [36, 28],
        [20, 56],
      ]),
    );
    // The thinner branch starts at (36, 28), a corner of the main line, so the two join without a
    // gap.
    shine(pen, color, 2, () =>
      line(pen, [
        [36, 28],
        [46, 36],
        [43, 48],
      ]),
    );
  };

export const snowflake =
  (color: string): Motif =>
  (pen) =>
    inCircle(pen, 6, () =>
      shine(pen, color, 3, () => {
        // One arm along x from the middle outwards, then a small V across it that opens to the
        // outside. Both belong to one path, so every pass of `shine` draws them together.
        line(pen, [
          [0, 0],
          [23, 0],
        ]);
        line(pen, [
          [19, -6],
          [13, 0],
          [19, 6],
        ]);
      }),
    );

/**
 * Each flake gets another size, and two are turned a little, so they don't look like copies.
 */
export const snowfall = (color: string): Motif =>
  together(
    placed(snowflake(color), 21, 21, 0.66),
    placed(snowflake(color), 44, 34, 0.46, 0.4),
    placed(snowflake(color), 20, 48, 0.36, 0.2),
  );

/** Three arrow heads that point to the right and grow. */
export const rush =
  (color: string): Motif =>
  (pen) => {
    for (const [i, x] of [8, 21, 34].entries()) {
      body(pen, color, () => {
        // The heights are 24, 32 and 40 and the tops 18, 14 and 10, so the middle stays at y 30
        // and the arrow heads grow evenly up and down.
        const top = 18 - i * 4;
        const tall = 24 + i * 8;
        outline(pen, [
          [x, top],
          [x + 7, top],
          [x + 18, top + tall / 2],
          [x + 7, top + tall],
          [x, top + tall],
          [x + 10, top + tall / 2],
        ]);
      });
    }
  };

/** A hammer's blow splits the ground. */
export const rift =
  (color: string): Motif =>
  (pen) => {
    pen.fillStyle = '#5a4430';
    // The rectangle is as tall as the square but starts at 26, so it runs past the lower edge and
    // leaves no gap there.
    pen.fillRect(0, 26, SIDE, SIDE);
    shine(pen, color, 5, () =>
      line(pen, [
        [30, 26],
        [25, 36],
        [34, 43],
        [27, 60],
      ]),
    );
    // This crack and the next one branch off at corners of the main crack, (25, 36) and (34, 43).
    // Moving the main line means moving these starts too.
    shine(pen, color, 3, () =>
      line(pen, [
        [25, 36],
        [12, 39],
        [2, 50],
      ]),
    );
    shine(pen, color, 3, () =>
      line(pen, [
        [34, 43],
        [46, 42],
        [58, 54],
      ]),
    );
    // The tip at y 27 reaches just below the ground line at 26, so the wedge seems to have struck
    // it.
    body(pen, '#c8b090', () =>
      outline(pen, [
        [22, 4],
        [38, 4],
        [41, 13],
        [30, 27],
        [19, 13],
      ]),
    );
    for (const side of [-1, 1]) body(pen, '#a88a64', () => pen.arc(30 + side * 20, 18, 4, 0, TURN));
  };

/** An eye that is crossed out. */
export const unseen =
  (color: string): Motif =>
  (pen) => {
    // Two curves in one path, there and back between the same two corners, form the outline of the
    // eye.
    shine(pen, color, 3.4, () => {
      pen.moveTo(6, 30);
      pen.quadraticCurveTo(30, 6, 54, 30);
      pen.quadraticCurveTo(30, 54, 6, 30);
    });
    body(pen, color, () => pen.arc(30, 30, 8, 0, TURN));
    // Drawn last, so that the stroke crosses the pupil as well as the outline.
    shine(pen, '#ff6a5a', 3.4, () =>
      line(pen, [
        [11, 49],
        [49, 11],
      ]),
    );
  };

export const orb =
  (color: string): Motif =>
  (pen) => {
    // The short rays start at 19 from the middle and the ball ends at 13, which leaves a dark gap
    // between them.
    inCircle(pen, 8, () =>
      shine(pen, color, 1.8, () =>
        line(pen, [
          [19, 0],
          [25, 0],
        ]),
      ),
    );
    body(pen, color, () => pen.arc(MIDDLE, MIDDLE, 13, 0, TURN));
  };

export const shield =
  (color: string): Motif =>
  (pen) => {
    // Adds the outline to the path, moved inwards by `inset`. The same function gives the full
    // plate at 0 and the shining rim at 7, where the sides lie at x 17 and 43.
    const plate = (inset: number) => {
      const left = 10 + inset;
      const right = 50 - inset;
      pen.moveTo(30, 5 + inset);
      pen.lineTo(right, 13 + inset * 0.6);
      pen.quadraticCurveTo(right, 42 - inset, 30, 56 - inset);
      pen.quadraticCurveTo(left, 42 - inset, left, 13 + inset * 0.6);
      pen.closePath();
    };
    body(pen, color, () => plate(0));
    shine(pen, color, 2.4, () => plate(7));
  };

export const whirl =
  (color: string): Motif =>
  (pen) => {
    for (const [y, wide] of [
      [12, 22],
      [23, 17],
      [33, 12],
      [42, 8],
    ]) {
      // The rings get narrower downwards and drift from x 32.8 to 26.8, which makes the funnel
      // lean. Each one stops short of a full turn, so a gap stays open on the right.
      shine(pen, color, 3.2, () =>
        pen.ellipse(30 - (y - 26) * 0.2, y, wide, wide * 0.26, 0, 0.5, TURN * 0.96),
      );
    }
    shine(pen, color, 2.4, () =>
      line(pen, [
        [26, 47],
        [22, 56],
      ]),
    );
  };

export const charm =
  (ink: string): Motif =>
  (pen) => {
    // The tilt and the move to the middle hold for this motif alone, as the pen is restored at the
    // end.
    pen.save();
    pen.translate(30, 30);
    pen.rotate(0.3);
    pen.fillStyle = '#f6d878';
    pen.shadowColor = ink;
    pen.shadowBlur = 12;
    pen.fillRect(-11, -23, 22, 46);
    // The glow belongs to the paper; the signs drawn on it are to stay sharp.
    pen.shadowBlur = 0;
    pen.strokeStyle = '#b02a1c';
    pen.lineWidth = 2.6;
    pen.beginPath();
    // The arc and the three lines after it gather in one path and are drawn by the single `stroke`
    // below. Each `line` starts with a move, so they don't get connected.
    pen.arc(0, -10, 6, 0.6, 5.4);
    line(pen, [
      [0, -4],
      [0, 16],
    ]);
    line(pen, [
      [-6, 3],
      [6, 3],
    ]);
    line(pen, [
      [-6, 10],
      [6, 10],
    ]);
    pen.stroke();
    pen.restore();
  };

export const bubbles =
  (color: string): Motif =>
  (pen) => {
    // The largest bubble comes first, so the smaller ones lie over its edge where they touch.
    for (const [x, y, size] of [
      [22, 35, 14],
      [41, 25, 9],
      [41, 46, 6],
      [26, 12, 5],
    ])
      body(pen, color, () => pen.arc(x, y, size, 0, TURN));
  };

export const skull =
  (color: string): Motif =>
  (pen) => {
    // The jaw goes before the head, which then covers the jaw's upper edge and makes one shape of
    // the two.
    body(pen, color, () => pen.roundRect(20, 36, 20, 18, 4));
    body(pen, color, () => pen.ellipse(30, 26, 20, 18, 0, 0, TURN));
    pen.fillStyle = '#0c1c14';
    // `side` mirrors the position and also the tilt, so the eye sockets lean in opposite
    // directions.
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.ellipse(30 + side * 8, 28, 5.4, 6, side * 0.3, 0, TURN);
      pen.fill();
    }
    pen.beginPath();
    outline(pen, [
      [30, 35],
      [33, 41],
      [27, 41],
    ]);
    pen.fill();
    for (const x of [25, 30, 35]) pen.fillRect(x - 0.8, 46, 1.6, 7);
  };

/** A tiger's face with the sign 王 on its forehead. */
export const tiger =
  (color: string): Motif =>
  (pen) => {
    // Ears, head and muzzle are layered in this order: the head hides the inner parts of the ears,
    // and the muzzle lies on the head.
    for (const side of [-1, 1]) body(pen, color, () => pen.arc(30 + side * 17, 14, 7.5, 0, TURN));
    body(pen, color, () => pen.ellipse(30, 32, 23, 21, 0, 0, TURN));
    body(pen, '#fff4dc', () => pen.ellipse(30, 43, 12, 8.5, 0, 0, TURN));
    pen.strokeStyle = '#1c0f08';
    pen.lineWidth = 2.6;
    pen.lineCap = 'round';
    pen.beginPath();
    // Three level strokes and the upright after them form the sign. They share one path with the
    // stripes on the cheeks, and a single `stroke` draws them.
    for (const y of [14, 19, 24]) {
      line(pen, [
        [25, y],
        [35, y],
      ]);
    }
    line(pen, [
      [30, 14],
      [30, 24],
    ]);
    for (const side of [-1, 1]) {
      for (const y of [30, 36, 42]) {
        // The stripes run inwards from x 51 to 45 on the right side and from 9 to 15 on the left,
        // each falling by 1.
        line(pen, [
          [30 + side * 21, y],
          [30 + side * 15, y + 1],
        ]);
      }
    }
    pen.stroke();
    pen.fillStyle = '#1c0f08';
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.ellipse(30 + side * 9, 31, 3.8, 2.8, side * 0.3, 0, TURN);
      pen.fill();
    }
    pen.beginPath();
    outline(pen, [
      [26, 38],
      [34, 38],
      [30, 43],
    ]);
    pen.fill();
  };

/** Two leaves on a stem. */
export const sprout =
  (color: string): Motif =>
  (pen) => {
    shine(pen, color, 3, () =>
      line(pen, [
        [30, 55],
        [30, 28],
      ]),
    );
    for (const side of [-1, 1]) {
      body(pen, color, () => {
        // Either leaf starts at (30, 36) on the stem and runs out to its tip, at x 4 or 56, and
        // back by a lower curve.
        pen.moveTo(30, 36);
        pen.quadraticCurveTo(30 + side * 6, 12, 30 + side * 26, 8);
        pen.quadraticCurveTo(30 + side * 27, 34, 30, 36);
      });
    }
  };

/** Two crossed chains. */
export const chain =
  (color: string): Motif =>
  (pen) => {
    for (const turn of [0.78, -0.78]) {
      for (const at of [-22, -11, 0, 11, 22]) {
        pen.save();
        pen.translate(MIDDLE, MIDDLE);
        pen.rotate(turn);
        // The links are 11 apart. Those at -11 and 11 are flattened to 1.6, as if seen from the
        // edge, so wide and thin links alternate along the chain.
        shine(pen, color, 2.6, () => pen.ellipse(at, 0, 7, Math.abs(at) === 11 ? 1.6 : 4.4, 0, 0, TURN));
        pen.restore();
      }
    }
  };

export const lotus =
  (color: string): Motif =>
  (pen) => {
    // The order runs from the outer petals to the upright one, so that the middle petal lies on
    // top. Sorting the angles would change the overlaps.
    for (const turn of [-1.25, 1.25, -0.65, 0.65, 0]) {
      pen.save();
      pen.translate(30, 49);
      pen.rotate(turn);
      const petal = () => {
        pen.moveTo(0, 0);
        pen.quadraticCurveTo(-13, -20, 0, -37);
        pen.quadraticCurveTo(13, -20, 0, 0);
      };
      // The petal is drawn around its base as the origin, so it needs a bright point of its own,
      // close to the tip at (0, -37). The default point would lie outside the petal.
      body(pen, color, petal, [-3, -32]);
      pen.restore();
    }
  };

export const feather =
  (color: string): Motif =>
  (pen) => {
    body(pen, color, () => {
      pen.moveTo(12, 50);
      pen.bezierCurveTo(6, 24, 26, 8, 53, 5);
      pen.bezierCurveTo(53, 30, 36, 48, 12, 50);
    });
    shine(pen, '#fff8d0', 1.8, () => {
      line(pen, [
        [7, 56],
        [44, 14],
      ]);
      // These points lie on the shaft, which runs from (7, 56) to (44, 14). Each pair of barbs
      // meets there, so a new shaft needs new points.
      for (const [x, y] of [
        [20, 41],
        [28, 32],
        [36, 23],
      ]) {
        line(pen, [
          [x + 11, y + 2],
          [x, y],
          [x - 1, y - 11],
        ]);
      }
    });
  };

export const heart =
  (color: string): Motif =>
  (pen) =>
    body(pen, color, () => {
      // Some control points lie outside the square, at x -6 and 66, but they only pull the curves
      // outwards; the heart itself stays inside.
      pen.moveTo(30, 53);
      pen.bezierCurveTo(-6, 30, 10, 2, 30, 18);
      pen.bezierCurveTo(50, 2, 66, 30, 30, 53);
    });

/** A rock, with rings on the ground around it. */
export const boulder =
  (color: string): Motif =>
  (pen) => {
    // The rings are flattened to 0.3 of their width to lie on the ground, and they come before the
    // rock, which hides the parts behind it.
    for (const reach of [27, 19])
      shine(pen, color, 2.2, () => pen.ellipse(30, 46, reach, reach * 0.3, 0, 0, TURN));
    body(pen, color, () =>
      outline(pen, [
        [17, 42],
        [11, 26],
        [22, 9],
        [38, 7],
        [50, 22],
        [45, 42],
        [31, 48],
      ]),
    );
  };

/** A horned mask. */
export const demon =
  (color: string): Motif =>
  (pen) => {
    // The horns go before the face, so that it covers their roots.
    for (const side of [-1, 1]) {
      body(pen, '#f0dcb0', () => {
        pen.moveTo(30 + side * 8, 22);
        pen.quadraticCurveTo(30 + side * 24, 18, 30 + side * 23, 3);
        pen.quadraticCurveTo(30 + side * 31, 22, 30 + side * 14, 31);
      });
    }
    body(pen, color, () =>
      outline(pen, [
        [14, 22],
        [30, 16],
        [46, 22],
        [43, 42],
        [30, 56],
        [17, 42],
      ]),
    );
    for (const side of [-1, 1]) {
      // The outer ends lie 4 higher than the inner ones, which gives the eyes their slant.
      shine(pen, '#ffe040', 2.6, () =>
        line(pen, [
          [30 + side * 5, 34],
          [30 + side * 11, 30],
        ]),
      );
    }
    shine(pen, '#ffe040', 1.8, () =>
      line(pen, [
        [23, 45],
        [27, 42],
        [30, 46],
        [33, 42],
        [37, 45],
      ]),
    );
  };

/** The picture of a piece of equipment, with short rays around it. */
export const spirit =
  (icon: number, color: string): Motif =>
  (pen) => {
    // The rays start at 22 from the middle. At 0.72 the square of the picture reaches 21.6 to each
    // side, so they begin just outside its sides.
    inCircle(pen, 10, () =>
      shine(pen, color, 1.6, () =>
        line(pen, [
          [22, 0],
          [28, 0],
        ]),
      ),
    );
    // The shadow is set outside `placed`, whose `save` keeps it, so the parts of the icon glow
    // unless its painter sets a shadow of its own.
    pen.shadowColor = color;
    pen.shadowBlur = 10;
    // `icon` has to be a key of `itemIcons`. Without a painter there, `placed` would have nothing
    // to call and the drawing would fail.
    placed(itemIcons[icon], MIDDLE, MIDDLE, 0.72)(pen);
    pen.shadowBlur = 0;
  };
