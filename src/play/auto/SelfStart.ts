import { StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { EscortModel } from '../../model/map/EscortModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';

/** Whether the own player does nothing. */
export const isIdle = (): boolean => BaseSceneManager.myPlayer?.getStateInput() === StateInputType.idle;

/** Why 挂机 will start by itself. */
enum Occasion {
  /** The player has come to a map, or was revived. */
  Arrival,
  /** The player is idle. The start is cancelled when he does something. */
  Rest,
}

/** Starts 挂机 by itself: soon after the player has come to a map, or when he has been idle for a while. */
export class SelfStart {
  /** Seconds for which the player must be idle before the fight starts on this map; 0 where it never does. */
  restSeconds = 0;
  /** Why a fight will start; null if none will. */
  private occasion: Occasion | null = null;

  constructor(private readonly start: () => void) {}

  /** Whether the fight starts on this map when the player is idle. The player can switch that off. */
  get isPossible(): boolean {
    return this.restSeconds > 0 && SettingModel.ins().data.timeAutoAwakOnHook;
  }

  /**
   * Runs when the player has begun or stopped doing something. Returns true if he is idle and the fight will start
   * after a while.
   */
  onOwnAction(): boolean {
    if (this.isPossible && !lead.isRunning && !EscortModel.ins().followsCart && isIdle()) {
      this.plan(Occasion.Rest, this.restSeconds, this.start);
      return true;
    }
    if (this.occasion === Occasion.Rest) this.cancel();
    return false;
  }

  /**
   * The player has come to a map, or was revived: the fight starts after some seconds. `start` starts it in another way
   * than usual.
   */
  startIn(seconds: number, start = this.start): void {
    this.plan(Occasion.Arrival, seconds, start);
  }

  cancel(): void {
    this.occasion = null;
    TimerManager.clear(this, this.onDue);
  }

  /**
   * Plans a start, unless one is planned already: hits of monsters between two idle moments must not put off the start
   * after an arrival. Cancels the plan if the player fights or walks automatically.
   */
  private plan(occasion: Occasion, seconds: number, start: () => void): void {
    if (lead.isAutoDoding) {
      this.cancel();
    } else if (this.occasion === null) {
      this.occasion = occasion;
      TimerManager.once(seconds * 1000, this, this.onDue, [start]);
    }
  }

  private onDue(start: () => void): void {
    this.occasion = null;
    start();
  }
}
