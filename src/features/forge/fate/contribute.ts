import { neighbours } from '../../../model/neighbours';
import { FateEquipUtil } from './FateEquipUtil';

/** Brings fate items, whose powers melt into what is worn. */
export function contribute(): void {
  Object.assign(neighbours.forge, {
    getMingyunTipsById: (itemId: number) => FateEquipUtil.ins().getMingyunTipsById(itemId),
  });
}
