import { ConfigData, type Table } from '../../core/ConfigData';
import { AnimaType } from '../../core/kinds';
import { SceneBasePro } from './SceneBaseVO';
import { SceneCreaturePro } from './SceneCreaturePro';

/** A row of the table of NPCs. */
export interface CreatureNpcRow {
  id: number;
  /** Id of the map where the NPC stands. */
  map: number;
  x: number;
  y: number;
  name: string;
  displayId: number;
  /** Distance in cells from which the player can talk to the NPC. */
  npcDis: number;
  /** Height of the NPC's head, in pixels from the feet. */
  topY: number;
  factionId?: number;
  /** Id of the picture with the NPC's title. */
  title?: string | number;
}

/** A row of the table of portals. */
export interface WorldMapJumpRow {
  /** Id of the portal. */
  entry: number;
  /** Id of the map where the portal stands. */
  screenId: number;
  repopX: number;
  repopY: number;
  name: string;
  /** Id of the map to which the portal leads. */
  jScreenId: number;
  jEntry: number;
  /** The cell where the player arrives. */
  jRepopX: number;
  jRepopY: number;
  /** Id of the portal's look. */
  resource: number;
  /** Id of the row in the table `PlayerPanelTrans` that lists the exits. Only for a portal with several exits. */
  PlayerPanel?: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureNpc: Table<CreatureNpcRow>;
    WorldMapJump: Table<WorldMapJumpRow>;
    GameObjectName: Table<{ displayId: number }>;
  }
}

/** The data of an NPC. There is one object for each row of the table. It is never given to the pool. */
export class SceneNpcPro extends SceneCreaturePro {
  titleType = -1;
  nameColor = 0x00ff00;
  /** Whether the current task leads to this NPC. */
  hasTagTask = false;
  /** Whether the player can click the NPC. */
  cantouch = true;
  /** Whether the small map shows the NPC's name. */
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
    this.actionValue = -1;
    this.dir = -1;
  }
}

/** The data of a portal. There is one object for each row of the table. It is never given to the pool. */
export class SScenePortInfo extends SceneBasePro {
  /** Id of the map to which the portal leads. */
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

  /** Does nothing: the portal is shown again with the same data. */
  override reset(): void {}
}

/** The data of something that the player can dig or gather, or of a tombstone. */
export class SceneCollectPro extends SceneBasePro {
  /**
   * Server time, in seconds, at which the object is dug out. For a tombstone, when the object comes back.
   */
  digtime = 0;
  /** Whether the object is a tombstone, which marks the place where something will come back. */
  isDeadState = false;

  constructor() {
    super(AnimaType.Collection);
  }

  /** Id of the object's look: the one that was set, otherwise the one from the table. */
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

/**
 * The data of an effect on the ground. The same data may be shown again after the effect has gone back to the
 * pool.
 */
export class SceneEffectPro extends SceneBasePro {
  /** Whether the effect lies behind all figures. */
  isAt0 = false;

  /** Does nothing, because the data is kept. */
  override reset(): void {}
}

/** How a stage of a skill is drawn. */
export interface StageLook {
  /** Id of the stage's sprite sheets. */
  readonly r: number;
  /** Number of directions in which the stage is drawn. */
  readonly n: number;
}
