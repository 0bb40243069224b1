import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { TimerManager } from '../../../core/TimerManager';
import { Clock } from '../../../engine';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { FirstExplodeModel } from './FirstExplodeModel';

/**
 * Milliseconds between two requests of `refresh`. Many items can drop at once, and one request is enough for all of
 * them.
 */
const PAUSE_MS = 5000;

/** Sends the requests for the rewards for first drops, and handles the answers. */
export class FirstExplodeService extends BaseService {
  /** The day on which the player has switched off the notices about drops, in days of the server; 0 for none. */
  firstDropTodayTip = 0;
  private readonly model = FirstExplodeModel.ins();
  /** Time of the last request, in milliseconds of the clock. */
  private askedAt = -PAUSE_MS;

  constructor() {
    super();
    this.regOnce(Commands.C2639);
    this.regNetMsg(Commands.C2637, this.onInfos);
    this.regNetMsg(Commands.C2639, this.onClaimAnswer);
  }

  /** Asks for a part of the list. `first` and `last` are places, counted from 1. */
  reqInfos(first: number, last: number): void {
    // A request for the whole list makes a delayed one unnecessary.
    if (first === 1 && last >= this.model.cfgMax) TimerManager.clear(this, this.refresh);
    this.askedAt = Clock.now;
    this.sendToServer(Commands.C2637, this.getBytes().writeInt32(first).writeInt32(last));
  }

  /** Asks for the whole list because it may have changed: now, or a few seconds after the last request. */
  refresh(): void {
    const wait = this.askedAt + PAUSE_MS - Clock.now;
    if (wait <= 0) this.reqInfos(1, this.model.cfgMax);
    else TimerManager.once(wait, this, this.refresh);
  }

  claim(equipId: number): void {
    this.sendToServer(Commands.C2639, this.getBytes().writeInt32(equipId));
  }

  private onInfos(_command: number, payload: GameByteArray): void {
    this.readPage(payload);
    this.notify(FirstExplodeEvent.UPDATE_INFOS);
  }

  private onClaimAnswer(_command: number, payload: GameByteArray): void {
    const isGranted = payload.readByte() === 0;
    if (isGranted) this.notify(FirstExplodeEvent.UPDATE_SELF);
  }

  /** Reads a part of the list. An empty answer changes nothing. */
  private readPage(payload: GameByteArray): void {
    const infos = payload.readList(payload.readInt32(), () => ({
      entryId: payload.readInt32(),
      count: payload.readInt32(),
      state: payload.readInt32(),
    }));
    const first = payload.readInt32();
    const last = payload.readInt32();
    const endTime = payload.readInt32();
    if (infos.length === 0 || first <= 0 || last <= 0) return;
    this.model.endTime = endTime;
    for (const [i, info] of infos.entries()) {
      if (first + i <= this.model.cfgMax) this.model.dropInfos.set(first + i, info);
    }
  }
}
