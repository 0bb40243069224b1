import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';

/** Functions that handle the server's messages, by command number. */
export type Replies = Record<number, (bytes: GameByteArray, command: number) => void>;

/** Sends the own player's attacks, and receives the server's messages about fights. */
export class BattleService extends BaseService {
  private replies: Replies = {};

  /**
   * Registers the handlers. They are passed in because they use the figures on the map, which send their attacks by
   * this service.
   */
  handle(replies: Replies): void {
    this.replies = replies;
    for (const command of Object.keys(replies)) this.regNetMsg(Number(command), this.parseData);
  }

  /** `x` and `y` are the own player's cell, `tx` and `ty` that of the target. */
  sendSkillAttack(skill: number, x: number, y: number, target: number, tx: number, ty: number): void {
    const payload = this.getBytes().writeInt32(skill).writeInt16(x).writeInt16(y);
    this.sendToServer(Commands.C1605, payload.writeUint32(target).writeInt16(tx).writeInt16(ty));
  }

  parseData(command: number, bytes: GameByteArray): void {
    this.replies[command]?.(bytes, command);
  }
}
