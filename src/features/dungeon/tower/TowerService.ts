import { GameEvent } from '../../../core/events/GameEvent';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { TeamService } from '../../../model/team/TeamService';
import { BaseService } from '../../../net/BaseService';
import type { GameByteArray } from '../../../net/GameByteArray';
import { settings } from '../../../net/settings';
import { MapManager } from '../../../play/MapManager';
import { tower } from '../../../play/tower';
import { TowerModel } from './TowerModel';

/** The tower's commands, by their place behind the first. */
const Place = { enter: 0, ranks: 1, leave: 2, choose: 3, record: 4, state: 5, buffs: 6, claim: 7 } as const;

/** Those who enter: one alone, or a team. */
export const Party = { alone: 1, team: 2 } as const;

const [LOST, WON, LEFT] = [1, 3, 4];
/** How an attempt ended, and whose: the player may be home by the time he is told. */
const ENDS: Record<number, readonly [result: number, scene: number]> = {
  0: [LOST, GConst.SCENE_TOWER],
  2: [WON, GConst.SCENE_TOWER],
  3: [LOST, GConst.SCENE_TOWER],
  4: [LOST, GConst.SCENE_TEAM_TOWER],
  5: [WON, GConst.SCENE_TEAM_TOWER],
};
const PATIENCE = 10;

/** Speaks of the sky tower. Without commands of its own it keeps silent: others would hear it. */
export class TowerService extends BaseService {
  private readonly model = TowerModel.ins();
  private readonly entering = this.requestQueue<number>();
  private left = 0;

  constructor() {
    super();
    if (!settings.towerCommands) return;
    const { model } = this;
    this.hear(Place.enter, (payload) => {
      const isTeam = this.entering.answered() === Party.team;
      if (payload.readByte() === 0 && isTeam) TeamService.ins().sendTeamEnterCopy();
    });
    this.hear(Place.ranks, (payload) => {
      model.setSingleRankData(payload.readUTFString());
      this.notify(TowerEvent.GET_RANK_INFO);
    });
    this.hear(Place.choose, (payload) => {
      model.buffArr = readIds(payload);
      this.offerBuffs();
    });
    this.hear(Place.record, (payload) => {
      model.setSingleServiceData(payload.readUTFString());
      this.notify(TowerEvent.GET_TOWER_INFO);
    });
    this.hear(Place.state, (payload) => this.onState(payload.readByte()));
    this.hear(Place.buffs, (payload) => {
      model.setSingleBuffData(readIds(payload));
      this.notify(TowerEvent.GET_SINGLE_BUFF_INFO);
    });
    this.hear(Place.claim, (payload) => {
      const result = payload.readByte();
      if (result === 0) this.notify(TowerEvent.GAIN_TEAM_TOWER_AWARD);
      else notices.tip(result === 1 ? '配置错误' : '层数不足');
    });
  }

  /** Enters: see `Party`. */
  reqCMD2280(party: number): void {
    if (settings.towerCommands) this.entering.add(party);
    this.ask(Place.enter, party);
  }

  /** Asks who has climbed highest. */
  reqCMD2281(): void {
    this.ask(Place.ranks);
  }

  /** Leaves the tower. */
  reqCMD2282(): void {
    this.ask(Place.leave);
  }

  /** Chooses a buff. */
  reqCMD2283(buff: number): void {
    this.ask(Place.choose, buff);
  }

  /** Takes the reward of a team floor. */
  reqCMD2287(floor: number): void {
    this.ask(Place.claim, floor);
  }

  /** All that the window of the tower shows. */
  askForAll(): void {
    if (!this.isThere()) return;
    for (const place of [Place.record, Place.buffs, Place.ranks]) this.ask(place);
  }

  /** Asks which buffs were chosen. */
  reqCMD2286(): void {
    this.ask(Place.buffs);
  }

  /** Asks how it stands, without a word where there is no tower. */
  reqCMD2284(): void {
    if (settings.towerCommands) this.ask(Place.record);
  }

  /** Buffs are chosen in the tower, not on the way there. */
  offerBuffs(): void {
    const { model } = this;
    if (model.buffArr.length === 0 || GConst.curSceneId !== GConst.SCENE_TOWER) return;
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SELECT_BUFF, [model.buffArr]);
    model.buffArr = [];
  }

  private isThere(): boolean {
    if (!settings.towerCommands) notices.tip('通天塔尚未开放');
    return settings.towerCommands > 0;
  }

  private ask(place: number, value?: number): void {
    if (!this.isThere()) return;
    const payload = value === undefined ? undefined : this.getBytes().writeInt32(value);
    this.sendToServer(settings.towerCommands + place, payload);
  }

  private hear(place: number, handler: (payload: GameByteArray) => void): void {
    this.regNetMsg(settings.towerCommands + place, (_command, payload) => handler(payload));
  }

  /** How it goes in the tower. */
  private onState(code: number): void {
    const end = ENDS[code];
    if (end) MapManager.ins().checkMapIden(...end);
    switch (code) {
      case 1:
      case 6:
        this.notify(TowerEvent.ENTRY_NEXT_LEVEL);
        this.notify(GameEvent.HIDE_COPY_TIP);
        break;
      case 7:
        tower.isClose = false;
        this.left = PATIENCE;
        TimerManager.loop(1000, this, this.countFallen);
        this.countFallen();
        break;
      case 8:
        TimerManager.clear(this, this.countFallen);
        break;
    }
  }

  /** Nobody of the team stands any more. */
  private countFallen(turns = 1): void {
    if (!tower.isClose && this.left > 0) {
      notices.tip(`玩家全部阵亡，将于${this.left}秒后退出副本`);
      this.left -= turns;
      return;
    }
    TimerManager.clear(this, this.countFallen);
    if (!tower.isClose) MapManager.ins().checkMapIden(LEFT, GConst.curSceneId);
    tower.isClose = false;
  }
}

const readIds = (payload: GameByteArray) => payload.readList(payload.readInt32(), () => payload.readInt32());
