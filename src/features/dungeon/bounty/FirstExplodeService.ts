import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { TimerManager } from '../../../core/TimerManager';
import { Clock } from '../../../engine';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { FirstExplodeModel } from './FirstExplodeModel';

/** Drops come in crowds; they are asked about once. */
const PAUSE_MS = 5000;

/** Asks what equipment still pays, and claims it. */
export class FirstExplodeService extends BaseService {
  /** The server's day on which the player wanted to hear no more of it. */
  firstDropTodayTip = 0;
  private readonly model = FirstExplodeModel.ins();
  private askedAt = -PAUSE_MS;

  constructor() {
    super();
    this.regOnce(Commands.C2639);
    this.regNetMsg(Commands.C2637, (_command, payload) => {
      this.readPage(payload);
      this.notify(FirstExplodeEvent.UPDATE_INFOS);
    });
    this.regNetMsg(Commands.C2639, (_command, payload) => {
      if (payload.readByte() === 0) this.notify(FirstExplodeEvent.UPDATE_SELF);
    });
  }

  /** Asks about places of the list, counted from 1. */
  reqInfos(first: number, last: number): void {
    // What was put off is asked with it, if it is all.
    if (first === 1 && last >= this.model.cfgMax) TimerManager.clear(this, this.refresh);
    this.askedAt = Clock.now;
    this.sendToServer(Commands.C2637, this.getBytes().writeInt32(first).writeInt32(last));
  }

  /** Something may have changed since; it is asked again only after a while. */
  refresh(): void {
    const wait = this.askedAt + PAUSE_MS - Clock.now;
    if (wait <= 0) this.reqInfos(1, this.model.cfgMax);
    else TimerManager.once(wait, this, this.refresh);
  }

  claim(equipId: number): void {
    this.sendToServer(Commands.C2639, this.getBytes().writeInt32(equipId));
  }

  private readPage(payload: GameByteArray): void {
    const infos = payload.readList(payload.readInt32(), () => ({
      entryId: payload.readInt32(),
      count: payload.readInt32(),
      state: payload.readInt32(),
    }));
    const [first, last, endTime] = [payload.readInt32(), payload.readInt32(), payload.readInt32()];
    if (infos.length === 0 || first <= 0 || last <= 0) return;
    this.model.endTime = endTime;
    for (const [i, info] of infos.entries())
      if (first + i <= this.model.cfgMax) this.model.dropInfos.set(first + i, info);
  }
}
