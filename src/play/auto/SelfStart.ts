import { StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { EscortModel } from '../../model/map/EscortModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';

/** Whether the own player does nothing. */
export const isIdle = (): boolean => BaseSceneManager.myPlayer?.getStateInput() === StateInputType.idle;

/**
 * Starts the automatic fight by itself: soon after the player has come to a map, or when he has been idle for a
 * while.
 */
export class SelfStart {
  /** Seconds for which the player must be idle before the fight starts on this map; 0 where it never does. */
  restSeconds = 0;
  /** Whether the fight that will start waits for the end of an idle time, not for an arrival. */
  private isAfterRest = false;
  /** Whether a fight will start. */
  private isDue = false;

  constructor(private readonly start: () => void) {}

  /**
   * Runs when the player has begun or stopped doing something. Returns true if he is idle and the fight will start
   * after a while.
   */
  onOwnAction(): boolean {
    const isWanted = SettingModel.ins().data.timeAutoAwakOnHook && !EscortModel.ins().followsCart;
    if (this.restSeconds > 0 && !lead.isRunning && isWanted && isIdle()) {
      // A start after an arrival is kept: hits of monsters between two idle moments must not cancel it.
      if (!this.isDue) this.isAfterRest = true;
      this.startIn(this.restSeconds);
      return true;
    }
    if (this.isAfterRest) this.cancel();
    return false;
  }

  /**
   * Lets the fight start after some seconds, unless a start is planned already. Cancels it if the player fights or
   * walks automatically.
   */
  startIn(seconds: number): void {
    if (lead.isAutoDoding || seconds <= 0) {
      this.cancel();
    } else if (!this.isDue) {
      this.isDue = true;
      TimerManager.once(seconds * 1000, this, this.onDue);
    }
  }

  cancel(): void {
    this.isDue = false;
    this.isAfterRest = false;
    TimerManager.clear(this, this.onDue);
  }

  private onDue(): void {
    this.isDue = false;
    this.start();
  }
}
