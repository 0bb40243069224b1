import { GConst } from '../../core/GConst';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneBasePro } from './SceneBaseVO';

/** Buff, milliseconds left when it was received, and the server's second at which it ends. */
export type BuffEntry = [id: number, left: number, end: number];

/** Whatever moves and fights. */
export class SceneCreaturePro extends SceneBasePro {
  serverId = 0;
  /** Milliseconds that a step of one cell takes. */
  movespeed: number = GConst.TIME_MOVE_ONCE;
  level = 0;
  guildid = 0;
  hp = 0;
  maxhp = 0;
  mp = 0;
  maxmp = 0;
  /** Bits of the states that keep it from acting. */
  moveState = 0;
  skinId = 0;
  buffList: BuffEntry[] | undefined = undefined;
  private cloth = 0;

  /** Look of the body; its folder has the same number. */
  get clothtid(): number {
    return this.cloth;
  }

  set clothtid(value: number) {
    this.cloth = value;
    this.resID = value;
  }

  /** Whether it is the own player or belongs to it. */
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
