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

/** Brings the smithy, where what is worn is strengthened and quenched. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_NEW_STRENTH, StrengthAllWin);
  registries.icons.add(GConst.WINDOW_MODULE_NEW_STRENTH, {
    // What can be strengthened matters only while there is an icon for it.
    setSeen(isSeen) {
      if (isSeen) StrengthenModel.ins().start();
      StrengthenModel.ins().redSleep(!isSeen);
    },
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.Forging) === true,
  });
  let done: EquipTransferAlert | undefined;
  Observer.ins().register(EquipTransferEvent.SHOW_TRANSFER_ALERT, StrengthenModel, (item) => {
    done ??= new EquipTransferAlert();
    done.open(item as SItem);
  });
  registries.firstMap.add('strengthening', () => {
    StrengthenModel.ins().initCfg();
    StrengthAllService.ins().askForLevels();
    StrengthAllService.ins().askForQuenching();
  });
}
