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
const TIME_OVER = '您的幻境时间不足，现将您送回主城哦';
/** By how many seconds the end of the stay may differ between the server and the player's own countdown. */
const TOLERANCE_SECONDS = 1;

/** How the player's stay in the illusion realm ends. */
enum StayEnd {
  /** The time is over, and the server sends the player home. Only in this case, a message tells him why. */
  timeOver,
  /** The player has asked to leave just before the end, and the server may not have answered yet. */
  leaving,
  /** The player has left earlier, and has lost the rest of his time. */
  left,
}

/** Takes the player into the illusion realm, where he may stay for a limited time, and out of it. */
export class MultiTreasureService extends BaseService {
  /** Server time in seconds at which the player last asked to leave; 0 if he never did. */
  private askedToLeaveAt = 0;
  /** Whether the player has left the realm before the end of his stay. */
  private hasLeft = false;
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
    this.hasLeft = endTime < stay.endTime;
    stay.endTime = endTime;
    this.notify(MultiTreasureEvent.MultiTreasureChanged);
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    this.scope.release();
    if (stay.isInMultiTreasureTime()) this.scope.countdown(endTime, () => {}, this.onOver);
  }

  private onMapChanged(): void {
    const stay = IllusionStay.ins();
    const secondsLeft = stay.endTime - GConst.MY_LOGIN_INFO.serverTime;
    // When the time is over, the server sends the player home, perhaps a second early. Then he hasn't left by himself.
    if (secondsLeft > TOLERANCE_SECONDS && !stay.checkCurMapIsMultiTreasure()) this.hasLeft = true;
  }

  /** The countdown has reached the end of the stay. */
  private onOver(): void {
    const end = this.findStayEnd();
    if (end === StayEnd.left) return;
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    if (end === StayEnd.timeOver) notices.alert(TIME_OVER);
  }

  private findStayEnd(): StayEnd {
    if (this.hasLeft) return StayEnd.left;
    const secondsSinceRequest = GConst.MY_LOGIN_INFO.serverTime - this.askedToLeaveAt;
    return secondsSinceRequest > TOLERANCE_SECONDS ? StayEnd.timeOver : StayEnd.leaving;
  }
}
