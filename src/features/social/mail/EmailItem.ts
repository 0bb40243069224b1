import { dateText } from '../../../core/texts/times';
import { UI_Component1 } from '../../../gen/Email';
import type { EmailListItemData } from './EmailListItemData';
import { MailFlag } from './EmailModel';

/** Looks of opened mail by what became of its attachments. */
const OPENED: Record<number, number> = { [MailFlag.none]: 2, [MailFlag.waiting]: 3, [MailFlag.taken]: 4 };

/** One mail in the list. */
export class EmailItem extends UI_Component1 {
  emailId = 0;
  private row: EmailListItemData | null = null;

  setData(row: EmailListItemData): void {
    this.row = row;
    this.emailId = row.id;
    this.m_txtTitle.text = row.str;
    this.m_txtTime.text = dateText(row.dateTime, false);
    this.m_txtSender.text = row.name;
    this.setFlag(row.flag);
  }

  setFlag(flag: number): void {
    const unopened = flag === MailFlag.none ? 0 : 1;
    this.m_c2.selectedIndex = this.row?.readed === 1 ? OPENED[flag] : unopened;
  }
}
