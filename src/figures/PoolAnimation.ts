import { ObjectPool } from '../core/ObjectPool';
import type { DisplayNode } from '../engine';

/**
 * The classes whose objects are pooled, by name. Each class adds itself to this interface and calls
 * `register`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the classes fill it
export interface Pooled {}

type Class<T extends object = object> = new () => T;

/**
 * Creates the objects on the map, and takes them back to use them again. All constructors call `checkOpen`,
 * so an object can't be created in any other way.
 */
export class PoolAnimation {
  private static readonly classes = new Map<string, Class>();
  private static readonly names = new Map<unknown, string>();
  /** Classes of which there is only one object. It is created without the pool. */
  private static readonly single = new Set<unknown>();
  /** The class whose constructor may run now; null for none. */
  private static open: unknown = null;

  /**
   * Adds a class. The classes call this themselves, because this file can't import them: they all import it.
   */
  static register<Name extends keyof Pooled>(name: Name, type: Class<Pooled[Name]>): void {
    PoolAnimation.classes.set(name, type);
    PoolAnimation.names.set(type, name);
  }

  static registerSingle(type: unknown): void {
    PoolAnimation.single.add(type);
  }

  static readonly createSceneMovie = () => resetPlace(PoolAnimation.create('SceneMovie'));
  static readonly createUIMovie = () => resetPlace(PoolAnimation.create('UIMovie'));
  static readonly createSkillEff = () => PoolAnimation.create('SkillEffMovie');
  static readonly createPlayer = () => PoolAnimation.create('ScenePlayer');
  static readonly createNPC = () => PoolAnimation.create('SceneNpc');
  static readonly createPet = () => PoolAnimation.create('ScenePet');
  static readonly createMonster = () => PoolAnimation.create('Monster');
  static readonly createPort = () => PoolAnimation.create('ScenePort');
  static readonly createHero = () => PoolAnimation.create('SceneHero');
  static readonly createUIAvatar = () => PoolAnimation.create('UIAvatar');
  static readonly createDropItem = () => PoolAnimation.create('DropItem');
  static readonly createDropItemEff = () => PoolAnimation.create('DropItemEff');
  static readonly createSceneCollect = () => PoolAnimation.create('SceneCollect');
  static readonly createSceneUnit = () => PoolAnimation.create('SceneUnit');

  static recycle(object: object): void {
    ObjectPool.recycle(object);
  }

  /** Throws an error if the object wasn't created by one of the functions above. */
  static checkOpen(object: object): void {
    const type = object.constructor;
    if (PoolAnimation.open === type || PoolAnimation.single.has(type)) return;
    const name = PoolAnimation.names.get(type);
    if (name) throw new Error(`必须通过PoolAnimation创建${name}的实例！`);
    throw new Error(`${type.name}不被允许直接实例化，请通过PoolAnimation创建它的继承类的合法实例`);
  }

  private static create<Name extends keyof Pooled>(name: Name): Pooled[Name] {
    const type = PoolAnimation.classes.get(name) as Class<Pooled[Name]> | undefined;
    if (!type) throw new Error(`${name} is not registered`);
    // A constructor may create objects of other classes, so the last class is restored at the end.
    const outerClass = PoolAnimation.open;
    PoolAnimation.open = type;
    try {
      return ObjectPool.createByClass(type);
    } finally {
      PoolAnimation.open = outerClass;
    }
  }
}

/** Moves a movie to the origin of its parent. A movie from the pool may still have the position of its last use. */
function resetPlace<T extends DisplayNode>(movie: T): T {
  movie.position.set(0, 0);
  return movie;
}
