import { InvestEvent } from '../../../core/events/InvestEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { parseObject } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { InvestModel } from './InvestModel';

/** Sends the requests about investment plans. */
export class InvestService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2502, Commands.C2503);
    // These two answers aren't needed: the server also sends command 2504 with all new data.
    this.ignoreReplies(Commands.C2502, Commands.C2503);
    this.regNetMsg(Commands.C2504, this.onInvestments);
  }

  invest(type: number): void {
    this.sendToServer(Commands.C2502, this.getBytes().writeInt32(type));
  }

  /** Claims the reward with this id. */
  claim(id: number): void {
    this.sendToServer(Commands.C2503, this.getBytes().writeInt32(id));
  }

  /** Asks for the bought plans and the claimed rewards. */
  askForInvestments(): void {
    this.sendToServer(Commands.C2504);
  }

  private onInvestments(_command: number, payload: GameByteArray): void {
    const investments = parseObject(payload.readUTFString());
    if (!investments) return;
    InvestModel.ins().take(investments);
    this.notify(InvestEvent.GET_INVESTMENT_INFO);
    this.notify(KaiFuEvent.UP_FABAO_JIJIN_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
  }
}
