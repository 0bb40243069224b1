import { ItemConst } from '../../../core/constants/ItemConst';
import { EmailListItemData } from './EmailListItemData';

/** An item that is attached to a letter. */
export interface MailAttachment {
  id: number;
  num: number;
  sLevel: number;
}

/** An opened letter with its text and its attachments. */
export class EmailInfo extends EmailListItemData {
  override readed = 1;
  body = '';
  itemIds: MailAttachment[] = [];
  bindGold = 0;
  /** Attached gold. */
  gold = 0;
  /** Attached ingots. */
  money = 0;
  bindMoney = 0;
}

/** Adds the letter's money to its items, so that it is shown like them: gold first, then ingots. */
export function attachMoney({ itemIds, gold, money }: EmailInfo): void {
  if (gold !== 0) itemIds.push({ id: ItemConst.JIN_BI, num: gold, sLevel: 0 });
  if (money !== 0) itemIds.push({ id: ItemConst.YUAN_BAO, num: money, sLevel: 0 });
}
