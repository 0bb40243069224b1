import type { SheetPlan } from '../sheets';
import { type BeastLook, drawBeast } from './beast';
import type { Pen } from './brush';
import { drawPerson, HUMAN, type Outfit, ROOM, WOMAN } from './person';
import { ACTIONS, type ActionLetter, type Build } from './rig';
import { drawWeapon, type WeaponLook } from './weapon';

const DIRECTIONS = [0, 1, 2, 3, 4];
const LETTERS = Object.keys(ACTIONS) as ActionLetter[];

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
  1010: woman(plain, { top: '#a05a4a', hair: '#3a2218' }),
  1011: woman(warrior, { hair: '#3a2018', cape: '#8a2436' }),
  1012: woman(mage, { top: '#7a4a9a', gown: '#6a3f8c', trim: '#f2dcf0' }),
  1013: woman(taoist, { hair: '#241a18', trim: '#b0505a' }),
};

export const weapons: Record<string, WeaponLook> = {
  310011: { kind: 'sword', blade: '#ccd4e0', grip: '#5a3a24' },
  310012: { kind: 'staff', blade: '#4ac0ff', grip: '#6a4426' },
  310013: { kind: 'sword', blade: '#a8e4bc', grip: '#2f4f3a' },
  310014: { kind: 'axe', blade: '#a0a6b0', grip: '#6a4426' },
  310015: { kind: 'blade', blade: '#ffb070', grip: '#4a1c1c', glow: '#ff7a30' },
};

interface MonsterFigure extends Partial<Person> {
  beast?: BeastLook;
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
  for (const [id, cloth] of Object.entries(cloths)) {
    plans.push(
      ...actions(
        (d, a) => `body/${id}/${id}_0_${d}${a}`,
        (pen, letter, t, d) => armed(pen, cloth, letter, t, d),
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
          else if (outfit) armed(pen, { outfit, build, weapon }, letter, t, d);
        },
      ),
    );
  }
  for (const [id, npc] of Object.entries(npcs)) plans.push(standing(`npc/${id}/${id}`, npc, 1));
  // Large figures for windows: one for each job.
  for (const [job, cloth] of [1001, 1002, 1003].entries()) {
    const id = 10_001 + job;
    plans.push(standing(`uieff/${id}/${id}`, { ...cloths[cloth], weapon: weapons[310_011 + job] }, 3.6));
  }
  for (const [id, cloth] of Object.entries(cloths)) plans.push(standing(`showc/${id}/${id}`, cloth, 2.6));
  for (const [id, weapon] of Object.entries(weapons)) {
    const { frames, interval } = ACTIONS.s;
    plans.push({
      path: `showw/${id}/${id}`,
      frames,
      interval,
      room: ROOM.map((side) => Math.ceil(side * 2.6)) as SheetPlan['room'],
      paint(pen, frame) {
        pen.scale(2.6, 2.6);
        drawWeapon(pen, HUMAN, weapon, ACTIONS.s.pose(frame / frames), 4, 2.6);
      },
    });
  }
  return plans;
}

/** A person who just stands there and faces the viewer. */
function standing(path: string, person: Person, zoom: number): SheetPlan {
  const { frames, interval } = ACTIONS.s;
  return {
    path,
    frames,
    interval,
    room: ROOM.map((side) => Math.ceil(side * zoom)) as SheetPlan['room'],
    paint(pen, frame) {
      pen.scale(zoom, zoom);
      armed(pen, person, 's', frame / frames, 4, zoom);
    },
  };
}
