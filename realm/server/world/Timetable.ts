import { unixTime } from '../base/clock';

/** How often something opens, and for how long. */
export interface Schedule {
  /** Seconds from one opening to the next. */
  every: number;
  /** Seconds for which it stays open. */
  lasts: number;
  begin?(): void;
  end?(): void;
}

/** Opens and closes something at regular times. */
export class Timetable {
  isOpen = false;
  /** The second from which the openings are counted: the last one that a game master began by hand, or 0. */
  private firstOpening = 0;
  /** After an early end: the second at which the opening would have ended. It stays closed until then. */
  private closedUntil = 0;

  constructor(private readonly schedule: Schedule) {}

  /** The second of the next change: of the end while it is open, of the next opening while it is closed. */
  get changesAt(): number {
    const { every, lasts } = this.schedule;
    const openedAt = unixTime() - this.secondsSinceOpening();
    return openedAt + (this.isDue() ? lasts : every);
  }

  /** Opens or closes when it is time. Runs every second. */
  update(): void {
    const isDue = this.isDue();
    if (isDue === this.isOpen) return;
    this.isOpen = isDue;
    if (isDue) this.schedule.begin?.();
    else this.schedule.end?.();
  }

  /** Opens at once, or closes until the next regular opening. */
  toggle(): void {
    if (this.isOpen) {
      this.closedUntil = unixTime() - this.secondsSinceOpening() + this.schedule.lasts;
    } else {
      this.closedUntil = 0;
      this.firstOpening = unixTime();
    }
    this.update();
  }

  private isDue(): boolean {
    return unixTime() >= this.closedUntil && this.secondsSinceOpening() < this.schedule.lasts;
  }

  private secondsSinceOpening(): number {
    return Math.max(unixTime() - this.firstOpening, 0) % this.schedule.every;
  }
}
