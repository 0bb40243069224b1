import { ObjectPool } from '../core/ObjectPool';
import type { DisplayNode } from '../engine';

/** The classes whose objects are used again, by their names; each adds itself. */
// biome-ignore lint/suspicious/noEmptyInterface: the classes fill it
export interface Pooled {}

type Class<T extends object = object> = new () => T;

/**
 * Makes every object of the scene and takes it back. Constructors ask `checkOpen`, so that none is made
 * past the pool.
 */
export class PoolAnimation {
  private static readonly classes = new Map<string, Class>();
  private static readonly names = new Map<unknown, string>();
  /** Made once and by themselves. */
  private static readonly single = new Set<unknown>();
  private static open: unknown = null;

  /** Makes a class known; classes say so themselves, since each of them needs this one. */
  static register<Name extends keyof Pooled>(name: Name, type: Class<Pooled[Name]>): void {
    PoolAnimation.classes.set(name, type);
    PoolAnimation.names.set(type, name);
  }

  static registerSingle(type: unknown): void {
    PoolAnimation.single.add(type);
  }

  static readonly createSceneMovie = () => placed(PoolAnimation.create('SceneMovie'));
  static readonly createUIMovie = () => placed(PoolAnimation.create('UIMovie'));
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

  /** Refuses an object that is built any other way than by the operations above. */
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
    const outer = PoolAnimation.open;
    PoolAnimation.open = type;
    try {
      return ObjectPool.createByClass(type);
    } finally {
      PoolAnimation.open = outer;
    }
  }
}

function placed<T extends DisplayNode>(movie: T): T {
  movie.position.set(0, 0);
  return movie;
}
