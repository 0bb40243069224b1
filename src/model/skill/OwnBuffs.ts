import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { SkillEvent } from './SkillEvent';

declare module './buffRows' {
  interface BuffRow {
    /** 1 if receiving the buff again adds a stack, up to `number` stacks. */
    exchangeType?: number;
    number?: number;
    type?: number;
    /** Duration in milliseconds. */
    duration?: number;
  }
}

/**
 * A buff of the player. `left` is the time that is left in milliseconds (−1 for a buff without end), and `stacks` is
 * how often he has received it. The meaning of the last two values depends on the buff.
 */
export type OwnBuff = [id: number, left: number, stacks: number, value: number, extra: number];

/** Indices of the values in an `OwnBuff`. */
export const BuffPart = { id: 0, left: 1, stacks: 2, value: 3, extra: 4 } as const;

const TICK_MS = 1000;
/** The server may end a cooldown this many milliseconds before the client's own count reaches 0. */
const TOLERANCE_MS = 2 * TICK_MS;
/** `left` of a buff without end. */
const ENDLESS = -1;
/** `exchangeType` of buffs with a limited number of stacks. */
const LIMITED = 1;
/** `type` of buffs that show a progress bar in the main window. */
const WITH_BAR = 15;
/** Kind of the progress bar that buffs show in the main window. */
const BarType = { SKILLGUILD: 2 } as const;

/**
 * The buff that shows the cooldown of a special ring. A player can have several of these buffs, one for each ring.
 * Their `extra` is the slot of the ring.
 */
export const RING_WAIT = 579;

/** The player's buffs, and the time that is left of them. */
export class OwnBuffs {
  buffAry: OwnBuff[] = [];
  private isCounting = false;

  /** Adds a buff. If the player has it already, it gets the new time and values, and another stack. */
  add(id: number, left: number, value: number, extra: number): void {
    const row = ConfigData.ins().Buff[id];
    if (!row) return;
    const known = this.buffAry.find((buff) => {
      const isSameRing = buff[BuffPart.extra] === extra;
      return buff[BuffPart.id] === id && (id !== RING_WAIT || isSameRing);
    });
    if (known) {
      const isFull = row.exchangeType === LIMITED && known[BuffPart.stacks] >= (row.number ?? 0);
      if (!isFull) known[BuffPart.stacks]++;
      known[BuffPart.left] = left;
      known[BuffPart.value] = value;
    } else {
      this.buffAry.push([id, left, 1, value, extra]);
      this.showBar(id, row.duration ?? 0);
    }
    this.updateTimer();
  }

  /**
   * Removes a buff. For `RING_WAIT`, the server doesn't say which ring it means, so a buff that is nearly over is
   * removed.
   */
  remove(id: number): void {
    const known = this.buffAry.find((buff) => {
      const isNearlyOver = buff[BuffPart.left] <= TOLERANCE_MS;
      return buff[BuffPart.id] === id && (id !== RING_WAIT || isNearlyOver);
    });
    if (!known) return;
    this.buffAry.splice(this.buffAry.indexOf(known), 1);
    this.showBar(id, 0);
    this.updateTimer();
  }

  /** Shows the progress bar of a buff, if it has one. 0 milliseconds hide it. */
  private showBar(id: number, milliseconds: number): void {
    if (ConfigData.ins().Buff[id]?.type !== WITH_BAR) return;
    Observer.ins().notify(operationEvents.NOTIFY_PROGRESS_BAR, [milliseconds, BarType.SKILLGUILD]);
  }

  /** Lets the timer run only while the player has buffs. */
  private updateTimer(): void {
    const isNeeded = this.buffAry.length > 0;
    if (isNeeded === this.isCounting) return;
    this.isCounting = isNeeded;
    if (isNeeded) TimerManager.loop(TICK_MS, this, this.tick);
    else TimerManager.clear(this, this.tick);
  }

  /** Reduces the time of all buffs, and removes those that have ended. `ticks` is above 1 after a delay. */
  private tick(ticks = 1): void {
    const ended = new Set<OwnBuff>();
    for (const buff of this.buffAry) {
      if (buff[BuffPart.left] === ENDLESS || buff[BuffPart.left] <= 0) continue;
      buff[BuffPart.left] -= TICK_MS * ticks;
      if (buff[BuffPart.left] <= 0) ended.add(buff);
    }
    if (ended.size === 0) return;
    this.buffAry = this.buffAry.filter((buff) => !ended.has(buff));
    this.updateTimer();
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  }
}
