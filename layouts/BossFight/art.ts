/*
 * Draws the caves in which bosses stand, the buttons that choose a group, and their captions. A
 * cave is one scene painted in different colours, from the far rocks to the pillars in front, with
 * a platform at each given x. `WIDTH` serves both the canvas and the positions of the platforms,
 * so the two stay in step.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  art,
  clipped,
  down,
  fillStroke,
  metalEdge,
  plate,
  random,
  rounded,
  text,
  tone,
} from '../../drawing/paint';
import { dais, glow, pillar } from '../art/bag';

/** Colours of a boss's cave, each list from top to bottom. */
interface CaveColors {
  air: readonly string[];
  /**
   * Must have the form #rrggbb, because `cave` appends two digits for alpha to it.
   */
  light: string;
  /** Three rows of rocks, the farthest first. */
  ridge: readonly string[];
  /**
   * Fills the floor from the horizon down to the lower edge.
   */
  ground: readonly string[];
}

const EMBERS: CaveColors = {
  air: ['#170806', '#3c140d', '#7a2c14', '#b3541f', '#2a100a'],
  light: '#ff8a3c',
  ridge: ['#5c2212', '#39150d', '#1f0c09'],
  ground: ['#46261a', '#24130e', '#0f0807'],
};
const FROST: CaveColors = {
  air: ['#070a1c', '#1a1c48', '#3d3a7c', '#6a6ab0', '#161430'],
  light: '#9ab4ff',
  ridge: ['#35366c', '#232449', '#14142c'],
  ground: ['#34345a', '#1c1c34', '#0b0b16'],
};

const MOSS: CaveColors = {
  air: ['#06140f', '#12362a', '#2c6450', '#58a07c', '#0e231b'],
  light: '#9af0c0',
  ridge: ['#245444', '#173a2f', '#0d231c'],
  ground: ['#27443a', '#142720', '#08120e'],
};

const STORM: CaveColors = {
  air: ['#12061c', '#34144a', '#6a2c78', '#a85a8c', '#200e2c'],
  light: '#f0a0ff',
  ridge: ['#4c2158', '#32163c', '#1c0c22'],
  ground: ['#402848', '#22142a', '#0e0812'],
};

const WIDTH = 900;
const HEIGHT = 470;

/** Pointed rocks that hang from the roof of the cave. */
function hangingRocks(pen: Pen, w: number, next: () => number, color: string, long: number): void {
  // Goes along the roof in pairs of points, a short one and a long tip, which gives teeth of
  // uneven width. The path starts and ends at the top corners.
  pen.beginPath();
  pen.moveTo(0, 0);
  // The step is random, so x grows inside the loop. It is at least 18 for random numbers from 0
  // up, so the loop ends.
  for (let x = 0; x <= w; ) {
    const wide = 18 + next() * 44;
    pen.lineTo(x, 8 + next() * 12);
    pen.lineTo(x + wide / 2, 20 + next() * long);
    x += wide;
  }
  pen.lineTo(w, 0);
  fillStroke(pen, color);
}

/** A cave with a round platform for each boss. `platforms` are their distances from the left. */
function cave({ air, light, ridge, ground }: CaveColors, platforms: readonly number[]): Art {
  return art(WIDTH, HEIGHT, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, air));
    clipped(pen, () => {
      // Rocks, roof and sparks share this generator in order. An extra call in one of them changes
      // everything drawn after it.
      const next = random(41);
      // The horizon, at about 320 of 470. Rocks, floor, lines and pillars are all placed from it.
      const floor = h * 0.68;
      glow(pen, w / 2, floor - 30, w * 0.45, light, '66');
      // Each row lies 34 lower than the one behind it and is painted over it. The sine gives wide
      // hills, shifted from row to row, and the random part adds up to 14 of roughness.
      for (const [level, color] of ridge.entries()) {
        pen.beginPath();
        pen.moveTo(0, h);
        for (let x = 0; x <= w + 20; x += 20) {
          pen.lineTo(
            x,
            floor - 96 + level * 34 - Math.abs(Math.sin(x * 0.013 + level * 2)) * 60 - next() * 14,
          );
        }
        pen.lineTo(w, h);
        fillStroke(pen, color);
      }
      // Comes after the rocks, whose shapes reach down to the lower edge, and covers everything
      // below the horizon.
      pen.fillStyle = down(pen, floor, h - floor, ground);
      pen.fillRect(0, floor, w, h - floor);
      pen.strokeStyle = `${light}24`;
      pen.lineWidth = 1;
      // Lines on the floor that spread towards the viewer: they are 54 apart at the horizon and
      // 126 at the lower edge. The outer ones start beyond the sides.
      for (let i = -9; i <= 9; i++) {
        pen.beginPath();
        pen.moveTo(w / 2 + i * w * 0.06, floor);
        pen.lineTo(w / 2 + i * w * 0.14, h);
        pen.stroke();
      }
      pen.fillStyle = `${light}70`;
      pen.fillRect(0, floor, w, 1.5);
      // The long rocks in the ridge colour come first, so the short, darker ones in front overlap
      // them.
      hangingRocks(pen, w, next, ridge[2], 90);
      hangingRocks(pen, w, next, '#0c0808', 42);
      // The light goes below the platform, so that it shines out around it.
      for (const x of platforms) {
        glow(pen, x, h - 74, 190, light, '50');
        dais(pen, x, h - 74, 118);
      }
      for (let i = 0; i < 70; i++) {
        // Three strengths of alpha take turns, so the sparks seem to be at different distances.
        pen.fillStyle = `${light}${['44', '88', 'cc'][i % 3]}`;
        pen.fillRect(next() * w, 40 + next() * (h - 80), 1 + next() * 2, 1 + next() * 2);
      }
      pillar(pen, 10, 30, floor + 24, true);
      pillar(pen, w - 40, 30, floor + 24, false);
    });
    // The frame comes last so that neither rocks nor pillars cover it.
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, null, down(pen, 0, h, [tone.bronzeLight, tone.bronzeDark, tone.bronze]), 1.5);
  });
}

/** Three scratches of a claw. */
function claws(pen: Pen, x: number, y: number, size: number, color: string): void {
  for (const [i, long] of [0.8, 1, 0.78].entries()) {
    // The middle scratch sits at x and is the longest; the others stand 0.3 of the size to each
    // side.
    const left = x + (i - 1) * size * 0.3;
    pen.beginPath();
    pen.moveTo(left + size * 0.2, y - (size * long) / 2);
    // The two curves join the same ends but bend differently, which leaves a narrow blade between
    // them that is pointed at both ends.
    pen.quadraticCurveTo(left + size * 0.12, y, left - size * 0.22, y + (size * long) / 2);
    pen.quadraticCurveTo(left - size * 0.06, y, left + size * 0.2, y - (size * long) / 2);
    fillStroke(pen, color);
  }
}

/** The button of a group of bosses; `isLit` when the group is selected. */
function groupPlate(isLit: boolean): Art {
  return art(188, 104, (pen, w, h) => {
    // Fill and edges use this one outline, so a change of its corners applies to all of them.
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8);
    shape(0.5);
    fillStroke(
      pen,
      down(pen, 0, h, isLit ? ['#7a2c16', '#4c1a10', '#2a0f0b'] : ['#3a2c24', '#261d18', '#191310']),
    );
    clipped(pen, () => {
      if (isLit) glow(pen, w / 2, h * 0.9, 110, '#ff8a3c', '66');
      claws(pen, w * 0.5, h * 0.5, 92, isLit ? 'rgba(255,190,120,0.2)' : 'rgba(220,180,140,0.09)');
    });
    metalEdge(pen, shape, h, isLit ? 3 : 2);
    // The inner golden line below is for the selected state only.
    if (!isLit) return;
    shape(4.5);
    fillStroke(pen, null, 'rgba(255,206,120,0.55)', 1.2);
  });
}

/**
 * The gradient leaves out 4 units at the top and bottom, so its end colours fall near the edges of
 * the letters, not of the picture.
 */
const caption = (letters: string, stops: readonly string[]): Art =>
  art(148, 36, (pen, w, h) =>
    text(pen, letters, w / 2, h / 2 + 1, 28, down(pen, 4, h - 8, stops), '#1a0c08', 5),
  );

const GOLDEN = ['#fff3c8', '#f0c674', '#c08438'];
const PALE = ['#ffffff', '#d8c8b4', '#a08c74'];

/** Captions of the groups: the place in pale letters, the kind of boss in golden ones. */
const captions = Object.fromEntries([
  ...Object.entries({ wild: '密林', bone: '荒冢', pack: '林缘' }).map(([key, letters]) => [
    `tab_text2_${key}`,
    caption(letters, PALE),
  ]),
  ...Object.entries({ beasts: '凶兽', undead: '骸王', wolves: '狼群' }).map(([key, letters]) => [
    `tab_text2_${key}`,
    caption(letters, GOLDEN),
  ]),
]);

/** A broken shield, beside the warning that a boss has a branded shield. */
const shield: Art = art(34, 40, (pen, w, h) => {
  pen.beginPath();
  pen.moveTo(w / 2, 2);
  pen.quadraticCurveTo(w * 0.78, 7, w - 3, 7);
  pen.quadraticCurveTo(w - 2, h * 0.7, w / 2, h - 2);
  pen.quadraticCurveTo(2, h * 0.7, 3, 7);
  pen.quadraticCurveTo(w * 0.22, 7, w / 2, 2);
  pen.closePath();
  fillStroke(pen, down(pen, 0, h, ['#d8f6ff', '#6ab4e8', '#27518a']), '#0e1a2c', 2);
  // The crack is an open zigzag from top to bottom, in the colour of the outline.
  pen.beginPath();
  pen.moveTo(w * 0.56, 6);
  pen.lineTo(w * 0.42, h * 0.36);
  pen.lineTo(w * 0.6, h * 0.5);
  pen.lineTo(w * 0.46, h * 0.84);
  fillStroke(pen, null, '#0e1a2c', 2);
});

/**
 * The elite cave has two platforms, at x = 252 and 648; the others have one in the middle. The
 * keys of `captions` are spread in last and would replace an equal key above.
 */
export const pictures: Record<string, Art> = {
  lair_elite: cave(EMBERS, [WIDTH * 0.28, WIDTH * 0.72]),
  lair_branded: cave(FROST, [WIDTH * 0.5]),
  lair_personal: cave(MOSS, [WIDTH * 0.5]),
  lair_world: cave(STORM, [WIDTH * 0.5]),
  group_off: groupPlate(false),
  group_on: groupPlate(true),
  shield,
  ...captions,
};
