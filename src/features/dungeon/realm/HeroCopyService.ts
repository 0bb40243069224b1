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

/** The server's codes for a lost floor. After any other code, the player has left the realm himself. */
const LOSSES: readonly number[] = [3, 4];

/** Sends the requests for the secret realm of the companions and handles the answers. */
export class HeroCopyService extends BaseService {
  private readonly model = MiJingTowerModel.ins();

  constructor() {
    super();
    this.regOnce(Commands.C2280, Commands.C2288);
    // The answers to claims contain nothing. The lists that are requested after them show what has changed.
    this.question(Commands.C2284, 'oncePerSubject', Commands.C2284, Commands.C2286);
    this.question(Commands.C2285, 'oneAtATime', Commands.C2285, Commands.C2287);
    this.ignoreReplies(Commands.C2284, Commands.C2285);
    this.regNetMsg(Commands.C2280, this.onEntryAllowed);
    this.regNetMsg(Commands.C2281, this.onEnd);
    this.regNetMsg(Commands.C2282, this.onFloor);
    this.regNetMsg(Commands.C2283, this.onRanks);
    this.regNetMsg(Commands.C2286, this.onProgress);
    this.regNetMsg(Commands.C2287, this.onIncomeTime);
    this.regNetMsg(Commands.C2288, this.onFloorCleared);
    this.regNetMsg(Commands.C2289, this.onSentHome);
  }

  goIntoMap(): void {
    journey.leave(() => this.sendToServer(Commands.C2280));
  }

  quitMap(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2281));
  }

  /** Asks for the ranking. */
  checkRank(): void {
    this.sendToServer(Commands.C2283);
  }

  /** Claims the additional reward of a floor. Returns false if this request is already waiting for its answer. */
  receiveAward(floor: number): boolean {
    const wasSent = this.sendToServer(Commands.C2284, this.getBytes().writeInt32(floor));
    if (wasSent) this.checkPassLayers();
    return wasSent;
  }

  /** Claims the income of the companions. Returns false if this request is already waiting for its answer. */
  reGuajiAward(): boolean {
    return this.sendToServer(Commands.C2285);
  }

  /** Asks for the player's progress and the additional rewards that he has claimed. */
  checkPassLayers(): void {
    this.sendToServer(Commands.C2286);
  }

  /** Asks for how long the player hasn't claimed his income. */
  checkHangAward(): void {
    this.sendToServer(Commands.C2287);
  }

  checkAllInfo(): void {
    this.checkPassLayers();
    this.checkHangAward();
  }

  /** Begins the next floor, or the same one again after a defeat. */
  NextMap(): void {
    ObjetManager.ins().removeFireWall();
    this.sendToServer(Commands.C2288);
  }

  private onEntryAllowed(): void {
    this.notify(HeroCopyEvent.START_THREE_TIME_COUNT);
  }

  /** The player has lost a floor or has left the realm. */
  private onEnd(_command: number, payload: GameByteArray): void {
    const code = payload.readUint8();
    BaseSceneManager.isshowPort = false;
    if (LOSSES.includes(code)) {
      this.model.InitNum = code;
      this.notify(HeroCopyEvent.DIED_QUIT_MAP);
    } else this.notify(HeroCopyEvent.QUIT_MAP);
  }

  /** The player is on a floor, or its monsters have changed. */
  private onFloor(_command: number, payload: GameByteArray): void {
    const { model } = this;
    const floor = payload.readInt32();
    model.onCurlayers = floor;
    model.curGq = floor;
    model.resideTime = payload.readInt32();
    model.residueNum = payload.readInt32();
    this.notify(HeroCopyEvent.UPDATE_COPY_INFO);
  }

  private onRanks(_command: number, payload: GameByteArray): void {
    this.model.readRanks(payload.readUTFString());
    this.notify(HeroCopyEvent.UPDATE_RANK_INFO);
  }

  private onProgress(_command: number, payload: GameByteArray): void {
    if (this.model.readFloors(payload.readUTFString())) this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
  }

  private onIncomeTime(_command: number, payload: GameByteArray): void {
    this.model.hangTime = payload.readInt32();
    this.notify(HeroCopyEvent.UPDATE_HANG_AWARD);
  }

  /** The player has cleared a floor. Its exit appears. */
  private onFloorCleared(_command: number, payload: GameByteArray): void {
    this.model.onCurlayers = payload.readInt32();
    this.model.onMapDropItem = readRewards(payload);
    BaseSceneManager.isshowPort = true;
    this.notify(HeroCopyEvent.AUTO_MATIC_ON_MAP);
  }

  private onSentHome(_command: number, payload: GameByteArray): void {
    this.model.onCurlayers = payload.readInt32();
    notices.tip('返回主城');
  }
}

function readRewards(payload: GameByteArray): Reward[] {
  return payload.readList(payload.readInt32(), () => [payload.readInt32(), payload.readInt32()] as const);
}
