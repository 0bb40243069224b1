/*
 * Drives the furnace through its windows and models, with a small set of tables in place of the
 * game's. `put` fills the bag, `receive` plays the server's answers, and `requests` holds the
 * bytes that the client sends. The models are singletons shared by all tests, so `beforeEach` has
 * to bring them back to a known state. The tables and spies are set up before `contribute` and
 * before the models are first used.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Pointer } from '../../../engine';
import { ComposeModel } from '../../../model/equipment/ComposeModel';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { JewelModel } from '../../../model/equipment/JewelModel';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Question } from '../../../net/Question';
import type { List } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import type { FurnaceView } from './FurnaceView';

const GOLD = 1019000;
const CARD = 301;
/**
 * Has the same type and quality as the card and differs in its subtype, so the same setting can
 * take the card and must keep the talisman.
 */
const TALISMAN = 302;
/** Items that are made from each other: herbs to a pill, and pills to ore. */
const HERB = 101;
const PILL = 102;
const ORE = 103;
/** Three swords, each better than the one before. */
const OLD = 201;
const FINE = 202;
const RARE = 203;
const plain = {
  type: 0,
  subtype: 1,
  quality: 1,
  displayId: 0,
  field4: '#fff',
  allowableclass: 0,
  advance: 0,
};
/**
 * `more` is spread last, so it can replace any default.
 */
const thing = (entry: number, more = {}) => ({
  ...plain,
  entry,
  name1: `物${entry}`,
  spquiredlevel: 0,
  ...more,
});
/**
 * One number serves as grade, quality and attack, so a higher one is better in every respect. The
 * quality also decides which setting matches: `OLD` has 1 and fits `2_1_1`, `RARE` has 3 and fits
 * `2_1_3`.
 */
const sword = (entry: number, advance: number) =>
  thing(entry, { type: 1, subtype: 0, inventorytype: 1, advance, quality: advance, maxAttack: advance });
/**
 * The group is the hundreds digit of the subgroup: 401 gives type 4. `show` holds the numbers of
 * the pages that list the recipe, counted from 1.
 */
const recipe = (targetId: number, secondType: number, item: number[][] | '', more = {}) => ({
  targetId,
  targetName: `物${targetId}`,
  type: Math.floor(secondType / 100),
  typeName: '',
  secondType,
  secondTypeName: '',
  show: [1],
  job: 0,
  openDay: 0,
  preposeId: 0,
  showReincarnation: 0,
  item,
  nextId: 0,
  consumeGold: 0,
  consumeIngot: 0,
  consumeDiamond: 0,
  skillId: 0,
  needTurn: 0,
  ...more,
});
/**
 * `flag` is what the saved text contains, while the model is called with the position of the row
 * among those of the same tab and sub. Row 0 of tab 1, sub 1 has flag 2, so it is saved as
 * `1_1_2`.
 */
const choice = (tab: number, sub: number, flag: number) => ({
  tab,
  sub,
  flag,
  name: `${tab},${sub},选`,
  color: '#fff',
});

serveTables({
  ItemCfg: {
    ...Object.fromEntries([HERB, PILL, ORE, GOLD].map((id) => [id, thing(id)])),
    [OLD]: sword(OLD, 1),
    [FINE]: sword(FINE, 2),
    [RARE]: sword(RARE, 3),
    [CARD]: thing(CARD, { type: 2, quality: 2 }),
    [TALISMAN]: thing(TALISMAN, { type: 2, subtype: 6, quality: 2 }),
  },
  ItemsCompose: {
    [PILL]: recipe(PILL, 101, [[HERB, 2]], { consumeGold: 10 }),
    [ORE]: recipe(ORE, 201, [[PILL, 3]]),
    [FINE]: recipe(FINE, 301, [[OLD, 1]], { show: [2], nextId: RARE }),
    [RARE]: recipe(RARE, 301, [[FINE, 1]], { show: [2, 3] }),
    // It costs only gold. Some tables have an empty text in place of its materials, and leave out the ingots.
    [CARD]: recipe(CARD, 401, '', { show: [4], consumeGold: 200, consumeIngot: undefined }),
    // Recipes with a number at index 3 of `show` aren't listed.
    999: recipe(999, 101, [[HERB, 1]], { show: [1, 2, 3, 4] }),
  },
  ItemResolve: Object.fromEntries(
    [OLD, FINE, RARE, CARD, TALISMAN].map((id) => [id, { resolveIitemId: [[ORE, 2]] }]),
  ),
  SetEquip: [choice(1, 1, 2), choice(2, 1, 1), choice(2, 1, 2), choice(2, 2, 0), choice(3, 3, 4)],
});
for (const level of ['log', 'info', 'warn', 'debug', 'error'] as const)
  vi.spyOn(console, level).mockImplementation(() => {});
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
/**
 * The question is never answered by itself. A test that needs a yes takes the callback from the
 * recorded call and runs it.
 */
const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
const obtain = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
// A fixed result, so that the tests don't depend on what the player has unlocked.
vi.spyOn(ViewOpenManager.ins(), 'onFurnaceOpen').mockReturnValue({ 1: [[0, 1]], 2: [[0, 1]], 3: [[0, 1]] });
const requests = recordRequests();
bindCells('Bag', 'Furnace');
contribute();
// `contribute` only hands over a function that gets the service, so it is created here, before the
// first answer is received.
FurnaceService.ins();
const model = ComposeModel.ins();
const settings = DecomposeSettings.ins();

/** Opens the furnace, and returns its panels and the index of the shown tab. */
const open = (data?: object) => {
  // If the furnace is open already, this leads to `onReopened` instead of `onShown`. The returned
  // `tab` is a snapshot, whereas `view` and the panels stay live.
  WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_SHENLU, data);
  const { view } = WindowManager.ins().getView(GConst.WINDOW_MODULE_SHENLU) as FurnaceView;
  return {
    tab: view.m_sub.selectedIndex,
    view,
    compose: view.m_comPanel,
    decompose: view.m_panel3.m_viewDecompose,
  };
};
/** Clicks rows of a list, one after the other. */
const click = (list: List, ...rows: number[]) => {
  // Each row is fetched just before its click, because the click before it may have changed the
  // list.
  for (const row of rows) Pointer.clickNode(list.getItem(row) as never);
};
/** The item in the first cell of a list. */
const firstOf = (list: List) =>
  (list.getItem(0) as never as { m_itemGrid: { info: SItem | null } }).m_itemGrid.info;
/** Writes the text of an answer. */
const text = (value: string) => (bytes: { writeUTFString(text: string): unknown }) =>
  bytes.writeUTFString(value);

beforeEach(() => {
  Question.forgetAll();
  // Closing comes early, since the settings window saves and applies its settings when it hides.
  // The requests and spies are cleared at the very end, so nothing from this preparation is
  // counted in a test.
  WindowManager.ins().closeAll();
  openMap();
  GConst.MYJOB = 1;
  Object.assign(RoleModel.ins().info, { job: 1, job_blend: 0, zslevel: 0, gold: 100, ingot: 0, diamond: 0 });
  for (const container of [0, 1]) BagModel.ins().saveContainerList(container, []);
  receive(Commands.C2192, text(''));
  receive(Commands.C2194, text('null'));
  // Recipes depend on the job, so they are listed again only after the job has been set above.
  model.initComposeInfo();
  for (const spy of [tip, confirm, obtain]) spy.mockClear();
  requests.clear();
});

describe('the service', () => {
  it('assigns the strengthening levels to the slots, and ignores jewels that it can’t read', () => {
    receive(Commands.C3476, (bytes) => {
      bytes.writeUint16(12);
      for (let level = 1; level <= 12; level++) bytes.writeUint8(level);
    });
    // Each level equals its place in the answer, so the expected numbers show the mapping: the
    // first level belongs to slot 3, the eighth to slot 10, the ninth to slot 1 and the tenth to
    // slot 2.
    expect([3, 10, 1, 2].map((slot) => FurnaceService.ins().equipStrength.get(slot))).toEqual([1, 8, 9, 10]);
    // Only the first text is valid JSON. The other two must neither throw nor wipe out the jewel
    // that was read before.
    for (const json of ['[{"slot":2,"jewel":7}]', '', '[{']) receive(Commands.C2213, text(json));
    expect(JewelModel.ins().getPositionEmbedInfo(1)).toEqual([{ slot: 2, jewel: 7 }]);
  });
});

describe('what the player can make', () => {
  it('depends on his items and worn pieces, and on the red dots that he has switched off', () => {
    put(1, 1, 1, HERB, 5);
    // Five herbs at two a pill make 2. The 100 gold would be enough for 10 pills, so the herbs set
    // the limit.
    expect(model.getComposeInfobyType(101)).toMatchObject({ num: 2, arr: [{ id: PILL, num: 2 }] });
    // The list may contain `null`, which has to be skipped. Switching off the pill takes it out of
    // the count as well as out of the red dot.
    receive(Commands.C2194, text(`[null,{"item_id":${PILL}}]`));
    expect([model.getComposeInfobyType(101).num, model.hasComposeRed(1)]).toEqual([0, false]);
    // A worn piece counts as material. Only the next grade is offered.
    put(0, 1, 2, OLD);
    expect([FINE, RARE].map((id) => model.isCanCom(id))).toEqual([true, false]);
    // The pill is still switched off, so page 1 stays without a dot. `FINE` is listed on page 2
    // and lights that one.
    expect([1, 2, 5].map((tab) => model.hasComposeRed(tab))).toEqual([false, true, false]);
  });

  it('includes items that cost only gold', () => {
    // The card costs 200 gold. The player starts with 100, and exactly 200 must be enough.
    const canMake = () => [model.hasComposeRed(1, true), model.getComposeInfobyType(401, 4).num > 0];
    expect(canMake()).toEqual([false, false]);
    RoleModel.ins().info.gold = 200;
    expect(canMake()).toEqual([true, true]);
  });

  it.each([
    [1, 0, { 0: true, 1: true, 2: false, 10: true, 12: false }],
    [2, 1, { 20: true, 21: true, 22: false, 1: false }],
  ])('is right for job %i with second job %i', (job, job_blend, expected) => {
    // The expected values fit this reading: a rule of one digit names the job, with 0 for any. In
    // a rule of two digits the second digit is the second job, and 0 there accepts any, so 20
    // suits job 2 with second job 1.
    Object.assign(RoleModel.ins().info, { job, job_blend });
    for (const [rule, isOk] of Object.entries(expected)) expect(model.isComJobOk(Number(rule))).toBe(isOk);
  });
});

describe('the page for recipes', () => {
  it('opens where the player can make something, or on the item that was asked for', () => {
    expect(open().tab).toBe(0);
    put(0, 1, 2, OLD);
    // The window must really close, because only `onShown` looks for the tab with a red dot before
    // opening a page.
    WindowManager.ins().closeAll();
    expect(open().tab).toBe(1);
    const { compose, tab } = open({ tab: 1, data: ORE });
    // Page 1 has two groups, for the pill and the ore. The group of the ore is open and shows one
    // subgroup, which makes three rows: row 1 is that group and row 2 its subgroup.
    expect([tab, compose.m_nameTxt.text, compose.m_tabList.numItems]).toEqual([0, `物${ORE}`, 3]);
    // A click on the open subgroup changes nothing. A click on the open group closes it.
    click(compose.m_tabList, 2);
    expect(compose.m_equipList.numItems).toBe(1);
    click(compose.m_tabList, 1);
    expect([compose.m_tabList.numItems, compose.m_equipList.numItems, compose.m_c1.selectedIndex]).toEqual([
      2, 0, 0,
    ]);
    // No recipe is chosen any more, so the button can only show a notice.
    compose.m_comBtn.click();
    expect(tip).toHaveBeenCalled();
  });

  it('sends one request if the player can pay, and otherwise shows what is missing', () => {
    const { compose } = open({ tab: 1, data: PILL });
    compose.m_comBtn.click();
    put(1, 1, 1, HERB, 5);
    RoleModel.ins().info.gold = 5;
    compose.m_comBtn.click();
    // The first click lacks herbs. The second has them, but 5 gold doesn't cover the price of 10.
    expect(obtain.mock.calls).toEqual([[HERB], [GOLD]]);
    RoleModel.ins().info.gold = 50;
    compose.m_comBtn.click();
    compose.m_comBtn.click();
    // Two clicks give one request, as the answer to the first is still due. The first four bytes
    // are the id of the pill, lowest byte first.
    expect(requests.to(2203)).toEqual([[PILL, 0, 0, 0, 1, 1]]);
    receive(Commands.C2203, (bytes) => bytes.writeByte(1));
    Clock.step(400);
    compose.m_comBtn.click();
    expect(requests.to(2203).length).toBe(2);
    receive(Commands.C2203, (bytes) => bytes.writeByte(1));
    // Together with the herbs in slot 1 this fills 50 slots. Herbs and gold would still do for
    // another pill, so it is the full pack that holds back a third request.
    for (let slot = 2; slot <= 50; slot++) put(1, slot, slot, ORE);
    Clock.step(400);
    compose.m_comBtn.click();
    expect([requests.to(2203).length, tip.mock.calls.length]).toEqual([2, 2]);
  });

  it('replaces a worn piece by a better one even if the pack is full', () => {
    for (let slot = 1; slot <= 50; slot++) put(1, slot, slot, ORE);
    const make = (worn: number) => {
      // The second call overwrites the same slot. `RARE` is made from `FINE`, so wearing `OLD`
      // gives no request and wearing `FINE` gives one, sent as 2201 rather than 2203.
      put(BagModel.ID_EQUIP, 1, 99, worn);
      open({ tab: 2, data: RARE }).compose.m_comBtn.click();
      return requests.to(2201).length;
    };
    expect([make(OLD), make(FINE)]).toEqual([0, 1]);
  });
});

describe('taking items apart automatically', () => {
  it('saves the settings as one text', () => {
    settings.setAutoDecompose(3, 3, 0, true);
    // The parts of the text are the switch for the automatic, then the choices of tabs 1, 2 and 3.
    // An empty part is written as 0.
    expect([settings.decomposeSetting, settings.getAutoDecompose(3, 3, 0)]).toEqual(['0|0|0|3_3_4', true]);
    settings.setAutoDecompose(3, 3, 0, false);
    // Tab 2, sub 1 has only two rows, so index 9 names no choice and must leave the text as it
    // was.
    settings.setAutoDecompose(2, 1, 9, true);
    expect(settings.decomposeSetting).toBe('0|0|0|0');
    settings.setAutoDecompose(2, 1, 0, true);
    // Gear needs a choice in both subs, a quality and a reincarnation level. One alone doesn't
    // count.
    expect(settings.checkDecomposeByType(2)).toBe(false);
    settings.setAutoDecompose(2, 2, 0, true);
    expect([settings.checkDecomposeByType(2), settings.checkDecomposeByType(1)]).toEqual([true, false]);
  });

  // Each row gives the saved settings, the fields that differ from a plain `OLD` piece, and
  // whether a request is expected. `2_1_1` matches the quality 1 of that piece and `2_2_0` its
  // level 0.
  it.each([
    ['takes apart a piece that was chosen', '1|0|2_1_1,2_2_0', {}, true],
    ['does nothing while the automatic is off', '0|0|2_1_1,2_2_0', {}, false],
    ['needs a quality and a reincarnation level', '1|0|2_1_1', {}, false],
    ['keeps a piece of another quality', '1|0|2_1_2,2_2_0', {}, false],
    ['keeps a strengthened piece', '1|0|2_1_1,2_2_0', { sLevel: 1 }, false],
    ['keeps a fused piece', '1|0|2_1_1,2_2_0', { mergeData: '[[1]]' }, false],
    ['keeps an insured piece', '1|0|2_1_1,2_2_0', { insurance: 1 }, false],
    ['keeps an item that yields no materials', '1|1_1_1|2_1_1,2_2_0', { configId: HERB }, false],
    ['takes apart a card that was chosen', '1|1_1_2|0', { configId: CARD }, true],
    ['keeps a talisman', '1|1_1_2|0', { configId: TALISMAN }, false],
  ])('%s', (_name, setting, fields, isSent) => {
    // The worn piece is better than the one in the pack, so the rule that keeps better pieces
    // doesn't decide these cases.
    put(0, 1, 9, RARE);
    receive(Commands.C2192, text(setting));
    const { configId = OLD, ...more } = fields as { configId?: number };
    const item = Object.assign(put(BagModel.ID_PACK, 5, 5, configId), more);
    settings.onAutoDecompose([item]);
    // The same item is passed twice on purpose. It must be sent once, in a single request, after
    // the short delay.
    settings.onAutoDecompose([item]);
    Clock.step(50);
    expect(requests.to(2190)).toEqual(isSent ? [[1, 0, 0, 0, 5, 0, 0, 0, 1, 0, 0, 0]] : []);
  });

  it('keeps the better piece that the player has just replaced by a weaker one', () => {
    put(BagModel.ID_EQUIP, 1, 9, RARE);
    receive(Commands.C2192, text('1|0|2_1_3,2_2_0'));
    // The old piece comes into the pack before the new one counts as worn.
    settings.onAutoDecompose([put(BagModel.ID_PACK, 5, 9, RARE)]);
    // The first call happens while `RARE` still counts as worn, and a comparison at that moment
    // would find nothing better in the pack. The decision has to wait for the delay, when `OLD` is
    // worn and `RARE` beats it.
    put(BagModel.ID_EQUIP, 1, 8, OLD);
    Clock.step(50);
    expect(requests.to(2190)).toEqual([]);
  });
});

describe('the page for taking items apart', () => {
  it('shows the materials, and asks before the player chooses a strengthened piece', () => {
    put(1, 1, 1, OLD);
    put(1, 2, 2, FINE).sLevel = 3;
    put(1, 3, 3, HERB);
    put(1, 4, 4, RARE).mergeData = '[[1]]';
    const { decompose, tab } = open({ tab: 3 });
    expect(tab).toBe(2);
    decompose.m_btnDecompose.click();
    expect(tip).toHaveBeenLastCalledWith('请先选择物品后再进行分解');
    const gain = () => firstOf(decompose.m_listGain)?.num;
    click(decompose.m_listTarget, 0, 1, 2);
    // Each piece yields 2 ore. `OLD` is chosen at once, the strengthened `FINE` waits for an
    // answer, and the third click adds nothing: herbs have no materials to give, and `RARE` is
    // fused.
    expect([gain(), confirm.mock.calls.length]).toEqual([2, 1]);
    const [[, owner, onSure]] = confirm.mock.calls;
    onSure.call(owner);
    expect(gain()).toBe(4);
    Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, { cmdid: 1701 });
    // This click drops `OLD` again. The 2 ore that remain come from `FINE`, which shows that the
    // update of the bag hasn't cleared the selection.
    click(decompose.m_listTarget, 0);
    expect(gain()).toBe(2);
    decompose.m_btnDecompose.click();
    expect(requests.to(2190)).toEqual([[1, 0, 0, 0, 2, 0, 0, 0, 1, 0, 0, 0]]);
    // An item that the player chooses before the answer comes stays chosen.
    click(decompose.m_listTarget, 0);
    // The piece leaves the pack before the answer arrives. Afterwards the 2 ore stand for `OLD`,
    // chosen in the meantime.
    BagModel.ins().changeItemByIndex(1, 2, 0, null);
    Observer.ins().notify(ForgeEvent.DECOMPOSE_REQUEST, [[{ itemId: ORE, itemNum: 2, isBind: 0 }]]);
    expect(gain()).toBe(2);
  });

  it('opens the settings if nothing is chosen there, and saves and applies them when they close', () => {
    put(1, 1, 1, CARD);
    const { decompose } = open({ tab: 3 });
    const settingsWindow = GConst.WINDOW_MODULE_FURNACE_RESOLVE_SETTING;
    decompose.m_chb1.click();
    expect([decompose.m_chb1.selected, tip.mock.lastCall?.[0]]).toEqual([false, '请先进行分解设置']);
    // The 1 is the index of the page for cards, so the window opens where the choice is missing.
    expect(WindowManager.ins().getView(settingsWindow)?.data).toEqual([1]);
    // Row 0 has flag 2, the quality of the card in the pack.
    settings.setAutoDecompose(1, 1, 0, true);
    WindowManager.ins().closeWindow(settingsWindow);
    // The automatic is still off, so closing saves the text but takes nothing apart.
    expect(requests.to(2191).length).toBe(1);
    decompose.m_chbAuto.click();
    expect([settings.quickDecompose, settings.decomposeSetting]).toEqual([true, '1|1_1_2|0']);
    decompose.m_chb1.click();
    expect(firstOf(decompose.m_listTarget)?.configId).toBe(CARD);
    ViewOpenManager.ins().openWindow(settingsWindow, [1]);
    settings.setAutoDecompose(1, 1, 0, false);
    WindowManager.ins().closeWindow(settingsWindow);
    // Closing the window is enough to update the open page: the card no longer matches any choice
    // and leaves the list.
    expect(firstOf(decompose.m_listTarget)).toBeFalsy();
  });
});
