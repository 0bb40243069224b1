import { type JsonObject, objectsOf, parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';

type Take = (places: JsonObject[]) => void;

/** Asks for rankings by their numbers. Answers don't say theirs: each goes to whoever has asked for it. */
export class RankingService extends BaseService {
  private readonly asked = this.requestQueue<Take>();

  constructor() {
    super();
    this.regNetMsg(Commands.C2686, (_command, payload) =>
      this.asked.answered()?.(objectsOf(parseObject(payload.readUTFString())?.list)),
    );
  }

  ask(ranking: number, take: Take): void {
    this.asked.add(take);
    this.sendToServer(Commands.C2686, this.getBytes().writeInt32(ranking));
  }
}
