import type { EmailListItemData } from './EmailListItemData';

/** One page of the mail list. */
export class EmailListData {
  /** Mails in the box. */
  totalNum = 0;
  /** Rows on this page. */
  pageNum = 0;
  items: EmailListItemData[] = [];
}
