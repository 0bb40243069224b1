import { ItemConst } from '../../../core/constants/ItemConst';
import { EmailListItemData } from './EmailListItemData';

/** An item that a mail brings. */
export interface MailAttachment {
  id: number;
  num: number;
  sLevel: number;
}

/** An opened mail with its text and what it brings. */
export class EmailInfo extends EmailListItemData {
  override readed = 1;
  body = '';
  itemIds: MailAttachment[] = [];
  bindGold = 0;
  gold = 0;
  money = 0;
  bindMoney = 0;
}

/** Shows the money of a mail behind its items: coins first, then ingots. */
export function attachMoney({ itemIds, gold, money }: EmailInfo): void {
  if (gold !== 0) itemIds.push({ id: ItemConst.JIN_BI, num: gold, sLevel: 0 });
  if (money !== 0) itemIds.push({ id: ItemConst.YUAN_BAO, num: money, sLevel: 0 });
}
