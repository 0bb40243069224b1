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

/** The directions that are drawn. The client mirrors them for the other three. */
const DIRECTIONS = [0, 1, 2, 3, 4];
const TO_VIEWER = 4;
const ASIDE = 3;
/** The actions of fighters; see `ACTIONS`. */
const ALL_LETTERS: readonly ActionLetter[] = ['s', 'w', 'r', 'a', 'c', 'h', 'd'];
/** Mounts only stand, walk and run. */
const MOUNT_LETTERS: readonly ActionLetter[] = ['s', 'w', 'r'];
/** Actions that end, in contrast to those that repeat. */
const ENDING_LETTERS: readonly ActionLetter[] = ['a', 'c', 'h', 'd'];
/** Figures in windows are larger than on the map, by this factor. */
const WINDOW_ZOOM = 2.6;
/** Pets that a window shows. */
const PETS = [2201, 2202];
/** Look of the large golden shape that some buffs give a player. */
const SPECTRE = 80_000;
/** The monster whose outfit this shape wears. */
const SPECTRE_MONSTER = 2007;

const scaleRoom = (zoom: number) => ROOM.map((side) => Math.ceil(side * zoom)) as SheetPlan['room'];

/** Draws a frame of an action. `progress` is the time since the action began, from 0 to 1. */
type DrawAction = (pen: Pen, letter: ActionLetter, progress: number, direction: number) => void;

interface ActionSheets {
  /** The sheets' path without direction and action, such as `monster/2001/2001_`. */
  path: string;
  draw: DrawAction;
  letters?: readonly ActionLetter[];
  zoom?: number;
  isStill?: boolean;
}

/** Plans a sheet for each direction and action of a figure on the map. */
function planActions({ path, draw, letters = ALL_LETTERS, zoom = 1, isStill }: ActionSheets): SheetPlan[] {
  return DIRECTIONS.flatMap((direction) =>
    letters.map((letter) => {
      const { frames, interval } = ACTIONS[letter];
      // An action that ends reaches its end in the last frame. One that repeats reaches it after the last frame, because
      // the first frame follows.
      const framesUntilEnd = ENDING_LETTERS.includes(letter) ? frames - 1 : frames;
      return {
        path: `${path}${direction}${letter}`,
        frames,
        interval,
        isStill,
        room: scaleRoom(zoom),
        paint: (pen: Pen, frame: number) => draw(pen, letter, frame / framesUntilEnd, direction),
      };
    }),
  );
}

/** Plans the sheet of a figure that stands in a window. */
function planStanding(
  path: string,
  draw: (pen: Pen, progress: number) => void,
  zoom = WINDOW_ZOOM,
): SheetPlan {
  const { frames, interval } = ACTIONS.s;
  return {
    path,
    frames,
    interval,
    room: scaleRoom(zoom),
    paint(pen, frame) {
      pen.scale(zoom, zoom);
      draw(pen, frame / frames);
    },
  };
}

function drawShadow(pen: Pen, radius: number, y = 0): void {
  const gradient = pen.createRadialGradient(0, 0, 2, 0, 0, radius);
  gradient.addColorStop(0, 'rgba(0,0,0,0.5)');
  gradient.addColorStop(1, 'rgba(0,0,0,0)');
  pen.translate(0, y);
  pen.scale(1, 0.42);
  pen.fillStyle = gradient;
  pen.beginPath();
  pen.arc(0, 0, radius, 0, Math.PI * 2);
  pen.fill();
}

/** Players in their clothes, on the map and in windows. */
const planClothes = (): SheetPlan[] =>
  Object.entries(cloths).flatMap(([id, cloth]) => [
    ...planActions({
      path: `body/${id}/${id}_0_`,
      draw: (pen, letter, progress, direction) => armed(pen, cloth, letter, progress, direction),
    }),
    planStanding(`showc/${id}/${id}`, (pen, progress) =>
      armed(pen, cloth, 's', progress, TO_VIEWER, WINDOW_ZOOM),
    ),
  ]);

interface HeldItem {
  id: string;
  /** Folder of the sheets for the map. */
  folder: string;
  /** Folder of the sheet for windows. */
  windowFolder: string;
  draw(pen: Pen, pose: Pose, direction: number, zoom?: number): void;
}

/** Weapons and shields. They are drawn alone, and the client lays them over the player. */
function planHeldItems(): SheetPlan[] {
  const weaponItems = Object.entries(weapons).map(
    ([id, look]): HeldItem => ({
      id,
      folder: 'weapon',
      windowFolder: 'showw',
      draw: (pen, pose, direction, zoom) => drawWeapon(pen, HUMAN, look, pose, direction, zoom),
    }),
  );
  const shieldItems = Object.entries(shields).map(
    ([id, look]): HeldItem => ({
      id,
      folder: 'shield',
      windowFolder: 'shows',
      draw: (pen, pose, direction, zoom) => drawShield(pen, HUMAN, look, pose, direction, zoom),
    }),
  );
  return [...weaponItems, ...shieldItems].flatMap(({ id, folder, windowFolder, draw }) => [
    ...planActions({
      path: `${folder}/${id}/${id}_0_`,
      draw: (pen, letter, progress, direction) => draw(pen, ACTIONS[letter].pose(progress), direction),
    }),
    planStanding(`${windowFolder}/${id}/${id}`, (pen, progress) =>
      draw(pen, ACTIONS.s.pose(progress), TO_VIEWER, WINDOW_ZOOM),
    ),
  ]);
}

/** Hats don't move by themselves: each direction is a single picture. */
const planHats = (): SheetPlan[] =>
  Object.entries(hats).flatMap(([id, draw]) => [
    ...DIRECTIONS.map(
      (direction): SheetPlan => ({
        path: `hat/${id}/${id}_0_${direction}`,
        frames: 8,
        interval: 120,
        room: ROOM,
        isStill: true,
        paint: (pen) => draw(pen, HUMAN.height),
      }),
    ),
    planStanding(`showh/${id}/${id}`, (pen) => draw(pen, HUMAN.height)),
  ]);

/** The shadow of all players. */
const planPlayerShadow = (): SheetPlan[] =>
  planActions({ path: 'body/shadow/shadow_0_', draw: (pen) => drawShadow(pen, 26), isStill: true });

/** Draws the shape that some buffs give a player: large, golden and half transparent. */
const drawSpectre: DrawAction = (pen, letter, progress, direction) => {
  const { outfit, build = HUMAN } = monsters[SPECTRE_MONSTER];
  if (!outfit) return;
  pen.globalAlpha = 0.5;
  pen.shadowColor = '#ffb040';
  pen.shadowBlur = 16;
  pen.scale(1.16, 1.16);
  const goldenOutfit = {
    ...outfit,
    skin: '#ffd27a',
    top: '#e8a040',
    plate: '#ffc860',
    cape: '#e07a28',
    legs: '#d08830',
  };
  drawPerson(pen, build, goldenOutfit, ACTIONS[letter].pose(progress), direction);
};

const planMonsters = (): SheetPlan[] =>
  Object.entries(monsters).flatMap(([id, { zoom = 1 }]) =>
    planActions({
      path: `monster/${id}/${id}_`,
      zoom,
      draw(pen, letter, progress, direction) {
        pen.scale(zoom, zoom);
        drawMonster(pen, id, zoom, letter, progress, direction);
      },
    }),
  );

const planPets = (): SheetPlan[] =>
  PETS.map((id) =>
    planStanding(`showa/${id}/${id}`, (pen, progress) => drawMonster(pen, id, WINDOW_ZOOM, 's', progress)),
  );

/** Mounts with their shadows. */
const planMounts = (): SheetPlan[] =>
  Object.entries(mounts).flatMap(([id, draw]) => [
    planStanding(`showc/${id}/${id}`, (pen, progress) => draw(pen, 's', progress, ASIDE, WINDOW_ZOOM)),
    ...planActions({ path: `monster/${id}/${id}_`, draw, letters: MOUNT_LETTERS }),
    ...planActions({
      path: `effect/${id}/${id}_`,
      draw: (pen) => drawShadow(pen, 40, 20),
      letters: MOUNT_LETTERS,
      isStill: true,
    }),
  ]);

const planCarts = (): SheetPlan[] =>
  Object.entries(carts).flatMap(([id, draw]) =>
    planActions({ path: `monster/${id}/${id}_`, draw, letters: CART_LETTERS }),
  );

const planNpcs = (): SheetPlan[] =>
  Object.entries(npcs).map(([id, npc]) =>
    planStanding(`npc/${id}/${id}`, (pen, progress) => armed(pen, npc, 's', progress, TO_VIEWER), 1),
  );

/** The pictures for the choice of a job: a man and a woman side by side, with the job's weapon. */
function planJobs(): SheetPlan[] {
  const zoom = 3;
  const distanceFromMiddle = 36;
  return [0, 1, 2].map((job) => {
    const id = 10_001 + job;
    const weapon = weapons[310_011 + job];
    const man = { ...cloths[1001 + job], weapon };
    const woman = { ...cloths[1011 + job], weapon };
    const draw = (pen: Pen, progress: number) => {
      for (const [person, x] of [
        [man, -distanceFromMiddle],
        [woman, distanceFromMiddle],
      ] as const) {
        pen.save();
        pen.translate(x, 0);
        armed(pen, person, 's', progress, TO_VIEWER, zoom);
        pen.restore();
      }
    };
    return planStanding(`uieff/${id}/${id}`, draw, zoom);
  });
}

/** The sprite sheets of all figures: players, monsters, mounts, carts and NPCs. */
export const figureSheets = (): SheetPlan[] => [
  ...planClothes(),
  ...planHeldItems(),
  ...planHats(),
  ...planPlayerShadow(),
  ...planActions({ path: `body/${SPECTRE}/${SPECTRE}_0_`, draw: drawSpectre }),
  ...planMonsters(),
  ...planPets(),
  ...planMounts(),
  ...planCarts(),
  ...planNpcs(),
  ...planJobs(),
];
