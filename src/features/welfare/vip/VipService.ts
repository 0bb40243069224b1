import { VipEvent } from '../../../core/events/VipEvent';
import { parseObject } from '../../../core/parseJson';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { VipModel } from './VipModel';

/** Result code for success. */
const SUCCESS = 1;

/** Sends the requests about VIP levels, and stores the server's answers in `VipModel`. */
export class VipService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C1961, 'oneAtATime', Commands.C1961, Commands.C1960);
    this.regOnce(Commands.C1962, Commands.C1963);
    this.regNetMsg(Commands.C1960, this.onInfo);
    // The answer to a level-up isn't needed: the server also sends command 1960 with the new level.
    this.ignoreReplies(Commands.C1961);
    this.regNetMsg(Commands.C1962, this.onClaimed);
    this.regNetMsg(Commands.C1963, this.onClaimed);
  }

  /** Asks for the player's VIP level, his progress, and the claimed rewards. */
  askForInfo(): void {
    this.sendToServer(Commands.C1960);
  }

  levelUp(): void {
    this.sendToServer(Commands.C1961);
  }

  claimGift(level: number): void {
    this.sendToServer(Commands.C1962, this.getBytes().writeInt32(level));
  }

  /** Claims the reward of the task with this index. */
  claimTask(index: number): void {
    this.sendToServer(Commands.C1963, this.getBytes().writeInt32(index));
  }

  private onInfo(_command: number, payload: GameByteArray): void {
    // An empty text means that the player has no VIP level.
    const info = parseObject(payload.readUTFString() || '{}');
    if (!info) return;
    const model = VipModel.ins();
    model.setVipInfo(info);
    RoleModel.ins().info.viplevel = model.vipLevel;
    this.notify(VipEvent.GET_VIP_INFO);
    this.notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  }

  private onClaimed(_command: number, payload: GameByteArray): void {
    if (Number(payload.readUTFString()) !== SUCCESS) return;
    this.notify(VipEvent.REFRESH_TASK);
    this.askForInfo();
  }
}
