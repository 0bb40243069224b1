import { DailyEvent } from '../../../core/events/DailyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import type { JsonObject } from '../../../core/parseJson';
import type { Scope } from '../../../core/Scope';
import { TimerManager } from '../../../core/TimerManager';
import { BagModel } from '../../../model/item/BagModel';
import { ItemService } from '../../../model/item/ItemService';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { M2666Server } from '../../../net/M2666Server';
import { readActivity } from './ActivityListItem';
import { DailyModel } from './DailyModel';

/**
 * Type of the sub-commands with the list of today's activities. The server sends each entry in a message of its own.
 */
const LIST = 146;
/** The list is complete when no entry has arrived for this time. */
const LIST_END_MS = 60;
/** Time between the news that an activity begins or ends and the request for the new list. */
const REFRESH_DELAY_MS = 100;
/** Code of the answer to a player who has been in the peerless tower already. */
const ALREADY_JOINED = 1;
/** Command 2410 has news of many kinds. This kind says that an activity begins or ends. */
const ACTIVITY_NEWS = { group: 1, kind: 12 };
/** The treasure raid: its number in the news, and the item id of the boxes that players collect there. */
const TREASURE_RAID = { activity: 113, box: 10_148 };
/** State of an activity that has ended, in the server's news. */
const OVER = 3;

/** Asks for the list of today's activities, and handles the requests of activities that have no service of their own. */
export class DailyService extends BaseService {
  private readonly model = DailyModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2511);
    M2666Server.ins().onReply(LIST, null, (_text, fields) => this.onListEntry(fields));
    this.regNetMsg(Commands.C2410, (_command, payload) => this.onNews(payload));
    this.regNetMsg(Commands.C2510, (_command, payload) => this.onTower(payload));
    this.regNetMsg(Commands.C2511, (command, payload) => this.onTowerEntry(command, payload.readByte()));
    this.regNetMsg(Commands.C2512, (_command, payload) => {
      this.model.maxFloorNum = payload.readInt32();
    });
    this.regNetMsg(Commands.C2525, (_command, payload) => this.onPigs(payload));
  }

  /** Asks for a new list of today's activities. It consists of two parts. */
  askForList(): void {
    this.model.clearDaily();
    for (const part of [1, 2]) M2666Server.ins().ask(LIST, 1, part);
  }

  /** Asks for the list now, and again whenever an activity begins or ends, until the scope ends. */
  followList(scope: Scope): void {
    const ask = () => this.askForList();
    scope.on(operationEvents.UPDATE_DAILYACT_OPEN, () => scope.once(REFRESH_DELAY_MS, ask));
    ask();
  }

  /** Asks for the player's progress in the peerless tower, and enters it. */
  joinTower(): void {
    this.askForTower();
    journey.leave(() => this.sendToServer(Commands.C2511));
  }

  askForTower(): void {
    this.sendToServer(Commands.C2510);
  }

  /** Asks how many pigs and fire foxes are left. */
  askForPigs(): void {
    this.sendToServer(Commands.C2525);
  }

  private onListEntry(fields: JsonObject | null): void {
    const row = fields && readActivity(fields);
    if (row) this.model.setDailyList(row);
    TimerManager.once(LIST_END_MS, this, this.onListEnd);
  }

  private onListEnd(): void {
    this.notify(DailyEvent.GET_ACTIVITY_LIST);
  }

  private onNews(payload: GameByteArray): void {
    if (payload.readUint8() !== ACTIVITY_NEWS.group || payload.readUint8() !== ACTIVITY_NEWS.kind) return;
    const activity = payload.readUint8();
    const state = payload.readUint8();
    const time = payload.readUint32();
    this.notify(DailyEvent.GET_ACTIVITY_OPEN, activity, state, time);
    this.notify(operationEvents.UPDATE_DAILYACT_OPEN);
    if (activity === TREASURE_RAID.activity && state === OVER) this.useDbqbBox();
  }

  private onTower(payload: GameByteArray): void {
    this.model.floorNum = payload.readInt32();
    this.model.killNum = payload.readInt32();
    this.notify(DailyEvent.UPDATE_WUSHUANG_TOWER_DATA);
  }

  private onTowerEntry(command: number, code: number): void {
    if (code === ALREADY_JOINED) notices.tip('您已参加过本次活动，无法再次参加');
    else if (code) this.showCmdError(command, code);
  }

  private onPigs(payload: GameByteArray): void {
    this.model.zcjbPigNum = payload.readUint32();
    this.model.zcjbfenghuangNum = payload.readUint32();
    this.notify(DailyEvent.SHOW_GODWEALTH_DATA);
  }

  /** Opens all boxes that the player has collected in the treasure raid. */
  private useDbqbBox(): void {
    for (const { id, num } of BagModel.ins().getItemListByCfgId(TREASURE_RAID.box) ?? [])
      ItemService.ins().reqUseItem(id, num);
  }
}
