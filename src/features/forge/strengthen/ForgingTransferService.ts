import { EquipTransferEvent } from '../../../core/events/EquipTransferEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Asks the server to move extra attributes from one piece to another. */
export class ForgingTransferService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2628);
    this.regNetMsg(Commands.C2628, this.onResult);
  }

  /** `entries` are the ids of the attributes to move. */
  reqLongTransfer(sourceId: number, targetId: number, entries: readonly number[]): void {
    const bytes = this.getBytes().writeInt32(sourceId).writeInt32(targetId).writeInt32(entries.length);
    for (const entry of entries) bytes.writeInt32(entry);
    this.sendToServer(Commands.C2628, bytes);
  }

  private onResult(_command: number, payload: GameByteArray): void {
    this.notify(EquipTransferEvent.FORGING_TRANSFER_RESULT, payload.readInt32());
  }
}
