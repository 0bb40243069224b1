import { BaseClass } from '../../../../core/BaseClass';
import { GConst } from '../../../../core/GConst';

/** What the player has recharged in the programme that runs, and which of its steps were taken. */
export class CumulativeChargeManager extends BaseClass {
  CReCharge = 0;
  CRechargeFlag = 0;

  /** Reads the amount and the bits, with a comma between them. */
  take(text: string): void {
    const [amount = '', flags = ''] = text.split(',');
    this.CReCharge = Number.parseInt(amount, 10) || 0;
    this.CRechargeFlag = Number(flags) || 0;
    // What the run began with.
    if (GConst.cReCharge === -1) GConst.cReCharge = this.CReCharge;
  }
}
