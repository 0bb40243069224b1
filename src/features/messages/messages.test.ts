/*
 * Tests what the player is told on screen: floating messages, questions, a text beside the
 * pointer, broadcasts and the notice of a full bag. The tests call `notices`, `GameMessage` or the
 * shared manager, or send an `Observer` event, and then read the texts and positions in the
 * display tree. Small layouts registered at the top supply the components, so no real packages are
 * loaded. Time in the engine passes when a test steps `Clock`, while broadcasts also depend on the
 * date, which is faked separately. Singletons, stage and `Root` are shared, so what one test
 * leaves behind is cleared before the next.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { addPackage } from '../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { CopyType } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { serverTimeAt } from '../../core/serverDate';
import { shell } from '../../core/shell';
import { ZelLang } from '../../core/texts/ZelLang';
import { BaseView } from '../../core/windows/BaseView';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock, type DisplayNode, Drawing, Pointer, Stage } from '../../engine';
import { UI_MessageTip } from '../../gen/Common';
import { UI_MessageAlert } from '../../gen/Common1';
import { UI_flyText } from '../../gen/Main';
import { ownItems } from '../../model/item/ownItems';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { BaseService } from '../../net/BaseService';
import { SOCKET_CLOSE } from '../../net/CSSocket';
import { Question } from '../../net/Question';
import {
  type Button,
  type Component,
  Packages,
  plainText,
  type RichText,
  Root,
  UiObject,
  UiWindow,
} from '../../toolkit';
import type { BaseTipsAlert } from './BaseTipsAlert';
import { broadcastShown } from './BroadcastSchedule';
import { FlyTextView } from './FlyTextView';
import { GameMessage } from './GameMessage';
import { MessageTips } from './MessageTips';
import { MsgTipManager } from './MsgTipManager';

const BUTTON = '<button size="80 30"><text name="title" size="80 30"/></button>';

addPackage('Common', {
  MessageTip:
    '<label size="200 25"><controller name="c1" pages="a b"/><rich name="title" size="200 25" single="yes"/></label>',
});
addPackage('Common1', {
  Press: BUTTON,
  Frame: `<label size="400 300"><controller name="ctype" pages="a b"/><text name="title" size="99 20"/>
    <loader name="icon" size="99 20"/><use name="closeButton" is="Press"/></label>`,
  MessageAlert: `<component size="400 300"><controller name="c1" pages="a b c"/><controller name="c2" pages="a b"/>
    <use name="frame" is="Frame"/><rich name="msgTxt" size="300 100"/><use name="sureBtn" is="Press"/>
    <use name="cancelBtn" is="Press"/><use name="radioBtn" is="Press"/></component>`,
  BaseTipsAlert: '<label size="99 99"><rich name="conTxt" size="50 20"/></label>',
});
// Binding makes the components created from these URLs instances of the classes under test.
// Without it, the casts to `MessageTips` below would promise members that the objects lack.
Packages.bind(UI_MessageTip.URL, MessageTips);
Packages.bind(UI_flyText.URL, FlyTextView);

addPackage('Main', {
  flyText: `<component size="500 40"><rich name="flyText" size="500 40"/><transition name="t0"/></component>`,
});

const manager = MsgTipManager.ins();
const { questions } = manager;

/**
 * Moves the clock in steps of 10 ms or less, so that timers and movements that start one another
 * run in a realistic order. `wait(25)` steps 10, 10 and 5. One large step could skip the states in
 * between.
 */
function wait(milliseconds: number): void {
  for (let left = milliseconds; left > 0; left -= 10) Clock.step(Math.min(left, 10));
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  Stage.root.addChild(Root);
  GConst.sceneStep = 3;
  // A question left open by the previous test would still be `Root.topWindow`. Close it before the
  // wait, so that its countdown can't run out during these seconds.
  questions.asked?.hideImmediately();
  // Longer than the six seconds that the slowest messages and broadcasts stay visible, so the next
  // test starts with empty containers.
  wait(7000);
});

describe('floating messages', () => {
  const { middLower, rightLower } = GameMessage.ins();
  const shown = () => middLower.children.map((tip) => [(tip as MessageTips).text, tip.y]);

  test('messages move up for newer ones, and a fourth removes the oldest', () => {
    for (const text of ['a', 'b', 'c']) {
      notices.tip(text);
      wait(400);
    }
    // The newest message comes to rest at -87, and each older one is 25 pixels higher, the height
    // of a tip in the layout: -87 - 25 = -112, and -112 - 25 = -137.
    expect(shown()).toEqual([
      ['a', -137],
      ['b', -112],
      ['c', -87],
    ]);
    // 'a' is 1200 ms old here and hasn't faded yet, because a message lasts longer than 2400 ms.
    // It disappears because of the limit of three.
    notices.tip('d');
    wait(400);
    expect(shown()).toEqual([
      ['b', -137],
      ['c', -112],
      ['d', -87],
    ]);
    wait(3000);
    expect(shown()).toEqual([]);
  });

  test('the background of a message is wide enough for a long text', () => {
    // 60 characters, far too many for the 200 pixels of the layout, so the message has to grow and
    // must still be centred on the stage.
    notices.tip('很长的文字'.repeat(12));
    const { x, width, m_title } = middLower.children[0] as MessageTips;
    expect(width).toBeGreaterThan(m_title.textWidth);
    expect(x).toBe((Stage.width - width) / 2);
  });

  test('a text is shown again only when the last one has faded', () => {
    notices.tip('same');
    // After 2400 ms the message is still there, so the repeated call adds nothing. It doesn't
    // prolong the first message either: that one is gone 200 ms later.
    wait(2400);
    notices.tip('same');
    expect(shown()).toHaveLength(1);
    wait(200);
    expect(shown()).toHaveLength(0);
    notices.tip('same');
    expect(shown()).toHaveLength(1);
  });

  test('a sixth message in the lower left corner removes the oldest at once', () => {
    for (let i = 0; i < 6; i++) GameMessage.ins().showMessage(0, `line ${i}`);
    // Checked before the clock moves: the oldest line is removed in the call that adds the sixth,
    // not at the end of an animation. The positions need a moment longer, hence the wait below.
    expect(rightLower.children.map((line: DisplayNode) => (line as Component).text)).not.toContain('line 0');
    expect(rightLower.children).toHaveLength(5);
    wait(100);
    expect(rightLower.children.map(({ y }) => y)).toEqual([-125, -100, -75, -50, -25]);
  });

  test('at most three messages are shown in the upper middle, for six seconds', () => {
    const { centerMidd } = GameMessage.ins();
    // No time passes between the four calls, so 'a' is removed by the limit. The remaining three
    // end up at multiples of 25 pixels above the lower edge: -75, -50 and -25.
    for (const text of ['a', 'b', 'c', 'd']) GameMessage.ins().showMessage(14, text);
    wait(100);
    expect(centerMidd.children.map(({ y }) => y)).toEqual([-75, -50, -25]);
    wait(6000);
    expect(centerMidd.children).toHaveLength(0);
  });

  test('messages from before the game are dropped', () => {
    GConst.sceneStep = 2;
    notices.tip('early');
    // Set back before the wait, to show that the early message was discarded and not merely kept
    // until the game starts.
    GConst.sceneStep = 3;
    wait(100);
    expect(shown()).toEqual([]);
  });

  test('the player is told why a command was refused', () => {
    ZelLang.initConfig({ err_1801_2: '不能添加{0}' });
    // The first two values form the key of the text, `err_1801_2`, and the third replaces `{0}`.
    // The message is read without a wait, so it is still at its starting position of -25.
    Observer.ins().notify(BaseService.CMD_SERVICE_ERROR, [[1801, 2, '自己']]);
    expect(shown()).toEqual([['不能添加自己', -25]]);
  });
});

describe('questions', () => {
  const calls: unknown[] = [];
  const owner = {};
  const sure = (...values: unknown[]) => calls.push(['sure', ...values]);
  const cancel = (...values: unknown[]) => calls.push(['cancel', ...values]);
  // Looks up the window at each call, because the rows of the table below are built before any
  // question is open, and because a question can be replaced during a test.
  const view = () => (Root.topWindow as unknown as { view: Record<string, Component & Button> }).view;
  const press = (name: string) => view()[name].raise('click', { stop() {} });
  const close = () => (view().m_frame.getChild('closeButton') as Button).raise('click', { stop() {} });

  beforeEach(() => {
    // Empties the array in place. `sure`, `cancel` and the choices hold a reference to this same
    // array.
    calls.length = 0;
  });

  // Each row gives an action, the value of `closeIsCancel` and the complete list of expected
  // calls, so a function that runs twice fails too. `sure` gets its own value 7 and then an added
  // `false`, while `cancel` gets just 8. When the three seconds of `sureSeconds` run out, the
  // answer is `cancel`, not `sure`. A link closes the window without calling either function, even
  // though `closeIsCancel` is true.
  test.each<[string, () => void, boolean, unknown[]]>([
    ['the OK button', () => press('m_sureBtn'), true, [['sure', 7, false]]],
    ['the cancel button', () => press('m_cancelBtn'), false, [['cancel', 8]]],
    ['closing the window', close, true, [['cancel', 8]]],
    ['closing a window that doesn’t cancel', close, false, []],
    ['withdrawing the question', () => notices.withdraw(owner), true, [['cancel', 8]]],
    ['the end of the countdown', () => wait(3100), true, [['cancel', 8]]],
    ['a link', () => view().m_msgTxt.raise('link', { href: 'event:none' }), true, []],
  ])('%s calls the right function once', (_name, act, closeIsCancel, expected) => {
    questions.ask({
      text: 'Sure?',
      owner,
      closeIsCancel,
      sureSeconds: 3,
      checkPage: 1,
      onSure: sure,
      sureValues: [7],
      onCancel: cancel,
      cancelValues: [8],
    });
    expect(view().m_sureBtn.text).toBe('确定(3)秒');
    act();
    expect(Root.topWindow).toBeNull();
    expect(calls).toEqual(expected);
  });

  test('a long text gets smaller letters, but not the text after it', () => {
    questions.ask({ text: 'a long text that needs room '.repeat(20) });
    const small = view().m_msgTxt.fontSize;
    // Asked while the long question is still open, so the font size must be reset when the content
    // is replaced, not just when the window opens.
    questions.ask({ text: 'short' });
    expect(small).toBeLessThan(view().m_msgTxt.fontSize);
  });

  test('the function of a button can ask the next question', () => {
    // Runs while the first question is being closed. The cleanup of the first must not close the
    // second or clear its functions. The close button takes the same path as `onCancel`, because
    // `closeIsCancel` isn't given here.
    const again = () => questions.ask({ text: 'second' });
    questions.ask({ text: 'first', onSure: again, onCancel: again, owner });
    press('m_sureBtn');
    expect(view().m_msgTxt.text).toBe('second');
    questions.ask({ text: 'first', onSure: again, onCancel: again, owner });
    close();
    expect(view().m_msgTxt.text).toBe('second');
  });

  test('a click that was meant for one question doesn’t answer the next', () => {
    const ask = (text: string, asker: object = owner, then = () => {}) =>
      notices.confirm(text, asker, () => {
        calls.push(text);
        then();
      });
    // 'second' is asked inside the answer to 'first', so the next press hits a button in the same
    // place at the same moment and must be ignored. The same holds when a question of another
    // owner replaces the open one: a press counts only after the pause of 400 ms.
    ask('first', owner, () => ask('second'));
    press('m_sureBtn');
    press('m_sureBtn');
    expect(calls).toEqual(['first']);
    wait(400);
    ask('of another owner', {});
    press('m_sureBtn');
    expect(calls).toEqual(['first']);
    wait(400);
    press('m_sureBtn');
    expect(calls).toEqual(['first', 'of another owner']);
  });

  test('the second click of a double click asks no question when the first has sent a request', () => {
    const claim = new Question(['claim'], 'oncePerSubject');
    const button = Stage.root.addChild(new Drawing());
    // The first purchase is free. The second one costs something, so a double click must not buy it.
    let isFree = true;
    button.listen('click', owner, () => {
      if (isFree) claim.send(1, () => true);
      else notices.confirm('pay?', owner, () => {});
      isFree = false;
    });
    // Both clicks happen without a clock step. The first sends the request and sets `isFree` to
    // false, so the second reaches the branch that would ask 'pay?'. After 400 ms the same click
    // does open the question.
    for (let half = 0; half < 2; half++) Pointer.clickNode(button);
    expect(Root.topWindow).toBeNull();
    wait(400);
    Pointer.clickNode(button);
    expect(view().m_msgTxt.text).toBe('pay?');
    button.destroy();
  });

  test('a new question replaces the functions and the countdown of the last one', () => {
    questions.ask({ text: 'first', onSure: sure, onCancel: cancel, owner, cancelSeconds: 2 });
    questions.ask({ text: 'second' });
    // Twice as long as the countdown of the first question. If that countdown were still running,
    // it would have closed the window. The empty `calls` at the end also shows that being replaced
    // doesn't count as cancelling.
    wait(4000);
    expect(view().m_msgTxt.text).toBe('second');
    close();
    expect(calls).toEqual([]);
  });

  test('a question can have a title in place of the picture, and only its owner can withdraw it', () => {
    const choice = { label: '好', run: () => calls.push('taken') };
    const title = () => [view().m_frame.text, view().m_frame.icon];
    notices.choose('first', owner, choice, choice, 'Title');
    // Title and picture exclude each other: with a title the icon is empty, and without one the
    // title is empty and the standard picture returns.
    expect(title()).toEqual(['Title', '']);
    notices.choose('second', {}, choice, choice);
    notices.withdraw(owner);
    expect([view().m_msgTxt.text, ...title()]).toEqual(['second', '', 'ui://Common1/title_SystemMeg']);
    notices.choose('third', owner, choice, choice);
    notices.withdraw(owner);
    // Neither choice is marked `isDefault`, so withdrawing the question runs nothing. In the
    // fourth question the second choice is the default, and closing the window runs it.
    expect([Root.topWindow, calls]).toEqual([null, []]);
    notices.choose('fourth', owner, choice, { ...choice, isDefault: true });
    close();
    expect(calls).toEqual(['taken']);
  });

  test('a question of `whenCalm` is hidden during a fight and asked again later, but no other question is', () => {
    const copies = CopyTypeModel.ins();
    const choice = { label: '好', run: () => calls.push('answered') };
    const ask = () => notices.choose('unasked', owner, choice, { ...choice, isDefault: true });
    notices.whenCalm(owner, ask);
    copies.copyType = CopyType.Experience;
    wait(1000);
    // The second choice is the default, yet hiding the question for the fight must not run it.
    // Otherwise the player would have given an answer without seeing the question.
    expect([Root.topWindow, calls]).toEqual([null, []]);
    copies.copyType = CopyType.Unknown;
    wait(1000);
    expect(view().m_msgTxt.text).toBe('unasked');
    // Asked directly and not through `whenCalm`, so the next fight leaves it open. It also
    // replaces 'unasked' without running that question's default choice.
    notices.choose('asked', {}, choice, { ...choice, isDefault: true });
    copies.copyType = CopyType.Experience;
    wait(1000);
    copies.copyType = CopyType.Unknown;
    expect([view().m_msgTxt.text, calls]).toEqual(['asked', []]);
  });

  test('a lost connection can only be confirmed, and isn’t reported after a login elsewhere', () => {
    // Replaced by an empty function, because confirming the message restarts the page. The number
    // of calls shows whether that happened too early or twice.
    const refresh = vi.spyOn(shell, 'restart').mockImplementation(() => {});
    ZelLang.initConfig({ err_serverclose_13: 'lost' });
    Observer.ins().notify(SOCKET_CLOSE);
    expect(view().m_msgTxt.text).toBe('lost');
    // The player must confirm this text. Other questions and windows must not cover it.
    notices.confirm('sell?', manager, () => {});
    notices.withdraw(manager);
    const other = new BaseView(UI_MessageTip);
    other.show();
    // A click that the player meant for the game must not reload the page either.
    Root.modalLayer.raise('click');
    expect([view().m_msgTxt.text, refresh.mock.calls.length]).toEqual(['lost', 0]);
    other.hide();
    close();
    expect(refresh).toHaveBeenCalledTimes(1);
    // A login elsewhere brings its own text. The connection closes as well then, and that second
    // event must not overwrite the reason the player is reading.
    Observer.ins().notify(LoginEvent.EVT_UPDATE_UNLINE);
    const { text } = view().m_msgTxt;
    Observer.ins().notify(SOCKET_CLOSE);
    expect(view().m_msgTxt.text).toBe(text);
    close();
    expect(refresh).toHaveBeenCalledTimes(2);
  });
});

// The last entry of a row calculates the expected corner from the size of the tip. To the left,
// its right edge is 20 pixels from the pointer: 640 - 20 - w. To the right, it starts at 630 + 20
// = 650. The vertical distance depends on the side: in the upper half the tip starts at 340 - 10 =
// 330 on the left, but at 340 + 30 = 370 on the right. The coordinates lie close to the borders
// between the quarters, to fix where the side changes.
test.each([
  [
    'to the upper left when the pointer is in the lower right',
    640,
    350,
    (w: number, h: number) => [620 - w, 340 - h],
  ],
  ['to the left when the pointer is in the upper right', 640, 340, (w: number) => [620 - w, 330]],
  ['to the lower right when the pointer is in the upper left', 630, 340, () => [650, 370]],
  [
    'to the upper right when the pointer is in the lower left',
    630,
    350,
    (_w: number, h: number) => [650, 340 - h],
  ],
])('a text beside the pointer opens %s', (_name, x, y, place) => {
  Pointer.move(x, y);
  manager.showTipsAlert('What it is');
  const tip = Root.topWindow as BaseTipsAlert;
  expect([tip.x, tip.y]).toEqual(place(tip.tipsWidth, tip.tipsHeight));
  // A click outside closes the text, even if there is another (non-modal) window above it.
  const above = new UiWindow();
  above.show();
  Root.modalLayer.raise('click');
  expect([tip.isShowing, above.isShowing]).toEqual([false, true]);
  // Later tests read `Root.topWindow`, so this window must not stay open.
  above.hide();
});

describe('broadcasts', () => {
  const { marquee } = GameMessage.ins();
  const line = () => plainText((marquee.children[0] as RichText).text);
  const setClock = (hours: number, minutes: number, seconds = 0) => {
    // `serverTimeAt` gives seconds, but the system time is set in milliseconds. The day is a
    // Wednesday, which `startWeek: [3]` in the broadcast rows relies on.
    vi.setSystemTime(serverTimeAt({ year: 2026, month: 5, day: 6 }, hours, minutes, seconds) * 1000);
  };

  beforeEach(() => {
    // Fakes nothing but `Date`. `wait` doesn't move this date and `setClock` doesn't run any
    // engine timers, so a test has to do both if both matter.
    vi.useFakeTimers({ toFake: ['Date'] });
    setClock(19, 30, 30);
    GConst.MY_LOGIN_INFO.serverTime = Date.now() / 1000;
    // The server opened nine and a half days ago, so a broadcast limited to the days 1 to 5 is
    // over, while one with `[1, 0]` still runs.
    GConst.MY_LOGIN_INFO.openTime = Date.now() / 1000 - 86_400 * 9.5;
    return () => vi.useRealTimers();
  });

  test('run one after the other, and are dropped when the page was hidden for too long', () => {
    for (const text of ['玩家[Bob]赢了', 'b', 'c', 'd']) GameMessage.ins().showMIddle(text);
    expect([line(), marquee.visible]).toEqual(['Bob赢了', true]);
    wait(6000);
    expect(line()).toBe('b');
    // The date jumps 40 seconds ahead while the engine moves on by just 10 ms, as after a hidden
    // page. 'b' ends, 'c' is dropped as too old, and the last line, 'd', is still shown.
    setClock(19, 31, 10);
    wait(10);
    expect(line()).toBe('d');
    wait(6000);
    expect(marquee.visible).toBe(false);
  });

  test('show a link to a web page as plain text', () => {
    GameMessage.ins().showMIddle('详见##href||官网||http://a.b/?x=1##和##href||论坛||http://c.d/##');
    expect(line()).toBe('详见官网和论坛');
    wait(6000);
  });

  test('are repeated after their interval, and shown at once when the server starts them', () => {
    // Valid from 19:30 to 20:00, with an interval of ten minutes. Entry 2 is outside its days and
    // entry 3 needs too high a level, so the schedule should repeat only entry 1.
    const row = { startWeek: [3], time: [1930, 2000], level: 0, priority: 1, interval: 10 };
    const rows = [
      { ...row, entry: 1, openday: [1, 0], text: 'open' },
      { ...row, entry: 2, openday: [1, 5], text: 'past' },
      { ...row, entry: 3, openday: [1, 0], level: 99, text: 'too high' },
    ];
    const table = Object.fromEntries(rows.map((broadcast) => [broadcast.entry, broadcast]));
    vi.spyOn(ConfigData, 'ins').mockReturnValue({ Broadcast: table } as unknown as ConfigTables);
    const shown: string[] = [];
    broadcastShown.add((text) => shown.push(text));

    Observer.ins().notify(GameEvent.INPUT_GAME_OK);
    for (const minute of [31, 39, 40, 41, 50]) {
      setClock(19, minute);
      wait(2000);
      // Added after the wait, so a text in front of '40' was shown during that minute. The times
      // count from 19:30: nothing at 31 and 39, 'open' at 40 and again at 50.
      shown.push(`${minute}`);
    }
    expect(shown).toEqual(['31', '39', 'open', '40', '41', 'open', '50']);
    shown.length = 0;
    // With 0 as the second value, an entry is shown at once even if its days are over. The level
    // still counts, so entry 3 stays hidden, and entry 4, which isn't in the table, is ignored.
    for (const entry of [2, 3, 4]) GameMessage.ins().showSpeMIddle(entry, 0);
    expect(shown).toEqual(['past']);
    // With 1 as the second value nothing is shown, and 'open' isn't repeated at 20:00 either.
    for (const entry of [1, 2]) GameMessage.ins().showSpeMIddle(entry, 1);
    setClock(20, 0);
    wait(2000);
    expect(shown).toEqual(['past']);
  });
});

test('the notice of a full bag stays hidden for ten minutes after the player has looked into the bag', () => {
  const main = new BaseView(UI_MessageAlert);
  const notice = new UiObject();
  vi.spyOn(WindowManager.ins(), 'getView').mockReturnValue(main);
  featurePopups.register('BagFullTips', () => notice);
  const isShown = () => notice.parent === main;

  notices.bagFull(true);
  // The notice is reported twice but must be added to the main window once.
  notices.bagFull(true);
  expect(main.children.filter((child) => child === notice)).toHaveLength(1);
  // The second argument says that the player has looked into the bag, which starts the ten
  // minutes.
  notices.bagFull(false, true);
  expect(isShown()).toBe(false);
  Clock.step(300_000);
  notices.bagFull(true);
  expect(isShown()).toBe(false);
  // Needed before the second step: when the ten minutes end (2 × 300,000 ms), the notice returns
  // without a new call, provided the bag is still full.
  vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(false);
  Clock.step(300_000);
  expect(isShown()).toBe(true);

  notices.bagFull(false, true);
  // Without the second argument, this reports that the bag has space again. That ends the waiting
  // time, so the next full bag is announced at once.
  notices.bagFull(false);
  expect(isShown()).toBe(false);
  notices.bagFull(true);
  expect(isShown()).toBe(true);
});
