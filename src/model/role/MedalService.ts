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

/** The channel of `M2666Server` for the medal. */
const CHANNEL = 145;
/** The numbers of the requests on the channel. */
const Request = { medal: 1, levelUp: 2 } as const;
const numberOf = (fields: JsonObject, key: string) => Number(fields[key]) || 0;

/** Sends requests about the player's medal and his achievements, and handles the answers. */
export class MedalService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C1943);
    // The player must see the new price before he raises the medal again. The server answers with the new medal, or
    // with a refusal on the channel of the request.
    const medalKey = M2666Server.key(CHANNEL, Request.medal);
    const levelUpKey = M2666Server.key(CHANNEL, Request.levelUp);
    this.question(levelUpKey, 'oneAtATime', levelUpKey, medalKey);
    this.regNetMsg(Commands.C1940, this.onAchievements);
    this.regNetMsg(Commands.C1943, (_command, payload) => Logger.info(payload.readUTFString()));
    M2666Server.ins().onReply(CHANNEL, Request.medal, (_text, fields) => {
      if (fields) this.onMedal(fields);
    });
    M2666Server.ins().onReply(CHANNEL, Request.levelUp, (text) => Logger.info('领取勋章等级', text));
  }

  /** Asks for the player's achievements. */
  askForMedals(): void {
    this.sendToServer(Commands.C1940);
  }

  /** Claims the reward of an achievement. Returns false if this was requested before. */
  claim(achievement: number): boolean {
    return this.sendToServer(Commands.C1943, this.getBytes().writeInt32(achievement));
  }

  /** Asks for the level of the medal. */
  reqMedal(): void {
    M2666Server.ins().ask(CHANNEL, Request.medal);
  }

  /** Raises the medal by one level. */
  reqLevelUp(): void {
    M2666Server.ins().ask(CHANNEL, Request.levelUp);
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
    const isLevelUp = medal.level !== undefined && medal.level < level;
    if (isLevelUp) this.notify(MedalEvent.SHOW_MEDAL_ANI);
    medal.setLevel(level, numberOf(fields, 'honor'));
    this.notify(MedalEvent.GET_MEDAL);
    this.notify(operationEvents.THE_RED_UPDATE);
  }
}
