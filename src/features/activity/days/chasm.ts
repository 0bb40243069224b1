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

// The chasm (深渊裂隙): an activity on three maps that lie below each other. The player pays tickets to go deeper.

const { SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2, SCENE_ACTIVITY4_CHASM3 } = GConst;
/** The chasm's route, and its row in the table `DailyAct`. */
const CHASM = 101;
/** Id of the transfer to the second layer in the table `PlayerPanelTrans`. The one to the third layer follows it. */
const TRANSFER_TO_SECOND = 77;
/** Id of the ticket for the second layer. The ticket for the third layer follows it. */
const TICKET_TO_SECOND = 18_121;
/** Id of the ticket for the second layer on servers where the chasm is a dungeon. */
const DUNGEON_TICKET_TO_SECOND = 1_019_002;
/** Number of tickets for each layer. */
const PRICE = 3;

/** The way from the player's layer to the next one. */
interface WayDown {
  /** Item id of the tickets. */
  ticket: number;
  transfer: number;
  /** Number of the next layer. */
  layer: number;
}

/** The way down from the player's layer; `undefined` on the third layer and outside the chasm. */
export function findWayDown(ticketToSecond = TICKET_TO_SECOND): WayDown | undefined {
  const index = [SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2].indexOf(GConst.curSceneId);
  if (index < 0) return undefined;
  return { ticket: ticketToSecond + index, transfer: TRANSFER_TO_SECOND + index, layer: index + 2 };
}

export const ticketLabel = ({ ticket }: WayDown): string =>
  `我的${ConfigData.ins().ItemCfg[ticket]?.name1 ?? ''}：`;

/** How many tickets the player has and needs, as a rich text such as 2/3. */
export function countTickets({ ticket }: WayDown): string {
  const count = BagModel.ins().getItemCount(ticket);
  return `<font color='${count >= PRICE ? '#00ff00' : '#ff0000'}'>${count}/${PRICE}</font>`;
}

/** Takes the player to the next layer if he has enough tickets. */
export function goDown(way: WayDown | undefined): void {
  if (!way) return;
  if (BagModel.ins().getItemCount(way.ticket) < PRICE) notices.tip('入场券不足');
  else reqPlayerPanelTrans(way.transfer);
}

/**
 * Adds the chasm, an activity on three maps. On some servers it is a dungeon: only they need the panel beside the map.
 */
export function addChasm(): void {
  const { EVENT_BAGITEM_UPDATEID, CHANGE_MAP } = operationEvents;
  joinRoutes.set(CHASM, { maps: [SCENE_ACTIVITY4_CHASM1, SCENE_ACTIVITY4_CHASM2, SCENE_ACTIVITY4_CHASM3] });
  copyKinds.add(CopyType.DemonLand, {
    page: () => stagePage(readStage, EVENT_BAGITEM_UPDATEID, CHANGE_MAP, DailyEvent.GET_ACTIVITY_LIST),
    wayOut: () => ({ quit: flyHome }),
  });
}

function readStage(): Stage {
  const way = findWayDown(DUNGEON_TICKET_TO_SECOND);
  return {
    name: ConfigData.ins().DailyAct[CHASM]?.name ?? '',
    text: way
      ? `${ticketLabel(way)}${countTickets(way)}<br><u>前往${way.layer}层</u>`
      : `第三层Boss死亡不复活<br>快快前往消灭Boss<font color='#5cac54'>获取奖励</font>`,
    follow: () => goDown(findWayDown(DUNGEON_TICKET_TO_SECOND)),
    endsAt: DailyModel.ins().endOfRoute(CHASM),
  };
}
