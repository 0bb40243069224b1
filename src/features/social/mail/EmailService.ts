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

/** Error code when a letter could not be sent because the bag is full. */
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

/** Sends requests about the player's letters, and stores the answers in `EmailModel`. */
export class EmailService extends BaseService {
  /** Requests to take attachments that the server hasn't answered yet. Each one is identified by the letter's id. */
  private readonly taking = this.question<number>(Commands.C2065, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C2060, Commands.C2062, Commands.C2068);
    this.regNetMsg(Commands.C2060, this.onSent);
    this.ignoreReplies(Commands.C2061);
    this.regNetMsg(Commands.C2062, this.onDeleted);
    this.regNetMsg(Commands.C2063, this.onList);
    this.regNetMsg(Commands.C2064, this.onRead);
    this.regNetMsg(Commands.C2065, this.onTaken);
    this.regNetMsg(Commands.C2066, this.onNewMail);
    this.regNetMsg(Commands.C2067, this.onCount);
    this.regNetMsg(Commands.C2068, this.onAllTaken);
  }

  // No window uses the next two requests yet.

  write(first: string, second: string, third: string): void {
    const bytes = this.getBytes().writeUTFString(first).writeUTFString(second).writeUTFString(third);
    this.sendToServer(Commands.C2060, bytes);
  }

  /** Belongs to the protocol, but no window sends it. */
  askAbout(value: number): void {
    this.sendToServer(Commands.C2061, this.getBytes().writeUint32(value));
  }

  /** Deletes the letters with these ids. */
  deleteMail(ids: readonly number[]): void {
    const bytes = this.getBytes().writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
    this.sendToServer(Commands.C2062, bytes);
  }

  /** Asks for the list of letters. */
  askForList(): void {
    this.sendToServer(Commands.C2063);
  }

  /** Asks for a letter with its text and attachments. That also marks it as read. */
  openMail(id: number): void {
    this.sendToServer(Commands.C2064, this.getBytes().writeUint32(id));
  }

  /** Takes the attachments of a letter. */
  take(id: number): void {
    this.sendToServer(this.taking, this.getBytes().writeUint32(id), id);
  }

  /** Asks how many letters are unread or have attachments that weren't taken. */
  askForCount(): void {
    this.sendToServer(Commands.C2067);
  }

  /** Takes the attachments of all letters. */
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
    EmailModel.ins().setEmailListInfo(list);
    this.notify(EmailEvent.GET_EMAIL_LIST);
  }

  private onRead(_command: number, payload: GameByteArray): void {
    EmailModel.ins().setReadInfo(readMail(payload));
    this.notify(EmailEvent.GET_READ);
    // One letter fewer is unread now, so ask for the new number.
    this.askForCount();
  }

  private onDeleted(_command: number, payload: GameByteArray): void {
    this.notify(EmailEvent.GET_DELETE_RESULT, payload.readUint8());
  }

  private onTaken(_command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    // The server's answer doesn't say which letter it is for. If more than one request is open, the letter is unknown
    // (0), and the window asks for the whole list.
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
