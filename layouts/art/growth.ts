/*
 * Builds its picture tables while the module loads: halls from `smithy`, icons enlarged from
 * drawings of 60 by 60, and painted medallions, bars and round buttons. The tables call their
 * helpers at once, so the arrow functions and `darkStar` must stand above the table that uses
 * them, while plain functions may stand below. The painters of the round buttons share one
 * convention: the pen's origin is the middle of the button, so their coordinates run to both sides
 * of zero.
 */
import type { Art, Pen } from '../../drawing/art';
import { artifactIcons, soulIcons } from '../../drawing/icons/souls';
import { art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';
import { starIcon } from './cells';
import { JADE, NIGHT, smithy } from './forge';
import { menuFace } from './menu';

const TURN = Math.PI * 2;

/** Enlarges a picture that is drawn for a square of 60. */
const large = (paint: (pen: Pen) => void, size: number): Art =>
  art(size, size, (pen, w) => {
    // A width of 100 gives a scale of 100/60, so coordinate 60 of the drawing lands on the far
    // edge.
    pen.scale(w / 60, w / 60);
    paint(pen);
  });

/**
 * Names count from 1 though the index starts at 0: the first artifact is 'artifact_1'. The order
 * of the list therefore fixes the names.
 */
const named = (name: string, icons: readonly ((pen: Pen) => void)[]) =>
  icons.map((icon, i): [string, Art] => [`${name}_${i + 1}`, large(icon, 100)]);

/** Pictures of the window of war souls and artifacts. */
export const growthPictures: Record<string, Art> = {
  shrine: smithy(542, 582, 288, 168, JADE),
  soul_hall: smithy(542, 582, 250, 168, NIGHT),
  star: starIcon(88),
  ...Object.fromEntries([...named('artifact', artifactIcons), ...named('soul', soulIcons)]),
};

/** The golden medallion behind the reincarnation level. */
function medallion(pen: Pen, w: number): void {
  const middle = w / 2;
  const circle = (inset: number) => {
    pen.beginPath();
    pen.arc(middle, middle, middle - inset, 0, TURN);
  };
  circle(6);
  const deep = pen.createRadialGradient(middle, middle, 6, middle, middle, middle);
  deep.addColorStop(0, '#56468c');
  deep.addColorStop(0.6, '#241c4a');
  deep.addColorStop(1, '#0c0a1c');
  fillStroke(pen, deep, tone.edge, 2);
  for (const [inset, width] of [
    [9, 7],
    [24, 2],
  ]) {
    circle(inset);
    fillStroke(pen, null, down(pen, 0, w, ['#fff0bc', '#d8a24a', '#7c4c18', '#d8a24a']), width);
  }
  for (let i = 0; i < 8; i++) {
    const angle = (i / 8) * TURN;
    pen.beginPath();
    // The beads sit on the centre line of the wide ring, inset 9, which is radius 91 for a width
    // of 200. They follow every 45 degrees, blue on even places and red on odd ones.
    pen.arc(middle + Math.cos(angle) * (middle - 9), middle + Math.sin(angle) * (middle - 9), 5, 0, TURN);
    fillStroke(pen, i % 2 ? '#f0644c' : '#7cd0ff', tone.edge, 1.2);
  }
}

const track = (colors: readonly string[]): Art =>
  art(434, 12, (pen, w, h) => {
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, down(pen, 0, h, colors), tone.edge, 1.2);
  });

/** A dark star: one that the player hasn't earned yet. */
const darkStar = art(44, 44, (pen, w) => {
  pen.beginPath();
  pen.arc(w / 2, w / 2, 20, 0, TURN);
  fillStroke(pen, '#16122c', '#a8813e', 2);
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    // Ten points alternate between 14 and 6, which gives five tips; taking off a quarter turn puts
    // the first one at the top. On an empty path the first `lineTo` acts as a `moveTo`.
    const reach = i % 2 ? 6 : 14;
    const angle = (i / 10) * TURN - TURN / 4;
    pen.lineTo(w / 2 + Math.cos(angle) * reach, w / 2 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, '#3c3560', '#7468a4', 1);
});

/** Pictures of the windows of reincarnation and of the dragon soul. */
export const turnPictures: Record<string, Art> = {
  altar: smithy(566, 582, 172, 150, NIGHT),
  altar_dragon: smithy(372, 582, 250, 150),
  medallion: art(200, 200, medallion),
  track: track(['#0c0a18', '#2a2444']),
  track_full: track(['#fff2b0', '#f0a830', '#a85c10']),
  star_dark: darkStar,
};

/** A round button of the main window. `draw` paints around its middle. */
const sign = (ground: readonly string[], draw: (pen: Pen) => void): Art =>
  art(64, 64, (pen, w) => {
    const middle = w / 2;
    const shape = (inset: number) => {
      pen.beginPath();
      pen.arc(middle, middle, middle - inset, 0, TURN);
    };
    shape(2);
    fillStroke(pen, down(pen, 0, w, ground));
    metalEdge(pen, shape, w, 2.4);
    // The edge is painted before the origin moves, because `shape` counts from the corner of the
    // picture.
    pen.translate(middle, middle);
    draw(pen);
  });

/** Three curved blades of light. */
function wheel(pen: Pen): void {
  for (let i = 0; i < 3; i++) {
    // The turns add up, so three thirds bring the pen back to where it began. The gradient is made
    // after the turn and therefore turns with the blade.
    pen.rotate(TURN / 3);
    pen.beginPath();
    pen.moveTo(0, -4);
    pen.bezierCurveTo(10, -24, 24, -10, 20, 2);
    pen.bezierCurveTo(16, -8, 8, -8, 0, -4);
    fillStroke(pen, down(pen, -20, 40, ['#fff6c8', '#f0b440', '#b05c10']), tone.edge, 1);
  }
}

/** A dragon's head from the side, with horns and a bright eye. */
function dragon(pen: Pen): void {
  pen.beginPath();
  pen.moveTo(-20, 14);
  pen.quadraticCurveTo(-18, -6, -6, -10);
  pen.lineTo(-14, -22);
  pen.lineTo(2, -12);
  pen.lineTo(2, -24);
  pen.lineTo(10, -9);
  pen.quadraticCurveTo(24, -4, 25, 6);
  // The outline steps back to x 12 between the upper jaw at 25 and the lower one at 21, which
  // leaves the mouth open.
  pen.lineTo(12, 6);
  pen.lineTo(21, 12);
  pen.quadraticCurveTo(10, 18, 2, 11);
  pen.quadraticCurveTo(-4, 20, -12, 22);
  pen.closePath();
  fillStroke(pen, down(pen, -22, 44, ['#ffe9a8', '#e87838', '#8c1c10']), tone.edge, 1.4);
  pen.beginPath();
  pen.ellipse(7, -2, 3.4, 2.2, 0.3, 0, TURN);
  fillStroke(pen, '#fffbd0', '#5c1008', 1);
}

/** A diamond with rays around it. */
function diamond(pen: Pen): void {
  for (let i = 0; i < 12; i++) {
    // Twelve turns of a twelfth make a full one, so the diamond painted afterwards stands upright.
    // Rays of 26 alternate with rays of 20.
    pen.rotate(TURN / 12);
    pen.beginPath();
    pen.moveTo(-2, -12);
    pen.lineTo(0, i % 2 ? -26 : -20);
    pen.lineTo(2, -12);
    fillStroke(pen, '#ffe08a');
  }
  pen.beginPath();
  for (const [x, y] of [
    [-9, -11],
    [9, -11],
    [16, -2],
    [0, 16],
    [-16, -2],
  ])
    pen.lineTo(x, y);
  pen.closePath();
  fillStroke(pen, down(pen, -12, 28, ['#ffffff', '#8cd8ff', '#2c68c8']), tone.edge, 1.4);
  pen.beginPath();
  pen.moveTo(-16, -2);
  pen.lineTo(16, -2);
  pen.moveTo(-5, -2);
  pen.lineTo(0, 16);
  pen.lineTo(5, -2);
  fillStroke(pen, null, 'rgba(255,255,255,0.8)', 1);
}

/** Two drops, red and blue, that form a circle. */
function twoDrops(pen: Pen): void {
  for (const [side, colors] of [
    [1, ['#fff0c0', '#f07838', '#7c1c10']],
    [-1, ['#e8fbff', '#48a0f0', '#123c80']],
  ] as const) {
    pen.beginPath();
    pen.arc(0, 0, 21, -TURN / 4, TURN / 4, side < 0);
    pen.arc(0, 10.5, 10.5, TURN / 4, -TURN / 4, side > 0);
    pen.arc(0, -10.5, 10.5, TURN / 4, -TURN / 4, side < 0);
    pen.closePath();
    fillStroke(pen, down(pen, -21, 42, colors), tone.edge, 1.4);
  }
}

/** Buttons of the main window that open reincarnation and the dragon soul. */
export const turnSigns: Record<string, Art> = {
  two_arts: sign(['#5c4a30', '#2c2016', '#120c08'], twoDrops),
  turn: sign(['#5a4a94', '#2a2050', '#100c22'], wheel),
  dragon: sign(['#7c2c20', '#3c120e', '#180808'], dragon),
  super_burst: sign(['#2c5a8c', '#142a50', '#080f22'], diamond),
};

export const growthIcons: Record<number, Art> = {
  347: menuFace((pen, size) => {
    // `menuFace` hands over a pen and a size, so the drawing for 60 is scaled here and not by
    // `large`, which would make an `Art` of its own.
    pen.scale(size / 60, size / 60);
    soulIcons[0](pen);
  }),
};
