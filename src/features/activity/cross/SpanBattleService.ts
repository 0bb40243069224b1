/*
 * Two server messages take different paths here: the list from C1417 goes into the shared
 * `ServerGroups`, while the ids from C1418 aren't stored in this class but passed on with an
 * event.
 */
import { CrossEvent } from '../../../core/events/CrossEvent';
import { ServerGroups } from '../../../model/war/ServerGroups';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { SERVER } from './records';

/** Receives the servers that play the cross-server activities together with the player's server. */
export class SpanBattleService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1417, (_command, payload) => this.onServers(payload));
    this.regNetMsg(Commands.C1418, (_command, payload) => this.onServerIds(payload));
  }

  askForServerIds(): void {
    // Sent without a payload; `onServerIds` handles the incoming message with the same number.
    this.sendToServer(Commands.C1418);
  }

  private onServers(payload: GameByteArray): void {
    // The count is read before any entry, since arguments are evaluated first; a count of 2 is
    // followed by two `SERVER` records.
    const servers = payload.readList(payload.readUint32(), () => readFields(payload, SERVER));
    ServerGroups.ins().take(servers);
  }

  private onServerIds(payload: GameByteArray): void {
    const ids = payload.readList(payload.readInt32(), () => payload.readInt32());
    this.notify(CrossEvent.GET_SERVICE_ID, ids);
  }
}
