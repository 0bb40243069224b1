import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';

/** Exchanges gift codes. The server sends the gifts by mail. */
export class GameCardService extends BaseService {
  sendActivityUseGameCard(code: string): void {
    this.sendToServer(Commands.C2480, this.getBytes().writeUTFString(code));
  }
}
