/*
 * Paints the icons of the menu buttons and collects them by name in one table. menuFace supplies
 * the plate and its metal edge, moves the origin inwards and calls a painter with the pen and a
 * side length of 34. Painters place their points as fractions of that length, with y growing
 * downwards. Shapes painted later cover earlier ones, so the order of the fills decides what lies
 * in front.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, plate, rounded, text, tone } from '../../drawing/paint';
import { pouchIcon } from './fight';
import { companions, letter } from './mail';
import { stall } from './trade';

/** The background of a menu icon: a dark plate with cut corners. `draw` paints into a square on it. */
export function menuFace(draw: (pen: Pen, size: number) => void): Art {
  return art(54, 54, (pen, w) => {
    // The inset moves all four sides while the cut of 12 stays the same: with w = 54, shape(1) is
    // 52 by 52 at (1, 1). metalEdge gets the function itself, so it can ask for other insets.
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, w - inset * 2, 12);
    shape(1);
    fillStroke(pen, down(pen, 0, w, ['#5a4634', '#33271d', '#1a1410']));
    metalEdge(pen, shape, w, 2);
    // The square of 34 leaves 10 on the left and right, 7 above and 13 below. The shift is not
    // undone here, so `draw` comes last.
    pen.translate(10, 7);
    draw(pen, 34);
  });
}

export const METAL = ['#fff3d0', '#d6a65e', '#7c5426'];

/** Adds a red seal with a letter to an icon, to tell it from similar ones. */
export const sealed =
  (draw: (pen: Pen, size: number) => void, sign: string) =>
  (pen: Pen, size: number): void => {
    // The seal is measured from the same origin as the icon, so `draw` must leave the transform as
    // it found it.
    draw(pen, size);
    // At size 34 the centre is (26.52, 25.84) and the radius 10.2, so the seal reaches a little
    // past the square, into the margin that menuFace leaves.
    const x = size * 0.78;
    const y = size * 0.76;
    pen.beginPath();
    pen.arc(x, y, size * 0.3, 0, Math.PI * 2);
    fillStroke(pen, down(pen, y - size * 0.3, size * 0.6, ['#e8503c', '#7a140c']), METAL[0], 1.2);
    text(pen, sign, x, y + 0.5, size * 0.42, '#fff6d8', 'rgba(40,6,2,0.8)', 2);
  };

/**
 * Sixteen arcs alternate between two radii, which gives eight teeth and eight gaps. The origin is
 * still in the middle of the wheel on return, so later drawing with the same pen starts from
 * there.
 */
export function gear(pen: Pen, size: number): void {
  const middle = size / 2;
  pen.translate(middle, middle);
  pen.beginPath();
  for (let tooth = 0; tooth < 16; tooth++) {
    const from = (tooth * Math.PI) / 8;
    const radius = tooth % 2 === 0 ? size * 0.48 : size * 0.36;
    // Each arc covers 0.32 radians of a step of about 0.393. The canvas joins one arc to the next
    // with a straight line, and these joins form the flanks of the teeth.
    pen.arc(0, 0, radius, from - 0.16, from + 0.16);
  }
  pen.closePath();
  fillStroke(pen, down(pen, -middle, size, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(0, 0, size * 0.15, 0, Math.PI * 2);
  fillStroke(pen, '#2a2019', tone.edge, 1.2);
}

/**
 * `side` mirrors a page around the fold: its outer edge lies at 0.5 - 0.48 = 0.02 on the left and
 * at 0.98 on the right.
 */
function book(pen: Pen, size: number): void {
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size / 2, size * 0.2);
    pen.quadraticCurveTo(size * (0.5 + side * 0.25), size * 0.06, size * (0.5 + side * 0.48), size * 0.16);
    pen.lineTo(size * (0.5 + side * 0.48), size * 0.8);
    pen.quadraticCurveTo(size * (0.5 + side * 0.25), size * 0.7, size / 2, size * 0.86);
    pen.closePath();
    fillStroke(pen, down(pen, 0, size, ['#fff6df', '#d9c7a0', '#8f7750']), tone.edge, 1.2);
  }
  pen.beginPath();
  for (const y of [0.32, 0.44, 0.56]) {
    // The moveTo before each line keeps the six lines apart in one path, so a single stroke paints
    // them all.
    pen.moveTo(size * 0.12, size * y);
    pen.lineTo(size * 0.4, size * (y + 0.05));
    pen.moveTo(size * 0.88, size * y);
    pen.lineTo(size * 0.6, size * (y + 0.05));
  }
  fillStroke(pen, null, '#6b4f2c', 1.4);
}

/** Three people, the captain in front. */
function troop(pen: Pen, size: number): void {
  // The captain must stay last to cover the inner shoulders of the others: he spans 0.2 to 0.8,
  // while the left one, with a shoulder of 0.3 * 0.72 = 0.216, reaches about 0.436.
  for (const [x, y, scale, colours] of [
    [0.22, 0.14, 0.72, ['#b9c7da', '#5a6f8c', '#2b3a50']],
    [0.78, 0.14, 0.72, ['#b9c7da', '#5a6f8c', '#2b3a50']],
    [0.5, 0.16, 1, ['#ffd9a0', '#d0622c', '#6a1c0f']],
  ] as const) {
    // One gradient covers the whole figure, so the head takes its light end and the body its dark
    // end.
    const fill = down(pen, size * y, size * 0.8 * scale, colours);
    const shoulder = 0.3 * scale;
    pen.beginPath();
    pen.moveTo(size * (x - shoulder), size * (y + 0.8 * scale));
    pen.quadraticCurveTo(size * (x - shoulder), size * (y + 0.4 * scale), size * x, size * (y + 0.4 * scale));
    pen.quadraticCurveTo(
      size * (x + shoulder),
      size * (y + 0.4 * scale),
      size * (x + shoulder),
      size * (y + 0.8 * scale),
    );
    pen.closePath();
    fillStroke(pen, fill, tone.edge, 1.2);
    pen.beginPath();
    pen.arc(size * x, size * (y + 0.2 * scale), size * 0.18 * scale, 0, Math.PI * 2);
    fillStroke(pen, fill, tone.edge, 1.2);
  }
}

/** A small flag on a pole. */
function banner(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(size * 0.3, size * 0.12);
  pen.lineTo(size * 0.9, size * 0.2);
  pen.lineTo(size * 0.72, size * 0.37);
  pen.lineTo(size * 0.9, size * 0.56);
  pen.lineTo(size * 0.3, size * 0.6);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.1, size * 0.5, ['#ff8a5c', '#c2492e', '#7a1f12']), tone.edge, 1.2);
  // The pole ends at 0.31 and the cloth starts at 0.3, so the pole has to come second to hide the
  // straight edge.
  rounded(pen, size * 0.2, size * 0.06, size * 0.11, size * 0.88, 2);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
}

/**
 * Toes and pad share a gradient that spans the whole icon, which makes the upper toes lighter than
 * the pad.
 */
function paw(pen: Pen, size: number): void {
  const toes = [
    [0.18, 0.42],
    [0.38, 0.2],
    [0.62, 0.2],
    [0.82, 0.42],
  ];
  for (const [x, y] of toes) {
    pen.beginPath();
    pen.ellipse(size * x, size * y, size * 0.1, size * 0.13, 0, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.ellipse(size / 2, size * 0.7, size * 0.27, size * 0.22, 0, 0, Math.PI * 2);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.2);
}

/**
 * The same arc is stroked wide and dark, then narrower and golden. At size 34 the widths are 8.16
 * and 6.12, which leaves a dark rim of 1.02 on both sides.
 */
function horseshoe(pen: Pen, size: number): void {
  for (const [color, width] of [
    [tone.edge, 0.24],
    ['#d6a65e', 0.18],
  ] as const) {
    pen.strokeStyle = color;
    pen.lineWidth = size * width;
    pen.beginPath();
    // Canvas angles grow clockwise, so the arc runs from the lower left over the top to the lower
    // right and leaves the bottom open.
    pen.arc(size / 2, size * 0.46, size * 0.3, Math.PI * 0.75, Math.PI * 2.25);
    pen.stroke();
  }
  pen.fillStyle = tone.edge;
  for (let i = 0; i < 5; i++) {
    const angle = Math.PI * (0.9 + i * 0.3);
    // fillRect takes the upper left corner, so the centre (0.5, 0.46) is moved back by 0.03 to
    // bring the nail nearer to the middle of the band. The nail stays 3 by 3 at any size.
    pen.fillRect(size * (0.47 + Math.cos(angle) * 0.3), size * (0.43 + Math.sin(angle) * 0.3), 3, 3);
  }
}

/** A hammer over an anvil. */
function anvil(pen: Pen, size: number): void {
  pen.beginPath();
  for (const [x, y] of [
    [0.04, 0.52],
    [0.96, 0.52],
    [0.9, 0.66],
    [0.66, 0.7],
    [0.66, 0.8],
    [0.82, 0.94],
    [0.2, 0.94],
    [0.36, 0.8],
    [0.36, 0.7],
    [0.16, 0.66],
  ])
    pen.lineTo(size * x, size * y);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.5, size * 0.45, ['#dfe8f0', '#8696a6', '#44525f']), tone.edge, 1.2);
  // The hammer is drawn around its own origin and tilted so that the handle points to the upper
  // right. Without save and restore, the tilt would carry over to later drawing.
  pen.save();
  pen.translate(size * 0.5, size * 0.28);
  pen.rotate(-0.5);
  rounded(pen, -size * 0.05, -size * 0.06, size * 0.56, size * 0.11, 2);
  fillStroke(pen, '#a8642c', tone.edge, 1);
  rounded(pen, -size * 0.2, -size * 0.2, size * 0.22, size * 0.4, 2);
  fillStroke(pen, down(pen, -size * 0.2, size * 0.4, METAL), tone.edge, 1.2);
  pen.restore();
}

/** A spirit with wings. */
function spirit(pen: Pen, size: number): void {
  // The wings come first so that the body hides the point where they meet.
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * 0.5, size * 0.62);
    pen.quadraticCurveTo(size * (0.5 + side * 0.5), size * 0.6, size * (0.5 + side * 0.5), size * 0.12);
    pen.quadraticCurveTo(size * (0.5 + side * 0.3), size * 0.22, size * (0.5 + side * 0.1), size * 0.4);
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.6, ['#f0e0ff', '#b080f0', '#50288c']), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.5, size * 0.34);
  pen.quadraticCurveTo(size * 0.78, size * 0.7, size * 0.5, size * 0.98);
  pen.quadraticCurveTo(size * 0.22, size * 0.7, size * 0.5, size * 0.34);
  fillStroke(pen, down(pen, size * 0.3, size * 0.7, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size * 0.5, size * 0.26, size * 0.13, 0, Math.PI * 2);
  fillStroke(pen, down(pen, size * 0.1, size * 0.3, ['#ffffff', '#ffe0a0']), tone.edge, 1.2);
}

/** A horned skull. */
function hornedSkull(pen: Pen, size: number): void {
  // Scales a point given in fractions. `as const` makes the result a pair of fixed length, which
  // TypeScript needs before it can be spread into parameters.
  const at = (x: number, y: number) => [size * x, size * y] as const;
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(...at(0.5 + side * 0.16, 0.34));
    pen.quadraticCurveTo(...at(0.5 + side * 0.52, 0.34), ...at(0.5 + side * 0.44, 0.02));
    pen.quadraticCurveTo(...at(0.5 + side * 0.3, 0.2), ...at(0.5 + side * 0.06, 0.2));
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.4, ['#fff0c0', '#d8943c', '#6b3418']), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(...at(0.5, 0.16));
  pen.quadraticCurveTo(...at(0.84, 0.18), ...at(0.78, 0.56));
  pen.lineTo(...at(0.64, 0.68));
  pen.lineTo(...at(0.62, 0.92));
  pen.lineTo(...at(0.38, 0.92));
  pen.lineTo(...at(0.36, 0.68));
  pen.lineTo(...at(0.22, 0.56));
  pen.quadraticCurveTo(...at(0.16, 0.18), ...at(0.5, 0.16));
  fillStroke(pen, down(pen, size * 0.16, size * 0.76, METAL), tone.edge, 1.2);
  for (const side of [-1, 1]) {
    pen.beginPath();
    // The factor `side * 0.5` tilts the eyes in opposite directions, so the outer end of each lies
    // lower than the inner one.
    pen.ellipse(...at(0.5 + side * 0.14, 0.48), size * 0.085, size * 0.07, side * 0.5, 0, Math.PI * 2);
    fillStroke(pen, '#c8261a', tone.edge, 1.4);
  }
}

/** A cauldron on three legs, with a flame above it. */
function cauldron(pen: Pen, size: number): void {
  // The width also sets the height: the tip lies at 0.36 - width, so at 0.02 for the outer flame
  // and 0.2 for the inner one. Both end at 0.44, behind the rim that is painted last.
  for (const [width, colors] of [
    [0.34, ['#ffd86a', '#ff7a1c', '#c2300c']],
    [0.16, ['#fffbe0', '#ffe27a', '#ffb03c']],
  ] as const) {
    pen.beginPath();
    pen.moveTo(size * 0.5, size * (0.36 - width));
    pen.quadraticCurveTo(size * (0.5 + width), size * 0.2, size * (0.5 + width * 0.8), size * 0.44);
    pen.lineTo(size * (0.5 - width * 0.8), size * 0.44);
    pen.quadraticCurveTo(size * (0.5 - width), size * 0.2, size * 0.5, size * (0.36 - width));
    fillStroke(pen, down(pen, 0, size * 0.44, colors));
  }
  // The legs go before the bowl, which hides their upper ends.
  for (const x of [0.24, 0.5, 0.76]) {
    rounded(pen, size * (x - 0.06), size * 0.74, size * 0.12, size * 0.24, 2);
    fillStroke(pen, down(pen, size * 0.7, size * 0.3, METAL), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.1, size * 0.46);
  pen.quadraticCurveTo(size * 0.12, size * 0.86, size * 0.5, size * 0.88);
  pen.quadraticCurveTo(size * 0.88, size * 0.86, size * 0.9, size * 0.46);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.4, size * 0.5, METAL), tone.edge, 1.4);
  rounded(pen, size * 0.03, size * 0.38, size * 0.94, size * 0.13, 3);
  fillStroke(pen, down(pen, size * 0.36, size * 0.16, METAL), tone.edge, 1.2);
}

/** A star on a ribbon. */
function medal(pen: Pen, size: number): void {
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * (0.5 + side * 0.06), size * 0.4);
    pen.lineTo(size * (0.5 + side * 0.32), size * 0.94);
    pen.lineTo(size * (0.5 + side * 0.12), size * 0.9);
    pen.lineTo(size * (0.5 - side * 0.08), size * 0.5);
    pen.closePath();
    fillStroke(pen, '#b03428', tone.edge, 1);
  }
  pen.beginPath();
  // Twenty points, 18 degrees apart, alternate between two reaches and make ten tips. The divisor
  // 10 is half the count, so both must change together, and an odd count would put two tips side
  // by side.
  for (let i = 0; i < 20; i++) {
    const reach = size * (i % 2 ? 0.28 : 0.36);
    const angle = (i / 10) * Math.PI;
    pen.lineTo(size / 2 + Math.cos(angle) * reach, size * 0.38 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, 0, size * 0.75, METAL), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size / 2, size * 0.38, size * 0.15, 0, Math.PI * 2);
  fillStroke(pen, '#fff3d0', tone.edge, 1);
}

/**
 * The outline turns inwards between 0.38 and 0.62, which leaves an opening below the face where
 * the plate shows through.
 */
function helmet(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(size * 0.16, size * 0.92);
  pen.quadraticCurveTo(size * 0.08, size * 0.12, size / 2, size * 0.12);
  pen.quadraticCurveTo(size * 0.92, size * 0.12, size * 0.84, size * 0.92);
  pen.lineTo(size * 0.62, size * 0.92);
  pen.lineTo(size * 0.62, size * 0.6);
  pen.lineTo(size * 0.38, size * 0.6);
  pen.lineTo(size * 0.38, size * 0.92);
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, ['#ffffff', '#9fb0c0', '#4d5b6a']), tone.edge, 1.2);
  rounded(pen, size * 0.2, size * 0.42, size * 0.6, size * 0.1, 2);
  fillStroke(pen, '#1b1512', tone.bronze, 1);
  rounded(pen, size * 0.46, 0, size * 0.08, size * 0.34, 2);
  fillStroke(pen, '#d1402a', tone.edge, 1);
}

/**
 * Turns a finished Art into a painter for menuFace: its paint method runs on the current pen and
 * so lands in the prepared square.
 */
function pouch(pen: Pen, size: number): void {
  pouchIcon(size).paint(pen, size, size);
}

/** Three bars: the button that opens the menu. */
function bars(): Art {
  // The bars are 4 high and 2 apart, and the gradient starts again at each y, so all three look
  // alike.
  return art(24, 24, (pen, w) => {
    for (const y of [4, 10, 16]) {
      rounded(pen, 3, y, w - 6, 4, 2);
      fillStroke(pen, down(pen, y, 4, METAL), tone.edge, 1);
    }
  });
}

/**
 * The keys are plain strings, so the compiler does not report a misspelled one. `letter` needs a
 * third argument, which a small wrapper fixes to false.
 */
export const menuPictures: Record<string, Art> = {
  menu: bars(),
  btn_menu_1: menuFace(helmet),
  btn_menu_2: menuFace(pouch),
  btn_menu_3: menuFace(book),
  btn_menu_5: menuFace(troop),
  btn_menu_9: menuFace(cauldron),
  btn_menu_4: menuFace(companions),
  btn_menu_13: menuFace(gear),
  btn_menu_15: menuFace((pen, size) => letter(pen, size, false)),
  btn_menu_307: menuFace(paw),
  btn_menu_308: menuFace(horseshoe),
  btn_menu_320: menuFace(hornedSkull),
  btn_menu_348: menuFace(medal),
  btn_menu_371: menuFace(banner),
  btn_menu_603: menuFace(anvil),
  btn_menu_606: menuFace(spirit),
  btn_menu_623: menuFace(stall),
};
