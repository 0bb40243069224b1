import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { MultiTreasureEvent } from '../../../core/events/MultiTreasureEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Scope } from '../../../core/Scope';
import { IllusionStay } from '../../../model/map/IllusionStay';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** The texts that say why the player may not enter, by the server's code. */
const REFUSALS: Record<number, string> = { 1: '配置错误', 2: '等级不足', 3: '道具不足' };
/** Shown when the player's time has run out, but not when he leaves earlier. */
const TIME_OVER = '您的幻境时间不足，现将您送回主城哦';
/** By how many seconds the end of the stay may differ between the server and the player's own countdown. */
const TOLERANCE_SECONDS = 1;

/**
 * Takes the player into the illusion realm, where he may stay for a limited time, and out of it.
 *
 * A countdown shows the message `TIME_OVER` at the end of the stay. A player who leaves by himself must not see it.
 * Three methods see to that:
 * - `onMapChanged` stops the countdown when he goes to another map before the end.
 * - `onStay` starts no new countdown when the server has shortened his stay.
 * - `onOver` shows no message if he asked to leave just before the end.
 */
export class MultiTreasureService extends BaseService {
  /** Server time in seconds at which the player last asked to leave; 0 if he never did. */
  private askedToLeaveAt = 0;
  /** Contains the countdown to the end of the stay. */
  private readonly scope = new Scope(this);

  constructor() {
    super();
    // A second request would cost a second key.
    this.question(Commands.C2720, 'oneAtATime');
    this.regNetMsg(Commands.C2720, this.onEntryAnswer);
    this.regNetMsg(Commands.C2722, this.onStay);
    this.observe(GameEvent.CHANGE_MAP, this.onMapChanged);
  }

  /** Enters the map that an item opens. The server takes the item. */
  enter(itemId: number): void {
    journey.leave(() => this.sendToServer(Commands.C2720, this.getBytes().writeInt32(itemId)));
  }

  leave(): void {
    this.askedToLeaveAt = GConst.MY_LOGIN_INFO.serverTime;
    journey.leaveUnasked(() => this.sendToServer(Commands.C2721));
  }

  private onEntryAnswer(_command: number, payload: GameByteArray): void {
    const refusal = REFUSALS[payload.readByte()];
    if (refusal) notices.tip(refusal);
  }

  /** The server has sent until when the player may stay. */
  private onStay(_command: number, payload: GameByteArray): void {
    const stay = IllusionStay.ins();
    const endTime = payload.readInt32();
    // The server shortens a stay only when the player has left.
    const hasLeft = endTime < stay.endTime;
    stay.endTime = endTime;
    this.notify(MultiTreasureEvent.MultiTreasureChanged);
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    this.scope.release();
    if (!hasLeft && stay.isInMultiTreasureTime()) this.scope.countdown(endTime, () => {}, this.onOver);
  }

  /**
   * A player who goes to another map himself loses the rest of his time, and gets no message at its end. If he is sent
   * home because the time is over, the message is still shown.
   */
  private onMapChanged(): void {
    const { endTime } = IllusionStay.ins();
    const hasTimeLeft = endTime - GConst.MY_LOGIN_INFO.serverTime > TOLERANCE_SECONDS;
    if (hasTimeLeft && !IllusionStay.ins().checkCurMapIsMultiTreasure()) this.scope.release();
  }

  /** The countdown has reached the end of the stay. */
  private onOver(): void {
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    const secondsSinceRequest = GConst.MY_LOGIN_INFO.serverTime - this.askedToLeaveAt;
    if (secondsSinceRequest > TOLERANCE_SECONDS) notices.alert(TIME_OVER);
  }
}
