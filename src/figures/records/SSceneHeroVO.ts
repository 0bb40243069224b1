import { AnimaType } from '../../core/kinds';
import { RoleModel } from '../../model/role/RoleModel';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneCreaturePro } from './SceneCreaturePro';

/** The data of a companion that a player has summoned. */
export class SSceneHeroVO extends SceneCreaturePro {
  swordid = 0;
  /** Id of the player who has summoned it. */
  ownerId: number | undefined = undefined;
  ChenghaoList: unknown[] | null = null;
  ownerFactionId = 0;
  /** Id of the companion's row in the tables of companions. */
  heroEnId = 0;
  /** Number of stars. */
  heroStar = 0;
  /** How much faster than normal it attacks, in ten-thousandths. */
  attackSpeed = 0;

  constructor() {
    super(AnimaType.SceneHero);
  }

  static create(clothId: number, ownerId: number): SSceneHeroVO {
    const record = new SSceneHeroVO();
    record.clothtid = clothId;
    record.ownerId = ownerId;
    return record;
  }

  override get isMine(): boolean {
    return !!this.ownerId && this.ownerId === RoleModel.ins().info.id;
  }

  override getClothFileName(): string {
    return AvatarResUtil.ins().getClothFileNameInScene(this.clothtid, this.actionValue, this.dir);
  }

  getWeaponResNameInScene(): string {
    return AvatarResUtil.ins().getWeaponResNameInScene(this.swordid, this.actionValue, this.dir);
  }

  override reset(): void {
    super.reset();
    this.ownerId = 0;
    this.ownerFactionId = 0;
    this.ChenghaoList = null;
  }
}
