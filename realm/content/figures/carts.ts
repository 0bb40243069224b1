import type { Pen } from '../../../drawing/art';
import { type BeastLook, drawBeast } from '../../../drawing/figures/beast';
import { hex, shade } from '../../../drawing/figures/colors';
import { ROOM } from '../../../drawing/figures/person';
import { type ActionLetter, view } from '../../../drawing/figures/rig';
import { Solid, type Surface } from '../../../drawing/figures/solid';
import type { Vector } from '../../../drawing/figures/vectors';

const { cos, sin, PI } = Math;

interface CartLook {
  /** What it is made of, and what covers the load. */
  wood: string;
  cloth: string;
  band: string;
}

const OX: BeastLook = {
  ...{ length: 46, height: 38, bulk: 25, fur: '#7a563a', belly: '#b49474', tail: 'short', snout: 8 },
  ...{ horns: '#efe6cc', head: 0.42, ears: 0.3 },
};
/** How far the ox goes ahead. */
const AHEAD = 48;
const MOVES: Partial<Record<ActionLetter, number>> = { w: 1, r: 1 };

/** A wheel with spokes that turn. */
function wheel(solid: Solid, x: number, y: number, roll: number, { wood }: CartLook): void {
  const radius = 12;
  const at = (angle: number, far = radius): Vector => [x, y + cos(angle) * far, radius + sin(angle) * far];
  const rim: Surface = { color: shade(hex(wood), 0.6) };
  for (let i = 0; i < 14; i++) {
    const angle = (i / 14) * 2 * PI;
    solid.limb(at(angle), at(angle + (2 * PI) / 14), [1.8], rim);
  }
  for (let i = 0; i < 6; i++)
    solid.limb([x, y, radius], at(roll + (i / 6) * 2 * PI), [1.1], { color: shade(hex(wood), 1.25) });
  solid.limb([x - 2, y, radius], [x + 2, y, radius], [3], { color: hex('#d8a545'), gloss: 0.8 });
}

function wagon(pen: Pen, look: CartLook, roll: number, bounce: number, direction: number): void {
  const solid = new Solid(direction, ROOM);
  const wood = hex(look.wood);
  const planks: Surface = {
    color: wood,
    paint: (around, along) => shade(wood, 0.82 + (Math.floor(around / 18 + along * 3) % 3) * 0.14),
  };
  const row = (y: number, z: number, wide: number, tall: number) => ({
    at: [0, y, z + bounce] as Vector,
    side: [wide, 0, 0] as Vector,
    front: [0, 0, tall] as Vector,
  });
  solid.loft([row(-27, 19, 2, 2), row(-26, 19, 17, 7), row(24, 19, 17, 7), row(25, 19, 2, 2)], planks, 12);
  // The cover, tied down with bands.
  const [cloth, band] = [hex(look.cloth), hex(look.band)];
  solid.loft(
    [
      row(-25, 27, 3, 3),
      row(-24, 27, 15, 17),
      row(-10, 27, 16, 20),
      row(8, 27, 16, 20),
      row(22, 27, 15, 17),
      row(23, 27, 3, 3),
    ],
    {
      color: cloth,
      folds: [0.1, 9],
      paint: (_around, along) => (Math.abs(((along * 4) % 1) - 0.5) < 0.09 ? band : cloth),
    },
    18,
  );
  for (const side of [-1, 1]) {
    solid.limb([side * 12, 24, 17 + bounce], [side * 9, AHEAD + 4, 21], [1.6], { color: shade(wood, 0.8) });
    for (const y of [-15, 14]) wheel(solid, side * 19, y, roll, look);
  }
  // A flag tells whose it is.
  solid.limb([0, -20, 40 + bounce], [0, -20, 76 + bounce], [1.1], { color: shade(wood, 0.7) });
  for (let i = 0; i < 5; i++)
    solid.limb(
      [0, -21 - i * 4, 70 + bounce + sin(roll + i) * 1.4],
      [0, -25 - i * 4, 70 + bounce + sin(roll + i + 1) * 1.4],
      [6 - i * 0.9],
      { color: band },
    );
  solid.draw(pen);
}

/** A wagon behind an ox. */
const cart =
  (look: CartLook) =>
  (pen: Pen, letter: ActionLetter, t: number, direction: number): void => {
    const goes = MOVES[letter] ?? 0;
    const lead = view(direction)([0, AHEAD, 0]);
    const ox = () => {
      pen.save();
      pen.translate(lead.x, lead.y);
      drawBeast(pen, OX, letter, t, direction);
      pen.restore();
    };
    const isAhead = lead.y > 0;
    if (!isAhead) ox();
    pen.save();
    if (letter === 'd') pen.rotate(-0.3 * Math.min(t * 2, 1));
    wagon(pen, look, (goes * t * 2 * PI) / 6, goes * sin(t * 4 * PI) * 0.8, direction);
    pen.restore();
    if (isAhead) ox();
  };

/** What players escort, by its look. */
export const carts: Record<string, ReturnType<typeof cart>> = {
  5460: cart({ wood: '#8a6238', cloth: '#d8cba6', band: '#6f8a4a' }),
  5461: cart({ wood: '#6a4a34', cloth: '#5f86b4', band: '#dfe8f4' }),
  5463: cart({ wood: '#5a2c20', cloth: '#b8362c', band: '#f0c45a' }),
};

export const CART_LETTERS: readonly ActionLetter[] = ['s', 'w', 'r', 'h', 'd'];
