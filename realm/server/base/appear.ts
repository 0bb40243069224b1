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

/** What may be seen of somebody besides name, place and strength; the keys are those of the client's records. */
export interface Looks {
  clothtid: number;
  swordid: number;
  shieldid: number;
  hatid: number;
  titleId: number;
  /** Effect of the wardrobe. */
  dragonid: number;
  /** Soul card. */
  cardid: number;
  mount: number;
  /** Official rank, shown over the name. */
  meritorious: number;
  viplevel: number;
  sardo: number;
  /** Merged second job. */
  job_blend: number;
  /** Index of the name's colour. */
  color: number;
  /** 1 for who leads a team. */
  group: number;
  groupid: number;
  faction: string;
  guildid: number;
  flagteam: number;
  job: number;
  sex: number;
  state: number;
  /** Bits of the states that keep somebody from acting. */
  moveState: number;
  movespeed: number;
  attackSpeed: number;
  /** Row of the table of creatures or collectables. */
  entry: number;
  ownerId: number;
  belongId: number;
  bosstype: number;
  monsterhealthnum: number;
  /** Branded shield, and the second until which it is broken. */
  yaoShuangDunId: number;
  yaoShuangDunTime: number;
  heroEnId: number;
  heroStar: number;
  resID: number;
  digtime: number;
}

export interface Appearing extends Partial<Looks> {
  id: number;
  kind: Kind;
  x: number;
  y: number;
  dir: number;
  name: string;
  level: number;
  hp: number;
  maxhp: number;
}

/** Fields after the head, by kind. */
const BODIES: Partial<Record<Kind, string>> = {
  [Kind.Player]: `${PLAYER} ${PLAYER_TAIL}`,
  [Kind.Monster]: MONSTER,
  [Kind.SceneHero]: HERO,
  [Kind.Pet]: PET,
  [Kind.Collection]: COLLECTION,
};

/** The record with which something comes into view. */
export function writeAppearing(bytes: GameByteArray, one: Appearing): void {
  const { movespeed = 450, monsterhealthnum = 1 } = one;
  writeFields(bytes, HEAD, { ...one, type: one.kind });
  const body: object = { ...one, movespeed, monsterhealthnum, mp: 100, maxmp: 100 };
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
  belongTime: number;
  /** Who left it; nobody for what was laid down. */
  monster?: string;
}
