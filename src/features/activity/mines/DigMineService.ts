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

/** The reasons why the player can't dig, by the code of the answer. Code 0 means success. */
const DIG_REFUSALS: Record<number, string> = {
  1: '当前无法挖矿',
  2: '不能连续请求',
  3: '不在活动时间',
  4: '次数不够',
};
/** The values of `action` in the result of a fight. */
const Action = { rob: 1, takeBack: 2 } as const;
/** The value of `outcome` in the result of a fight that the player has won. */
const WON = 1;

/** Sends and handles the commands of the mining activity, in which players dig and rob each other. */
export class DigMineService extends BaseService {
  /** Runs when the server has decided a fight over a mine. */
  readonly fought = new Hook<[duel: Duel]>();

  constructor() {
    super();
    this.regOnce(Commands.C2714, Commands.C2715, Commands.C2717);
    this.question(Commands.C2712, 'oneAtATime');
    this.regNetMsg(Commands.C2712, (_command, payload) => this.onDigStarted(payload.readUint8()));
    this.regNetMsg(Commands.C2713, (_command, payload) => this.onMines(payload));
    this.regNetMsg(Commands.C2714, (_command, payload) => this.onFight(payload, '此矿已无法掠夺'));
    this.regNetMsg(Commands.C2715, (_command, payload) => this.onFight(payload, '已无法夺回'));
    this.regNetMsg(Commands.C2716, (_command, payload) => this.onResult(payload));
    this.regNetMsg(Commands.C2717, (_command, payload) => this.onClaimed(payload.readUint8()));
    this.regNetMsg(Commands.C2718, (_command, payload) => this.onLog(payload));
  }

  /** Starts to dig with a kind of pickaxe. */
  dig(type: number): void {
    this.sendToServer(Commands.C2712, this.getBytes().writeInt32(type));
  }

  askForMines(): void {
    this.sendToServer(Commands.C2713);
  }

  /** Robs the mine of another player, if the player has robberies left today. */
  rob(mineId: number): void {
    if (DigMineModel.ins().getLeftRobTimes() === 0) notices.tip('掠夺次数不足');
    else this.sendToServer(Commands.C2714, this.getBytes().writeInt32(mineId));
  }

  /** Fights against the robber of the player's own mine, to get the loss back. */
  takeBack(mineId: number): void {
    this.sendToServer(Commands.C2715, this.getBytes().writeInt32(mineId));
  }

  /** Claims the reward of the player's dig. */
  claim(): void {
    this.sendToServer(Commands.C2717);
  }

  /** Asks for the log of robberies. */
  askForRobberies(): void {
    this.sendToServer(Commands.C2718);
  }

  private onDigStarted(code: number): void {
    if (code === 0) this.askForMines();
    else if (DIG_REFUSALS[code]) notices.tip(DIG_REFUSALS[code]);
  }

  private onMines(payload: GameByteArray): void {
    const model = DigMineModel.ins();
    const mines = payload.readList(payload.readInt32(), () => readFields(payload, MINE));
    model.updateDigTimes(payload.readInt32());
    model.updateRobTimes(payload.readInt32());
    model.updateDigMineInfoList(mines);
    this.notify(DigMineEvent.UPDATE_MINE_INFO);
  }

  /**
   * The answer to a request to fight. If it contains no fight, the player's list of mines is out of date: he gets the
   * `refusal` and a new list.
   */
  private onFight(payload: GameByteArray, refusal: string): void {
    const duel = parseObject(payload.readUTFString());
    if (duel) {
      this.fought.run(readDuel(duel));
    } else {
      notices.tip(refusal);
      this.askForMines();
    }
  }

  private onResult(payload: GameByteArray): void {
    const { action, outcome, ...opponentAndMine } = readFields(payload, ROB_RESULT);
    const battleType = resultOf(action, outcome === WON);
    DigMineModel.ins().robResultData = { ...opponentAndMine, battleType };
    this.notify(DigMineEvent.ROB_RESULT);
  }

  private onClaimed(code: number): void {
    if (code === 1) notices.tip('挖矿奖励领取失败');
    if (code !== 0) return;
    this.askForMines();
    DigMineModel.ins().resetDigMineRewardInfo();
    this.notify(DigMineEvent.UPDATE_DIG_MINE_REWARD);
  }

  private onLog(payload: GameByteArray): void {
    const log = payload.readList(payload.readInt32(), () => readFields(payload, ROB_LOG));
    this.notify(DigMineEvent.UPDATE_DIG_MINE_LOG, log);
  }
}

function resultOf(action: number, hasWon: boolean): DigMineRobResultType | undefined {
  const { RobSucc, RobFail, RobBackSucc, RobBackFail } = DigMineRobResultType;
  if (action === Action.rob) return hasWon ? RobSucc : RobFail;
  if (action === Action.takeBack) return hasWon ? RobBackSucc : RobBackFail;
  return undefined;
}

function readDuel(duel: JsonObject): Duel {
  return {
    atk: rowsOf(duel.atk) as unknown as Exchange[],
    power1: numberOf(duel.power1),
    power2: numberOf(duel.power2),
    name: `${duel.name ?? ''}`,
    maxhp1: numberOf(duel.maxhp1),
    maxhp2: numberOf(duel.maxhp2),
    hp1: numberOf(duel.hp1),
    hp2: numberOf(duel.hp2),
    cloth: numberOf(duel.cloth),
    sword: numberOf(duel.sword),
  };
}
