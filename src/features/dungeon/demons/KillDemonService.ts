import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { KillDemonModel } from './KillDemonModel';

/** Sends the requests for the demon hunt and handles the answers. */
export class KillDemonService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2380, 'oneAtATime', Commands.C2380, Commands.C2382);
    this.regNetMsg(Commands.C2382, this.onState);
  }

  /** Summons demons with tokens of one kind. Further requests aren't sent before the server has answered. */
  reqSummon(token: number, count: number): void {
    this.sendToServer(Commands.C2380, this.getBytes().writeInt32(token).writeInt32(count));
  }

  /** Enters the dungeon alone. */
  enter(): void {
    journey.leave(() => this.sendToServer(Commands.C2381));
  }

  private onState(_command: number, payload: GameByteArray): void {
    const model = KillDemonModel.ins();
    model.endTime = payload.readInt32();
    model.bossNum = payload.readInt32();
    this.notify(KillDemonEvent.UPDATE_END_TIME);
  }
}
