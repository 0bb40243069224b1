import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { serverDate } from '../../../core/serverDate';
import { DigMineEvent } from './DigMineEvent';
import type { DigReward, Mine, RobResult } from './records';

/** Row of `CommonParams` with the seconds that the player must wait before he can ask for other mines. */
const REFRESH_ROW = 103;
/** Row of `CommonParams` with the numbers of digs and robberies that a player has each day. */
const TIMES_ROW = 104;
/** Row of `CommonParams` with the first and the last hour of the activity. */
const HOURS_ROW = 105;

const paramsOf = (row: number): readonly number[] => ConfigData.ins().CommonParams[row]?.Params ?? [];

/** Reads an hour of the table. A value above 24 is a time of day: 1030 means 10:30. */
const readHour = (value = 0): number => (value > 24 ? Math.floor(value / 100) : value);

/** The mines that the player sees, his own dig, and how often he has dug and robbed today. */
export class DigMineModel extends BaseClass {
  /** The result of the last fight over a mine. The window that shows it sets it back to null. */
  robResultData: RobResult | null = null;
  /** The server second from which the player can ask for other mines. */
  refreshAt = 0;
  /** The mines of other players. */
  private others: readonly Mine[] = [];
  /** The player's own mine; null if he isn't digging and has no reward to claim. */
  private ownMine: Mine | null = null;
  /** Number of the player's digs today. */
  private digs = 0;
  /** Number of the player's robberies today. */
  private robberies = 0;
  /** The reward of the player's last dig; null if he has none to claim. */
  private reward: DigReward | null = null;
  /** Holds the timer that waits for the end of the player's dig. */
  private readonly scope = new Scope(this);

  getDigMineInfoList(): readonly Mine[] {
    return this.others;
  }

  getMyDigMineInfo(): Mine | null {
    return this.ownMine;
  }

  /**
   * Whether the player can fight for what was robbed from his mine. He can do that once, until he claims his reward.
   */
  canTakeBack(mineId: number): boolean {
    const { ownMine } = this;
    return ownMine?.mineId === mineId && ownMine.robTime > 0 && ownMine.robBackTime === 0;
  }

  /** The server second at which the player's dig ends; 0 if he isn't digging. */
  getDigEndTime(): number {
    return this.ownMine?.digEndTime ?? 0;
  }

  /** Stores the mines that the server has sent. The player's own one is kept apart from the others. */
  updateDigMineInfoList(mines: readonly Mine[]): void {
    const ownIndex = mines.findIndex(({ playerId }) => playerId === GConst.MYID);
    this.ownMine = mines[ownIndex] ?? null;
    this.others = mines.filter((_mine, i) => i !== ownIndex);
    this.updateDigMineRewardInfo();
  }

  getDigTimes(): number {
    return this.digs;
  }

  updateDigTimes(times: number): void {
    this.digs = times;
  }

  getRobTimes(): number {
    return this.robberies;
  }

  updateRobTimes(times: number): void {
    this.robberies = times;
  }

  /** How many digs and robberies a player has each day. */
  getMaxTimes(): { digs: number; robberies: number } {
    const [digs = 0, robberies = 0] = paramsOf(TIMES_ROW);
    return { digs, robberies };
  }

  getLeftDigTimes(): number {
    return Math.max(this.getMaxTimes().digs - this.digs, 0);
  }

  getLeftRobTimes(): number {
    return Math.max(this.getMaxTimes().robberies - this.robberies, 0);
  }

  /** The first and the last hour of the activity. It lasts until the end of the last one. */
  getDigActivityTime(): readonly [first: number, last: number] {
    const [first, last] = paramsOf(HOURS_ROW);
    return [readHour(first), readHour(last)];
  }

  isOpenNow(): boolean {
    const [first, last] = this.getDigActivityTime();
    const { hours } = serverDate();
    return hours >= first && hours <= last;
  }

  /** Stores when the player can ask for other mines again. Called when he has just asked. */
  startRefreshCooldown(): void {
    this.refreshAt = GConst.MY_LOGIN_INFO.serverTime + (paramsOf(REFRESH_ROW)[0] ?? 0);
  }

  getDigMineRewardInfo(): DigReward | null {
    return this.reward;
  }

  hasDigReward(): boolean {
    return this.reward !== null;
  }

  resetDigMineRewardInfo(): void {
    this.reward = null;
  }

  /** Sets the reward if the player's dig has ended, or waits for the end. */
  private updateDigMineRewardInfo(): void {
    const { ownMine } = this;
    this.scope.release();
    if (!ownMine) {
      this.reward = null;
    } else if (ownMine.digEndTime <= GConst.MY_LOGIN_INFO.serverTime) {
      this.setReward(ownMine);
    } else {
      // The reward appears a second after the end. By then the dig has ended on the server, too.
      const showNothing = () => {};
      this.scope.countdown(ownMine.digEndTime + 1, showNothing, () => this.setReward(ownMine));
    }
  }

  private setReward({ type, robTime, robBackTime, mineId, robName: name }: Mine): void {
    this.reward = { type, robTime, robBackTime, mineId, name };
    Observer.ins().notify(DigMineEvent.UPDATE_DIG_MINE_REWARD);
  }
}
