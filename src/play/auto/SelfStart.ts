import { StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { EscortModel } from '../../model/map/EscortModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';

export const isIdle = (): boolean => BaseSceneManager.myPlayer?.getStateInput() === StateInputType.idle;

/** Lets a fight begin by itself: soon after an arrival, or when the player has rested for a while. */
export class SelfStart {
  /** Seconds of rest after which it begins on this map; 0 where it doesn't. */
  restSeconds = 0;
  private isAfterRest = false;
  private isDue = false;

  constructor(private readonly start: () => void) {}

  /** The player has begun to do something; true when it rests and a fight will begin. */
  onAct(): boolean {
    const isWanted = SettingModel.ins().data.timeAutoAwakOnHook && !EscortModel.ins().followsCart;
    if (this.restSeconds > 0 && !lead.isRunning && isWanted && isIdle()) {
      // A start that the arrival armed stays: blows between rests mustn't call it off.
      if (!this.isDue) this.isAfterRest = true;
      this.startIn(this.restSeconds);
      return true;
    }
    if (this.isAfterRest) this.cancel();
    return false;
  }

  /** One that is under way goes on. */
  startIn(seconds: number): void {
    if (lead.isAutoDoding || seconds <= 0) {
      this.cancel();
    } else if (!this.isDue) {
      this.isDue = true;
      TimerManager.once(seconds * 1000, this, this.onDue);
    }
  }

  cancel(): void {
    this.isDue = this.isAfterRest = false;
    TimerManager.clear(this, this.onDue);
  }

  private onDue(): void {
    this.isDue = false;
    this.start();
  }
}
