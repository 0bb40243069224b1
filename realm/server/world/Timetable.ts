import { unixTime } from '../base/clock';

/** What comes round: how often it begins and how long it lasts, in seconds. */
export interface Schedule {
  every: number;
  lasts: number;
  begin?(): void;
  end?(): void;
}

/** Opens and closes something again and again. */
export class Timetable {
  isOpen = false;
  /** A second at which it begins. */
  private start = 0;
  /** Until then it stays closed, as it ended early. */
  private closedUntil = 0;

  constructor(private readonly round: Schedule) {}

  /** The second at which it opens or closes next. */
  get changesAt(): number {
    const { every, lasts } = this.round;
    return unixTime() - this.passed() + (this.isDue() ? lasts : every);
  }

  /** Opens or closes when it is time. */
  update(): void {
    const isOpen = this.isDue();
    if (isOpen === this.isOpen) return;
    this.isOpen = isOpen;
    if (isOpen) this.round.begin?.();
    else this.round.end?.();
  }

  /** Opens now instead of later, or closes until its next time. */
  toggle(): void {
    if (this.isOpen) {
      this.closedUntil = unixTime() - this.passed() + this.round.lasts;
    } else {
      this.closedUntil = 0;
      this.start = unixTime();
    }
    this.update();
  }

  private isDue(): boolean {
    return unixTime() >= this.closedUntil && this.passed() < this.round.lasts;
  }

  private passed(): number {
    return Math.max(unixTime() - this.start, 0) % this.round.every;
  }
}
