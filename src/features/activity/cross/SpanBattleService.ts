import { CrossEvent } from '../../../core/events/CrossEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import { KuaFuMatchModel } from './match/KuaFuMatchModel';
import { SERVER } from './records';

/** Hears which servers play together with the own one. */
export class SpanBattleService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1417, (_command, payload) => {
      const servers = Array.from({ length: payload.readUint32() }, () => readFields(payload, SERVER));
      KuaFuMatchModel.ins().servers.take(servers);
    });
    this.regNetMsg(Commands.C1418, (_command, payload) => {
      const ids = Array.from({ length: payload.readInt32() }, () => payload.readInt32());
      this.notify(CrossEvent.GET_SERVICE_ID, ids);
    });
  }

  reqCMD1418(): void {
    this.sendToServer(Commands.C1418);
  }
}
