import { AnimaType as Kind } from '../../../src/core/kinds';
import type { Point } from '../../content/maps/plan';
import type { Creature } from '../../content/tables/rows';
import type { Appearance } from './records';

export { Kind };

/** Milliseconds of a walked cell. */
export const STEP_MS = 450;

export interface Place extends Point {
  scene: number;
  /** Copies of a scene are rooms: who is in one sees nothing of the others. */
  room?: number;
}

/** Ways in which things move by themselves. */
export type Mind = 'stay' | 'wander' | 'adventure' | 'stroll' | 'follow' | 'travel' | 'soldier';

/** Something on a map that the realm moves itself. */
export interface Thing extends Appearance, Place {
  creature: Creature | null;
  mind: Mind;
  /** Where it belongs; it never strays far. */
  home: Point & { reach: number };
  restsUntil: number;
  /** Whom it fights. */
  foe: number;
  /** Where it is going. */
  goal: Point | null;
  /** By which share it is stronger than its kind, when somebody has called it. */
  strengthBonus?: number;
  /** Is gone with the copy or the war in which it fights. */
  isTemporary?: boolean;
  /** Falls for good. */
  staysDead?: boolean;
  /** A boss's last end, in seconds. */
  lastDeath?: { at: number; returnsAt: number; killer: string };
}

/** What the realm must know to put something on a map; the rest has its usual values. */
export type NewThing = Partial<Thing> & Pick<Thing, 'kind' | 'scene' | 'home' | 'name'>;

/** A monster of a kind; `look` may dress it as another. */
export const monster = (
  creature: Creature,
  scene: number,
  home: Thing['home'],
  look = creature.look,
): NewThing => ({
  kind: Kind.Monster,
  scene,
  home,
  creature,
  name: creature.name,
  entry: creature.entry,
  clothtid: look,
  swordid: creature.weapon,
  level: creature.level,
  hp: creature.hp,
  bosstype: (creature.boss ?? creature.lord)?.type,
  monsterhealthnum: (creature.boss ?? creature.lord)?.bars,
  yaoShuangDunId: creature.boss?.shield,
  mind: 'wander',
});

/** Something to collect. */
export const herb = (scene: number, home: Thing['home']): NewThing => ({
  kind: Kind.Collection,
  scene,
  home,
  name: '灵草',
  entry: 501,
});

/** A light or a fire on the ground, by its sheet. */
export const groundEffect = (scene: number, home: Thing['home'], resID: number): NewThing => ({
  kind: Kind.Effect,
  scene,
  home,
  name: '',
  resID,
});

/** Who follows somebody. */
interface Owner extends Place {
  id: number;
}

export const pet = ({ id, scene, x, y }: Owner, name: string, look: number): NewThing => ({
  kind: Kind.Pet,
  scene,
  home: { x, y, reach: 2 },
  name,
  ownerId: id,
  clothtid: look,
  mind: 'follow',
});

/** A companion; the id is its row of the companions' table. */
export const hero = (
  { id, scene, x, y }: Owner,
  { id: heroEnId, name, look, weapon }: { id: number; name: string; look: number; weapon: number },
  star: number,
): NewThing => ({
  kind: Kind.SceneHero,
  scene,
  home: { x, y, reach: 2 },
  name,
  ownerId: id,
  clothtid: look,
  swordid: weapon,
  heroEnId,
  heroStar: star,
  mind: 'follow',
});
