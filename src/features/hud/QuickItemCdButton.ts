import { UI_PopItemUse2 } from '../../gen/Main';
import { Cooldown } from '../../ui/cells/Cooldown';

const COOLDOWN_MS = 500;

/** A button of the bottom bar with a short cooldown after each click. */
export class QuickItemCdButton extends UI_PopItemUse2 {
  private cooldown!: Cooldown;

  /** Whether the cooldown is running. */
  get isCding(): boolean {
    return this.cooldown.isRunning;
  }

  playCD(): void {
    if (!this.isCding) this.cooldown.start(COOLDOWN_MS);
  }

  override dispose(): void {
    this.cooldown.stop();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.cooldown = Cooldown.over(this.m_cdMask, this.m_cdtxt);
  }
}
