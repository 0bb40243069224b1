import { UI_PopItemUse2 } from '../../gen/Main';
import { Cooldown } from '../../ui/cells/Cooldown';

const COOLDOWN_MS = 500;

/** A button in the bottom bar that can't be clicked again for a moment after each click. */
export class QuickItemCdButton extends UI_PopItemUse2 {
  private cooldown!: Cooldown;

  /** Whether the player must still wait until he can click the button again. */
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

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_PopItemUse2.URL]: QuickItemCdButton;
  }
}
