import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { AnimaType, StateInputType } from '../../core/kinds';
import { firstBy } from '../../core/lookups';
import { around } from '../around';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneCreaturePro } from './SceneCreaturePro';

/** One level of a soul card (a card that a player wears, and that shows ghosts around him). */
export interface SoulLevelRow {
  id: number;
  soul: number;
  soulLevel: number;
  /** The ghost that always flies around the player. */
  ghostId: number;
  /** The ghost that appears from time to time. */
  changeId: number;
  soulName: string;
  /** The item that the level costs. */
  cost1: readonly [itemId: number, count: number];
  /** The gold that the level costs. */
  cost2: number;
  /** How much faster the player attacks, in percent. */
  attackSpeed: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    SoulLevel: Table<SoulLevelRow>;
  }
}

const TEN_THOUSANDTHS = 10_000;
/** Effects that slow the player down leave him at least this part of his attack speed. */
const SLOWEST = 0.3;

/** The data of a player on the map. */
export class ScenePlayerPro extends SceneCreaturePro {
  swordid = 0;
  shieldid = 0;
  hatid = 0;
  /** Reincarnation level. */
  zsLevel = 0;
  /** Inner force that the player has left. It is used like mana. */
  mp1 = 0;
  /** Maximum of the inner force. */
  maxmp1 = 0;
  /** 1 male, 2 female. */
  sex = 0;
  job = 0;
  /** The second job that the player has merged with the first; 0 for none. */
  job_blend = 0;
  viplevel = 0;
  /** 1 while the player leads a team. */
  group = 0;
  /** Id of the team; 0 for none. */
  groupid = 0;
  /** Id of the title above the name; 0 for none. */
  titleId = 0;
  /** Id of the effect that the player wears from the wardrobe; 0 for none. */
  dragonid = 0;
  /** Name of the guild. */
  faction = '';
  /**
   * Colour of the name, by its index in `ModeColorManager`. Players with the colours 1 to 3 may be attacked
   * in the mode of good and evil.
   */
  color = 0;
  footprintid: number | undefined = undefined;
  /** Level in the membership programme of a publisher; 0 for none. */
  sardo: number | undefined = undefined;
  /** Id of the mount; 0 when the player doesn't ride. */
  mount: number | undefined = undefined;
  /** Team in the flag fight: 1 red, 2 blue, 0 none. */
  flagteam: number | undefined = undefined;
  /** Id of the medal next to the name; 0 for none. */
  meritorious: number | undefined = undefined;
  /** Combat power. */
  power: number | undefined = undefined;
  /** How fast attacks are played; 1 is normal. `undefined` until the server has sent an attack speed. */
  speedAtt: number | undefined = undefined;

  private speedBonus = 0;
  private speedLoss = 0;
  private card = 0;
  /** The table's row for `card`, once it was looked up. */
  private soul: SoulLevelRow | null = null;

  constructor() {
    super(AnimaType.Player);
  }

  override get isMine(): boolean {
    return this.id === GConst.MYID;
  }

  /** How much faster the player attacks, in ten-thousandths. */
  get attackSpeed(): number {
    return this.speedBonus;
  }

  set attackSpeed(value: number) {
    this.speedBonus = value;
    this.updateSpeed();
  }

  /** How much slower the player attacks, in ten-thousandths. */
  get attackSpeedSub(): number {
    return this.speedLoss;
  }

  set attackSpeedSub(value: number) {
    this.speedLoss = value;
    this.updateSpeed();
  }

  /** Id of the soul card; 0 for none. */
  get cardid(): number {
    return this.card;
  }

  set cardid(value: number) {
    if (value > 0 && value !== this.card) this.soul = null;
    this.card = value;
  }

  /** The first level of the soul card, which names its ghosts; null without a card. */
  get soulCfg(): SoulLevelRow | null {
    if (this.card <= 0) return null;
    this.soul ??= firstBy(ConfigData.ins().SoulLevel, { soul: this.card, soulLevel: 1 }) ?? null;
    return this.soul;
  }

  override getClothFileName(): string {
    return AvatarResUtil.ins().getClothFileNameInScene(this.clothtid, this.drawnAction, this.dir);
  }

  getWeaponResNameInScene(): string {
    return AvatarResUtil.ins().getWeaponResNameInScene(this.swordid, this.drawnAction, this.dir);
  }

  getShieldResNameInScene(): string {
    return AvatarResUtil.ins().getShieldResNameInScene(this.shieldid, this.drawnAction, this.dir);
  }

  getHatResNameInScene(): string {
    return AvatarResUtil.ins().getHatName(this.hatid, this.dir);
  }

  getGostLoopPlayFileName(): string | null {
    return this.ghostFile(this.soulCfg?.ghostId);
  }

  getGostGapPlayFileName(): string | null {
    return this.ghostFile(this.soulCfg?.changeId);
  }

  override reset(): void {
    super.reset();
    this.group = 0;
    this.color = 0;
    this.cardid = 0;
    this.sardo = 0;
    this.faction = '';
    this.soul = null;
  }

  /** The action that the body shows. The own player sits still on his mount, even while the mount walks. */
  private get drawnAction(): number {
    return this.isMine && around.isRiding() ? StateInputType.idle : this.actionValue;
  }

  private ghostFile(id: number | undefined): string | null {
    return id ? `${id}/${AvatarResUtil.ins().getFileNameInSceneByClothIdAndDir(id, this.dir)}` : null;
  }

  private updateSpeed(): void {
    const base = Math.max(SLOWEST, 1 - this.speedLoss / TEN_THOUSANDTHS);
    this.speedAtt = base + (this.speedBonus / TEN_THOUSANDTHS) * base;
  }
}
