import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Logger } from '../../../core/Logger';
import { notices } from '../../../core/notices';
import { parseObject, rowsOf } from '../../../core/parseJson';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { RankingService } from '../../../model/role/RankingService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { ServerStartActModel } from './ServerStartActModel';

const model = () => ServerStartActModel.ins();
/** Why the tree isn't shaken. */
const Shake = { broken: 1, none: 2, closed: 3, poor: 4 } as const;
const SHAKE_TEXTS: Record<number, string> = {
  [Shake.none]: '今日次数已用完，请明日再来',
  [Shake.closed]: '活动尚未开启',
  [Shake.poor]: '您的元宝不足',
};

/** Speaks for the races and offers of a new server. */
export class OpenServerService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2687, Commands.C2741, Commands.C2828);
    // What the next shake costs isn't seen before the answer.
    this.question(Commands.C2825, 'oneAtATime');
    this.regNetMsg(Commands.C2687, (command, payload) => {
      const code = payload.readUint8();
      if (code !== 0) this.showCmdError(command, code);
    });
    this.regNetMsg(Commands.C2688, (_command, payload) => {
      const record = parseObject(payload.readUTFString());
      if (record) model().races.setQuotas(rowsOf(record.rank_info));
      this.tellOfRaces();
    });
    this.regNetMsg(Commands.C2689, (_command, payload) => {
      const record = parseObject(payload.readUTFString());
      if (record) model().races.setClaims(rowsOf(record.rank_level));
      this.tellOfRaces();
    });
    this.regNetMsg(Commands.C2740, this.onPacks);
    this.regNetMsg(Commands.C2825, (_command, payload) => this.onShaken(payload.readByte()));
    this.regNetMsg(Commands.C2826, this.onTree);
    this.regNetMsg(Commands.C2827, this.onLoop);
    // The state follows by itself.
    this.ignoreReplies(Commands.C2741, Commands.C2828);
  }

  initData(): void {
    this.sendToServer(Commands.C2689);
    this.askForQuotas();
    this.sendToServer(Commands.C2827);
  }

  /** Asks how many rewards of the races are left: others take them too. */
  askForQuotas(): void {
    this.sendToServer(Commands.C2688);
  }

  askForPacks(): void {
    this.sendToServer(Commands.C2740);
  }

  /** What races measure may have changed. */
  tellOfRaces(): void {
    this.notify(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
  }

  /** Turns to the ranking of a tab, and asks who is in it. */
  turnToRanking(tab: number): void {
    const { rankings } = model();
    const race = rankings.turn(tab);
    RankingService.ins().ask(race.ranking, (places) => {
      if (rankings.take(race, places)) this.notify(KaiFuEvent.UPDATE_RANK_PANEL_INFO);
    });
  }

  /** Takes the reward of a level race. */
  claimLevelReward(reward: number): void {
    this.sendToServer(Commands.C2687, this.getBytes().writeUint32(reward));
  }

  /** Buys a gift pack. */
  buyPack(pack: number): void {
    this.sendToServer(Commands.C2741, this.getBytes().writeInt32(pack));
  }

  /** Shakes the gold tree. */
  shakeTree(): void {
    this.sendToServer(Commands.C2825);
  }

  /** Takes a reward for recharging in rounds. */
  claimRoundReward(reward: number): void {
    this.sendToServer(Commands.C2828, this.getBytes().writeInt32(reward));
  }

  private onPacks(_command: number, payload: GameByteArray): void {
    for (let left = payload.readInt32(); left > 0; left--)
      model().saveLibaoData(payload.readInt32(), payload.readInt32());
    this.notify(KaiFuEvent.UP_FABAO_LIBAO_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }

  private onShaken(code: number): void {
    if (code === Shake.broken) Logger.error('配置出错');
    const text = SHAKE_TEXTS[code];
    if (text) notices.tip(text);
    if (code === Shake.poor) PlatHelper.ins().openRecharge();
  }

  private onTree(_command: number, payload: GameByteArray): void {
    model().moneyTimes = payload.readInt32();
    model().shakeTimes = payload.readInt32();
    this.notify(KaiFuEvent.UPDATE_MONEY_TREE_INFO);
  }

  private onLoop(_command: number, payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    model().loopReNum = payload.readInt32();
    model().loopGet = payload.readInt32();
    this.notify(KaiFuEvent.UPDATE_LOOPRE_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }
}
