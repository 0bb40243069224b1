import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';

/** Who takes what the server says, by command. */
export type Replies = Record<number, (bytes: GameByteArray, command: number) => void>;

/** What is said between client and server about fights. */
export class BattleService extends BaseService {
  private replies: Replies = {};

  /** What is heard concerns everybody in a fight, who in turn send by this service: so they are handed in. */
  hear(replies: Replies): void {
    this.replies = replies;
    for (const command of Object.keys(replies)) this.regNetMsg(Number(command), this.parseData);
  }

  sendSkillAttack(skill: number, x: number, y: number, target: number, tx: number, ty: number): void {
    const payload = this.getBytes().writeInt32(skill).writeInt16(x).writeInt16(y);
    this.sendToServer(Commands.C1605, payload.writeUint32(target).writeInt16(tx).writeInt16(ty));
  }

  parseData(command: number, bytes: GameByteArray): void {
    this.replies[command]?.(bytes, command);
  }
}
