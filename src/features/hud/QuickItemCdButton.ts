import { UI_PopItemUse2 } from '../../gen/Main';
import { Cooldown } from '../../ui/cells/Cooldown';

const REST_MS = 500;

/** A button of the bottom bar that rests for a moment after each use. */
export class QuickItemCdButton extends UI_PopItemUse2 {
  private cooldown!: Cooldown;

  get isCding(): boolean {
    return this.cooldown.isRunning;
  }

  playCD(): void {
    if (!this.isCding) this.cooldown.start(REST_MS);
  }

  override dispose(): void {
    this.cooldown.stop();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.cooldown = Cooldown.over(this.m_cdMask, this.m_cdtxt);
  }
}
