import { unixTime } from '../base/clock';

/** What comes round: how often it begins and how long it lasts, in seconds. */
export interface Round {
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

  constructor(private readonly round: Round) {}

  /** The second at which it opens or closes next. */
  get changesAt(): number {
    const { every, lasts } = this.round;
    const passed = this.passed();
    return unixTime() - passed + (passed < lasts ? lasts : every);
  }

  /** Opens or closes when it is time. */
  check(): void {
    const isOpen = this.passed() < this.round.lasts;
    if (isOpen === this.isOpen) return;
    this.isOpen = isOpen;
    if (isOpen) this.round.begin?.();
    else this.round.end?.();
  }

  /** Opens now instead of later, or closes. */
  turn(): void {
    this.start = unixTime() - (this.isOpen ? this.round.lasts : 0);
    this.check();
  }

  private passed(): number {
    return Math.max(unixTime() - this.start, 0) % this.round.every;
  }
}
