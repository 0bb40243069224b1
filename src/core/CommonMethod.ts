import type { UiWindow } from '../toolkit';
import { popups } from './popups';

const JOBS = ['无', '战士', '法师', '道士'];
const SEXES = ['无', '男', '女'];

/** Names of the numbers that characters carry, and a pop-up that several features open. */
export class CommonMethod {
  /** Makes the window of the paralysis trial card (`NumbnessCardWin`); the feature that has it says how. */
  static makeTrialCard: () => UiWindow | null = () => null;
  private static trialCard: UiWindow | null = null;

  static getJobName(job: number): string {
    return JOBS[job] ?? JOBS[0];
  }

  static getSexName(sex: number): string {
    return SEXES[sex] ?? SEXES[0];
  }

  static alertZhuJiuYin(): void {
    CommonMethod.trialCard ??= CommonMethod.makeTrialCard();
    if (CommonMethod.trialCard) popups.show(CommonMethod.trialCard);
  }
}
