/*
 * Ties the VIP window, its service, the first request and the red dot to the shared registries.
 */
import { VipEvent } from '../../../core/events/VipEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { VipModel } from './VipModel';
import { VipService } from './VipService';
import { VipWin } from './VipWin';

/** Registers the VIP levels, which players reach with tasks. */
export function contribute(): void {
  const { windows, icons, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_VIPWINDOW, VipWin);
  services.add('ranks', () => VipService.ins());
  // The answer fills `VipModel`; until then its level is 0 and its lists are empty.
  enterGameScene.add('ranks', () => VipService.ins().askForInfo());
  // Task progress also depends on role data, such as the player's level, so VIP info alone doesn't
  // settle the dot.
  icons.add(
    GConst.WINDOW_MODULE_VIPWINDOW,
    { hasRed: () => VipModel.ins().hasRed() },
    VipEvent.GET_VIP_INFO,
    MyDetailService.MYDETAIL_INFO_UPDATE,
  );
}
