import { notices } from '../../../core/notices';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { GameTextLink } from '../../../core/texts/GameTextLink';
import { dateText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_EmailView } from '../../../gen/Email';
import { itemOf, SItem } from '../../../model/item/SItem';
import { type ItemClick, type LinkInfo, ScrollBar } from '../../../toolkit';
import { ClickGuard } from '../../../ui/ClickGuard';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { flyFrom } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';
import { EmailEvent } from './EmailEvent';
import type { EmailInfo, MailAttachment } from './EmailInfo';
import type { EmailItem } from './EmailItem';
import { EmailModel, MailFlag } from './EmailModel';
import { EmailService } from './EmailService';

/** Removes the line break and the colour with which the texts of old letters begin. */
export function bodyText(body: string): string {
  if (!body.includes('<br>')) return body;
  return body.replace('<br>', '').replace("<font color='#eedd44'>", '').replace('</font></font>', '</font>');
}

/** The panel with the player's letters: the list, and the selected letter with its attachments. */
export class EmailView extends Panel(UI_EmailView) {
  /** Id of the selected letter; 0 for none. */
  private currEmailId = 0;
  /** The letter that is shown. It may differ from the selected one until the server has sent that one. */
  private showInfo: EmailInfo | null = null;
  private readonly clickGuard = new ClickGuard<'remove'>();
  /** The attachments of the shown letter. */
  private showItemData: readonly MailAttachment[] = [];

  override onShown(): void {
    const { scope } = this;
    this.clearMail();
    scope.on(EmailEvent.GET_EMAIL_LIST, this.onList);
    scope.on(EmailEvent.ARRIVED, () => EmailService.ins().askForList());
    scope.on(EmailEvent.GET_DELETE_RESULT, this.onDeleted);
    scope.on(EmailEvent.GET_READ, this.onRead);
    scope.on(EmailEvent.GET_ATTACHMENT_RESULT, this.onTaken);
    scope.listen(this.m_txtDes.m_title, 'link', this.onLink);
    scope.listen(this.m_btnGetOne, 'click', this.take);
    scope.listen(this.m_btnDel, 'click', this.remove);
    EmailService.ins().askForList();
  }

  override onHide(): void {
    this.currEmailId = 0;
  }

  protected override onConstruct(): void {
    this.m_btnGetall.visible = false;
    this.m_txtDes.scroll?.attachBar(new ScrollBar(this.m_txtBar));
    this.m_emailList.renderOwner = this;
    this.m_emailList.itemRenderer = this.showRow;
    this.m_itemList.renderOwner = this;
    this.m_itemList.itemRenderer = this.showAttachment;
    this.m_emailList.listen('clickItem', this, this.select);
  }

  private select({ index }: ItemClick): void {
    this.currEmailId = EmailModel.ins().emailList[index].id;
    this.openSelected();
  }

  private clearMail(): void {
    this.showInfo = null;
    this.m_btnDel.visible = false;
    this.m_btnGetOne.visible = false;
    for (const text of [this.m_txtSender, this.m_txtTitle, this.m_txtTime, this.m_txtDes]) text.text = '';
    this.showAttachments([]);
  }

  private showAttachments(items: readonly MailAttachment[]): void {
    this.showItemData = items;
    this.m_itemList.numItems = items.length;
    this.m_c2.selectedIndex = items.length > 0 ? 0 : 1;
  }

  private onList(): void {
    // The player sees the new letters in the list now, so remove the icon for them.
    pendingMessages.remove(MessageKind.Mail);
    const { emailList } = EmailModel.ins();
    this.m_c1.selectedIndex = emailList.length > 0 ? 0 : 1;
    this.m_num3.text = `${emailList.length}`;
    if (emailList.length === 0) {
      this.clearMail();
      this.m_emailList.numItems = 0;
      return;
    }
    if (!emailList.some(({ id }) => id === this.currEmailId)) this.currEmailId = emailList[0].id;
    this.openSelected();
  }

  /** Asks the server for the selected letter. */
  private openSelected(): void {
    EmailService.ins().openMail(this.currEmailId);
    this.showList();
  }

  private showList(): void {
    this.m_emailList.numItems = EmailModel.ins().emailList.length;
  }

  private showRow(index: number, row: EmailItem): void {
    const mail = EmailModel.ins().emailList[index];
    row.m_c1.selectedIndex = mail.id === this.currEmailId ? 1 : 0;
    row.setData(mail);
  }

  private onRead(): void {
    const { readInfo } = EmailModel.ins();
    if (readInfo) this.showMail(readInfo);
    this.showList();
  }

  private showMail(mail: EmailInfo): void {
    const isOther = mail.id !== this.showInfo?.id;
    // The delete button may have just appeared, or now deletes another letter. `clickGuard` then ignores clicks for a
    // moment.
    if (isOther || !this.m_btnDel.visible) this.clickGuard.noteChange('remove');
    this.showInfo = mail;
    this.m_txtSender.text = mail.name;
    this.m_txtTitle.text = mail.str;
    this.m_txtTime.text = dateText(mail.dateTime, false);
    this.m_txtDes.text = bodyText(mail.body);
    if (isOther) this.m_txtDes.scroll?.scrollTo(0, 0);
    this.showAttachments(mail.itemIds);
    const isWaiting = mail.flag === MailFlag.waiting;
    this.m_btnGetOne.visible = isWaiting;
    this.m_btnDel.visible = !isWaiting;
  }

  private showAttachment(index: number, grid: ItemBigGrid): void {
    const { id, num, sLevel } = this.showItemData[index];
    grid.setData(Object.assign(new SItem(), { id, configId: id, num, sLevel }));
    grid.setGetedImg(this.showInfo?.flag === MailFlag.taken);
  }

  private take(): void {
    if (this.showInfo) EmailService.ins().take(this.showInfo.id);
  }

  /** The server has answered a request to take attachments. `id` is the letter; 0 if it is unknown. */
  private onTaken(result: number, id: number): void {
    const mail = this.showInfo;
    if (result !== 0) return;
    if (id === 0) EmailService.ins().askForList();
    // The player may have opened another letter in the meantime.
    if (mail?.id === id) {
      for (const [i, item] of this.showItemData.entries()) flyFrom(this.m_itemList.getItem(i), item.id);
      this.showMail(mail);
    }
    this.showList();
  }

  /**
   * Deletes the shown letter. The button appears under the pointer after other clicks, so `clickGuard` ignores the
   * second click of a double click.
   */
  private remove(): void {
    const mail = this.showInfo;
    if (!mail || !this.clickGuard.allows('remove')) return;
    if (mail.flag === MailFlag.waiting) notices.tip('附件未领取，无法删除！');
    else EmailService.ins().deleteMail([mail.id]);
  }

  private onDeleted(result: number): void {
    if (result !== 0) return;
    this.currEmailId = 0;
    EmailService.ins().askForList();
  }

  /** Shows the description of an item when its name in the letter's text is clicked. */
  private onLink({ href }: LinkInfo): void {
    const [kind, itemId] = href.replace(/^event:/, '').split(',');
    if (kind === GameTextLink.LINK_TYPE_ITEM_LOCAL) TipManager.ins().showPopItemTip(itemOf(Number(itemId)));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_EmailView.URL]: EmailView;
  }
}
