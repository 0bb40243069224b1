import { BattleBossEvent, BattleBossMapType } from '../../../../core/events/BattleBossEvent';
import { parseList, parseObject, rowsOf } from '../../../../core/parseJson';
import { PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { journey } from '../../../../model/map/journey';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import type { GameByteArray } from '../../../../net/GameByteArray';

/** The server's code for a player who may enter. */
const ENTERED = 0;

/** Sends the requests for the bosses that each player fights alone, and handles the answers. */
export class PersonalBossService extends BaseService {
  /** The request to enter. Its subject is the index of the boss. */
  private readonly entering = this.question<number>(Commands.C2690, 'oneAtATime');

  constructor() {
    super();
    this.regOnce(Commands.C2692);
    this.regNetMsg(Commands.C2690, this.onEntryAnswer);
    this.regNetMsg(Commands.C2691, this.onRewards);
    this.regNetMsg(Commands.C2692, this.onSwept);
    this.regNetMsg(Commands.C2693, this.onFightsLeft);
    this.regNetMsg(Commands.C2695, this.onResult);
  }

  /** Enters the map of a boss. */
  enter(index: number): void {
    journey.leave(() => this.sendToServer(this.entering, this.getBytes().writeInt32(index), index));
  }

  /** Gets the rewards of a boss without a fight. The server doesn't answer if it refuses. */
  sweep(index: number): void {
    this.sendToServer(Commands.C2692, this.getBytes().writeInt32(index));
  }

  /** Asks how many fights against each boss the player has left today. */
  askForEntries(): void {
    this.sendToServer(Commands.C2693);
  }

  /** Leaves the map of the boss. */
  leave(): void {
    PersonalBossModel.ins().perBossResult = undefined;
    journey.leaveUnasked(() => this.sendToServer(Commands.C2694));
  }

  private onEntryAnswer(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    const model = PersonalBossModel.ins();
    const index = this.entering.answeredSubject ?? model.selected?.index;
    if (code !== ENTERED || index === undefined) return;
    model.enter(index);
    this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.perMap);
  }

  /** The fight is over, and the server has sent its rewards. */
  private onRewards(_command: number, payload: GameByteArray): void {
    const result = payload.readInt32();
    const rewards = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readInt32()] as const,
    );
    PersonalBossModel.ins().end();
    this.notify(BattleBossEvent.SHOW_RESULT_WIN, result, rewards);
  }

  private onSwept(_command: number, payload: GameByteArray): void {
    const items = parseObject(payload.readUTFString())?.sweep_item;
    const rewards = rowsOf(items).map(([item, count = 1]) => [item, count] as const);
    this.notify(BattleBossEvent.SD_PER_BOSS, rewards);
  }

  private onFightsLeft(_command: number, payload: GameByteArray): void {
    const list = parseList(payload.readUTFString());
    if (!list) return;
    const rows = rowsOf(list[0]);
    PersonalBossModel.ins().perBossTzNum = rows.map(([index, left = 0, won = 0]) => [index, left, won]);
    this.notify(BattleBossEvent.UPDATE_PER_TIMES);
  }

  /** The boss or the player is dead. */
  private onResult(_command: number, payload: GameByteArray): void {
    const result = payload.readInt32();
    PersonalBossModel.ins().perBossResult = result;
    this.notify(BattleBossEvent.KILL_PER_BOSS, result);
  }
}
