import { AnimaType as Kind } from '../../../src/core/kinds';
import type { Point } from '../../content/maps/plan';
import type { Creature } from '../../content/tables/rows';
import type { Appearance } from './records';

export { Kind };

/** Time that a player or monster needs to walk one cell. */
export const STEP_MS = 450;

export interface Place extends Point {
  scene: number;
  /** Number of the dungeon's copy; 0 or nothing on ordinary maps. Players see only objects of their own copy. */
  room?: number;
}

/** How an object behaves by itself: see `minds`. */
export type Mind = 'stay' | 'wander' | 'adventure' | 'stroll' | 'follow' | 'travel' | 'soldier';

/**
 * An object on a map that the server controls: a monster, computer player, companion, pet, collectable or effect. Items on
 * the ground are `Drop`s.
 */
export interface Thing extends Appearance, Place {
  /** The kind of a monster; `null` for all other objects. */
  creature: Creature | null;
  mind: Mind;
  /** The place around which it walks, and how many cells away from it. */
  home: Point & { reach: number };
  /** The time in milliseconds at which it acts again. */
  restsUntil: number;
  /** Id of the enemy that it fights; 0 for none. */
  foe: number;
  /** The place to which it is walking; `null` for none. */
  goal: Point | null;
  /** For summoned beasts: the share that is added to their strength. */
  strengthBonus?: number;
  /**
   * Whether it exists only as long as a dungeon or a siege, or was added by a game master. Such computer players aren't
   * listed as people of the town.
   */
  isTemporary?: boolean;
  /** Whether it doesn't come back after its death. */
  staysDead?: boolean;
  /** The last death of a boss: when it died, when it comes back (both in seconds), and who killed it. */
  lastDeath?: { at: number; returnsAt: number; killer: string };
}

/** What `world.add` needs to make a `Thing`. All other fields have default values. */
export type NewThing = Partial<Thing> & Pick<Thing, 'kind' | 'scene' | 'home' | 'name'>;

/** Describes a monster. With `look` it looks like another kind. */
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

/** Describes a herb that players can collect. */
export const herb = (scene: number, home: Thing['home']): NewThing => ({
  kind: Kind.Collection,
  scene,
  home,
  name: '灵草',
  entry: 501,
});

/** Describes a light or a fire on the ground. `resID` is its sprite sheet. */
export const groundEffect = (scene: number, home: Thing['home'], resID: number): NewThing => ({
  kind: Kind.Effect,
  scene,
  home,
  name: '',
  resID,
});

/** The player or computer player whom a pet or companion follows. */
interface Owner extends Place {
  id: number;
}

/** Describes a pet. */
export const pet = ({ id, scene, x, y }: Owner, name: string, look: number): NewThing => ({
  kind: Kind.Pet,
  scene,
  home: { x, y, reach: 2 },
  name,
  ownerId: id,
  clothtid: look,
  mind: 'follow',
});

/** Describes a companion. The second argument is its row of the table of companions. */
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
