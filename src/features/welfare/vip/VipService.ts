import { VipEvent } from '../../../core/events/VipEvent';
import { parseObject } from '../../../core/parseJson';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { VipModel } from './VipModel';

const DONE = 1;

/** Asks how the player's rank stands, raises it, and takes what belongs to it. */
export class VipService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C1961, 'oneAtATime', Commands.C1961, Commands.C1960);
    this.regOnce(Commands.C1962, Commands.C1963);
    this.regNetMsg(Commands.C1960, (_command, payload) => this.onInfo(payload.readUTFString()));
    this.ignoreReplies(Commands.C1961);
    for (const command of [Commands.C1962, Commands.C1963])
      this.regNetMsg(command, (_command, payload) => {
        if (Number(payload.readUTFString()) !== DONE) return;
        this.notify(VipEvent.REFRESH_TASK);
        this.askForRank();
      });
  }

  askForRank(): void {
    this.sendToServer(Commands.C1960);
  }

  /** Rises to the next rank. */
  rise(): void {
    this.sendToServer(Commands.C1961);
  }

  /** Takes the gift of a rank. */
  claimGift(level: number): void {
    this.sendToServer(Commands.C1962, this.getBytes().writeInt32(level));
  }

  /** Takes the reward of a task. */
  claimTask(task: number): void {
    this.sendToServer(Commands.C1963, this.getBytes().writeInt32(task));
  }

  private onInfo(text: string): void {
    const record = parseObject(text || '{}');
    if (!record) return;
    const model = VipModel.ins();
    model.setVipInfo(record);
    RoleModel.ins().info.viplevel = model.vipLevel;
    this.notify(VipEvent.GET_VIP_INFO);
    this.notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  }
}
