import { GConst } from '../../core/GConst';
import { openFacts } from '../../core/opening/openFacts';
import { registries } from '../../core/registries';
import { BenefitsView } from './BenefitsView';
import { answerBenefits } from './replies';
import { SevenDayAwardView } from './SevenDayAwardView';
import { SevenDayModel } from './SevenDayModel';

/** Brings the daily rewards. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODEULE_BENEFITS, BenefitsView);
  registries.windows.register(GConst.WINDOW_MODULE_LOGIN_REWARD, SevenDayAwardView);
  openFacts.hasSevenDayReward = () => SevenDayModel.ins().isSevenDayOver();
  registries.services.add(47, 'daily rewards', answerBenefits);
}
