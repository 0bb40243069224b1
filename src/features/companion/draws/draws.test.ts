/*
 * Checks the draws from outside: the tests click buttons, feed in server messages and read the
 * requests, windows and lists that result. Tables, messages and the shop are replaced by test
 * data, while the windows, `DrawService` and `HeroDrawModel` are real. These instances are shared
 * by the tests, so `beforeEach` resets state such as the bag, the queue of new companions and the
 * list of owned ones.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { BagBinder } from '../../../gen/Bag';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { RoleModel } from '../../../model/role/RoleModel';
import { ShopModel, type ShopOffer } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { Commands } from '../../../net/Commands';
import { contribute } from './contribute';
import { DrawService } from './DrawService';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';
import type { HeroDrawWin } from './HeroDrawWin';
import type { HuanHeroRewardWin } from './HuanHeroRewardWin';

/** The item that a draw costs. */
const TOKEN = 31;
/** The card that brings companion 5, or 3 `SHARD`s if the player has that companion. */
const CARD = 41;
const SHARD = 50;

const companionRow = (index: number) => ({
  index,
  name: `h${index}`,
  quality: 1,
  signs: 1,
  skill: 0,
  heroModel: 1,
  weapon: 1,
  positionDes: '',
  icon: 1,
});
const tables = {
  HeroInfo: { 5: companionRow(5), 6: companionRow(6) },
  HeroZhaoHuanCost: { 1: { item: [TOKEN, 1] }, 2: { item: [TOKEN, 5] } },
  ItemCfg: {
    [TOKEN]: { entry: TOKEN, name1: '令' },
    [CARD]: { entry: CARD, name1: '契', type: 0, subtype: 19, useParams: [5, SHARD, 3] },
    [SHARD]: { entry: SHARD, name1: '魂' },
  },
};
const { WINDOW_HUANGSHENG_DRAW, WINDOW_HUAN_SHEN_ALERT, WINDOW_HUAN_SHEN_REWARD_ALERT } = GConst;
const windows = () => WindowManager.ins();

/**
 * Time passes in steps of 20 ms, so that a timer started by another one can still run within the
 * same call. A number between two steps is rounded up: 50 takes three steps.
 */
const run = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 20) Clock.step(20);
};

const receiveCompanion = (id: number) => receive(Commands.C2654, (bytes) => bytes.writeInt32(id));
const receiveItems = (list: number[][]) =>
  receive(Commands.C2651, (bytes) => bytes.writeUTFString(JSON.stringify(list)));

/** The items in the window of drawn items, each with its number. */
const shownItems = () => {
  const list = (windows().getView(WINDOW_HUAN_SHEN_REWARD_ALERT) as HuanHeroRewardWin).view.m_rewardList;
  return Array.from({ length: list.numItems }, (_, i) => {
    const { info } = list.getItem(i) as unknown as { info: { configId: number; num: number } };
    return [info.configId, info.num];
  });
};

serveTables(tables);
bindCells('Hero', 'HeroDraw', 'Bag');
BagBinder.bindAll();
contribute();
const service = DrawService.ins();
const model = HeroDrawModel.ins();
let requests: ReturnType<typeof recordRequests>;

beforeEach(() => {
  serveTables(tables);
  // Each confirmation is accepted at once, so a click that offers a purchase has made it when
  // `click` returns.
  vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, sure) => sure.call(owner));
  requests = recordRequests();
  windows().closeAll();
  service.huanShenIdList.length = 0;
  // The contents change in place, so code that holds the array sees them. The player owns only
  // companion 6, which makes companion 5 new.
  HeroModel.ins().heroAry.splice(0, Infinity, { id: 6 } as HeroVo);
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  Object.assign(RoleModel.ins().info, { zslevel: 1, gold: 500 });
  // The server time is 1000, so no draw is free yet. Two tokens in the bag pay for a single draw,
  // but a draw of several lacks three.
  model.callFreeTime = 2000;
  put(BagModel.ID_PACK, 1, 900, TOKEN, 2);
});

it('shows the new companions one by one, and then the drawn items', () => {
  registries.windows.get(WINDOW_HUAN_SHEN_ALERT);
  service.draw(DrawKind.multi);
  for (const id of [5, 6, 5]) receiveCompanion(id);
  expect([windows().isShow(WINDOW_HUAN_SHEN_ALERT), [...service.huanShenIdList]]).toEqual([true, [6, 5]]);
  const isListOpen = () => windows().isShow(WINDOW_HUAN_SHEN_REWARD_ALERT);
  receiveItems([
    [CARD, 1],
    [CARD, 1],
    [TOKEN, 2],
  ]);
  expect(isListOpen()).toBe(false);
  const show = windows().getView(WINDOW_HUAN_SHEN_ALERT);
  // The first click shows companion 6, the second companion 5 again, and the third finds the queue
  // empty and opens the list. The cast only gives access to `view`.
  for (let i = 0; i < 3; i++) (show as unknown as HeroDrawWin).view.raise('click');
  expect([windows().isShow(WINDOW_HUAN_SHEN_ALERT), isListOpen()]).toEqual([false, true]);
  run(300);
  // Companion 5 is new: its first card stays, and only the second one turns into shards.
  expect(shownItems()).toEqual([
    [CARD, 1],
    [SHARD, 3],
    [TOKEN, 2],
  ]);
});

it('draws only once for a double click, and buys missing items before it draws', () => {
  windows().openWindow(WINDOW_HUANGSHENG_DRAW);
  const { view } = windows().getView(WINDOW_HUANGSHENG_DRAW) as HeroDrawWin;
  expect([view.m_cost1.text, view.m_cost2.text, view.m_time.visible]).toEqual(['2/1', '2/5', true]);
  view.m_drawBtn1.click();
  // The bag holds two tokens, enough for both clicks: the block on a second draw, not the price,
  // must stop this one.
  view.m_drawBtn1.click();
  expect(requests.to(Commands.C2651)).toEqual([[1, 0, 0, 0]]);
  // The first draw isn't answered. It blocks the next one for 5 seconds.
  run(5100);

  const buy = vi.fn();
  const offer = { id: 9, entry: TOKEN, shopType: 1, costType: 1, cost: 20 } as ShopOffer;
  vi.spyOn(ShopModel.ins(), 'getShopByItemID').mockReturnValue(offer);
  vi.spyOn(ShopService.ins(), 'onsendBuyItem').mockImplementation(buy);
  view.m_drawBtn2.click();
  // Five tokens are needed and two are there, so three are bought, for 3 × 20 = 60.
  expect(buy).toHaveBeenCalledWith(9, 3);
  // The shop answers before the bought items arrive: the draw still waits.
  receive(Commands.C2710, (bytes) => bytes.writeUTFString('{}'));
  expect(requests.to(Commands.C2651)).toHaveLength(1);
  const bought = put(BagModel.ID_PACK, 1, 900, TOKEN, 5);
  expect(model.takeWaiting()).toBe(DrawKind.multi);
  expect(model.takeWaiting()).toBe(DrawKind.none);
  // The arrival must be announced: as long as `comingItem` holds the token and its ten seconds
  // run, the next click would bring a tip instead of a purchase.
  Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[bought, true]]);
  put(BagModel.ID_PACK, 1, 900, TOKEN, 1);
  view.m_drawBtn2.click();
  expect(buy).toHaveBeenCalledTimes(2);
  // While the bought items are on their way, the player can't buy more, even if he opens the window again.
  view.m_drawBtn2.click();
  // Closing forgets the waiting draw but not `comingItem`, so the block outlasts the window.
  windows().closeWindow(WINDOW_HUANGSHENG_DRAW);
  windows().openWindow(WINDOW_HUANGSHENG_DRAW);
  view.m_drawBtn2.click();
  expect(buy).toHaveBeenCalledTimes(2);
});

it('offers the free draw from its exact second on, and only to reincarnated players', () => {
  const isFree = (freeAt: number, reincarnation = 1) => {
    model.callFreeTime = freeAt;
    RoleModel.ins().info.zslevel = reincarnation;
    return model.isFree(DrawKind.single);
  };
  // It is 1000 now. A time of 1001 is still ahead, 1000 itself counts as reached, and at
  // reincarnation level 0 even a time of 0 gives nothing.
  expect([isFree(1001), isFree(1000), isFree(0), isFree(0, 0)]).toEqual([false, true, true, false]);
});
