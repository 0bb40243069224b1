/*
 * Counts down the player's remaining energy near the top of the stage. Showing the view and later
 * energy updates both lead to the same step, which reads `energy` and `endTime` afresh from the
 * shared model. When nothing is left, a tip appears and the view hides.
 */
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { notices } from '../../../core/notices';
import { clockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { UI_ExperienceTime } from '../../../gen/Main';
import { ExperAllMode } from './ExperAllMode';

const TOP = 100;

/** Shows in the experience dungeon how long the player's energy lasts. */
export class CountTimeView extends BaseView<UI_ExperienceTime> {
  constructor() {
    super(UI_ExperienceTime);
    this.isEsc = false;
  }

  override onShown(): void {
    this.place();
    this.scope.on(ExpCopyEvent.UPDATE_ROLE_ENERGY, this.count);
    this.count();
  }

  override onResize(): void {
    this.place();
  }

  private place(): void {
    this.setXY(Math.round((Stage.width - this.width) / 2), TOP);
  }

  private count(): void {
    const { energy, endTime } = ExperAllMode.ins();
    // With `energy` at 0 no countdown starts; the view goes straight to `end`.
    if (energy > 0) this.scope.countdown(endTime, this.showLeft, this.end);
    else this.end();
  }

  private showLeft(left: number): void {
    this.view.m_energy.text = `${left}`;
    this.view.m_energyTime.text = clockText(left);
  }

  private end(): void {
    notices.tip('精力不足,自动返回主城');
    this.hide();
  }
}
