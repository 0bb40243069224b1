import { registries } from '../../../core/registries';
import { dayData } from '../../../model/day/dayData';
import { DailyRechargeModel } from './DailyRechargeModel';
import { DailyRechargeService } from './DailyRechargeService';

/** Brings the rewards for recharging. */
export function contribute(): void {
  registries.services.add(47, 'recharge rewards', () => DailyRechargeService.ins());
  dayData.received.add(({ rechargeFlag }) => DailyRechargeModel.ins().setFlag(rechargeFlag));
  dayData.begun.add(() => DailyRechargeService.ins().reqCMDC2568());
}
