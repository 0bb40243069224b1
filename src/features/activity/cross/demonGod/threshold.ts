import { ConfigData } from '../../../../core/ConfigData';
import { CrossModel } from '../CrossModel';

/** Row of `CommonParams`. */
const THRESHOLD = 17;

/** The share of the highest damage that earns a reward, in percent; special days have their own. */
export function threshold(): number {
  const { Params = [], Params2 = [] } = ConfigData.ins().CommonParams[THRESHOLD] ?? {};
  return Math.trunc(Number(CrossModel.ins().isYaoFirst() ? Params2[0] : Params[0]) || 0);
}
