import { featurePopups } from '../../core/windows/featurePopups';
import { PopItemTips } from './PopItemTips';
import { RewardBoxView } from './RewardBoxView';
import { RewardTweenAlert } from './RewardTweenAlert';

/** Makes the pop-ups about items known, which cells open everywhere. */
export function registerItemPopups(): void {
  featurePopups.register('PopItemTips', () => new PopItemTips());
  featurePopups.register('RewardBoxView', () => new RewardBoxView());
  featurePopups.register('RewardTweenAlert', () => new RewardTweenAlert());
}
