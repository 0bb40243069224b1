import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { journey } from '../../../model/map/journey';
import { TeamService } from '../../../model/team/TeamService';
import { BaseService } from '../../../net/BaseService';
import type { GameByteArray } from '../../../net/GameByteArray';
import { settings } from '../../../net/settings';
import { Party, TowerCommand, TowerRefusal, TowerState, towerCommand } from '../../../net/towerCommands';
import { MapManager } from '../../../play/MapManager';
import { tower } from '../../../play/tower';
import { flyHome } from '../../../world/travel';
import { TowerModel } from './TowerModel';

/** The results that `MapManager.checkMapIden` understands. */
export const TowerResult = { lost: 1, won: 3, left: 4 } as const;

/**
 * How an attempt has ended, by the server's code: the result, and the map of the attempt. The player may be back in the
 * town already, so the present map doesn't tell which attempt it was.
 */
const ENDS: Record<number, readonly [result: number, scene: number]> = {
  0: [TowerResult.lost, GConst.SCENE_TOWER],
  [TowerState.wonAlone]: [TowerResult.won, GConst.SCENE_TOWER],
  [TowerState.lostAlone]: [TowerResult.lost, GConst.SCENE_TOWER],
  [TowerState.lostTogether]: [TowerResult.lost, GConst.SCENE_TEAM_TOWER],
  [TowerState.wonTogether]: [TowerResult.won, GConst.SCENE_TEAM_TOWER],
};
/** A second code of the server for a cleared floor. It means the same as `TowerState.cleared`. */
const ALSO_CLEARED = 6;
/** Seconds until the team must leave after all of its members have died. */
const REVIVAL_SECONDS = 10;

/** Keys of the texts that say why the player can't enter, by the server's code. */
const ENTRY_REFUSALS: Record<number, string> = {
  [TowerRefusal.used]: 'tower_entry_tips1',
  [TowerRefusal.climbed]: 'tower_tips1',
  [TowerRefusal.elsewhere]: 'tower_entry_tips4',
};
/** The texts that say why the player can't claim a reward, by the server's code. */
const CLAIM_REFUSALS: Record<number, string> = {
  [TowerRefusal.missing]: '配置错误',
  [TowerRefusal.tooLow]: '层数不足',
  [TowerRefusal.used]: '已领取',
};

/** Sends the requests for the sky tower and handles the answers. Not every server has this tower. */
export class TowerService extends BaseService {
  /** Runs when the player may have to choose a buff: the server has offered some, or has sent his progress. */
  readonly buffsOffered = new Hook();

  private readonly model = TowerModel.ins();
  /** The request to enter. Its subject is a value of `Party`. */
  private readonly entering = this.question<number>(towerCommand(TowerCommand.enter), 'oneAtATime');
  /** Seconds until the dead team must leave. */
  private secondsLeft = 0;

  constructor() {
    super();
    this.regOnce(towerCommand(TowerCommand.claim));
    if (!settings.towerCommands) return;
    this.handle('enter', this.onEntryAnswer);
    this.handle('ranks', this.onRanks);
    this.handle('choose', this.onOffer);
    this.handle('record', this.onRecord);
    this.handle('state', this.onState);
    this.handle('buffs', this.onBuffs);
    this.handle('claim', this.onClaimAnswer);
  }

  /** Enters the tower, or goes on to the next floor. `party` is a value of `Party`. */
  enter(party: number): void {
    if (!this.requireTower()) return;
    journey.leave(() => this.sendToServer(this.entering, this.getBytes().writeInt32(party), party));
  }

  askForRanks(): void {
    if (this.requireTower()) this.request('ranks');
  }

  /** Leaves the tower. A server without commands for the tower takes the player to the town, as from any other map. */
  leave(): void {
    if (settings.towerCommands) journey.leaveUnasked(() => this.request('leave'));
    else flyHome();
  }

  chooseBuff(buff: number): void {
    this.request('choose', buff);
  }

  /** Claims the additional reward of a team floor. */
  claim(floor: number): void {
    this.request('claim', floor);
  }

  /** Asks for everything that the window of the tower shows. */
  askForAll(): void {
    if (!this.requireTower()) return;
    this.request('record');
    this.request('buffs');
    this.request('ranks');
  }

  askForBuffs(): void {
    this.request('buffs');
  }

  /** Asks for the player's progress. Does nothing if the server has no tower. */
  askForRecord(): void {
    if (settings.towerCommands) this.request('record');
  }

  /** Ends the countdown of a dead team, because a member has revived or the player has left the map. */
  stopRevivalCountdown(): void {
    TimerManager.clear(this, this.countDown);
    this.notify(TowerEvent.TEAM_FALLEN, 0);
  }

  /** Returns whether the server has a tower. If not, a notice tells the player. */
  private requireTower(): boolean {
    if (!settings.towerCommands) notices.tip('通天塔尚未开放');
    return settings.towerCommands > 0;
  }

  private request(command: keyof typeof TowerCommand, value?: number): void {
    const payload = value === undefined ? undefined : this.getBytes().writeInt32(value);
    this.sendToServer(towerCommand(TowerCommand[command]), payload);
  }

  /** Registers the handler of an answer. */
  private handle(command: keyof typeof TowerCommand, handler: (payload: GameByteArray) => void): void {
    const number = towerCommand(TowerCommand[command]);
    this.regNetMsg(number, (_command, payload) => handler.call(this, payload));
  }

  /** The leader of a team may enter: now the team service takes the members along. */
  private onEntryAnswer(payload: GameByteArray): void {
    const result = payload.readByte();
    const party = this.entering.answeredSubject;
    if (ENTRY_REFUSALS[result]) notices.tip(Lang.get(ENTRY_REFUSALS[result]));
    else if (result === TowerRefusal.none && party === Party.team) TeamService.ins().sendTeamEnterCopy();
  }

  private onRanks(payload: GameByteArray): void {
    this.model.setSingleRankData(payload.readUTFString());
    this.notify(TowerEvent.GET_RANK_INFO);
  }

  /** The server offers buffs. */
  private onOffer(payload: GameByteArray): void {
    this.model.buffArr = readIds(payload);
    this.buffsOffered.run();
  }

  /** The server has sent the player's progress. */
  private onRecord(payload: GameByteArray): void {
    this.model.setSingleServiceData(payload.readUTFString());
    this.notify(TowerEvent.GET_TOWER_INFO);
    this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    this.buffsOffered.run();
  }

  /** The server has sent the buffs that the player has chosen. */
  private onBuffs(payload: GameByteArray): void {
    this.model.setSingleBuffData(readIds(payload));
    this.notify(TowerEvent.GET_SINGLE_BUFF_INFO);
  }

  private onClaimAnswer(payload: GameByteArray): void {
    const result = payload.readByte();
    if (CLAIM_REFUSALS[result]) notices.tip(CLAIM_REFUSALS[result]);
    if (result === TowerRefusal.none) this.notify(TowerEvent.GAIN_TEAM_TOWER_AWARD);
    this.askForRecord();
  }

  /** Something has happened in the tower. The codes are in `TowerState`. */
  private onState(payload: GameByteArray): void {
    const code = payload.readByte();
    const end = ENDS[code];
    if (end) MapManager.ins().checkMapIden(...end);
    switch (code) {
      case TowerState.cleared:
      case ALSO_CLEARED:
        this.model.isNext = true;
        this.notify(TowerEvent.ENTRY_NEXT_LEVEL);
        this.notify(GameEvent.HIDE_COPY_TIP);
        break;
      case TowerState.allFallen:
        this.startRevivalCountdown();
        break;
      case TowerState.risen:
        this.stopRevivalCountdown();
        break;
    }
  }

  /** All members of the team are dead. The revival window shows how long one of them can still revive. */
  private startRevivalCountdown(): void {
    tower.isClose = false;
    this.secondsLeft = REVIVAL_SECONDS;
    TimerManager.loop(1000, this, this.countDown);
    this.countDown();
  }

  /** Shows the remaining seconds. At the end the attempt is over, unless the player has asked to leave himself. */
  private countDown(seconds = 1): void {
    if (!tower.isClose && this.secondsLeft > 0) {
      this.notify(TowerEvent.TEAM_FALLEN, this.secondsLeft);
      this.secondsLeft -= seconds;
      return;
    }
    this.stopRevivalCountdown();
    if (!tower.isClose) MapManager.ins().checkMapIden(TowerResult.left, GConst.curSceneId);
    tower.isClose = false;
  }
}

const readIds = (payload: GameByteArray) => payload.readList(payload.readInt32(), () => payload.readInt32());
