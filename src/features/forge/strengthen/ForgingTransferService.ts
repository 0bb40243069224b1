import { EquipTransferEvent } from '../../../core/events/EquipTransferEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Has the extra attributes of one piece handed on to another. */
export class ForgingTransferService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2628);
    this.regNetMsg(Commands.C2628, this.onResult);
  }

  reqLongTransfer(sourceId: number, targetId: number, entries: readonly number[]): void {
    const bytes = this.getBytes().writeInt32(sourceId).writeInt32(targetId).writeInt32(entries.length);
    for (const entry of entries) bytes.writeInt32(entry);
    this.sendToServer(Commands.C2628, bytes);
  }

  private onResult(_command: number, payload: GameByteArray): void {
    this.notify(EquipTransferEvent.FORGING_TRANSFER_RESULT, payload.readInt32());
  }
}
