/*
 * Draws golden and metallic pictures with canvas paths. The picture functions either take a `size`
 * and place everything as a fraction of that square, or, like the coin and the tree, take a
 * position and a measure of their own. Their shared pattern is to build a path, then hand it to
 * `fillStroke` with a gradient or colour and an outline. Later shapes cover earlier ones, so the
 * order of drawing decides what lies in front. `coin` is the building block for the stacks, the
 * arrows and the tree.
 */
import type { Pen } from '../../drawing/art';
import { down, fillStroke, random, rounded, tone } from '../../drawing/paint';
import { METAL } from './menu';

const GOLD = ['#fff6c0', '#f5c14a', '#a8660c'];

/**
 * `flat` is the height of the coin relative to its width: 1 faces the viewer, and 0.42 looks like
 * a coin lying down. The gradient still spans the full radius, so a flat coin shows just its
 * middle colours.
 */
export function coin(pen: Pen, x: number, y: number, radius: number, flat = 1): void {
  pen.beginPath();
  pen.ellipse(x, y, radius, radius * flat, 0, 0, Math.PI * 2);
  fillStroke(pen, down(pen, y - radius, radius * 2, GOLD), tone.edge, 1);
  pen.beginPath();
  pen.ellipse(x, y, radius * 0.62, radius * 0.62 * flat, 0, 0, Math.PI * 2);
  fillStroke(pen, null, 'rgba(120,70,10,0.7)', 1);
}

/** Three stacks of coins, each higher than the one before. */
export function coinStacks(pen: Pen, size: number): void {
  // The stacks stand at 0.2, 0.5 and 0.8 of the size. A coin is 0.29 wide, so a gap of 0.01
  // remains between neighbours.
  for (const [i, height] of [3, 5, 8].entries()) {
    // Stacks grow from the bottom, so that each coin covers part of the one below. The step of
    // 0.085 is less than a coin's height of about 0.122.
    for (let j = 0; j < height; j++)
      coin(pen, size * (0.2 + i * 0.3), size * (0.86 - j * 0.085), size * 0.145, 0.42);
  }
}

/** A golden cup. */
export function trophy(pen: Pen, size: number): void {
  // The handles come before the cup, which then hides their inner parts.
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.ellipse(size * (0.5 + side * 0.3), size * 0.3, size * 0.12, size * 0.15, 0, 0, Math.PI * 2);
    // Strokes the same path twice. The narrower gold line leaves a dark rim of size * 0.0175 on
    // both sides.
    fillStroke(pen, null, '#6c3c0c', size * 0.09);
    fillStroke(pen, null, '#f5c14a', size * 0.055);
  }
  pen.beginPath();
  pen.moveTo(size * 0.22, size * 0.1);
  pen.lineTo(size * 0.78, size * 0.1);
  pen.quadraticCurveTo(size * 0.76, size * 0.56, size * 0.55, size * 0.62);
  pen.lineTo(size * 0.57, size * 0.76);
  pen.lineTo(size * 0.43, size * 0.76);
  pen.lineTo(size * 0.45, size * 0.62);
  pen.quadraticCurveTo(size * 0.24, size * 0.56, size * 0.22, size * 0.1);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.1, size * 0.66, GOLD), tone.edge, 1.5);
  rounded(pen, size * 0.28, size * 0.76, size * 0.44, size * 0.14, 3);
  fillStroke(pen, down(pen, size * 0.76, size * 0.14, METAL), tone.edge, 1.4);
}

/** A boot with a wing. */
export function wingedBoot(pen: Pen, size: number): void {
  pen.beginPath();
  pen.moveTo(size * 0.3, size * 0.12);
  pen.lineTo(size * 0.56, size * 0.12);
  pen.lineTo(size * 0.58, size * 0.54);
  pen.quadraticCurveTo(size * 0.94, size * 0.6, size * 0.95, size * 0.8);
  pen.lineTo(size * 0.3, size * 0.8);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.1, size * 0.7, ['#d8623c', '#96301c', '#4a140a']), tone.edge, 1.5);
  // The sole starts at 0.78, slightly above the boot's lower edge at 0.8, and so hides that edge.
  rounded(pen, size * 0.27, size * 0.78, size * 0.7, size * 0.1, 3);
  fillStroke(pen, down(pen, size * 0.78, size * 0.1, METAL), tone.edge, 1.2);
  // The roots of the three feathers adjoin at steps of 0.1, while their tips are 0.16 apart, so
  // the wing fans out.
  for (let i = 0; i < 3; i++) {
    pen.beginPath();
    pen.moveTo(size * 0.42, size * (0.3 + i * 0.1));
    pen.quadraticCurveTo(size * 0.2, size * (0.04 + i * 0.14), size * 0.02, size * (0.14 + i * 0.16));
    pen.quadraticCurveTo(size * 0.2, size * (0.36 + i * 0.1), size * 0.42, size * (0.4 + i * 0.1));
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.6, ['#ffffff', '#c8d8ec', '#7c94b4']), tone.edge, 1);
  }
}

/** A coin with two arrows around it. */
export function coinWithArrows(pen: Pen, size: number): void {
  coin(pen, size / 2, size / 2, size * 0.2);
  // The arcs run from 0.15 to 0.87 and from 1.15 to 1.87 times pi. The gaps of 0.28 leave space
  // for the arrowheads.
  for (const start of [0.15, 1.15]) {
    const end = (start + 0.72) * Math.PI;
    pen.beginPath();
    pen.arc(size / 2, size / 2, size * 0.36, start * Math.PI, end);
    fillStroke(pen, null, tone.edge, size * 0.13);
    fillStroke(pen, null, '#f5c14a', size * 0.08);
    pen.save();
    // Moves the origin to the end of the arc and turns it a quarter further than the radius, so
    // that the head points along the curve. Without `save` and `restore`, the second arrow would
    // start from the first one's place.
    pen.translate(size / 2 + Math.cos(end) * size * 0.36, size / 2 + Math.sin(end) * size * 0.36);
    pen.rotate(end + Math.PI / 2);
    pen.beginPath();
    pen.moveTo(size * 0.18, 0);
    pen.lineTo(0, -size * 0.13);
    pen.lineTo(0, size * 0.13);
    pen.closePath();
    fillStroke(pen, '#f5c14a', tone.edge, 1.2);
    pen.restore();
  }
}

/** A golden tree with coins in its crown and at its foot. `x` is its middle, `ground` the height of its foot. */
export function goldTree(pen: Pen, x: number, ground: number, height: number): void {
  // Leaves and coins draw on this one sequence in turn, so one more or one less call of `next`
  // changes all that follow.
  const next = random(11);
  pen.beginPath();
  pen.moveTo(x - height * 0.09, ground);
  pen.quadraticCurveTo(x - height * 0.02, ground - height * 0.3, x - height * 0.12, ground - height * 0.55);
  pen.lineTo(x + height * 0.12, ground - height * 0.55);
  pen.quadraticCurveTo(x + height * 0.04, ground - height * 0.3, x + height * 0.11, ground);
  pen.closePath();
  fillStroke(pen, down(pen, ground - height * 0.55, height * 0.55, ['#7a5224', '#4a2c10']), tone.edge, 2);
  // Offset to the side, height above the ground and radius of each crown, as fractions of the
  // tree's height. With a height of 200, the first lies 68 to the left and 112 up, with a radius
  // of 40.
  const crowns: readonly (readonly [number, number, number])[] = [
    [-0.34, 0.56, 0.2],
    [0.34, 0.56, 0.2],
    [-0.2, 0.74, 0.22],
    [0.2, 0.74, 0.22],
    [0, 0.62, 0.24],
    [0, 0.86, 0.18],
  ];
  // Draw the dark leaves first, so that the light ones cover them.
  for (const tone of ['#8a5210', '#b87418', '#dc9a28', '#f5c14a', '#ffe68a']) {
    // Within this loop, `tone` is a leaf colour and hides the import of the same name.
    for (const [dx, dy, reach] of crowns) {
      for (let i = 0; i < 34; i++) {
        const angle = next() * Math.PI * 2;
        // The square root spreads the leaves evenly over the disc. Without it, they would crowd in
        // the middle.
        const far = reach * height * Math.sqrt(next());
        const leaf = height * (0.022 + next() * 0.022);
        pen.beginPath();
        pen.ellipse(
          x + dx * height + Math.cos(angle) * far,
          ground - dy * height + Math.sin(angle) * far,
          leaf * 1.7,
          leaf,
          angle + next(),
          0,
          Math.PI * 2,
        );
        fillStroke(pen, tone, 'rgba(60,30,4,0.45)', 0.8);
      }
    }
  }
  for (let i = 0; i < 26; i++) {
    // Deals the coins to the crowns in turn: of 26 coins, the first two crowns get five and the
    // others four.
    const [dx, dy, reach] = crowns[i % crowns.length];
    const angle = next() * Math.PI * 2;
    const far = reach * height * 0.8 * next();
    coin(pen, x + dx * height + Math.cos(angle) * far, ground - dy * height + Math.sin(angle) * far, 8);
  }
  for (let i = 0; i < 70; i++) {
    // The sum of two random numbers makes places near the trunk more likely than those at the
    // edge.
    const away = (next() + next() - 1) * height * 0.5;
    // The heap is up to 26 high at the trunk and falls to 0 at half the tree's height away. With a
    // height of 200, a coin 50 away rises by at most 13.
    const rise = Math.max(0, 1 - Math.abs(away) / (height * 0.5)) * 26 * next();
    coin(pen, x + away, ground + 8 - rise, 10, 0.5);
  }
}

/** An hourglass. */
export function hourglass(pen: Pen, size: number): void {
  // Builds the path without painting it, so that it serves both as outline and as clip. `inset`
  // moves the corners inwards, but the neck keeps its width.
  const glass = (inset: number) => {
    pen.beginPath();
    pen.moveTo(size * (0.24 + inset), size * (0.14 + inset));
    pen.lineTo(size * (0.76 - inset), size * (0.14 + inset));
    pen.quadraticCurveTo(size * (0.74 - inset), size * 0.4, size * 0.54, size * 0.5);
    pen.quadraticCurveTo(size * (0.74 - inset), size * 0.6, size * (0.76 - inset), size * (0.86 - inset));
    pen.lineTo(size * (0.24 + inset), size * (0.86 - inset));
    pen.quadraticCurveTo(size * (0.26 + inset), size * 0.6, size * 0.46, size * 0.5);
    pen.quadraticCurveTo(size * (0.26 + inset), size * 0.4, size * (0.24 + inset), size * (0.14 + inset));
    pen.closePath();
  };
  glass(0);
  fillStroke(pen, down(pen, 0, size, ['#e8f4ff', '#8ab0cc', '#c8e0f0']), tone.edge, 2);
  // A clip is undone by `restore`. If it stayed, the caps below would be cut to the shape of the
  // glass.
  pen.save();
  glass(0.03);
  pen.clip();
  pen.fillStyle = '#f0b040';
  // The sand consists of plain rectangles, to which the clip gives the curved sides. The thin
  // third one is the falling stream.
  pen.fillRect(0, size * 0.3, size, size * 0.2);
  pen.fillRect(0, size * 0.7, size, size * 0.2);
  pen.fillRect(size * 0.49, size * 0.48, size * 0.02, size * 0.3);
  pen.restore();
  for (const y of [0.05, 0.85]) {
    rounded(pen, size * 0.14, size * y, size * 0.72, size * 0.1, 4);
    fillStroke(pen, down(pen, size * y, size * 0.1, METAL), tone.edge, 1.5);
  }
}

/** A flash of lightning. */
export function bolt(pen: Pen, size: number): void {
  pen.beginPath();
  // On an empty path, the first `lineTo` just sets the starting point, so no `moveTo` is needed.
  for (const [x, y] of [
    [0.58, 0.02],
    [0.2, 0.56],
    [0.44, 0.56],
    [0.34, 0.98],
    [0.8, 0.38],
    [0.54, 0.38],
    [0.74, 0.02],
  ])
    pen.lineTo(size * x, size * y);
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, ['#ffffff', '#9fe0ff', '#3a8ae0']), tone.edge, 2);
}

/** An open book. */
export function book(pen: Pen, size: number): void {
  // `side` mirrors the page at the spine, where both pages meet.
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size / 2, size * 0.24);
    pen.quadraticCurveTo(size * (0.5 + side * 0.2), size * 0.08, size * (0.5 + side * 0.45), size * 0.2);
    pen.lineTo(size * (0.5 + side * 0.45), size * 0.8);
    pen.quadraticCurveTo(size * (0.5 + side * 0.2), size * 0.7, size / 2, size * 0.86);
    pen.closePath();
    fillStroke(pen, down(pen, size * 0.1, size * 0.76, ['#fff6df', '#d9c7a0', '#a08658']), tone.edge, 1.4);
    for (let i = 0; i < 3; i++) {
      pen.beginPath();
      pen.moveTo(size * (0.5 + side * 0.1), size * (0.34 + i * 0.14));
      pen.lineTo(size * (0.5 + side * 0.36), size * (0.32 + i * 0.14));
      fillStroke(pen, null, '#8a6a3a', 1.4);
    }
  }
}
