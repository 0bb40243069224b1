import { ConfigData } from '../../../core/ConfigData';
import { CopyType } from '../../../core/enums';
import { DailyEvent } from '../../../core/events/DailyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { BagModel } from '../../../model/item/BagModel';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { joinRoutes } from '../../../ui/joinRoutes';
import { flyHome, reqPlayerPanelTrans } from '../../../world/travel';
import { DailyModel } from './DailyModel';

const { SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2, SCENE_ACTIVITY4_CHASM3 } = GConst;
/** The activity, which is its route too, and the row of `PlayerPanelTrans` that leads to the second layer. */
const [CHASM, FIRST_WAY] = [101, 77];
/** The tickets of the first layer; those of the second follow. Copies have their own. */
const [TICKETS, COPY_TICKETS] = [18_121, 1_019_002];
const PRICE = 3;
const green = (text: string) => `<font color='#5cac54'>${text}</font>`;

/** What leads on from where the player is. */
interface WayDown {
  ticket: number;
  way: number;
  /** Where it leads. */
  layer: number;
}

/** The way down from the upper two layers. */
export function wayDown(tickets = TICKETS): WayDown | undefined {
  const above = [SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2].indexOf(GConst.curSceneId);
  return above < 0 ? undefined : { ticket: tickets + above, way: FIRST_WAY + above, layer: above + 2 };
}

export const nameOfTicket = ({ ticket }: WayDown): string =>
  `我的${ConfigData.ins().ItemCfg[ticket]?.name1 ?? ''}：`;

/** How many tickets the player has of those that it takes. */
export function countTickets({ ticket }: WayDown): string {
  const count = BagModel.ins().getItemCount(ticket);
  return `<font color='${count >= PRICE ? '#00ff00' : '#ff0000'}'>${count}/${PRICE}</font>`;
}

export function goDown(down: WayDown | undefined): void {
  if (!down) return;
  if (BagModel.ins().getItemCount(down.ticket) < PRICE) notices.tip('入场券不足');
  else reqPlayerPanelTrans(down.way);
}

function readStage(): Stage {
  const down = wayDown(COPY_TICKETS);
  return {
    name: ConfigData.ins().DailyAct[CHASM]?.name ?? '',
    text: down
      ? `${nameOfTicket(down)}${countTickets(down)}<br><u>前往${down.layer}层</u>`
      : `第三层Boss死亡不复活<br>快快前往消灭Boss${green('获取奖励')}`,
    follow: () => goDown(wayDown(COPY_TICKETS)),
    endsAt: DailyModel.ins().endOfRoute(CHASM),
  };
}

/** The chasm where it is a copy. */
export function addChasm(): void {
  const { EVENT_BAGITEM_UPDATEID, CHANGE_MAP } = operationEvents;
  joinRoutes.set(CHASM, { maps: [SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2, SCENE_ACTIVITY4_CHASM3] });
  copyKinds.add(CopyType.DemonLand, {
    page: () => stagePage(readStage, EVENT_BAGITEM_UPDATEID, CHANGE_MAP, DailyEvent.GET_ACTIVITY_LIST),
    wayOut: () => ({ quit: flyHome }),
  });
}
