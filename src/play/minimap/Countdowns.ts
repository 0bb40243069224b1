import { serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import { clockText } from '../../core/texts/times';
import type { MapMark } from './MapMark';
import { BOSS_NAME } from './marks';

const TICK_MS = 1000;
const TEXT = '_time';
/** Under the name, if there is one. */
const [TEXT_Y, LOW_TEXT_Y] = [12, 26];
const [DEAD, ALIVE, PLAIN] = ['#ff2222', '#5cac54', '#00cc00'];

interface Countdown {
  mark: MapMark;
  /** When the boss is there again, in the server's seconds. */
  ends: number;
  isBranded: boolean;
}

/** Tells on the map how long bosses stay away. */
export class Countdowns {
  private list: Countdown[] = [];

  /** `onOver` hears that a boss without a brand is back. */
  constructor(private readonly onOver: () => void) {}

  /** A mark that counts already goes on, unless it is a branded boss with news. */
  add(mark: MapMark, ends: number, isBranded = false): void {
    const known = this.list.find((one) => one.mark === mark);
    if (known) {
      if (isBranded) known.ends = ends;
      return;
    }
    const countdown: Countdown = { mark, ends, isBranded };
    this.list.push(countdown);
    const left = ends - serverNow();
    const colour = isBranded ? (left === 0 ? ALIVE : DEAD) : PLAIN;
    this.write(mark, left, colour);
    TimerManager.loop(TICK_MS, this, this.tick);
  }

  /** Gone marks count no more. */
  forget(mark: MapMark): void {
    this.list = this.list.filter((one) => one.mark !== mark);
  }

  clear(): void {
    this.list = [];
    TimerManager.clearAll(this);
  }

  private write(mark: MapMark, left: number, colour: string): void {
    const text = left < 0 ? '已刷新' : clockText(left);
    mark.write(TEXT, text, colour, mark.hasText(BOSS_NAME) ? LOW_TEXT_Y : TEXT_Y);
  }

  private tick(): void {
    const now = serverNow();
    const over = this.list.filter(({ isBranded, ends }) => !isBranded && ends < now);
    this.list = this.list.filter((one) => !over.includes(one));
    for (const { mark } of over) mark.erase(TEXT);
    for (const { mark, ends, isBranded } of this.list) {
      const left = ends - now;
      const colour = isBranded ? (left < 0 ? ALIVE : DEAD) : PLAIN;
      this.write(mark, left, colour);
    }
    if (over.length > 0) this.onOver();
    if (this.list.length === 0) TimerManager.clear(this, this.tick);
  }
}
