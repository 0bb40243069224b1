/** A letter in the list. */
export class EmailListItemData {
  id = 0;
  /** When the letter was sent, in Unix seconds. */
  dateTime = 0;
  /** The title, as rich text. */
  str = '';
  /** Name of the sender. */
  name = '';
  /** 1 if the player has opened the letter. */
  readed = 0;
  /** The state of the attachments, see `MailFlag`. */
  flag = 0;
}
