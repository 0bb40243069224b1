/*
 * Runs the companions' model, services and windows together on small tables and a recorded
 * connection. The tables and cells are set up once, and a new `HeroModel` takes the place of the
 * singleton before each test. The tests play the server with the `receive…` helpers and `answer`,
 * then look at model values, the bytes of requests, events or the controls of a window. Many
 * expected numbers come straight from the tables, so a change to a row can break several tests.
 */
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
import { HeroWin } from './HeroWin';

/** Ids of three companions in the tables below. */
const PHOENIX = 11;
const TURTLE = 12;
const STONE = 13;
/** The item that stars and slots cost. */
const SOUL = 7;

/**
 * The skill is `index * 100`, so a skill id tells its owner: 1100 belongs to companion 11.
 * `quality2` fills both quality fields.
 */
const companionRow = (index: number, quality2: number, order: number) => ({
  index,
  name: `幻${index}`,
  quality: quality2,
  quality2,
  signs: 1,
  order,
  skill: index * 100,
  show: 1,
  icon: 1,
  heroModel: 1,
  weapon: 0,
  maxStar: 1,
  positionDes: '',
  item: [],
  special: '',
});
/** The rows of a companion's two stars. The second star costs two souls. */
const starRows = (id: number, grow: number) =>
  [0, 1].map((star) => [
    id * 100 + star,
    { skill: id * 100 + star, skillLevel: star + 1, skill2: 0, grow, cost: star === 0 ? [[SOUL, 2]] : [] },
  ]);
/**
 * `open` holds two thresholds, which the text for slot 2 shows as 2 and 60. `item`, if not empty,
 * is the id and number of the item that the slot costs.
 */
const slotRow = (index: number, type: number, open: number[], item: number[] = []) => ({
  index,
  type,
  open,
  change: 5000,
  item,
});
/** `heroLevel` is the level that the player needs before his companions can go beyond this one. */
const levelRow = (level: number, exp: number, heroLevel: number) => ({
  level,
  exp,
  heroLevel,
  hurt: 15 * level,
  hp: 101,
});
const materialRow = (item: number, exp: number) => ({ Params: [item, exp] });

// Stars and cards are keyed by `id * 100 + star`: 1101 is star 1 of companion 11, and its card
// gives 25 health instead of the 10 of star 0. The materials 3, 2 and 1 are worth 10,000, 1000 and
// 100 experience.
serveTables({
  HeroInfo: { 11: companionRow(11, 3, 1), 12: companionRow(12, 2, 2), 13: companionRow(13, 2, 3) },
  HeroStar: Object.fromEntries([PHOENIX, TURTLE, STONE].flatMap((id) => starRows(id, 10_000))),
  HeroLevel: {
    1: levelRow(1, 100, 1),
    2: levelRow(2, 200, 1),
    3: levelRow(3, 300, 40),
    4: levelRow(4, 400, 40),
  },
  HeroPosition: {
    1: slotRow(1, 0, [0, 1]),
    2: slotRow(2, 1, [2, 60]),
    3: slotRow(3, 2, [0, 1], [SOUL, 1]),
    4: slotRow(4, 3, [0, 1]),
  },
  HeroCard: { 1100: { hp: 10 }, 1101: { hp: 25 }, 1200: { hp: 5 } },
  CommonParams: { 67: materialRow(3, 10_000), 68: materialRow(2, 1000), 69: materialRow(1, 100) },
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
/** The arguments of `ON_HERO_ZHENG_BACK` and `ON_HERO_LEVEL_INFO`. */
const events: unknown[] = [];
/** The arguments of `HURT_GAINED`. */
const gains: number[] = [];
const shownNotices: string[] = [];
// Collects the notices instead of showing them, so that tests can compare their texts.
notices.tip = (text) => shownNotices.push(text);
const listener = {};
// The listeners are registered once and stay. Two kinds of event share `events`, where slots
// appear as numbers and level reports as booleans, in the order in which they came.
Observer.ins().register(HeroEvent.ON_HERO_ZHENG_BACK, listener, (slot) => events.push(slot));
Observer.ins().register(HeroEvent.HURT_GAINED, listener, (gain) => gains.push(gain));
Observer.ins().register(HeroEvent.ON_HERO_LEVEL_INFO, listener, (hasRisen) => events.push(hasRisen));

const receiveLevel = (level: number, exp: number) =>
  receive(Commands.C2646, (bytes) => bytes.writeInt32(level).writeInt32(exp));
const receiveJson = (command: Commands, data: unknown) =>
  receive(command, (bytes) => bytes.writeUTFString(JSON.stringify(data)));
const receiveStars = (...star: [id: number, star: number, power: number][]) =>
  receiveJson(Commands.C2640, { star });
const receiveCards = (...card: [id: number, star: number][]) => receiveJson(Commands.C2642, { card });
const receiveFormation = (pos: [slot: number, id: number][], state = 1) =>
  receiveJson(Commands.C2644, { pos, state });
/** Answers a request. Result 0 grants it. */
const answer = (command: Commands, result: number) => receive(command, (bytes) => bytes.writeByte(result));
/** The bytes of these numbers in a request. */
const bytesOf = (...values: number[]) => [...new Uint8Array(new Int32Array(values).buffer)];

let model: HeroModel;

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  model = new HeroModel();
  // Views and services ask `HeroModel.ins()` themselves. The spy hands them this new instance, so
  // no companion is left from the test before.
  vi.spyOn(HeroModel, 'ins').mockReturnValue(model);
  model.initMaters();
  // At level 10 the player doesn't reach the 60 of slot 2 or the 40 in the row of companion level
  // 3, so companions stop at level 3.
  Object.assign(RoleModel.ins().info, { level: 10, zslevel: 0, job: 1 });
  GConst.MYJOB = 1;
  HeroService.ins();
  requests.clear();
  // Empties the arrays in place, because the listeners hold on to these very arrays.
  for (const list of [events, gains, shownNotices]) list.length = 0;
});

it('combines the data about cards, stars and the formation, whatever comes first', () => {
  receiveCards([PHOENIX, 0]);
  // Cards alone don't give the player the companion, so it has no skill yet.
  expect(model.getHeroSInfo(PHOENIX)).toMatchObject({ skillId: 0, star: 0, cardStar: 0 });
  const unknownId = 99;
  // Id 99 has no row in `HeroInfo` and must not appear in `heroAry`. The star picks the skill:
  // 1101 for star 1 of PHOENIX, 1200 for star 0 of TURTLE.
  receiveStars([PHOENIX, 1, 900], [TURTLE, 0, 400], [unknownId, 1, 1]);
  expect(model.heroAry.map(({ id, skillId }) => [id, skillId])).toEqual([
    [PHOENIX, 1101],
    [TURTLE, 1200],
  ]);
  receiveFormation([
    [1, PHOENIX],
    [4, 0],
  ]);
  expect(SkillModel.ins().learned.heroList.has(1101)).toBe(true);
  // The message names just slot 2, but a companion can't stand in two slots, so slot 1 must become
  // empty.
  receiveFormation([[2, PHOENIX]]);
  expect([1, 2, 4].map((slot) => [model.getZhengId(slot), model.getIsOpenZhen(slot)])).toEqual([
    [0, true],
    [PHOENIX, true],
    [0, true],
  ]);
  // STONE isn't owned and PHOENIX is placed, which leaves TURTLE to choose.
  expect(getChooseHeroList(0, 1).map(({ id }) => id)).toEqual([TURTLE]);
  expect(getTabAllHero().map(({ tabQue, subList }) => [tabQue, subList.map(({ heroId }) => heroId)])).toEqual(
    [
      [3, [PHOENIX]],
      [2, [TURTLE, STONE]],
    ],
  );
  // Valid JSON without an object: the slots stay as they were, while the set of learned companion
  // skills ends up empty.
  receive(Commands.C2644, (bytes) => bytes.writeUTFString('null'));
  expect([model.getZhengId(2), SkillModel.ins().learned.heroList.size]).toEqual([PHOENIX, 0]);
});

it('exchanges two companions when the player changes the skill plan, even if the answers come late', () => {
  receiveStars([PHOENIX, 0, 5], [TURTLE, 0, 5]);
  receiveFormation([
    [1, PHOENIX],
    [2, TURTLE],
  ]);
  const { plans } = SkillModel.ins();
  // The plan wants skill 1200 first and 1100 second, which means TURTLE in slot 1 and PHOENIX in
  // slot 2, the reverse of the present formation.
  const plan = vi.spyOn(plans, 'getHeroSkillSetByType').mockReturnValue([1200, 1100, 0]);
  Observer.ins().notify(SkillEvent.PLAN_CHOSEN);
  // Lets half a second pass without an answer, so the requests must not depend on a quick reply.
  for (let i = 0; i < 5; i++) Clock.step(100);
  plan.mockRestore();
  const formation: Record<number, number> = { 1: PHOENIX, 2: TURTLE };
  // A request is two 32-bit numbers with the low byte first, so byte 0 is the slot and byte 4 the
  // companion. This works for the small ids used here.
  for (const [slot, , , , id] of requests.to(Commands.C2645)) {
    formation[slot] = id;
    // Even a refusal closes the oldest open request, so none is left waiting.
    answer(Commands.C2645, 1);
  }
  expect(formation).toEqual({ 1: TURTLE, 2: PHOENIX });
});

it('gives a fighting companion the skill of its new star at once', () => {
  const correctKey = vi.spyOn(SkillService.ins(), 'correctingSkill').mockImplementation(() => {});
  receiveStars([PHOENIX, 0, 5]);
  receiveFormation([[1, PHOENIX]]);
  expect(model.skillIds).toEqual([1100]);
  // Forgets the calls from the set-up, so that those caused by the new star are counted alone.
  correctKey.mockClear();
  // The second, equal message changes no skill, so one correction is expected and not two.
  for (let times = 0; times < 2; times++) receiveStars([PHOENIX, 1, 9]);
  expect([model.skillIds, correctKey.mock.calls]).toEqual([[1101], [[1]]]);
  correctKey.mockRestore();
});

it('rounds the share of each companion before it sums up, and announces damage only when it grows', () => {
  receiveStars([PHOENIX, 0, 5], [TURTLE, 0, 6]);
  receiveFormation([
    [1, PHOENIX],
    [4, TURTLE],
  ]);
  // Each companion gives half of its 101 health.
  expect(model.getZhengAttvo()).toMatchObject({ has: true, hp: 100, hurtValue: 15, grow: 10_000 });
  // The first formation raises the damage from 0 to 15 without an announcement. The fight value is
  // the sum of both powers, 5 + 6.
  expect([gains, model.getZhengFight()]).toEqual([[], 11]);
  // PHOENIX stays in slot 1, as slots that a message doesn't name are kept. TURTLE moves from slot
  // 4 to slot 2 and now fights, so the damage rises from 15 to 30.
  receiveFormation([[2, TURTLE]]);
  expect(gains).toEqual([15]);
  receiveFormation([
    [1, 0],
    [2, 0],
  ]);
  expect(model.hurtValue).toBe(0);
});

it('adds the damage of a new level at once', () => {
  receiveStars([PHOENIX, 0, 5]);
  receiveFormation([[1, PHOENIX]]);
  // Level 2 gives 15 * 2 = 30 damage. No new formation message is needed for the gain of 15.
  receiveLevel(2, 0);
  expect([model.hurtValue, gains]).toEqual([30, [15]]);
});

// From level 1 to level 3 the companions need 100 + 200 = 300 experience, which is three materials
// of 100. With 50 already there, 250 are left, and 2.5 is rounded up to 3.
it.each([
  { name: "as many as lead to the highest level that the player's level allows", owned: 10, count: 3 },
  { name: 'less the experience that the companions already have, rounded up', owned: 10, exp: 50, count: 3 },
  { name: 'all that the player has, if that is less', owned: 2, count: 2 },
  { name: 'none at the highest allowed level', owned: 10, level: 3, count: 0 },
  { name: 'one if the companions have more experience than they need', owned: 10, exp: 900, count: 1 },
])('uses many materials at once: $name', ({ owned, exp = 0, level = 1, count }) => {
  // Replaces the answer to the first question about the count; any further one would read the real
  // bag.
  vi.spyOn(BagModel.ins(), 'getItemCount').mockReturnValueOnce(owned);
  expect(model.getUpUseNum(0, 1, 100, exp, level)).toBe(count);
});

it('returns experience as materials, the largest first', () => {
  // 12,345 is 1 * 10,000 + 2 * 1000 + 3 * 100, and the remaining 45 are less than the smallest
  // material and are dropped.
  expect(model.getReturnExpAry(12_345)).toEqual([
    [3, 1],
    [2, 2],
    [1, 3],
  ]);
  expect([model.getHeroExpByLv(3), model.getNextHeroState()]).toEqual([300, 0]);
});

it('puts the skill of a companion on the quick key of its slot when the server grants the slot', () => {
  const setKey = vi.spyOn(SkillService.ins(), 'setQuickKey').mockImplementation(() => {});
  receiveStars([PHOENIX, 1, 5]);
  const place = (slot: number, id: number, result = 0) => {
    HeroService.ins().onReqShangZheng(slot, id);
    answer(Commands.C2645, result);
  };
  place(2, PHOENIX);
  place(2, 0);
  // Companions in slot 4 don't fight, and the request for slot 1 is refused.
  place(4, PHOENIX);
  place(1, PHOENIX, 1);
  // PHOENIX has star 1, hence skill 1101 with `skillLevel` 2. Emptying the slot writes zeros to
  // the same key.
  expect(setKey.mock.calls).toEqual([
    [14, 1101, 2],
    [14, 0, 0],
  ]);
  // Three grants make three events: slot 2 for the placed companion, then −1 for the emptied slot
  // and −1 for slot 4. The refusal makes none.
  expect(events).toEqual([2, -1, -1]);
  expect(requests.to(Commands.C2645)[0]).toEqual(bytesOf(2, PHOENIX));

  // Each answer belongs to the oldest open request. The last one answers none.
  setKey.mockClear();
  // The answers pair off in order: slot 1 is granted, slot 2 refused and slot 3 granted. So the
  // keys of slots 1 and 3 are set.
  for (const slot of [1, 2, 3]) HeroService.ins().onReqShangZheng(slot, PHOENIX);
  for (const result of [0, 1, 0, 0]) answer(Commands.C2645, result);
  expect(setKey.mock.calls.map(([key]) => key)).toEqual([1, 3].map((slot) => model.heroSkillPos[slot - 1]));
  setKey.mockRestore();
});

it('reports a new level only after the player has asked for it, and a mode only when it changes', () => {
  // Level 0 from the server counts as level 1.
  receiveLevel(0, 0);
  expect(model.heroLv).toBe(1);
  receiveLevel(2, 0);
  // The request stays open while just the experience grows, so the message (2, 50) still reports
  // false and the rise to level 3 reports true. The earlier rise to level 2 came unasked.
  HeroService.ins().onUpLevel(0, 1);
  receiveLevel(2, 50);
  receiveLevel(3, 0);
  expect(events).toEqual([false, false, false, true]);
  // The first mode that arrives is no change, so it gives no notice. The step from 2 to 0 does.
  receiveFormation([], 2);
  expect(shownNotices).toEqual([]);
  receiveFormation([], 0);
  expect(shownNotices).toEqual(['跟随']);
});

it('opens on the page that the opening data name, or else on a page with a red dot', () => {
  const openPage = (data: unknown) => {
    const window = new HeroWin();
    window.data = data;
    window.show();
    const page = window.view.m_c1.selectedIndex + 1;
    window.hideImmediately();
    return page;
  };
  // Without data or red dots the first page opens. A page number that is too small is raised to 1.
  expect([openPage(null), openPage({ tab: 3 }), openPage({ tab: -2 })]).toEqual([1, 3, 1]);
  receiveStars([PHOENIX, 0, 5]);
  receiveFormation([[1, PHOENIX]]);
  // Two souls pay for the next star of PHOENIX, which puts the red dot on page 2. `tab: 0` names
  // no page, so the red dot decides there, too.
  put(BagModel.ID_PACK, 1, 1, SOUL, 2);
  expect([openPage(null), openPage({ tab: 0 })]).toEqual([2, 2]);
});

it('keeps the chosen material when the player gets another item', () => {
  const [, [second]] = model.matersAry;
  put(BagModel.ID_PACK, 2, 2, second, 5);
  const window = new HeroWin();
  window.show();
  const materials = window.view.m_infoView.m_costList;
  // The second material is the one in the bag, so the page has chosen it by itself.
  expect(materials.selectedIndex).toBe(1);
  materials.selectedIndex = 0;
  // Raises the event of a click as well, so that the page learns of the choice.
  materials.raise('clickItem', { index: 0, item: materials.getItem(0)! });
  // A soul is no material for levels, so `HeroWin` must not rebuild the list of materials, which
  // could move the choice back to the second one.
  put(BagModel.ID_PACK, 1, 1, SOUL, 1);
  // The window puts off its red dots to the next frame; the step lets that update run before the
  // check.
  Clock.step(50);
  expect(materials.selectedIndex).toBe(0);
  window.hideImmediately();
});

it('says what a locked slot needs, and asks for a star only when the player can pay', () => {
  const showWays = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  put(BagModel.ID_PACK, 1, 1, SOUL, 1);
  receiveStars([PHOENIX, 0, 5], [TURTLE, 0, 5]);
  receiveFormation([[1, TURTLE]]);
  const window = new HeroWin();
  window.show();
  const { m_hero1, m_hero2, m_hero3 } = window.view.m_infoView.m_hero;
  const slots = [m_hero1, m_hero2, m_hero3];
  // Slot 1 holds TURTLE. Slot 2 names the levels that it needs, and slot 3, whose levels are
  // reached, names its item.
  expect(slots.map((slot) => [slot.m_c1.selectedIndex, slot.m_openDes.text])).toEqual([
    [2, ''],
    [0, '角色2转60级开启'],
    [0, '用旗'],
  ]);
  m_hero2.m_lockBtn.raise('click');
  m_hero3.m_lockBtn.raise('click');
  // The click on slot 2 just gives a notice. For slot 3 the one soul is enough, so a request goes
  // out.
  expect([shownNotices, requests.to(Commands.C2656)]).toEqual([['角色2转60级开启'], [bytesOf(3)]]);

  window.view.m_c1.selectedIndex = 1;
  const star = window.view.m_starView;
  const costText = () => (star.m_costList.getItem(0) as UI_CostButton).m_numTxt.text;
  const clickRaise = () => star.m_upBtn.raise('click');
  expect(costText()).toBe('1/2');
  clickRaise();
  // One soul of two is too little: the player sees how to get more, and nothing is sent.
  expect([showWays.mock.calls, requests.to(Commands.C2641)]).toEqual([[[SOUL]], []]);
  put(BagModel.ID_PACK, 1, 1, SOUL, 2);
  // A double click sends only one request.
  clickRaise();
  clickRaise();
  expect(requests.to(Commands.C2641)).toEqual([bytesOf(PHOENIX)]);
  // The server refuses the request, so the player can ask again.
  receive(Commands.C2641, (bytes) => bytes.writeInt32(1));
  clickRaise();
  expect(requests.to(Commands.C2641)).toHaveLength(2);
  receive(Commands.C2641, (bytes) => bytes.writeInt32(0));
  receiveStars([PHOENIX, 1, 50]);
  // While the effect for the new star plays, the page stays as it is, and clicks do nothing.
  clickRaise();
  expect([star.m_c2.selectedIndex, requests.to(Commands.C2641).length]).toEqual([0, 2]);
  // Sixteen steps of 20 add up to 320, by which time the effect must be over and the page changed.
  for (let passed = 0; passed < 320; passed += 20) Clock.step(20);
  expect(star.m_c2.selectedIndex).toBe(1);
  window.hideImmediately();
});

it('activates the card of a companion that the player has, and raises its star', () => {
  receiveStars([PHOENIX, 1, 5]);
  const book = new HeroCardWin();
  book.show();
  const card = (index: number) => book.view.m_cardList.getItem(index) as HeroCardNode;
  const openCard = (index: number) => {
    card(index).m_kong.raise('click');
    return (Root.topWindow as HeroCardUpAlert).view;
  };
  /** The page of the pop-up, and the first attribute now and at the next star. */
  const contentOf = ({ m_c1, m_level1, m_attr1 }: HeroCardUpAlert['view']) => [
    m_c1.selectedIndex,
    m_level1.text,
    m_attr1.text,
  ];
  // PHOENIX is owned but its card isn't active, so it is gray on page 1. TURTLE isn't owned and
  // shows page 0.
  expect([card(0).m_c2.selectedIndex, card(0).m_mode.grayed, card(1).m_c2.selectedIndex]).toEqual([
    1,
    true,
    0,
  ]);
  // The card of TURTLE would give 5 health, but without the companion a click brings the notice
  // and no request.
  expect(contentOf(openCard(1))).toEqual([3, '0', '5']);
  (Root.topWindow as HeroCardUpAlert).view.m_upBtn.raise('click');
  expect([shownNotices, requests.to(Commands.C2643)]).toEqual([['先获得'], []]);
  const alert = openCard(0);
  expect(contentOf(alert)).toEqual([0, '0', '10']);
  alert.m_upBtn.raise('click');
  expect(requests.to(Commands.C2643)).toEqual([bytesOf(PHOENIX)]);
  answer(Commands.C2643, 0);
  receiveCards([PHOENIX, 0]);
  expect([contentOf(alert), card(0).m_mode.grayed]).toEqual([[1, '10', '25'], false]);
  // Now the cards arrive before the answer.
  receiveCards([PHOENIX, 1]);
  answer(Commands.C2643, 0);
  // The 25 of star 1 replace the 10 of star 0 and aren't added to them.
  expect([Root.topWindow, model.getTujianAttVo().hp]).toEqual([book, 25]);
  // Now the cards arrive after the answer.
  receiveStars([PHOENIX, 2, 5]);
  openCard(0);
  answer(Commands.C2643, 0);
  // The answer alone must not close the pop-up; it waits for the cards with the new star.
  expect(Root.topWindow).not.toBe(book);
  receiveCards([PHOENIX, 2]);
  expect(Root.topWindow).toBe(book);
  // A wrong number from the server doesn't fill the card with stars.
  receiveCards([PHOENIX, 2_000_000]);
  expect(card(0).m_starList.numItems).toBeLessThan(100);
  book.hideImmediately();
});
