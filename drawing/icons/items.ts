/*
 * Collects the painters of item icons in one table by display id. Simple items are painted
 * straight onto the square of 60, while weapons and clothes reuse the drawings of the figures and
 * go through `fitted`, which trims and scales them. Other files add gear, riding equipment and
 * companions. Where two entries have the same id, the later one wins, so the weapons and clothes
 * at the end take precedence over all others.
 */
import { ball, cloth, limb, tone } from '../figures/brush';
import { cloths, weapons } from '../figures/looks';
import { drawPerson, HUMAN } from '../figures/person';
import { ACTIONS } from '../figures/rig';
import { drawWeapon } from '../figures/weapon';
import { lettering } from '../letters';
import { companionThings } from './companions';
import { fitted, type Painter, writing } from './fit';
import { gearIcons } from './gear';
import { luckStone } from './luck';
import { mountIcon, ridingGear } from './riding';

const at = (x: number, y: number) => ({ x, y, depth: 0 });

const gem =
  (light: string, dark: string): Painter =>
  (pen) => {
    cloth(pen, [at(16, 14), at(44, 14), at(55, 28), at(30, 55), at(5, 28)], light, 0.04);
    pen.strokeStyle = dark;
    pen.lineWidth = 1.4;
    pen.beginPath();
    // The lines stay a little inside the outline: the widest runs from 7 to 53, the stone from 5
    // to 55. They form one path and are stroked together.
    for (const [x1, y1, x2, y2] of [
      [7, 28, 53, 28],
      [17, 15, 23, 28],
      [23, 28, 30, 53],
      [37, 28, 30, 53],
      [43, 15, 37, 28],
      [30, 14, 23, 28],
      [30, 14, 37, 28],
    ]) {
      pen.moveTo(x1, y1);
      pen.lineTo(x2, y2);
    }
    pen.stroke();
  };

const ore =
  (color: string): Painter =>
  (pen) => {
    cloth(pen, [at(8, 44), at(14, 20), at(30, 10), at(48, 20), at(54, 42), at(34, 54)], color, 0.08);
    // Both facets take their shade from `color`, so one argument recolours the whole lump.
    cloth(pen, [at(22, 24), at(31, 16), at(42, 24), at(34, 34)], tone(color, 1.4), 0.08);
    cloth(pen, [at(16, 42), at(24, 32), at(31, 44)], tone(color, 1.2), 0.08);
  };

const weapon = (id: string): Painter =>
  fitted((pen) => {
    // The figure's pose supplies the values that aren't replaced here. `weapons[id]` is read when
    // the icon is first drawn, not when the table is built.
    const pose = { ...ACTIONS.s.pose(0), rightArm: 0, rightSpread: 0, rightElbow: 0, weapon: 2.45 };
    // The scale adds detail but doesn't change the icon's size, because `fitted` scales the
    // trimmed result. Its draft reaches 500 pixels from the origin, so at 3 a drawing may reach
    // about 166 units before it is cut off.
    pen.scale(3, 3);
    drawWeapon(pen, HUMAN, weapons[id], pose, 2, 3);
  });

/** The clothes, without the head of the person who wears them. */
const dress = (id: string): Painter =>
  fitted((pen) => {
    const { outfit, build = HUMAN } = cloths[id];
    pen.scale(3, 3);
    pen.beginPath();
    // Keeps the part from 68.5% of the height above the origin down to 2.5% above it. For a height
    // of 100 that is y = -68.5 to -2.5. The clip must be set before the person is drawn, and after
    // the scale, as it uses the figure's units.
    pen.rect(-40, -build.height * 0.685, 80, build.height * 0.66);
    pen.clip();
    drawPerson(pen, build, outfit, { ...ACTIONS.s.pose(0), leftSpread: 0.5, rightSpread: 0.5 }, 4, 3);
  });

/** A scroll with a letter on it. */
const scroll =
  (sign: string, ink: string): Painter =>
  (pen) => {
    cloth(pen, [at(12, 10), at(48, 10), at(48, 50), at(12, 50)], '#e6d3a2', 0.08);
    limb(pen, at(9, 11), at(51, 11), 7, ink);
    limb(pen, at(9, 49), at(51, 49), 7, ink);
    // At size 24 the picture of the letter is 38 high. Centred on 30 it spans 11 to 49, just from
    // one roller's middle to the other's.
    const letters = writing(sign, 24, ink, '#fff3d0');
    pen.drawImage(letters, 30 - letters.width / 2, 30 - letters.height / 2);
  };

/** A blue star with a light in its middle. */
const experience: Painter = (pen) => {
  const point = (i: number) => {
    // Ten steps of 36 degrees, starting at the top. Even points are tips, odd ones notches: point
    // 0 is (30, 6), point 1 about (36.5, 22).
    const angle = (i * Math.PI) / 5 - Math.PI / 2;
    const reach = i % 2 ? 11 : 25;
    return at(30 + Math.cos(angle) * reach, 31 + Math.sin(angle) * reach);
  };
  cloth(
    pen,
    Array.from({ length: 10 }, (_, i) => point(i)),
    '#4aa8f0',
    0.05,
  );
  ball(pen, at(30, 31), 9, '#e8fbff');
};

const ring: Painter = (pen) => {
  pen.lineWidth = 9;
  pen.strokeStyle = '#2a1808';
  pen.beginPath();
  pen.ellipse(30, 36, 16, 15, 0, 0, Math.PI * 2);
  pen.stroke();
  const gold = pen.createLinearGradient(14, 20, 46, 52);
  gold.addColorStop(0, '#fff0b0');
  gold.addColorStop(0.5, '#d89c2c');
  gold.addColorStop(1, '#7a4c10');
  pen.lineWidth = 6;
  pen.strokeStyle = gold;
  // Strokes the same ellipse again, as no new path was begun. The gold is 6 wide over a dark 9, so
  // an edge of 1.5 remains on both sides.
  pen.stroke();
  ball(pen, at(30, 18), 8.5, '#d03a4a');
};

/** A steel helmet with golden edges and a red plume. It leaves the face free. */
const helmet: Painter = (pen) => {
  const steel = '#b4bfcc';
  const gold = '#dca63c';
  const dome = Array.from({ length: 9 }, (_, i) => {
    // Half an ellipse in eight steps, from (8, 37) over the top at (30, 10) to (52, 37).
    const angle = Math.PI + (i * Math.PI) / 8;
    return at(30 + Math.cos(angle) * 22, 37 + Math.sin(angle) * 27);
  });
  cloth(
    pen,
    [at(28, 12), at(26, 1), at(44, 1), at(58, 12), at(57, 30), at(49, 18), at(38, 12)],
    '#c22c2c',
    0.1,
  );
  // The guards for the cheeks hang from the dome.
  cloth(pen, [at(9, 32), at(21, 32), at(22, 46), at(19, 59), at(9, 52)], steel, 0.2);
  cloth(pen, [at(39, 32), at(51, 32), at(51, 52), at(41, 59), at(38, 46)], steel, 0.2);
  // Comes after the plume and the guards to hide their ends: the guards begin at y = 32, the dome
  // ends at 37. The golden band then covers its straight lower edge.
  cloth(pen, dome, steel, 0);
  limb(pen, at(30, 14), at(30, 34), 4, gold);
  limb(pen, at(10, 36), at(50, 36), 5, gold);
  ball(pen, at(30, 11), 3.6, gold);
};

const boots: Painter = (pen) => {
  // The second boot overlaps the toe of the first, which reaches x = 35.
  for (const x of [12, 31]) {
    cloth(
      pen,
      [at(x, 8), at(x + 13, 8), at(x + 14, 36), at(x + 23, 46), at(x + 21, 53), at(x - 1, 53)],
      '#6a4428',
      0.3,
    );
    limb(pen, at(x + 1, 11), at(x + 12, 11), 5, '#c8a060');
  }
};

const coins: Painter = (pen) => {
  for (const [x, y] of [
    [20, 40],
    [40, 40],
    [30, 24],
  ]) {
    // Each coin is finished before the next begins, so the upper one lies over the two below it.
    ball(pen, at(x, y), 12.5, '#e8ac2e');
    pen.strokeStyle = '#a86c14';
    pen.lineWidth = 1.4;
    pen.beginPath();
    pen.arc(x, y, 9, 0, Math.PI * 2);
    pen.stroke();
    pen.fillStyle = '#6a400a';
    pen.fillRect(x - 3, y - 3, 6, 6);
  }
};

const ingot: Painter = (pen) => {
  cloth(pen, [at(4, 22), at(16, 47), at(44, 47), at(56, 22), at(42, 31), at(18, 31)], '#f0b632', 0.3);
  ball(pen, at(30, 28), 13, '#ffd45c', 0.75);
};

/** Items by display id. 0 is the picture for items without one. */
export const itemIcons: Record<string, Painter> = {
  0: (pen) => {
    pen.font = lettering(34);
    pen.fillStyle = '#d9c7a0';
    // No alignment is set, so 20 is the left end of the letter and 42 its baseline. This relies on
    // a pen with the default alignment.
    pen.fillText('?', 20, 42);
  },
  ...gearIcons,
  1: coins,
  // Money, as prices show it.
  19000: ingot,
  19099: coins,
  2: ingot,
  3: gem('#5cc8f5', '#eaffff'),
  64: mountIcon(2101),
  65: mountIcon(2102),
  ...Object.fromEntries(ridingGear.map((paint, i) => [66 + i, paint])),
  ...companionThings,
  14: scroll('回', '#a83a24'),
  15: scroll('随', '#2a5aa8'),
  19: scroll('武', '#6a3a9c'),
  20: scroll('诏', '#8a6410'),
  10: scroll('神', '#1f7a6a'),
  21: gem('#e84a5c', '#ffe0e0'),
  22: gem('#58c870', '#e8ffe8'),
  23: (pen) => {
    for (const [x, turn] of [
      [18, -0.6],
      [30, 0],
      [42, 0.6],
    ]) {
      // Without saving and restoring, the shifts and turns of the leaves would add up. The blossom
      // comes after `restore`, so its place counts from the icon's corner.
      pen.save();
      pen.translate(30, 54);
      pen.rotate(turn);
      cloth(pen, [at(-7, -4), at(-9, -28), at(0, -46), at(9, -28), at(7, -4)], '#5fa044', 0.5);
      pen.restore();
      ball(pen, at(x, 14), 5.5, '#f29ac8');
    }
  },
  24: ore('#7c8494'),
  25: ore('#6aa8d8'),
  80: luckStone('#3fa86a', '#b8ffd0'),
  81: luckStone('#d88a24', '#fff0b8'),
  28: gem('#a86cf0', '#f0e0ff'),
  29: gem('#f0a83c', '#fff0d0'),
  30: experience,
  31: helmet,
  32: boots,
  33: ring,
  ...Object.fromEntries(Object.keys(weapons).map((id) => [id, weapon(id)])),
  ...Object.fromEntries(Object.keys(cloths).map((id) => [id, dress(id)])),
};
