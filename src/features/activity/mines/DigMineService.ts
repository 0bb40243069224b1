import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { type JsonObject, numberOf, parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineRobResultType, type Duel, type Exchange, MINE, ROB_LOG, ROB_RESULT } from './records';

const REFUSALS: Record<number, string> = {
  1: '当前无法挖矿',
  2: '不能连续请求',
  3: '不在活动时间',
  4: '次数不够',
};

/** What is told of a fight that doesn't take place. */
const DUELS = [
  [Commands.C2714, '此矿已无法掠夺'],
  [Commands.C2715, '已无法夺回'],
] as const;

/** How a robbery ends and how taking back does: well, or not. */
const RESULTS: Record<number, readonly [DigMineRobResultType, DigMineRobResultType]> = {
  1: [DigMineRobResultType.RobSucc, DigMineRobResultType.RobFail],
  2: [DigMineRobResultType.RobBackSucc, DigMineRobResultType.RobBackFail],
};

/** Digs in mines and robs those of others. */
export class DigMineService extends BaseService {
  /** A fight over a mine has been decided. */
  readonly fought = new Hook<[duel: Duel]>();

  constructor() {
    super();
    this.regOnce(Commands.C2714, Commands.C2715, Commands.C2717);
    this.question(Commands.C2712, 'oneAtATime');
    this.regNetMsg(Commands.C2712, (_command, payload) => this.onDug(payload.readUint8()));
    this.regNetMsg(Commands.C2713, (_command, payload) => this.onMines(payload));
    for (const [command, refusal] of DUELS)
      this.regNetMsg(command, (_command, payload) => {
        const duel = parseObject(payload.readUTFString());
        if (duel) this.fought.run(readDuel(duel));
        else this.refuse(refusal);
      });
    this.regNetMsg(Commands.C2716, (_command, payload) => this.onResult(payload));
    this.regNetMsg(Commands.C2717, (_command, payload) => this.onRewarded(payload.readUint8()));
    this.regNetMsg(Commands.C2718, (_command, payload) => {
      const log = payload.readList(payload.readInt32(), () => readFields(payload, ROB_LOG));
      this.notify(DigMineEvent.UPDATE_DIG_MINE_LOG, log);
    });
  }

  /** Digs with a kind of pickaxe. */
  dig(type: number): void {
    this.sendToServer(Commands.C2712, this.getBytes().writeInt32(type));
  }

  /** Asks for the mines. */
  askForMines(): void {
    this.sendToServer(Commands.C2713);
  }

  /** Robs a mine, while the player may do so today. */
  rob(mineId: number): void {
    if (DigMineModel.ins().getLeftRobTimes() === 0) notices.tip('掠夺次数不足');
    else this.sendToServer(Commands.C2714, this.getBytes().writeInt32(mineId));
  }

  /** Takes back what was robbed of an own mine. */
  takeBack(mineId: number): void {
    this.sendToServer(Commands.C2715, this.getBytes().writeInt32(mineId));
  }

  /** Takes what the dig has brought. */
  claim(): void {
    this.sendToServer(Commands.C2717);
  }

  /** Asks who robbed whom. */
  askForRobberies(): void {
    this.sendToServer(Commands.C2718);
  }

  private onDug(code: number): void {
    if (code === 0) this.askForMines();
    else if (REFUSALS[code]) notices.tip(REFUSALS[code]);
  }

  private onMines(payload: GameByteArray): void {
    const model = DigMineModel.ins();
    const mines = payload.readList(payload.readInt32(), () => readFields(payload, MINE));
    model.updateDigTimes(payload.readInt32());
    model.updateRobTimes(payload.readInt32());
    model.updateDigMineInfoList(mines);
    this.notify(DigMineEvent.UPDATE_MINE_INFO);
  }

  /** Somebody else was there first: what the player sees is out of date. */
  private refuse(text: string): void {
    notices.tip(text);
    this.askForMines();
  }

  private onResult(payload: GameByteArray): void {
    const { action, outcome, ...about } = readFields(payload, ROB_RESULT);
    const battleType = RESULTS[action]?.[outcome === 1 ? 0 : 1];
    DigMineModel.ins().robResultData = { ...about, battleType };
    this.notify(DigMineEvent.ROB_RESULT);
  }

  private onRewarded(code: number): void {
    if (code === 1) notices.tip('挖矿奖励领取失败');
    if (code !== 0) return;
    this.askForMines();
    DigMineModel.ins().resetDigMineRewardInfo();
    this.notify(DigMineEvent.UPDATE_DIG_MINE_REWARD);
  }
}

function readDuel(duel: JsonObject): Duel {
  const number = (key: string) => numberOf(duel[key]);
  return {
    atk: rowsOf(duel.atk) as unknown as Exchange[],
    ...{ power1: number('power1'), power2: number('power2'), name: `${duel.name ?? ''}` },
    ...{ maxhp1: number('maxhp1'), maxhp2: number('maxhp2'), hp1: number('hp1'), hp2: number('hp2') },
    ...{ cloth: number('cloth'), sword: number('sword') },
  };
}
