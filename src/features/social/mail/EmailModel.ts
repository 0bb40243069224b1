import { BaseClass } from '../../../core/BaseClass';
import type { EmailInfo } from './EmailInfo';
import type { EmailListData } from './EmailListData';
import type { EmailListItemData } from './EmailListItemData';

/** The state of a letter's attachments: `waiting` if the player can take them, `none` if the letter has none. */
export const MailFlag = { waiting: 0, taken: 1, none: 2 } as const;

/** The player's letters, as the server last sent them, and the letter that is open. */
export class EmailModel extends BaseClass {
  /** The player's letters. Unread letters come first, then the newest. */
  emailList: EmailListItemData[] = [];
  /** The letter that was opened last. */
  readInfo: EmailInfo | null = null;
  /** How many letters are unread or have attachments that weren't taken; undefined until the server has sent it. */
  count?: number;

  setEmailListInfo({ items }: EmailListData): void {
    this.emailList = [...items].sort(
      (one, other) => one.readed - other.readed || other.dateTime - one.dateTime,
    );
  }

  /** Stores an opened letter, and marks it as read in the list. */
  setReadInfo(info: EmailInfo): void {
    this.readInfo = info;
    const row = this.emailList.find(({ id }) => id === info.id);
    if (row) row.readed = 1;
  }

  /** Marks the attachments of a letter as taken. */
  setTaken(id: number): void {
    for (const mail of [this.readInfo, ...this.emailList]) {
      if (mail?.id === id) mail.flag = MailFlag.taken;
    }
  }

  /** Whether a letter in the list has attachments that weren't taken yet. */
  hasFujian(id: number): boolean {
    return this.emailList.some((row) => row.id === id && row.flag === MailFlag.waiting);
  }

  hasRed(): boolean {
    return (this.count ?? 0) > 0;
  }
}
