const JOBS = ['无', '战士', '法师', '道士'];
const SEXES = ['无', '男', '女'];

/** Names of the numbers that characters carry. */
export class CommonMethod {
  static getJobName(job: number): string {
    return JOBS[job] ?? JOBS[0];
  }

  static getSexName(sex: number): string {
    return SEXES[sex] ?? SEXES[0];
  }
}
