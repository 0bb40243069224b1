import { registries } from '../../../core/registries';
import { InvestService } from './InvestService';

/** Brings investments. */
export function contribute(): void {
  registries.services.add(47, 'investments', () => InvestService.ins());
  registries.startGame.add(22, 'investments', () => InvestService.ins().sendM2504());
}
