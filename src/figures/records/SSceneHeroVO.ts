import { AnimaType } from '../../core/kinds';
import { RoleModel } from '../../model/role/RoleModel';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneCreaturePro } from './SceneCreaturePro';

/** A companion that a player has summoned. */
export class SSceneHeroVO extends SceneCreaturePro {
  swordid = 0;
  ownerId: number | undefined = undefined;
  ChenghaoList: unknown[] | null = null;
  ownerFactionId = 0;
  /** Its row in the companions' tables. */
  heroEnId = 0;
  heroStar = 0;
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
    this.ownerId = this.ownerFactionId = 0;
    this.ChenghaoList = null;
  }
}
