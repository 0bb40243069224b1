/*
 * Checks the medal window and the models behind it by sending server messages and reading the
 * results. Progress messages decide which achievements have a reward to claim, and medal messages
 * carry the level and the honour points that pay for the next one. The last test follows both into
 * MedalView: which tab it turns to, its red dot, and when a click sends a request. The models are
 * shared instances, so the player's level, his gold and the achievements are set again before each
 * test.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { Stage } from '../../../engine';
import { MedalModel } from '../../../model/role/MedalModel';
import { MedalEvent, MedalService } from '../../../model/role/MedalService';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from '../contribute';
import { MedalView } from './MedalView';

/**
 * `times` is the number to reach. With the player's level 12, achievements 1 and 2 (5 and 10) are
 * reached and achievement 3 (50) is not.
 */
const achievementRow = (id: number, sort: number, index: number, times: number) => ({
  id,
  type: sort,
  index,
  times,
  sort,
  scoreAward: 1,
  moneyAward: 1,
});
/**
 * The row's key is the level it leads to: level 1 costs 10 honour points and 50 gold, level 2
 * costs 20 and needs a player of level 5.
 */
const medalRow = (consumeHonor: number, limitLevel: number) => ({
  name: `${consumeHonor}`,
  consumeHonor,
  goldcost: 50,
  limitLevel,
});
/** Three achievements for the player's level (category 2), and one for killed bosses (category 3). */
serveTables({
  Achievement: {
    1: achievementRow(1, 2, 1, 5),
    2: achievementRow(2, 2, 2, 10),
    3: achievementRow(3, 2, 3, 50),
    4: achievementRow(4, 3, 1, 2),
  },
  Honor: { 1: medalRow(10, 1), 2: medalRow(20, 5) },
});
bindCells('Medal');

const model = () => MedalModel.ins();
/** Sends the claimed rewards (`data`) and the numbers that the server counts. */
const receiveProgress = (fields: object) =>
  receive(Commands.C1940, (bytes) => bytes.writeUTFString(JSON.stringify(fields)));
const receiveMedal = (fields: object) =>
  receive(Commands.C2040, (bytes) =>
    bytes.writeUint32(145).writeUint32(1).writeUTFString(JSON.stringify(fields)),
  );
const statesOf = (category: number) =>
  model()
    .medalObj.get(category)
    ?.map(({ id, status }) => [id, status]);

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  MedalService.ins();
  MyDetailService.ins();
  Object.assign(RoleModel.ins().info, { level: 12, gold: 100 });
  model().setLocalCfg();
});

it('lists achievements with a reward to claim first, and claimed ones last', () => {
  // An entry of `data` is a category and the index of a claimed achievement, so [2, 1] marks
  // achievement 1 as claimed. Status 0 is unreached, 1 can be claimed and 2 is claimed.
  receiveProgress({ data: [[2, 1]], kill_boss: 1, honor: 7 });
  expect([statesOf(2), statesOf(3)]).toEqual([
    [
      [2, 1],
      [3, 0],
      [1, 2],
    ],
    [[4, 0]],
  ]);
  expect([model().getNextAward(), model().hasGainAward(3)]).toEqual([2, -1]);
  // Without `data` nothing counts as claimed, so achievement 1 can be claimed again. Two bosses
  // now reach the goal of achievement 4.
  receiveProgress({ kill_boss: 2 });
  expect([statesOf(2), statesOf(3)]).toEqual([
    [
      [2, 1],
      [1, 1],
      [3, 0],
    ],
    [[4, 1]],
  ]);
});

it('shows a red dot on its icon as soon as the player reaches an achievement', () => {
  contribute();
  const hasRed = () => registries.icons.updateRed(GConst.WINDOW_MODULE_MEDAL);
  const claimed = [
    [2, 1],
    [2, 2],
  ];
  // Both reached achievements of category 2 are claimed and one boss of two is killed, so no
  // reward is left.
  receiveProgress({ data: claimed, kill_boss: 1 });
  expect(hasRed()).toBe(false);
  receive(Commands.C1406, (bytes) => bytes.writeUint16(229).writeUint32(2));
  expect(hasRed()).toBe(true);
});

it('plays the effect for a new level, but not for the level at the login', () => {
  const onNewLevel = vi.fn();
  Observer.ins().register(MedalEvent.SHOW_MEDAL_ANI, onNewLevel, onNewLevel);
  // The first message only sets the level, the second repeats it, and just the step from 1 to 2
  // counts as new.
  for (const level of [1, 1, 2]) receiveMedal({ level, honor: 0 });
  expect(onNewLevel).toHaveBeenCalledTimes(1);
});

it('turns to a new offer, and asks for the next level only when the player can pay', () => {
  const requests = recordRequests();
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  const view = new MedalView();
  view.show();
  const { m_view, m_medalview, m_exchangeBtn } = view.view;
  const clickLevelUp = () => m_medalview.m_btn.raise('click');
  receiveProgress({ data: [], honor: 5 });
  receiveMedal({ level: 0, honor: 5 });
  expect(m_view.selectedIndex).toBe(1);
  // Opening the window already sent requests, which must not be counted as results of the click.
  requests.clear();
  clickLevelUp();
  expect([tip.mock.lastCall, requests.to(Commands.C2040)]).toEqual([['荣誉值不足，请先获取'], []]);
  receiveMedal({ level: 0, honor: 10 });
  const progress = {
    data: [
      [2, 1],
      [2, 2],
    ],
    honor: 10,
  };
  // Until now the rewards of category 2 kept the achievements in front, although 10 honour points
  // already pay for level 1. Once they are claimed, no reward is left and the window turns to the
  // medal.
  receiveProgress(progress);
  expect([m_view.selectedIndex, m_exchangeBtn.m_isred.selectedIndex]).toEqual([0, 1]);
  // Level 1 costs 50 gold, so 40 hides the dot and 100 brings it back. The window must react to
  // the money event alone.
  for (const [gold, isRed] of [
    [40, 0],
    [100, 1],
  ]) {
    RoleModel.ins().info.gold = gold;
    Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
    expect(m_exchangeBtn.m_isred.selectedIndex).toBe(isRed);
  }
  // Progress without a new reward leaves the window on the tab that the player has chosen.
  m_view.selectedIndex = 1;
  receiveProgress({ ...progress, attack: 3 });
  expect(m_view.selectedIndex).toBe(1);
  // A double click sends only one request.
  clickLevelUp();
  // MedalPage keeps no lock of its own, so the second click is held back by what the first request
  // leaves behind.
  clickLevelUp();
  expect(requests.to(Commands.C2040)).toHaveLength(1);
  // 30 honour points and 100 gold cover level 2, so only the player's level, 1 instead of 5,
  // stands in the way and the count of requests stays at 1.
  receiveMedal({ level: 1, honor: 30 });
  RoleModel.ins().info.level = 1;
  clickLevelUp();
  expect([tip.mock.lastCall, requests.to(Commands.C2040).length]).toEqual([['角色达到5级可升级'], 1]);
  view.hide();
});
