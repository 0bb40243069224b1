import { featurePopups } from './windows/featurePopups';

const JOBS = ['无', '战士', '法师', '道士'];
const SEXES = ['无', '男', '女'];

/** Names of the numbers that characters carry, and a pop-up that several features open. */
export class CommonMethod {
  static getJobName(job: number): string {
    return JOBS[job] ?? JOBS[0];
  }

  static getSexName(sex: number): string {
    return SEXES[sex] ?? SEXES[0];
  }

  static alertZhuJiuYin(): void {
    const card = featurePopups.get('NumbnessCardWin');
    card?.show();
  }
}
