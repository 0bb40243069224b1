import { BaseClass } from '../../core/BaseClass';
import { MoneyType } from '../../core/enums';
import { parseObject } from '../../core/parseJson';
import type { GameByteArray } from '../../net/GameByteArray';
import { PayInfoVO } from './PayInfoVO';
import { RoleUpdate } from './RoleUpdate';
import { RoleVo } from './RoleVo';
import { UserGotInfo } from './UserGotInfo';

/** Holds the own role's record and keeps it at what the server says. */
export class RoleModel extends BaseClass {
  /** Never replaced: everybody may keep it. */
  readonly info = new RoleVo();
  readonly userGotInfo = new UserGotInfo();
  readonly payInfo = new PayInfoVO();

  /** Applies the record that command 1400 (whole) or 1401 (changes) carries; false when it can't be read. */
  parser(payload: GameByteArray, command: number): boolean {
    const changes = parseObject(payload.readUTFString());
    if (!changes) return false;
    this.updateByObj(changes, command);
    return true;
  }

  updateByObj(changes: Record<string, unknown>, command = 1401): void {
    new RoleUpdate(this.info, command).apply(changes);
  }

  getCoinValue(type: number): number {
    if (type === MoneyType.GOLD) return this.info.gold;
    if (type === MoneyType.VCOIN) return this.info.ingot;
    return 0;
  }
}
