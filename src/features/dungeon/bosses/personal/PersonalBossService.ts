import { BattleBossEvent, BattleBossMapType } from '../../../../core/events/BattleBossEvent';
import { parseList, parseObject, rowsOf } from '../../../../core/parseJson';
import { PersonalBossModel } from '../../../../model/boss/PersonalBossModel';
import { journey } from '../../../../model/map/journey';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import type { GameByteArray } from '../../../../net/GameByteArray';

const ENTERED = 0;

/** Leads to the bosses that everybody fights alone, and tells how it went. */
export class PersonalBossService extends BaseService {
  /** To whom the player wants. */
  private readonly entering = this.question<number>(Commands.C2690, 'oneAtATime');

  constructor() {
    super();
    this.regOnce(Commands.C2692);
    this.regNetMsg(Commands.C2690, (_command, payload) => this.onEntered(payload.readByte()));
    this.regNetMsg(Commands.C2691, (_command, payload) => this.onResult(payload));
    this.regNetMsg(Commands.C2692, (_command, payload) => {
      const { sweep_item } = parseObject(payload.readUTFString()) ?? {};
      this.notify(
        BattleBossEvent.SD_PER_BOSS,
        rowsOf(sweep_item).map(([item, count = 1]) => [item, count]),
      );
    });
    this.regNetMsg(Commands.C2693, (_command, payload) => {
      const list = parseList(payload.readUTFString());
      if (!list) return;
      PersonalBossModel.ins().perBossTzNum = rowsOf(list[0]).map(([index, left = 0, cleared = 0]) => [
        index,
        left,
        cleared,
      ]);
      this.notify(BattleBossEvent.UPDATE_PER_TIMES);
    });
    this.regNetMsg(Commands.C2695, (_command, payload) => {
      const result = payload.readInt32();
      PersonalBossModel.ins().perBossResult = result;
      this.notify(BattleBossEvent.KILL_PER_BOSS, result);
    });
  }

  /** Goes to a boss. */
  enter(index: number): void {
    journey.leave(() => this.sendToServer(this.entering, this.getBytes().writeInt32(index), index));
  }

  /** Takes what a boss brings without a fight; refusals aren't answered. */
  sweep(index: number): void {
    this.sendToServer(Commands.C2692, this.getBytes().writeInt32(index));
  }

  /** Asks how often the player may still come. */
  askForEntries(): void {
    this.sendToServer(Commands.C2693);
  }

  /** Leaves the boss's map. */
  leave(): void {
    PersonalBossModel.ins().perBossResult = undefined;
    journey.leaveUnasked(() => this.sendToServer(Commands.C2694));
  }

  private onEntered(result: number): void {
    const model = PersonalBossModel.ins();
    const index = this.entering.answeredSubject ?? model.selected?.index;
    if (result !== ENTERED || index === undefined) return;
    model.enter(index);
    this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.perMap);
  }

  private onResult(payload: GameByteArray): void {
    const result = payload.readInt32();
    const rewards = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readInt32()] as const,
    );
    PersonalBossModel.ins().end();
    this.notify(BattleBossEvent.SHOW_RESULT_WIN, result, rewards);
  }
}
