import { registries } from '../../core/registries';
import { BattleManager } from './BattleManager';
import { answerFights } from './replies';

/** Brings the fights. */
export function contribute(): void {
  registries.services.add('fights', answerFights);
  // Knows from the start when nobody looks at the page.
  registries.services.add('fights as they show', () => BattleManager.ins());
}
