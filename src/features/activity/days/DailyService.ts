import { DailyEvent } from '../../../core/events/DailyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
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

/** Type of the signed channel on which each activity of the list comes by itself. */
const LIST = 146;
/** The list is whole when nothing has come for so long. */
const QUIET_MS = 60;
/** Milliseconds between the notice that an activity begins or is over and the request for the new list. */
const NEWS_MS = 100;
const ALREADY_JOINED = 1;
/** Notices that an activity begins or is over. */
const NOTICE = { group: 1, kind: 12 };
const [TREASURE_RAID, OVER, RAID_BOX] = [113, 3, 10_148];

/** Asks for the activities of the day, and joins those that have requests of their own. */
export class DailyService extends BaseService {
  private readonly model = DailyModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2511);
    M2666Server.ins().onReply(LIST, null, (_text, fields) => {
      const row = fields && readActivity(fields);
      if (row) this.model.setDailyList(row);
      TimerManager.once(QUIET_MS, this, this.announce);
    });
    this.regNetMsg(Commands.C2511, (command, payload) => {
      const code = payload.readByte();
      if (code === ALREADY_JOINED) notices.tip('您已参加过本次活动，无法再次参加');
      else if (code) this.showCmdError(command, code);
    });
    this.regNetMsg(Commands.C2410, this.onNotice);
    this.regNetMsg(Commands.C2510, (_command, payload) => {
      this.model.floorNum = payload.readInt32();
      this.model.killNum = payload.readInt32();
      this.notify(DailyEvent.UPDATE_WUSHUANG_TOWER_DATA);
    });
    this.regNetMsg(Commands.C2512, (_command, payload) => {
      this.model.maxFloorNum = payload.readInt32();
    });
    this.regNetMsg(Commands.C2525, (_command, payload) => {
      this.model.zcjbPigNum = payload.readUint32();
      this.model.zcjbfenghuangNum = payload.readUint32();
      this.notify(DailyEvent.SHOW_GODWEALTH_DATA);
    });
  }

  /** Asks for the list of today anew. */
  askForList(): void {
    this.model.clearDaily();
    for (const part of [1, 2]) M2666Server.ins().ask(LIST, 1, part);
  }

  /** Asks for the list now, and again whenever an activity begins or is over, until the scope ends. */
  followList(scope: Scope): void {
    const ask = () => this.askForList();
    scope.on(operationEvents.UPDATE_DAILYACT_OPEN, () => scope.once(NEWS_MS, ask));
    ask();
  }

  /** Asks how far the player is in the tower of Wushuang, and to be let in. */
  joinTower(): void {
    this.askForTower();
    journey.leave(() => this.sendToServer(Commands.C2511));
  }

  askForTower(): void {
    this.sendToServer(Commands.C2510);
  }

  /** Asks how many pigs and phoenixes are left. */
  askForHerd(): void {
    this.sendToServer(Commands.C2525);
  }

  /** Notices of other groups are about nothing that is here. */
  private onNotice(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() !== NOTICE.group || payload.readUint8() !== NOTICE.kind) return;
    const [activity, state, time] = [payload.readUint8(), payload.readUint8(), payload.readUint32()];
    this.notify(DailyEvent.GET_ACTIVITY_OPEN, activity, state, time);
    this.notify(operationEvents.UPDATE_DAILYACT_OPEN);
    if (activity === TREASURE_RAID && state === OVER) this.useDbqbBox();
  }

  /** Boxes of the treasure raid are opened when it is over. */
  private useDbqbBox(): void {
    for (const { id, num } of BagModel.ins().getItemListByCfgId(RAID_BOX) ?? [])
      ItemService.ins().reqUseItem(id, num);
  }

  private announce(): void {
    this.notify(DailyEvent.GET_ACTIVITY_LIST);
  }
}
