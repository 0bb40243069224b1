import { AchievementModel } from './AchievementModel';
import { type AchievementVO, AchieveState, HANG_UP_TIME } from './AchievementVO';

/** The one whose seconds are shown as such. */
const IN_SECONDS = 81;

/** How far it is, of how much: times in minutes. */
export function progressText(row: AchievementVO): string {
  const model = AchievementModel.ins();
  const isTime = row.type === HANG_UP_TIME && row.id !== IN_SECONDS;
  const show = (value: number) => (isTime ? Math.floor(value / 60) : value);
  const done = model.stateOf(row) === AchieveState.open ? model.reached(row) : row.needNum;
  return `${show(done)}/${show(row.needNum)}`;
}
