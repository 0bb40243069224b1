import { DailyEvent } from '../../../core/events/DailyEvent';
import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { M2666Server } from '../../../net/M2666Server';
import { readActivity } from './ActivityListItem';
import { DailyModel } from './DailyModel';

/** Type of the signed channel on which each activity of the list comes by itself. */
const LIST = 146;
/** The list is whole when nothing has come for so long. */
const QUIET_MS = 60;
const ALREADY_JOINED = 1;

/** Asks for the activities of the day, and joins those that have requests of their own. */
export class DailyService extends BaseService {
  private readonly model = DailyModel.ins();

  constructor() {
    super();
    M2666Server.ins().answer(LIST, null, (_text, fields) => {
      const row = fields && readActivity(fields);
      if (row) this.model.setDailyList(row);
      TimerManager.once(QUIET_MS, this, this.announce);
    });
    this.regNetMsg(Commands.C2511, (_command, payload) => {
      if (payload.readByte() === ALREADY_JOINED) notices.tip('您已参加过本次活动，无法再次参加');
    });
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
    for (const part of [1, 2]) M2666Server.ins().reqCMD2666(LIST, 1, part);
  }

  /** Asks how far the player is in the tower of Wushuang, and to be let in. */
  joinTower(): void {
    this.sendToServer(Commands.C2510);
    this.sendToServer(Commands.C2511);
  }

  /** Asks how many pigs and phoenixes are left. */
  askForHerd(): void {
    this.sendToServer(Commands.C2525);
  }

  private announce(): void {
    this.notify(DailyEvent.GET_ACTIVITY_LIST);
  }
}
