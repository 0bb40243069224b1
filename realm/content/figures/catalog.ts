import type { SheetPlan } from '../sheets';
import { type BeastLook, drawBeast } from './beast';
import type { Pen } from './brush';
import { drawPerson, drawWeapon, HUMAN, type Outfit, type WeaponLook } from './person';
import { ACTIONS, type ActionLetter, type Build } from './rig';

const DIRECTIONS = [0, 1, 2, 3, 4];
const LETTERS = Object.keys(ACTIONS) as ActionLetter[];

/** Clothes by look id; players without any wear 00000. */
export const cloths: Record<string, Outfit> = {
  '00000': {
    skin: '#e8b88c',
    hair: '#2a1c16',
    top: '#8a6a48',
    trim: '#d0b080',
    legs: '#4a4038',
    boots: '#4a3426',
  },
  1001: {
    skin: '#e8b88c',
    hair: '#2a1c16',
    top: '#7d2f22',
    trim: '#d8a545',
    legs: '#3a3230',
    boots: '#4a3426',
    pads: '#9aa0a8',
    helmet: '#8d949e',
    cape: '#6d1c1c',
  },
  1002: {
    skin: '#f0c8a0',
    hair: '#3a2418',
    longHair: true,
    top: '#2f4f8a',
    trim: '#c9d6f0',
    legs: '#222233',
    boots: '#2a2a3a',
    gown: '#27427a',
  },
  1003: {
    skin: '#e8b88c',
    hair: '#1c1614',
    top: '#d8d0b8',
    trim: '#3f7a46',
    legs: '#222233',
    boots: '#2a2a2a',
    gown: '#c9c0a2',
  },
  1004: {
    skin: '#f0c8a0',
    hair: '#5a2a1a',
    longHair: true,
    top: '#8a2f5a',
    trim: '#f0d090',
    legs: '#332233',
    boots: '#3a2a2a',
    gown: '#7a2850',
  },
};

export const weapons: Record<string, WeaponLook> = {
  310011: { kind: 'sword', blade: '#d8dee8', grip: '#8a5a24' },
  310012: { kind: 'staff', blade: '#6ad0ff', grip: '#6a4426', glow: '#6ad0ff' },
  310013: { kind: 'sword', blade: '#b8f0c8', grip: '#3a5a3a', glow: '#8af0b0' },
  310014: { kind: 'axe', blade: '#b0b4bc', grip: '#6a4426' },
};

interface MonsterFigure {
  beast?: BeastLook;
  outfit?: Outfit;
  build?: Build;
  weapon?: WeaponLook;
}

export const monsters: Record<string, MonsterFigure> = {
  2001: {
    beast: {
      length: 56,
      height: 46,
      bulk: 19,
      fur: '#b07a45',
      belly: '#f0dcb8',
      antlers: '#e0cfa4',
      tail: 'short',
      snout: 12,
    },
  },
  2002: {
    beast: { length: 58, height: 38, bulk: 20, fur: '#6d727c', belly: '#c8ccd4', tail: 'long', snout: 15 },
  },
  2003: {
    outfit: {
      skin: '#e8e0c8',
      hair: '#e8e0c8',
      top: '#b8ae92',
      trim: '#6a5a40',
      legs: '#d8d0b4',
      boots: '#c8bfa0',
      bones: true,
    },
    weapon: weapons[310014],
  },
  2004: {
    outfit: {
      skin: '#7fa05a',
      hair: '#2c3a1c',
      top: '#6a4a30',
      trim: '#c0a060',
      legs: '#6a4a30',
      boots: '#7fa05a',
      pads: '#7a7468',
      beard: '#2c3a1c',
    },
    build: { height: 138, shoulders: 42, hips: 20 },
    weapon: { kind: 'axe', blade: '#9a9a9a', grip: '#5a4030' },
  },
};

const npcs: Record<string, { outfit: Outfit; weapon?: WeaponLook }> = {
  1779: {
    outfit: {
      skin: '#e0b090',
      hair: '#d8d8d8',
      top: '#5a3a6a',
      trim: '#e0c070',
      legs: '#333333',
      boots: '#333333',
      gown: '#4a2f5a',
      beard: '#e8e8e8',
    },
  },
  1780: {
    outfit: {
      skin: '#d8a078',
      hair: '#1c1410',
      top: '#7a5a34',
      trim: '#c09050',
      legs: '#4a3a2a',
      boots: '#3a2a1c',
    },
    weapon: { kind: 'axe', blade: '#a0a4ac', grip: '#6a4426' },
  },
  1781: {
    outfit: {
      skin: '#f0c8a0',
      hair: '#3a1c10',
      longHair: true,
      top: '#c06a7a',
      trim: '#f8e0b0',
      legs: '#553344',
      boots: '#553344',
      gown: '#b05a6c',
    },
  },
  1782: {
    outfit: {
      skin: '#d8a078',
      hair: '#1c1410',
      top: '#3a4a6a',
      trim: '#d0a040',
      legs: '#2a3040',
      boots: '#2a2420',
      pads: '#8a929c',
      helmet: '#8a929c',
      cape: '#2a3a6a',
    },
    weapon: { kind: 'spear', blade: '#d8dee8', grip: '#6a4426' },
  },
};

const ROOM: SheetPlan['room'] = [110, 170, 110, 70];

const isBehind = (direction: number) => direction < 2;

function person(
  pen: Pen,
  outfit: Outfit,
  letter: ActionLetter,
  t: number,
  direction: number,
  build = HUMAN,
  weapon?: WeaponLook,
) {
  const pose = ACTIONS[letter].pose(t);
  if (weapon && isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction);
  drawPerson(pen, build, outfit, pose, direction);
  if (weapon && !isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction);
}

/** One sheet for each drawn direction and action. */
function actions(
  path: (direction: number, letter: string) => string,
  paint: (pen: Pen, letter: ActionLetter, t: number, direction: number) => void,
): SheetPlan[] {
  return DIRECTIONS.flatMap((direction) =>
    LETTERS.map((letter) => {
      const { frames, interval } = ACTIONS[letter];
      // What ends lies or stands still at its last frame; what repeats must not show its first frame twice.
      const last = letter === 'd' || letter === 'a' || letter === 'c' || letter === 'h' ? frames - 1 : frames;
      return {
        path: path(direction, letter),
        frames,
        interval,
        room: ROOM,
        paint: (pen: Pen, frame: number) => paint(pen, letter, frame / last, direction),
      };
    }),
  );
}

function shadow(pen: Pen, width: number): void {
  const soft = pen.createRadialGradient(0, 0, 2, 0, 0, width);
  soft.addColorStop(0, 'rgba(0,0,0,0.5)');
  soft.addColorStop(1, 'rgba(0,0,0,0)');
  pen.scale(1, 0.42);
  pen.fillStyle = soft;
  pen.beginPath();
  pen.arc(0, 0, width, 0, Math.PI * 2);
  pen.fill();
}

/** Every sheet of players, monsters and townspeople. */
export function figureSheets(): SheetPlan[] {
  const plans: SheetPlan[] = [];
  for (const [id, outfit] of Object.entries(cloths)) {
    plans.push(
      ...actions(
        (d, a) => `body/${id}/${id}_0_${d}${a}`,
        (pen, letter, t, d) => person(pen, outfit, letter, t, d),
      ),
    );
  }
  for (const [id, weapon] of Object.entries(weapons)) {
    plans.push(
      ...actions(
        (d, a) => `weapon/${id}/${id}_0_${d}${a}`,
        (pen, letter, t, d) => drawWeapon(pen, HUMAN, weapon, ACTIONS[letter].pose(t), d),
      ),
    );
  }
  plans.push(
    ...actions(
      (d, a) => `body/shadow/shadow_0_${d}${a}`,
      (pen) => shadow(pen, 26),
    ),
  );
  for (const [id, { beast, outfit, build, weapon }] of Object.entries(monsters)) {
    plans.push(
      ...actions(
        (d, a) => `monster/${id}/${id}_${d}${a}`,
        (pen, letter, t, d) => {
          if (beast) drawBeast(pen, beast, letter, t, d);
          else if (outfit) person(pen, outfit, letter, t, d, build, weapon);
        },
      ),
    );
  }
  for (const [id, { outfit, weapon }] of Object.entries(npcs)) {
    const { frames, interval } = ACTIONS.s;
    const paint = (pen: Pen, frame: number) => person(pen, outfit, 's', frame / frames, 4, HUMAN, weapon);
    plans.push({ path: `npc/${id}/${id}`, frames, interval, room: ROOM, paint });
  }
  for (const [job, cloth] of [1001, 1002, 1003].entries()) {
    const { frames, interval } = ACTIONS.s;
    plans.push({
      path: `uieff/${10_001 + job}/${10_001 + job}`,
      frames,
      interval,
      room: [330, 420, 330, 60],
      paint(pen, frame) {
        pen.scale(3.6, 3.6);
        person(pen, cloths[cloth], 's', frame / frames, 4, HUMAN, weapons[310_011 + job]);
      },
    });
  }
  return plans;
}
