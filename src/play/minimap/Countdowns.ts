import { serverNow } from '../../core/serverDate';
import { TimerManager } from '../../core/TimerManager';
import { clockText } from '../../core/texts/times';
import type { MapMark } from './MapMark';
import { BOSS_NAME } from './marks';

const TICK_MS = 1000;
/** Name of the text that shows the countdown. */
const TEXT = '_time';
/** Pixels between the mark and the countdown. */
const TEXT_Y = 12;
/** Pixels between the mark and the countdown if the boss's name is between them. */
const TEXT_Y_BELOW_NAME = 26;
/** Colour of the countdown of a dead branded boss. */
const DEAD_COLOUR = '#ff2222';
/** Colour of the text of a branded boss that has appeared. */
const ALIVE_COLOUR = '#5cac54';
/** Colour of the countdown of bosses that aren't branded. */
const PLAIN_COLOUR = '#00cc00';

interface Countdown {
  mark: MapMark;
  /** Server time, in seconds, at which the boss appears again. */
  ends: number;
  /**
   * Whether the boss drops branded pieces (a rare kind of equipment). Its countdown stays when the boss has appeared.
   */
  isBranded: boolean;
}

/** Shows on the small map how long it takes until dead bosses appear again. */
export class Countdowns {
  private list: Countdown[] = [];

  /** `onOver` runs when a boss that isn't branded has appeared again. */
  constructor(private readonly onOver: () => void) {}

  /** Adds a countdown to a mark. If the mark has one already, only a branded boss gets the new time. */
  add(mark: MapMark, ends: number, isBranded = false): void {
    const known = this.list.find((countdown) => countdown.mark === mark);
    if (known) {
      if (isBranded) known.ends = ends;
      return;
    }
    const countdown: Countdown = { mark, ends, isBranded };
    this.list.push(countdown);
    const left = ends - serverNow();
    this.write(mark, left, colourOf(isBranded, left === 0));
    TimerManager.loop(TICK_MS, this, this.tick);
  }

  /** Removes the countdown of a mark that disappears. */
  forget(mark: MapMark): void {
    this.list = this.list.filter((countdown) => countdown.mark !== mark);
  }

  clear(): void {
    this.list = [];
    TimerManager.clearAll(this);
  }

  private write(mark: MapMark, left: number, colour: string): void {
    const text = left < 0 ? '已刷新' : clockText(left);
    mark.write(TEXT, text, colour, mark.hasText(BOSS_NAME) ? TEXT_Y_BELOW_NAME : TEXT_Y);
  }

  private tick(): void {
    const now = serverNow();
    const over = this.list.filter(({ isBranded, ends }) => !isBranded && ends < now);
    this.list = this.list.filter((countdown) => !over.includes(countdown));
    for (const { mark } of over) mark.erase(TEXT);
    for (const { mark, ends, isBranded } of this.list) {
      const left = ends - now;
      this.write(mark, left, colourOf(isBranded, left < 0));
    }
    if (over.length > 0) this.onOver();
    if (this.list.length === 0) TimerManager.clear(this, this.tick);
  }
}

function colourOf(isBranded: boolean, isAlive: boolean): string {
  if (!isBranded) return PLAIN_COLOUR;
  return isAlive ? ALIVE_COLOUR : DEAD_COLOUR;
}
