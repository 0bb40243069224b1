import type { SheetPlan } from '../sheets';
import { type BeastLook, drawBeast } from './beast';
import type { Pen } from './brush';
import { flameCrown, halo } from './hats';
import { mounts } from './mounts';
import { drawPerson, HUMAN, type Outfit, ROOM, WOMAN } from './person';
import { ACTIONS, type ActionLetter, type Build, type Pose } from './rig';
import { drawShield, type ShieldLook } from './shield';
import { drawWeapon, type WeaponLook } from './weapon';

const DIRECTIONS = [0, 1, 2, 3, 4];
const LETTERS: readonly ActionLetter[] = ['s', 'w', 'r', 'a', 'c', 'h', 'd'];
/** What those play who only carry or follow somebody. */
const GENTLE: readonly ActionLetter[] = ['s', 'w', 'r'];
/** How much larger figures for windows are. */
const LARGE = 2.6;

const SKIN = '#e2a87c';
const FAIR = '#f2cba6';

const warrior: Outfit = {
  skin: SKIN,
  hair: '#241812',
  top: '#7d2f22',
  trim: '#d8a545',
  legs: '#3a3230',
  boots: '#4a3a30',
  plate: '#8b95a4',
  helmet: '#8d97a8',
  cape: '#7a1c1c',
};
const mage: Outfit = {
  skin: SKIN,
  hair: '#2a1a14',
  top: '#2f5a9a',
  trim: '#dfe6f6',
  legs: '#1c2440',
  boots: '#2a2a3a',
  gown: '#28508c',
};
const taoist: Outfit = {
  skin: SKIN,
  hair: '#1c1614',
  cap: '#2c2a30',
  top: '#ded4b8',
  trim: '#4a7a54',
  legs: '#8a8468',
  boots: '#2a2a2a',
  gown: '#cfc4a4',
};
const plain: Outfit = {
  skin: SKIN,
  hair: '#2a1c16',
  top: '#8a6a48',
  trim: '#c8a468',
  legs: '#54483c',
  boots: '#4a3426',
  bareArms: true,
};

interface Person {
  outfit: Outfit;
  build?: Build;
  weapon?: WeaponLook;
}

const woman = (outfit: Outfit, changes: Partial<Outfit>): Person => ({
  outfit: { ...outfit, skin: FAIR, longHair: true, helmet: undefined, cap: undefined, ...changes },
  build: WOMAN,
});

/** Clothes by look id; players without any wear 00000. Those of women are ten higher. */
export const cloths: Record<string, Person> = {
  '00000': { outfit: plain },
  1001: { outfit: warrior },
  1002: { outfit: mage },
  1003: { outfit: taoist },
  1004: {
    outfit: {
      ...warrior,
      top: '#2a2430',
      plate: '#c89a3c',
      helmet: '#c89a3c',
      trim: '#f0d890',
      cape: '#3a2a6a',
    },
  },
  1005: {
    outfit: {
      ...plain,
      hair: '#5a3a20',
      top: '#4c6e3c',
      trim: '#d0b070',
      legs: '#4a4030',
      cape: '#35562f',
      bareArms: false,
    },
  },
  1006: {
    outfit: {
      ...plain,
      hair: '#15151c',
      top: '#26262f',
      trim: '#b23a48',
      legs: '#1e1e27',
      boots: '#17171d',
      cape: '#4a1620',
      bareArms: false,
    },
  },
  1010: woman(plain, { top: '#a05a4a', hair: '#3a2218' }),
  1011: woman(warrior, { hair: '#3a2018', cape: '#8a2436' }),
  1012: woman(mage, { top: '#7a4a9a', gown: '#6a3f8c', trim: '#f2dcf0' }),
  1013: woman(taoist, { hair: '#241a18', trim: '#b0505a' }),
  // Two companions, and the cloak under which nobody is known.
  3001: woman(mage, { hair: '#c8482c', top: '#d8a83a', gown: '#c23a30', trim: '#fff0b8' }),
  3002: {
    outfit: {
      ...warrior,
      top: '#1f2c3c',
      plate: '#44566e',
      helmet: '#44566e',
      trim: '#7fd0e8',
      cape: '#16303c',
      legs: '#20242c',
    },
  },
  302043: {
    outfit: {
      ...mage,
      top: '#34343f',
      gown: '#2a2a34',
      trim: '#6e6e84',
      helmet: '#30303c',
      cape: '#1f1f28',
      skin: '#4a4650',
    },
  },
};

export const shields: Record<string, ShieldLook> = {
  320001: { face: '#8a5c34', rim: '#9aa0aa', boss: '#d8b050', isTall: false },
  320002: { face: '#3c5c8c', rim: '#d8b050', boss: '#f0e0a0', isTall: true },
};

/** Lights that hover over the head. */
const hats: Record<string, (pen: Pen, height: number) => void> = {
  4001: halo,
  4002: flameCrown,
};

export const weapons: Record<string, WeaponLook> = {
  310011: { kind: 'sword', blade: '#ccd4e0', grip: '#5a3a24' },
  310012: { kind: 'staff', blade: '#4ac0ff', grip: '#6a4426' },
  310013: { kind: 'sword', blade: '#a8e4bc', grip: '#2f4f3a' },
  310014: { kind: 'axe', blade: '#a0a6b0', grip: '#6a4426' },
  312043: { kind: 'sword', blade: '#5c5c70', grip: '#20202a' },
  310015: { kind: 'blade', blade: '#ffb070', grip: '#4a1c1c', glow: '#ff7a30' },
};

interface MonsterFigure extends Partial<Person> {
  beast?: BeastLook;
  zoom?: number;
  letters?: readonly ActionLetter[];
}

export const monsters: Record<string, MonsterFigure> = {
  2001: {
    beast: {
      length: 62,
      height: 56,
      bulk: 23,
      fur: '#a5744a',
      belly: '#ead8b8',
      antlers: '#d8c8a0',
      marks: '#e8d2ac',
      tail: 'short',
      snout: 8,
    },
  },
  2002: {
    beast: { length: 66, height: 44, bulk: 25, fur: '#757b88', belly: '#ccd0d6', tail: 'long', snout: 9 },
  },
  2003: {
    outfit: {
      skin: '#e4dcc0',
      hair: '#000000',
      top: '#6a4a3a',
      trim: '#6a5a40',
      legs: '#d8d0b4',
      boots: '#c8bfa0',
      bones: true,
    },
    weapon: weapons[310014],
  },
  2004: {
    outfit: {
      skin: '#7d9a56',
      hair: '#2c3a1c',
      top: '#6a4a30',
      trim: '#b08a50',
      legs: '#5a4430',
      boots: '#4a3424',
      bareArms: true,
      horns: '#e0d8b8',
      beard: '#2c3a1c',
    },
    build: { height: 148, shoulders: 44, hips: 20 },
    weapon: { kind: 'axe', blade: '#8a8e96', grip: '#5a4030' },
  },
  2005: {
    beast: {
      length: 96,
      height: 52,
      bulk: 15,
      fur: '#3f7a3a',
      belly: '#e8d890',
      marks: '#1f4020',
      tail: 'long',
      snout: 6,
      isSnake: true,
    },
  },
  2006: {
    beast: {
      length: 64,
      height: 38,
      bulk: 33,
      fur: '#5a4030',
      belly: '#7a5a44',
      tail: 'short',
      snout: 10,
      tusks: '#f4ecd8',
    },
  },
};

Object.assign(monsters, {
  // Bosses.
  2007: {
    outfit: {
      ...warrior,
      skin: '#a83a2c',
      hair: '#1c0c0a',
      top: '#3a1418',
      plate: '#3c343c',
      helmet: undefined,
      trim: '#ff9a3c',
      cape: '#5c1014',
      horns: '#e8d8b0',
      beard: '#1c0c0a',
    },
    build: { height: 140, shoulders: 40, hips: 18 },
    weapon: { kind: 'blade', blade: '#ff9050', grip: '#2a1010', glow: '#ff5a20' },
    zoom: 1.4,
  },
  2008: {
    beast: {
      length: 98,
      height: 68,
      bulk: 38,
      fur: '#3e434e',
      belly: '#a4acb8',
      marks: '#8a2a2a',
      tail: 'long',
      snout: 13,
    },
  },
  // Pets.
  2201: {
    beast: { length: 42, height: 30, bulk: 16, fur: '#dc742e', belly: '#fff2e0', tail: 'long', snout: 6 },
    letters: GENTLE,
  },
  2202: {
    beast: {
      length: 60,
      height: 42,
      bulk: 23,
      fur: '#dadfe8',
      belly: '#ffffff',
      marks: '#5a6274',
      tail: 'long',
      snout: 7,
    },
  },
} satisfies Record<string, MonsterFigure>);

const npcs: Record<string, Person> = {
  1779: {
    outfit: { ...mage, hair: '#d8d8d8', top: '#5a3a6a', gown: '#4a2f5a', trim: '#e0c070', beard: '#ece8e0' },
  },
  1780: {
    outfit: { ...plain, beard: '#2a1c14' },
    weapon: { kind: 'axe', blade: '#a0a4ac', grip: '#6a4426' },
  },
  1781: woman(mage, { top: '#c06a7a', gown: '#b05a6c', trim: '#f8e0b0' }),
  1782: {
    outfit: { ...warrior, top: '#3a4a6a', cape: '#2a3a6a' },
    weapon: { kind: 'spear', blade: '#d8dee8', grip: '#6a4426' },
  },
};

const isBehind = (direction: number) => direction < 2;

/** A person with what it holds, as one picture. */
export function armed(
  pen: Pen,
  { outfit, build = HUMAN, weapon }: Person,
  letter: ActionLetter,
  t: number,
  direction: number,
  zoom = 1,
) {
  const pose = ACTIONS[letter].pose(t);
  if (weapon && isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction, zoom);
  drawPerson(pen, build, outfit, pose, direction, zoom);
  if (weapon && !isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction, zoom);
}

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
  for (const [id, { beast, outfit, build, weapon, zoom = 1, letters }] of Object.entries(monsters))
    plans.push(
      ...actions(
        (d, a) => `monster/${id}/${id}_${d}${a}`,
        (pen, letter, t, d) => {
          pen.scale(zoom, zoom);
          if (beast) drawBeast(pen, beast, letter, t, d, zoom);
          else if (outfit) armed(pen, { outfit, build, weapon }, letter, t, d, zoom);
        },
        { letters, zoom },
      ),
    );
  for (const id of [2201, 2202]) {
    const { beast } = monsters[id];
    if (beast) plans.push(large(`showa/${id}/${id}`, (pen, t) => drawBeast(pen, beast, 's', t, 3, LARGE)));
  }
  for (const [id, paint] of Object.entries(mounts))
    plans.push(
      ...actions((d, a) => `monster/${id}/${id}_${d}${a}`, paint, { letters: GENTLE }),
      ...actions(
        (d, a) => `effect/${id}/${id}_${d}${a}`,
        (pen) => shadow(pen, 40, 20),
        { letters: GENTLE, isStill: true },
      ),
    );
  for (const [id, npc] of Object.entries(npcs))
    plans.push({ ...large(`npc/${id}/${id}`, (pen, t) => armed(pen, npc, 's', t, 4), 1) });
  // Large figures for windows: one for each job.
  for (const [job, cloth] of [1001, 1002, 1003].entries()) {
    const id = 10_001 + job;
    const person = { ...cloths[cloth], weapon: weapons[310_011 + job] };
    plans.push(large(`uieff/${id}/${id}`, (pen, t) => armed(pen, person, 's', t, 4, 3.6), 3.6));
  }
  return plans;
}

/** Every sheet of players, monsters and townspeople. */
export const figureSheets = (): SheetPlan[] => [...gear(), ...creatures()];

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
