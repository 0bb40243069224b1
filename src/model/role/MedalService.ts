import { operationEvents } from '../../core/events/operationEvents';
import { Logger } from '../../core/Logger';
import { eventName } from '../../core/Observer';
import { type JsonObject, parseObject } from '../../core/parseJson';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { M2666Server } from '../../net/M2666Server';
import { MedalModel } from './MedalModel';
import { MyDetailService } from './MyDetailService';
import { RoleModel } from './RoleModel';

export const MedalEvent = {
  GET_MEDAL: eventName('getMedal'),
  UPDATE_MEDAL_DATA: eventName('updateMedalData'),
  SHOW_MEDAL_ANI: eventName('show_medal_ani'),
};

const CHANNEL = 145;
const numberOf = (fields: JsonObject, key: string) => Number(fields[key]) || 0;

/** Brings the medal's level and the player's achievements. */
export class MedalService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C1943);
    // What the next level takes is known once this one has come or was refused.
    this.question(
      M2666Server.key(CHANNEL, 2),
      'oneAtATime',
      M2666Server.key(CHANNEL, 2),
      M2666Server.key(CHANNEL, 1),
    );
    this.regNetMsg(Commands.C1940, this.onAchievements);
    this.regNetMsg(Commands.C1943, (_command, payload) => Logger.info(payload.readUTFString()));
    M2666Server.ins().onReply(CHANNEL, 1, (_text, fields) => fields && this.onMedal(fields));
    M2666Server.ins().onReply(CHANNEL, 2, (text) => Logger.info('领取勋章等级', text));
  }

  askForMedals(): void {
    this.sendToServer(Commands.C1940);
  }

  /** Claims what a reached target gives; false when that was asked for already. */
  claim(achievement: number): boolean {
    return this.sendToServer(Commands.C1943, this.getBytes().writeInt32(achievement));
  }

  reqMedal(): void {
    M2666Server.ins().ask(CHANNEL, 1);
  }

  reqLevelUp(): void {
    M2666Server.ins().ask(CHANNEL, 2);
  }

  private onAchievements(_command: number, payload: GameByteArray): void {
    const fields = parseObject(payload.readUTFString());
    if (!fields) return;
    const { info } = RoleModel.ins();
    info.killbossnum = numberOf(fields, 'kill_boss');
    info.strengThenNum = numberOf(fields, 'strengthen');
    info.attackMaxNum = numberOf(fields, 'attack');
    MyDetailService.ins().medal.cvalue = numberOf(fields, 'honor');
    MedalModel.ins().setServiceData(Array.isArray(fields.data) ? fields.data : undefined);
    this.notify(MedalEvent.UPDATE_MEDAL_DATA);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onMedal(fields: JsonObject): void {
    const { medal } = MyDetailService.ins();
    const level = numberOf(fields, 'level');
    const hasRisen = medal.level !== undefined && medal.level < level;
    if (hasRisen) this.notify(MedalEvent.SHOW_MEDAL_ANI);
    medal.setLevel(level, numberOf(fields, 'honor'));
    this.notify(MedalEvent.GET_MEDAL);
    this.notify(operationEvents.THE_RED_UPDATE);
  }
}
