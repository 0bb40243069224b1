import { MovieUIType } from '../../../../core/kinds';
import type { UIAvatar } from '../../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../../figures/PoolAnimation';
import type { Holder } from '../../../../toolkit';
import type { BossRow } from '../records';

const UNMOVED = { x: 0, y: 0, scaleX: 1, scaleY: 1 };

/** A boss that stands in a window. */
export class BossFigure {
  private avatar: UIAvatar | null = null;

  constructor(private readonly holder: Holder) {}

  show({ mod, bossFightXY }: BossRow): void {
    this.avatar ??= PoolAnimation.createUIAvatar();
    const [x, y, scaleX, scaleY] = bossFightXY.split(',').map(Number);
    Object.assign(this.avatar, { x, y, scaleX, scaleY });
    this.holder.node = this.avatar;
    this.avatar.setClothId(mod, MovieUIType.MonsterUI);
    this.avatar.setWeaponId(0);
  }

  clear(): void {
    this.holder.node = null;
    // The next to take it from the pool expects it as it was.
    if (this.avatar) Object.assign(this.avatar, UNMOVED).recycle();
    this.avatar = null;
  }
}
