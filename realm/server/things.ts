import type { GameByteArray } from '../../src/net/GameByteArray';
import { AnimaType as Kind } from '../../src/scene/kinds';
import { type Creature, creatures, FOREST, TOWN } from '../content/tables/world';

export const STEP_MS = 450;

export { Kind };

export interface Place {
  scene: number;
  x: number;
  y: number;
}

/** Something on a map that the realm moves itself. */
export interface Thing extends Place {
  id: number;
  kind: Kind;
  dir: number;
  name: string;
  /** Body and weapon, as the client names them. */
  look: number;
  weapon: number;
  level: number;
  hp: number;
  maxhp: number;
  job: number;
  sex: number;
  creature: Creature | null;
  /** Where it belongs; it never strays far. */
  home: { x: number; y: number; reach: number };
  restsUntil: number;
  /** Whom it fights. */
  foe: number;
}

/** A drop on the ground. */
export interface Drop extends Place {
  id: number;
  itemId: number;
  num: number;
  from: { x: number; y: number };
}

const NAMES =
  '云游客 青锋 听雨 石敢当 阿蛮 白露 孤舟 长风 小满 铁山 南星 半夏 松烟 拾荒人 夜行者 老酒 山鬼 折柳 归燕 寒江 木鱼 流萤 半山 晚舟'.split(
    ' ',
  );

type Kept = Omit<Thing, 'id' | 'x' | 'y' | 'dir' | 'restsUntil' | 'foe' | 'maxhp'>;

/** A monster of a kind; `look` may dress it as another. */
export const monster = (
  creature: Creature,
  scene: number,
  home: Thing['home'],
  look = creature.look,
): Kept => ({
  kind: Kind.Monster,
  scene,
  home,
  creature,
  look,
  name: creature.name,
  weapon: 0,
  level: creature.level,
  hp: creature.hp,
  job: 0,
  sex: 1,
});

/** Everybody and everything that lives on the maps. */
export function inhabitants(): Kept[] {
  const all: Kept[] = NAMES.map((name, i) => {
    const [job, sex] = [(i % 3) + 1, (Math.floor(i / 3) % 2) + 1];
    return {
      kind: Kind.Player,
      scene: TOWN,
      home: { x: 86, y: 108, reach: 11 },
      creature: null,
      name,
      job,
      sex,
      look: i % 8 === 0 ? 1004 : 1000 + job + (sex === 2 ? 10 : 0),
      weapon: i % 6 === 0 ? 310_015 : 310_010 + job,
      level: 10 + i,
      hp: 500,
    };
  });
  const [deer, wolf, boar, snake, skeleton, ogre] = creatures;
  for (let i = 0; i < 46; i++)
    all.push(monster([deer, wolf, boar][i % 3], TOWN, { x: 50, y: 78, reach: 34 }));
  for (let i = 0; i < 50; i++)
    all.push(monster([wolf, snake, skeleton, snake, ogre][i % 5], FOREST, { x: 40, y: 50, reach: 36 }));
  for (let i = 0; i < 12; i++)
    all.push({
      ...monster(deer, i % 2 ? TOWN : FOREST, { x: 56, y: 80, reach: 30 }),
      kind: Kind.Collection,
      creature: null,
      name: '灵草',
      look: 501,
      hp: 1,
    });
  return all;
}

export type Appearing = Pick<
  Thing,
  | 'id'
  | 'kind'
  | 'x'
  | 'y'
  | 'dir'
  | 'name'
  | 'look'
  | 'weapon'
  | 'level'
  | 'hp'
  | 'maxhp'
  | 'job'
  | 'sex'
  | 'creature'
>;

/** The record with which something appears on a map. */
export function writeThing(bytes: GameByteArray, thing: Appearing): void {
  bytes
    .writeUint32(thing.id)
    .writeUint16(thing.x)
    .writeUint16(thing.y)
    .writeByte(thing.dir)
    .writeByte(thing.kind);
  if (thing.kind === Kind.Collection) {
    bytes.writeUint16(thing.look).writeUTFString(thing.name).writeUint32(0);
    return;
  }
  bytes.writeByte(0).writeUint32(0).writeUint32(thing.hp).writeUint32(thing.maxhp);
  if (thing.kind === Kind.Player) {
    bytes.writeUint16(thing.level).writeByte(thing.sex).writeByte(thing.job).writeUTFString(thing.name);
    bytes.writeUint32(thing.look).writeUint32(thing.weapon);
    // Shield, footprint, title, dragon soul and hat.
    for (let i = 0; i < 5; i++) bytes.writeUint32(0);
    // Group, faction, guild and colour; the rest keeps its defaults.
    bytes.writeByte(0).writeUint32(0).writeUTFString('').writeUint32(0).writeByte(0);
    return;
  }
  bytes.writeUTFString(thing.name).writeUint32(thing.look).writeUint32(thing.weapon);
  // No boss; level, owner, row, health bars, belonging, pace, shield.
  bytes
    .writeUint32(0)
    .writeUint16(thing.level)
    .writeUint32(0)
    .writeUint32(thing.creature?.entry ?? 0);
  bytes.writeUint32(1).writeUint32(0).writeUint32(STEP_MS).writeUint32(0).writeUint32(0);
}

export function writeDrop(bytes: GameByteArray, drop: Drop): void {
  bytes.writeUint32(drop.id).writeUint32(drop.itemId).writeUint16(drop.x).writeUint16(drop.y);
  bytes.writeUint32(drop.num).writeByte(0).writeUint16(0);
  // Belongs to nobody: owner, time, server, guild, group, binding.
  bytes.writeUint32(0).writeUint32(0).writeUint32(0).writeUint32(0).writeUint32(0).writeByte(0);
  bytes.writeUint32(drop.from.x).writeUint32(drop.from.y);
}
