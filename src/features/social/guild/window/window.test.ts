/*
 * Tests the guild windows together with their model and server classes. A test sets the state in
 * `GuildModel`, delivers server messages with `receive` or clicks on components, and then compares
 * the view, the recorded requests and the calls of the mocked notices. Model, tables and spies are
 * shared by the tests, so `beforeEach` restores the state that they rely on. Time moves on through
 * `wait`, while the server's time is fixed at 1,000,000.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { Clock, Pointer, Stage, TextBridge } from '../../../../engine';
import type {
  UI_ApplyItem,
  UI_FactionApplyItem,
  UI_FactionDonateListView,
  UI_MemberItem,
} from '../../../../gen/Guild';
import { BagModel } from '../../../../model/item/BagModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { type List, Root, type UiObject } from '../../../../toolkit';
import { TipManager } from '../../../../ui/tips/TipManager';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import { toApplicant, toGuildInfo, toGuildRow, toMember } from '../records';
import { FactionApplicantList } from './FactionApplicantList';
import { type FactionApplyList, findGuilds } from './FactionApplyList';
import type { FactionComposeView } from './FactionComposeView';
import type { FactionDonateView } from './FactionDonateView';
import type { FactionInfoPanel } from './FactionInfoPanel';
import { logText } from './FactionInfoPanel';
import type { FactionMemberWin } from './FactionMemberWin';
import { FactionMemberOptType, FactionPopupMenuView, optionsFor } from './FactionPopupMenuView';
import { FactionView } from './FactionView';
import { crestOf, presenceText } from './memberTexts';

const OWN = 5;
/**
 * Used as the list of posts that hold a right. It contains just post 0, so the tests take away
 * rights by changing the own post to 3.
 */
const all = [0];
/**
 * Builds a recipe that needs one item 7. `more` is spread last, so its fields replace these
 * defaults.
 */
const recipe = (id: number, type: number, more: object) => ({
  id,
  type,
  typeName: `组${type}`,
  secondTypeName: `方${id}`,
  consumeGold: 0,
  showId: 17,
  text: '',
  item: [[7, 1]],
  equip: [],
  library: [[1, 7]],
  ...more,
});
// The tables are as small as the tests allow. A player with post 3 may accuse the leader after 2
// full days, a donation costs 50, and recipes 2 and 4 need an item 9 that no test puts into the
// bag.
serveTables({
  FactionAuthority: Object.fromEntries(
    Object.values(AuthorityType).map((right) => [right, { authority: all }]),
  ),
  FactionImpeach: { 3: { time: 2 } },
  GuildLevel: { 1: { fund: 100 } },
  FactionDonate: { 1: { id: 1, type: 0, cost: 50, limit: 3 } },
  CommonParams: { 6: { Params: [0] } },
  ItemCfg: { 7: { entry: 7, name1: '铁', type: 0 }, 8: { entry: 8, name1: '剑', type: 0 } },
  EquipManufacture: {
    1: recipe(1, 1, {}),
    2: recipe(2, 2, { item: [[9, 1]] }),
    3: recipe(3, 2, { equip: [8] }),
    4: recipe(4, 3, { item: [[9, 1]] }),
  },
  Lang: { guild_log1: { des: '{0}|{1}' } },
});
bindCells('Guild', 'Main');
const requests = recordRequests();
const tips = vi.spyOn(notices, 'tip').mockImplementation(() => {});
/**
 * The mock never calls the callback, so a question stays unanswered until a test runs the callback
 * itself.
 */
const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
const alert = vi.spyOn(notices, 'alert').mockImplementation(() => {});
vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1_000_000);
vi.spyOn(GConst.MY_LOGIN_INFO, 'getServerDay').mockReturnValue(5);
Object.assign(ZelLang.configs, { factionMember_txt_5: '在线', factionMember_post_0: 'a|b|c|d' });
// The result is not used. The call makes sure that the instance exists before a test delivers a
// message.
GuildServer.ins();
const guild = GuildModel.ins();
let window: FactionView;

/**
 * The type of the rows is only asserted by the caller and not checked.
 */
const rows = <Row extends UiObject>(list: List) =>
  Array.from({ length: list.numItems }, (_, i) => list.getItem(i) as Row);
/**
 * The default of 20 milliseconds is meant for work that was put off to the next frame.
 */
const wait = (milliseconds = 20) => Clock.step(milliseconds);

beforeEach(() => {
  // Before the first test there is no window yet. Later, the old one is hidden before the model is
  // cleared.
  window?.hideImmediately();
  guild.clearGuild();
  requests.clear();
  // `alert` is left out, so its calls pile up. The test that reads it looks at the last call only.
  for (const spy of [tips, confirm]) spy.mockClear();
  GConst.MYID = OWN;
  // Sets the gold back to 0, because the test for donations raises it.
  Object.assign(RoleModel.ins().info, { id: OWN, name: '我', gold: 0 });
  window = new FactionView();
});

/** Opens the window for a member with this post. Tabs are counted from 1. */
const openAsMember = (post = 0, tab = 1) => {
  // The fields are set without any event, so this has to happen before the window is shown and
  // reads them.
  Object.assign(guild, {
    guildid: 3,
    myPost: post,
    guildData: toGuildInfo({ id: 3, name: '云', notice: '旧' }),
  });
  window.data = { tab };
  window.show();
};

it('shows the own guild when the player joins one, and the list of guilds when he is expelled', () => {
  window.data = { tab: 3 };
  window.show();
  const { m_c1, m_c2 } = window.view;
  // Without a guild, page 0 is shown. The wanted tab is not lost: `openSIdx` keeps it until the
  // member's page opens.
  expect([m_c2.selectedIndex, requests.to(Commands.C1882).length]).toEqual([0, 1]);
  guild.guildid = 3;
  // The guild's name is markup on purpose, so that the message shows whether it was escaped.
  receive(Commands.C1875, (bytes) => bytes.writeUint32(0).writeUTFString('<b>'));
  // Tab 3, counted from 1, is index 2 of the controller.
  expect([m_c2.selectedIndex, m_c1.selectedIndex]).toEqual([1, 2]);
  expect(alert.mock.lastCall?.[0]).toContain('&lt;b&gt;');
  // Code 2 reports an expulsion. The page changes only because `para1` equals the own name from
  // `beforeEach`.
  receive(Commands.C1876, (bytes) =>
    bytes.writeUTFString(JSON.stringify({ code: 2, para1: '我', para2: '乙' })),
  );
  expect(m_c2.selectedIndex).toBe(0);
});

it('keeps the text while the player edits the notice, and stores it when the server accepts it', () => {
  openAsMember();
  const page = window.view.m_facInfo.node as FactionInfoPanel;
  const text = page.m_noticeItem.m_ggtext;
  page.m_editBtn.click();
  TextBridge.type('新的');
  // This makes the window refresh its tabs in the next frame, which must not overwrite the
  // unfinished text. Hence the wait before the comparison.
  Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  wait();
  expect(text.text).toBe('新的');
  wait(600);
  // A click on the button first takes the focus from the field, and that saves the notice, too. Only one request may
  // be sent.
  text.blur();
  page.m_editBtn.click();
  // The bytes are 1, then the length 6 in two bytes with the low one first, then two characters of
  // three UTF-8 bytes each.
  expect(requests.to(Commands.C1878)).toEqual([[1, 6, 0, ...new TextEncoder().encode('新的')]]);
  // The model keeps the old notice until the server has answered. The byte 0 in the next message
  // means success.
  expect(guild.guildData?.notice).toBe('旧');
  receive(Commands.C1878, (bytes) => bytes.writeByte(0));
  expect([guild.guildData?.notice, page.m_editBtn.title]).toEqual(['新的', '编辑公告']);

  // Editing must end when the player loses the right to change the notice.
  wait(600);
  page.m_editBtn.click();
  TextBridge.type('没写完');
  wait(600);
  // Forgets the requests so far, so that the last check covers only what happens after the right
  // is lost.
  requests.clear();
  guild.myPost = 3;
  Observer.ins().notify(FactionEvent.FACTION_MYPOST_CHANGE);
  // The unfinished text is dropped in favour of the stored notice. Losing the focus normally
  // saves, but here no request may be sent.
  expect([text.focused, text.touchable, text.text]).toEqual([false, false, '新的']);
  expect(page.m_editBtn.visible).toBe(false);
  expect(requests.to(Commands.C1878)).toEqual([]);
});

it('shows the whole notice, and fills the box with the field while the player edits it', () => {
  openAsMember();
  const page = window.view.m_facInfo.node as FactionInfoPanel;
  const text = page.m_noticeItem.m_ggtext;
  // The height of the box with a short notice is the measure for all later comparisons.
  const { height } = text;
  expect(height).toBeGreaterThan(150);
  wait(600);
  page.m_editBtn.click();
  expect(text.height).toBe(height);
  // With 50 lines the text is much higher than the box, but the field must not grow during
  // editing.
  TextBridge.type('行\n'.repeat(50));
  expect(text.height).toBe(height);
  wait(600);
  text.blur();
  receive(Commands.C1878, (bytes) => bytes.writeByte(0));
  // Once the notice is accepted, the field is as high as its text again, so that all of it can be
  // read.
  expect(text.height).toBe(text.textHeight);
  expect(text.height).toBeGreaterThan(2 * height);
  wait(600);
  page.m_editBtn.click();
  expect(text.height).toBe(height);
});

it('hides the buttons for which the player has lost the right', () => {
  openAsMember(0, 2);
  const page = (window.view.m_memberView.node as FactionMemberWin).m_memberListPanel;
  expect([page.m_dissolveBtn.visible, page.m_applyListBtn.visible]).toEqual([true, true]);
  // The message contains the own record with post 3, and that alone has to take away both buttons.
  receive(Commands.C1885, (bytes) =>
    bytes.writeUTFString(
      JSON.stringify({
        members: [
          { id: OWN, post: 3 },
          { id: 6, name: '<i>' },
        ],
      }),
    ),
  );
  expect([page.m_dissolveBtn.visible, page.m_applyListBtn.visible]).toEqual([false, false]);
  // The rows do not follow the order of the message: member 6 comes first, and the own record,
  // which has no name, second.
  expect(rows<UI_MemberItem>(page.m_list).map((row) => row.m_txtName.text)).toEqual(['&lt;i&gt;', '']);
});

it('selects a recipe for which all materials are there, and demands the piece that it uses up', () => {
  // Puts item 7 and a piece of kind 8 into the bag. The piece has the id 92, which is used again
  // below.
  put(BagModel.ID_PACK, 1, 91, 7, 2);
  put(BagModel.ID_PACK, 2, 92, 8);
  guild.checkComposeRed();
  openAsMember(3, 3);
  const page = window.view.m_composePanel.node as FactionComposeView;
  // Index 1 is group 2, and index 1 within it is recipe 3. Recipe 2 comes before it, but its item
  // 9 is missing.
  expect([page.m_firstList.selectedIndex, page.m_secondList.selectedIndex]).toEqual([1, 1]);
  page.m_composeBtn.click();
  // Having the piece in the bag is not enough. The player has to choose which one is used up.
  expect(tips.mock.lastCall).toEqual(['请先选择一件装备放入']);
  Observer.ins().notify('FACTION_COMPOSE_SELECT_EQUIP', [92]);
  page.m_composeBtn.click();
  // The request holds the recipe 3 and the piece 92, each as four bytes with the lowest first.
  expect(requests.to(Commands.C2204)).toEqual([[3, 0, 0, 0, 92, 0, 0, 0]]);
});

it('answers an applicant without opening his menu, and saves the settings when typing is over', () => {
  Object.assign(guild, { guildid: 3, myPost: 0, isautojoin: true });
  guild.factionShengQingData = [toApplicant({ id: 8, name: '丙' }), toApplicant({ id: 9 })];
  const opened = vi.spyOn(guild, 'onOpenMemberOptAlert');
  const list = new FactionApplicantList();
  list.open();
  // The row is fetched once and used for both clicks, although it shows another applicant for the
  // second one.
  const [row] = rows<UI_ApplyItem>(list.view.m_list);
  // After the first click, the next applicant moves up to this row. The second click of a double click must not
  // answer him.
  for (let half = 0; half < 2; half++) {
    Pointer.clickNode(row.m_passBtn);
    guild.factionShengQingData = [toApplicant({ id: 9 })];
    Observer.ins().notify(FactionEvent.GET_FACTIONSHENG);
  }
  // There is just one request. It ends with the id 8 in four bytes, and applicant 9 gets no
  // answer. The click on the button must not count as a click on the row either, which would open
  // the menu.
  expect([requests.to(Commands.C1898), opened.mock.calls]).toEqual([[[0, 1, 0, 8, 0, 0, 0]], []]);
  const level = list.view.m_levelInput;
  level.focus();
  TextBridge.type('1500');
  // The field cuts the level down to 999, its highest value here.
  expect(level.text).toBe('999');
  level.blur();
  wait();
  // The first two bytes are the level with the low byte first: 231 + 3 × 256 = 999.
  expect(requests.to(Commands.C1909)).toEqual([[231, 3, 0, 0, 0, 0, 1, 0]]);
  // `beforeEach` hides only the guild window, so this one has to be hidden here.
  list.hideImmediately();
});

it('donates after a question if the player has enough gold, and closes when he leaves the guild', () => {
  openAsMember();
  const page = window.view.m_facInfo.node as FactionInfoPanel;
  page.m_info.m_donateBtn.click();
  const donations = Root.topWindow as FactionDonateView;
  const [gold] = rows<UI_FactionDonateListView>(donations.view.m_list);
  // With 0 gold, the click must lead to the ways to obtain gold and send no request.
  const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  gold.m_donateBtn.click();
  expect([ways.mock.calls, requests.to(Commands.C1899)]).toEqual([[[1_019_000]], []]);
  // Exactly the price of 50, so this also checks that the player may spend all he has.
  RoleModel.ins().info.gold = 50;
  gold.m_donateBtn.click();
  // The mock has recorded the question, the owner and the callback. Nothing may be sent before the
  // callback runs.
  const [question, owner, give] = confirm.mock.lastCall ?? [];
  expect([question, requests.to(Commands.C1899)]).toEqual([expect.stringContaining('金币进行捐献'), []]);
  // Plays the player's consent, with the owner as `this`, because the callback may be an unbound
  // method.
  give?.call(owner);
  expect(requests.to(Commands.C1899)).toEqual([[1, 0, 0, 0]]);
  guild.clearGuild(true);
  expect(donations.isShowing).toBe(false);
});

it('finds guilds by any part of their names, and sorts them by level and members', () => {
  // The columns are name, level, members and the highest number of members. The position in the
  // array becomes the id.
  const guilds = [
    ['Alpha', 2, 20, 20],
    ['beta', 3, 1, 20],
    ['alto', 3, 9, 20],
  ].map(([name, level, num1, num2], id) => toGuildRow({ id, name, level, num1, num2 }));
  const found = (word: string, full: boolean) => findGuilds(guilds, word, full).map(({ name }) => name);
  // `AL` finds Alpha and alto, as case does not matter, and level 3 comes before level 2. With
  // `full` set to false, Alpha drops out at 20 of 20, and alto with 9 members precedes beta with
  // 1.
  expect([found('AL', true), found('', false)]).toEqual([
    ['alto', 'Alpha'],
    ['alto', 'beta'],
  ]);
  guild.guildsAll = { guilds };
  window.show();
  const panel = window.view.m_createView.node as FactionApplyList;
  const counts = () => rows<UI_FactionApplyItem>(panel.m_list).map((row) => row.m_txtNum.text);
  expect(counts()).toEqual(['9/20', '1/20', '20/20']);
  // An unknown name changes nothing, but an update of the list uses the text that is still in the field.
  panel.m_input.m_title.text = 'gamma';
  panel.m_searchBtn.click();
  Observer.ins().notify(FactionEvent.GET_FACTIONLIST);
  expect(counts()).toEqual([]);
  panel.m_clearBtn.click();
  expect(counts()).toHaveLength(3);
  // The text is typed but not searched for. After closing and opening again, the list must be
  // complete and not filtered by it.
  panel.m_input.m_title.text = 'gamma';
  window.hideImmediately();
  window.show();
  expect(counts()).toHaveLength(3);
});

it('offers the actions for a member that the own player’s post allows', () => {
  const { Demise, Appoint1, Appoint2, Dismiss, Kick, Accuse } = FactionMemberOptType;
  const options = (myPost: number, member: object, source = OptSourceType.MemberList) => {
    guild.myPost = myPost;
    // Cuts off the four actions that are offered for everybody, so that only those depending on
    // post and time are compared.
    return optionsFor(source, toMember({ id: 8, ...member })).slice(4);
  };
  // Gives the second at which a member went offline so many days ago, measured from the fixed
  // server time.
  const days = (count: number) => 1_000_000 - count * 86_400;
  // Post 3 has nothing to take away, so Dismiss is missing there. An equal post offers nothing.
  // Only full days count: 1.9 becomes 1, which is less than the required 2, while 2.9 becomes 2
  // and is enough. For an applicant the post plays no part.
  expect([
    options(0, { post: 1 }),
    options(0, { post: 3 }),
    options(2, { post: 2 }),
    options(3, { post: 0, states: days(1.9) }),
    options(3, { post: 0, states: days(2.9) }),
    options(0, { post: 3 }, OptSourceType.ApplyList),
  ]).toEqual([
    [Demise, Appoint1, Appoint2, Dismiss, Kick],
    [Demise, Appoint1, Appoint2, Kick],
    [],
    [],
    [Accuse],
    [],
  ]);
});

it('updates the menu when the member gets another post, and closes it when he leaves', () => {
  Object.assign(guild, { guildid: 3, myPost: 0 });
  const menu = new FactionPopupMenuView();
  const sendMembers = (...members: object[]) =>
    receive(Commands.C1885, (bytes) => bytes.writeUTFString(JSON.stringify({ members })));
  menu.updataData(OptSourceType.MemberList, toMember({ id: 8, post: 3 }));
  const before = menu.view.m_menuList.numItems;
  // With post 3 the menu has 8 entries, as Dismiss is left out. Post 2 can be taken away, which
  // makes 9.
  sendMembers({ id: OWN, post: 0 }, { id: 8, post: 2 });
  expect([menu.isShowing, menu.view.m_menuList.numItems]).toEqual([true, before + 1]);
  // The own record stays in the message, so the menu closes only because member 8 is missing.
  sendMembers({ id: OWN, post: 0 });
  expect(menu.isShowing).toBe(false);
});

it('closes the menu when the player clicks just below it, however few actions it offers', () => {
  // The search for the node under the pointer starts at the stage, so the windows' root has to be
  // attached to it.
  Stage.root.addChild(Root);
  const menu = new FactionPopupMenuView();
  // An applicant gets just four actions. They fill two rows: 2 × 52 + 10 = 114 pixels, and 228
  // with the frame.
  menu.updataData(OptSourceType.ApplyList, toMember({ id: 8 }));
  const bottom = menu.y + menu.view.height;
  // Outside the menu, the pointer hits the modal layer behind it.
  const isOutside = (y: number) => Pointer.nodeAt(menu.x + 20, y) === Root.modalLayer;
  expect([isOutside(bottom - 5), isOutside(bottom + 5)]).toEqual([false, true]);
  menu.hide();
});

it('writes crests, presence and the log', () => {
  // Levels 1 to 4 share the first crest, so 4 still gives 0 and 5 gives 1. Level 0 is raised to
  // the lowest step, and level 30 would give 7 but stops at 2.
  expect([0, 4, 5, 9, 30].map(crestOf)).toEqual([0, 0, 1, 2, 2]);
  // 0 stays 0 and means online. The others sit on the limits: 30 seconds are rounded up to one
  // minute, 3600 is already an hour, and exactly one week counts as more than 7 days.
  const presences = [0, 30, 3600, 604_800].map((away) => presenceText(away && 1_000_000 - away));
  expect(presences).toEqual(['在线', '1分钟前离线', '1小时前离线', '离线大于7天']);
  const entry = { value: 0, contri: 0, num: 0, bangValue: 0, nameStr1: '', time: 0 };
  // There is no text for type 99. As the pattern is tied to the end, that entry must leave nothing
  // behind the first one, whose name has to be escaped.
  expect(
    logText([
      { ...entry, type: 2, name: '<a>' },
      { ...entry, type: 99, name: '' },
    ]),
  ).toMatch(/\|&lt;a&gt;$/);
});
