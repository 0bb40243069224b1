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

/** Fields after the head, by kind. */
const BODIES: Partial<Record<Kind, string>> = {
  [Kind.Player]: `${PLAYER} ${PLAYER_TAIL}`,
  [Kind.Monster]: MONSTER,
  [Kind.SceneHero]: HERO,
  [Kind.Pet]: PET,
  [Kind.Collection]: COLLECTION,
};

/** The record with which something comes into view. */
export function writeAppearance(bytes: GameByteArray, one: Appearance): void {
  const { movespeed = 450, monsterhealthnum = 1 } = one;
  writeFields(bytes, HEAD, { ...one, type: one.kind });
  const mp = maxMpOf(one);
  const body: object = { ...one, movespeed, monsterhealthnum, mp, maxmp: mp };
  writeFields(bytes, BODIES[one.kind] ?? PLAIN, body);
}

/** A drop on the ground. */
export interface Drop {
  id: number;
  itemId: number;
  num: number;
  scene: number;
  room?: number;
  x: number;
  y: number;
  /** Cell that it flies from. */
  tx: number;
  ty: number;
  /** Whose it is, and the second from which it is everybody's. */
  belong: number;
  /** His team, whose members may take it too. */
  groupId: number;
  belongTime: number;
  /** Who left it; nobody for what was laid down. */
  monster?: string;
}
