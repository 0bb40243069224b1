import { CopyType, EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { textLinks } from '../../../core/textLinks';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { BiaoCheEvents, EscortModel, EscortResult } from '../../../model/map/EscortModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { ActExecuter } from '../../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { goToNpc } from '../../../world/travel';

/** The fields of the escort's state. They have the names of the model's fields. */
const STATE = 'u32:stateFlag u32:yabiaoNum u32:robbedcount u32:biaoEndTime';
/** Codes of the answers to requests. */
const Answer = { done: 0, refused: 1 } as const;
/** The server's code for an escort whose reward comes from an NPC. The player walks to him. */
const PAID_BY_NPC = 1;

/**
 * Sends and handles the commands of the escort: the player hires a cart, guards it on its way, and claims the reward.
 */
export class EscortService extends BaseService {
  private readonly model = EscortModel.ins();
  /** The request to hire a cart. Its subject is the id of the cart. */
  private readonly hiring = this.question<number>(Commands.C2025, 'oneAtATime');

  constructor() {
    super();
    this.regOnce(Commands.C2021);
    this.question(Commands.C2026, 'oneAtATime');
    this.regNetMsg(Commands.C2021, this.onQuit);
    this.regNetMsg(Commands.C2022, (_command, payload) => this.onPosition(payload));
    this.regNetMsg(Commands.C2023, (_command, payload) => this.onState(payload));
    this.regNetMsg(Commands.C2024, (_command, payload) => this.onResult(payload));
    this.regNetMsg(Commands.C2025, (_command, payload) => this.onHired(payload.readUint8()));
    this.regNetMsg(Commands.C2026, (_command, payload) => this.onClaimed(payload.readUint8()));
  }

  /** Gives up the cart, without a reward. */
  giveUp(): void {
    this.sendToServer(Commands.C2021);
  }

  /** Asks where the cart is. */
  sendBiaochePos(): void {
    this.sendToServer(Commands.C2022);
  }

  /** Asks which cart the player escorts, until when, and how often he has done that today. */
  askForCart(): void {
    this.sendToServer(Commands.C2023);
  }

  hire(cart: number): void {
    this.sendToServer(this.hiring, this.getBytes().writeInt32(cart), cart);
  }

  /** Claims the reward. `withExtra` also buys the additional reward for ingots. */
  claim(withExtra: boolean): void {
    this.sendToServer(Commands.C2026, this.getBytes().writeInt32(withExtra ? 1 : 0));
  }

  /**
   * Opens the panel beside the map if the player escorts a cart and no other panel is open, and closes it if he doesn't.
   */
  showPanel(): void {
    if (!this.model.isYaBiaoing()) this.hidePanel();
    else if (CopyTypeModel.ins().copyType === CopyType.Unknown) this.openPanel();
  }

  private openPanel(): void {
    this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.YaBiao });
  }

  private hidePanel(): void {
    if (CopyTypeModel.ins().copyType === CopyType.YaBiao)
      this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.YaBiao });
  }

  private onPosition(payload: GameByteArray): void {
    this.model.biaoChePosInfo = readFields(payload, 'u32:map u32:x u32:y');
    this.notify(BiaoCheEvents.UPDATE_BIAOCHE_POS);
  }

  private onState(payload: GameByteArray): void {
    readFields(payload, STATE, this.model);
    this.notify(BiaoCheEvents.UPDATE_YABIAO_INFO);
    this.showPanel();
  }

  private onHired(code: number): void {
    const cart = this.hiring.answeredSubject;
    if (code === Answer.refused) notices.tip('不可运镖');
    if (code !== Answer.done) return;
    this.model.stateFlag = cart ?? this.model.stateFlag;
    this.openPanel();
    this.askForCart();
  }

  /** The escort has ended, because the player has given it up or because the cart has arrived. */
  private onQuit(): void {
    const result = this.model.biaoCheResultInfo;
    // After an arrival, the player may be walking to the NPC who pays him. He must not stop then.
    if (!result) {
      const executer = ActExecuter.ins();
      executer.resetIdel();
      executer.clearQueueAndTarget();
    }
    this.model.clearData();
    this.model.biaoCheResultInfo = result;
    this.hidePanel();
    this.askForCart();
  }

  /** The cart has arrived or was lost. The reward comes from an NPC or in a window. */
  private onResult(payload: GameByteArray): void {
    const { cart, result } = readFields(payload, 'u32:cart u32:result');
    const kind = payload.bytesAvailable > 0 ? payload.readUint32() : PAID_BY_NPC;
    this.model.clearData();
    this.model.biaoCheResultInfo = { cart, result };
    this.hidePanel();
    if (result === EscortResult.Lost) notices.tip('镖车未能送达，可到接镖人处领取剩余酬劳');
    if (kind === PAID_BY_NPC && result === EscortResult.Arrived) this.walkToNpc();
    else this.notify(BiaoCheEvents.SHOW_REWARD);
    this.askForCart();
  }

  private walkToNpc(): void {
    const link = [EnumPlayerAction.TEXTLINK_TRACE_NPC, 0, 0, 0, this.model.npcId].join();
    ActMyseflManager.ins().automatically(() => textLinks.follow(link));
  }

  /** The reward was claimed: offers the player another escort if he has one left. */
  private onClaimed(code: number): void {
    if (code === Answer.refused) notices.tip('奖励领取失败');
    if (code !== Answer.done) return;
    const { model } = this;
    model.biaoCheResultInfo = undefined;
    this.askForCart();
    if (!model.isYaBiaoOpenTime() || model.isYaBiaoing() || model.getLeftYaBiaoTimes() <= 0) return;
    notices.confirm('您目前仍有运镖次数，是否继续？', this, () => goToNpc(GConst.YaBiaoTaskNPC));
  }
}
