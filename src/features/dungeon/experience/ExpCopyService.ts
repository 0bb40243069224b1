import { CopyType } from '../../../core/enums';
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { ExperAllMode } from './ExperAllMode';
import { ExperienceModel } from './ExperienceModel';

/** Milliseconds between the player's arrival and the beginning of the fight. */
const START_MS = 500;
export const NO_ENTRIES = '今日剩余次数不足';

/** Sends the requests for the experience dungeon and for the rewards for daily activity, and handles the answers. */
export class ExpCopyService extends BaseService {
  private readonly model = ExperAllMode.ins();
  /** Whether the server has let the player in, and the fight hasn't begun yet. */
  private isEntering = false;

  constructor() {
    super();
    this.question(Commands.C2635, 'oncePerSubject', Commands.C2635, Commands.C2634);
    // The answer to a request to enter (2222) is 2220. A message with the number 2222 says how a visit has ended.
    this.question(Commands.C2222, 'oneAtATime', Commands.C2220);
    this.regNetMsg(Commands.C2220, this.onEntryAnswer);
    this.regNetMsg(Commands.C2221, this.onEntries);
    this.regNetMsg(Commands.C2222, this.onEnd);
    this.regNetMsg(Commands.C2223, this.onEntries);
    this.regNetMsg(Commands.C2224, this.onMonsterCount);
    this.regNetMsg(Commands.C2226, this.onEnergy);
    this.regNetMsg(Commands.C2227, this.onEnd);
    this.regNetMsg(Commands.C2228, this.onDrops);
    this.regNetMsg(Commands.C2634, this.onActivity);
    Observer.ins().register(GameEvent.CHANGE_MAP, this, this.onMapChanged);
  }

  /** Asks for the player's points for daily activity. */
  reqLively(): void {
    this.sendToServer(Commands.C2634);
  }

  /** Claims a reward for daily activity. Returns false if this request is already waiting for its answer. */
  reqLivelyAward(box: number): boolean {
    return this.sendToServer(Commands.C2635, this.getBytes().writeInt32(box));
  }

  reqEnergy(): void {
    this.sendToServer(Commands.C2226);
  }

  /** Asks how often the player can still enter a dungeon today. */
  reqEnterNum(copy: number): void {
    this.sendToServer(Commands.C2221, this.getBytes().writeInt32(copy));
  }

  enterCopy(copy: number): void {
    journey.leave(() => {
      if (this.sendToServer(Commands.C2222, this.getBytes().writeInt32(copy))) this.model.clear();
    });
  }

  quitMap(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2227));
  }

  /** The server says whether the player may enter. Its answer may arrive before or after the map of the dungeon. */
  private onEntryAnswer(_command: number, payload: GameByteArray): void {
    this.isEntering = payload.readUint8() === 0;
    if (!this.isEntering) notices.tip(ExperienceModel.ins().enterNum > 0 ? '暂时无法进入副本' : NO_ENTRIES);
    else if (GConst.curSceneId === GConst.SCENE_EXP) this.startSoon();
  }

  private onMapChanged(): void {
    TimerManager.clear(this, this.start);
    if (this.isEntering && GConst.curSceneId === GConst.SCENE_EXP) this.startSoon();
  }

  private startSoon(): void {
    this.isEntering = false;
    TimerManager.once(START_MS, this, this.start);
  }

  private start(): void {
    this.notify(ExpCopyEvent.GO_INTO_MAP);
  }

  private onEntries(_command: number, payload: GameByteArray): void {
    const entries = ExperienceModel.ins();
    entries.buyNum = payload.readInt32();
    entries.enterNum = payload.readInt32();
    this.notify(ExpCopyEvent.GET_EXP_INFO);
  }

  private onMonsterCount(_command: number, payload: GameByteArray): void {
    this.model.monsterNum = payload.readInt32();
    this.notify(ExpCopyEvent.UPDATE_COPY_INFO);
    if (this.model.monsterNum === 0 && GConst.curSceneId === GConst.SCENE_EXP)
      this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.Experience });
  }

  private onEnergy(_command: number, payload: GameByteArray): void {
    this.model.setEnergy(payload.readInt32());
    this.notify(ExpCopyEvent.UPDATE_ROLE_ENERGY);
  }

  /** The visit is over, because the player or the server has ended it. */
  private onEnd(_command: number, payload: GameByteArray): void {
    const { model } = this;
    this.isEntering = false;
    TimerManager.clear(this, this.start);
    model.monsterExp = payload.readUTFString();
    model.killNum = payload.readInt32();
    model.useTime = payload.readInt32();
    model.energy = payload.readInt32();
    model.clearEnergyRed();
    this.notify(ExpCopyEvent.UPDATE_ROLE_ENERGY);
    this.notify(GameEvent.QUIT_EXP_COPY, true);
  }

  private onDrops(_command: number, payload: GameByteArray): void {
    this.model.readDrops(payload.readUTFString());
  }

  /** The server has sent the player's points for daily activity. */
  private onActivity(_command: number, payload: GameByteArray): void {
    if (!this.model.initActiveData(payload.readUTFString())) return;
    this.notify(ExpCopyEvent.GET_LIVELY_DATA);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}
