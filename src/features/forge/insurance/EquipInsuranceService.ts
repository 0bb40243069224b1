/*
 * Sends a piece's id to the server and turns an answer of 0 into the success event. Other answers
 * raise no event, so the window then keeps its choice.
 */
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { EquipInsuranceEvent } from './EquipInsuranceEvent';

/** Asks the server to insure pieces. */
export class EquipInsuranceService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C1717);
    this.regNetMsg(Commands.C1717, (_command, payload) => {
      if (payload.readByte() === 0) this.notify(EquipInsuranceEvent.EQUIP_INSURANCE_SUCCESS);
    });
  }

  insure(itemId: number): void {
    this.sendToServer(Commands.C1717, this.getBytes().writeInt32(itemId));
  }
}
