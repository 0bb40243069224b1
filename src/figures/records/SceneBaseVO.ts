import { AnimaType } from '../../core/kinds';
import { BaseVO } from '../../net/BaseVO';

/** The first fields that the server sends for any object that appears. */
export interface AppearHead {
  id: number;
  x: number;
  y: number;
  dir: number;
  type: AnimaType;
}

/** The data of any object on the map. */
export class SceneBaseVO extends BaseVO {
  id = 0;
  name = '';
  /** Column of the object's cell in the walk grid. */
  x = 0;
  /** Row of the object's cell in the walk grid. */
  y = 0;
  /** Column of a second cell: a drop flies from there to its own cell. 0 for none. */
  tx = 0;
  /** Row of the second cell, from which a drop flies to its own cell. */
  ty = 0;
  /** Id of the object's look. The sprite sheets lie in the folder with this number. */
  resID: number | undefined = undefined;
  /** The `Direction` in which it looks; −1 for none yet. */
  dir = -1;

  constructor(protected kind: AnimaType) {
    super();
  }

  get type(): AnimaType {
    return this.kind;
  }

  /** Name of the sprite sheet that shows it now, without folder and file extension. */
  getClothFileName(): string {
    return '';
  }

  reset(): void {
    this.id = 0;
    this.x = 0;
    this.y = 0;
    this.dir = -1;
    this.name = '';
    this.resID = undefined;
  }
}

/** The data of any object that can have actions, and of effects. */
export class SceneBasePro extends SceneBaseVO {
  /** Id of the object's row in the table for its kind. */
  entry = 0;
  /** The action that it shows, a `StateInputType`; −1 for none. */
  actionValue = -1;
  /** 0 for an object that is alive, 1 for dying, 2 and 3 for dead, 5 for stunned. */
  state = 0;

  get isPlayer(): boolean {
    return this.kind === AnimaType.Player;
  }

  get isMonster(): boolean {
    return this.kind === AnimaType.Monster;
  }

  get isHero(): boolean {
    return this.kind === AnimaType.MagicMonster || this.kind === AnimaType.SceneHero;
  }

  get isNPC(): boolean {
    return this.kind === AnimaType.NPC;
  }

  get isPort(): boolean {
    return this.kind === AnimaType.Port;
  }

  get isPet(): boolean {
    return this.kind === AnimaType.Pet;
  }

  /** Id of the look that is drawn. */
  get look(): number {
    return this.resID ?? 0;
  }

  copyBasePro({ id, x, y, dir, type }: AppearHead): void {
    this.id = id;
    this.x = x;
    this.y = y;
    this.dir = dir;
    this.kind = type;
  }

  override getClothFileName(): string {
    return `${this.resID ?? 0}`;
  }

  override reset(): void {
    super.reset();
    this.actionValue = -1;
  }
}
