import { GConst } from '../core/GConst';
import { BaseVO } from '../net/BaseVO';
import { AnimaType } from './kinds';

/** What is known of anything that stands on the map. */
export class SceneBaseVO extends BaseVO {
  id = 0;
  name = '';
  /** Cell of the walk grid. */
  x = 0;
  y = 0;
  /** Number of the look's folder. */
  resID = 0;
  /** A `Direction`; −1 while none was set. */
  dir = -1;

  constructor(readonly type: AnimaType) {
    super();
  }
}

export class SceneBasePro extends SceneBaseVO {
  /** Row of its table. */
  entry = 0;
  /** The `StateInputType` that shows; −1 for none. */
  actionValue = -1;
  /** 0 alive, 1 dying, 2 and 3 dead, 5 stunned. */
  state = 0;
}

/** Players and monsters. */
export class SceneCreaturePro extends SceneBasePro {
  clothtid = 0;
  swordid = 0;
  /** Milliseconds that a step of one cell takes. */
  movespeed: number = GConst.TIME_MOVE_ONCE;
  level = 0;
  hp = 0;
  maxhp = 0;
}

export class ScenePlayerPro extends SceneCreaturePro {
  sex = 0;
  job = 0;
  faction = '';
  guildid = 0;

  constructor() {
    super(AnimaType.Player);
  }

  get isMine(): boolean {
    return this.id === GConst.MYID;
  }
}

export class SceneMonsterPro extends SceneCreaturePro {
  ownerId = 0;
  isBoss = false;

  constructor() {
    super(AnimaType.Monster);
  }
}

export interface CreatureNpcRow {
  id: number;
  map: number;
  x: number;
  y: number;
  name: string;
  displayId: number;
  npcDis: number;
  topY: number;
}

/** Kept for the whole run, like those of portals: their tables don't change. */
export class SceneNpcPro extends SceneBasePro {
  constructor(readonly info: CreatureNpcRow) {
    super(AnimaType.NPC);
    this.id = info.id;
    this.x = info.x;
    this.y = info.y;
    this.name = info.name;
    this.resID = info.displayId;
  }
}

export interface WorldMapJumpRow {
  entry: number;
  screenId: number;
  repopX: number;
  repopY: number;
  name: string;
  jScreenId: number;
  jEntry: number;
  jRepopX: number;
  jRepopY: number;
  resource: number;
}

export class SScenePortInfo extends SceneBasePro {
  readonly toSceneid: number;
  readonly toPortid: number;

  constructor(readonly info: WorldMapJumpRow) {
    super(AnimaType.Port);
    this.id = info.entry;
    this.x = info.repopX;
    this.y = info.repopY;
    this.name = info.name;
    this.resID = info.resource;
    this.toSceneid = info.jScreenId;
    this.toPortid = info.jEntry;
  }
}
