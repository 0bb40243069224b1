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

/** Brings the cards of privilege, and the pop-ups of super bursts. */
export function contribute(): void {
  const { windows, icons, services } = registries;
  const model = () => PrivilegeCardModel.ins();
  windows.register(GConst.WINDOW_MODULE_PRIVILEGECARD, PrivilegeCardWin);
  windows.register(GConst.WINDOW_GET_ALERT_TIPS, DragonGetTips);
  featurePopups.register('DragonAlert', () => new DragonAlert());
  featurePopups.register('DragonItemAlert', () => new DragonItemAlert());
  services.add('cards of privilege', () => PrivilegeCardService.ins());
  icons.add(
    GConst.WINDOW_MODULE_PRIVILEGECARD,
    { hasRed: () => model().checkRedPoint() },
    GameEvent.UPDATE_PRIVILEGE_CARD,
  );
}
