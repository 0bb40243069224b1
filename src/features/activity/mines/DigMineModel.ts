import { BaseClass } from '../../../core/BaseClass';
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { Scope } from '../../../core/Scope';
import { serverDate } from '../../../core/serverDate';
import { DigMineEvent } from './DigMineEvent';
import type { DigReward, Mine, RobResult } from './records';

/** Rows of `CommonParams`. */
const [REFRESH, TIMES, HOURS] = [103, 104, 105];

const paramsOf = (row: number): readonly number[] => ConfigData.ins().CommonParams[row]?.Params ?? [];
/** Later than any hour is the time of day as HHMM. */
const hourOf = (value = 0): number => (value > 24 ? Math.floor(value / 100) : value);

/** The mines that the player sees, his own dig, and how often he has dug and robbed today. */
export class DigMineModel extends BaseClass {
  /** How the last fight over a mine ended; whoever shows it takes it. */
  robResultData: RobResult | null = null;
  /** The second from which on the player may ask for other mines. */
  refreshAt = 0;
  private others: readonly Mine[] = [];
  private mine: Mine | null = null;
  private digs = 0;
  private robs = 0;
  private reward: DigReward | null = null;
  private readonly scope = new Scope(this);

  getDigMineInfoList(): readonly Mine[] {
    return this.others;
  }

  getMyDigMineInfo(): Mine | null {
    return this.mine;
  }

  /** What was robbed of the own dig can be won back once, until its reward is taken. */
  canTakeBack(mineId: number): boolean {
    const { mine } = this;
    return mine?.mineId === mineId && mine.robTime > 0 && mine.robBackTime === 0;
  }

  getDigEndTime(): number {
    return this.mine?.digEndTime ?? 0;
  }

  updateDigMineInfoList(mines: readonly Mine[]): void {
    const own = mines.findIndex(({ playerId }) => playerId === GConst.MYID);
    this.mine = mines[own] ?? null;
    this.others = mines.filter((_mine, i) => i !== own);
    this.updateDigMineRewardInfo();
  }

  getDigTimes(): number {
    return this.digs;
  }

  updateDigTimes(times: number): void {
    this.digs = times;
  }

  getRobTimes(): number {
    return this.robs;
  }

  updateRobTimes(times: number): void {
    this.robs = times;
  }

  /** Digs and robberies of a day. */
  getMostTimes(): readonly [digs: number, robs: number] {
    const [digs = 0, robs = 0] = paramsOf(TIMES);
    return [digs, robs];
  }

  getLeftDigTimes(): number {
    return Math.max(this.getMostTimes()[0] - this.digs, 0);
  }

  getLeftRobTimes(): number {
    return Math.max(this.getMostTimes()[1] - this.robs, 0);
  }

  /** The first and the last hour in which mines are open, that one to its end. */
  getDigActivityTime(): readonly [first: number, last: number] {
    const [first, last] = paramsOf(HOURS);
    return [hourOf(first), hourOf(last)];
  }

  isOpenNow(): boolean {
    const [first, last] = this.getDigActivityTime();
    const { hours } = serverDate();
    return hours >= first && hours <= last;
  }

  /** The player has just asked for other mines. */
  holdRefresh(): void {
    this.refreshAt = GConst.MY_LOGIN_INFO.serverTime + (paramsOf(REFRESH)[0] ?? 0);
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

  private updateDigMineRewardInfo(): void {
    const { mine } = this;
    this.scope.release();
    if (!mine) {
      this.reward = null;
      return;
    }
    if (mine.digEndTime <= GConst.MY_LOGIN_INFO.serverTime) this.makeReward(mine);
    // A second later, so that the server agrees that it is over.
    else
      this.scope.countdown(
        mine.digEndTime + 1,
        () => {},
        () => this.makeReward(mine),
      );
  }

  private makeReward({ type, robTime, robBackTime, mineId, robName: name }: Mine): void {
    this.reward = { type, robTime, robBackTime, mineId, name };
    Observer.ins().notify(DigMineEvent.UPDATE_DIG_MINE_REWARD);
  }
}
