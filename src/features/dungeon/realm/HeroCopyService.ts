import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { notices } from '../../../core/notices';
import type { Reward } from '../../../model/item/SItem';
import { journey } from '../../../model/map/journey';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ObjetManager } from '../../../world/ObjetManager';
import { MiJingTowerModel } from './MiJingTowerModel';

/** Codes with which a floor is lost; with any other the player has left it. */
const LOST: readonly number[] = [3, 4];

/** Leads into the secret realm and from floor to floor, and asks for what it gives. */
export class HeroCopyService extends BaseService {
  private readonly model = MiJingTowerModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2280, Commands.C2288);
    // What claims change is told by the lists.
    this.question(Commands.C2284, 'oncePerSubject', Commands.C2284, Commands.C2286);
    this.question(Commands.C2285, 'oneAtATime', Commands.C2285, Commands.C2287);
    const { model } = this;
    this.regNetMsg(Commands.C2280, () => this.notify(HeroCopyEvent.START_THREE_TIME_COUNT));
    this.regNetMsg(Commands.C2281, (_command, payload) => {
      const code = payload.readUint8();
      BaseSceneManager.isshowPort = false;
      if (LOST.includes(code)) model.InitNum = code;
      this.notify(LOST.includes(code) ? HeroCopyEvent.DIED_QUIT_MAP : HeroCopyEvent.QUIT_MAP);
    });
    this.regNetMsg(Commands.C2282, (_command, payload) => {
      model.curGq = model.onCurlayers = payload.readInt32();
      model.resideTime = payload.readInt32();
      model.residueNum = payload.readInt32();
      this.notify(HeroCopyEvent.UPDATE_COPY_INFO);
    });
    this.regNetMsg(Commands.C2283, (_command, payload) => {
      model.takeRanks(payload.readUTFString());
      this.notify(HeroCopyEvent.UPDATE_RANK_INFO);
    });
    // Claims: what they change comes with the next list of floors.
    this.ignoreReplies(Commands.C2284, Commands.C2285);
    this.regNetMsg(Commands.C2286, (_command, payload) => {
      if (model.takeFloors(payload.readUTFString())) this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
    });
    this.regNetMsg(Commands.C2287, (_command, payload) => {
      model.hangTime = payload.readInt32();
      this.notify(HeroCopyEvent.UPDATE_HANG_AWARD);
    });
    this.regNetMsg(Commands.C2288, (_command, payload) => {
      model.onCurlayers = payload.readInt32();
      model.onMapDropItem = readRewards(payload);
      BaseSceneManager.isshowPort = true;
      this.notify(HeroCopyEvent.AUTO_MATIC_ON_MAP);
    });
    this.regNetMsg(Commands.C2289, (_command, payload) => {
      model.onCurlayers = payload.readInt32();
      notices.tip('返回主城');
    });
  }

  goIntoMap(): void {
    journey.leave(() => this.sendToServer(Commands.C2280));
  }

  quitMap(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2281));
  }

  checkRank(): void {
    this.sendToServer(Commands.C2283);
  }

  /** Takes the reward of a stage, and asks what came of it: the answer doesn't say. */
  receiveAward(floor: number): boolean {
    const isAsked = this.sendToServer(Commands.C2284, this.getBytes().writeInt32(floor));
    if (isAsked) this.checkPassLayers();
    return isAsked;
  }

  /** Takes what waiting has brought; false when that was asked for already. */
  reGuajiAward(): boolean {
    return this.sendToServer(Commands.C2285);
  }

  checkPassLayers(): void {
    this.sendToServer(Commands.C2286);
  }

  checkHangAward(): void {
    this.sendToServer(Commands.C2287);
  }

  checkAllInfo(): void {
    this.checkPassLayers();
    this.checkHangAward();
  }

  /** Begins the next floor, or the same once more. */
  NextMap(): void {
    ObjetManager.ins().removeFireWall();
    this.sendToServer(Commands.C2288);
  }
}

function readRewards(payload: GameByteArray): Reward[] {
  return payload.readList(payload.readInt32(), () => [payload.readInt32(), payload.readInt32()] as const);
}
