import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { AnimaType, StateInputType } from '../../core/kinds';
import { firstBy } from '../../core/lookups';
import { around } from '../around';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneCreaturePro } from './SceneCreaturePro';

export interface SoulLevelRow {
  id: number;
  soul: number;
  soulLevel: number;
  /** Figures that go round the player: always, and from time to time. */
  ghostId: number;
  changeId: number;
  soulName: string;
  /** The item and the gold that it takes to reach the level. */
  cost1: readonly [itemId: number, count: number];
  cost2: number;
  /** Hundredths that the soul adds to the speed of attacks. */
  attackSpeed: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    SoulLevel: Table<SoulLevelRow>;
  }
}

const TEN_THOUSANDTHS = 10_000;
const SLOWEST = 0.3;

export class ScenePlayerPro extends SceneCreaturePro {
  swordid = 0;
  shieldid = 0;
  hatid = 0;
  /** Turn level. */
  zsLevel = 0;
  /** Inner force. */
  mp1 = 0;
  maxmp1 = 0;
  /** 1 male, 2 female. */
  sex = 0;
  job = 0;
  /** The merged second job. */
  job_blend = 0;
  viplevel = 0;
  /** 1 while the player leads a team. */
  group = 0;
  groupid = 0;
  titleId = 0;
  /** Effect of the wardrobe. */
  dragonid = 0;
  /** Name of the guild. */
  faction = '';
  /** Index of the name's colour; 1 to 3 for those who may be attacked in the mode of good and evil. */
  color = 0;
  footprintid: number | undefined = undefined;
  /** Level in a publisher's membership programme. */
  sardo: number | undefined = undefined;
  mount: number | undefined = undefined;
  /** Team of the flag fight: 1 red, 2 blue. */
  flagteam: number | undefined = undefined;
  meritorious: number | undefined = undefined;
  power: number | undefined = undefined;
  /** How fast attacks play; unset until the server has told a speed. */
  speedAtt: number | undefined = undefined;

  private faster = 0;
  private slower = 0;
  private card = 0;
  private soul: SoulLevelRow | null = null;

  constructor() {
    super(AnimaType.Player);
  }

  override get isMine(): boolean {
    return this.id === GConst.MYID;
  }

  /** Gain and loss of attack speed in ten-thousandths. */
  get attackSpeed(): number {
    return this.faster;
  }

  set attackSpeed(value: number) {
    this.faster = value;
    this.updateSpeed();
  }

  get attackSpeedSub(): number {
    return this.slower;
  }

  set attackSpeedSub(value: number) {
    this.slower = value;
    this.updateSpeed();
  }

  get cardid(): number {
    return this.card;
  }

  set cardid(value: number) {
    if (value > 0 && value !== this.card) this.soul = null;
    this.card = value;
  }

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
    this.group = this.color = this.cardid = this.sardo = 0;
    this.faction = '';
    this.soul = null;
  }

  /** A rider sits still whatever the mount does. */
  private get drawnAction(): number {
    return this.isMine && around.isRiding() ? StateInputType.idle : this.actionValue;
  }

  private ghostFile(id: number | undefined): string | null {
    return id ? `${id}/${AvatarResUtil.ins().getFileNameInSceneByClothIdAndDir(id, this.dir)}` : null;
  }

  private updateSpeed(): void {
    const base = Math.max(SLOWEST, 1 - this.slower / TEN_THOUSANDTHS);
    this.speedAtt = base + (this.faster / TEN_THOUSANDTHS) * base;
  }
}
