import { type JsonObject, objectsOf, parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';

type Take = (places: JsonObject[]) => void;

/** Asks for rankings by their numbers. Answers don't say theirs: each goes to whoever has asked for it. */
export class RankingService extends BaseService {
  private readonly places = this.question<Take>(Commands.C2686, 'anyNumber');

  constructor() {
    super();
    this.regNetMsg(Commands.C2686, (_command, payload) =>
      this.places.answeredSubject?.(objectsOf(parseObject(payload.readUTFString())?.list)),
    );
  }

  ask(ranking: number, take: Take): void {
    this.sendToServer(this.places, this.getBytes().writeInt32(ranking), take);
  }
}
