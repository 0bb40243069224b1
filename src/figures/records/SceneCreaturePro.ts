import { GConst } from '../../core/GConst';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneBasePro } from './SceneBaseVO';

/**
 * A buff: its id, the milliseconds that were left when the message arrived, and the server time in seconds
 * at which it ends.
 */
export type BuffEntry = [id: number, left: number, end: number];

/** The data of a figure: a player, monster, companion, pet or NPC. */
export class SceneCreaturePro extends SceneBasePro {
  serverId = 0;
  /** Milliseconds that a step of one cell takes. */
  movespeed: number = GConst.TIME_MOVE_ONCE;
  level = 0;
  /** Id of the guild; 0 for none. */
  guildid = 0;
  hp = 0;
  maxhp = 0;
  mp = 0;
  maxmp = 0;
  /** The `SKillStateEnum` states that it is in, as bits; for example paralysed or silenced. */
  moveState = 0;
  skinId = 0;
  buffList: BuffEntry[] | undefined = undefined;
  private cloth = 0;

  /** Id of the look of its body. */
  get clothtid(): number {
    return this.cloth;
  }

  set clothtid(value: number) {
    this.cloth = value;
    this.resID = value;
  }

  /** Whether the figure is the own player, or belongs to him. */
  get isMine(): boolean {
    return false;
  }

  override getClothFileName(): string {
    return `${this.cloth}_${AvatarResUtil.ins().getDrawnAction(this.dir, this.actionValue)}`;
  }

  getShadowUrl(): string {
    return `shadow_0_${AvatarResUtil.ins().getDrawnAction(this.dir, this.actionValue)}`;
  }

  override reset(): void {
    super.reset();
    this.clothtid = 0;
    this.state = 0;
  }
}
