import { askToLeave } from '../../../core/askToLeave';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { MultiTreasureEvent } from '../../../core/events/MultiTreasureEvent';
import { GConst } from '../../../core/GConst';
import { allBy, firstBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { Utils } from '../../../core/Utils';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';

/** A map of the illusion realm. */
export interface HitVcoinRow {
  mapId: number;
  /** What opens it. */
  itemId: number;
  text: string;
  preview: readonly number[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    HitVcoin: Table<HitVcoinRow>;
  }
}

const REFUSALS: Record<number, string> = { 1: '配置错误', 2: '等级不足', 3: '道具不足' };
const TOO_LATE = '您的幻境时间不足，现将您送回主城哦';
/** So long after asking to leave nobody needs to be told that the time is over. */
const LEAVING_SECONDS = 1;

/** Leads into the maps of the illusion realm, where one may stay for a while, and out of them. */
export class MultiTreasureService extends BaseService {
  /** The second until which the player may stay. */
  endTime = 0;
  private leftAt = 0;
  private readonly entering = this.requestQueue<true>();
  private readonly scope = new Scope(this);

  constructor() {
    super();
    this.regNetMsg(Commands.C2720, (_command, payload) => {
      this.entering.answered();
      const refusal = REFUSALS[payload.readByte()];
      if (refusal) notices.tip(refusal);
    });
    this.regNetMsg(Commands.C2722, (_command, payload) => this.stayUntil(payload.readInt32()));
  }

  isInMultiTreasureTime(): boolean {
    return this.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  checkCurMapIsMultiTreasure(): boolean {
    return firstBy(ConfigData.ins.HitVcoin, { mapId: GConst.curSceneId }) !== undefined;
  }

  isInMultiTreasureMap(): boolean {
    return this.isInMultiTreasureTime() && this.checkCurMapIsMultiTreasure();
  }

  isMultiTreasureItem(itemId: number): boolean {
    return allBy(ConfigData.ins.HitVcoin, { itemId }).length > 0;
  }

  /** Spends a key, and no second one before the answer. */
  sendC2720(itemId: number): void {
    if (!this.entering.addAlone(true)) return;
    this.sendToServer(Commands.C2720, this.getBytes().writeInt32(itemId));
  }

  sendC2721(): void {
    this.leftAt = GConst.MY_LOGIN_INFO.serverTime;
    this.sendToServer(Commands.C2721);
  }

  /** Asks before the time that is left is lost; without something else to do the player goes home. */
  showExitConfirmAlert(owner: object = this, leave: () => void = () => this.sendC2721()): void {
    const text = () => {
      const left = Math.max(this.endTime - GConst.MY_LOGIN_INFO.serverTime, 0);
      return `你的幻境时间剩余${Utils.getTimeFormat_1(left)}，退出后不会保留，是否确认退出`;
    };
    askToLeave(text, () => leave.call(owner));
  }

  private stayUntil(time: number): void {
    this.endTime = time;
    this.notify(MultiTreasureEvent.MultiTreasureChanged);
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    this.scope.release();
    if (this.isInMultiTreasureTime()) this.scope.countdown(time, () => {}, this.onOver);
  }

  private onOver(): void {
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    if (GConst.MY_LOGIN_INFO.serverTime - this.leftAt > LEAVING_SECONDS)
      notices.offer(TOO_LATE, this, { label: '确定', run: () => {} });
  }
}
