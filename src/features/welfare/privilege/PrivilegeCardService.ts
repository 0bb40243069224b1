import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { CardType, type MonthCardRow, PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { Chat } from '../../chat/Chat';
import { ChatService } from '../../chat/ChatService';

/** Sends the requests about privilege cards, which the player buys for some time. */
export class PrivilegeCardService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2809, 'oncePerSubject', Commands.C2809, Commands.C2808);
    this.regNetMsg(Commands.C2808, this.onCards);
    // The answer to a claim isn't needed: the server also sends the new state of all cards.
    this.ignoreReplies(Commands.C2809);
    this.regNetMsg(Commands.C2810, (_command, payload) => this.offerRenewal(payload.readUint8()));
  }

  askForCards(): void {
    this.sendToServer(Commands.C2808);
  }

  /** Claims today's reward of a card. */
  claim(type: number): void {
    this.sendToServer(Commands.C2809, this.getBytes().writeUint32(type));
  }

  /**
   * Buys a card. The request is a text command in the world chat, and the server answers with the state of all cards.
   */
  buy({ goodsPrice, goodsId }: MonthCardRow): void {
    const line = `gm_run_cash_yb_${Math.round(goodsPrice * 100)}_${goodsId}`;
    Logger.log(line);
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, line);
  }

  private onCards(_command: number, payload: GameByteArray): void {
    const read = () => payload.readUint32();
    for (let cardsLeft = payload.readInt32(); cardsLeft > 0; cardsLeft--) {
      const type = read();
      const endTime = read();
      const dailyGet = read();
      PrivilegeCardModel.ins().take(type, endTime, dailyGet);
    }
    this.notify(GameEvent.UPDATE_PRIVILEGE_CARD);
  }

  /** A card has expired, or will expire soon: asks the player whether he wants to buy it again. */
  private offerRenewal(type: number): void {
    const key = type === CardType.MOUNTH ? 'month_card_recharge_tip' : 'superme_card_recharge_tip';
    const text = Lang.get(key);
    const renew = {
      label: '前往续费',
      run: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD),
    };
    // Each card needs its own owner object. With a common one, the question about the second card would replace the
    // first question.
    const owner = ConfigData.ins().MonthCard[type] ?? this;
    if (text) notices.whenCalm(owner, () => notices.offer(text, owner, renew));
    this.askForCards();
  }
}
