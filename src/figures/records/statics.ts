import { ConfigData, type Table } from '../../core/ConfigData';
import { AnimaType } from '../../core/kinds';
import { SceneBasePro } from './SceneBaseVO';
import { SceneCreaturePro } from './SceneCreaturePro';

export interface CreatureNpcRow {
  id: number;
  /** Scene where it stands. */
  map: number;
  x: number;
  y: number;
  name: string;
  displayId: number;
  /** Cells from which one can talk to it. */
  npcDis: number;
  /** Pixels from the feet to the top of the head. */
  topY: number;
  factionId?: number;
  title?: string | number;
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
  PlayerPanel?: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureNpc: Table<CreatureNpcRow>;
    WorldMapJump: Table<WorldMapJumpRow>;
    GameObjectName: Table<{ displayId: number }>;
  }
}

/** One for each row of its table, kept for the whole run like those of portals. */
export class SceneNpcPro extends SceneCreaturePro {
  titleType = -1;
  nameColor = 0x00ff00;
  /** The task that is followed leads to it. */
  hasTagTask = false;
  cantouch = true;
  /** The small map shows its name. */
  readonly isShowNameInSM: boolean;
  readonly sceneID: number;

  constructor(readonly info: CreatureNpcRow) {
    super(AnimaType.NPC);
    this.id = info.id;
    this.x = info.x;
    this.y = info.y;
    this.name = info.name;
    this.resID = info.displayId;
    this.sceneID = info.map;
    this.isShowNameInSM = info.name !== '';
  }

  override getClothFileName(): string {
    return `${this.info.displayId}`;
  }

  override reset(): void {
    this.actionValue = this.dir = -1;
  }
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

  override reset(): void {}
}

/** Something to dig or gather. */
export class SceneCollectPro extends SceneBasePro {
  /** Server's second at which it is dug out or comes back. */
  digtime = 0;
  /** A mark that waits for the thing to come back. */
  isDeadState = false;

  constructor() {
    super(AnimaType.Collection);
  }

  /** Unless told otherwise it looks as its table says. */
  override get look(): number {
    if (!this.resID && this.entry) this.resID = ConfigData.ins().GameObjectName[this.entry]?.displayId;
    return this.resID ?? 0;
  }

  override getClothFileName(): string {
    return `${this.look}`;
  }

  override reset(): void {
    super.reset();
    this.digtime = 0;
  }
}

/** An effect of the map; its record outlives the movie that shows it. */
export class SceneEffectPro extends SceneBasePro {
  /** Behind everything on its floor. */
  isAt0 = false;

  override reset(): void {}
}

/** What a movie must know of a stage of a skill. */
export interface StageLook {
  /** Number of its sheets, and in how many directions it is drawn. */
  readonly r: number;
  readonly n: number;
}
