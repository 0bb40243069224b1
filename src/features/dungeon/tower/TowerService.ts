import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_SelectBuffView } from '../../../gen/Tower';
import { journey } from '../../../model/map/journey';
import { TeamService } from '../../../model/team/TeamService';
import { BaseService } from '../../../net/BaseService';
import type { GameByteArray } from '../../../net/GameByteArray';
import { settings } from '../../../net/settings';
import { Party, TowerCommand, TowerRefusal, TowerState, towerCommand } from '../../../net/towerCommands';
import { MapManager } from '../../../play/MapManager';
import { tower } from '../../../play/tower';
import { whenCalm } from '../../../ui/whenCalm';
import { flyHome } from '../../../world/travel';
import { TowerModel } from './TowerModel';

const [LOST, WON, LEFT] = [1, 3, 4];
/** How an attempt ended, and whose: the player may be home by the time he is told. */
const ENDS: Record<number, readonly [result: number, scene: number]> = {
  0: [LOST, GConst.SCENE_TOWER],
  [TowerState.wonAlone]: [WON, GConst.SCENE_TOWER],
  [TowerState.lostAlone]: [LOST, GConst.SCENE_TOWER],
  [TowerState.lostTogether]: [LOST, GConst.SCENE_TEAM_TOWER],
  [TowerState.wonTogether]: [WON, GConst.SCENE_TEAM_TOWER],
};
const PATIENCE = 10;

/** Texts by which a player learns why he isn't let in. */
const CLOSED: Record<number, string> = {
  [TowerRefusal.used]: 'tower_entry_tips1',
  [TowerRefusal.climbed]: 'tower_tips1',
  [TowerRefusal.elsewhere]: 'tower_entry_tips4',
};
const UNPAID: Record<number, string> = {
  [TowerRefusal.missing]: '配置错误',
  [TowerRefusal.tooLow]: '层数不足',
  [TowerRefusal.used]: '已领取',
};

/** Speaks of the sky tower, where the server has one. */
export class TowerService extends BaseService {
  private readonly model = TowerModel.ins();
  private readonly entering = this.question<number>(towerCommand(TowerCommand.enter), 'oneAtATime');
  private left = 0;

  constructor() {
    super();
    this.regOnce(towerCommand(TowerCommand.claim));
    if (!settings.towerCommands) return;
    const { model } = this;
    this.hear('enter', (payload) => this.onLetIn(payload.readByte()));
    this.hear('ranks', (payload) => {
      model.setSingleRankData(payload.readUTFString());
      this.notify(TowerEvent.GET_RANK_INFO);
    });
    this.hear('choose', (payload) => {
      model.buffArr = readIds(payload);
      this.offerBuffs();
    });
    this.hear('record', (payload) => {
      model.setSingleServiceData(payload.readUTFString());
      this.notify(TowerEvent.GET_TOWER_INFO);
      this.notify(CommonCopyEvent.WAY_OUT_UPDATE);
      this.offerBuffs();
    });
    this.hear('state', (payload) => this.onState(payload.readByte()));
    this.hear('buffs', (payload) => {
      model.setSingleBuffData(readIds(payload));
      this.notify(TowerEvent.GET_SINGLE_BUFF_INFO);
    });
    this.hear('claim', (payload) => {
      const result = payload.readByte();
      if (UNPAID[result]) notices.tip(UNPAID[result]);
      if (result === TowerRefusal.none) this.notify(TowerEvent.GAIN_TEAM_TOWER_AWARD);
      this.askForRecord();
    });
  }

  /** Enters, or goes on to the next floor: see `Party`. */
  enter(party: number): void {
    if (this.isThere())
      journey.leave(() => this.sendToServer(this.entering, this.getBytes().writeInt32(party), party));
  }

  /** Asks who has climbed highest. */
  askForRanks(): void {
    if (this.isThere()) this.ask('ranks');
  }

  /** Leaves the tower; where the server has no word for that, as any other map. */
  leave(): void {
    if (settings.towerCommands) journey.leaveUnasked(() => this.ask('leave'));
    else flyHome();
  }

  /** Chooses a buff. */
  chooseBuff(buff: number): void {
    this.ask('choose', buff);
  }

  /** Takes the reward of a team floor. */
  claim(floor: number): void {
    this.ask('claim', floor);
  }

  /** All that the window of the tower shows. */
  askForAll(): void {
    if (!this.isThere()) return;
    for (const command of ['record', 'buffs', 'ranks'] as const) this.ask(command);
  }

  /** Asks which buffs were chosen. */
  askForBuffs(): void {
    this.ask('buffs');
  }

  /** Asks how it stands, without a word where there is no tower. */
  askForRecord(): void {
    if (settings.towerCommands) this.ask('record');
  }

  /** Buffs are chosen in the tower, not on the way there, and not over what is being read. */
  offerBuffs(): void {
    const { model } = this;
    const isDue = () => model.buffArr.length > 0 && tower.isClimbing;
    const show = () => {
      if (!isDue()) return null;
      WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_SELECT_BUFF, [model.buffArr]);
      model.buffArr = [];
      return WindowManager.ins().getShown(GConst.WINDOW_MODULE_SELECT_BUFF);
    };
    if (isDue()) whenCalm({ owner: this, view: UI_SelectBuffView, show, besideFights: true });
  }

  private isThere(): boolean {
    if (!settings.towerCommands) notices.tip('通天塔尚未开放');
    return settings.towerCommands > 0;
  }

  private ask(command: keyof typeof TowerCommand, value?: number): void {
    const payload = value === undefined ? undefined : this.getBytes().writeInt32(value);
    this.sendToServer(towerCommand(TowerCommand[command]), payload);
  }

  private hear(command: keyof typeof TowerCommand, handler: (payload: GameByteArray) => void): void {
    this.regNetMsg(towerCommand(TowerCommand[command]), (_command, payload) => handler(payload));
  }

  private onLetIn(result: number): void {
    const party = this.entering.answeredSubject;
    if (CLOSED[result]) notices.tip(Lang.get(CLOSED[result]));
    else if (result === TowerRefusal.none && party === Party.team) TeamService.ins().sendTeamEnterCopy();
  }

  /** How it goes in the tower. */
  private onState(code: number): void {
    const end = ENDS[code];
    if (end) MapManager.ins().checkMapIden(...end);
    switch (code) {
      case TowerState.cleared:
      case 6:
        this.model.isNext = true;
        this.notify(TowerEvent.ENTRY_NEXT_LEVEL);
        this.notify(GameEvent.HIDE_COPY_TIP);
        break;
      case TowerState.allFallen:
        tower.isClose = false;
        this.left = PATIENCE;
        TimerManager.loop(1000, this, this.countFallen);
        this.countFallen();
        break;
      case TowerState.risen:
        this.stopCount();
        break;
    }
  }

  /** The team stands again, or is elsewhere. */
  stopCount(): void {
    TimerManager.clear(this, this.countFallen);
    this.notify(TowerEvent.TEAM_FALLEN, 0);
  }

  /** Nobody of the team stands any more: the window in which they can come to life again says so. */
  private countFallen(turns = 1): void {
    if (!tower.isClose && this.left > 0) {
      this.notify(TowerEvent.TEAM_FALLEN, this.left);
      this.left -= turns;
      return;
    }
    this.stopCount();
    if (!tower.isClose) MapManager.ins().checkMapIden(LEFT, GConst.curSceneId);
    tower.isClose = false;
  }
}

const readIds = (payload: GameByteArray) => payload.readList(payload.readInt32(), () => payload.readInt32());
