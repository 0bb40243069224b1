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
import { goToNpc } from '../../../world/travel';

const STATE = 'u32:stateFlag u32:yabiaoNum u32:robbedcount u32:biaoEndTime';
const REFUSED = 1;
/** Other ends are told by a window at once. */
const WALKS_TO_REWARD = 1;

/** Hires carts, hears how they fare, and collects what they bring. */
export class EscortService extends BaseService {
  private readonly model = EscortModel.ins();
  private readonly hiring = this.question<number>(Commands.C2025, 'oneAtATime');

  constructor() {
    super();
    this.regOnce(Commands.C2021);
    this.question(Commands.C2026, 'oneAtATime');
    this.regNetMsg(Commands.C2021, this.onQuit);
    this.regNetMsg(Commands.C2022, (_command, payload) => {
      this.model.biaoChePosInfo = readFields(payload, 'u32:map u32:x u32:y');
      this.notify(BiaoCheEvents.UPDATE_BIAOCHE_POS);
    });
    this.regNetMsg(Commands.C2023, (_command, payload) => {
      readFields(payload, STATE, this.model);
      this.notify(BiaoCheEvents.UPDATE_YABIAO_INFO);
      this.showPanel();
    });
    this.regNetMsg(Commands.C2024, (_command, payload) => this.onResult(payload));
    this.regNetMsg(Commands.C2025, (_command, payload) => {
      const cart = this.hiring.answeredSubject;
      const code = payload.readUint8();
      if (code === REFUSED) notices.tip('不可运镖');
      if (code !== 0) return;
      this.model.stateFlag = cart ?? this.model.stateFlag;
      this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.YaBiao });
      this.askForCart();
    });
    this.regNetMsg(Commands.C2026, (_command, payload) => this.onClaimed(payload.readUint8()));
  }

  /** Gives the cart up. */
  giveUp(): void {
    this.sendToServer(Commands.C2021);
  }

  sendBiaochePos(): void {
    this.sendToServer(Commands.C2022);
  }

  askForCart(): void {
    this.sendToServer(Commands.C2023);
  }

  /** Hires a cart, and no second one before the answer. */
  hire(cart: number): void {
    this.sendToServer(this.hiring, this.getBytes().writeInt32(cart), cart);
  }

  /** Collects what the cart has brought; `withExtra` also what ingots add to it. */
  claim(withExtra: boolean): void {
    this.sendToServer(Commands.C2026, this.getBytes().writeInt32(withExtra ? 1 : 0));
  }

  /** The block beside the map follows the cart, also after a new login or another map. */
  showPanel(): void {
    const { copyType } = CopyTypeModel.ins();
    if (!this.model.isYaBiaoing()) this.hidePanel();
    else if (copyType === CopyType.Unknown)
      this.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.YaBiao });
  }

  private hidePanel(): void {
    if (CopyTypeModel.ins().copyType === CopyType.YaBiao)
      this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.YaBiao });
  }

  /** The cart is given up; or it is over, and the player may be on his way to whoever pays for it. */
  private onQuit(): void {
    const { biaoCheResultInfo: result } = this.model;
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

  private onResult(payload: GameByteArray): void {
    const { cart, result } = readFields(payload, 'u32:cart u32:result');
    const kind = payload.bytesAvailable > 0 ? payload.readUint32() : WALKS_TO_REWARD;
    this.model.clearData();
    this.model.biaoCheResultInfo = { cart, result };
    this.hidePanel();
    if (result === EscortResult.Lost) notices.tip('镖车被劫，可到接镖人处领取剩余酬劳');
    if (kind === WALKS_TO_REWARD && result === EscortResult.Arrived) {
      textLinks.follow([EnumPlayerAction.TEXTLINK_TRACE_NPC, 0, 0, 0, this.model.npcId].join());
    } else this.notify(BiaoCheEvents.SHOW_REWARD);
    this.askForCart();
  }

  private onClaimed(code: number): void {
    if (code === REFUSED) notices.tip('奖励领取失败');
    if (code !== 0) return;
    const { model } = this;
    model.biaoCheResultInfo = undefined;
    this.askForCart();
    if (!model.isYaBiaoOpenTime() || model.isYaBiaoing() || model.getLeftYaBiaoTimes() <= 0) return;
    notices.confirm('您目前仍有运镖次数，是否继续？', this, () => goToNpc(GConst.YaBiaoTaskNPC));
  }
}
