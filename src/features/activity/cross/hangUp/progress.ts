import { AchievementModel } from './AchievementModel';
import { type AchievementVO, AchieveState, HANG_UP_TIME } from './AchievementVO';

/** The one whose seconds are shown as such. */
const IN_SECONDS = 81;

/** How far a row is by now: time on the maps goes on by itself. */
export const reached = (row: AchievementVO): number =>
  Math.floor(row.achieveNum + (row.type === HANG_UP_TIME ? AchievementModel.ins().sinceEntry : 0));

/** How far it is, of how much: times in minutes. */
export function progressText(row: AchievementVO): string {
  const isTime = row.type === HANG_UP_TIME && row.id !== IN_SECONDS;
  const show = (value: number) => (isTime ? Math.floor(value / 60) : value);
  const done = row.achieveState === AchieveState.open ? reached(row) : row.needNum;
  return `${show(done)}/${show(row.needNum)}`;
}
