import type { EmailListItemData } from './EmailListItemData';

/** A page of the list of letters. */
export class EmailListData {
  /** Number of letters on all pages. */
  totalNum = 0;
  /** Number of letters on this page. */
  pageNum = 0;
  items: EmailListItemData[] = [];
}
