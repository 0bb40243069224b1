import { featurePopups } from '../../core/windows/featurePopups';
import { PopItemTips } from './PopItemTips';
import { RewardBoxView } from './RewardBoxView';
import { RewardTweenAlert } from './RewardTweenAlert';

/** Registers the pop-ups for items and rewards, so that every feature can open them by their names. */
export function registerItemPopups(): void {
  featurePopups.register('PopItemTips', () => new PopItemTips());
  featurePopups.register('RewardBoxView', () => new RewardBoxView());
  featurePopups.register('RewardTweenAlert', () => new RewardTweenAlert());
}
