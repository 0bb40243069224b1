import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { Clock, Stage } from '../../../engine';
import { EmailBinder, UI_EmailView } from '../../../gen/Email';
import { MainBinder } from '../../../gen/Main';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { EmailEvent } from './EmailEvent';
import { EmailEx } from './EmailEx';
import { EmailModel } from './EmailModel';
import { EmailService } from './EmailService';
import { bodyText, type EmailView } from './EmailView';

serveTables({ ItemCfg: { 7: { entry: 7, name1: '剑', type: 0, subtype: 1, quality: 1, field4: '#fff' } } });
bindCells('Main', 'Bag', 'Email');
MainBinder.bindAll();
EmailBinder.bindAll();
EmailEx.bindAll();

// Pictures aren't there.
vi.spyOn(console, 'warn').mockImplementation(() => {});

const requests = recordRequests();
const said: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => void said.push(text));
const flown = vi.spyOn(notices, 'flyItem').mockImplementation(() => {});
EmailService.ins();

type Row = [id: number, time: number, read: number, flag: number];
const list = (...rows: Row[]) =>
  receive(Commands.C2063, (bytes) => {
    bytes.writeUint16(rows.length).writeUint16(rows.length);
    for (const [id, time, read, flag] of rows)
      bytes
        .writeUint32(id)
        .writeUint32(time)
        .writeUTFString('题')
        .writeUTFString('甲')
        .writeUint8(read)
        .writeUint8(flag);
  });
const mail = (id: number, flag: number, items: number[], gold = 0, money = 0, text = '文') =>
  receive(Commands.C2064, (bytes) => {
    bytes
      .writeUTFString('甲')
      .writeUint32(86_400)
      .writeUTFString('题')
      .writeUTFString(text)
      .writeUint16(items.length);
    for (const item of items) bytes.writeUint32(item).writeUint32(1).writeUint32(0);
    bytes.writeUint8(flag).writeUint32(id).writeUint32(9).writeUint32(gold).writeUint32(money).writeUint32(9);
  });
const result = (command: Commands, code: number) => receive(command, (bytes) => bytes.writeUint8(code));

beforeEach(() => {
  requests.clear();
  said.length = 0;
  flown.mockClear();
});

describe('the mail box', () => {
  it('has unread mail first, then the newest, and tells of an empty list too', () => {
    const heard = vi.fn();
    Observer.ins().register(EmailEvent.GET_EMAIL_LIST, heard, heard);
    list([1, 50, 1, 2], [2, 10, 0, 2], [3, 20, 0, 2], [4, 20, 0, 2]);
    expect(EmailModel.ins().emailList.map(({ id }) => id)).toEqual([3, 4, 2, 1]);
    list();
    expect(EmailModel.ins().emailList).toEqual([]);
    expect(heard).toHaveBeenCalledTimes(2);
  });

  it('marks a read mail in the list, and keeps one that is not listed', () => {
    list([1, 50, 0, 0]);
    mail(5, 0, [7, 7], 500, 20);
    expect(EmailModel.ins().emailList[0].readed).toBe(0);
    expect(EmailModel.ins().readInfo?.itemIds.map(({ id, num }) => [id, num])).toEqual([
      [7, 1],
      [7, 1],
      [1019000, 500],
      [1019095, 20],
    ]);
    mail(1, 0, []);
    expect([EmailModel.ins().emailList[0].readed, EmailModel.ins().hasFujian(1)]).toEqual([1, true]);
  });

  it('is red while the server counts mail, and asks for one icon however much comes', () => {
    expect(EmailModel.ins().hasRed()).toBe(false);
    for (const [count, isRed] of [
      [2, true],
      [0, false],
    ] as const) {
      receive(Commands.C2067, (bytes) => bytes.writeUint32(count));
      expect(EmailModel.ins().hasRed()).toBe(isRed);
    }
    for (const id of [1, 2]) receive(Commands.C2066, (bytes) => bytes.writeUint32(id));
    expect(pendingMessages.list.filter(({ kind }) => kind === MessageKind.Mail)).toHaveLength(1);
  });

  it('writes how many mails are deleted before their ids', () => {
    EmailService.ins().deleteMail([3, 258]);
    expect(requests.to(Commands.C2062)).toEqual([[2, 0, 0, 0, 3, 0, 0, 0, 2, 1, 0, 0]]);
  });
});

test.each([
  ['plain', 'a</font></font>', 'a</font></font>'],
  ['of old letters', "<br><font color='#eedd44'>a<br></font></font>", 'a<br></font>'],
])('the text %s', (_name, body, shown) => expect(bodyText(body)).toBe(shown));

describe('the mail panel', () => {
  let panel: EmailView;
  beforeEach(() => {
    Stage.root.addChild(Root);
    panel = UI_EmailView.createInstance() as unknown as EmailView;
    Root.addChild(panel);
    panel.show();
  });
  const row = (i: number) =>
    (panel.m_emailList.getItem(i) as unknown as { m_c2: { selectedIndex: number } }).m_c2.selectedIndex;
  const buttons = () => [panel.m_btnGetOne.visible, panel.m_btnDel.visible];

  it('shows nothing of an empty box, and asks for nothing', () => {
    list();
    panel.m_btnGetOne.click();
    panel.m_btnDel.click();
    expect([panel.m_c1.selectedIndex, panel.m_num3.text, ...buttons()]).toEqual([1, '0', false, false]);
    expect([Commands.C2064, Commands.C2065, Commands.C2062].flatMap(requests.to)).toEqual([]);
    panel.hide();
  });

  it('writes long letters smaller', () => {
    list([1, 50, 0, 2]);
    const sizes = ['文'.repeat(450), '文'].map((text) => {
      mail(1, 2, [], 0, 0, text);
      return panel.m_txtDes.fontSize;
    });
    expect([sizes[0] < 14, sizes[1]]).toEqual([true, 14]);
    panel.hide();
  });

  it('marks the mail that was emptied, not the one that is read meanwhile', () => {
    list([1, 50, 0, 0], [2, 40, 0, 0]);
    mail(1, 0, [7]);
    panel.m_btnGetOne.click();
    mail(2, 0, [7]);
    result(Commands.C2065, 0);
    expect([...buttons(), flown.mock.calls.length]).toEqual([true, false, 0]);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([false, true]);

    // An answer that nobody waits for any more: the server's list tells.
    panel.m_btnGetOne.click();
    Clock.step(11_000);
    requests.clear();
    result(Commands.C2065, 0);
    expect([requests.to(Commands.C2063).length, EmailModel.ins().hasFujian(2)]).toEqual([1, true]);

    // One of two answers is lost: whose the other is only the list knows.
    list([1, 50, 0, 0], [2, 40, 0, 0]);
    for (const id of [1, 2]) EmailService.ins().take(id);
    requests.clear();
    result(Commands.C2065, 0);
    expect(requests.to(Commands.C2063)).toHaveLength(1);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([true, true]);
    result(Commands.C2065, 0);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([true, false]);
    panel.hide();
  });

  it('reads the first mail, takes what it brings, and then lets it be deleted', () => {
    list([1, 50, 0, 0], [2, 40, 0, 2]);
    expect(requests.to(Commands.C2064)).toEqual([[1, 0, 0, 0]]);
    expect(row(0)).toBe(1);
    mail(1, 0, [7], 30);
    expect([row(0), ...buttons()]).toEqual([3, true, false]);

    panel.m_btnGetOne.click();
    expect(requests.to(Commands.C2065)).toEqual([[1, 0, 0, 0]]);
    result(Commands.C2065, 3);
    expect([row(0), ...buttons(), flown.mock.calls.length]).toEqual([3, true, false, 0]);
    Clock.step(400);
    panel.m_btnGetOne.click();
    result(Commands.C2065, 0);
    expect([row(0), ...buttons()]).toEqual([4, false, true]);
    expect(flown.mock.calls.map(([item]) => item)).toEqual([7, 1019000]);
    expect((panel.m_itemList.getItem(0) as ItemBigGrid).m_getIcon.visible).toBe(true);
    expect(said).toEqual(['领取成功']);

    // The second click of the one that took it.
    panel.m_btnDel.click();
    expect(requests.to(Commands.C2062)).toEqual([]);
    Clock.step(600);
    panel.m_btnDel.click();
    expect(requests.to(Commands.C2062)).toHaveLength(1);
    requests.clear();
    result(Commands.C2062, 0);
    expect(requests.to(Commands.C2063)).toHaveLength(1);
    list([2, 40, 0, 2]);
    expect(requests.to(Commands.C2064)).toEqual([[2, 0, 0, 0]]);

    // What comes meanwhile is listed, and needs no sign.
    receive(Commands.C2066, (bytes) => bytes.writeUint32(3));
    expect(requests.to(Commands.C2063)).toHaveLength(2);
    list([2, 40, 1, 2], [3, 60, 0, 2]);
    expect([panel.m_emailList.numItems, pendingMessages.list]).toEqual([2, []]);
    panel.hide();
  });
});
