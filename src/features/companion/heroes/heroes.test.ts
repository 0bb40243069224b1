import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Clock, Stage } from '../../../engine';
import type { UI_CostButton } from '../../../gen/Hero';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { getChooseHeroList, getTabAllHero } from '../../../model/companion/heroLists';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SkillService } from '../../../model/skill/SkillService';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import type { HeroCardNode } from './HeroCardNode';
import type { HeroCardUpAlert } from './HeroCardUpAlert';
import { HeroCardWin } from './HeroCardWin';
import type { HeroStarPanel } from './HeroStarPanel';
import { HeroWin } from './HeroWin';
import type { HeroZhenWei } from './HeroZhenWei';

const [PHOENIX, TURTLE, STONE] = [11, 12, 13];
const SOUL = 7;
const info = (index: number, quality2: number, order: number) => ({
  ...{ index, name: `幻${index}`, quality: quality2, quality2, signs: 1, order, skill: index * 100, show: 1 },
  ...{ icon: 1, heroModel: 1, weapon: 0, maxStar: 1, positionDes: '', item: [], special: '' },
});
const stars = (id: number, grow: number) =>
  [0, 1].map((star) => [
    id * 100 + star,
    { skill: id * 100 + star, skillLevel: star + 1, skill2: 0, grow, cost: star === 0 ? [[SOUL, 2]] : [] },
  ]);
const slot = (index: number, type: number, open: number[], change: number, item: number[] = []) => ({
  ...{ index, type, open, change, item },
});
const level = (one: number, exp: number, heroLevel: number) => ({
  ...{ level: one, exp, heroLevel, hurt: 15 * one, hp: 101 },
});
const material = (Params: number[]) => ({ Params });

serveTables({
  HeroInfo: { 11: info(11, 3, 1), 12: info(12, 2, 2), 13: info(13, 2, 3) },
  HeroStar: Object.fromEntries([PHOENIX, TURTLE, STONE].flatMap((id) => stars(id, 10_000))),
  HeroLevel: { 1: level(1, 100, 1), 2: level(2, 200, 1), 3: level(3, 300, 40), 4: level(4, 400, 40) },
  HeroPosition: {
    1: slot(1, 0, [0, 1], 5000),
    2: slot(2, 1, [2, 60], 5000),
    3: slot(3, 2, [0, 1], 5000, [SOUL, 1]),
    4: slot(4, 3, [0, 1], 5000),
  },
  HeroCard: { 1100: { hp: 10 }, 1101: { hp: 25 }, 1200: { hp: 5 } },
  CommonParams: { 67: material([3, 10_000]), 68: material([2, 1000]), 69: material([1, 100]) },
  PlayerBattleNum: { 1: { id: 1, name2: 'hp', sign: 'hp', isPer2: 0 } },
  Lang: {
    hp: { des: '生命' },
    hero_tips4: { des: '先获得' },
    hero_tips8: { des: '要{0}级' },
    huanshen_pattern0: { des: '跟随' },
    huansheng_shangzhen: { des: '用旗' },
  },
  ItemCfg: Object.fromEntries(
    [1, 2, 3, SOUL].map((entry) => [entry, { entry, name1: '物', type: 0, quality: 1 }]),
  ),
});
bindCells('Bag', 'Hero');

const requests = recordRequests();
const events: unknown[] = [];
const gains: number[] = [];
const told: string[] = [];
notices.tip = (text) => told.push(text);
const listener = {};
Observer.ins().register(HeroEvent.ON_HERO_ZHENG_BACK, listener, (place) => events.push(place));
Observer.ins().register(HeroEvent.HURT_GAINED, listener, (gain) => gains.push(gain));
Observer.ins().register(HeroEvent.ON_HERO_LEVEL_INFO, listener, (hasRisen) => events.push(hasRisen));

const tellLevel = (one: number, exp: number) =>
  receive(Commands.C2646, (bytes) => bytes.writeInt32(one).writeInt32(exp));
const tell = (command: Commands, data: unknown) =>
  receive(command, (bytes) => bytes.writeUTFString(JSON.stringify(data)));
const answer = (command: Commands, result: number) => receive(command, (bytes) => bytes.writeByte(result));
const tellFormation = (pos: number[][], state = 1) => tell(Commands.C2644, { pos, state });
const numbers = (...values: number[]) => [...new Uint8Array(new Int32Array(values).buffer)];

let model: HeroModel;

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  model = new HeroModel();
  vi.spyOn(HeroModel, 'ins').mockReturnValue(model);
  model.initMaters();
  Object.assign(RoleModel.ins().info, { level: 10, zslevel: 0, job: 1 });
  GConst.MYJOB = 1;
  HeroService.ins();
  requests.clear();
  for (const list of [events, gains, told]) list.length = 0;
});

it('keeps who stands where, whatever order the reports come in', () => {
  tell(Commands.C2642, { card: [[PHOENIX, 0]] });
  expect(model.getHeroSInfo(PHOENIX)).toMatchObject({ skillId: 0, star: 0, cardStar: 0 });
  tell(Commands.C2640, {
    star: [
      [PHOENIX, 1, 900],
      [TURTLE, 0, 400],
      [99, 1, 1],
    ],
  });
  expect(model.heroAry.map(({ id, skillId }) => [id, skillId])).toEqual([
    [PHOENIX, 1101],
    [TURTLE, 1200],
  ]);
  tellFormation([
    [1, PHOENIX],
    [4, 0],
  ]);
  expect(SkillModel.ins().learned.heroList.has(1101)).toBe(true);
  tellFormation([[2, PHOENIX]]);
  expect([1, 2, 4].map((place) => [model.getZhengId(place), model.getIsOpenZhen(place)])).toEqual([
    [0, true],
    [PHOENIX, true],
    [0, true],
  ]);
  expect(getChooseHeroList(0, 1).map(({ id }) => id)).toEqual([TURTLE]);
  expect(getTabAllHero().map(({ tabQue, subList }) => [tabQue, subList.map(({ heroId }) => heroId)])).toEqual(
    [
      [3, [PHOENIX]],
      [2, [TURTLE, STONE]],
    ],
  );
  receive(Commands.C2644, (bytes) => bytes.writeUTFString('null'));
  expect([model.getZhengId(2), SkillModel.ins().learned.heroList.size]).toEqual([PHOENIX, 0]);
});

it('lets two companions change places between two plans, however late the answers come', () => {
  tell(Commands.C2640, {
    star: [
      [PHOENIX, 0, 5],
      [TURTLE, 0, 5],
    ],
  });
  tellFormation([
    [1, PHOENIX],
    [2, TURTLE],
  ]);
  const { plans } = SkillModel.ins();
  const plan = vi.spyOn(plans, 'getHeroSkillSetByType').mockReturnValue([1200, 1100, 0]);
  Observer.ins().notify(SkillEvent.PLAN_CHOSEN);
  for (let i = 0; i < 5; i++) Clock.step(100);
  plan.mockRestore();
  const stands: Record<number, number> = { 1: PHOENIX, 2: TURTLE };
  for (const [slot, , , , id] of requests.to(Commands.C2645)) {
    stands[slot] = id;
    answer(Commands.C2645, 1);
  }
  expect(stands).toEqual({ 1: TURTLE, 2: PHOENIX });
});

it('lets a companion who fights cast the skill of its new star at once', () => {
  const keys = vi.spyOn(SkillService.ins(), 'correctingSkill').mockImplementation(() => {});
  tell(Commands.C2640, { star: [[PHOENIX, 0, 5]] });
  tellFormation([[1, PHOENIX]]);
  expect(model.skillIds).toEqual([1100]);
  keys.mockClear();
  for (let times = 0; times < 2; times++) tell(Commands.C2640, { star: [[PHOENIX, 1, 9]] });
  expect([model.skillIds, keys.mock.calls]).toEqual([[1101], [[1]]]);
  keys.mockRestore();
});

it('adds up each share on its own, and celebrates only a rise of damage', () => {
  tell(Commands.C2640, {
    star: [
      [PHOENIX, 0, 5],
      [TURTLE, 0, 6],
    ],
  });
  tellFormation([
    [1, PHOENIX],
    [4, TURTLE],
  ]);
  expect(model.getZhengAttvo()).toMatchObject({ has: true, hp: 100, hurtValue: 15, grow: 10_000 });
  expect([gains, model.getZhengFight()]).toEqual([[], 11]);
  tellFormation([[2, TURTLE]]);
  expect(gains).toEqual([15]);
  tellFormation([
    [1, 0],
    [2, 0],
  ]);
  expect(model.hurtValue).toBe(0);
});

it('adds more damage at once when the server reports only a new level', () => {
  tell(Commands.C2640, { star: [[PHOENIX, 0, 5]] });
  tellFormation([[1, PHOENIX]]);
  tellLevel(2, 0);
  expect([model.hurtValue, gains]).toEqual([30, [15]]);
});

it.each([
  ['up to the gate of the player level', 10, 0, 1, 3],
  ['what a level already has counts', 10, 50, 1, 3],
  ['all of the bag when that is less', 2, 0, 1, 2],
  ['nothing beyond the gate', 10, 0, 3, 0],
  ['one when they hold more than the gate has let them use', 10, 900, 1, 1],
])('uses as many materials as bring something: %s', (_case, owned, exp, one, count) => {
  vi.spyOn(BagModel.ins(), 'getItemCount').mockReturnValueOnce(owned);
  expect(model.getUpUseNum(0, 1, 100, exp, one)).toBe(count);
});

it('gives experience back in materials, the greatest first', () => {
  expect(model.getReturnExpAry(12_345)).toEqual([
    [3, 1],
    [2, 2],
    [1, 3],
  ]);
  expect([model.getHeroExpByLv(3), model.getNextHeroState()]).toEqual([300, 0]);
});

it('puts the skill of who comes into a fighting slot on its key', () => {
  const keys = vi.spyOn(SkillService.ins(), 'setQuickKey').mockImplementation(() => {});
  tell(Commands.C2640, { star: [[PHOENIX, 1, 5]] });
  const place = (index: number, id: number, result = 0) => {
    HeroService.ins().onReqShangZheng(index, id);
    answer(Commands.C2645, result);
  };
  place(2, PHOENIX);
  place(2, 0);
  place(4, PHOENIX);
  place(1, PHOENIX, 1);
  expect(keys.mock.calls).toEqual([
    [14, 1101, 2],
    [14, 0, 0],
  ]);
  expect(events).toEqual([2, -1, -1]);
  expect(requests.to(Commands.C2645)[0]).toEqual(numbers(2, PHOENIX));

  keys.mockClear();
  for (const slot of [1, 2, 3]) HeroService.ins().onReqShangZheng(slot, PHOENIX);
  for (const result of [0, 1, 0, 0]) answer(Commands.C2645, result);
  expect(keys.mock.calls.map(([key]) => key)).toEqual([1, 3].map((slot) => model.heroSkillPos[slot - 1]));
  keys.mockRestore();
});

it('tells of a rise only after it was asked for, and of a mode only when it changes', () => {
  tellLevel(0, 0);
  expect(model.heroLv).toBe(1);
  tellLevel(2, 0);
  HeroService.ins().onUpLevel(0, 1);
  tellLevel(2, 50);
  tellLevel(3, 0);
  expect(events).toEqual([false, false, false, true]);
  tellFormation([], 2);
  expect(told).toEqual([]);
  tellFormation([], 0);
  expect(told).toEqual(['跟随']);
});

it('opens at the page that is asked for, else at one where something can be done', () => {
  const open = (data: unknown) => {
    const window = new HeroWin();
    Object.assign(window, { data });
    window.show();
    const page = window.view.m_c1.selectedIndex + 1;
    window.hideImmediately();
    return page;
  };
  expect([open(null), open({ tab: 3 }), open({ tab: -2 })]).toEqual([1, 3, 1]);
  tell(Commands.C2640, { star: [[PHOENIX, 0, 5]] });
  tellFormation([[1, PHOENIX]]);
  put(BagModel.ID_PACK, 1, 1, SOUL, 2);
  expect([open(null), open({ tab: 0 })]).toEqual([2, 2]);
});

it('shows what each slot waits for, and raises a star once everything is there', () => {
  const obtain = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  put(BagModel.ID_PACK, 1, 1, SOUL, 1);
  tell(Commands.C2640, {
    star: [
      [PHOENIX, 0, 5],
      [TURTLE, 0, 5],
    ],
  });
  tellFormation([[1, TURTLE]]);
  const window = new HeroWin();
  window.show();
  const { m_hero1, m_hero2, m_hero3 } = window.view.m_infoView.m_hero;
  const places = [m_hero1, m_hero2, m_hero3] as HeroZhenWei[];
  expect(places.map((one) => [one.m_c1.selectedIndex, one.m_openDes.text])).toEqual([
    [2, ''],
    [0, '角色2转60级开启'],
    [0, '用旗'],
  ]);
  m_hero2.m_lockBtn.raise('click');
  m_hero3.m_lockBtn.raise('click');
  expect([told, requests.to(Commands.C2656)]).toEqual([['角色2转60级开启'], [numbers(3)]]);

  window.view.m_c1.selectedIndex = 1;
  const star = window.view.m_starView as HeroStarPanel;
  const cost = () => (star.m_costList.getItem(0) as UI_CostButton).m_numTxt.text;
  expect([star.checkMids, cost()]).toEqual([[SOUL], '1/2']);
  star.m_upBtn.raise('click');
  expect([obtain.mock.calls, requests.to(Commands.C2641)]).toEqual([[[SOUL]], []]);
  put(BagModel.ID_PACK, 1, 1, SOUL, 2);
  star.m_upBtn.raise('click');
  star.m_upBtn.raise('click');
  expect(requests.to(Commands.C2641)).toEqual([numbers(PHOENIX)]);
  // A refused one can be asked for again.
  receive(Commands.C2641, (bytes) => bytes.writeInt32(1));
  star.m_upBtn.raise('click');
  expect(requests.to(Commands.C2641)).toHaveLength(2);
  receive(Commands.C2641, (bytes) => bytes.writeInt32(0));
  tell(Commands.C2640, { star: [[PHOENIX, 1, 50]] });
  star.m_upBtn.raise('click');
  expect([star.m_c2.selectedIndex, requests.to(Commands.C2641).length]).toEqual([0, 2]);
  for (let gone = 0; gone < 320; gone += 20) Clock.step(20);
  expect(star.m_c2.selectedIndex).toBe(1);
  window.hideImmediately();
});

it('activates a card of an owned companion and raises it up to its star', () => {
  tell(Commands.C2640, { star: [[PHOENIX, 1, 5]] });
  const book = new HeroCardWin();
  book.show();
  const card = (index: number) => book.view.m_cardList.getItem(index) as HeroCardNode;
  const look = (index: number) => {
    card(index).m_kong.raise('click');
    return (Root.topWindow as HeroCardUpAlert).view;
  };
  const shown = ({ m_c1, m_level1, m_attr1 }: HeroCardUpAlert['view']) => [
    m_c1.selectedIndex,
    m_level1.text,
    m_attr1.text,
  ];
  expect([card(0).m_c2.selectedIndex, card(0).m_mode.grayed, card(1).m_c2.selectedIndex]).toEqual([
    1,
    true,
    0,
  ]);
  expect(shown(look(1))).toEqual([3, '0', '5']);
  (Root.topWindow as HeroCardUpAlert).view.m_upBtn.raise('click');
  expect([told, requests.to(Commands.C2643)]).toEqual([['先获得'], []]);
  const alert = look(0);
  expect(shown(alert)).toEqual([0, '0', '10']);
  alert.m_upBtn.raise('click');
  expect(requests.to(Commands.C2643)).toEqual([numbers(PHOENIX)]);
  answer(Commands.C2643, 0);
  tell(Commands.C2642, { card: [[PHOENIX, 0]] });
  expect([shown(alert), card(0).m_mode.grayed]).toEqual([[1, '10', '25'], false]);
  tell(Commands.C2642, { card: [[PHOENIX, 1]] });
  answer(Commands.C2643, 0);
  expect([Root.topWindow, model.getTujianAttVo().hp]).toEqual([book, 25]);
  // The answer may also come before the cards.
  tell(Commands.C2640, { star: [[PHOENIX, 2, 5]] });
  look(0);
  answer(Commands.C2643, 0);
  expect(Root.topWindow).not.toBe(book);
  tell(Commands.C2642, { card: [[PHOENIX, 2]] });
  expect(Root.topWindow).toBe(book);
  // A broken record doesn't fill the page with stars.
  tell(Commands.C2642, { card: [[PHOENIX, 2_000_000]] });
  expect(card(0).m_starList.numItems).toBeLessThan(100);
  book.hideImmediately();
});
