/*
 * Shows one companion's look on a single avatar, which the first `show` creates, later calls dress
 * again and `clear` recycles.
 */
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { Holder } from '../../../toolkit';

/** A companion's figure in a window, behind the effects that play at its place. */
export class HeroFigure {
  private avatar: UIAvatar | null = null;
  private shown = '';

  constructor(private readonly place: Holder) {}

  show({ heroModel, weapon }: { heroModel: number; weapon: number }): void {
    const look = `${heroModel} ${weapon}`;
    if (look === this.shown) return;
    this.shown = look;
    this.avatar ??= PoolAnimation.createUIAvatar();
    this.place.addChildAt(this.avatar, 0);
    this.avatar.setClothId(heroModel);
    this.avatar.setWeaponId(weapon);
  }

  clear(): void {
    this.avatar?.recycle();
    // Without this, `??=` in the next `show` would keep the recycled avatar instead of creating
    // one.
    this.avatar = null;
    this.shown = '';
  }
}
