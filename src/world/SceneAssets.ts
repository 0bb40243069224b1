import { TimerManager } from '../core/TimerManager';
import { DisplayNode, Stage } from '../engine';
import { AnimaType } from '../scene/kinds';
import type { SceneAvatar } from '../scene/SceneAvatar';

const SORT_MS = 400;
/** Who is hit first where several stand. */
const UNDER_POINTER = [
  AnimaType.NPC,
  AnimaType.Collection,
  AnimaType.Monster,
  AnimaType.Player,
  AnimaType.Port,
];

/** Everything that stands on the map, by kind and id. */
export class SceneAssets extends DisplayNode {
  private readonly floor = this.addChild(new DisplayNode());
  private readonly tables = new Map<AnimaType, Map<number, SceneAvatar>>();

  constructor() {
    super();
    this.touchable = false;
    this.floor.sortableChildren = true;
  }

  /** One with the same kind and id makes room. */
  addObj(object: SceneAvatar): void {
    const { type } = object.info;
    this.removeObj(object.id, type);
    const table = this.tables.get(type);
    if (table) table.set(object.id, object);
    else this.tables.set(type, new Map([[object.id, object]]));
    object.zIndex = object.y;
    this.floor.addChild(object);
  }

  removeObj(id: number, kind: AnimaType): void {
    const object = this.getObj(id, kind);
    this.tables.get(kind)?.delete(id);
    object?.dispose();
  }

  getObj(id: number, kind: AnimaType): SceneAvatar | undefined {
    return this.tables.get(kind)?.get(id);
  }

  /** Players and monsters don't share ids. */
  getAvatarCanMove(id: number): SceneAvatar | undefined {
    return this.getObj(id, AnimaType.Player) ?? this.getObj(id, AnimaType.Monster);
  }

  getObjectsUnderMouse(): SceneAvatar[] {
    const { pointerX, pointerY } = Stage;
    return UNDER_POINTER.flatMap((kind) => [...(this.tables.get(kind)?.values() ?? [])]).filter((object) =>
      object.isUnder(pointerX, pointerY),
    );
  }

  start(): void {
    TimerManager.loop(SORT_MS, this, this.sort);
  }

  /** Clears the map but for one who comes along. */
  reset(stays: SceneAvatar): void {
    TimerManager.clear(this, this.sort);
    stays.removeSelf();
    for (const table of this.tables.values())
      for (const object of table.values()) if (object !== stays) object.dispose();
    this.tables.clear();
  }

  /** Lower on the screen is nearer to the eye. */
  private sort(): void {
    for (const child of this.floor.children) child.zIndex = child.y;
  }
}
