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

const SCROLL = 1010056;
const POTION = 10037;
/** The power of a fate item, melted into a piece. */
const FATE = '{"attr":[],"entry":1}';
const thing = { type: 0, subtype: 2, requiredlevel: 1, spquiredlevel: 0, autoUse: 0, useParams: [] };
const gear = { ...thing, type: 1, subtype: 0, allowableclass: 0, inventorytype: 1, itemlevel: 1, advance: 0 };
serveTables({
  ItemCfg: {
    1: { ...thing, entry: 1, name1: '石', requiredlevel: 60 },
    2: { ...thing, entry: 2, subtype: 7, Popup: 1 },
    3: { ...thing, entry: 3, autoUse: 1 },
    11: { ...gear, entry: 11 },
    12: { ...gear, entry: 12, advance: 2 },
    13: { ...gear, entry: 13, allowableclass: 2 },
    14: { ...gear, entry: 14, spquiredlevel: 1 },
    15: { ...gear, entry: 15, itemlevel: 70 },
    16: { ...gear, entry: 16, subtype: 12, inventorytype: 68 },
    [POTION]: { ...thing, entry: POTION, subtype: 1 },
    10038: { ...thing, entry: 10038, subtype: 1 },
    [SCROLL]: { ...thing, entry: SCROLL },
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
const requests = recordRequests();
const service = ItemService.ins();
const bag = BagModel.ins();
const heard: unknown[] = [];
const say = vi.spyOn(notices, 'tip').mockImplementation((text) => void heard.push(text));
const asked: [text: string, answer: () => void][] = [];
vi.spyOn(notices, 'confirm').mockImplementation((text, owner, onSure) => {
  asked.push([text, () => onSure.call(owner)]);
});
vi.spyOn(notices, 'newItem').mockImplementation(({ configId }) => void heard.push(`offer ${configId}`));
const listen = <Args extends unknown[]>(name: EventName<Args>, tell: (...args: Args) => unknown) =>
  Observer.ins().register(name, heard, ((...args: Args) => heard.push(tell(...args))) as never);
listen(ItemEvent.GET_ITEM_CHANGE, ([item, isFilled]) => `change ${item.configId} ${isFilled}`);
listen(operationEvents.EVENT_BAGITEM_UPDATEID, (id) => `kind ${id}`);
listen(operationEvents.THE_RED_UPDATE, () => 'red');
listen(ForgeEvent.UPDATE_MERGE_DATA, () => 'merge');
listen(ForgeEvent.UPDATE_SPLIT_DATA, () => 'split');
listen(ItemEvent.UP_BAG_EQUIP, () => 'equipment');
listen(MyDetailService.UPDATE_ROLE_ONE_EQUIP, (item) => `worn ${(item as { index: number }).index}`);
listen(BagEvent.BAG_DATA_UPDATE, ({ cmdid, bagtype }) => `reply ${cmdid} ${bagtype}`);
listen(BaseService.CMD_SERVICE_ERROR, ([command, code]) => `error ${command} ${code}`);
listen(BattleBossEvent.QUIT_TO_PER_MAP, () => 'quit');
listen(GameEvent.UP_TAB_ROLE, () => 'tab');

/** An item as lists carry it, with its slot, or as single changes do; the tail may be cut. */
function writeItem(
  bytes: GameByteArray,
  id: number,
  configId: number,
  num: number,
  slot = 0,
  tail = true,
): void {
  bytes.writeUint32(id).writeUint32(configId);
  if (slot > 0) bytes.writeUint16(slot);
  bytes.writeInt32(num).writeUint16(5).writeUint8(0).writeUint8(1).writeUint32(0);
  bytes
    .writeUint32(0)
    .writeUint32(12)
    .writeUTFString('魔')
    .writeUTFString('云')
    .writeUint32(41)
    .writeUint32(0);
  bytes.writeUTFString('{}');
  if (tail) bytes.writeInt32(1).writeUTFString('').writeUTFString('[]').writeInt32(9);
}
const fill = (container: number, slot: number, id: number, configId: number, num = 1, reason = 0) =>
  receive(Commands.C1701, (bytes) => {
    writeItem(
      bytes.writeUint32(reason).writeUint8(container).writeUint16(slot).writeUint8(1),
      id,
      configId,
      num,
    );
  });

beforeEach(() => {
  Question.forgetAll();
  GConst.MYJOB = 1;
  GConst.curSceneId = 1;
  Object.assign(RoleModel.ins().info, { job: 1, level: 59, zslevel: 0, gold: 0, ingot: 0 });
  for (const container of [0, 1, 2]) bag.saveContainerList(container, []);
  PersonalBossModel.ins().perBossResult = undefined;
  asked.length = heard.length = 0;
  requests.clear();
});

describe('containers', () => {
  it('are asked for in order, and kept as listed; the last record may end early', () => {
    service.reqGlobalData();
    expect(requests.to(Commands.C1712)).toEqual([[0], [1], [2]]);
    receive(Commands.C1712, (bytes) => {
      bytes.writeUint8(1).writeUint16(0).writeUint16(2);
      writeItem(bytes, 1, 11, 1, 4);
      writeItem(bytes, 2, 1, 6, 2, false);
    });
    const [first, second] = [bag.getItemInfoByIndex(1, 4), bag.getItemInfoByIndex(1, 2)];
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

  it('tell of a changed slot in one order', () => {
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
    receive(Commands.C1701, (bytes) => bytes.writeUint32(0).writeUint8(1).writeUint16(3).writeUint8(0));
    expect(heard).toEqual(['kind 11', 'change 11 false', 'red', 'reply 1701 1']);
    expect(bag.getItemInfoByIndex(1, 3)).toBeUndefined();
  });

  it('say which worn slot was emptied', () => {
    put(0, 1, 7, 11);
    receive(Commands.C1701, (bytes) =>
      bytes.writeUint32(0).writeUint8(0).writeUint16(1).writeUint8(0).writeUint32(7).writeUint32(11),
    );
    expect(heard).toContain('worn 1');
  });

  it('use and offer by themselves what asks for it', () => {
    fill(1, 1, 5, 3, 9);
    expect(requests.to(Commands.C1710)).toEqual([[5, 0, 0, 0, 9, 0, 0, 0, 1]]);
    fill(1, 2, 6, 2);
    fill(1, 3, 7, 12, 1, 95);
    expect(heard.filter((one) => `${one}`.startsWith('offer'))).toEqual(['offer 2', 'offer 12']);
  });

  it.each([
    [[], 1],
    [[1, 2, 4], 3],
    [[1, 2], 3],
    [[2], 1],
  ])('with slots %j have slot %i free', (slots, free) => {
    for (const slot of slots) put(2, slot, slot, 1);
    service.moveTo(put(1, 6, 99, 1), 2);
    expect(requests.to(Commands.C1706)).toEqual([[1, 6, 0, 2, free, 0]]);
  });
});

it('keeps a thing where it is when there is no free cell for it, and says so', () => {
  for (let slot = 1; slot <= 5; slot++) put(2, slot, slot, 1);
  for (let slot = 1; slot <= 50; slot++) put(1, slot, 10 + slot, 1, 2);
  const [carried, stored] = [bag.getItemInfoByIndex(1, 6), bag.getItemInfoByIndex(2, 3)] as [SItem, SItem];
  service.moveTo(carried, 2);
  service.moveTo(stored, 1);
  service.splitOff(carried, 1);
  expect([heard, requests.to(Commands.C1706), requests.to(Commands.C1708)]).toEqual([
    ['仓库已满', '背包已满', '背包已满'],
    [],
    [],
  ]);
  bag.storageExpandCount = 1;
  // What the player looks at may have moved meanwhile, or be gone.
  put(1, 7, carried.id, 1, 2);
  put(1, 6, 500, 2);
  service.moveTo(carried, 2);
  expect(requests.to(Commands.C1706)).toEqual([[1, 7, 0, 2, 6, 0]]);
  bag.saveContainerList(1, []);
  service.moveTo(carried, 2);
  expect([heard.at(-1), requests.to(Commands.C1706).length]).toEqual(['该物品已经不在原处', 1]);
  bag.storageExpandCount = 0;
});

it('sends each thing to a cell of its own, however late the answers come', () => {
  for (const slot of [1, 3, 5]) put(2, slot, slot, 1);
  const [first, second, third] = [1, 2, 3].map((slot) => put(1, slot, 10 + slot, 2));
  const cells = () => requests.to(Commands.C1706).map((bytes) => bytes[4]);
  for (const thing of [first, second, third]) service.moveTo(thing, 2);
  expect([cells(), heard]).toEqual([[2, 4], ['仓库已满']]);
  // One is refused, and one is never answered.
  receive(Commands.C1706, (bytes) => bytes.writeUint8(2));
  service.moveTo(third, 2);
  Clock.step(5000);
  service.moveTo(second, 2);
  service.moveTo(first, 2);
  expect(cells()).toEqual([2, 4, 2, 2, 4]);
});

it('asks once for each thing that is used as soon as it comes, though its pile still lies there', () => {
  const pile = (num: number) => fill(1, 1, 5, 3, num);
  const answer = () => receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(3).writeUint32(0));
  const counts = () => requests.to(Commands.C1710).map((bytes) => bytes[4]);
  for (const num of [1, 2, 3]) pile(num);
  for (const left of [2, 1]) {
    pile(left);
    answer();
  }
  expect(counts()).toEqual([1, 1, 1]);
  answer();
  // The last was refused, and goes with the next.
  pile(2);
  expect(counts()).toEqual([1, 1, 1, 2]);
});

describe('using', () => {
  const use = (configId: number) => service.useBagItem(configId);

  it('asks for the level first', () => {
    put(1, 1, 5, 1);
    expect([use(1), use(99)]).toEqual([1, 2]);
    expect([heard, requests.to(Commands.C1710)]).toEqual([['等级达60级才可使用物品'], []]);
  });

  it('lets one potion wait for its cooldown, and no other', () => {
    put(1, 1, 5, POTION, 3);
    put(1, 2, 6, 10038, 3);
    const answer = (configId: number) =>
      receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(configId).writeUint32(0));
    for (const configId of [POTION, POTION, 10038, 10038]) {
      use(configId);
      answer(configId);
    }
    expect(requests.to(Commands.C1710).map(([id]) => id)).toEqual([5, 6, 6]);
    expect(heard).toContain('物品处于cd中');
    Clock.step(3000);
    expect(service.reqUseItem(5)).toBe(true);
  });

  it('leaves the map of the own boss only when the player says so', () => {
    put(1, 1, 5, SCROLL);
    GConst.curSceneId = 838;
    expect(service.reqUseItem(5)).toBe(true);
    expect(requests.to(Commands.C1710)).toEqual([]);
    asked[0][1]();
    Question.forgetAll();
    PersonalBossModel.ins().perBossResult = 0;
    service.reqUseItem(5);
    expect([heard, requests.to(Commands.C1710).length]).toEqual([['quit', 'quit'], 2]);
  });

  it('keeps those who escort a cart on their map', () => {
    put(1, 1, 5, SCROLL);
    EscortModel.ins().stateFlag = 1;
    expect(service.reqUseItem(5)).toBe(false);
    EscortModel.ins().stateFlag = 0;
    expect(heard).toEqual(['当前正在运镖，无法切换地图']);
  });
});

describe('wearing', () => {
  const wear = (configId: number) => {
    put(1, 1, 5, configId);
    service.reqItemEquipProp({ id: 5, configId });
    return requests.to(Commands.C1700).length;
  };

  it.each([
    [11, []],
    [13, ['job']],
    [14, ['turn 1']],
    [15, ['level 70']],
  ])('%i: %j', (configId, refusals) => {
    expect([wear(configId), heard]).toEqual([refusals.length === 0 ? 1 : 0, refusals]);
  });

  it('waits while a piece of the special set can’t be worn yet', () => {
    const wait = vi.spyOn(EquipSuitModel.ins(), 'getCdById').mockReturnValue(1550);
    expect([wear(16), heard]).toEqual([0, ['该装备1.6秒后才可穿戴']]);
    wait.mockRestore();
  });

  it('asks before it replaces or takes off what something was melted into', () => {
    const worn = Object.assign(put(0, 1, 9, 12), { mergeData: FATE });
    expect(wear(11)).toBe(0);
    asked[0][1]();
    expect([asked[0][0], requests.to(Commands.C1700).length]).toEqual([
      '是否继承融合【石】，否则无法替换',
      1,
    ]);
    service.reqItemUnloadEquip(worn);
    for (let slot = 2; slot < 50; slot++) put(1, slot, 100 + slot, 1);
    expect(asked[1][0]).toBe('需要拆分【石】才可卸下，是否拆分并卸下？<br>拆分将消耗220金币');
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
    // A piece with a jade in it is replaced like any other.
    worn.mergeData = '[[1,1,1]]';
    expect([wear(11), asked.length]).toEqual([2, 2]);
  });

  it('shows where a piece went, and forgets one that was refused', () => {
    const seen: unknown[] = [];
    itemHooks.wearing.add((isComing) => seen.push(isComing));
    itemHooks.worn.add(({ entry }, window) => seen.push([entry, window]));
    wear(16);
    receive(Commands.C1700, (bytes) => bytes.writeByte(1));
    receive(Commands.C1700, (bytes) => bytes.writeByte(0).writeInt32(16));
    receive(Commands.C1700, (bytes) => bytes.writeByte(0).writeInt32(12));
    expect(seen).toEqual([68, 0, [16, 604]]);
    expect(heard).toContain('error 1700 1');
    expect(heard).toContain('tab');
  });
});

test('a sorted container is asked for anew, whatever came of it', () => {
  receive(Commands.C1709, (bytes) => bytes.writeUint8(3).writeUint8(1));
  expect(requests.to(Commands.C1712)).toEqual([[1]]);
});

test('one scroll is used while it takes the player away, however often he asks; potions as often as he wants', () => {
  put(1, 1, 101, SCROLL, 5);
  put(1, 2, 102, POTION, 5);
  for (const item of [101, 101, 102, 102]) service.reqUseItem(item);
  const used = () => requests.to(Commands.C1710).map(([item]) => item);
  expect(used()).toEqual([101, 102, 102]);
  receive(Commands.C1710, (bytes) => bytes.writeUint8(0).writeUint32(SCROLL));
  service.reqUseItem(101);
  expect(used()).toEqual([101, 102, 102, 101]);
});

test('refused moves say why', () => {
  receive(Commands.C1706, (bytes) => bytes.writeUint8(2));
  receive(Commands.C1702, (bytes) => bytes.writeUint8(1));
  expect([say.mock.lastCall, heard[2]]).toEqual([['当前物品禁止存放至仓库'], 'error 1702 1']);
});

test.each([
  [{ shopType: 2, cost: 2 }, { ingot: 20 }, 0, false],
  [{ shopType: 2, cost: 2 }, { ingot: 21 }, 0, true],
  [{ shopType: 1, cost: 2 }, { gold: 20 }, 0, true],
  [{ shopType: 1, cost: 2 }, { gold: 20 }, 49, false],
])('scrolls of %j are bought with %j and %i full cells: %j', (offer, money, full, isBought) => {
  Object.assign(SettingModel.ins().data, { autoBuyGoHome: true, autoBuyGoHomeValue: 10 });
  Object.assign(RoleModel.ins().info, money);
  for (let slot = 1; slot <= full; slot++) put(1, slot, slot, 1);
  vi.spyOn(ShopModel.ins(), 'getShopByItemID').mockImplementation(
    (entry) => ({ id: 4, entry, costType: 1, ...offer }) as ShopOffer,
  );
  expect([service.checkAutoBuyItem(SCROLL), service.checkAutoBuyItem(POTION)]).toEqual([isBought, false]);
});
