/*
 * Passes magic weapon requests to the server and its answers on to the client. A raise is answered
 * by a bare status, which leaves the stored levels alone; they change when a C2576 message
 * replaces the model's whole list.
 */
import { operationEvents } from '../../../core/events/operationEvents';
import { MagicWeaponEvent } from '../../../core/events/StuntEvent';
import { VipEvent } from '../../../core/events/VipEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { MagicWeaponModel } from './MagicWeaponModel';

/** Sends the requests for magic weapons, and handles the server's answers. */
export class MagicWeaponService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2575);
    this.regNetMsg(Commands.C2575, this.onRaised);
    this.regNetMsg(Commands.C2576, this.onWeapons);
  }

  /** Raises a weapon by one level. */
  raise(type: number): void {
    this.sendToServer(Commands.C2575, this.getBytes().writeInt32(type));
  }

  askForWeapons(): void {
    this.sendToServer(Commands.C2576);
  }

  private onRaised(_command: number, payload: GameByteArray): void {
    // Zero means success. For other values no event goes out.
    if (payload.readUint8() === 0) this.notify(MagicWeaponEvent.MAGIC_WEAPON_LEVEL_UPDATE);
  }

  private onWeapons(_command: number, payload: GameByteArray): void {
    const read = () => ({ type: payload.readUint32(), level: payload.readUint32() });
    // The count comes first, then the pairs, then the kills, so the list must be read before
    // `initData` reads on.
    const weapons = payload.readList(payload.readUint32(), read);
    MagicWeaponModel.ins().initData(payload.readUint32(), weapons);
    // The model is filled before the events go out, so that listeners find the new levels in it.
    this.notify(MagicWeaponEvent.MAGIC_WEAPON_DATA_REFRESH);
    this.notify(operationEvents.THE_RED_UPDATE);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
    this.notify(VipEvent.GET_VIP_INFO);
  }
}
