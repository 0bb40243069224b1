import { BaseClass } from '../../core/BaseClass';
import { CopyType } from '../../core/enums';
import { CommonCopyEvent } from '../../core/events/CommonCopyEvent';
import { Observer } from '../../core/Observer';

/** Copies that nobody enters unasked: one fights there for a goal and against time, and loses nothing by falling. */
const OWN_FIGHTS: readonly CopyType[] = [
  CopyType.Experience,
  CopyType.Tower,
  CopyType.SkyTower,
  CopyType.TeamTower,
  CopyType.PersonalMap,
  CopyType.Mirrors,
];

/** The copy in which the player is. */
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

  isInOwnFight(): boolean {
    return OWN_FIGHTS.includes(this.type);
  }

  isInSpecifyCopy(type: CopyType): boolean {
    return this.type === type;
  }
}
