/*
 * Connects the window for strengthening with the shared registries and the observer. `contribute`
 * just hands over a class and callbacks; the pop-up, the requests for levels and the checks for
 * red dots wait until those callbacks run.
 */
import { EquipTransferEvent } from '../../../core/events/EquipTransferEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import type { SItem } from '../../../model/item/SItem';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { EquipTransferAlert } from './EquipTransferAlert';
import { StrengthAllService } from './StrengthAllService';
import { StrengthAllWin } from './StrengthAllWin';

/** Registers the window in which the player strengthens and quenches his equipment. */
export function contribute(): void {
  const { windows, icons, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_NEW_STRENTH, StrengthAllWin);
  icons.add(GConst.WINDOW_MODULE_NEW_STRENTH, {
    setSeen: watchLevels,
    // Any state other than `true`, such as undefined, counts as no red dot.
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.Forging) === true,
  });
  let popup: EquipTransferAlert | undefined;
  Observer.ins().register(EquipTransferEvent.SHOW_TRANSFER_ALERT, StrengthenModel, (item) => {
    // The first event creates the pop-up, and later events reuse it. The cast checks nothing, so
    // whoever sends the event must pass an `SItem`.
    popup ??= new EquipTransferAlert();
    popup.open(item as SItem);
  });
  firstMap.add('strengthening', () => {
    StrengthenModel.ins().initCfg();
    StrengthAllService.ins().askForLevels();
    StrengthAllService.ins().askForQuenching();
  });
}

/** Checks for red dots only while the icon of the window is visible. */
function watchLevels(isIconVisible: boolean): void {
  // On `true`, `start()` runs before `redSleep(false)`; on `false`, just `redSleep(true)` runs.
  if (isIconVisible) StrengthenModel.ins().start();
  StrengthenModel.ins().redSleep(!isIconVisible);
}
