/*
 * Holds the looks of persons, monsters, shields, hats and weapons in tables by id, and draws
 * persons with their weapons. Many looks are copies of four base outfits with some colours
 * replaced, so a change to a base reaches each look that does not replace that colour. To draw,
 * `armed` turns an action and a time into one pose and hands it to both the person and the weapon.
 * `couple` finds its looks by adding a job number to fixed ids, so those ids must keep their
 * order.
 */
import type { Pen } from '../art';
import type { BeastLook } from './beast';
import { flameCrown, halo } from './hats';
import type { Outfit } from './outfit';
import { drawPerson, EITHER, HUMAN, WOMAN } from './person';
import { ACTIONS, type ActionLetter, type Build } from './rig';
import type { ShieldLook } from './shield';
import { drawWeapon, type WeaponLook } from './weapon';

/**
 * Also the colour of the boots in 1007, which makes the feet look bare. Both follow a change made
 * here.
 */
const SKIN = '#e2a87c';
/**
 * `woman` sets this skin unless its changes name another. 1017 uses it for legs and boots too, so
 * these must stay equal to the skin to look bare.
 */
const FAIR = '#eec1a0';

/**
 * The helmet replaces all hair on the head, so the hair colour shows only in the eyebrows. A look
 * made from this one must set `helmet` to undefined to show its hair, as 3005 does. The cape also
 * colours the plume of the helmet.
 */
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
/**
 * With no helmet, cap or long hair, the head gets a topknot, tied in the trim colour.
 */
const mage: Outfit = {
  skin: SKIN,
  hair: '#2a1a14',
  top: '#2f5a9a',
  trim: '#dfe6f6',
  legs: '#1c2440',
  boots: '#2a2a3a',
  gown: '#28508c',
};
/**
 * The cap takes the place of the topknot, and its lower part has the trim colour. Long hair would
 * win over the cap.
 */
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
/**
 * Sets `bareArms`, so looks with sleeves that are made from this one must switch it off, as 1005
 * and 1007 do.
 */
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
  /**
   * `armed` uses `HUMAN` when this is absent.
   */
  build?: Build;
  weapon?: WeaponLook;
}

/**
 * The order of the spreads matters. `helmet` and `cap` need an explicit undefined, because leaving
 * them out would keep those of the base outfit: a woman made from `warrior` would wear the helmet
 * and show no long hair. `changes` comes last, so it can replace any of these values, even the
 * skin.
 */
const woman = (outfit: Outfit, changes: Partial<Outfit>): Person => ({
  outfit: { ...outfit, skin: FAIR, longHair: true, helmet: undefined, cap: undefined, ...changes },
  build: WOMAN,
});

/**
 * Clothed persons by the id of their clothes. A player without clothes has 00000. Clothes for women have the id of
 * those for men plus ten.
 */
export const cloths: Record<string, Person> = {
  '00000': { outfit: plain },
  1001: { outfit: warrior },
  1002: { outfit: mage },
  1003: { outfit: taoist },
  1004: {
    build: EITHER,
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
    build: EITHER,
    outfit: {
      ...plain,
      longHair: true,
      hair: '#5a3a20',
      top: '#4c6e3c',
      trim: '#d0b070',
      legs: '#4a4030',
      cape: '#35562f',
      bareArms: false,
    },
  },
  1006: {
    build: EITHER,
    outfit: {
      ...plain,
      longHair: true,
      hair: '#15151c',
      top: '#26262f',
      trim: '#b23a48',
      legs: '#1e1e27',
      boots: '#17171d',
      cape: '#4a1620',
      bareArms: false,
    },
  },
  1008: {
    build: EITHER,
    outfit: {
      ...mage,
      skin: FAIR,
      top: '#3c8478',
      gown: '#2f7468',
      trim: '#eef6e8',
      legs: '#dfe8dc',
      longHair: true,
    },
  },
  // Bathing robes for men and women.
  1007: {
    outfit: {
      ...plain,
      top: '#eef2f6',
      gown: '#e6ecf2',
      trim: '#3f6a9a',
      legs: '#dfe6ee',
      boots: SKIN,
      bareArms: false,
    },
  },
  1017: woman(plain, {
    top: '#f6f0ea',
    gown: '#f6f0ea',
    trim: '#e08a9a',
    legs: FAIR,
    boots: FAIR,
    bareArms: false,
  }),
  1010: woman(plain, { top: '#a05a4a', hair: '#3a2218' }),
  1011: woman(warrior, { hair: '#3a2018', cape: '#8a2436' }),
  1012: woman(mage, { top: '#7a4a9a', gown: '#6a3f8c', trim: '#f2dcf0' }),
  1013: woman(taoist, { hair: '#241a18', trim: '#b0505a' }),
  // Two companions. 302043, below, is a cloak that hides who wears it.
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
  // More companions.
  3003: woman(taoist, { hair: '#1f5a5c', top: '#bfe8dc', gown: '#2f9a8c', trim: '#f4f0c0' }),
  3004: woman(mage, { hair: '#1a1426', top: '#3a2458', gown: '#241a3c', trim: '#d080ff', cape: '#4a1c66' }),
  3005: {
    outfit: {
      ...warrior,
      hair: '#6a5a44',
      top: '#7a6a50',
      plate: '#b0a084',
      helmet: undefined,
      trim: '#e8c070',
      cape: '#5a4a34',
      legs: '#4a4032',
    },
  },
  3006: woman(mage, { hair: '#cfe4f4', top: '#e8f4ff', gown: '#8ab8e0', trim: '#ffffff' }),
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

/**
 * `armed` takes a weapon but no shield, so these looks play no part in what it draws.
 */
export const shields: Record<string, ShieldLook> = {
  320001: { face: '#8a5c34', rim: '#9aa0aa', boss: '#d8b050', isTall: false },
  320002: { face: '#3c5c8c', rim: '#d8b050', boss: '#f0e0a0', isTall: true },
};

/** Lights above the head, by the id of the hat. */
export const hats: Record<string, (pen: Pen, height: number) => void> = {
  4001: halo,
  4002: flameCrown,
};

/**
 * `couple` expects the weapons of jobs 1 to 3 at 310011 to 310013. This table must stay above
 * `monsters`, which reads 310014 while the module loads; a constant cannot be read before its own
 * line has run. Monster 2003 shares that very object, so a new colour for the axe changes the
 * monster's axe too.
 */
export const weapons: Record<string, WeaponLook> = {
  310011: { kind: 'sword', blade: '#ccd4e0', grip: '#5a3a24' },
  310012: { kind: 'staff', blade: '#4ac0ff', grip: '#6a4426' },
  310013: { kind: 'sword', blade: '#a8e4bc', grip: '#2f4f3a' },
  310014: { kind: 'axe', blade: '#a0a6b0', grip: '#6a4426' },
  312043: { kind: 'sword', blade: '#5c5c70', grip: '#20202a' },
  310015: { kind: 'blade', blade: '#ffb070', grip: '#4a1c1c', glow: '#ff7a30' },
};

/**
 * Each entry of `monsters` has either a `beast` or an `outfit`. The type does not enforce this,
 * since both are optional, so code that reads an entry has to test which one is there before it
 * draws.
 */
interface MonsterFigure extends Partial<Person> {
  beast?: BeastLook;
  /**
   * May be left out: `drawBeast` and `armed` both take 1 when they get undefined.
   */
  zoom?: number;
}

/**
 * Optional colours also choose the shape of a beast. `tusks` gives 2006 a flat snout and a darker
 * spine, and `eyes` adds a dark pupil on a coloured eye. Head size is a share of `bulk`: 25 * 0.44
 * = 11 for 2002, and 23 * 0.4 = 9.2 for 2001, which has no `head`. The snake 2005 names a tail and
 * a snout because the type demands them, but its drawing does not read them. `bones` gives 2003 a
 * bare skull without hair, and `horns` gives 2004 and 2007 slanting eyebrows.
 */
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
    beast: {
      length: 66,
      height: 46,
      bulk: 25,
      fur: '#757b88',
      belly: '#ccd0d6',
      tail: 'long',
      snout: 9,
      head: 0.44,
      eyes: '#e8b83c',
    },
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
      snout: 12,
      tusks: '#f4ecd8',
      head: 0.42,
      ears: 0.5,
    },
  },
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
      marks: '#5c2226',
      tail: 'long',
      snout: 13,
      head: 0.44,
      eyes: '#ff4020',
    },
  },
  // Pets.
  2201: {
    beast: {
      length: 42,
      height: 31,
      bulk: 16,
      fur: '#dc742e',
      belly: '#fff2e0',
      tail: 'long',
      snout: 7,
      head: 0.5,
      ears: 1.2,
    },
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
      snout: 3,
      head: 0.48,
      ears: 0.3,
      eyes: '#4a9ad8',
    },
  },
};

/**
 * The weapons here are separate objects, so a change to the table of weapons does not reach these
 * persons.
 */
export const npcs: Record<string, Person> = {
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

/**
 * True for directions 0 and 1, where the body has to cover the weapon.
 */
const isBehind = (direction: number) => direction < 2;

/** Draws a person together with his weapon. */
export function armed(
  pen: Pen,
  { outfit, build = HUMAN, weapon }: Person,
  letter: ActionLetter,
  t: number,
  direction: number,
  zoom = 1,
) {
  // Worked out once, so that body and weapon are drawn at the same moment of the action.
  const pose = ACTIONS[letter].pose(t);
  // Later drawing covers earlier drawing, so the weapon goes either before or after the person.
  // The two conditions exclude each other, and it is drawn once at most.
  if (weapon && isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction, zoom);
  drawPerson(pen, build, outfit, pose, direction, zoom);
  if (weapon && !isBehind(direction)) drawWeapon(pen, build, weapon, pose, direction, zoom);
}

/** Draws a woman and a man of a job side by side, with the weapons of the job. */
export function couple(pen: Pen, job: number, zoom: number): void {
  // Job 1 gives the clothes 1011 and 1001 with weapon 310011. `job` must be 1, 2 or 3, as only
  // these have clothes for both. The offsets do not grow with `zoom`, so the two stay 64 units
  // apart at any size.
  for (const [look, x] of [
    [1010 + job, -32],
    [1000 + job, 32],
  ]) {
    // Moves add up on the pen. Without the restore, the man would stand at -32 + 32 = 0 instead of
    // 32.
    pen.save();
    pen.translate(x, 0);
    // The spread makes a new person, so the weapon does not end up in the shared table of clothes.
    armed(pen, { ...cloths[look], weapon: weapons[310_010 + job] }, 's', 0, 4, zoom);
    pen.restore();
  }
}
