/*
 * Runs the real revival window against a small layout, mocked tables and a clock that the tests
 * move by hand. `die` puts the player on a map and delivers a death message; the tests then click,
 * wait or notify events, and compare the texts of the window with the requests collected in
 * `sent`. The mocked `sendRevive` never answers, so a test plays the server itself, by another
 * `die` or by an event. Nearly all tests share one window and the global state of the game, which
 * is why `afterEach` has to reset them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addPackage } from '../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TowerEvent } from '../../core/events/TowerEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { PackageSource } from '../../core/windows/BaseView';
import { Clock, Stage } from '../../engine';
import { RoleModel } from '../../model/role/RoleModel';
import { tower } from '../../play/tower';
import { plainText, Root } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneService } from '../../world/SceneService';
import { ReviveView } from './ReviveView';

const texts =
  'CostTxt ReviveTimesTxt freeTime txtRiliveTime ReviveTimeTxt costNum countTime qzTimeTxt reviewRemainTime'.split(
    ' ',
  );
// The names must match the `m_` fields that the window uses. `c1` needs eight pages because the
// values of `Page` run from 0 to 7.
addPackage('Revive', {
  Press: '<button size="80 30"><text name="title" size="80 30"/></button>',
  Cell: '<component size="52 52"><loader name="icon" size="50 50"/></component>',
  ReviveView: `<component size="500 330"><controller name="c1" pages="8"/>
    ${texts.map((name) => `<text name="${name}"/>`).join('')}
    <rich name="Timetxt" size="99 20"/><rich name="Killertxt" size="99 20"/><rich name="txtReTimes" size="99 20"/>
    <group name="review"><text/></group><group name="remainTime"><text/></group>
    <use name="costMoney" is="Cell"/>
    <use name="revivebtn1" is="Press"/><use name="revivebtn2" is="Press"/><use name="btnExit" is="Press"/></component>`,
});

/**
 * 200 is the price of a revival at a world boss. Row 26 is absent, so the price in the tower for
 * teams is 0. `die` replaces `WorldMapInfo` before it opens the window.
 */
const tables = { ItemCfg: {}, WorldMapInfo: {} as object, CommonParams: { 109: { Params: [200] } } };
/** The places with which the client asked for a revival: 0 for a safe area, 1 for a revival in place. */
const sent: number[] = [];
const view = new ReviveView();
const wait = (count: number) => {
  // One count is a second: `wait(4)` makes 80 steps of 50 ms, which is 4000 ms.
  for (let i = 0; i < count * 20; i++) Clock.step(50);
};

/** Opens the window for a death on a map. `row` is the map's row in `WorldMapInfo`. */
function die(
  scene: number,
  {
    killer = '食人魔',
    free = 0,
    used = 1,
    row,
  }: { killer?: string; free?: number; used?: number; row?: object } = {},
) {
  GConst.curSceneId = scene;
  tables.WorldMapInfo = { [scene]: row };
  // At most 3 revivals, of which `used` are gone, and a price of 10 ingots. With the default of 1
  // used, the window shows 2 left.
  view.data = [0, 0, 3, used, 0, 10, killer, free, 0];
  const isNew = !view.initedOk;
  view.show();
  // When the layout exists already, the new data must be drawn explicitly; this also restarts the
  // countdown.
  if (!isNew) view.onUpdate();
  return view.view;
}

beforeEach(() => {
  Stage.root.addChild(Root);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(ConfigData, 'ins').mockImplementation(() => tables as unknown as ConfigTables);
  vi.spyOn(SceneService.prototype, 'sendRevive').mockImplementation((place) => sent.push(place));
});
afterEach(() => {
  view.hideImmediately();
  // Emptied rather than replaced, because the mock and the tests hold this same array.
  sent.length = 0;
  BaseSceneManager.OnWorldBossMap = false;
  Object.assign(tower, { isWuShuang: false, isExit: false });
  vi.restoreAllMocks();
});

// Each case gives the map, its page, the seconds to wait and the places requested by then. The
// hang-up map counts down 60 seconds but only unlocks the button. The tower for teams has no
// countdown, so its 60 is just a long wait in which nothing may be sent.
it.each([
  ['an ordinary map', 101, { row: {} }, 0, 10, [0]],
  ['a map that sends dead players back', 101, { row: { resurrection: 2 } }, 7, 15, [0]],
  ['the map of a demon god', GConst.SCENE_YAOSHEN_BOSS, { row: {} }, 4, 20, [1]],
  ['a hang-up map', 1101, { row: {} }, 1, 60, []],
  ['the map of a flag fight', 891, { row: { subType: 17 }, free: 1 }, 5, 30, [0]],
  ['the tower for teams', GConst.SCENE_TEAM_TOWER, { row: {} }, 3, 60, []],
])('follows the rule for automatic revivals on %s', (_name, scene, more, page, time, expected) => {
  const { m_c1 } = die(scene, more);
  expect(m_c1.selectedIndex).toBe(page);
  // Stops one second early to prove that the request isn't sent too soon. The window must still be
  // open after the request, since only a revival or a change of map closes it.
  wait(time - 1);
  expect([sent, view.isShowing]).toEqual([[], true]);
  wait(1);
  expect([sent, view.isShowing]).toEqual([expected, true]);
});

it('disables its buttons until the server answers, and starts again without an answer', () => {
  const { m_revivebtn1, m_revivebtn2 } = die(101, { row: {} });
  const enabled = () => [m_revivebtn1.enabled, m_revivebtn2.enabled];
  m_revivebtn1.click();
  wait(4);
  expect([sent, enabled()]).toEqual([[0], [false, false]]);
  wait(1);
  expect([enabled(), m_revivebtn1.title]).toEqual([[true, true], '安全复活(10)']);
  // The server refuses the revival by sending the death again: the buttons are enabled at once.
  m_revivebtn1.click();
  die(101, { row: {} });
  expect(enabled()).toEqual([true, true]);
  wait(10);
  // Two clicks and one automatic revival. The second death must also cancel the wait for an answer
  // to the second click; otherwise that timer would restart the countdown after 5 seconds, and the
  // third request would be missing here.
  expect(sent).toEqual([0, 0, 0]);
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect(view.isShowing).toBe(false);
});

it('uses free revivals in the peerless tower, and asks the player before he leaves it', () => {
  tower.isWuShuang = true;
  const confirm = vi.spyOn(notices, 'confirm').mockImplementation(() => {});
  const { m_txtReTimes, m_revivebtn1 } = die(880, { free: 2, row: {} });
  expect(plainText(m_txtReTimes.text)).toBe('免费复活剩余：2次');
  m_revivebtn1.click();
  expect(sent).toEqual([]);
  // Takes the owner and the callback out of the mocked question, to confirm it as the player
  // would.
  const [, owner, sure] = confirm.mock.lastCall ?? [];
  sure?.call(owner);
  expect([sent, tower.isExit]).toEqual([[0], true]);
  // The question closes when the player is revived.
  const withdraw = vi.spyOn(notices, 'withdraw');
  Observer.ins().notify(operationEvents.GET_REVIVE, [880, 5, 5]);
  expect(withdraw).toHaveBeenCalledWith(owner);
  die(880, { free: 2, row: {} });
  // With free revivals left, the countdown of this tower ends in place, so the second request is
  // 1.
  wait(10);
  expect(sent).toEqual([0, 1]);
});

it('revives the player in place for ingots after a countdown, which stops the automatic revival', () => {
  const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
  BaseSceneManager.OnWorldBossMap = true;
  const { info } = RoleModel.ins();
  const { m_revivebtn2, m_countTime } = die(101, { row: {} });
  // One ingot short of the 200 from the table, though far more than the 10 in the message: at a
  // world boss the message's price doesn't count. The refused click must leave the automatic
  // countdown running, hence the 9.
  info.ingot = 199;
  m_revivebtn2.click();
  wait(1);
  expect([tip.mock.calls.length, m_countTime.text]).toEqual([1, '9']);
  info.ingot = 200;
  m_revivebtn2.click();
  // Two of the three seconds of a paid revival have passed, so the button shows 1 and nothing is
  // sent yet.
  wait(2);
  expect([m_revivebtn2.title, m_revivebtn2.enabled, sent]).toEqual(['1', false, []]);
  wait(1);
  expect(sent).toEqual([1]);
  die(101, { row: {} });
  expect([m_revivebtn2.title, m_revivebtn2.enabled]).toEqual(['原地复活', true]);
});

it('asks for a revival in place even when none seems to be left: the server decides', () => {
  RoleModel.ins().info.ingot = 200;
  const { m_ReviveTimesTxt, m_revivebtn2 } = die(101, { used: 3, row: {} });
  m_revivebtn2.click();
  wait(3);
  expect([m_ReviveTimesTxt.text, sent]).toEqual(['0', [1]]);
  // In the tower for teams, a revival in place skips both the check of the ingots and the
  // countdown, so the request follows the click at once.
  RoleModel.ins().info.ingot = 0;
  tower.reliveTime = 0;
  die(GConst.SCENE_TEAM_TOWER, { row: {} }).m_revivebtn2.click();
  expect(sent).toEqual([1, 1]);
});

it('tells a team without living members when it must leave the tower', () => {
  tower.reliveTime = 2;
  const { m_txtRiliveTime } = die(GConst.SCENE_TEAM_TOWER, { row: {} });
  // The text is read after each event because the next one overwrites it. The 0 at the end must
  // remove the warning.
  const texts = [10, 9, 0].map((left) => {
    Observer.ins().notify(TowerEvent.TEAM_FALLEN, left);
    return m_txtRiliveTime.text;
  });
  const end = (left: number) => `剩余复活次数：2　玩家全部阵亡，将于${left}秒后退出副本`;
  expect(texts).toEqual([end(10), end(9), '剩余复活次数：2']);
});

// The name has 8 characters, more than the 6 allowed, so `(s1)` is cut off. What is left, `<b>影`,
// must appear as plain text instead of acting as a tag.
it('escapes tags in the name of the killer, and closes when the player is revived', () => {
  const { m_Killertxt } = die(101, { killer: '<b>影(s1)', row: {} });
  expect(plainText(m_Killertxt.text)).toContain('<b>影');
  expect(plainText(m_Killertxt.text)).not.toContain('s1');
  Observer.ins().notify(operationEvents.GET_REVIVE, [101, 5, 5]);
  expect([view.isShowing, sent]).toEqual([false, []]);
});

it('tries to load its content until it succeeds or the player lives again', () => {
  // Keeps the callback of the latest load, so that the test decides when loading ends and whether
  // it succeeds.
  let onLoaded = (_ok: boolean) => {};
  vi.spyOn(PackageSource.prototype, 'loaded', 'get').mockReturnValue(false);
  vi.spyOn(PackageSource.prototype, 'load').mockImplementation((done) => {
    onLoaded = done;
  });
  const isDead = vi.fn(() => true);
  BaseSceneManager.myPlayer = { isDead } as never;
  // Needs a window of its own, because the shared one may have its content already.
  const reloaded = new ReviveView();
  reloaded.data = [0, 0, 3, 1, 0, 10, '食人魔', 0, 0];
  reloaded.show();
  onLoaded(false);
  expect(reloaded.isShowing).toBe(false);
  // Longer than the 3 seconds between two attempts. The window counts as showing again although
  // its content is still loading.
  wait(4);
  expect(reloaded.isShowing).toBe(true);
  // The revival arrives during the load, so the late success that follows mustn't bring the window
  // back.
  Observer.ins().notify(operationEvents.GET_REVIVE, [101, 1, 1]);
  onLoaded(true);
  expect(reloaded.isShowing).toBe(false);
  isDead.mockReturnValue(false);
  reloaded.show();
  onLoaded(false);
  wait(4);
  expect(reloaded.isShowing).toBe(false);
});
