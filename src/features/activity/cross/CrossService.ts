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

const ENTRY_REFUSALS: Record<number, string> = {
  1: '配置错误',
  2: '转生等级不达标',
  3: '活动未开启',
  4: '进入条件不足',
};
const CLAIM_REFUSALS: Record<number, string> = {
  1: '配置错误',
  2: '任务未完成',
  3: '奖励已领取',
  4: '每日奖励领取天数错误',
};

/** What the demon god's requests ask for. */
export const YaoQuestion = { ranking: 1, specialSpoils: 2, spoils: 3 } as const;
/** Who leads the flag fight. */
const Side = { none: 0, red: 1, blue: 2 } as const;

const tellRefusal = (texts: Record<number, string>, code: number): void => {
  if (texts[code]) notices.tip(texts[code]);
};

/** Speaks for what servers play together: maps to hang up on, the demon god and his spoils, flag fights. */
export class CrossService extends BaseService {
  private lastFlagFightWinTeam = -1;

  constructor() {
    super();
    this.regOnce(Commands.C2515, Commands.C2561, Commands.C2564);
    // One bid at a time: with the bids all hear how it went.
    this.question(Commands.C2514, 'oneAtATime', Commands.C2514, Commands.C2518);
    const hear = (command: Commands, run: (payload: GameByteArray) => void) =>
      this.regNetMsg(command, (_command, payload) => run(payload));
    hear(Commands.C2560, (payload) => this.notify(SceneEvent.CROSS_GUAJI_DATA, payload.readUTFString()));
    hear(Commands.C2561, (payload) => tellRefusal(ENTRY_REFUSALS, payload.readByte()));
    hear(Commands.C2562, () => {});
    hear(Commands.C2563, (payload) => {
      AchievementModel.ins().setAchievementData(payload.readUTFString());
      this.notify(CrossEvent.UPDATE_GUAJI_ACHIEVE);
    });
    hear(Commands.C2564, (payload) => this.onClaimed(payload.readByte()));
    hear(Commands.C2514, () => {});
    hear(Commands.C2515, (payload) => {
      const code = payload.readByte();
      if (code > 0) this.showCmdError(Commands.C2515, code);
    });
    hear(Commands.C2516, (payload) => this.onRanking(payload));
    hear(Commands.C2517, (payload) => this.onAuction(payload));
    hear(Commands.C2518, (payload) => this.onBids(payload));
    hear(Commands.C2520, (payload) => {
      CrossModel.ins().auction.paiPinAry = payload.readList(payload.readInt32(), () => payload.readInt32());
      this.notify(CrossEvent.GET_YAOSHENG_PAI_GOODS);
    });
    hear(Commands.C2590, (payload) => this.onFlags(payload.readUTFString()));
  }

  // Maps to hang up on

  enterHangUpMap(): void {
    journey.leave(() => this.sendToServer(Commands.C2561));
  }

  leaveHangUpMap(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2562));
  }

  /** Asks how far the achievements of the hang-up maps are. */
  askForAchievements(): void {
    this.sendToServer(Commands.C2563);
  }

  /** Takes the reward of one. */
  claimAchievement(id: number): void {
    this.sendToServer(Commands.C2564, this.getBytes().writeInt32(id));
  }

  // The demon god

  enterDemonGod(): void {
    journey.leave(() => this.sendToServer(Commands.C2515));
  }

  askForAuction(question: number): void {
    this.sendToServer(Commands.C2519, this.getBytes().writeInt32(question));
  }

  /** The player has come to the demon god. */
  reqYaoShenData(): void {
    CrossModel.ins().resetData();
    this.askForAuction(YaoQuestion.ranking);
    this.askForAuction(YaoQuestion.specialSpoils);
  }

  /** Bids for the piece under the hammer. */
  bid(price: number): void {
    this.sendToServer(Commands.C2514, this.getBytes().writeInt32(price));
  }

  // Flag fights

  reqEnterFlagFight(): void {
    journey.leave(() => this.sendToServer(Commands.C2591));
  }

  reqExitFlagFight(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2592));
  }

  private onClaimed(code: number): void {
    if (code === 0) this.notify(CrossEvent.UPDATE_GUAJI_RED);
    else tellRefusal(CLAIM_REFUSALS, code);
  }

  private onRanking(payload: GameByteArray): void {
    const model = CrossModel.ins();
    model.haveData = true;
    model.hurtList = [];
    for (const { sid, id, value, name } of payload.readList(payload.readInt32(), () =>
      readFields(payload, HURT),
    ))
      model.updateHurt(sid, id, Math.trunc(numberOf(value)), name);
    model.onHrutSort();
    model.hasRewardNum = payload.readInt32();
    model.myhurtValue = Math.trunc(numberOf(payload.readUTFString()));
    const [first] = model.hurtList;
    if (first) this.notify(BossBloodEvent.UPDATE_BOSS_OWNER_YAOSHENG, first.id, first.name);
    this.notify(CrossEvent.UPDATE_YAOSHENG_RANK);
  }

  private onAuction(payload: GameByteArray): void {
    const [end, index] = [payload.readInt32(), payload.readInt32()];
    CrossModel.ins().auction.open(
      end,
      index,
      payload.readList(payload.readInt32(), () => payload.readInt32()),
    );
    this.notify(CrossEvent.THE_OPEN_AUCTION);
    this.notify(CrossEvent.UPDATE_YAOSHENG_RANK);
    this.notify(CrossEvent.CROSS_IS_COMPLETE);
    this.notify(CrossEvent.GET_YAOSHENG_PAI_GOODS);
  }

  private onBids(payload: GameByteArray): void {
    const { auction } = CrossModel.ins();
    auction.currPaiIdx = payload.readInt32();
    auction.currPlayId = 0;
    for (const { index, id, value, name } of payload.readList(payload.readInt32(), () =>
      readFields(payload, BID),
    ))
      auction.setLog(index, id, value, name);
    auction.duiEndTime = payload.readInt32();
    auction.endPaiTime = payload.readInt32();
    // The next piece has no bids yet.
    if (auction.duiEndTime > 0) auction.currValue = 0;
    this.notify(CrossEvent.UPDATE_AUCTION_MESSAGE);
  }

  private onFlags(text: string): void {
    const score = isFlagFightMode() ? parseObject(text) : null;
    if (!score) return;
    const [red, blue] = [numberOf(score.red_team_num), numberOf(score.blue_team_num)];
    CrossModel.ins().flags = { red, blue };
    this.notify(GameEvent.COMMAND_OPEN_FLAG_FIGHT, score);
    const leader = red === blue ? Side.none : red > blue ? Side.red : Side.blue;
    // Who leads still is no news.
    if (leader === Side.none || leader !== this.lastFlagFightWinTeam)
      this.notify(CrossEvent.SHOW_FLAG_FIGHT_TIPS, leader);
    this.lastFlagFightWinTeam = leader;
  }
}
