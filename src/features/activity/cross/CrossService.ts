import { CrossEvent } from '../../../core/events/CrossEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { numberOf, parseObject } from '../../../core/parseJson';
import { journey } from '../../../model/map/journey';
import { isFlagFightMode } from '../../../model/map/mapKinds';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { SceneEvent } from '../../../world/events';
import { CrossModel } from './CrossModel';
import { AchievementModel } from './hangUp/AchievementModel';
import { BID, HURT } from './records';

/** The reasons why the player can't enter a map for automatic fights, by the code of the answer. */
const ENTRY_REFUSALS: Record<number, string> = {
  1: '配置错误',
  2: '转生等级不达标',
  3: '活动未开启',
  4: '进入条件不足',
};
/** The reasons why the player can't claim the reward of an achievement, by the code of the answer. */
const CLAIM_REFUSALS: Record<number, string> = {
  1: '配置错误',
  2: '任务未完成',
  3: '奖励已领取',
  4: '每日奖励领取天数错误',
};

/** What `askForAuction` can ask for: the damage ranking, or the loot of special or ordinary days. */
export const YaoQuestion = { ranking: 1, specialLoot: 2, loot: 3 } as const;
/** The team that leads in the flag fight. */
const Side = { none: 0, red: 1, blue: 2 } as const;

/**
 * Sends and handles the commands of the cross-server activities: the maps for automatic fights, the demon god (a boss)
 * with the auction of his loot, and the flag fights between two teams.
 */
export class CrossService extends BaseService {
  /** The team that led according to the last score of the flag fight; −1 before the first score. */
  private lastFlagFightWinTeam = -1;

  constructor() {
    super();
    this.regOnce(Commands.C2515, Commands.C2561, Commands.C2564);
    // After a bid, command 2518 sends the highest bids to all players. For the player who has bid, that is the answer.
    this.question(Commands.C2514, 'oneAtATime', Commands.C2514, Commands.C2518);
    this.ignoreReplies(Commands.C2514, Commands.C2562);
    this.regNetMsg(Commands.C2515, (command, payload) => this.onEntryAnswer(command, payload.readByte()));
    this.regNetMsg(Commands.C2516, (_command, payload) => this.onRanking(payload));
    this.regNetMsg(Commands.C2517, (_command, payload) => this.onAuction(payload));
    this.regNetMsg(Commands.C2518, (_command, payload) => this.onBids(payload));
    this.regNetMsg(Commands.C2520, (_command, payload) => this.onLoot(payload));
    this.regNetMsg(Commands.C2560, (_command, payload) =>
      this.notify(SceneEvent.CROSS_GUAJI_DATA, payload.readUTFString()),
    );
    this.regNetMsg(Commands.C2561, (_command, payload) => showRefusal(ENTRY_REFUSALS, payload.readByte()));
    this.regNetMsg(Commands.C2563, (_command, payload) => this.onAchievements(payload.readUTFString()));
    this.regNetMsg(Commands.C2564, (_command, payload) => this.onClaimed(payload.readByte()));
    this.regNetMsg(Commands.C2590, (_command, payload) => this.onFlagFightScore(payload.readUTFString()));
  }

  enterHangUpMap(): void {
    journey.leave(() => this.sendToServer(Commands.C2561));
  }

  leaveHangUpMap(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2562));
  }

  /** Asks for the player's progress in the achievements of the maps for automatic fights. */
  askForAchievements(): void {
    this.sendToServer(Commands.C2563);
  }

  claimAchievement(id: number): void {
    this.sendToServer(Commands.C2564, this.getBytes().writeInt32(id));
  }

  enterDemonGod(): void {
    journey.leave(() => this.sendToServer(Commands.C2515));
  }

  /** Asks for the damage ranking or the loot of the demon god. `question` is one of `YaoQuestion`. */
  askForAuction(question: number): void {
    this.sendToServer(Commands.C2519, this.getBytes().writeInt32(question));
  }

  /** The player has come to the demon god: asks for the ranking and the loot. */
  reqYaoShenData(): void {
    CrossModel.ins().resetData();
    this.askForAuction(YaoQuestion.ranking);
    this.askForAuction(YaoQuestion.specialLoot);
  }

  /** Bids on the current lot of the auction. The price is in ingots. */
  bid(price: number): void {
    this.sendToServer(Commands.C2514, this.getBytes().writeInt32(price));
  }

  reqEnterFlagFight(): void {
    journey.leave(() => this.sendToServer(Commands.C2591));
  }

  reqExitFlagFight(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2592));
  }

  private onAchievements(text: string): void {
    AchievementModel.ins().setAchievementData(text);
    this.notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
  }

  private onClaimed(code: number): void {
    if (code === 0) this.notify(CrossEvent.UPDATE_GUAJI_RED);
    else showRefusal(CLAIM_REFUSALS, code);
  }

  private onEntryAnswer(command: number, code: number): void {
    if (code > 0) this.showCmdError(command, code);
  }

  private onRanking(payload: GameByteArray): void {
    const model = CrossModel.ins();
    model.haveData = true;
    model.hurtList = [];
    const ranking = payload.readList(payload.readInt32(), () => readFields(payload, HURT));
    for (const { sid, id, value, name } of ranking)
      model.updateHurt(sid, id, Math.trunc(numberOf(value)), name);
    model.onHrutSort();
    model.hasRewardNum = payload.readInt32();
    model.myhurtValue = Math.trunc(numberOf(payload.readUTFString()));
    const [first] = model.hurtList;
    if (first) this.notify(BossBloodEvent.UPDATE_BOSS_OWNER_YAOSHENG, first.id, first.name);
    this.notify(CrossEvent.UPDATE_YAOSHENG_RANK);
  }

  /** The demon god is dead, and the auction of his loot begins. */
  private onAuction(payload: GameByteArray): void {
    const end = payload.readInt32();
    const currentLot = payload.readInt32();
    const lotIds = payload.readList(payload.readInt32(), () => payload.readInt32());
    CrossModel.ins().auction.open(end, currentLot, lotIds);
    this.notify(CrossEvent.THE_OPEN_AUCTION);
    this.notify(CrossEvent.UPDATE_YAOSHENG_RANK);
    this.notify(CrossEvent.CROSS_IS_COMPLETE);
    this.notify(CrossEvent.GET_YAOSHENG_PAI_GOODS);
  }

  /** Handles the state of the auction: the current lot, the highest bid on each lot, and the times. */
  private onBids(payload: GameByteArray): void {
    const { auction } = CrossModel.ins();
    auction.currPaiIdx = payload.readInt32();
    auction.currPlayId = 0;
    const bids = payload.readList(payload.readInt32(), () => readFields(payload, BID));
    for (const { index, id, value, name } of bids) auction.setLog(index, id, value, name);
    auction.duiEndTime = payload.readInt32();
    auction.endPaiTime = payload.readInt32();
    // In the pause after a lot, its highest bid no longer counts: the next lot begins at its own starting price.
    if (auction.duiEndTime > 0) auction.currValue = 0;
    this.notify(CrossEvent.UPDATE_AUCTION_MESSAGE);
  }

  private onLoot(payload: GameByteArray): void {
    CrossModel.ins().auction.paiPinAry = payload.readList(payload.readInt32(), () => payload.readInt32());
    this.notify(CrossEvent.GET_YAOSHENG_PAI_GOODS);
  }

  private onFlagFightScore(text: string): void {
    const score = isFlagFightMode() ? parseObject(text) : null;
    if (!score) return;
    const red = numberOf(score.red_team_num);
    const blue = numberOf(score.blue_team_num);
    CrossModel.ins().flags = { red, blue };
    this.notify(GameEvent.COMMAND_OPEN_FLAG_FIGHT, score);
    const leader = leadingSide(red, blue);
    // A draw is announced each time, but a leading team only when it takes the lead.
    if (leader === Side.none || leader !== this.lastFlagFightWinTeam)
      this.notify(CrossEvent.SHOW_FLAG_FIGHT_TIPS, leader);
    this.lastFlagFightWinTeam = leader;
  }
}

function showRefusal(texts: Record<number, string>, code: number): void {
  if (texts[code]) notices.tip(texts[code]);
}

function leadingSide(red: number, blue: number): number {
  if (red === blue) return Side.none;
  return red > blue ? Side.red : Side.blue;
}
