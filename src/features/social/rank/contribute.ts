import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import type { JsonObject } from '../../../core/parseJson';
import { registries } from '../../../core/registries';
import { RankEvent } from '../../../model/role/MyDetailService';
import { M2666Server } from '../../../net/M2666Server';
import { RankModel } from './RankModel';
import { RankView } from './RankView';

/** Numbers of the server's message that contains a ranking. */
const RANKING = { type: 45, sub: 2 };
/** Numbers of the server's messages that say how much money the player has paid as a sponsor. */
const SPONSORSHIP = { type: 72, subs: [1, 2] };

/** Registers the window of rankings. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_RANK, RankView);
  registries.services.add('rankings', listenToServer);
}

function listenToServer(): void {
  const server = M2666Server.ins();
  server.onReply(RANKING.type, RANKING.sub, (_text, fields) => storeRanking(fields));
  for (const sub of SPONSORSHIP.subs)
    server.onReply(SPONSORSHIP.type, sub, () => Observer.ins().notify(operationEvents.RANK_VIEW_UPDATE));
}

function storeRanking(reply: JsonObject | null): void {
  RankModel.ins().setRankListInfo(reply);
  Observer.ins().notify(RankEvent.GET_SENDRY);
}
