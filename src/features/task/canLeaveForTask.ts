import { GConst } from '../../core/GConst';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { journey } from '../../model/map/journey';
import { waysOut } from '../../ui/copies/copyKinds';
import { isActivityMap } from '../../ui/joinRoutes';

/**
 * Whether a task may move the player to another map without a question. It may not while he is in a dungeon, in an
 * activity, escorting a cart, or in a place where he pays for each minute.
 */
export function canLeaveForTask(): boolean {
  if (!journey.isFree || CopyTypeModel.ins().isInCopy() || isActivityMap()) return false;
  const hasExitButton = waysOut.some((find) => find(GConst.curSceneId) !== undefined);
  return !hasExitButton;
}
