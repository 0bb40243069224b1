import { dateText } from '../../../core/texts/times';
import { UI_Component1 } from '../../../gen/Email';
import type { EmailListItemData } from './EmailListItemData';
import { MailFlag } from './EmailModel';

/** The page of the row's layout for a letter that was opened. The key is the state of its attachments. */
const OPENED_PAGES: Record<number, number> = {
  [MailFlag.none]: 2,
  [MailFlag.waiting]: 3,
  [MailFlag.taken]: 4,
};

/** A row in the list of letters. */
export class EmailItem extends UI_Component1 {
  /** Id of the letter. */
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

  /** Shows whether the letter has attachments, and whether they were taken. See `MailFlag` for the values. */
  setFlag(flag: number): void {
    const unopenedPage = flag === MailFlag.none ? 0 : 1;
    this.m_c2.selectedIndex = this.row?.readed === 1 ? OPENED_PAGES[flag] : unopenedPage;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component1.URL]: EmailItem;
  }
}
