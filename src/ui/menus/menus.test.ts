/*
 * Checks the menus and pop-ups for items, players and rewards through their public entry points,
 * against a small set of made-up tables. The setup at module level runs once: it serves tables and
 * texts, silences the console, records requests, binds the views and fills in the player menus
 * before the registries run. The tests then share singletons such as `RoleModel`, `BagModel` and
 * `PopMenuManager`, so `beforeEach` puts the scene, the player's data, two containers and the tips
 * back to a known state. Windows are reached through `Root.topWindow`, and time passes when a test
 * steps `Clock`.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, makeItem, put, recordRequests, serveTables } from '../../../tests/items';
import { openMap } from '../../../tests/scene';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { ZelLang } from '../../core/texts/ZelLang';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock, Pointer, Stage } from '../../engine';
import { contribute } from '../../features/bag/contribute';
import { GuildServer } from '../../features/social/guild/GuildServer';
import { actOnPlayer } from '../../features/social/menus/playerActions';
import { playerMenu } from '../../features/social/menus/playerMenus';
import { MainBinder } from '../../gen/Main';
import { FurnaceService } from '../../model/equipment/FurnaceService';
import { BagModel } from '../../model/item/BagModel';
import { EquipComparison } from '../../model/item/EquipComparison';
import { ItemEvent } from '../../model/item/events';
import type { SItem } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import { TeamService } from '../../model/team/TeamService';
import { Root, type UiObject } from '../../toolkit';
import { TipManager } from '../tips/TipManager';
import type { PopItemTips } from './PopItemTips';
import { PopMenuManager } from './PopMenuManager';
import { type PlayerMenuData, playerMenus } from './playerMenus';
import type { RewardTweenAlert } from './RewardTweenAlert';

/** A row of the item table. */
const itemRow = {
  type: 0,
  subtype: 0,
  quality: 1,
  displayId: 0,
  field4: '#fff',
  useParams: [],
  inventorytype: 0,
  allowableclass: 0,
  requiredlevel: 1,
  spquiredlevel: 0,
  advance: 0,
  flags: 0,
};
/** What a piece holds into which item 21 was fused. */
const FUSED = JSON.stringify({ entry: 21 });
/**
 * Ids that several tests share. `STONE` is both the item that may be sold and the material of
 * `PLATE`, which needs two of it.
 */
const STONE = 11;
const PLATE = 60;
const RING = 61;
const ways = [
  [100, 0],
  [101, 0],
  [102, 0],
];
/**
 * The three priorities decide which way is marked in the list. With 0, 5 and 9 the test of the
 * pop-up expects a mark on the third way alone, and item 12, whose priorities are all 0, must show
 * no mark.
 */
const way = { id: STONE, way: ways, des: '甲|乙|丙', icon: ['a', 'b', 'c'], equipId: [] };
// The rows are chosen to differ in what the tests compare. Item 12 is for job 2 while the tests
// start with job 1, so it loses its entry "use". `Market` lists `STONE` alone, so other items get
// no entry for selling. Rings 62, 61 and 63 have 5, 6 and 9 defence, and 64 shares their
// `inventorytype` but has another `type`.
serveTables({
  ItemCfg: {
    [STONE]: { ...itemRow, entry: STONE, name1: '石' },
    12: { ...itemRow, entry: 12, name1: '佩件', type: 2, subtype: 5, allowableclass: 2 },
    21: { ...itemRow, entry: 21, name1: '剑', type: 1, inventorytype: 1, maxAttack: 10 },
    22: { ...itemRow, entry: 22, name1: '法剑', type: 1, inventorytype: 1, maxMagicAttack: 5 },
    [PLATE]: { ...itemRow, entry: PLATE, name1: '曜霜', type: 1, subtype: 8, inventorytype: 28 },
    [RING]: { ...itemRow, entry: RING, name1: '戒', type: 1, inventorytype: 7, maxDefence: 6 },
    62: { ...itemRow, entry: 62, name1: '戒', type: 1, inventorytype: 7, maxDefence: 5 },
    63: { ...itemRow, entry: 63, name1: '戒', type: 1, inventorytype: 7, maxDefence: 9 },
    64: { ...itemRow, entry: 64, name1: '戒石', type: 2, inventorytype: 7 },
    65: { ...itemRow, entry: 65, name1: '鞍', type: 1, subtype: 6, inventorytype: 19, hp: 60 },
  },
  ItemWay: { [STONE]: { ...way, priority: [0, 5, 9] }, 12: { ...way, id: 12, priority: [0, 0, 0] } },
  ItemsCompose: {
    [PLATE]: {
      nextId: 0,
      needTurn: 1,
      item: [[STONE, 2]],
      consumeGold: 0,
      consumeIngot: 0,
      consumeDiamond: 9,
    },
  },
  PlayerBattleNum: { 1: { value: 2, isPer2: 0 }, 2: { value: 9000, isPer2: 1 } },
  CommonParams: { 110: { Params: [PLATE] } },
  Market: { [STONE]: {} },
  Lang: { packmenu_dazao: { des: '打造' }, packmenu_shangjia: { des: '上架' }, team_1832_1: { des: '无队' } },
});
// Labels come from two sources. These belong to entries made with `ZelLang`, while the entries for
// selling and forging read the table `Lang` served above.
ZelLang.initConfig({ packmenuuse: '使用', packmenu1: '装备', packsplit: '拆分', packmenu_up: '卸下' });
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
recordRequests();
/**
 * Replaces the notice for the whole run, so that tests can read the last message from the mock
 * instead of from the screen.
 */
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
bindCells('Main', 'Bag');
MainBinder.bindAll();
contribute();
// Fills the shared object in place, so modules that have already imported `playerMenus` see the
// real entries and actions too.
Object.assign(playerMenus, { entries: playerMenu, act: actOnPlayer });
registries.services.run();
registries.interfaceReady.run();

/**
 * Tests change fields of this object and don't replace it, because the code under test reads the
 * player's data from `RoleModel`.
 */
const { info } = RoleModel.ins();
const menus = PopMenuManager.ins();
/** Another player, whose name must be escaped. */
const somebody = { id: 5, name: '<b>甲</b>' };
/**
 * Advances the clock in steps of 20 and rounds up: 120 takes 6 steps, and 110 would take 6 as
 * well.
 */
const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 20) Clock.step(20);
};
/**
 * The cast isn't checked. The result is null when no window is open, and it may be a window of
 * another class.
 */
const popup = () => Root.topWindow as PopItemTips;

// Later tests change the scene, the job, the diamonds and the worn pieces, so each of these is set
// again here. `mockClear` forgets the recorded calls but keeps the empty replacement of `tip`.
beforeEach(() => {
  openMap();
  GConst.curSceneId = 12;
  GConst.MYJOB = 1;
  Object.assign(info, { job: 1, level: 50, zslevel: 1, group: 0, groupid: 0, diamond: 0 });
  for (const container of [0, 1]) BagModel.ins().saveContainerList(container, []);
  TipManager.ins().hideAllTip();
  tip.mockClear();
});

const { MENU_CHAT, MENU_FRIEND, MENU_GUILD, MENU_TEAM, MENU_OTEHRINFO } = PopMenuManager;
// The numbers are keys of actions, and their order is the order in the menu. The last two columns
// are the player's own fields and the expected keys. In a team list the data is an array whose
// last number is 2 for a team with another member and 1 for the player alone, where key 43
// disappears. For a nearby player, `teamId` 3 against the own `groupid` 3 leaves out 10 and 11,
// and `teamId` 4 keeps them.
it.each<[string, number, number, PlayerMenuData, object, number[]]>([
  ['a player in the chat', MENU_CHAT, 0, somebody, {}, [1, 9, 2, 3, 5]],
  ['a friend', MENU_FRIEND, 1, somebody, {}, [1, 2, 4, 5, 6]],
  ['a player of the blacklist', MENU_FRIEND, 3, somebody, {}, [2, 3, 4, 6]],
  [
    'the guild leader, if the player is his deputy',
    MENU_GUILD,
    2,
    { ...somebody, post: 0 },
    {},
    [1, 9, 2, 3, 5, 11, 12],
  ],
  ['a player who wants to join the guild', MENU_GUILD, 1, somebody, {}, [1, 9, 2, 3, 5, 11, 12, 17, 18]],
  [
    'the player himself as the leader of a team',
    MENU_TEAM,
    0,
    [{ id: 1, name: '' }, 0, 2],
    { group: 1 },
    [43, 42, 41, 44],
  ],
  [
    'the player himself as the only member of his team',
    MENU_TEAM,
    0,
    [{ id: 1, name: '' }, 0, 1],
    { group: 1 },
    [42, 41, 44],
  ],
  [
    'a member of the team that the player leads',
    MENU_TEAM,
    0,
    [somebody, 0, 2],
    { group: 1 },
    [2, 39, 38, 41],
  ],
  ['a player nearby in the same team', MENU_TEAM, 2, { ...somebody, teamId: 3 }, { groupid: 3 }, [2, 3, 5]],
  [
    'a player nearby in another team',
    MENU_TEAM,
    2,
    { ...somebody, teamId: 4 },
    { groupid: 3 },
    [2, 3, 5, 10, 11],
  ],
  ['a player without a team', MENU_OTEHRINFO, 0, somebody, { groupid: 3 }, [9, 5, 11, 12]],
])('has a menu for %s', (_who, type, list, data, own, keys) => {
  // Runs after `beforeEach`, so the fields of one row don't reach the next.
  Object.assign(info, own);
  expect(playerMenu(type, list, data).map((entry) => entry.data)).toEqual(keys);
});

// Uses the same data as the row for a nearby player in another team, so the scene alone accounts
// for the missing keys 10 and 11.
it('has no entries for invitations in the tower of teams', () => {
  GConst.curSceneId = GConst.SCENE_TM_S;
  info.groupid = 3;
  const keys = playerMenu(MENU_TEAM, 2, { ...somebody, teamId: 4 }).map(({ data }) => data);
  expect(keys).toEqual([2, 3, 5]);
});

it('asks the player before he gives up the lead of the guild, and lets him invite others only if he has a team', () => {
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
  const post = vi.spyOn(GuildServer.ins(), 'appoint').mockImplementation(() => {});
  menus.setdata({ ...somebody, post: 1 });
  menus.onMenuHander(14);
  // Nothing may be appointed before the player agrees. The text must hold the escaped name, since
  // a raw `<b>` would be taken as markup.
  expect([confirm.mock.lastCall?.[0], post.mock.calls]).toEqual([expect.stringContaining('&lt;b'), []]);
  // The third argument of `confirm` is the callback for consent. Calling it by hand plays the
  // player's agreement.
  confirm.mock.lastCall?.[2]();
  expect(post).toHaveBeenLastCalledWith(5, 0);
  // Key 14 moves a member one post up, to the next lower number: post 1 became 0 after the
  // question, and post 3 becomes 2 at once.
  menus.setdata({ ...somebody, post: 3 });
  menus.onMenuHander(14);
  expect(post).toHaveBeenLastCalledWith(5, 2);
  // This spy has no replacement, so a call would go on to the real method. The player's `groupid`
  // is 0 here, and the notice must appear instead.
  const invite = vi.spyOn(TeamService.ins(), 'sendTeamInviteReq');
  menus.onMenuHander(11);
  expect([invite.mock.calls, tip.mock.lastCall?.[0]]).toEqual([[], '无队']);
  confirm.mockRestore();
});

const { MENU_BAG, MENU_ROLE, MINI_BAG_NORMAL, MINI_BAG_EQUIP } = PopMenuManager;
// Labels are compared in place of keys, which also covers the lookup of texts. The worn piece has
// a blank `mergeData`, which must count as not fused, so "split" is missing.
it.each<[string, number, number, Partial<SItem>, string[]]>([
  [
    'an item that may be sold',
    MENU_BAG,
    MINI_BAG_NORMAL,
    { configId: STONE, containerId: 1 },
    ['使用', '上架'],
  ],
  ['a bound item', MENU_BAG, MINI_BAG_NORMAL, { configId: STONE, containerId: 1, bind: 1 }, ['使用']],
  ['a part for another job', MENU_BAG, MINI_BAG_NORMAL, { configId: 12, containerId: 1 }, []],
  ['a fused piece', MENU_BAG, MINI_BAG_EQUIP, { configId: 21, mergeData: FUSED }, ['装备', '拆分']],
  ['a worn piece', MENU_ROLE, 0, { configId: 21, mergeData: ' ' }, ['卸下']],
])('has a menu for %s', (_what, type, list, fields, labels) => {
  expect(menus.getMenuList(type, list, makeItem(fields)).map(({ label }) => label)).toEqual(labels);
});

it('opens the pop-up of an item with its menu and the ways to get it', () => {
  const item = put(1, 1, 7, STONE);
  const askForMenu = () =>
    Observer.ins().notify(ItemEvent.SHOW_POP_MENU, [{ max: MENU_BAG, min: MINI_BAG_NORMAL }]);
  // This menu belongs to an item that has opened another pop-up. The next item must not get it.
  askForMenu();
  TipManager.ins().showPopItemTip(item);
  const { m_popList, m_c3, m_chanMc, m_getBtn } = popup().view;
  expect(m_popList.numItems).toBe(0);
  // The same request now reaches an open pop-up and adds two entries, "use" and "sell".
  askForMenu();
  expect([m_popList.numItems, m_c3.selectedIndex]).toEqual([2, 1]);
  // The button switches between the menu (index 1) and the ways to get the item (index 2), so a
  // second click leads back.
  m_getBtn.click();
  const marked = () =>
    m_chanMc.m_list.content.children.map(
      (row) => (row as never as { m_c1: { selectedIndex: number } }).m_c1.selectedIndex,
    );
  expect([m_c3.selectedIndex, marked()]).toEqual([2, [0, 0, 1]]);
  m_getBtn.click();
  expect(m_c3.selectedIndex).toBe(1);
  // The view taken from the first pop-up is still read here, so the pop-up must be reused for the
  // second item.
  TipManager.ins().showObtainAlert(12);
  expect([m_c3.selectedIndex, marked()]).toEqual([2, [0, 0, 0]]);

  // An item with `isOther` gets no entries, even though the same menu is asked for.
  TipManager.ins().showPopItemTip(makeItem({ id: 8, configId: STONE, isOther: true }));
  askForMenu();
  expect(m_popList.numItems).toBe(0);
});

it('lets a click just below the tip of an item close the pop-up', () => {
  // `Pointer` looks for nodes from the stage downwards, so the root of the windows has to be
  // attached first.
  Stage.root.addChild(Root);
  TipManager.ins().showPopItemTip(makeItem({ configId: STONE }));
  const { x, y, itemHeight } = popup();
  // A point counts as outside when it hits the modal layer behind the pop-up. The two heights lie
  // 5 above and 5 below the edge given by `itemHeight`.
  const isOutside = (top: number) => Pointer.nodeAt(x + 20, y + top) === Root.modalLayer;
  expect([isOutside(itemHeight - 5), isOutside(itemHeight + 5)]).toEqual([false, true]);
});

it('shows the missing material of a branded piece, and then the piece again', () => {
  const piece = makeItem({ configId: PLATE });
  const compose = vi.spyOn(FurnaceService.ins(), 'makePiece').mockReturnValue(true);
  TipManager.ins().showPopItemTip(piece, -1, false, false, false, true);
  const { m_popList: list, m_itemCon } = popup().view;
  const { m_nametxt } = m_itemCon;
  // Raises the list's own event with its first entry, so no pointer or layout is involved.
  const forge = () => list.raise('clickItem', { index: 0, item: list.getItem(0)! });
  expect(list.getItem(0)?.text).toBe('打造');
  forge();
  expect(m_nametxt.text).toBe('石');
  // Closing the pop-up of the material without following a way must bring the piece back after a
  // short delay, which the wait covers.
  popup().hideImmediately();
  wait(120);
  expect([popup().isShowing, m_nametxt.text]).toEqual([true, '曜霜']);
  // If the player follows one of the ways to get the material, the pop-up of the piece stays closed.
  forge();
  // No real window opens, so the top window stays null if the piece isn't shown again.
  const follow = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  const ways = popup().view.m_chanMc.m_list;
  ways.raise('clickItem', { index: 0, item: ways.getItem(0)! });
  wait(120);
  expect([popup(), follow.mock.calls.length]).toEqual([null, 1]);
  follow.mockRestore();
  TipManager.ins().showPopItemTip(piece, -1, false, false, false, true);
  // With two stones the material suffices and the check of diamonds is reached: 0 of the 9 needed
  // fails first, then 9 passes.
  put(1, 1, 7, STONE, 2);
  forge();
  expect(tip).toHaveBeenLastCalledWith('所需钻石不足');
  info.diamond = 9;
  forge();
  expect(compose).toHaveBeenCalledWith(PLATE);
});

it('knows which piece is better than the one that the player wears', () => {
  const comparison = EquipComparison.ins();
  const isBetter = (configId: number) =>
    comparison.isBetterForEquip(makeItem({ configId }), BagModel.ID_EQUIP);
  // An empty slot makes a fitting piece better. Once the same piece is worn, a tie isn't enough.
  expect(isBetter(21)).toBe(true);
  put(0, 1, 1, 21);
  expect(isBetter(21)).toBe(false);
  // The player wears two rings. A new ring only has to be better than the weaker one.
  BagModel.ins().saveContainerList(0, [
    makeItem({ id: 2, configId: 62, index: 7 }),
    makeItem({ id: 3, configId: 63, index: 8 }),
  ]);
  expect(isBetter(RING)).toBe(true);
  // A material for rings isn't a ring itself.
  expect(comparison.isOutdone(makeItem({ configId: 64 }))).toBe(false);
  // The list of rings has replaced the worn sword, so item 21 is refused although no weapon is
  // worn: it has `maxAttack`, while job 2 is expected to want the `maxMagicAttack` of item 22.
  GConst.MYJOB = 2;
  expect([isBetter(21), isBetter(22)]).toEqual([false, true]);
  // Rings with defence alone are compared in the same way for every job.
  expect([62, RING, 63].map(isBetter)).toEqual([false, true, true]);
  // Equipment of mounts is compared by its score. A part of the score is stored in each piece.
  const saddle = (score: number) => makeItem({ configId: 65, index: 19, mergeData: `[[1,1,1,${score}]]` });
  BagModel.ins().saveContainerList(0, [saddle(5)]);
  const saddles = [4, 5, 6].map(saddle);
  expect(saddles.map((one) => comparison.isBetterForEquip(one, BagModel.ID_EQUIP))).toEqual([
    false,
    false,
    true,
  ]);
  // Equal scores fall on the side of "outdone": against the worn 5, a saddle with 5 is neither
  // better nor worth keeping ahead of it.
  expect(saddles.map((one) => comparison.isOutdone(one))).toEqual([true, true, false]);

  // The position in the array becomes the id, so the expected ids show a full reversal, with the
  // piece without data last.
  const melted = ['', '[[1,0,10]]', '[[2,0,100]]'].map((mergeData, id) => makeItem({ id, mergeData }));
  melted.sort((a, b) => comparison.isBetterForABMergeEquip(a, b));
  expect(melted.map(({ id }) => id)).toEqual([2, 1, 0]);
});

it('reveals rewards one by one; a click reveals all of them, and the next click closes the window', () => {
  const rewards = [1, 2, 3, 4].map((id) => makeItem({ id, configId: STONE }));
  featurePopups.open('RewardTweenAlert', (popup) => popup.upData(rewards));
  const alert = Root.topWindow as RewardTweenAlert;
  const { m_rewardList1, m_getBtn } = alert.view;
  expect(m_rewardList1.numItems).toBe(1);
  // Long enough for the second reward and too short for the third.
  wait(320);
  expect(m_rewardList1.numItems).toBe(2);
  m_getBtn.click();
  expect([m_rewardList1.numItems, alert.isShowing]).toEqual([4, true]);
  m_getBtn.click();
  expect(alert.isShowing).toBe(false);
  // Leaves no window open for the next test.
  WindowManager.ins().closeAll();
});

it('closes the pop-up of an item when the window with that item closes', () => {
  Stage.root.addChild(Root);
  featurePopups.open('RewardTweenAlert', (popup) =>
    popup.upData([1, 2].map((id) => makeItem({ id, configId: STONE }))),
  );
  const result = Root.topWindow as RewardTweenAlert;
  const cell = result.view.m_rewardList1.getItem(0) as UiObject;
  // The centre of the cell is converted to stage coordinates, in which the tap is given.
  const { x, y } = cell.toStage(cell.width / 2, cell.height / 2);
  Pointer.tap(x, y);
  const itemPopup = popup();
  // Makes sure that the tap has put a different window on top. Otherwise the last check would only
  // look at the reward window closing itself.
  expect([itemPopup === (result as unknown), itemPopup.isShowing]).toEqual([false, true]);
  result.hideImmediately();
  expect(itemPopup.isShowing).toBe(false);
});
