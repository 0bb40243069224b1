/*
 * Enters a window under its id and an answering function under service 47 in registries shared
 * with other code.
 */
import { GConst } from '../core/GConst';
import { registries } from '../core/registries';
import { BenefitsView } from './BenefitsView';
import { answerBenefits } from './replies';

/** Brings the daily rewards. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODEULE_BENEFITS, BenefitsView);
  registries.services.add(47, 'daily rewards', answerBenefits);
}
