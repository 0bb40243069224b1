/** One row of the mail list. Titles are rich text: their markers have become links. */
export class EmailListItemData {
  id = 0;
  /** When it was sent, in Unix seconds. */
  dateTime = 0;
  str = '';
  /** Who sent it. */
  name = '';
  /** 1 once it has been opened. */
  readed = 0;
  /** What it brings: 0 waits, 1 has been taken, 2 there is nothing. */
  flag = 0;
}
