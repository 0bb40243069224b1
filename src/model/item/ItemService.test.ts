/*
 * Runs the item service against recorded requests and faked server messages, with small config
 * tables in place of the real ones. A test usually prepares containers with `put`, then acts
 * through `service` or lets `receive` deliver a message, and finally compares the bytes in
 * `requests` with the notices and events in `heard`. Questions to the player wait in `asked` until
 * a test answers them. The service, the models and the listeners are created once for all tests,
 * so `beforeEach` resets the shared state. What it doesn't reset, such as `storageExpandCount` or
 * the escort flag, a test must restore itself.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { put, receive, recordRequests, serveTables } from '../../../tests/items';
import { BattleBossEvent } from '../../core/events/BattleBossEvent';
import { ForgeEvent } from '../../core/events/ForgeEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { type EventName, Observer } from '../../core/Observer';
import { ZelLang } from '../../core/texts/ZelLang';
import { Clock } from '../../engine';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { Question } from '../../net/Question';
import { PersonalBossModel } from '../boss/PersonalBossModel';
import { EquipSuitModel } from '../equipment/EquipSuitModel';
import { EscortModel } from '../map/EscortModel';
import { MyDetailService } from '../role/MyDetailService';
import { RoleModel } from '../role/RoleModel';
import { SettingModel } from '../settings/SettingModel';
import { ShopModel, type ShopOffer } from '../trade/ShopModel';
import { BagModel } from './BagModel';
import { BagEvent, ItemEvent } from './events';
import { ItemService } from './ItemService';
import { itemHooks } from './itemHooks';
import type { SItem } from './SItem';

/**
 * Must be one of the `RESCUE_SCROLLS` of `ItemReplies`, or the test of a scroll that came too late
 * would hear an error.
 */
const SCROLL = 1010056;
/**
 * Has to equal `ItemConst.MED_ITEM`, because only that potion gets a cooldown in `onUsed`. Item
 * 10038 has the same subtype and serves as the counterexample.
 */
const POTION = 10037;
/** The `mergeData` of a piece into which a fate item is fused. */
const FATE = '{"attr":[],"entry":1}';
const usable = { type: 0, subtype: 2, requiredlevel: 1, spquiredlevel: 0, autoUse: 0, useParams: [] };
/**
 * Overrides `type` and `subtype` of the usable row. The `inventorytype` 1 lies among the ordinary
 * slots 1 to 10, so a new piece also triggers the merge and split events.
 */
const gear = {
  ...usable,
  type: 1,
  subtype: 0,
  allowableclass: 0,
  inventorytype: 1,
  itemlevel: 1,
  advance: 0,
};
// Each row differs from its base in what one test needs. Item 1 requires level 60, one more than
// the player has; items 13, 14 and 15 each break one condition for wearing. In the rows, `entry`
// repeats the key, because code that holds only a row reads the id from there.
serveTables({
  ItemCfg: {
    1: { ...usable, entry: 1, name1: '石', requiredlevel: 60 },
    2: { ...usable, entry: 2, subtype: 7, Popup: 1 },
    3: { ...usable, entry: 3, autoUse: 1 },
    11: { ...gear, entry: 11 },
    12: { ...gear, entry: 12, advance: 2 },
    13: { ...gear, entry: 13, allowableclass: 2 },
    14: { ...gear, entry: 14, spquiredlevel: 1 },
    15: { ...gear, entry: 15, itemlevel: 70 },
    16: { ...gear, entry: 16, subtype: 12, inventorytype: 68 },
    [POTION]: { ...usable, entry: POTION, subtype: 1 },
    10038: { ...usable, entry: 10038, subtype: 1 },
    [SCROLL]: { ...usable, entry: SCROLL },
  },
  CommonParams: { 2: { Params: [3000] }, 3: { Params: [5, 9] } },
  FusionEquip: { 1: { cost: 220 } },
  Lang: {
    equip_tips_1: { des: 'job' },
    equip_tips_2: { des: 'level {0}' },
    equip_tips_3: { des: 'turn {0}' },
  },
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});

ZelLang.initConfig({ packfulltips: '背包已满' });
/**
 * `requests.to` returns the payload of each request as a list of bytes. Numbers are written with
 * the lowest byte first, so an id of 5 appears as 5, 0, 0, 0.
 */
const requests = recordRequests();
const service = ItemService.ins();
const bag = BagModel.ins();
/** The notices, offers and events since the test began. */
const heard: unknown[] = [];
const tip = vi.spyOn(notices, 'tip').mockImplementation((text) => heard.push(text));
/** The questions that the player was asked, with functions that answer "yes". */
const asked: [text: string, answer: () => void][] = [];
// Only stores the question. A test can therefore check that nothing was sent before the answer,
// and can answer the same question several times under different conditions.
vi.spyOn(notices, 'confirm').mockImplementation((text, owner, onSure) => {
  asked.push([text, () => onSure.call(owner)]);
});
vi.spyOn(notices, 'newItem').mockImplementation(({ configId }) => heard.push(`offer ${configId}`));
/**
 * The listeners push into this very array for the whole run, so `heard` may be emptied but never
 * replaced. Inside this function, `describe` is the parameter, not the function of vitest.
 */
const listen = <Args extends unknown[]>(name: EventName<Args>, describe: (...args: Args) => unknown) =>
  Observer.ins().register(name, heard, ((...args: Args) => heard.push(describe(...args))) as never);
// The event carries one argument, a pair, which is why the parameter is destructured as an array.
listen(ItemEvent.GET_ITEM_CHANGE, ([item, isFilled]) => `change ${item.configId} ${isFilled}`);
listen(operationEvents.EVENT_BAGITEM_UPDATEID, (id) => `kind ${id}`);
listen(operationEvents.THE_RED_UPDATE, () => 'red');
listen(ForgeEvent.UPDATE_MERGE_DATA, () => 'merge');
listen(ForgeEvent.UPDATE_SPLIT_DATA, () => 'split');
listen(ItemEvent.UP_BAG_EQUIP, () => 'equipment');
listen(MyDetailService.UPDATE_ROLE_ONE_EQUIP, (item) => `worn ${(item as { index: number }).index}`);
// Answers that name no container are recorded with `undefined`, for example "reply 1702
// undefined".
listen(BagEvent.BAG_DATA_UPDATE, ({ cmdid, bagtype }) => `reply ${cmdid} ${bagtype}`);
listen(BaseService.CMD_SERVICE_ERROR, ([command, code]) => `error ${command} ${code}`);
listen(BattleBossEvent.QUIT_TO_PER_MAP, () => 'quit');
listen(GameEvent.UP_TAB_ROLE, () => 'tab');

/** Writes an item as the server sends it. Items of a list have a slot. Without `tail`, the last fields are left out. */
function writeItem(
  bytes: GameByteArray,
  id: number,
  configId: number,
  num: number,
  slot = 0,
  tail = true,
): void {
  // The order of the writes must match `readItem`. In a container list each item carries its slot;
  // in a message about one slot, the slot comes before the item and must not be written twice.
  bytes.writeUint32(id).writeUint32(configId);
  if (slot > 0) bytes.writeUint16(slot);
  // After the count, the 5 is read back as `sLevel` and the last 1 before the zero as `bind`.
  bytes.writeInt32(num).writeUint16(5).writeUint8(0).writeUint8(1).writeUint32(0);
  bytes
    .writeUint32(0)
    .writeUint32(12)
    .writeUTFString('魔')
    .writeUTFString('云')
    .writeUint32(41)
    .writeUint32(0);
  bytes.writeUTFString('{}');
  // These fields end with `insurance` 1 and `godId` 9 in the first test. An item without them gets
  // an `insurance` of 0.
  if (tail) bytes.writeInt32(1).writeUTFString('').writeUTFString('[]').writeInt32(9);
}
/** Lets the server fill a slot. */
const fill = (container: number, slot: number, id: number, configId: number, num = 1, reason = 0) =>
  receive(Commands.C1701, (bytes) => {
    // Follows the order in which `onSlotChanged` reads: reason, container, slot, a 1 for a filled
    // slot, then the item.
    writeItem(
      bytes.writeUint32(reason).writeUint8(container).writeUint16(slot).writeUint8(1),
      id,
      configId,
      num,
    );
  });

beforeEach(() => {
  // Forgets requests that still wait for an answer. Otherwise a scroll used in one test would
  // block the scroll of the next.
  Question.forgetAll();
  GConst.MYJOB = 1;
  GConst.curSceneId = 1;
  Object.assign(RoleModel.ins().info, { job: 1, level: 59, zslevel: 0, gold: 0, ingot: 0 });
  for (const container of [0, 1, 2]) bag.saveContainerList(container, []);
  PersonalBossModel.ins().perBossResult = undefined;
  // Comes after the models were reset, so that nothing recorded during the reset counts for the
  // test. Setting the length keeps the arrays that the listeners and mocks hold.
  asked.length = heard.length = 0;
  requests.clear();
});

describe('containers', () => {
  it('are requested in order, and read even if the last item lacks its last fields', () => {
    service.reqGlobalData();
    expect(requests.to(Commands.C1712)).toEqual([[0], [1], [2]]);
    receive(Commands.C1712, (bytes) => {
      // Container 1, a number that the client skips, and a count of two items. Slot 4 is sent
      // before slot 2, so the items must be found by slot and not by their order.
      bytes.writeUint8(1).writeUint16(0).writeUint16(2);
      writeItem(bytes, 1, 11, 1, 4);
      writeItem(bytes, 2, 1, 6, 2, false);
    });
    const first = bag.getItemInfoByIndex(1, 4);
    const second = bag.getItemInfoByIndex(1, 2);
    expect(first).toMatchObject({
      id: 1,
      configId: 11,
      sLevel: 5,
      bind: 1,
      killerName: '云',
      insurance: 1,
      godId: 9,
    });
    expect(second).toMatchObject({
      id: 2,
      num: 6,
      mergeData: '{}',
      insurance: 0,
      longData: '',
      containerId: 1,
    });
  });

  it('notify windows of a changed slot in a fixed order', () => {
    // The slot is occupied first, so the message replaces an item instead of filling an empty
    // slot.
    put(1, 3, 7, 1, 5);
    fill(1, 3, 8, 11);
    expect(heard).toEqual([
      'kind 11',
      'change 11 true',
      'merge',
      'split',
      'equipment',
      'red',
      'reply 1701 1',
    ]);
    heard.length = 0;
    // The message ends after the 0 for an emptied slot. The 11 in "kind 11" can then only come
    // from the item that the slot held before. The furnace events don't occur, because they need a
    // filled slot.
    receive(Commands.C1701, (bytes) => bytes.writeUint32(0).writeUint8(1).writeUint16(3).writeUint8(0));
    expect(heard).toEqual(['kind 11', 'change 11 false', 'red', 'reply 1701 1']);
    expect(bag.getItemInfoByIndex(1, 3)).toBeUndefined();
  });

  it('name the slot when the player takes off a piece', () => {
    put(0, 1, 7, 11);
    // Here the server does send both ids of the removed piece. The slot in the event comes from
    // the header of the message, which `readRemovedItem` copies into the item.
    receive(Commands.C1701, (bytes) =>
      bytes.writeUint32(0).writeUint8(0).writeUint16(1).writeUint8(0).writeUint32(7).writeUint32(11),
    );
    expect(heard).toContain('worn 1');
  });

  it('use some new items automatically and offer others', () => {
    fill(1, 1, 5, 3, 9);
    // One request uses the whole stack: id 5 in four bytes, count 9 in four bytes, then a flag.
    expect(requests.to(Commands.C1710)).toEqual([[5, 0, 0, 0, 9, 0, 0, 0, 1]]);
    fill(1, 2, 6, 2);
    // Item 2 is offered as a skill book with `Popup`. Item 12 is offered only because of the
    // reason 95.
    fill(1, 3, 7, 12, 1, 95);
    expect(heard.filter((one) => `${one}`.startsWith('offer'))).toEqual(['offer 2', 'offer 12']);
  });

  // The first gap counts, not the slot after the last item: with 1, 2 and 4 filled the answer is
  // 3, and with only 2 filled it is 1.
  it.each([
    [[], 1],
    [[1, 2, 4], 3],
    [[1, 2], 3],
    [[2], 1],
  ])('whose slots %j are filled: the first free slot is %i', (slots, free) => {
    for (const slot of slots) put(2, slot, slot, 1);
    service.moveTo(put(1, 6, 99, 1), 2);
    expect(requests.to(Commands.C1706)).toEqual([[1, 6, 0, 2, free, 0]]);
  });
});

it('moves no item to a full container, and shows a notice', () => {
  for (let slot = 1; slot <= 5; slot++) put(2, slot, slot, 1);
  // Each stack holds two, so that splitting one off would be possible if there were a free slot.
  for (let slot = 1; slot <= 50; slot++) put(1, slot, 10 + slot, 1, 2);
  const carried = bag.getItemInfoByIndex(1, 6) as SItem;
  const stored = bag.getItemInfoByIndex(2, 3) as SItem;
  service.moveTo(carried, 2);
  service.moveTo(stored, 1);
  service.splitOff(carried, 1);
  expect([heard, requests.to(Commands.C1706), requests.to(Commands.C1708)]).toEqual([
    ['仓库已满', '背包已满', '背包已满'],
    [],
    [],
  ]);
  // With one expansion, the storage has room after its five full slots, so the next target is slot
  // 6.
  bag.storageExpandCount = 1;
  // The item has moved since the window showed it, and later it is gone.
  put(1, 7, carried.id, 1, 2);
  put(1, 6, 500, 2);
  // `carried` still comes from slot 6, which now holds item 500. The request must name slot 7, so
  // the service has to look the item up by its id.
  service.moveTo(carried, 2);
  expect(requests.to(Commands.C1706)).toEqual([[1, 7, 0, 2, 6, 0]]);
  bag.saveContainerList(1, []);
  service.moveTo(carried, 2);
  expect([heard.at(-1), requests.to(Commands.C1706).length]).toEqual(['该物品已经不在原处', 1]);
  // The count lives in the shared bag and `beforeEach` leaves it alone; later tests expect five
  // slots.
  bag.storageExpandCount = 0;
});

it('sends each item to another cell, even before the first answer arrives', () => {
  for (const slot of [1, 3, 5]) put(2, slot, slot, 1);
  const [first, second, third] = [1, 2, 3].map((slot) => put(1, slot, 10 + slot, 2));
  // The fifth byte is the low byte of the target slot.
  const cells = () => requests.to(Commands.C1706).map((bytes) => bytes[4]);
  for (const thing of [first, second, third]) service.moveTo(thing, 2);
  // Only cells 2 and 4 are free. Both are reserved by unanswered moves, so the third item finds
  // the storage full.
  expect([cells(), heard]).toEqual([[2, 4], ['仓库已满']]);
  // One move is refused, and one is never answered.
  receive(Commands.C1706, (bytes) => bytes.writeUint8(2));
  // The refusal belongs to the oldest move and frees cell 2, which the third item takes.
  service.moveTo(third, 2);
  // After this time, unanswered moves no longer reserve their cells, so 2 and 4 can be given out
  // again.
  Clock.step(5000);
  service.moveTo(second, 2);
  service.moveTo(first, 2);
  expect(cells()).toEqual([2, 4, 2, 2, 4]);
});

it('uses each automatically used item once, though its stack is still in the pack', () => {
  const setStack = (num: number) => fill(1, 1, 5, 3, num);
  const answer = () => receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(3).writeUint32(0));
  const counts = () => requests.to(Commands.C1710).map((bytes) => bytes[4]);
  // While the stack grows from 1 to 3, each message requests only the difference: 1, then 2 − 1,
  // then 3 − 2.
  for (const num of [1, 2, 3]) setStack(num);
  // The server reports the smaller stack before each answer. The requests still wait then, so the
  // rest of the stack isn't used again.
  for (const left of [2, 1]) {
    setStack(left);
    answer();
  }
  expect(counts()).toEqual([1, 1, 1]);
  // Answers the third request while one item is still in the slot. No request waits now, so the
  // next stack of 2 is used completely.
  answer();
  // The last use was refused, so the item is used together with the next one.
  setStack(2);
  expect(counts()).toEqual([1, 1, 1, 2]);
});

describe('using an item', () => {
  const use = (configId: number) => service.useBagItem(configId);

  it('is refused below its required level', () => {
    put(1, 1, 5, 1);
    // The results differ: 1 for the level that is too low, 2 for an item that isn't in the pack.
    // Only the first shows a notice.
    expect([use(1), use(99)]).toEqual([1, 2]);
    expect([heard, requests.to(Commands.C1710)]).toEqual([['等级达60级才可使用物品'], []]);
  });

  it('starts a cooldown only for the first kind of potion', () => {
    put(1, 1, 5, POTION, 3);
    put(1, 2, 6, 10038, 3);
    const answer = (configId: number) =>
      receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(configId).writeUint32(0));
    // The second use of `POTION` falls into the cooldown and sends nothing, which leaves the ids
    // 5, 6 and 6.
    for (const configId of [POTION, POTION, 10038, 10038]) {
      use(configId);
      answer(configId);
    }
    expect(requests.to(Commands.C1710).map(([id]) => id)).toEqual([5, 6, 6]);
    expect(heard).toContain('物品处于cd中');
    Clock.step(3000);
    expect(service.reqUseItem(5)).toBe(true);
  });

  it('asks the player before a scroll takes him away from his personal boss', () => {
    put(1, 1, 5, SCROLL);
    GConst.curSceneId = 838;
    // The result is true although nothing is sent yet, because the request waits for the player's
    // answer.
    expect(service.reqUseItem(5)).toBe(true);
    expect(requests.to(Commands.C1710)).toEqual([]);
    asked[0][1]();
    // The first scroll is still unanswered and would block the second. With a boss result set, the
    // second is sent without a question; nobody would answer one here.
    Question.forgetAll();
    PersonalBossModel.ins().perBossResult = 0;
    service.reqUseItem(5);
    expect([heard, requests.to(Commands.C1710).length]).toEqual([['quit', 'quit'], 2]);
  });

  it('refuses a return scroll while the player escorts a cart', () => {
    put(1, 1, 5, SCROLL);
    EscortModel.ins().stateFlag = 1;
    expect(service.reqUseItem(5)).toBe(false);
    EscortModel.ins().stateFlag = 0;
    expect(heard).toEqual(['当前正在运镖，无法切换地图']);
  });
});

describe('wearing a piece', () => {
  const wear = (configId: number) => {
    put(1, 1, 5, configId);
    service.reqItemEquipProp({ id: 5, configId });
    // Counts all requests since the test began, not just the one of this call. That is why the
    // last call in the test of fate items expects 2.
    return requests.to(Commands.C1700).length;
  };

  it.each([
    [11, []],
    [13, ['job']],
    [14, ['turn 1']],
    [15, ['level 70']],
  ])('%i is refused for these reasons: %j', (configId, refusals) => {
    expect([wear(configId), heard]).toEqual([refusals.length === 0 ? 1 : 0, refusals]);
  });

  it('is refused while the cooldown of special rings lasts', () => {
    // The wait is in milliseconds: 1550 becomes 1.55 seconds and is shown as 1.6.
    const wait = vi.spyOn(EquipSuitModel.ins(), 'getCdById').mockReturnValue(1550);
    expect([wear(16), heard]).toEqual([0, ['该装备1.6秒后才可穿戴']]);
    // Without this, the later test that wears item 16 would be refused, too.
    wait.mockRestore();
  });

  it('asks the player before a piece with a fate item is replaced or taken off', () => {
    const worn = Object.assign(put(0, 1, 9, 12), { mergeData: FATE });
    expect(wear(11)).toBe(0);
    asked[0][1]();
    expect([asked[0][0], requests.to(Commands.C1700).length]).toEqual([
      '是否继承融合【石】，否则无法替换',
      1,
    ]);
    service.reqItemUnloadEquip(worn);
    // Slot 1 still holds the piece from `wear`, so slots 1 to 49 are full when the player answers.
    for (let slot = 2; slot < 50; slot++) put(1, slot, 100 + slot, 1);
    expect(asked[1][0]).toBe('需要拆分【石】才可卸下，是否拆分并卸下？<br>拆分将消耗220金币');
    // Space and gold are checked at the time of the answer. The first round has enough gold but a
    // full pack; the second has an empty pack but one gold less than the cost of 220.
    for (const gold of [220, 219]) {
      RoleModel.ins().info.gold = gold;
      asked[1][1]();
      bag.saveContainerList(1, []);
    }
    expect([heard, requests.to(Commands.C1702), requests.to(Commands.C2198)]).toEqual([
      ['背包已满', '金币不足'],
      [],
      [],
    ]);
    RoleModel.ins().info.gold = 220;
    asked[1][1]();
    expect(requests.to(Commands.C1702)).toEqual([[9, 0, 0, 0]]);
    // A piece with a jade is replaced without a question.
    worn.mergeData = '[[1,1,1]]';
    expect([wear(11), asked.length]).toEqual([2, 2]);
  });

  it('shows the slot of the piece, unless the server refuses it', () => {
    const seen: unknown[] = [];
    itemHooks.wearing.add((slot) => seen.push(slot));
    itemHooks.worn.add(({ entry }, window) => seen.push([entry, window]));
    wear(16);
    receive(Commands.C1700, (bytes) => bytes.writeByte(1));
    receive(Commands.C1700, (bytes) => bytes.writeByte(0).writeInt32(16));
    receive(Commands.C1700, (bytes) => bytes.writeByte(0).writeInt32(12));
    // The slot 68 is announced with the request, and the refusal resets it to 0. Item 16 reaches
    // the `worn` hook, while item 12 only causes the "tab" event.
    expect(seen).toEqual([68, 0, [16, 604]]);
    expect(heard).toContain('error 1700 1');
    expect(heard).toContain('tab');
  });
});

test('requests a container again after it was sorted or the sort was refused', () => {
  // The 3 is a refusal, yet container 1 is requested as after a success.
  receive(Commands.C1709, (bytes) => bytes.writeUint8(3).writeUint8(1));
  expect(requests.to(Commands.C1712)).toEqual([[1]]);
});

test('uses no second scroll before the first one is answered, but several potions', () => {
  put(1, 1, 101, SCROLL, 5);
  put(1, 2, 102, POTION, 5);
  for (const item of [101, 101, 102, 102]) service.reqUseItem(item);
  const used = () => requests.to(Commands.C1710).map(([item]) => item);
  expect(used()).toEqual([101, 102, 102]);
  // Only the answer for the scroll arrives. It lets the scroll be used again; the potions never
  // had to wait.
  receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(SCROLL));
  service.reqUseItem(101);
  expect(used()).toEqual([101, 102, 102, 101]);
});

test.each([
  ['a living player who has used a scroll', SCROLL, 9, true],
  ['a dead player who has used a potion', POTION, 0, true],
  ['nobody when a scroll came too late to save the player', SCROLL, 0, false],
])('after a refusal, tells %s', (_what, configId, hp, isTold) => {
  RoleModel.ins().info.hp = hp;
  // The result 3 is an ordinary refusal, unlike 20, which is silent for everyone.
  receive(Commands.C1710, (bytes) => bytes.writeUint8(3).writeUint32(configId).writeUint32(0));
  expect(heard.includes('error 1710 3')).toBe(isTold);
});

test('tells the player why an item can’t be moved', () => {
  receive(Commands.C1706, (bytes) => bytes.writeUint8(2));
  receive(Commands.C1702, (bytes) => bytes.writeUint8(1));
  // Index 2, because the notice and the general reply to the first message come before the error.
  expect([tip.mock.lastCall, heard[2]]).toEqual([['当前物品禁止存放至仓库'], 'error 1702 1']);
});

// The money lies at or just above 2 × 10 = 20. For `shopType` 2, 20 ingots are refused and 21
// accepted; for `shopType` 1, exactly 20 gold is enough, unless 49 cells are full.
test.each([
  [{ shopType: 2, cost: 2 }, { ingot: 20 }, 0, false],
  [{ shopType: 2, cost: 2 }, { ingot: 21 }, 0, true],
  [{ shopType: 1, cost: 2 }, { gold: 20 }, 0, true],
  [{ shopType: 1, cost: 2 }, { gold: 20 }, 49, false],
])(
  'an offer of scrolls %j, for a player with %j and %i full cells, is bought: %j',
  (offer, money, full, isBought) => {
    Object.assign(SettingModel.ins().data, { autoBuyGoHome: true, autoBuyGoHomeValue: 10 });
    Object.assign(RoleModel.ins().info, money);
    for (let slot = 1; slot <= full; slot++) put(1, slot, slot, 1);
    vi.spyOn(ShopModel.ins(), 'getShopByItemID').mockImplementation(
      (entry) => ({ id: 4, entry, costType: 1, ...offer }) as ShopOffer,
    );
    // The potion gets the same offer and must still be refused, since only scrolls are bought
    // automatically here.
    expect([service.checkAutoBuyItem(SCROLL), service.checkAutoBuyItem(POTION)]).toEqual([isBought, false]);
  },
);
