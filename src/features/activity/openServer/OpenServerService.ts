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

/** Codes of the answer to a shake of the money tree. Code 0 means success. */
const ShakeRefusal = { tableError: 1, noShakesLeft: 2, closed: 3, tooFewIngots: 4 } as const;
const SHAKE_REFUSAL_TEXTS: Record<number, string> = {
  [ShakeRefusal.noShakesLeft]: '今日次数已用完，请明日再来',
  [ShakeRefusal.closed]: '活动尚未开启',
  [ShakeRefusal.tooFewIngots]: '您的元宝不足',
};

/** Sends and handles the commands for the activities of a new server. */
export class OpenServerService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2687, Commands.C2741, Commands.C2828);
    // The next shake of the money tree may cost more. So the player can't shake again before the answer has told him
    // the price.
    this.question(Commands.C2825, 'oneAtATime');
    // The answers to a purchase and a claim aren't needed, because the server also sends the new state.
    this.ignoreReplies(Commands.C2741, Commands.C2828);
    this.regNetMsg(Commands.C2687, (command, payload) => this.onClaimed(command, payload.readUint8()));
    this.regNetMsg(Commands.C2688, (_command, payload) => this.onQuotas(payload.readUTFString()));
    this.regNetMsg(Commands.C2689, (_command, payload) => this.onClaims(payload.readUTFString()));
    this.regNetMsg(Commands.C2740, this.onPacks);
    this.regNetMsg(Commands.C2825, (_command, payload) => this.onShaken(payload.readByte()));
    this.regNetMsg(Commands.C2826, this.onTree);
    this.regNetMsg(Commands.C2827, this.onRound);
  }

  /** Asks for the level races and the present round of recharging. */
  initData(): void {
    this.sendToServer(Commands.C2689);
    this.askForQuotas();
    this.sendToServer(Commands.C2827);
  }

  /** Asks how many rewards of the level races are left. Other players claim them, too. */
  askForQuotas(): void {
    this.sendToServer(Commands.C2688);
  }

  /** Asks how many of each gift pack the player has bought. */
  askForPacks(): void {
    this.sendToServer(Commands.C2740);
  }

  /** Announces that the player's progress in the level races, or their rewards, may have changed. */
  announceRaceChange(): void {
    this.notify(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE);
    this.notify(operationEvents.UPDATE_ACTIVITY_ICON);
  }

  /** Selects the ranking that a tab shows, and asks the server for its players. */
  selectRanking(tab: number): void {
    const { rankings } = model();
    const race = rankings.select(tab);
    RankingService.ins().ask(race.ranking, (places) => {
      if (rankings.setPlayers(race, places)) this.notify(KaiFuEvent.UPDATE_RANK_PANEL_INFO);
    });
  }

  /** Claims a reward of a level race. */
  claimLevelReward(reward: number): void {
    this.sendToServer(Commands.C2687, this.getBytes().writeUint32(reward));
  }

  buyPack(pack: number): void {
    this.sendToServer(Commands.C2741, this.getBytes().writeInt32(pack));
  }

  /** Shakes the money tree. */
  shakeTree(): void {
    this.sendToServer(Commands.C2825);
  }

  /** Claims a reward of the present round of recharging. */
  claimRoundReward(reward: number): void {
    this.sendToServer(Commands.C2828, this.getBytes().writeInt32(reward));
  }

  private onClaimed(command: number, code: number): void {
    if (code !== 0) this.showCmdError(command, code);
  }

  private onQuotas(text: string): void {
    const record = parseObject(text);
    if (record) model().races.setQuotas(rowsOf(record.rank_info));
    this.announceRaceChange();
  }

  private onClaims(text: string): void {
    const record = parseObject(text);
    if (record) model().races.setClaims(rowsOf(record.rank_level));
    this.announceRaceChange();
  }

  private onPacks(_command: number, payload: GameByteArray): void {
    const count = payload.readInt32();
    for (let i = 0; i < count; i++) model().saveLibaoData(payload.readInt32(), payload.readInt32());
    this.notify(KaiFuEvent.UP_FABAO_LIBAO_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }

  private onShaken(code: number): void {
    if (code === ShakeRefusal.tableError) Logger.error('配置出错');
    const text = SHAKE_REFUSAL_TEXTS[code];
    if (text) notices.tip(text);
    if (code === ShakeRefusal.tooFewIngots) PlatHelper.ins().openRecharge();
  }

  private onTree(_command: number, payload: GameByteArray): void {
    model().moneyTimes = payload.readInt32();
    model().shakeTimes = payload.readInt32();
    this.notify(KaiFuEvent.UPDATE_MONEY_TREE_INFO);
  }

  private onRound(_command: number, payload: GameByteArray): void {
    if (payload.bytesAvailable === 0) return;
    model().loopReNum = payload.readInt32();
    model().loopGet = payload.readInt32();
    this.notify(KaiFuEvent.UPDATE_LOOPRE_INFO);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }
}
