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

/** Asks for the cards of privilege, buys them, and takes their rewards. */
export class PrivilegeCardService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2809, 'oncePerSubject', Commands.C2809, Commands.C2808);
    this.regNetMsg(Commands.C2808, this.onCards);
    // The cards follow by themselves.
    this.ignoreReplies(Commands.C2809);
    this.regNetMsg(Commands.C2810, (_command, payload) => this.remind(payload.readUint8()));
  }

  askForCards(): void {
    this.sendToServer(Commands.C2808);
  }

  /** Takes today's reward of a card. */
  claim(type: number): void {
    this.sendToServer(Commands.C2809, this.getBytes().writeUint32(type));
  }

  /** Asks the server to sell a card; it answers with the cards. */
  buy({ goodsPrice, goodsId }: MonthCardRow): void {
    const line = `gm_run_cash_yb_${goodsPrice * 100}_${goodsId}`;
    Logger.log(line);
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, line);
  }

  private onCards(_command: number, payload: GameByteArray): void {
    const read = () => payload.readUint32();
    for (let left = payload.readInt32(); left > 0; left--)
      PrivilegeCardModel.ins().take(read(), read(), read());
    this.notify(GameEvent.UPDATE_PRIVILEGE_CARD);
  }

  /** A card will soon be over. */
  private remind(type: number): void {
    const key = type === CardType.MOUNTH ? 'month_card_recharge_tip' : 'superme_card_recharge_tip';
    const run = () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD);
    const text = Lang.get(key);
    const card = ConfigData.ins().MonthCard[type] ?? this;
    if (text) notices.whenCalm(card, () => notices.offer(text, card, { label: '前往续费', run }));
    this.askForCards();
  }
}
