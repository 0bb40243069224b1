import { GConst } from '../../core/GConst';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { journey } from '../../model/map/journey';
import { waysOut } from '../../ui/copies/copyKinds';
import { isActivityMap } from '../../ui/joinRoutes';

/** Whoever bathes, is in a copy or has paid for his stay isn't taken to his task unasked. */
export function mayBeLedAway(): boolean {
  const isAway =
    CopyTypeModel.ins().isInCopy() || isActivityMap() || waysOut.some((find) => find(GConst.curSceneId));
  return journey.isFree && !isAway;
}
