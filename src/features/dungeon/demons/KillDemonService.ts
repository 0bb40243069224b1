import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { KillDemonModel } from './KillDemonModel';

/** Speaks for the copy in which players call their demons themselves. */
export class KillDemonService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2380, 'oneAtATime', Commands.C2380, Commands.C2382);
    this.regNetMsg(Commands.C2382, (_command, payload) => {
      const model = KillDemonModel.ins();
      model.endTime = payload.readInt32();
      model.bossNum = payload.readInt32();
      this.notify(KillDemonEvent.UPDATE_END_TIME);
    });
  }

  /** Calls so many demons with tokens of a kind, and no more before these are there. */
  reqSummon(token: number, count: number): void {
    this.sendToServer(Commands.C2380, this.getBytes().writeInt32(token).writeInt32(count));
  }

  /** Enters a copy of one's own. */
  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2381));
  }
}
