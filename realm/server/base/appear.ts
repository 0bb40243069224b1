import { AnimaType as Kind } from '../../../src/core/kinds';
import { writeFields } from '../../../src/net/fields';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import {
  COLLECTION,
  HEAD,
  HERO,
  MONSTER,
  PET,
  PLAIN,
  PLAYER,
  PLAYER_TAIL,
} from '../../../src/world/appearFields';
import type { Appearance } from './records';
import { maxMpOf } from './roles';
import { STEP_MS } from './things';

/** The fields that follow the common ones, by the kind of the object. */
const BODIES: Partial<Record<Kind, string>> = {
  [Kind.Player]: `${PLAYER} ${PLAYER_TAIL}`,
  [Kind.Monster]: MONSTER,
  [Kind.SceneHero]: HERO,
  [Kind.Pet]: PET,
  [Kind.Collection]: COLLECTION,
};

/** Writes the record that tells a client of a player or object in its view. */
export function writeAppearance(bytes: GameByteArray, one: Appearance): void {
  const { movespeed = STEP_MS, monsterhealthnum = 1 } = one;
  writeFields(bytes, HEAD, { ...one, type: one.kind });
  const mp = maxMpOf(one);
  const body: object = { ...one, movespeed, monsterhealthnum, mp, maxmp: mp };
  writeFields(bytes, BODIES[one.kind] ?? PLAIN, body);
}

/** An item on the ground. */
export interface Drop {
  id: number;
  itemId: number;
  num: number;
  scene: number;
  room?: number;
  x: number;
  y: number;
  /** The cell from which it flies to its place, for the animation. */
  tx: number;
  ty: number;
  /** Id of its owner; 0 for everybody. */
  belong: number;
  /** Id of the owner's team, whose members may take it, too; 0 for none. */
  groupId: number;
  /** The second from which everybody may take it. */
  belongTime: number;
  /** Name of the monster that has dropped it. */
  monster?: string;
}
