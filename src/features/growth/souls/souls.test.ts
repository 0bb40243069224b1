/*
 * Runs the models, services and windows of souls and artifacts against small tables and hand-made
 * server answers. `serveTables` supplies the rows, `receive` plays the server, and
 * `recordRequests` catches what the client sends. The models and services are singletons that
 * outlive a test, so `beforeEach` resets the levels of souls, the bag, the day and the player's
 * gold. The expected values follow from the numbers in the rows below, so a change to a row can
 * break several tests.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, makeItem, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Clock, Stage } from '../../../engine';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { ArtifactModel } from './ArtifactModel';
import { ArtifactService } from './ArtifactService';
import { GrowModel } from './GrowModel';
import { GrowView } from './GrowView';
import { SOUL_STATE, SoulModel } from './SoulModel';
import { starsOf } from './SoulPanel';
import { SoulService } from './SoulService';

/** Item that raises souls. */
const CRYSTAL = 11;
/** Item that unlocks the skills of souls. */
const PAGE = 12;
/** Item that raises artifacts. */
const SHARD = 13;
/** The highest level of a soul. */
const TOP = 12;
/**
 * Ids join soul and level, so soul 3 at level 1 is row 301. Reaching level n costs n crystals and
 * 10 × n gold: level 1 takes 1 crystal and 10 gold.
 */
const soulRow = (soul: number, soulLevel: number) => ({
  id: soul * 100 + soulLevel,
  soul,
  soulLevel,
  cost1: [CRYSTAL, soulLevel],
  cost2: 10 * soulLevel,
  soulName: `魂${soul}`,
  ghostId: soul,
  changeId: soul,
  attackSpeed: soulLevel * 50,
  hp: soulLevel * 7,
});
/**
 * Rows end at level 12, so a soul at `TOP` finds no next row and `getState` returns `MAX`.
 */
const souls = [1, 2, 3].flatMap((soul) => Array.from({ length: TOP }, (_, i) => soulRow(soul, i + 1)));
/**
 * Unlocking a skill costs one page. Each skill adds 4 levels to the effect of the first soul.
 */
const skill = (id: number, openDay: number) => ({
  id,
  openDay,
  cost: [PAGE, 1],
  pic: id,
  monsterParalysisLv: 4,
});
const artifact = (level: number) => ({
  id: 1,
  level,
  exp: 100,
  goldCost: 5,
  artifactName: '镜',
  inShow: 9,
  hp: level,
  costItem1: [
    [SHARD, 2],
    [SHARD, 3],
  ],
});
// Skills 5 to 12 have no rows, so the second and third souls have nothing to unlock here. One
// level of the first soul adds 2 skill levels (row 58), one level of another soul adds 3 (row 60).
// Keys 128 to 130 are the opening rules that `SoulModel.isOpen` looks up for the three souls.
serveTables({
  SoulLevel: Object.fromEntries(souls.map((row) => [row.id, row])),
  // Nobody can unlock the second skill yet, nor ever the fourth. The third one is available from the ninth day on.
  SoulSkill: { 1: skill(1, 1), 2: skill(2, 0), 3: skill(3, 9), 4: skill(4, 1) },
  Artifact: { 1: artifact(1), 2: artifact(2) },
  CommonParams: { 58: { Params: [2] }, 60: { Params: [3] } },
  PlayerBattleNum: { 1: { id: 1, name2: 'hp', sign: 'hp', isPer2: 0 } },
  Lang: { hp: { des: '生命' } },
  SystemOpenBtnInfo: Object.fromEntries(
    [125, 126, 127, 128, 129, 130].map((key) => [
      key,
      { key, mid: key, subType: 0, pos: 0, openType: 0, upMid: [] },
    ]),
  ),
  ItemCfg: Object.fromEntries([CRYSTAL, PAGE, SHARD].map((entry) => [entry, { entry, type: 0 }])),
});
bindCells('Grow');

let day = 1;
// The getter reads `day` at each access, so a test moves the server's day just by assigning the
// variable.
vi.spyOn(GConst.MY_LOGIN_INFO, 'openToday', 'get').mockImplementation(() => day);

const model = () => SoulModel.ins();
/**
 * Writes the numbers in the order in which `SoulService.onSouls` reads them: counted pairs of
 * souls, counted pairs of skills, then the following soul. Each listed skill gets level 1, which
 * makes it unlocked. Souls and skills left out keep their earlier levels, but leaving out `skin`
 * resets the follower to 0.
 */
const sendSouls = (levels: [soul: number, level: number][], skills: number[] = [], skin = 0) =>
  receive(Commands.C2626, (bytes) => {
    bytes.writeInt32(levels.length);
    for (const [soul, level] of levels) bytes.writeInt32(soul).writeInt32(level);
    bytes.writeInt32(skills.length);
    for (const id of skills) bytes.writeInt32(id).writeInt32(1);
    bytes.writeInt32(skin);
  });
const open = (data: object | null = null) => {
  const window = new GrowView();
  window.data = data;
  window.show();
  return { window, view: window.view, panel: window.view.m_soul };
};

beforeEach(() => {
  Stage.root.addChild(Root);
  // Creating the services registers their handlers, without which `receive` would not reach the
  // models.
  SoulService.ins();
  ArtifactService.ins();
  day = 1;
  Object.assign(RoleModel.ins().info, { gold: 1000, level: 30, cardid: 0 });
  // `take` merges and never removes entries, so levels from an earlier test would stay without
  // this.
  model()._soulLevel.clear();
  model()._soulSkill.clear();
  model()._skinId = 0;
  for (const index of [1, 2, 3]) BagModel.ins().changeItemByIndex(BagModel.ID_PACK, index, 0, null as never);
});

it('shows a red dot only if the player can do something', () => {
  put(BagModel.ID_PACK, 1, 1, PAGE, 9);
  // Nine pages don't help yet: the soul is locked, so `skillsToLight` is empty, and there is no
  // crystal for level 1.
  expect(model().isHasRedDot()).toBe(0);
  sendSouls([[1, TOP]], [1]);
  // The other skills can't be unlocked on the first day.
  expect([model().getState(1), model().isHasRedDot()]).toEqual([SOUL_STATE.MAX, 0]);
  day = 9;
  // Skill 3 opens on day 9 and costs one of the nine pages, so a soul at its highest level still
  // gives a red dot here.
  expect(model().isHasRedDot()).toBe(1);
  put(BagModel.ID_PACK, 2, 2, CRYSTAL, 1);
  sendSouls([[1, 0]]);
  expect([model().isHasRedDot(), model().canRaise(1)]).toEqual([1, true]);
  // Level 1 costs 10 gold, so 9 is just too little. The soul is back at level 0, so its skills
  // can't give a dot either.
  RoleModel.ins().info.gold = 9;
  expect(model().isHasRedDot()).toBe(0);
});

// The multiples of ten are the edge: 10 % 10 is 0, which must become 10 stars, while a locked soul
// at level 0 must keep 0.
it.each([
  [0, 0],
  [1, 1],
  [9, 9],
  [10, 10],
  [11, 1],
  [20, 10],
])('a soul of level %i has %i stars', (level, stars) => {
  expect(starsOf(level, level ? SOUL_STATE.ACT : SOUL_STATE.UN_ACT)).toBe(stars);
});

it('shows the effect of a soul, also at its highest level, and which soul follows the player', () => {
  sendSouls(
    [
      [1, 1],
      [2, TOP],
    ],
    [1],
    2,
  );
  const { panel, view } = open({ tab: 2 });
  const { m_curSkillLab: now, m_nextSkillLab: next, m_c4 } = panel;
  // The player's level is 30. Soul 1 at level 1 gives 1 × 2, plus 4 from skill 1, so 6; the next
  // level gives 2 × 2 + 4 = 8. The last value is 0 because soul 2 is the follower.
  expect([now.vars.x, next.vars.y, m_c4.selectedIndex]).toEqual(['30+6', '30+8', 0]);
  // Changing the controller makes the panel choose soul 2, whose effect is 12 × 3 = 36 with no
  // unlocked skills.
  panel.m_c2.selectedIndex = 1;
  expect(now.vars.x).toBe(`30+${TOP * 3}`);
  expect([panel.m_c1.selectedIndex, m_c4.selectedIndex]).toEqual([SOUL_STATE.MAX, 1]);
  expect([RoleModel.ins().info.cardid, view.m_c1.selectedIndex]).toEqual([2, 1]);
});

it('raises a soul if the player can pay, and then asks for its new level', () => {
  put(BagModel.ID_PACK, 1, 1, CRYSTAL, 1);
  const requests = recordRequests();
  const { panel } = open({ tab: 2, subTab: 2 });
  panel.m_activationBtn.raise('click');
  // `subTab` 2 is the third soul, still at level 0, so the request carries row 301. The low byte
  // comes first: 45 + 1 × 256 = 301.
  expect(requests.to(Commands.C2625)).toEqual([[45, 1, 0, 0]]);
  // Opening the page has already asked for the souls, which would spoil the counts below.
  requests.clear();
  const raised = vi.fn();
  Observer.ins().register(ZhanHunEvent.LEVEL_UPDATE, raised, raised);
  // A result other than 0 means failure: no event and no new request for the souls.
  receive(Commands.C2625, (bytes) => bytes.writeByte(1));
  expect([raised.mock.calls.length, requests.to(Commands.C2626).length]).toEqual([0, 0]);
  receive(Commands.C2625, (bytes) => bytes.writeByte(0));
  expect([raised.mock.calls.length, requests.to(Commands.C2626).length]).toEqual([1, 1]);
});

it('tells the player why he can’t unlock a skill', () => {
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  const { panel } = open({ tab: 2 });
  // Skill 2 has `openDay` 0, and skill 3 opens on day 9 while today is day 1. The fourth button is
  // refused for its position, before its row is read, although that row says day 1.
  for (const button of [panel.m_skillBtn2, panel.m_skillBtn3, panel.m_skillBtn4]) button.raise('click');
  panel.m_btnUp.raise('click');
  expect(tip.mock.calls.flat()).toEqual(['敬请期待', '开服第9天开启', '暂未开放', '未激活']);
});

it('opens the tab on which the player can do something', () => {
  expect(open().view.m_c1.selectedIndex).toBe(1);
  put(BagModel.ID_PACK, 1, 1, SHARD, 3);
  expect([ArtifactModel.ins().isHasRedDot(), open().view.m_c1.selectedIndex]).toEqual([1, 0]);
  // Artifact 1 is now at level 2 with 40 experience. The table has no level 3, so its state is 2,
  // the highest, and the dot goes out although the shards remain.
  receive(Commands.C2623, (bytes) => bytes.writeUTFString('{"god":[[1,2,40]]}'));
  expect([ArtifactModel.ins().getState(1), ArtifactModel.ins().isHasRedDot()]).toEqual([2, 0]);
  expect([ArtifactModel.ins().getExpById(1), ArtifactModel.ins().getLvById(2)]).toEqual([40, 0]);
});

it('opens the furnace for a soul’s crystal until the soul is unlocked, and then the page of the soul', () => {
  const openWindow = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  model().openWin(CRYSTAL);
  // All rows cost the same crystal, and in `getZhuanHunId` a later row replaces an earlier one.
  // The crystal therefore belongs to soul 3, which is why this soul is unlocked and `subTab` 2 is
  // expected.
  sendSouls([[3, 2]]);
  model().openWin(CRYSTAL);
  expect(openWindow.mock.calls).toEqual([
    [GConst.WINDOW_MODULE_SHENLU, { tab: 1, data: undefined }],
    [GConst.WINDOW_MODULE_GROW, { tab: 2, subTab: 2 }],
  ]);
});

it('has a red dot when a skill can be unlocked, but not if its soul has the highest level', () => {
  const isRed = () => {
    // The clock moves on before each reading, so that work waiting for it can run first.
    Clock.step(110);
    return RedPointManager.ins().getNodeState(RedGroupEnum.Soul);
  };
  day = 9;
  RedPointManager.ins().start();
  sendSouls([[1, 1]]);
  GrowModel.ins().start();
  // Skills 1 and 3 are open on day 9, but there is no page to pay for them and no crystals for
  // level 2.
  expect(isRed()).toBe(false);
  put(BagModel.ID_PACK, 1, 1, PAGE, 1);
  Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[makeItem({ configId: PAGE }), true]]);
  expect(isRed()).toBe(true);
  // The page is still there and skills 1 and 3 are still locked, so `isHasRedDot` would return 1.
  // The red-dot node follows a stricter rule and goes out at the highest level.
  sendSouls([[1, TOP]]);
  expect(isRed()).toBe(false);
});
