import { ConfigData, type Table } from '../../core/ConfigData';
import { AnimaType } from '../../core/kinds';
import { RoleModel } from '../../model/role/RoleModel';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import type { AppearHead } from './SceneBaseVO';
import { SceneCreaturePro } from './SceneCreaturePro';

export interface CreatureProtoRow {
  entry: number;
  name: string;
  /** Page of the head bar's colours. */
  colorId?: number;
  /** Other than 0: an effect lies under its feet. */
  atlasId?: number;
  antiZhanshaShow?: number;
  /** How the boss window shows its health: 0 not at all, 1 as one bar, from 2 on in layers. */
  bloodId?: number;
  /** Its branded shield comes first. */
  shield?: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CreatureProto: Table<CreatureProtoRow>;
  }
}

export class SceneMonsterPro extends SceneCreaturePro {
  /** 0 for an ordinary monster. */
  bosstype = 0;
  isBoss = false;
  /** Role that summoned it; 0 for none. */
  ownerId = 0;
  /** Player that the kill belongs to. */
  belongId = 0;
  swordid = 0;
  shieldid = 0;
  /** The branded shield, and the server's second until which it is broken. */
  yaoShuangDunId = 0;
  yaoShuangDunTime = 0;
  /** Health bars of a boss. */
  monsterhealthnum: number | undefined = undefined;
  monsterhealth: number | undefined = undefined;
  private row: { entry: number; cfg: CreatureProtoRow | undefined } | null = null;

  constructor(kind = AnimaType.Monster) {
    super(kind);
  }

  override get isMine(): boolean {
    return this.ownerId > 0 && this.ownerId === RoleModel.ins().info.id;
  }

  /** Its row of the table of creatures. */
  get cfg(): CreatureProtoRow | undefined {
    const { entry } = this;
    if (!entry) return undefined;
    if (this.row?.entry !== entry) this.row = { entry, cfg: ConfigData.ins().CreatureProto[entry] };
    return this.row.cfg;
  }

  /** From another monster's record it takes what windows show of a boss. */
  override copyBasePro(source: AppearHead | SceneMonsterPro): void {
    super.copyBasePro(source);
    if (!(source instanceof SceneMonsterPro)) return;
    const { bosstype, name, level, hp, maxhp, monsterhealthnum, isBoss, monsterhealth, ownerId } = source;
    Object.assign(this, {
      bosstype,
      name,
      level,
      hp,
      maxhp,
      monsterhealthnum,
      isBoss,
      monsterhealth,
      ownerId,
    });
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
    this.entry = this.ownerId = this.bosstype = 0;
  }
}

/** A pet that follows its owner. */
export class SScenePetVO extends SceneMonsterPro {
  /** The server's own; the client only keeps them. */
  heroId = 0;
  ispet2 = 0;
  ChenghaoList: unknown[] | null = null;
  ownerFactionId = 0;
  team: number | undefined = undefined;

  constructor() {
    super(AnimaType.Pet);
  }

  override reset(): void {
    super.reset();
    this.ispet2 = this.heroId = this.ownerFactionId = 0;
    this.ChenghaoList = null;
  }
}
