/*
 * Makes the card window and the rising burst text available by window number, and the two burst
 * pop-ups by name. The pop-ups, the service and the red dot are passed as functions, so none of
 * them is built or computed here.
 */
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { DragonAlert } from './DragonAlert';
import { DragonGetTips } from './DragonGetTips';
import { DragonItemAlert } from './DragonItemAlert';
import { PrivilegeCardService } from './PrivilegeCardService';
import { PrivilegeCardWin } from './PrivilegeCardWin';

/** Registers the privilege cards, and the pop-ups about super bursts (drops of especially valuable items). */
export function contribute(): void {
  const { windows, icons, services } = registries;
  windows.register(GConst.WINDOW_MODULE_PRIVILEGECARD, PrivilegeCardWin);
  windows.register(GConst.WINDOW_GET_ALERT_TIPS, DragonGetTips);
  featurePopups.register('DragonAlert', () => new DragonAlert());
  featurePopups.register('DragonItemAlert', () => new DragonItemAlert());
  // The service's constructor attaches the handlers for card states and renewal offers, so it has
  // to be created before either message can be handled.
  services.add('cards of privilege', () => PrivilegeCardService.ins());
  icons.add(
    GConst.WINDOW_MODULE_PRIVILEGECARD,
    { hasRed: () => PrivilegeCardModel.ins().checkRedPoint() },
    GameEvent.UPDATE_PRIVILEGE_CARD,
  );
}
