import { notices } from '../../../core/notices';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { GameTextLink } from '../../../core/texts/GameTextLink';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { EmailEvent } from './EmailEvent';
import { attachMoney, EmailInfo } from './EmailInfo';
import { EmailListData } from './EmailListData';
import { EmailListItemData } from './EmailListItemData';
import { EmailModel } from './EmailModel';

const BAG_FULL = 8;

function readRow(payload: GameByteArray): EmailListItemData {
  const row = new EmailListItemData();
  row.id = payload.readUint32();
  row.dateTime = payload.readUint32();
  row.str = GameTextLink.convertLuaStr(payload.readUTFString());
  row.name = payload.readUTFString();
  row.readed = payload.readUint8();
  row.flag = payload.readUint8();
  return row;
}

function readMail(payload: GameByteArray): EmailInfo {
  const mail = new EmailInfo();
  mail.name = payload.readUTFString();
  mail.dateTime = payload.readUint32();
  mail.str = GameTextLink.convertLuaStr(payload.readUTFString());
  mail.body = GameTextLink.convertLuaStr(payload.readUTFString());
  mail.itemIds = payload.readList(payload.readUint16(), () => ({
    id: payload.readUint32(),
    num: payload.readUint32(),
    sLevel: payload.readUint32(),
  }));
  mail.flag = payload.readUint8();
  mail.id = payload.readUint32();
  mail.bindGold = payload.readUint32();
  mail.gold = payload.readUint32();
  mail.money = payload.readUint32();
  mail.bindMoney = payload.readUint32();
  attachMoney(mail);
  return mail;
}

/** Asks for the player's mail and what it brings. */
export class EmailService extends BaseService {
  /** The mails whose attachments are being taken. */
  private readonly taking = this.question<number>(Commands.C2065, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C2060, Commands.C2062, Commands.C2068);
    this.regNetMsg(Commands.C2060, this.onSent);
    // What 2061 answers tells nothing.
    this.ignoreReplies(Commands.C2061);
    this.regNetMsg(Commands.C2062, (_command, payload) =>
      this.notify(EmailEvent.GET_DELETE_RESULT, payload.readUint8()),
    );
    this.regNetMsg(Commands.C2063, this.onList);
    this.regNetMsg(Commands.C2064, this.onRead);
    this.regNetMsg(Commands.C2065, this.onTaken);
    this.regNetMsg(Commands.C2066, this.onNewMail);
    this.regNetMsg(Commands.C2067, this.onCount);
    this.regNetMsg(Commands.C2068, this.onAllTaken);
  }

  write(first: string, second: string, third: string): void {
    const bytes = this.getBytes().writeUTFString(first).writeUTFString(second).writeUTFString(third);
    this.sendToServer(Commands.C2060, bytes);
  }

  askAbout(value: number): void {
    this.sendToServer(Commands.C2061, this.getBytes().writeUint32(value));
  }

  /** Deletes mail. */
  deleteMail(ids: readonly number[]): void {
    const bytes = this.getBytes().writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
    this.sendToServer(Commands.C2062, bytes);
  }

  /** Asks for the list. */
  askForList(): void {
    this.sendToServer(Commands.C2063);
  }

  /** Opens a mail. */
  openMail(id: number): void {
    this.sendToServer(Commands.C2064, this.getBytes().writeUint32(id));
  }

  /** Takes what a mail brings. */
  take(id: number): void {
    this.sendToServer(this.taking, this.getBytes().writeUint32(id), id);
  }

  /** Asks how much mail there is. */
  askForCount(): void {
    this.sendToServer(Commands.C2067);
  }

  /** Takes what all mail brings. */
  takeAll(): void {
    this.sendToServer(Commands.C2068);
  }

  private onSent(_command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    if (result === BAG_FULL) notices.tip('背包空间不足');
    this.notify(EmailEvent.GET_SEND_RESULT, result);
  }

  private onList(_command: number, payload: GameByteArray): void {
    const list = new EmailListData();
    list.totalNum = payload.readUint16();
    list.pageNum = payload.readUint16();
    list.items = payload.readList(list.pageNum, () => readRow(payload));
    const model = EmailModel.ins();
    model.setEmailListInfo(list);
    this.notify(EmailEvent.GET_EMAIL_LIST);
  }

  private onRead(_command: number, payload: GameByteArray): void {
    EmailModel.ins().setReadInfo(readMail(payload));
    this.notify(EmailEvent.GET_READ);
    // One less is new.
    this.askForCount();
  }

  private onTaken(_command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    // While others wait it may be about any of them: an answer can get lost. Then the list tells.
    const mail = this.taking.isWaiting() ? 0 : (this.taking.answeredSubject ?? 0);
    if (result === 0) {
      EmailModel.ins().setTaken(mail);
      notices.tip('领取成功');
    }
    this.notify(EmailEvent.GET_ATTACHMENT_RESULT, result, mail);
  }

  private onNewMail(): void {
    pendingMessages.add(MessageKind.Mail);
    this.notify(EmailEvent.ARRIVED);
  }

  private onCount(_command: number, payload: GameByteArray): void {
    const count = payload.readUint32();
    EmailModel.ins().count = count;
    this.notify(EmailEvent.GET_MAILNUM, count);
  }

  private onAllTaken(_command: number, payload: GameByteArray): void {
    this.notify(EmailEvent.GET_ALL_ATTACHMENT_RESULT, payload.readUint8());
  }
}
