import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { BagBinder } from '../../../gen/Bag';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { ShopModel, type ShopOffer } from '../../../model/trade/ShopModel';
import { ShopService } from '../../../model/trade/ShopService';
import { Commands } from '../../../net/Commands';
import { contribute } from './contribute';
import { DrawService } from './DrawService';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';
import type { HeroDrawWin } from './HeroDrawWin';
import type { HuanHeroRewardWin } from './HuanHeroRewardWin';

const TOKEN = 31;
const CARD = 41;
const hero = (index: number) => ({
  ...{
    index,
    name: `h${index}`,
    quality: 1,
    signs: 1,
    skill: 0,
    heroModel: 1,
    weapon: 1,
    positionDes: '',
    icon: 1,
  },
});
const tables = {
  HeroInfo: { 5: hero(5), 6: hero(6) },
  HeroZhaoHuanCost: { 1: { item: [TOKEN, 1] }, 2: { item: [TOKEN, 5] } },
  ItemCfg: {
    [TOKEN]: { entry: TOKEN, name1: '令' },
    [CARD]: { entry: CARD, name1: '契', type: 0, subtype: 19, useParams: [5, 50, 3] },
    50: { entry: 50, name1: '魂' },
  },
};
const { WINDOW_HUANGSHENG_DRAW, WINDOW_HUAN_SHEN_ALERT, WINDOW_HUAN_SHEN_REWARD_ALERT } = GConst;
const windows = () => WindowManager.ins();
const run = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 20) Clock.step(20);
};
const companion = (id: number) => receive(Commands.C2654, (bytes) => bytes.writeInt32(id));
const rewards = (list: number[][]) =>
  receive(Commands.C2651, (bytes) => bytes.writeUTFString(JSON.stringify(list)));
const shownItems = () => {
  const { m_rewardList: list } = (windows().getView(WINDOW_HUAN_SHEN_REWARD_ALERT) as HuanHeroRewardWin).view;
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
  vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, sure) => sure.call(owner));
  requests = recordRequests();
  windows().closeAll();
  service.huanShenIdList.length = 0;
  HeroModel.ins().heroAry.splice(0, Infinity, { id: 6 } as HeroVo);
  GConst.MY_LOGIN_INFO.serverTime = 1000;
  Object.assign(RoleModel.ins().info, { zslevel: 1, gold: 500 });
  model.callFreeTime = 2000;
  put(BagModel.ID_PACK, 1, 900, TOKEN, 2);
});

it('shows one companion after the other, and then what came with them', () => {
  registries.windows.get(WINDOW_HUAN_SHEN_ALERT);
  service.draw(DrawKind.multi);
  for (const id of [5, 6, 5]) companion(id);
  expect([windows().isShow(WINDOW_HUAN_SHEN_ALERT), [...service.huanShenIdList]]).toEqual([true, [6, 5]]);
  const isListed = () => windows().isShow(WINDOW_HUAN_SHEN_REWARD_ALERT);
  // Companion 5 came with this draw: its first card stays one, the second becomes what it is worth.
  rewards([
    [CARD, 1],
    [CARD, 1],
    [TOKEN, 2],
  ]);
  expect(isListed()).toBe(false);
  const show = windows().getView(WINDOW_HUAN_SHEN_ALERT);
  for (let i = 0; i < 3; i++) (show as unknown as HeroDrawWin).view.raise('click');
  expect([windows().isShow(WINDOW_HUAN_SHEN_ALERT), isListed()]).toEqual([false, true]);
  run(300);
  expect(shownItems()).toEqual([
    [CARD, 1],
    [50, 3],
    [TOKEN, 2],
  ]);
});

it('draws once for a double click, and buys what is missing before it draws', () => {
  windows().openWindow(WINDOW_HUANGSHENG_DRAW);
  const { view } = windows().getView(WINDOW_HUANGSHENG_DRAW) as HeroDrawWin;
  expect([view.m_cost1.text, view.m_cost2.text, view.m_time.visible]).toEqual(['2/1', '2/5', true]);
  view.m_drawBtn1.click();
  view.m_drawBtn1.click();
  expect(requests.to(Commands.C2651)).toEqual([[1, 0, 0, 0]]);
  run(5100);

  const buy = vi.fn();
  vi.spyOn(ShopModel.ins(), 'getShopByItemID').mockReturnValue({
    id: 9,
    entry: TOKEN,
    shopType: 1,
    costType: 1,
    cost: 20,
  } as ShopOffer);
  vi.spyOn(ShopService.ins(), 'onsendBuyItem').mockImplementation(buy);
  view.m_drawBtn2.click();
  expect(buy).toHaveBeenCalledWith(9, 3);
  receive(Commands.C2710, (bytes) => bytes.writeUTFString('{}'));
  expect(requests.to(Commands.C2651)).toHaveLength(1);
  put(BagModel.ID_PACK, 1, 900, TOKEN, 5);
  expect(model.takeWaiting()).toBe(DrawKind.multi);
  expect(model.takeWaiting()).toBe(DrawKind.none);
});

it('is free from the very second on, for those who were reborn', () => {
  const isFree = (at: number, zslevel = 1) => {
    model.callFreeTime = at;
    RoleModel.ins().info.zslevel = zslevel;
    return model.isFree(DrawKind.single);
  };
  expect([isFree(1001), isFree(1000), isFree(0), isFree(0, 0)]).toEqual([false, true, true, false]);
});
