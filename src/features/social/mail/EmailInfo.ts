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
  /** Gold that is attached to the letter. */
  gold = 0;
  /** Ingots (paid money) that are attached to the letter. */
  money = 0;
  bindMoney = 0;
}

/** Adds the letter's gold and ingots to the list of attached items, so that the window shows them, too. */
export function attachMoney({ itemIds, gold, money }: EmailInfo): void {
  if (gold !== 0) itemIds.push({ id: ItemConst.JIN_BI, num: gold, sLevel: 0 });
  if (money !== 0) itemIds.push({ id: ItemConst.YUAN_BAO, num: money, sLevel: 0 });
}
