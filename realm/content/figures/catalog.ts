import type { Pen } from '../../../drawing/art';
import { armed, cloths, hats, monsters, npcs, shields, weapons } from '../../../drawing/figures/looks';
import { drawMonster } from '../../../drawing/figures/monster';
import { mounts } from '../../../drawing/figures/mounts';
import { drawPerson, HUMAN, ROOM } from '../../../drawing/figures/person';
import { ACTIONS, type ActionLetter, type Pose } from '../../../drawing/figures/rig';
import { drawShield } from '../../../drawing/figures/shield';
import { drawWeapon } from '../../../drawing/figures/weapon';
import type { SheetPlan } from '../sheets';
import { CART_LETTERS, carts } from './carts';

const DIRECTIONS = [0, 1, 2, 3, 4];
const LETTERS: readonly ActionLetter[] = ['s', 'w', 'r', 'a', 'c', 'h', 'd'];
/** What those play who only carry somebody. */
const GENTLE: readonly ActionLetter[] = ['s', 'w', 'r'];
/** How much larger figures for windows are. */
const LARGE = 2.6;

interface ActionOptions {
  letters?: readonly ActionLetter[];
  zoom?: number;
  isStill?: boolean;
}

/** One sheet for each drawn direction and action. */
function actions(
  path: (direction: number, letter: string) => string,
  paint: (pen: Pen, letter: ActionLetter, t: number, direction: number) => void,
  { letters = LETTERS, zoom = 1, isStill }: ActionOptions = {},
): SheetPlan[] {
  return DIRECTIONS.flatMap((direction) =>
    letters.map((letter) => {
      const { frames, interval } = ACTIONS[letter];
      // What ends lies or stands still at its last frame; what repeats must not show its first frame twice.
      const last = 'dach'.includes(letter) ? frames - 1 : frames;
      return {
        path: path(direction, letter),
        frames,
        interval,
        isStill,
        room: ROOM.map((side) => Math.ceil(side * zoom)) as SheetPlan['room'],
        paint: (pen: Pen, frame: number) => paint(pen, letter, frame / last, direction),
      };
    }),
  );
}

function shadow(pen: Pen, width: number, y = 0): void {
  const soft = pen.createRadialGradient(0, 0, 2, 0, 0, width);
  soft.addColorStop(0, 'rgba(0,0,0,0.5)');
  soft.addColorStop(1, 'rgba(0,0,0,0)');
  pen.translate(0, y);
  pen.scale(1, 0.42);
  pen.fillStyle = soft;
  pen.beginPath();
  pen.arc(0, 0, width, 0, Math.PI * 2);
  pen.fill();
}

/** Sheets of what players wear and hold, on the map and, larger, in windows. */
function gear(): SheetPlan[] {
  const plans: SheetPlan[] = [];
  for (const [id, cloth] of Object.entries(cloths))
    plans.push(
      ...actions(
        (d, a) => `body/${id}/${id}_0_${d}${a}`,
        (pen, letter, t, d) => armed(pen, cloth, letter, t, d),
      ),
      large(`showc/${id}/${id}`, (pen, t) => armed(pen, cloth, 's', t, 4, LARGE)),
    );
  const held: [
    folder: string,
    show: string,
    id: string,
    paint: (pen: Pen, pose: Pose, d: number, zoom?: number) => void,
  ][] = [
    ...Object.entries(weapons).map(([id, look]): (typeof held)[number] => [
      'weapon',
      'showw',
      id,
      (pen, pose, d, zoom) => drawWeapon(pen, HUMAN, look, pose, d, zoom),
    ]),
    ...Object.entries(shields).map(([id, look]): (typeof held)[number] => [
      'shield',
      'shows',
      id,
      (pen, pose, d, zoom) => drawShield(pen, HUMAN, look, pose, d, zoom),
    ]),
  ];
  for (const [folder, show, id, paint] of held)
    plans.push(
      ...actions(
        (d, a) => `${folder}/${id}/${id}_0_${d}${a}`,
        (pen, letter, t, d) => paint(pen, ACTIONS[letter].pose(t), d),
      ),
      large(`${show}/${id}/${id}`, (pen, t) => paint(pen, ACTIONS.s.pose(t), 4, LARGE)),
    );
  for (const [id, paint] of Object.entries(hats)) {
    for (const d of DIRECTIONS)
      plans.push({
        path: `hat/${id}/${id}_0_${d}`,
        frames: 8,
        interval: 120,
        room: ROOM,
        isStill: true,
        paint: (pen) => paint(pen, HUMAN.height),
      });
    plans.push(large(`showh/${id}/${id}`, (pen) => paint(pen, HUMAN.height)));
  }
  plans.push(
    ...actions(
      (d, a) => `body/shadow/shadow_0_${d}${a}`,
      (pen) => shadow(pen, 26),
      { isStill: true },
    ),
    // The giant shape that stands behind those who have changed.
    ...actions((d, a) => `body/80000/80000_0_${d}${a}`, spectre),
  );
  return plans;
}

/** Something that is only light: the figure of a guardian, twice as tall as who bears it. */
function spectre(pen: Pen, letter: ActionLetter, t: number, direction: number): void {
  const { outfit, build = HUMAN } = monsters[2007];
  if (!outfit) return;
  pen.globalAlpha = 0.5;
  pen.shadowColor = '#ffb040';
  pen.shadowBlur = 16;
  pen.scale(1.16, 1.16);
  const golden = {
    ...outfit,
    skin: '#ffd27a',
    top: '#e8a040',
    plate: '#ffc860',
    cape: '#e07a28',
    legs: '#d08830',
  };
  drawPerson(pen, build, golden, ACTIONS[letter].pose(t), direction);
}

/** Sheets of those whom nobody plays, and of what players ride. */
function creatures(): SheetPlan[] {
  const plans: SheetPlan[] = [];
  for (const [id, { zoom = 1 }] of Object.entries(monsters))
    plans.push(
      ...actions(
        (d, a) => `monster/${id}/${id}_${d}${a}`,
        (pen, letter, t, d) => {
          pen.scale(zoom, zoom);
          drawMonster(pen, id, zoom, letter, t, d);
        },
        { zoom },
      ),
    );
  for (const id of [2201, 2202])
    plans.push(large(`showa/${id}/${id}`, (pen, t) => drawMonster(pen, id, LARGE, 's', t)));
  for (const [id, paint] of Object.entries(mounts))
    plans.push(
      large(`showc/${id}/${id}`, (pen, t) => paint(pen, 's', t, 3, LARGE)),
      ...actions((d, a) => `monster/${id}/${id}_${d}${a}`, paint, { letters: GENTLE }),
      ...actions(
        (d, a) => `effect/${id}/${id}_${d}${a}`,
        (pen) => shadow(pen, 40, 20),
        { letters: GENTLE, isStill: true },
      ),
    );
  for (const [id, paint] of Object.entries(carts))
    plans.push(...actions((d, a) => `monster/${id}/${id}_${d}${a}`, paint, { letters: CART_LETTERS }));
  for (const [id, npc] of Object.entries(npcs))
    plans.push({ ...large(`npc/${id}/${id}`, (pen, t) => armed(pen, npc, 's', t, 4), 1) });
  // Large figures for the choice of a role: a man and a woman of each job.
  for (const job of [0, 1, 2]) {
    const id = 10_001 + job;
    const weapon = weapons[310_011 + job];
    const pair = [1001, 1011].map((cloth) => ({ ...cloths[cloth + job], weapon }));
    const paint = (pen: Pen, t: number) => {
      for (const [i, person] of pair.entries()) {
        pen.save();
        pen.translate(i ? APART : -APART, 0);
        armed(pen, person, 's', t, 4, 3);
        pen.restore();
      }
    };
    plans.push(large(`uieff/${id}/${id}`, paint, 3));
  }
  return plans;
}

/** Every sheet of players, monsters and townspeople. */
export const figureSheets = (): SheetPlan[] => [...gear(), ...creatures()];

/** How far two who stand side by side are from their middle. */
const APART = 36;

/** Somebody who just stands there and faces the viewer. */
function large(path: string, paint: (pen: Pen, t: number) => void, zoom = LARGE): SheetPlan {
  const { frames, interval } = ACTIONS.s;
  return {
    path,
    frames,
    interval,
    room: ROOM.map((side) => Math.ceil(side * zoom)) as SheetPlan['room'],
    paint(pen, frame) {
      pen.scale(zoom, zoom);
      paint(pen, frame / frames);
    },
  };
}
