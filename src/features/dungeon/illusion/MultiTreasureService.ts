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

const REFUSALS: Record<number, string> = { 1: '配置错误', 2: '等级不足', 3: '道具不足' };
const TOO_LATE = '您的幻境时间不足，现将您送回主城哦';
/** So long after asking to leave nobody needs to be told that the time is over. */
const LEAVING_SECONDS = 1;

/** Leads into the maps of the illusion realm, where one may stay for a while, and out of them. */
export class MultiTreasureService extends BaseService {
  private leftAt = 0;
  private readonly scope = new Scope(this);

  constructor() {
    super();
    // Each entry spends a key.
    this.question(Commands.C2720, 'oneAtATime');
    this.regNetMsg(Commands.C2720, (_command, payload) => {
      const refusal = REFUSALS[payload.readByte()];
      if (refusal) notices.tip(refusal);
    });
    this.regNetMsg(Commands.C2722, (_command, payload) => this.stayUntil(payload.readInt32()));
    // Whoever goes elsewhere by himself gives up what is left; whose time is over is sent home at about that second.
    this.observe(GameEvent.CHANGE_MAP, () => {
      const { endTime } = IllusionStay.ins();
      const isEarly = endTime - GConst.MY_LOGIN_INFO.serverTime > LEAVING_SECONDS;
      if (isEarly && !IllusionStay.ins().checkCurMapIsMultiTreasure()) this.scope.release();
    });
  }

  /** Spends a key. */
  enter(itemId: number): void {
    journey.leave(() => this.sendToServer(Commands.C2720, this.getBytes().writeInt32(itemId)));
  }

  leave(): void {
    this.leftAt = GConst.MY_LOGIN_INFO.serverTime;
    journey.leaveUnasked(() => this.sendToServer(Commands.C2721));
  }

  private stayUntil(time: number): void {
    const stay = IllusionStay.ins();
    // The end comes nearer only for those who have left.
    const hasLeft = time < stay.endTime;
    stay.endTime = time;
    this.notify(MultiTreasureEvent.MultiTreasureChanged);
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    this.scope.release();
    if (!hasLeft && stay.isInMultiTreasureTime()) this.scope.countdown(time, () => {}, this.onOver);
  }

  private onOver(): void {
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    if (GConst.MY_LOGIN_INFO.serverTime - this.leftAt > LEAVING_SECONDS) notices.alert(TOO_LATE);
  }
}
