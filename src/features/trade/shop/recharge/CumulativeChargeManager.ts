import { BaseClass } from '../../../../core/BaseClass';
import { GConst } from '../../../../core/GConst';

/** The player's recharges during the present recharge event, and which rewards he has claimed. */
export class CumulativeChargeManager extends BaseClass {
  /** Total of the recharges during the event. */
  CReCharge = 0;
  /** One bit for each claimed reward. */
  CRechargeFlag = 0;

  /** Reads the server's answer: the total and the bits, separated by a comma. */
  read(text: string): void {
    const [amount = '', flags = ''] = text.split(',');
    this.CReCharge = Number.parseInt(amount, 10) || 0;
    this.CRechargeFlag = Number(flags) || 0;
    // `GConst` keeps the first total since the start of the client.
    if (GConst.cReCharge === -1) GConst.cReCharge = this.CReCharge;
  }
}
