import { Logger } from '../../../core/Logger';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { CardModel } from '../../../model/role/CardModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { CardEvent } from './CardEvent';

/** The texts for the result codes of command 1823. The code is the index. */
const RESULTS = ['选择成功', '卡片未激活', '卡片已经激活', '卡片不存在', '物品不足', '卡片已选择'];
/** Keys of the texts that are shown after the player has tried to buy the second slot, by result code. */
const PURCHASE_RESULTS: Record<number, string> = {
  0: 'card_second_active_scuess',
  2: 'card_second_active_no_money',
};

/** Sends the requests to activate and wear cards, and handles the answers. */
export class CardService extends BaseService {
  /** For each card, the slot that was last requested. The server's answer names only the card, not the slot. */
  private readonly requestedSlots = new Map<number, number>();

  constructor() {
    super();
    // If the server refuses one of these two requests, it answers with command 1823.
    this.question(Commands.C1821, 'oncePerSubject', Commands.C1821, Commands.C1823);
    this.question(Commands.C1822, 'oncePerSubject', Commands.C1822, Commands.C1823);
    this.regOnce(Commands.C1824);
    this.regNetMsg(Commands.C1820, this.onAll);
    this.regNetMsg(Commands.C1821, this.onActivated);
    this.regNetMsg(Commands.C1822, this.onWorn);
    this.regNetMsg(Commands.C1823, this.onResult);
    this.regNetMsg(Commands.C1824, this.onSlotBought);
  }

  reqCardAllInfo(): void {
    this.sendToServer(Commands.C1820);
  }

  reqCardActive(entry: number): void {
    this.sendToServer(Commands.C1821, this.getBytes().writeInt32(entry));
  }

  /** Asks the server to put a card into a slot. It replaces the card that is worn there. */
  reqCardSkill(entry: number, slot: number): void {
    this.requestedSlots.set(entry, slot);
    this.sendToServer(Commands.C1822, this.getBytes().writeInt32(entry).writeInt32(slot));
  }

  /** Buys the second slot, in which the player can wear another card. */
  reqActiveSecondCard(): void {
    this.sendToServer(Commands.C1824);
  }

  private onAll(_command: number, payload: GameByteArray): void {
    const cards = payload.readList(payload.readInt32(), () => payload.readInt32());
    const slots = [payload.readInt32(), payload.readInt32()] as const;
    CardModel.ins().take(cards, slots, payload.readInt32());
    this.notify(CardEvent.CARD_DATA_CALLBACK);
  }

  private onActivated(_command: number, payload: GameByteArray): void {
    const entry = payload.readInt32();
    CardModel.ins().setCardAct(entry);
    this.notify(CardEvent.CARD_DATA_CALLBACK);
    this.notify(CardEvent.CARD_ACTIVATE_SUCCESS, entry);
  }

  private onWorn(_command: number, payload: GameByteArray): void {
    const entry = payload.readInt32();
    CardModel.ins().setCardSkillWith(entry, this.requestedSlots.get(entry) ?? 1);
    this.notify(CardEvent.CARD_SELECT);
  }

  private onResult(_command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    Logger.log('card result:', result);
    if (RESULTS[result]) notices.tip(RESULTS[result]);
  }

  private onSlotBought(_command: number, payload: GameByteArray): void {
    const key = PURCHASE_RESULTS[payload.readByte()];
    if (key) notices.tip(Lang.get(key));
  }
}
