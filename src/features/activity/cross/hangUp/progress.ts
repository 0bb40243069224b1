import { AchievementModel } from './AchievementModel';
import { type AchievementVO, AchieveState, HANG_UP_TIME } from './AchievementVO';

/** Id of the only achievement whose time is shown in seconds. All others show minutes. */
const SHOWN_IN_SECONDS = 81;

/** The progress of an achievement as a text: the present count and the needed one, such as 3/10. */
export function progressText(achievement: AchievementVO): string {
  const model = AchievementModel.ins();
  const isInMinutes = achievement.type === HANG_UP_TIME && achievement.id !== SHOWN_IN_SECONDS;
  const format = (value: number) => (isInMinutes ? Math.floor(value / 60) : value);
  const isOpen = model.stateOf(achievement) === AchieveState.open;
  const count = isOpen ? model.countOf(achievement) : achievement.needNum;
  return `${format(count)}/${format(achievement.needNum)}`;
}
