import { GConst } from '../../core/GConst';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { journey } from '../../model/map/journey';
import { waysOut } from '../../ui/copies/copyKinds';
import { isActivityMap } from '../../ui/joinRoutes';

/**
 * Whether a task may take the player off this map without asking him. It may not while he is in a dungeon, takes part
 * in an activity, escorts a cart, or uses up minutes that he has paid for.
 */
export function canLeaveForTask(): boolean {
  if (!journey.isFree || CopyTypeModel.ins().isInCopy() || isActivityMap()) return false;
  const hasExitButton = waysOut.some((find) => find(GConst.curSceneId) !== undefined);
  return !hasExitButton;
}
