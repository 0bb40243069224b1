import { BaseClass } from '../../core/BaseClass';
import { CopyType } from '../../core/enums';
import { CommonCopyEvent } from '../../core/events/CommonCopyEvent';
import { Observer } from '../../core/Observer';

/**
 * Dungeons where the player fights for a goal against time. He enters them on purpose, and loses nothing by dying
 * there.
 */
const OWN_FIGHTS: readonly CopyType[] = [
  CopyType.Experience,
  CopyType.Tower,
  CopyType.SkyTower,
  CopyType.TeamTower,
  CopyType.PersonalMap,
  CopyType.Mirrors,
];

/** Knows in which kind of dungeon or activity the player is. The kind is `Unknown` when he is in none. */
export class CopyTypeModel extends BaseClass {
  private type = CopyType.Unknown;

  get copyType(): CopyType {
    return this.type;
  }

  set copyType(type: CopyType) {
    if (type === this.type) return;
    this.type = type;
    Observer.ins().notify(CommonCopyEvent.COPY_TYPE_UPDATE);
  }

  isInCopy(): boolean {
    return this.type !== CopyType.Unknown;
  }

  /** Whether the player is in a dungeon where he must not be led away from a fight. */
  isInOwnFight(): boolean {
    return OWN_FIGHTS.includes(this.type);
  }

  isInSpecifyCopy(type: CopyType): boolean {
    return this.type === type;
  }
}
