/*
 * Paints the backgrounds, frames, lines and ornaments of windows, tips, titles and messages. Each
 * exported builder except `gem` returns an `Art` whose callback receives the pen and the size.
 * Most callbacks work from back to front: build a path, fill it, shade inside it with `clipped`,
 * then add the edges. Frames with several outlines use a local function that builds the same
 * outline at a given inset, and `metalEdge` receives that function. `gem` paints straight onto a
 * pen, so corners, titles and dividers can share it.
 */
import type { Art, Pen } from '../../drawing/art';
import { across, art, clipped, down, fillStroke, metalEdge, plate, rounded, tone } from '../../drawing/paint';

/** The metal corner of a window, with a leaf along each edge and a red stone. It is drawn for the top left corner. */
function corner(pen: Pen, size: number): void {
  // The outline is an L with slanted ends. With size 50 its arms reach 50 along both outer edges
  // but 40 along the inner ones, and they are 6 thick.
  pen.beginPath();
  for (const [x, y] of [
    [1.5, size],
    [1.5, 9],
    [9, 1.5],
    [size, 1.5],
    [size - 10, 7.5],
    [15, 7.5],
    [7.5, 15],
    [7.5, size - 10],
  ]) {
    // On an empty path the first `lineTo` acts as `moveTo`, so the list needs no special case for
    // its first point.
    pen.lineTo(x, y);
  }
  pen.closePath();
  fillStroke(
    pen,
    down(pen, 0, size, ['#fbe3a6', tone.bronzeLight, tone.bronze, tone.bronzeDark]),
    tone.edge,
    1,
  );
  for (const upright of [false, true]) {
    pen.save();
    // This matrix swaps x and y: the start of the leaf at (15, 14) lands on (14, 15). One set of
    // curves thus serves both the top and the left edge.
    if (upright) pen.transform(0, 1, 1, 0, 0, 0);
    pen.beginPath();
    pen.moveTo(15, 14);
    pen.quadraticCurveTo(25, 8, 40, 10.5);
    pen.quadraticCurveTo(29, 12, 25, 18);
    pen.quadraticCurveTo(20, 14, 15, 14);
    fillStroke(pen, across(pen, 14, 28, [tone.bronzeLight, tone.bronzeDark]), tone.edge, 0.8);
    pen.restore();
  }
  // Painted last, so that it covers the points where both leaves begin.
  gem(pen, 12.5, 12.5, 5.2, ['#ff9a7a', tone.redLight, tone.redDark]);
}

/** A diamond-shaped stone in a golden frame. */
export function gem(pen: Pen, x: number, y: number, radius: number, colors: readonly string[]): void {
  // `reach` is the distance from the middle to a tip, so the full width is twice that. The helper
  // leaves the path open for the `fillStroke` that follows it.
  const diamond = (reach: number) => {
    pen.beginPath();
    pen.moveTo(x, y - reach);
    pen.lineTo(x + reach, y);
    pen.lineTo(x, y + reach);
    pen.lineTo(x - reach, y);
    pen.closePath();
  };
  // The frame reaches 1.6 beyond `radius` and the stone stops 0.6 short of it, which leaves 2.2 of
  // gold at the tips. For radius 5.2 they reach 6.8 and 4.6. Callers need to leave room for the
  // larger one.
  diamond(radius + 1.6);
  fillStroke(pen, down(pen, y - radius, radius * 2, ['#fff0c0', tone.bronze, tone.bronzeDark]), tone.edge, 1);
  diamond(radius - 0.6);
  fillStroke(pen, down(pen, y - radius, radius * 2, colors));
  pen.beginPath();
  // A pale facet in the upper half. Its fixed offset of 1.2 needs a radius above about 1.7, or its
  // tip would fall below its base; the smallest radius used here is 3.6.
  pen.moveTo(x, y - radius + 1.2);
  pen.lineTo(x + radius * 0.4, y - radius * 0.3);
  pen.lineTo(x - radius * 0.4, y - radius * 0.3);
  pen.closePath();
  fillStroke(pen, 'rgba(255,255,255,0.55)');
}

function corners(pen: Pen, width: number, height: number, size: number): void {
  // Each row holds a corner of the picture and the signs that mirror the top left drawing into it.
  for (const [x, y, flipX, flipY] of [
    [0, 0, 1, 1],
    [width, 0, -1, 1],
    [0, height, 1, -1],
    [width, height, -1, -1],
  ]) {
    pen.save();
    // The move has to come before the mirroring; after a scale of -1 an offset of `width` would
    // lead out of the picture. At the top right, the point (1.5, 9) of the corner lands on (width
    // - 1.5, 9).
    pen.translate(x, y);
    pen.scale(flipX, flipY);
    corner(pen, size);
    pen.restore();
  }
}

/** Darkens the borders of the picture. */
function vignette(pen: Pen, w: number, h: number, reach: number, strength: number): void {
  // The four strips run the full length of their sides, so they overlap in the corners and darken
  // them twice. With strength 0.42 the outermost corner gets 1 - 0.58 × 0.58, about 0.66.
  const shade = [`rgba(0,0,0,${strength})`, 'rgba(0,0,0,0)'];
  pen.fillStyle = down(pen, 0, reach, shade);
  pen.fillRect(0, 0, w, reach);
  // `reverse` changes an array in place. The copy keeps `shade` in its order for the left strip
  // further down.
  pen.fillStyle = down(pen, h - reach, reach, [...shade].reverse());
  pen.fillRect(0, h - reach, w, reach);
  pen.fillStyle = across(pen, 0, reach, shade);
  pen.fillRect(0, 0, reach, h);
  pen.fillStyle = across(pen, w - reach, reach, [...shade].reverse());
  pen.fillRect(w - reach, 0, reach, h);
}

/** The background of a window: dark stone, a bronze frame, and ornaments in the corners. */
export function windowBody(cut = 8): Art {
  return art(
    160,
    160,
    (pen, w, h) => {
      // The inset is taken from both sides, hence twice from the width and height: 8.5 leaves 143
      // of 160.
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, cut);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['#3a3129', '#2a241e', '#28221d', '#1d1814']));
      // The clip uses the path that `shape(0.5)` left behind, so the shadow stays out of the cut
      // corners. The metal edge comes afterwards and is not darkened.
      clipped(pen, () => vignette(pen, w, h, 40, 0.42));
      metalEdge(pen, shape, h, 4);
      shape(8.5);
      fillStroke(pen, null, 'rgba(226,184,120,0.2)', 1);
      // Each ornament reaches 50 inwards, so two of them leave 60 of the 160 along a side. Larger
      // ones would soon meet.
      corners(pen, w, h, 50);
    },
    60,
  );
}

/** A faint pattern of diamonds that is repeated over the background of windows. */
export function weave(size = 56): Art {
  return art(size, size, (pen, w) => {
    const half = w / 2;
    pen.strokeStyle = 'rgba(232,190,140,0.042)';
    pen.lineWidth = 1;
    // The outer diamond touches the middle of all four edges, so its tips meet those of the
    // neighbouring tiles when the picture repeats. With size 56 the two reaches are 28 and 23.
    for (const reach of [half, half - 5]) {
      pen.beginPath();
      pen.moveTo(half, half - reach);
      pen.lineTo(half + reach, half);
      pen.lineTo(half, half + reach);
      pen.lineTo(half - reach, half);
      pen.closePath();
      pen.stroke();
    }
    pen.fillStyle = 'rgba(232,190,140,0.045)';
    // One flower sits in the middle and one on each corner. A corner shows just a quarter of its
    // flower; the four tiles that meet there complete it. All four corners are needed, or the
    // repeated pattern would show broken flowers.
    for (const [x, y] of [
      [half, half],
      [0, 0],
      [w, 0],
      [0, w],
      [w, w],
    ]) {
      for (let petal = 0; petal < 4; petal++) {
        pen.save();
        pen.translate(x, y);
        // Every petal is the same shape along the y axis, turned by a quarter circle each time.
        // `save` and `restore` keep the turns and moves from adding up.
        pen.rotate((petal * Math.PI) / 2);
        pen.beginPath();
        pen.moveTo(0, 1);
        pen.quadraticCurveTo(4, 5, 0, 11);
        pen.quadraticCurveTo(-4, 5, 0, 1);
        pen.fill();
        pen.restore();
      }
    }
  });
}

/** The title bar of a window: dark red cloth in a bronze frame. */
export function titleBar(): Art {
  return art(
    200,
    44,
    (pen, w, h) => {
      plate(pen, 0.5, 0.5, w - 1, h - 1, 8);
      fillStroke(pen, down(pen, 0, h, ['#6d3a22', '#4a2415', '#33170d', '#3d1d11']));
      // The shading fills plain rectangles, and the clip keeps them inside the cut corners of the
      // plate.
      clipped(pen, () => {
        pen.fillStyle = across(pen, 0, w, [
          'rgba(0,0,0,0.35)',
          'rgba(0,0,0,0)',
          'rgba(0,0,0,0)',
          'rgba(0,0,0,0.35)',
        ]);
        pen.fillRect(0, 0, w, h);
        pen.fillStyle = 'rgba(255,214,150,0.2)';
        // A thin light from y 2 to 3.5, just under the upper edge, makes the cloth look raised.
        pen.fillRect(0, 2, w, 1.5);
      });
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8);
      metalEdge(pen, shape, h, 2);
      // Because the metal edge builds paths of its own through `shape`, the fine inner line needs
      // a new path here.
      shape(5.5);
      fillStroke(pen, null, 'rgba(247,213,138,0.28)', 1);
    },
    [60, 14, 60, 14],
  );
}

/** The golden ornament on the left of a title. Layouts mirror it for the right side. */
export function flourish(): Art {
  return art(120, 20, (pen, w, h) => {
    const middle = h / 2;
    // The gradient belongs to the whole picture and not to a single shape. All parts share it, so
    // those further left come out fainter.
    const fade = across(pen, 0, w - 14, ['rgba(226,184,120,0)', tone.bronzeLight, tone.gold]);
    pen.beginPath();
    pen.moveTo(0, middle);
    // A thin spindle: it starts as a point at the left and is 2 high where it ends, shortly before
    // the stone.
    pen.quadraticCurveTo(w * 0.6, middle - 3, w - 16, middle - 1);
    pen.lineTo(w - 16, middle + 1);
    pen.quadraticCurveTo(w * 0.6, middle + 3, 0, middle);
    fillStroke(pen, fade);
    // `side` mirrors a leaf above and below the line. The first pair grows from x 102 back to 74,
    // with tips 6 away from the middle; the second runs from 86 to 64.
    for (const side of [-1, 1]) {
      for (const [from, reach] of [
        [w - 18, 28],
        [w - 34, 22],
      ]) {
        pen.beginPath();
        pen.moveTo(from, middle);
        pen.quadraticCurveTo(from - reach * 0.3, middle + side * 9, from - reach, middle + side * 6);
        pen.quadraticCurveTo(from - reach * 0.5, middle + side * 5, from - reach * 0.45, middle);
        fillStroke(pen, fade);
      }
    }
    gem(pen, w - 9, middle, 4.4, ['#ff9a7a', tone.redLight, tone.redDark]);
  });
}

/** A line with a stone in its middle, between two parts of a page. */
export function divider(width = 300): Art {
  return art(width, 14, (pen, w, h) => {
    // Both ends use the bronze tint with zero opacity, so the line fades without a visible end.
    pen.fillStyle = across(pen, 0, w, [
      'rgba(226,184,120,0)',
      tone.bronze,
      tone.bronzeLight,
      tone.bronze,
      'rgba(226,184,120,0)',
    ]);
    pen.fillRect(0, h / 2 - 0.5, w, 1);
    gem(pen, w / 2, h / 2, 3.6, ['#fff3c4', tone.bronzeLight, tone.bronzeDark]);
  });
}

/** The plate behind the title of a small window. */
export function titlePlate(): Art {
  return art(
    240,
    46,
    (pen, w, h) => {
      const shape = (inset: number) => {
        pen.beginPath();
        for (const [x, y] of [
          [26, 1],
          [w - 26, 1],
          [w - 14, h * 0.3],
          [w - 1, h / 2],
          [w - 14, h * 0.7],
          [w - 26, h - 1],
          [26, h - 1],
          [14, h * 0.7],
          [1, h / 2],
          [14, h * 0.3],
        ]) {
          // Points in the left half move right and those in the right half move left, so a
          // positive inset shrinks the outline from both sides.
          const inwardX = x < w / 2 ? inset : -inset;
          let inwardY = 0;
          // The two side tips lie at half the height and must keep it, or the plate would become
          // lopsided. The margin of 1 singles them out. With inset 6, (26, 1) becomes (32.6, 7),
          // while the tip (1, 23) becomes (7.6, 23).
          if (y < h / 2 - 1) inwardY = inset;
          if (y > h / 2 + 1) inwardY = -inset;
          pen.lineTo(x + inwardX * 1.1, y + inwardY);
        }
        pen.closePath();
      };
      shape(0);
      fillStroke(pen, down(pen, 0, h, ['#7a4026', '#522817', '#3a1a0f']));
      metalEdge(pen, shape, h, 2.4);
      shape(6);
      fillStroke(pen, null, 'rgba(247,213,138,0.35)', 1);
      for (const x of [14, w - 14]) gem(pen, x, h / 2, 4, ['#ff9a7a', tone.redLight, tone.redDark]);
    },
    [40, 20, 40, 20],
  );
}

/** A dark, sunken field for lists and details. */
export function inset(fill: readonly string[] = ['#12100e', '#1a1613'], radius = 4): Art {
  return art(
    40,
    40,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, radius);
      fillStroke(pen, down(pen, 0, h, fill));
      // A shadow over the upper 6 units makes the field look sunken. The clip keeps it within the
      // round corners.
      clipped(pen, () => {
        pen.fillStyle = down(pen, 0, 6, ['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)']);
        pen.fillRect(0, 0, w, 6);
      });
      // The outlines come after the shadow, which would otherwise darken them at the top. A brown
      // one lies outside and a dark one 1 unit further in.
      rounded(pen, 0.5, 0.5, w - 1, h - 1, radius);
      fillStroke(pen, null, '#4c3a26', 1);
      rounded(pen, 1.5, 1.5, w - 3, h - 3, radius);
      fillStroke(pen, null, 'rgba(0,0,0,0.5)', 1);
    },
    12,
  );
}

/** A raised plate for rows and small panels. */
export function raised(fill: readonly string[] = ['#463a2e', '#2f2720', '#261f19']): Art {
  return art(
    40,
    40,
    (pen, w, h) => {
      rounded(pen, 0.5, 0.5, w - 1, h - 1, 4);
      fillStroke(pen, down(pen, 0, h, fill), tone.edge, 1);
      // The inner line is 1 further in and its radius is 1 smaller, so both curves keep the same
      // distance around the corners.
      rounded(pen, 1.5, 1.5, w - 3, h - 3, 3);
      fillStroke(pen, null, down(pen, 0, h, ['rgba(226,184,120,0.6)', 'rgba(120,84,44,0.55)']), 1);
    },
    12,
  );
}

/** The dark background of a tip. Its edge and the light at its top have the colour `edge`. */
export function tipBody(edge: string): Art {
  return art(
    90,
    90,
    (pen, w, h) => {
      const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['rgba(36,29,23,0.97)', 'rgba(20,16,13,0.97)', 'rgba(15,12,10,0.97)']));
      clipped(pen, () => {
        // Two hexadecimal digits for the opacity are appended to `edge`: `4a` is 74 of 255, about
        // 0.29. The colour therefore has to be written as `#rrggbb`; a colour name or an `rgb()`
        // value would give an invalid colour.
        pen.fillStyle = down(pen, 0, 34, [`${edge}4a`, `${edge}00`]);
        pen.fillRect(0, 0, w, 34);
      });
      // Three outlines from the outside inwards: dark, coloured, dark. The dark ones set the
      // colour apart from the background and from the body.
      shape(0.5);
      fillStroke(pen, null, tone.edge, 1);
      shape(2);
      fillStroke(pen, null, edge, 1.5);
      shape(4.5);
      fillStroke(pen, null, 'rgba(0,0,0,0.55)', 1);
      // `byX` and `byY` point inwards from each corner. At the top right the bracket starts at x
      // 84 and its arm ends at 70.
      for (const [x, y, byX, byY] of [
        [6, 6, 1, 1],
        [w - 6, 6, -1, 1],
        [6, h - 6, 1, -1],
        [w - 6, h - 6, -1, -1],
      ]) {
        pen.beginPath();
        pen.moveTo(x, y + 14 * byY);
        pen.lineTo(x, y);
        pen.lineTo(x + 14 * byX, y);
        fillStroke(pen, null, edge, 1.4);
        pen.beginPath();
        // The dot sits inside the angle of the bracket, moved inwards by the same signs.
        pen.arc(x + 4.5 * byX, y + 4.5 * byY, 1.4, 0, Math.PI * 2);
        fillStroke(pen, edge);
      }
    },
    36,
  );
}

/** The background of a hint with a few words. */
export function hint(): Art {
  return art(
    60,
    40,
    (pen, w, h) => {
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 7);
      shape(0.5);
      fillStroke(pen, down(pen, 0, h, ['#5a3a22', '#2c1c11', '#20140c']));
      metalEdge(pen, shape, h, 2);
    },
    [16, 16, 16, 16],
  );
}

/** A line that fades out at both ends. */
export function ruler(width = 300, color: string = tone.bronze): Art {
  // The second row is a shadow below the line. It leaves out a tenth at each end, where the line
  // itself is still faint: for 300 it runs from 30 to 270.
  return art(width, 2, (pen, w) => {
    pen.fillStyle = across(pen, 0, w, ['rgba(0,0,0,0)', color, color, 'rgba(0,0,0,0)']);
    pen.fillRect(0, 0, w, 1);
    pen.fillStyle = 'rgba(0,0,0,0.4)';
    pen.fillRect(w * 0.1, 1, w * 0.8, 1);
  });
}

/**
 * Transparent black. A canvas gradient blends the colour channels apart from the opacity, so a
 * shade also darkens on its way to this value.
 */
const CLEAR = 'rgba(0,0,0,0)';

/** The background of a heading. It fades out to the right, or to both sides for centred text. */
export function band(color: string, isCentred = false): Art {
  // With two colours the shade is strongest at the left edge, with three in the middle.
  const fade = (shade: string) => (isCentred ? [CLEAR, shade, CLEAR] : [shade, CLEAR]);
  return art(
    120,
    28,
    (pen, w, h) => {
      pen.fillStyle = across(pen, 0, w, fade(color));
      pen.fillRect(0, 0, w, h);
      pen.fillStyle = across(pen, 0, w, fade(tone.bronzeLight));
      // The upper and lower line share the gradient set just before, so they fade together with
      // the band.
      pen.fillRect(0, 0, w, 1);
      pen.fillRect(0, h - 1, w, 1);
    },
    [1, 4, 1, 4],
  );
}

/** A small coloured plate behind a word. */
export function tag(colors: readonly string[]): Art {
  return art(64, 22, (pen, w, h) => {
    plate(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, colors), tone.edge, 1);
    // The inner plate has a smaller cut than the outer one, 4 instead of 5, to follow its corners.
    plate(pen, 2, 2, w - 4, h - 4, 4);
    fillStroke(pen, null, 'rgba(255,232,180,0.5)', 1);
  });
}

/** The dark band behind a message. It fades out at both ends. */
export function notice(): Art {
  return art(
    240,
    36,
    (pen, w, h) => {
      // The opacity digits are appended, so `color` must have the form `#rrggbb`. The ends keep
      // the same colour with opacity `00`, which lets the band fade without a change of tint.
      const fade = (color: string) =>
        across(pen, 0, w, [`${color}00`, `${color}d0`, `${color}e0`, `${color}d0`, `${color}00`]);
      pen.fillStyle = fade('#0a0705');
      pen.fillRect(0, 0, w, h);
      pen.fillStyle = fade('#e2b878');
      pen.fillRect(0, 0, w, 1);
      pen.fillRect(0, h - 1, w, 1);
    },
    [100, 4, 100, 4],
  );
}
