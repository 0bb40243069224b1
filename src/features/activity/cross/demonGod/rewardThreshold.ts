import { ConfigData } from '../../../../core/ConfigData';
import { CrossModel } from '../CrossModel';

/** Row of `CommonParams` with the percentage: `Params2` on special days, `Params` on ordinary ones. */
const THRESHOLD_ROW = 17;

/**
 * How much damage a player must do to get a reward for the fight with the demon god, in percent of the highest damage.
 */
export function rewardThreshold(): number {
  const { Params = [], Params2 = [] } = ConfigData.ins().CommonParams[THRESHOLD_ROW] ?? {};
  const percent = CrossModel.ins().isYaoFirst() ? Params2[0] : Params[0];
  return Math.trunc(Number(percent) || 0);
}
