/*
 * Supplies the pictures for the branded equipment, its stone, its skill and some bosses. Small
 * painters draw around the middle of a square tile, and the exported object assigns them to item
 * ids, equipment slots and image paths. The suit and guardian lists are joined in the same order
 * for items and slots, so an index means the same piece in both.
 */
import { type Painter, type Pictures, picture, SIDE, slotPictures } from '../../../drawing/icons/fit';
import { text } from '../../../drawing/paint';
import { bosses } from '../tables/creatures';
import { SUIT } from './frost';
import { portrait } from './portraits';

const TURN = Math.PI * 2;
const MIDDLE = SIDE / 2;

/**
 * Spreads the colours evenly from an off-centre highlight to the rim: three colours sit at 0, 0.5
 * and 1. At least two are needed, since one would divide zero by zero.
 */
function gradient(pen: Parameters<Painter>[0], colors: readonly string[]): CanvasGradient {
  const light = pen.createRadialGradient(MIDDLE - 9, MIDDLE - 11, 2, MIDDLE, MIDDLE, MIDDLE);
  for (const [i, color] of colors.entries()) light.addColorStop(i / (colors.length - 1), color);
  return light;
}

/** An icy medallion with the letter of a guardian beast. */
const guardian =
  (sign: string, colors: readonly string[]): Painter =>
  (pen) => {
    for (const [reach, shades, edge] of [
      [27, ['#f4fdff', '#7cb8d8', '#1c4460'], '#071a26'],
      [20, colors, '#0a1420'],
    ] as const) {
      pen.beginPath();
      for (let i = 0; i < 16; i++) {
        // The outer disc alternates between 23 and 27, which gives it a notched edge; the inner
        // one keeps its radius of 20.
        const far = i % 2 ? reach : reach - (reach > 20 ? 4 : 0);
        const angle = (i / 16) * TURN;
        pen.lineTo(MIDDLE + Math.cos(angle) * far, MIDDLE + Math.sin(angle) * far);
      }
      pen.closePath();
      pen.fillStyle = gradient(pen, shades);
      pen.fill();
      pen.strokeStyle = edge;
      pen.lineWidth = 1.6;
      pen.stroke();
    }
    text(pen, sign, MIDDLE, MIDDLE + 1, 23, '#f6feff', 'rgba(6,16,28,0.85)', 4);
  };

const GUARDIANS = [
  guardian('龙', ['#b8fff0', '#1fa58c', '#06382e']),
  guardian('虎', ['#ffffff', '#a8b4c8', '#363f50']),
  guardian('雀', ['#ffd8b0', '#e0502c', '#5c100a']),
  guardian('武', ['#c8d4ff', '#4a5cc0', '#141a50']),
];

/** A stone with four colours. */
const stone: Painter = (pen) => {
  for (const [i, color] of ['#2fc4a4', '#f0f4ff', '#f0683c', '#5a6ee0'].entries()) {
    pen.beginPath();
    pen.moveTo(MIDDLE, MIDDLE);
    // A quarter runs from the centre over two corners at 21 with a point at 25 between them.
    // Neighbours share the corner angle, so no gap opens.
    for (const angle of [0, 0.5, 1]) {
      pen.lineTo(
        MIDDLE + Math.cos((i + angle) * (TURN / 4)) * (angle === 0.5 ? 25 : 21),
        MIDDLE + Math.sin((i + angle) * (TURN / 4)) * (angle === 0.5 ? 25 : 21),
      );
    }
    pen.closePath();
    pen.fillStyle = color;
    pen.fill();
    pen.strokeStyle = '#0c1624';
    pen.lineWidth = 1.5;
    pen.stroke();
  }
  // The shine comes last and lies over the four quarters, joining them into one stone.
  const shine = pen.createRadialGradient(MIDDLE - 7, MIDDLE - 9, 1, MIDDLE, MIDDLE, 24);
  shine.addColorStop(0, 'rgba(255,255,255,0.9)');
  shine.addColorStop(1, 'rgba(255,255,255,0)');
  pen.fillStyle = shine;
  pen.beginPath();
  pen.arc(MIDDLE, MIDDLE, 24, 0, TURN);
  pen.fill();
};

/** The skill of the branded suit: a white cut through an icy shield. A higher level has more pieces. */
const brokenShield =
  (strength: number): Painter =>
  (pen) => {
    pen.fillStyle = gradient(pen, ['#2c6a94', '#123450', '#06121e']);
    pen.fillRect(0, 0, SIDE, SIDE);
    // Level 1 has four pieces and level 5 has eight.
    const pieces = 3 + strength;
    for (let i = 0; i < pieces; i++) {
      // Share is the position within a piece. Drawing from 0.08 to 0.92 leaves a gap of 0.16 of a
      // piece, about 14 degrees with four pieces.
      const at = (share: number, reach: number): [number, number] => [
        MIDDLE + Math.cos(((i + share) / pieces) * TURN) * reach,
        MIDDLE + Math.sin(((i + share) / pieces) * TURN) * reach,
      ];
      pen.beginPath();
      for (const [share, reach] of [
        [0.08, 7],
        [0.08, 22],
        [0.5, 25],
        [0.92, 22],
        [0.92, 7],
      ])
        pen.lineTo(...at(share, reach));
      pen.closePath();
      pen.fillStyle = 'rgba(140,220,255,0.55)';
      pen.fill();
      pen.strokeStyle = '#dff8ff';
      pen.lineWidth = 1.2;
      pen.stroke();
    }
    // The broad blue stroke lies under the narrow white one and shows as a glow along the cut.
    for (const [width, color] of [
      [8, 'rgba(60,180,255,0.6)'],
      [3.4, '#ffffff'],
    ] as const) {
      pen.strokeStyle = color;
      pen.lineWidth = width;
      pen.lineCap = 'round';
      pen.beginPath();
      pen.moveTo(12, 50);
      pen.lineTo(50, 9);
      pen.stroke();
    }
  };

/** Display ids of the stone and of the first piece. */
const STONE = 969;
/**
 * The pieces take consecutive ids from here, so adding one to the suit moves the guardians' ids
 * and slots along.
 */
const FIRST_PIECE = 970;
/** The first equipment slot for branded pieces. */
const FIRST_SLOT = 28;

export const brandedPictures: Pictures = {
  things: {
    [STONE]: stone,
    ...Object.fromEntries([...SUIT, ...GUARDIANS].map((paint, i) => [FIRST_PIECE + i, paint])),
  },
  // The painters are wrapped in a function, so these pictures are made when it is called and not
  // on import.
  images: () => [
    ...[...SUIT, ...GUARDIANS].flatMap((paint, i) => slotPictures(FIRST_SLOT + i, paint)),
    ...[1, 2, 3, 4, 5].map(
      (level) => [`ui/skill/frost_${level}`, picture(brokenShield(level), SIDE)] as const,
    ),
    // Bosses with a branded shield have portraits by their own number, because several bosses share a look.
    ...bosses
      .filter(({ entry, look, boss }) => boss.shield && entry !== look)
      .map(({ entry, look }) => [`boss/${entry}`, picture(portrait(look), 180)] as const),
  ],
};
