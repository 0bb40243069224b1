/*
 * Tests mail from the server's bytes up to the panel's buttons. The helpers write replies byte by
 * byte and hand them to the client, and the tests then look at `EmailModel`, the recorded requests
 * and the panel. Tables, cells and binders must be ready before a panel is created. The model is
 * shared by all tests and keeps its letters, so tests that depend on the list send their own
 * first.
 */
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

// The pictures don't exist in tests. Hide the warnings about them.
vi.spyOn(console, 'warn').mockImplementation(() => {});

const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
const flyItem = vi.spyOn(notices, 'flyItem').mockImplementation(() => {});
// The first tests send replies without touching the service, so its instance must exist before
// them.
EmailService.ins();

/**
 * `read` is 0 for an unread letter. `flag` is 0 while attachments can still be taken; letters
 * without any have 2 here.
 */
type Row = [id: number, time: number, read: number, flag: number];
const sendList = (...rows: Row[]) =>
  receive(Commands.C2063, (bytes) => {
    // The number of rows comes twice, so an empty list still sends two zeros.
    bytes.writeUint16(rows.length).writeUint16(rows.length);
    for (const [id, time, read, flag] of rows) {
      bytes
        .writeUint32(id)
        .writeUint32(time)
        .writeUTFString('题')
        .writeUTFString('甲')
        .writeUint8(read)
        .writeUint8(flag);
    }
  });
/**
 * Here `flag` comes before the id, unlike in the list. The 9s around `gold` and `money` must not
 * turn up among the attachments, so a reader that mixes up these fields fails the tests.
 */
const sendMail = (id: number, flag: number, items: number[], gold = 0, money = 0, text = '文') =>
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
/**
 * The answer holds only a code, 0 for success, and no letter id. The client itself has to remember
 * which letter it asked about.
 */
const sendResult = (command: Commands, code: number) => receive(command, (bytes) => bytes.writeUint8(code));

beforeEach(() => {
  requests.clear();
  shownNotices.length = 0;
  flyItem.mockClear();
});

describe('the list of letters', () => {
  it('has unread letters first, then the newest, and announces an empty list, too', () => {
    const heard = vi.fn();
    Observer.ins().register(EmailEvent.GET_EMAIL_LIST, heard, heard);
    sendList([1, 50, 1, 2], [2, 10, 0, 2], [3, 20, 0, 2], [4, 20, 0, 2]);
    // Letter 1 is the newest (50) but already read, so it comes last. Letters 3 and 4 have the
    // same time (20) and stay in this order, before letter 2 (10).
    expect(EmailModel.ins().emailList.map(({ id }) => id)).toEqual([3, 4, 2, 1]);
    sendList();
    expect(EmailModel.ins().emailList).toEqual([]);
    expect(heard).toHaveBeenCalledTimes(2);
  });

  it('marks an opened letter as read, and accepts one that it doesn’t contain', () => {
    sendList([1, 50, 0, 0]);
    // Letter 5 isn't in the list, so letter 1 must stay unread. The two items with id 7 stay
    // separate entries, and the money follows as items of its own.
    sendMail(5, 0, [7, 7], 500, 20);
    expect(EmailModel.ins().emailList[0].readed).toBe(0);
    expect(EmailModel.ins().readInfo?.itemIds.map(({ id, num }) => [id, num])).toEqual([
      [7, 1],
      [7, 1],
      [1019000, 500],
      [1019095, 20],
    ]);
    // Opening a letter marks it as read but doesn't take its attachments.
    sendMail(1, 0, []);
    expect([EmailModel.ins().emailList[0].readed, EmailModel.ins().hasFujian(1)]).toEqual([1, true]);
  });

  it('has a red dot while there are unread letters, and one icon for all new ones', () => {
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

  it('sends the number of deleted letters before their ids', () => {
    EmailService.ins().deleteMail([3, 258]);
    // Each number takes four bytes, lowest first: the count 2, then 3, then 258 as 2 + 1 × 256.
    expect(requests.to(Commands.C2062)).toEqual([[2, 0, 0, 0, 3, 0, 0, 0, 2, 1, 0, 0]]);
  });
});

// Only a text with the old opening tags loses them, together with one closing tag at its end.
// Without them, even surplus closing tags stay.
test.each([
  ['plain', 'a</font></font>', 'a</font></font>'],
  ['of old letters', "<br><font color='#eedd44'>a<br></font></font>", 'a<br></font>'],
])('the text of a letter: %s', (_name, body, shown) => expect(bodyText(body)).toBe(shown));

describe('the mail panel', () => {
  let panel: EmailView;
  // Each test gets a new panel and hides it at the end, because the model and its events outlive
  // the test.
  beforeEach(() => {
    Stage.root.addChild(Root);
    panel = UI_EmailView.createInstance() as unknown as EmailView;
    Root.addChild(panel);
    panel.show();
  });
  // The state that a row shows: in these tests 1 for an unread letter with attachments, 3 once it
  // is opened, and 4 after they are taken.
  const row = (i: number) =>
    (panel.m_emailList.getItem(i) as unknown as { m_c2: { selectedIndex: number } }).m_c2.selectedIndex;
  const buttons = () => [panel.m_btnGetOne.visible, panel.m_btnDel.visible];

  it('shows no buttons and sends no requests if there are no letters', () => {
    sendList();
    panel.m_btnGetOne.click();
    panel.m_btnDel.click();
    expect([panel.m_c1.selectedIndex, panel.m_num3.text, ...buttons()]).toEqual([1, '0', false, false]);
    expect([Commands.C2064, Commands.C2065, Commands.C2062].flatMap(requests.to)).toEqual([]);
    panel.hide();
  });

  it('scrolls long letters, and begins each one at its top', () => {
    sendList([1, 50, 0, 2], [2, 40, 0, 2]);
    const { m_txtDes: body, m_txtBar: bar } = panel;
    const send = (id: number, text: string) => {
      sendMail(id, 2, [], 0, 0, text);
      return [body.scroll?.y, bar.visible];
    };
    const long = '文'.repeat(5000);
    expect(send(1, long)).toEqual([0, true]);
    body.scroll?.scrollToEnd();
    const end = body.m_title.height - body.height;
    expect(end).toBeGreaterThan(2000);
    // The same letter arrives again, so the player keeps his place in the text.
    expect(send(1, long)).toEqual([end, true]);
    // The calls run in this order: letter 2 begins at the top although letter 1 was at its end,
    // and then a short text needs no bar.
    expect([send(2, long), send(1, '文')]).toEqual([
      [0, true],
      [0, false],
    ]);
    panel.hide();
  });

  it('marks the letter whose attachments were taken, not the one that the player has opened since', () => {
    sendList([1, 50, 0, 0], [2, 40, 0, 0]);
    sendMail(1, 0, [7]);
    panel.m_btnGetOne.click();
    sendMail(2, 0, [7]);
    sendResult(Commands.C2065, 0);
    // The panel shows letter 2 by now, whose attachments are still there. The success belongs to
    // letter 1, so no items fly.
    expect([...buttons(), flyItem.mock.calls.length]).toEqual([true, false, 0]);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([false, true]);

    // The request has expired before its answer arrives, so the client asks for the whole list.
    panel.m_btnGetOne.click();
    Clock.step(11_000);
    requests.clear();
    sendResult(Commands.C2065, 0);
    expect([requests.to(Commands.C2063).length, EmailModel.ins().hasFujian(2)]).toEqual([1, true]);

    // Only one of two answers arrives. The client can't know which letter it is for, so it asks for the list.
    sendList([1, 50, 0, 0], [2, 40, 0, 0]);
    for (const id of [1, 2]) EmailService.ins().take(id);
    requests.clear();
    sendResult(Commands.C2065, 0);
    expect(requests.to(Commands.C2063)).toHaveLength(1);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([true, true]);
    // One request is left, so this answer counts for letter 2. Letter 1 keeps its attachments in
    // the model until a new list arrives, as the first answer changed no letter.
    sendResult(Commands.C2065, 0);
    expect([1, 2].map((id) => EmailModel.ins().hasFujian(id))).toEqual([true, false]);
    panel.hide();
  });

  it('opens the first letter, takes its attachments, and then lets the player delete it', () => {
    sendList([1, 50, 0, 0], [2, 40, 0, 2]);
    // The panel asks for the first letter by itself as soon as the list arrives.
    expect(requests.to(Commands.C2064)).toEqual([[1, 0, 0, 0]]);
    expect(row(0)).toBe(1);
    sendMail(1, 0, [7], 30);
    expect([row(0), ...buttons()]).toEqual([3, true, false]);

    panel.m_btnGetOne.click();
    expect(requests.to(Commands.C2065)).toEqual([[1, 0, 0, 0]]);
    // Any code but 0 is a failure here: the row and buttons stay as they are, and the player can
    // try again.
    sendResult(Commands.C2065, 3);
    expect([row(0), ...buttons(), flyItem.mock.calls.length]).toEqual([3, true, false, 0]);
    Clock.step(400);
    panel.m_btnGetOne.click();
    sendResult(Commands.C2065, 0);
    expect([row(0), ...buttons()]).toEqual([4, false, true]);
    // What flies is the list of attachments in its order: the item, then the 30 coins.
    expect(flyItem.mock.calls.map(([item]) => item)).toEqual([7, 1019000]);
    expect((panel.m_itemList.getItem(0) as ItemBigGrid).m_getIcon.visible).toBe(true);
    expect(shownNotices).toEqual(['领取成功']);

    // This is the second click of a double click; the first one took the attachments. It must not delete the letter.
    panel.m_btnDel.click();
    expect(requests.to(Commands.C2062)).toEqual([]);
    // The delete button accepts a click again after this pause.
    Clock.step(600);
    panel.m_btnDel.click();
    expect(requests.to(Commands.C2062)).toHaveLength(1);
    requests.clear();
    // A successful deletion removes nothing locally; the client asks for the list again and then
    // opens its new first letter.
    sendResult(Commands.C2062, 0);
    expect(requests.to(Commands.C2063)).toHaveLength(1);
    sendList([2, 40, 0, 2]);
    expect(requests.to(Commands.C2064)).toEqual([[2, 0, 0, 0]]);

    // While the panel is open, a new letter appears in the list and needs no icon.
    receive(Commands.C2066, (bytes) => bytes.writeUint32(3));
    // The first of the two requests came from the deletion above.
    expect(requests.to(Commands.C2063)).toHaveLength(2);
    sendList([2, 40, 1, 2], [3, 60, 0, 2]);
    expect([panel.m_emailList.numItems, pendingMessages.list]).toEqual([2, []]);
    panel.hide();
  });
});
