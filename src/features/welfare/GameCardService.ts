import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';

/** Codes that are exchanged for gifts; what they bring comes by letter. */
export class GameCardService extends BaseService {
  sendActivityUseGameCard(code: string): void {
    this.sendToServer(Commands.C2480, this.getBytes().writeUTFString(code));
  }
}
