/*
 * Paints item pictures and role portraits and writes them as PNG files. Item painters work in a
 * square of 60 by 60 units, and the writer scales the pen to the wanted size, so one painter
 * serves both folders. Pictures of weapons and clothes reuse the figure drawing with a fixed pose,
 * so a new entry in those catalogs gets an icon without further code.
 */
import { createCanvas } from '@napi-rs/canvas';
import { writeIfChanged } from '../../tools/layout/files';
import { ball, cloth, limb, type Pen, tone } from './figures/brush';
import { cloths, weapons } from './figures/catalog';
import { drawPerson, drawWeapon, HUMAN } from './figures/person';
import { ACTIONS } from './figures/rig';

type Painter = (pen: Pen) => void;

/**
 * The brush functions expect dots with a depth, which has no meaning in a flat icon.
 */
const at = (x: number, y: number) => ({ x, y, depth: 0 });

const potion =
  (color: string, large = false): Painter =>
  (pen) => {
    const size = large ? 17 : 14;
    ball(pen, at(30, 38), size, color, 0.95);
    // The neck starts at the top edge of the bottle, y 24 for radius 14, and so follows the larger
    // size.
    limb(pen, at(30, 38 - size), at(30, 14), 9, tone('#cfe0e8', 1), 9);
    limb(pen, at(25, 12), at(35, 12), 5, '#8a5a30');
    pen.fillStyle = 'rgba(255,255,255,0.5)';
    pen.beginPath();
    pen.ellipse(24, 32, 3, 6, 0.5, 0, Math.PI * 2);
    pen.fill();
  };

const gem =
  (light: string, dark: string): Painter =>
  (pen) => {
    cloth(pen, [at(18, 16), at(42, 16), at(52, 28), at(30, 52), at(8, 28)], light, 0.05);
    pen.strokeStyle = dark;
    pen.lineWidth = 1.4;
    pen.beginPath();
    pen.moveTo(8, 28);
    pen.lineTo(52, 28);
    pen.moveTo(18, 16);
    pen.lineTo(24, 28);
    pen.lineTo(30, 52);
    pen.lineTo(36, 28);
    pen.lineTo(42, 16);
    pen.stroke();
  };

const weapon =
  (id: string): Painter =>
  (pen) => {
    pen.translate(6, 58);
    pen.scale(0.95, 0.95);
    const pose = { ...ACTIONS.s.pose(0), rightArm: 0, rightElbow: 0.2, weapon: 2.1 };
    // The foot point lands near (2, 92), below the icon, because this second shift is scaled by
    // 0.95. That brings the raised hand and the weapon into the square.
    pen.translate(-4, 36);
    drawWeapon(pen, HUMAN, weapons[id], pose, 2);
  };

const dress =
  (id: string): Painter =>
  (pen) => {
    pen.translate(30, 66);
    pen.scale(0.72, 0.72);
    // The clip cuts off what is higher than 74 units above the feet, so the clothes fill the icon
    // and not the head. It must be set before the figure is drawn.
    pen.beginPath();
    pen.rect(-40, -74, 80, 76);
    pen.clip();
    drawPerson(pen, HUMAN, cloths[id], ACTIONS.s.pose(0), 4);
  };

/**
 * The generated entries are spread last, so a weapon or cloth with the same id replaces a fixed
 * icon.
 */
const icons: Record<string, Painter> = {
  0: (pen) => {
    pen.font = 'bold 34px sans-serif';
    pen.fillStyle = '#d9c7a0';
    pen.fillText('?', 20, 42);
  },
  1: (pen) => {
    for (const [x, y] of [
      [22, 38],
      [38, 38],
      [30, 26],
    ]) {
      ball(pen, at(x, y), 11, '#e8ac2e');
      pen.fillStyle = '#7a4c0c';
      pen.fillRect(x - 2.5, y - 2.5, 5, 5);
    }
  },
  2: (pen) =>
    cloth(
      pen,
      [at(8, 24), at(18, 44), at(42, 44), at(52, 24), at(40, 32), at(30, 18), at(20, 32)],
      '#f4c03c',
      0.4,
    ),
  3: gem('#5cc8f5', '#eaffff'),
  11: potion('#d8402c'),
  12: potion('#e8502c', true),
  13: potion('#3a7fe0'),
  14: (pen) => {
    cloth(pen, [at(14, 12), at(46, 12), at(46, 48), at(14, 48)], '#e6d3a2', 0.1);
    limb(pen, at(12, 12), at(48, 12), 6, '#a8723c');
    limb(pen, at(12, 48), at(48, 48), 6, '#a8723c');
    pen.strokeStyle = '#a83a24';
    pen.lineWidth = 2.4;
    for (const y of [22, 29, 36]) {
      pen.beginPath();
      pen.moveTo(20, y);
      pen.lineTo(40, y);
      pen.stroke();
    }
  },
  ...Object.fromEntries(Object.keys(weapons).map((id) => [id, weapon(id)])),
  ...Object.fromEntries(Object.keys(cloths).map((id) => [id, dress(id)])),
};

/** Pictures of items and the heads of roles. */
export function writeIcons(root: string): void {
  for (const [id, paint] of Object.entries(icons)) {
    for (const [folder, size] of [
      ['small', 60],
      ['big', 90],
    ] as const) {
      // A new canvas per size keeps the transforms and clips of a painter from reaching the next
      // picture.
      const canvas = createCanvas(size, size);
      const pen = canvas.getContext('2d');
      // The big icon is scaled by 90 / 60 = 1.5.
      pen.scale(size / 60, size / 60);
      paint(pen);
      writeIfChanged(`${root}/image/item/${folder}/${id}.png`, canvas.toBuffer('image/png'));
    }
  }
  for (const job of [1, 2, 3]) {
    for (const sex of [1, 2]) {
      const canvas = createCanvas(96, 96);
      const pen = canvas.getContext('2d');
      pen.fillStyle = ['#5c2a20', '#20385c', '#2c4a26'][job - 1];
      pen.fillRect(0, 0, 96, 96);
      // At scale 2.5 the top edge is 246 / 2.5 = 98.4 units above the feet and the bottom edge 60
      // units, so the tile shows head and shoulders.
      pen.translate(48, 246);
      pen.scale(2.5, 2.5);
      // The second sex gets a copy, which leaves the catalog entry unchanged. The helmet is
      // removed because it would hide the long hair.
      const outfit = cloths[1000 + job];
      drawPerson(
        pen,
        HUMAN,
        sex === 2 ? { ...outfit, longHair: true, helmet: undefined, hair: '#4a2418' } : outfit,
        ACTIONS.s.pose(0),
        4,
      );
      writeIfChanged(`${root}/image/ui/role/head_${job}_${sex}.png`, canvas.toBuffer('image/png'));
    }
  }
}
