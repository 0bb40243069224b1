import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { RankEvent } from '../../../model/role/MyDetailService';
import { M2666Server } from '../../../net/M2666Server';
import { RankModel } from './RankModel';
import { RankView } from './RankView';

/** Types of the signed channel: rankings, and what the player has given. */
const RANKINGS = 45;
const SPONSORSHIP = 72;

/** Brings the rankings. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_RANK, RankView);
  registries.services.add('rankings', () => {
    const server = M2666Server.ins();
    server.onReply(RANKINGS, 2, (_text, fields) => {
      RankModel.ins().setRankListInfo(fields);
      Observer.ins().notify(RankEvent.GET_SENDRY);
    });
    for (const sub of [1, 2])
      server.onReply(SPONSORSHIP, sub, () => Observer.ins().notify(operationEvents.RANK_VIEW_UPDATE));
  });
}
