import { BaseClass } from '../../core/BaseClass';
import { MoneyType } from '../../core/enums';
import { parseObject } from '../../core/parseJson';
import type { GameByteArray } from '../../net/GameByteArray';
import { PayInfoVO } from './PayInfoVO';
import { RoleUpdate } from './RoleUpdate';
import { RoleVo } from './RoleVo';
import { UserGotInfo } from './UserGotInfo';

/** Keeps the own player's data up to date. */
export class RoleModel extends BaseClass {
  /** The own player's data. This object is never replaced, so you can keep a reference to it. */
  readonly info = new RoleVo();
  readonly userGotInfo = new UserGotInfo();
  readonly payInfo = new PayInfoVO();

  /** Reads the own player's data: all of it (command 1400) or changes (1401). Returns false if it can't be read. */
  parser(payload: GameByteArray, command: number): boolean {
    const changes = parseObject(payload.readUTFString());
    if (!changes) return false;
    this.updateByObj(changes, command);
    return true;
  }

  updateByObj(changes: Record<string, unknown>, command = 1401): void {
    new RoleUpdate(this.info, command).apply(changes);
  }

  /** The player's gold or ingots; 0 for any other money. */
  getCoinValue(type: number): number {
    if (type === MoneyType.GOLD) return this.info.gold;
    if (type === MoneyType.VCOIN) return this.info.ingot;
    return 0;
  }
}
