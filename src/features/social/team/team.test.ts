/*
 * Plays the server for the team features: it feeds hand-built messages to the client through
 * `receive`, then checks the shared `TeamModel`, the requests that went out, the notices and
 * icons, and the rows that the windows draw. The models are single objects that live through the
 * whole run. `beforeEach` makes the player leave his team and drops his invitations, but other
 * state, such as known health values, carries over from test to test. Messages are written field
 * by field in the order in which the client reads them, so these helpers must change together with
 * the readers.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { type EventName, Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { pendingMessages } from '../../../core/pendingMessages';
import { Lang } from '../../../core/texts/Lang';
import { Pointer } from '../../../engine';
import { type UI_TeamSmallItem, UI_TeamSmallSubPanel } from '../../../gen/Main';
import type { UI_TeamApplyItem, UI_TeamInviteItem } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import { InvitePlyaVo } from '../../../model/team/records';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { type List, Packages } from '../../../toolkit';
import { FriendModel } from '../friends/FriendModel';
import { FriendVo } from '../friends/FriendVo';
import { GuildModel } from '../guild/GuildModel';
import { toMember } from '../guild/records';
import { ApplyPlyaList } from './ApplyPlyaList';
import { InviteTeamList } from './InviteTeamList';
import { candidates, InviteTeamTips } from './InviteTeamTips';
import type { MyTeamPanel } from './MyTeamPanel';
import type { NearTeamSubPanel } from './NearTeamSubPanel';
import { TeamChatTips } from './TeamChatTips';
import { memberActions, TeamSmallSubPanel } from './TeamSmallSubPanel';
import type { TeamSubItem } from './TeamSubItem';
import { TeamView } from './TeamView';

serveTables({
  TeamCfg: { 1: { id: 1, type: 1, name: '历练', maxLimit: 6, needValue: 0, entry: 12 } },
  WorldMapInfo: { 12: { areaName: '城', minLevel: 20 } },
});
bindCells('Main', 'Bag', 'Team');
// The pictures don't exist in tests. Hide the warnings about them.
vi.spyOn(console, 'warn').mockImplementation(() => {});
vi.spyOn(Lang, 'get').mockImplementation((key) => key);

/**
 * `requests.to` gives one array of bytes per message. Numbers of four bytes start with the lowest
 * one, so id 21 followed by a single byte 1 appears as `[21, 0, 0, 0, 1]`.
 */
const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
const OWN = 7;
const { info } = RoleModel.ins();
info.id = OWN;
const model = TeamModel.ins();
const service = TeamService.ins();

/** Writes the record of a player. His name is `p` and his id, for example `p1`. */
const writePlayer = (bytes: GameByteArray, id: number) => {
  // The same record is used in two places: alone in `C1845`, and after a join time for each member
  // in `writeTeam`. A field that is added here changes both messages.
  bytes.writeUint32(id).writeUint16(30).writeUint32(1).writeUint8(1).writeUTFString(`p${id}`).writeUint8(0);
  bytes.writeUint32(12).writeUint8(0).writeUint32(900).writeInt32(0).writeUTFString('').writeInt32(1);
  for (let i = 0; i < 6; i++) bytes.writeUint32(0);
};
/** A member of a team. `time` says when he joined it. */
type Member = readonly [id: number, time: number];
const writeTeam = (bytes: GameByteArray, id: number, leader: number, members: readonly Member[]) => {
  bytes.writeInt32(id).writeInt32(1).writeUTFString(`t${id}`).writeUint32(leader).writeUint8(0);
  bytes.writeUint16(members.length);
  // `writeUint32` returns the same byte array, so the join time is written before the record of
  // its member.
  for (const [member, time] of members) writePlayer(bytes.writeUint32(time), member);
};
/** The server sends the data of the own team. */
const sendOwnTeam = (leader: number, ...members: Member[]) =>
  receive(Commands.C1841, (bytes) => writeTeam(bytes, 5, leader, members));
/**
 * The ids start at 100, so the player himself (7) is not among them. `manyMembers(6)` gives the
 * ids 100 to 105 with the join times 0 to 5, which fills a team, because `maxLimit` is 6.
 */
const manyMembers = (count: number): Member[] => Array.from({ length: count }, (_, i) => [100 + i, i]);
const sendResult = (command: Commands, value: number) => receive(command, (bytes) => bytes.writeUint8(value));
const invitation = (id: number) => Object.assign(new InvitePlyaVo(), { id, name: `p${id}` });
/**
 * The page of each row. In the list of teams nearby, 1 means that the player can join, 2 that he
 * has already asked, and 3 that the team is full. Rows of other lists have their own pages, and
 * the cast only satisfies the type checker.
 */
const pagesOf = (list: List) =>
  Array.from({ length: list.numItems }, (_, i) => (list.getItem(i) as TeamSubItem).m_c1.selectedIndex);
const icons = () => pendingMessages.list.map(({ id }) => id);

beforeEach(() => {
  model.quitTheTeam();
  // Loops over a copy, so that removing entries can't make the loop skip one.
  for (const { id } of [...model.invitePlyaArr]) model.removeInvitePlya(id);
  // Cleared after the reset above, so that nothing the reset itself sends or shows is counted in
  // the test.
  requests.clear();
  shownNotices.length = 0;
});

describe('the own team', () => {
  it('lists its captain first, and the others in the order in which they joined', () => {
    // Player 2 joined last (9) but leads, so he comes first. Player 4 follows with time 1. Players
    // 1 and 3 both have time 5 and keep the order in which they were sent.
    sendOwnTeam(2, [1, 5], [2, 9], [3, 5], [4, 1]);
    expect(model.getTeamMembers()?.map(({ id, isleader }) => [id, isleader])).toEqual([
      [2, 1],
      [4, 0],
      [1, 0],
      [3, 0],
    ]);
    expect([info.groupid, model.myTeamList?.leaderMap, model.isMyleader()]).toEqual([5, 12, false]);
  });

  it('has a new captain as soon as the server names him', () => {
    sendOwnTeam(OWN, [OWN, 1], [8, 2], [9, 3]);
    receive(Commands.C1843, (bytes) => bytes.writeUint32(9));
    expect(model.getTeamMembers()?.map(({ id, isleader }) => [id, isleader])).toEqual([
      [9, 1],
      [OWN, 0],
      [8, 0],
    ]);
    // `info.group` is 1 while the player leads a team, and 0 otherwise.
    expect([model.leader, model.isMyleader(), info.group]).toEqual([9, false, 0]);
  });

  it('is announced once after it was created, and removes all invitations into other teams', () => {
    const heard = vi.fn();
    Observer.ins().register(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, heard, heard);
    for (const id of [1, 2, 2, 3]) model.setinvitePlyaData(invitation(id));
    // The second invitation with id 2 adds no entry, so three remain, and they share a single
    // icon.
    expect([model.invitePlyaArr.length, icons()]).toEqual([3, [1]]);
    sendResult(Commands.C1830, 0);
    // The successful result already makes the player captain, although the members are unknown
    // until the answer to the `C1841` request arrives.
    expect([info.group, requests.to(Commands.C1841).length, shownNotices]).toEqual([1, 1, []]);
    sendOwnTeam(OWN, [OWN, 1]);
    sendOwnTeam(OWN, [OWN, 1]);
    // The second, identical team message is a mere refresh and must not announce the team again.
    expect(heard).toHaveBeenCalledTimes(1);
    expect([model.invitePlyaArr, icons()]).toEqual([[], []]);
    // While the player is in a team, a new invitation is not even stored.
    model.setinvitePlyaData(invitation(9));
    expect(model.invitePlyaArr).toEqual([]);
  });

  it('loses members, and ends when the player himself is removed', () => {
    const quit = vi.fn();
    Observer.ins().register(TeamEvent.QUITTHETEAM, quit, quit);
    sendOwnTeam(OWN, [OWN, 1], [8, 2]);
    receive(Commands.C1835, (bytes) => bytes.writeUint32(8));
    // When somebody else is removed, the team just shrinks. `QUITTHETEAM` is reserved for the
    // removal of the player himself.
    expect([model.getTeamMembers()?.length, quit.mock.calls.length]).toEqual([1, 0]);
    receive(Commands.C1835, (bytes) => bytes.writeUint32(OWN));
    expect([model.teamId, info.groupid, info.group, quit.mock.calls.length]).toEqual([0, 0, 0, 1]);
  });
});

test('a player who joins a team sees it when its data have arrived, but not after a login', () => {
  const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  const join = () => receive(Commands.C1845, (bytes) => writePlayer(bytes, OWN));
  // Team data without a preceding `C1845` for the player, as after a login, must not open the
  // window.
  sendOwnTeam(2, [2, 1], [OWN, 2]);
  receive(Commands.C1835, (bytes) => bytes.writeUint32(OWN));
  // This only notes that the player has joined. The window has to wait for the team data, so
  // nothing is open yet.
  join();
  expect(open).not.toHaveBeenCalled();
  for (let i = 0; i < 2; i++) sendOwnTeam(2, [2, 1], [OWN, 2]);
  // The data came twice, but the window opens once. The 1 selects the tab with the own team in
  // `TeamView`.
  expect(open.mock.calls).toEqual([[GConst.WINDOW_MODULE_TEAM, [1]]]);
  // He looks at his new team himself while the window waits.
  const whenCalm = vi.spyOn(notices, 'whenCalm').mockReturnValue();
  model.quitTheTeam();
  join();
  sendOwnTeam(2, [2, 1], [OWN, 2]);
  model.isUnseen = false;
  // The mocked `whenCalm` keeps the callback instead of running it, so the test decides when the
  // waiting ends. By now the team has been seen, and the callback must do nothing.
  whenCalm.mock.lastCall?.[1]();
  expect(open).toHaveBeenCalledOnce();
  // The captain removes him while the window waits, and he creates a team himself.
  model.quitTheTeam();
  join();
  sendOwnTeam(2, [2, 1], [OWN, 2]);
  receive(Commands.C1835, (bytes) => bytes.writeUint32(OWN));
  sendOwnTeam(OWN, [OWN, 1]);
  // This callback stems from the team that the player has lost. It must not open the window for
  // the team that he created since.
  whenCalm.mock.lastCall?.[1]();
  expect(open).toHaveBeenCalledOnce();
  // From here on, `whenCalm` really works again, so a window that opened by mistake below would be
  // counted.
  whenCalm.mockRestore();
  // The captain removes the player before the data arrive. Later he creates a team himself.
  model.quitTheTeam();
  join();
  // Team id 0 without members means that the player has no team. It must also end the wait that
  // `join` began, or the next team data would open the window.
  receive(Commands.C1841, (bytes) => writeTeam(bytes, 0, 0, []));
  sendOwnTeam(OWN, [OWN, 1]);
  expect(open).toHaveBeenCalledOnce();
  open.mockRestore();
});

test('an application that arrives before the data of the player’s team has an icon, too', () => {
  receive(Commands.C1833, (bytes) => bytes.writeUint32(23).writeUTFString('y'));
  sendOwnTeam(OWN, [OWN, 1]);
  // Once the data show that the player is captain, the client asks for the list of applicants. The
  // icon appears only when that list has arrived and isn't empty.
  expect([requests.to(Commands.C1858).length, icons()]).toEqual([1, []]);
  receive(Commands.C1858, (bytes) => {
    bytes.writeUint32(1).writeUint32(23).writeUTFString('y').writeUint32(9).writeUint32(1).writeUint32(1);
    bytes.writeUint32(0).writeUTFString('');
  });
  expect(icons()).toEqual([2]);
});

test('each answer belongs to the oldest open request to join', () => {
  for (const id of [11, 12, 13]) service.sendTeamJoinReq(id);
  // An answer holds a result but no team id, so the order of sending decides: 11 gets 7, 12 gets
  // 3, and 13 gets 7. Here 7 leaves the team in `applyId`, and 3 doesn't.
  for (const result of [7, 3, 7]) sendResult(Commands.C1832, result);
  expect(model.applyId).toEqual([11, 13]);
  // This message does name its team, so it removes 11 and leaves 13 alone.
  receive(Commands.C1834, (bytes) => bytes.writeUint8(1).writeUint32(11));
  expect(model.applyId).toEqual([13]);
});

test('two quick invitations get an answer each, and an empty list of applicants has no icon', () => {
  // Emptied first, because the expectation below compares the whole list.
  model.InviteId = [];
  for (const id of [21, 22]) service.sendTeamInviteReq(id);
  // Matched by order again: 3 belongs to player 21, who isn't marked as invited, and 0 to player
  // 22, who is.
  sendResult(Commands.C1836, 3);
  sendResult(Commands.C1836, 0);
  expect(model.InviteId).toEqual([22]);
  sendOwnTeam(OWN, [OWN, 1], [8, 2]);
  expect(info.group).toBe(1);
  receive(Commands.C1858, (bytes) => bytes.writeUint32(0));
  expect(icons()).toEqual([]);
});

test('a damaged message about health changes nothing', () => {
  const heard = vi.fn();
  Observer.ins().register(TeamEvent.GET_TEAM_LIST as EventName, heard, heard);
  // The text breaks off in the middle of the JSON. The handler must neither throw nor send an
  // event.
  receive(Commands.C2620, (bytes) => bytes.writeUTFString('{"id":'));
  expect(heard).not.toHaveBeenCalled();
  // `health` and `maxHealth` become `hp` and `maxHp`. The model keeps these values for player 8,
  // and the last test in this file relies on them.
  receive(Commands.C2620, (bytes) => bytes.writeUTFString('{"id":8,"health":5,"maxHealth":9}'));
  expect(model.getTeamMemberVo(8)).toEqual({ hp: 5, maxHp: 9 });
});

test('the team window lists the teams nearby, and the own team with its free places', () => {
  const window = new TeamView();
  window.show();
  expect(requests.to(Commands.C1846)).toEqual([[8, 0]]);
  const near = window.view.m_viewNearTeam as unknown as NearTeamSubPanel;
  const shown = () => pagesOf(near.m_listItem);
  model.applyId = [3];
  receive(Commands.C1846, (bytes) => {
    bytes.writeUint16(3).writeUint8(0).writeUint16(3);
    writeTeam(bytes, 1, 100, manyMembers(6));
    writeTeam(bytes, 3, 200, [[200, 1]]);
    writeTeam(bytes, 4, 300, [[300, 1]]);
  });
  // The teams were sent as 1, 3, 4, but the full team 1 moves to the end. Team 3 is marked as
  // asked because of `applyId`, and team 4 can be joined.
  expect(shown()).toEqual([2, 1, 3]);
  near.m_btnApply.click();
  // The button asks all teams with a free place, even team 3, which was asked before. The first
  // byte is enough to tell these small ids apart.
  expect(requests.to(Commands.C1832).map(([id]) => id)).toEqual([3, 4]);

  sendOwnTeam(OWN, [OWN, 1], [8, 2]);
  Observer.ins().notify(TeamEvent.ENTRY_TEAM, 1);
  const own = window.view.m_viewMyTeam as unknown as MyTeamPanel;
  // Six rows for six places: the player as captain, member 8, and four free places.
  expect([own.m_c1.selectedIndex, pagesOf(own.m_playList)]).toEqual([2, [2, 1, 0, 0, 0, 0]]);
  sendResult(Commands.C1839, 0);
  expect(own.m_c1.selectedIndex).toBe(0);
  window.hideImmediately();
  expect(own.m_playList.numItems).toBe(0);
});

describe('the pop-ups', () => {
  it('answer applications, and set who may join without asking', () => {
    const window = new ApplyPlyaList();
    window.show();
    receive(Commands.C1858, (bytes) => {
      bytes.writeUint32(2);
      for (const id of [21, 22]) {
        bytes.writeUint32(id).writeUTFString('x').writeUint32(9).writeUint32(1).writeUint32(1);
        bytes.writeUint32(0).writeUTFString('');
      }
    });
    const { view } = window;
    // After the first click, the next applicant moves up to this row. The second click of a double click must not
    // answer him.
    for (let half = 0; half < 2; half++)
      Pointer.clickNode((view.m_list.getItem(0) as UI_TeamApplyItem).m_consentBtn);
    // The last byte is the answer. Here 1 stands for consent.
    expect([view.m_list.numItems, requests.to(Commands.C1834)]).toEqual([1, [[21, 0, 0, 0, 1]]]);
    // A new application updates the list.
    sendOwnTeam(OWN, [OWN, 1]);
    // Drops what the new team data may have requested, so that the count below belongs to the
    // application alone.
    requests.clear();
    receive(Commands.C1833, (bytes) => bytes.writeUint32(23).writeUTFString('y'));
    expect(requests.to(Commands.C1858).length).toBe(1);
    const modes = ([friends, guild]: boolean[]) => {
      // The click flips this box, so it is first set to the opposite of the wanted value. The
      // guild box isn't clicked and gets its value directly.
      view.m_selectFriend.selected = !friends;
      view.m_selectGuide.selected = guild;
      view.m_selectFriend.click();
    };
    for (const ticked of [
      [true, false],
      [true, true],
      [false, false],
    ])
      modes(ticked);
    // The ticks are added up: friends count 8 and guild members 4, so both give 12, and no tick
    // gives 0.
    expect(requests.to(Commands.C1831)).toEqual([[8], [12], [0]]);
    // When the player is no longer the captain, he can't answer applications, so the list is empty.
    receive(Commands.C1843, (bytes) => bytes.writeUint32(8));
    expect(view.m_list.numItems).toBe(0);
    window.hideImmediately();
  });

  it('answer invitations, and close after the last one', () => {
    const window = new InviteTeamList();
    window.show();
    // Without invitations, `show` leaves the window closed.
    expect(window.isShowing).toBe(false);
    for (const id of [31, 32]) model.setinvitePlyaData(invitation(id));
    window.show();
    const answer = (button: 'm_noBtn' | 'm_yesBtn') =>
      Pointer.clickNode((window.view.m_list.getItem(0) as UI_TeamInviteItem)[button]);
    // The row is looked up again for each click, so the second click meets whatever stands in the
    // first row by then. It must not refuse invitation 32.
    for (let half = 0; half < 2; half++) answer('m_noBtn');
    // The server says that the player has no team. This must not remove his invitations.
    receive(Commands.C1841, (bytes) => writeTeam(bytes, 0, 0, []));
    expect([window.isShowing, model.invitePlyaArr.length]).toEqual([true, 1]);
    answer('m_yesBtn');
    expect([window.isShowing, requests.to(Commands.C1838)]).toEqual([
      false,
      [
        [31, 0, 0, 0, 2],
        [32, 0, 0, 0, 1],
      ],
    ]);
  });

  it('offer friends and guild members who are online, have level 70 and are in no team', () => {
    const friend = (id: number, level: number, online = 1, state = 0) =>
      Object.assign(new FriendVo(), { id, level, online, state });
    // 41 just reaches the level, 42 misses it by one, 43 is offline, 44 has the state of a player
    // in a team, and 45 is in the own team, as the data below say.
    const friends = [friend(41, 70), friend(42, 69), friend(43, 80, 0), friend(44, 90, 1, 1), friend(45, 90)];
    vi.spyOn(FriendModel.ins(), 'getFriendList').mockReturnValue(friends);
    // Id 0 belongs to no player, 7 is the player himself, and 45 is already in his team, so 46
    // remains.
    GuildModel.ins().factionMemberOlData = [0, OWN, 45, 46].map((id) => toMember({ id, level: 80 }));
    sendOwnTeam(OWN, [OWN, 1], [45, 2]);
    expect([0, 1].map((tab) => candidates(tab).map(({ id }) => id))).toEqual([[41], [46]]);
  });

  it('mark an invited player until he joins the team, and then remove him from the list', () => {
    const friend = Object.assign(new FriendVo(), { id: 48, level: 90, online: 1, state: 0 });
    vi.spyOn(FriendModel.ins(), 'getFriendList').mockReturnValue([friend]);
    sendOwnTeam(OWN, [OWN, 1]);
    const window = new InviteTeamTips();
    window.show();
    const list = window.view.m_list;
    const page = () => list.getItem(0)?.m_c1.selectedIndex;
    const pages = [page()];
    service.sendTeamInviteReq(48);
    sendResult(Commands.C1836, 0);
    pages.push(page());
    receive(Commands.C1845, (bytes) => writePlayer(bytes, 48));
    // The news that he joined doesn't remove the row yet. That happens when the new team data list
    // him as a member.
    pages.push(page());
    sendOwnTeam(OWN, [OWN, 1], [48, 2]);
    expect([pages, list.numItems]).toEqual([[0, 1, 1], 0]);
    window.hideImmediately();
  });

  it('send a recruitment message every 30 seconds at most, and say why the player can’t send one', () => {
    // The clock counts seconds and stands still, so the test controls how much of the 30 seconds
    // has passed.
    const clock = vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(1000);
    const window = new TeamChatTips();
    window.show();
    const press = () => window.view.m_chatBtn.click();
    press();
    sendOwnTeam(OWN, [OWN, 1]);
    press();
    // The first press came before there was a team and sent nothing, so the single request is from
    // the second.
    expect([requests.to(Commands.C1768), window.view.m_chatBtn.text]).toEqual([
      [[2, 0, 0, 0]],
      '发送频道(30s)',
    ]);
    clock.mockReturnValue(1010);
    press();
    sendOwnTeam(OWN, ...manyMembers(6));
    press();
    // Four presses give three notices, because the second one sent the message. At 1010, 10 of the
    // 30 seconds are over, so 20 are left. The last press falls into the same wait, but the full
    // team is reported first.
    expect(shownNotices).toEqual(['请先进行组队', '20秒后可再次招募', '队伍已满员']);
    window.hideImmediately();
  });
});

test('the panel in the main window lists the members and the actions for them', () => {
  Packages.bind(UI_TeamSmallSubPanel.URL, TeamSmallSubPanel);
  const tab = Packages.create(UI_TeamSmallSubPanel.URL) as TeamSmallSubPanel;
  // Called by hand, because the panel isn't placed in a window here. It registers the listeners
  // and asks for the team data.
  tab.onAdd();
  expect([requests.to(Commands.C1841).length, tab.m_c2.selectedIndex]).toEqual([1, 0]);
  sendOwnTeam(OWN, [OWN, 1], [8, 2], [9, 3]);
  const rows = [0, 1, 2].map((i) => tab.m_listItem.getItem(i) as UI_TeamSmallItem);
  // The 9 for `p8` comes from the earlier test about health, whose values are still in the model.
  // The others have no known health and get the default of 100.
  expect(rows.map((row) => [row.m_txtName.text, row.m_c1.selectedIndex, row.m_pro.max])).toEqual([
    ['p7', 0, 100],
    ['p8', 1, 9],
    ['p9', 1, 100],
  ]);
  // As captain, the player can hand over the lead to 8 but not to himself. When 8 leads, the
  // player can ask for the lead.
  expect([memberActions(8, OWN), memberActions(OWN, OWN), memberActions(8, 8)]).toEqual([
    [38, 44],
    [44],
    [19, 44],
  ]);
  tab.onRemove();
  sendOwnTeam(OWN, [OWN, 1]);
  // After `onRemove`, the panel no longer listens, so it keeps its three rows although the team
  // now has one member.
  expect(tab.m_listItem.numItems).toBe(3);
});
