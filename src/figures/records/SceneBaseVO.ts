import { AnimaType } from '../../core/kinds';
import { BaseVO } from '../../net/BaseVO';

/** What the server says first of anything that appears. */
export interface AppearHead {
  id: number;
  x: number;
  y: number;
  dir: number;
  type: AnimaType;
}

/** What is known of anything that stands on the map. */
export class SceneBaseVO extends BaseVO {
  id = 0;
  name = '';
  /** Cell of the walk grid. */
  x = 0;
  y = 0;
  /** A second cell: where a dropped item comes from. */
  tx = 0;
  ty = 0;
  /** Number of the look's folder. */
  resID: number | undefined = undefined;
  /** A `Direction`; −1 while none was set. */
  dir = -1;

  constructor(protected kind: AnimaType) {
    super();
  }

  get type(): AnimaType {
    return this.kind;
  }

  /** Name of the sheet that shows it, without folder and ending. */
  getClothFileName(): string {
    return '';
  }

  reset(): void {
    this.id = this.x = this.y = 0;
    this.dir = -1;
    this.name = '';
    this.resID = undefined;
  }
}

/** Objects that play actions, and effects. */
export class SceneBasePro extends SceneBaseVO {
  /** Row of its table. */
  entry = 0;
  /** The `StateInputType` that shows; −1 for none. */
  actionValue = -1;
  /** 0 alive, 1 dying, 2 and 3 dead, 5 stunned. */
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

  /** Number of the folder in which its sheets lie. */
  get look(): number {
    return this.resID ?? 0;
  }

  copyBasePro({ id, x, y, dir, type }: AppearHead): void {
    Object.assign(this, { id, x, y, dir, kind: type });
  }

  override getClothFileName(): string {
    return `${this.resID ?? 0}`;
  }

  override reset(): void {
    super.reset();
    this.actionValue = -1;
  }
}
