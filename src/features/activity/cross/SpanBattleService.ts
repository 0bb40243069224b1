import { CrossEvent } from '../../../core/events/CrossEvent';
import { ServerGroups } from '../../../model/war/ServerGroups';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import { SERVER } from './records';

/** Hears which servers play together with the own one. */
export class SpanBattleService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1417, (_command, payload) => {
      const servers = payload.readList(payload.readUint32(), () => readFields(payload, SERVER));
      ServerGroups.ins().take(servers);
    });
    this.regNetMsg(Commands.C1418, (_command, payload) => {
      const ids = payload.readList(payload.readInt32(), () => payload.readInt32());
      this.notify(CrossEvent.GET_SERVICE_ID, ids);
    });
  }

  askWhoPlaysTogether(): void {
    this.sendToServer(Commands.C1418);
  }
}
