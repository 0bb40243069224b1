import { ConfigData, type Table } from '../../core/ConfigData';
import { AnimaType } from '../../core/kinds';
import { RoleModel } from '../../model/role/RoleModel';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import type { AppearHead } from './SceneBaseVO';
import { SceneCreaturePro } from './SceneCreaturePro';

/** A kind of monster or beast. */
export interface CreatureProtoRow {
  entry: number;
  name: string;
  /** Page of the layout that gives the monster's name its colour. */
  colorId?: number;
  /** Not 0 when an effect lies under the monster's feet. */
  atlasId?: number;
  /** Not 0 when a skill can't kill the monster instantly. A mark over its head says so. */
  antiZhanshaShow?: number;
  /**
   * How the window of a boss shows its health: 0 not at all, 1 as one bar, 2 and more as several bars on top
   * of each other.
   */
  bloodId?: number;
  /** Ids of the monster's shields. The first one is the branded shield. */
  shield?: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureProto: Table<CreatureProtoRow>;
  }
}

/** The data of a monster, of a boss, or of a beast that a player has summoned. */
export class SceneMonsterPro extends SceneCreaturePro {
  /** Class of a boss; 0 for an ordinary monster. */
  bosstype = 0;
  isBoss = false;
  /** Id of the player who has summoned the monster; 0 for none. */
  ownerId = 0;
  /** Id of the player who gets the rewards for the monster; 0 for none. */
  belongId = 0;
  swordid = 0;
  shieldid = 0;
  /** Id of the branded shield; 0 for none. */
  yaoShuangDunId = 0;
  /** Server time, in seconds, at which the shield recovers. Until then it is broken. */
  yaoShuangDunTime = 0;
  /** Number of a boss's health bars. */
  monsterhealthnum: number | undefined = undefined;
  monsterhealth: number | undefined = undefined;
  /** The table's row for `entry`, as it was last looked up. */
  private row: { entry: number; cfg: CreatureProtoRow | undefined } | null = null;

  constructor(kind = AnimaType.Monster) {
    super(kind);
  }

  override get isMine(): boolean {
    return this.ownerId > 0 && this.ownerId === RoleModel.ins().info.id;
  }

  /** The monster's row in the table `CreatureProto`. */
  get cfg(): CreatureProtoRow | undefined {
    const { entry } = this;
    if (!entry) return undefined;
    if (this.row?.entry !== entry) this.row = { entry, cfg: ConfigData.ins().CreatureProto[entry] };
    return this.row.cfg;
  }

  /**
   * Copies the fields of any object that appears. From another monster's data it also copies what the window
   * of a boss shows.
   */
  override copyBasePro(source: AppearHead | SceneMonsterPro): void {
    super.copyBasePro(source);
    if (!(source instanceof SceneMonsterPro)) return;
    this.bosstype = source.bosstype;
    this.name = source.name;
    this.level = source.level;
    this.hp = source.hp;
    this.maxhp = source.maxhp;
    this.monsterhealthnum = source.monsterhealthnum;
    this.isBoss = source.isBoss;
    this.monsterhealth = source.monsterhealth;
    this.ownerId = source.ownerId;
    this.clothtid = source.clothtid;
    this.entry = source.entry;
    this.buffList = source.buffList;
  }

  getWeaponResNameInScene(): string {
    return AvatarResUtil.ins().getWeaponResNameInScene(this.swordid, this.actionValue, this.dir);
  }

  getShieldResNameInScene(): string {
    return AvatarResUtil.ins().getShieldResNameInScene(this.shieldid, this.actionValue, this.dir);
  }

  override reset(): void {
    super.reset();
    this.entry = 0;
    this.ownerId = 0;
    this.bosstype = 0;
  }
}

/** The data of a pet that follows its owner. */
export class SScenePetVO extends SceneMonsterPro {
  /** Sent by the server, but not used by the client. */
  heroId = 0;
  /** Sent by the server, but not used by the client. */
  ispet2 = 0;
  ChenghaoList: unknown[] | null = null;
  ownerFactionId = 0;
  /** The owner's side in a fight between two sides. It gives the pet's name a colour. */
  team: number | undefined = undefined;

  constructor() {
    super(AnimaType.Pet);
  }

  override reset(): void {
    super.reset();
    this.ispet2 = 0;
    this.heroId = 0;
    this.ownerFactionId = 0;
    this.ChenghaoList = null;
  }
}
