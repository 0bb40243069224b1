import { registries } from '../../core/registries';
import { BattleManager } from './BattleManager';
import { answerFights } from './replies';

export function contribute(): void {
  registries.services.add('fights', answerFights);
  // Created at the start, because it must know whether the page is hidden.
  registries.services.add('fights as they show', () => BattleManager.ins());
}
