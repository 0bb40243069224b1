import { BaseClass } from '../../../core/BaseClass';
import type { EmailInfo } from './EmailInfo';
import type { EmailListData } from './EmailListData';
import type { EmailListItemData } from './EmailListItemData';

/** Whether the attachments of a mail wait, were taken, or never were. */
export const MailFlag = { waiting: 0, taken: 1, none: 2 } as const;

/** The mail box as the server last told of it, and the mail that is open. */
export class EmailModel extends BaseClass {
  /** Unread mail first, then the newest. */
  emailList: EmailListItemData[] = [];
  readInfo: EmailInfo | null = null;
  /** How many the server counts; unknown before its first answer. */
  count?: number;

  setEmailListInfo({ items }: EmailListData): void {
    this.emailList = [...items].sort(
      (one, other) => one.readed - other.readed || other.dateTime - one.dateTime,
    );
  }

  setReadInfo(info: EmailInfo): void {
    this.readInfo = info;
    const row = this.emailList.find(({ id }) => id === info.id);
    if (row) row.readed = 1;
  }

  /** What the mail brought is in the bag. */
  setTaken(mail: number): void {
    for (const one of [this.readInfo, ...this.emailList]) if (one?.id === mail) one.flag = MailFlag.taken;
  }

  /** Whether a listed mail still brings something. */
  hasFujian(id: number): boolean {
    return this.emailList.some((row) => row.id === id && row.flag === MailFlag.waiting);
  }

  hasRed(): boolean {
    return (this.count ?? 0) > 0;
  }
}
