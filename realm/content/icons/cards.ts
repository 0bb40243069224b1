/*
 * Draws each monster's card in two forms: a large upright face as a picture of its own, and a
 * small turned card that serves as an item's picture. Both start from `face`, so a change there
 * shows in both. The frames, tabs, badge and card back are drawn separately, and the number of a
 * group picks its colours from `TONES`, so it must lie between 0 and 3.
 */
import { createCanvas } from '@napi-rs/canvas';
import { drawMonster } from '../../../drawing/figures/monster';
import { fitted, type Painter, type Pictures, picture, SIDE, writing } from '../../../drawing/icons/fit';
import { cardSets, cards } from '../features/cards';

const WIDTH = 232;
const HEIGHT = 272;
/** Colours of each set of cards: middle and border of the background, and the frame. */
const TONES = [
  ['#3a3026', '#0e0b08', '#d6a65e'],
  ['#4f8a4a', '#0c1e10', '#b8c89a'],
  ['#4a78b8', '#0a1630', '#9ac0f0'],
  ['#9a4ac0', '#1e0a30', '#f0c860'],
];

/**
 * The monster is drawn four times as large and then shrunk to fit; `drawMonster` is also told this
 * factor, which must match the scale of the pen.
 */
const shape = (monster: number): Painter =>
  fitted((pen) => {
    pen.scale(4, 4);
    drawMonster(pen, monster, 4);
  });

function face(monster: number, group: number) {
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext('2d');
  const light = pen.createRadialGradient(WIDTH / 2, HEIGHT * 0.42, 10, WIDTH / 2, HEIGHT / 2, HEIGHT * 0.7);
  light.addColorStop(0, TONES[group][0]);
  light.addColorStop(1, TONES[group][1]);
  pen.fillStyle = light;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  // 11 is (232 - 210) / 2, which centres the monster across the card; 26 pixels stay free below
  // it.
  pen.drawImage(picture(shape(monster), 210), 11, 36, 210, 210);
  return canvas;
}

/**
 * The canvas is 8 pixels larger than a face on each side, and its middle stays transparent so that
 * a face can show through.
 */
function frame(group: number) {
  const canvas = createCanvas(WIDTH + 16, HEIGHT + 16);
  const pen = canvas.getContext('2d');
  // The order matters, as each line covers part of the one before. The dark line fills pixels 0 to
  // 8 from the edge, the coloured one 1.5 to 6.5, which leaves a dark rim on both sides of it.
  for (const [inset, width, color] of [
    [4, 8, '#1a0f08'],
    [4, 5, TONES[group][2]],
    [11, 1.5, 'rgba(0,0,0,0.6)'],
  ] as const) {
    pen.lineWidth = width;
    pen.strokeStyle = color;
    pen.strokeRect(inset, inset, WIDTH + 16 - inset * 2, HEIGHT + 16 - inset * 2);
  }
  return canvas;
}

/** A red badge with the letter of a job, for the corner of a card. */
const badge =
  (letter: string): Painter =>
  (pen) => {
    pen.beginPath();
    pen.arc(30, 30, 26, 0, Math.PI * 2);
    pen.fillStyle = '#7a2418';
    pen.fill();
    pen.strokeStyle = '#f0c860';
    pen.lineWidth = 4;
    pen.stroke();
    const word = writing(letter, 34);
    pen.drawImage(word, 30 - word.width / 2, 30 - word.height / 2);
  };

/** A slightly turned card; `motif` draws around its middle. */
const card =
  (motif: Painter): Painter =>
  (pen) => {
    pen.save();
    pen.translate(30, 30);
    pen.rotate(-0.14);
    const light = pen.createLinearGradient(0, -24, 0, 24);
    light.addColorStop(0, '#8a5ac0');
    light.addColorStop(1, '#241040');
    pen.fillStyle = light;
    pen.fillRect(-18, -25, 36, 50);
    // The motif works around the point 0, 0 and comes before the frame, so that the frame covers
    // its edges.
    motif(pen);
    pen.strokeStyle = '#f0c860';
    pen.lineWidth = 3;
    pen.strokeRect(-18, -25, 36, 50);
    pen.restore();
  };

const star: Painter = (pen) => {
  pen.beginPath();
  for (let i = 0; i < 8; i++) {
    // Long and short reaches alternate every 45 degrees, which gives four points.
    const angle = (i * Math.PI) / 4;
    const reach = i % 2 ? 4 : 12;
    pen.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
  }
  pen.closePath();
  pen.fillStyle = '#ffe9a0';
  pen.fill();
};

/** The card of a monster, as the bag shows it. */
const carded = (monster: number, group: number) =>
  card((pen) => {
    // Takes the middle of the face, without its outer border, and squeezes it to the 36 by 50
    // units of the small card.
    pen.drawImage(face(monster, group), 30, 40, 172, 220, -18, -25, 36, 50);
  });

export const cardPictures: Pictures = {
  things: Object.fromEntries(cards.map(({ monster, group }) => [monster, carded(monster, group)])),
  // Paths must differ from each other, since `writeBrought` throws on a path that comes twice.
  images: () => [
    ['ui/card/pickcard', picture(card(star), SIDE * 4)],
    ['ui/card/badge_1', picture(badge('战'), SIDE)],
    ...cardSets.flatMap(({ group, name }) => [
      [`ui/card/tab_${group}`, writing(name, 24)] as const,
      [`ui/card/frame_${group}`, frame(group)] as const,
    ]),
    ...cards.map(({ monster, group }) => [`ui/card/face_${monster}`, face(monster, group)] as const),
  ],
};
