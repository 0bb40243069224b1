import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { SkillEvent } from './SkillEvent';

declare module './buffRows' {
  interface BuffRow {
    /** 1 when it adds up to `number` times at most. */
    exchangeType?: number;
    number?: number;
    type?: number;
    /** Milliseconds. */
    duration?: number;
  }
}

/** Milliseconds left (−1 for a buff without end), how often it was received, and two values of its kind. */
export type OwnBuff = [id: number, left: number, stacks: number, value: number, extra: number];

const TICK_MS = 1000;
/** How far the own count of a wait may lag behind the server's. */
const DUE_MS = 2 * TICK_MS;
const ENDLESS = -1;
const LIMITED = 1;
/** Buffs of this type show as a bar in the main window. */
const WITH_BAR = 15;
/** Kinds of that bar. */
const BarType = { SKILLGUILD: 2 } as const;

/** Each slot of the special rings has a wait of its own. */
export const RING_WAIT = 579;

/** The own player's buffs, and what is left of them. */
export class OwnBuffs {
  buffAry: OwnBuff[] = [];
  private isCounting = false;

  add(id: number, left: number, value: number, extra: number): void {
    const row = ConfigData.ins().Buff[id];
    if (!row) return;
    const known = this.buffAry.find(([one, , , , at]) => one === id && (id !== RING_WAIT || at === extra));
    if (known) {
      const isFull = row.exchangeType === LIMITED && known[2] >= (row.number ?? 0);
      known[1] = left;
      known[2] += isFull ? 0 : 1;
      known[3] = value;
    } else {
      this.buffAry.push([id, left, 1, value, extra]);
      this.showBar(id, row.duration ?? 0);
    }
    this.count();
  }

  /** A buff is over. The message doesn't say which ring it is about: only a wait that is due can be meant. */
  remove(id: number): void {
    const known = this.buffAry.find(([one, left]) => one === id && (id !== RING_WAIT || left <= DUE_MS));
    if (!known) return;
    this.buffAry.splice(this.buffAry.indexOf(known), 1);
    this.showBar(id, 0);
    this.count();
  }

  private showBar(id: number, milliseconds: number): void {
    if (ConfigData.ins().Buff[id]?.type !== WITH_BAR) return;
    Observer.ins().notify(operationEvents.NOTIFY_PROGRESS_BAR, [milliseconds, BarType.SKILLGUILD]);
  }

  private count(): void {
    const isNeeded = this.buffAry.length > 0;
    if (isNeeded === this.isCounting) return;
    this.isCounting = isNeeded;
    if (isNeeded) TimerManager.loop(TICK_MS, this, this.tick);
    else TimerManager.clear(this, this.tick);
  }

  private tick(turns = 1): void {
    const over = this.buffAry.filter((buff) => {
      if (buff[1] === ENDLESS || buff[1] <= 0) return false;
      buff[1] -= TICK_MS * turns;
      return buff[1] <= 0;
    });
    if (over.length === 0) return;
    this.buffAry = this.buffAry.filter((buff) => !over.includes(buff));
    this.count();
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  }
}
