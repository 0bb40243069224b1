import { type JsonObject, objectsOf, parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';

/** Receives the entries of a ranking. */
type Receiver = (entries: JsonObject[]) => void;

/**
 * Asks the server for rankings. The answers don't contain the ranking's number, so each request remembers its receiver.
 */
export class RankingService extends BaseService {
  private readonly requests = this.question<Receiver>(Commands.C2686, 'anyNumber');

  constructor() {
    super();
    this.regNetMsg(Commands.C2686, (_command, payload) =>
      this.requests.answeredSubject?.(objectsOf(parseObject(payload.readUTFString())?.list)),
    );
  }

  ask(ranking: number, receiver: Receiver): void {
    this.sendToServer(this.requests, this.getBytes().writeInt32(ranking), receiver);
  }
}
