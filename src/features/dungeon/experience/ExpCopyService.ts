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

const START_MS = 500;
export const NO_ENTRIES = '今日剩余次数不足';

/** Leads into the copy of experience and out of it, and asks about the day's liveness. */
export class ExpCopyService extends BaseService {
  private readonly model = ExperAllMode.ins();
  /** Let in, and not there yet. */
  private isOnWay = false;

  constructor() {
    super();
    this.question(Commands.C2635, 'oncePerSubject', Commands.C2635, Commands.C2634);
    // Let in or refused by 2220; 2222 tells how a visit ended.
    this.question(Commands.C2222, 'oneAtATime', Commands.C2220);
    this.regNetMsg(Commands.C2634, (_command, payload) => {
      if (!this.model.initActiveData(payload.readUTFString())) return;
      this.notify(ExpCopyEvent.GET_LIVELY_DATA);
      this.notify(operationEvents.ACTIVITY_RED_UPDATE);
    });
    this.regNetMsg(Commands.C2226, (_command, payload) => {
      this.model.setEnergy(payload.readInt32());
      this.notify(ExpCopyEvent.UPDATE_ROLE_ENERGY);
    });
    this.regNetMsg(Commands.C2220, (_command, payload) => {
      this.isOnWay = payload.readUint8() === 0;
      if (!this.isOnWay) notices.tip(ExperienceModel.ins().enterNum > 0 ? '暂时无法进入副本' : NO_ENTRIES);
      else if (GConst.curSceneId === GConst.SCENE_EXP) this.startSoon();
    });
    Observer.ins().register(GameEvent.CHANGE_MAP, this, () => {
      TimerManager.clear(this, this.start);
      if (this.isOnWay && GConst.curSceneId === GConst.SCENE_EXP) this.startSoon();
    });
    this.regNetMsg(Commands.C2224, (_command, payload) => {
      this.model.monsterNum = payload.readInt32();
      this.notify(ExpCopyEvent.UPDATE_COPY_INFO);
      if (this.model.monsterNum === 0 && GConst.curSceneId === GConst.SCENE_EXP)
        this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.Experience });
    });
    // Both tell how it ended, whoever ended it.
    for (const command of [Commands.C2222, Commands.C2227])
      this.regNetMsg(command, (_command, payload) => this.onSettled(payload));
    this.regNetMsg(Commands.C2228, (_command, payload) => this.model.takeDrops(payload.readUTFString()));
    for (const command of [Commands.C2221, Commands.C2223])
      this.regNetMsg(command, (_command, payload) => {
        const counts = ExperienceModel.ins();
        counts.buyNum = payload.readInt32();
        counts.enterNum = payload.readInt32();
        this.notify(ExpCopyEvent.GET_EXP_INFO);
      });
  }

  reqLively(): void {
    this.sendToServer(Commands.C2634);
  }

  /** Takes a box of the day's liveness; false when that was asked for already. */
  reqLivelyAward(box: number): boolean {
    return this.sendToServer(Commands.C2635, this.getBytes().writeInt32(box));
  }

  reqEnergy(): void {
    this.sendToServer(Commands.C2226);
  }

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

  private startSoon(): void {
    this.isOnWay = false;
    TimerManager.once(START_MS, this, this.start);
  }

  private start(): void {
    this.notify(ExpCopyEvent.GO_INTO_MAP);
  }

  private onSettled(payload: GameByteArray): void {
    const { model } = this;
    this.isOnWay = false;
    TimerManager.clear(this, this.start);
    model.monsterExp = payload.readUTFString();
    model.killNum = payload.readInt32();
    model.useTime = payload.readInt32();
    model.energy = payload.readInt32();
    model.clearEnergyRed();
    this.notify(ExpCopyEvent.UPDATE_ROLE_ENERGY);
    this.notify(GameEvent.QUIT_EXP_COPY, true);
  }
}
