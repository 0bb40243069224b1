import { InvestEvent } from '../../../core/events/InvestEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { parseObject } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { InvestModel } from './InvestModel';

/** Invests, and takes what comes of it; after both the server tells how all stands. */
export class InvestService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2502, Commands.C2503);
    this.ignoreReplies(Commands.C2502, Commands.C2503);
    this.regNetMsg(Commands.C2504, (_command, payload) => {
      const record = parseObject(payload.readUTFString());
      if (!record) return;
      InvestModel.ins().take(record);
      this.notify(InvestEvent.GET_INVESTMENT_INFO);
      this.notify(KaiFuEvent.UP_FABAO_JIJIN_INFO);
      this.notify(KaiFuEvent.KAI_FU_RED);
      this.notify(operationEvents.ACTIVITY_RED_UPDATE);
      this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
    });
  }

  /** Buys an investment, by its type. */
  invest(type: number): void {
    this.sendToServer(Commands.C2502, this.getBytes().writeInt32(type));
  }

  /** Takes a reward, by its row. */
  claim(reward: number): void {
    this.sendToServer(Commands.C2503, this.getBytes().writeInt32(reward));
  }

  askForInvestments(): void {
    this.sendToServer(Commands.C2504);
  }
}
