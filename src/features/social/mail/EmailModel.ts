import { BaseClass } from '../../../core/BaseClass';
import type { EmailInfo } from './EmailInfo';
import type { EmailListData } from './EmailListData';
import type { EmailListItemData } from './EmailListItemData';

/** The state of a letter's attachments: not taken yet, taken, or there are none. */
export const MailFlag = { waiting: 0, taken: 1, none: 2 } as const;

/** The player's letters, as the server last sent them, and the letter that is open. */
export class EmailModel extends BaseClass {
  /** Unread letters come first, and then the newest. */
  emailList: EmailListItemData[] = [];
  /** The letter that was opened last. */
  readInfo: EmailInfo | null = null;
  /** Number of letters that are unread or have attachments left; undefined until the server has sent it. */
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

  /** Notes that the attachments of a letter were taken. */
  setTaken(id: number): void {
    for (const mail of [this.readInfo, ...this.emailList]) if (mail?.id === id) mail.flag = MailFlag.taken;
  }

  /** Whether a letter in the list has attachments that weren't taken yet. */
  hasFujian(id: number): boolean {
    return this.emailList.some((row) => row.id === id && row.flag === MailFlag.waiting);
  }

  hasRed(): boolean {
    return (this.count ?? 0) > 0;
  }
}
