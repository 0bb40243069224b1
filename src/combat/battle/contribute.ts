import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { ReviveView } from '../revive/ReviveView';
import { BattleService } from './BattleService';

/** Brings the fights, and the window for those who lose them. */
export function contribute(): void {
  registries.services.add(29, 'fights', () => BattleService.ins());
  registries.windows.register(GConst.WINDOW_MODULE_REVIVEVIEW, ReviveView);
}
