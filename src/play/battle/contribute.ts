import { GConst } from '../../core/GConst';
import { registries } from '../../core/registries';
import { ReviveView } from '../../features/revive/ReviveView';
import { BattleManager } from './BattleManager';
import { answerFights } from './replies';

/** Brings the fights, and the window for those who lose them. */
export function contribute(): void {
  registries.services.add(29, 'fights', answerFights);
  // Knows from the start when nobody looks at the page.
  registries.services.add(29, 'fights as they show', () => BattleManager.ins);
  registries.windows.register(GConst.WINDOW_MODULE_REVIVEVIEW, ReviveView);
}
