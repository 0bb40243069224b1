/*
 * Runs the model, the conditions of maps, the journey and the windows of bosses against small
 * tables and simulated server messages. Incoming messages go through receive, outgoing ones are
 * collected in sent, while notices and actions of the character end up in notes and acts. Before
 * each test the clock of the server, the role and the present map are set to fixed values, so the
 * expected results depend on the tables below. Time passes only when a test calls run.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { ItemConst } from '../../../core/constants/ItemConst';
import { EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Clock, Stage } from '../../../engine';
import type { UI_RaleEntryBtn, UI_worldBtn } from '../../../gen/BossFight';
import type { BossRow } from '../../../model/boss/records';
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { BagModel } from '../../../model/item/BagModel';
import { EscortModel } from '../../../model/map/EscortModel';
import { canTransMap, canTransMap1, canTransMap2 } from '../../../model/map/entryRules';
import { journey } from '../../../model/map/journey';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { Commands } from '../../../net/Commands';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { Root } from '../../../toolkit';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneService } from '../../../world/SceneService';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { BattleBossModel } from './BattleBossModel';
import { BattleBossService } from './BattleBossService';
import { huntBoss } from './huntBoss';
import { BossnpcView } from './npc/BossnpcView';
import { BossFightWin } from './window/BossFightWin';
import { WorldBossService } from './world/WorldBossService';

/** Ids of maps. */
const CITY = 12;
/**
 * Its second condition is 500 gold, which canTransMap alone doesn't check: a player without gold
 * still finds this map among the open ones.
 */
const WOODS = 101;
/**
 * Needs level 30. The player of these tests has level 20, so this map is closed to him.
 */
const CAVE = 102;
/** The server's time. */
const NOW = 1_800_000_000;
/**
 * Builds a row of the table in which the boss stands for just its own creature and appears in
 * WOODS. Fields in more replace these defaults.
 */
const boss = (id: number, tab: number, subTab: number, subTab2: number, more = {}) => ({
  tab,
  subTab,
  subTab2,
  creatureId: id,
  mapId: [WOODS],
  item: [[70, 1]],
  breatureRelation: [id],
  name: `王${id}`,
  title: '狼群',
  tabname: ['a', 'b'],
  mod: 1,
  level: 9,
  bossFightXY: '0,0,1,1',
  ...more,
});
const map = (mapId: number, sign: number, param: number) => ({
  mapId,
  sign,
  param,
  name: `图${mapId}`,
  level: '',
  type: 1,
  text: '',
  transId: [3],
});
/**
 * The two arguments form the first condition of a map; a second one, with limitType2 and
 * limitValue2, comes in through more.
 */
const limit = (limitType: number, limitValue: number, more = {}) => ({ limitType, limitValue, ...more });

const looks = { mod: 1, grade: 9, times: 3, ownShow: [], bossFightXY: '0,0,1,1' };

// The order of rows matters here. Boss 1 names the closed CAVE before WOODS, bosses 3 and 4 stand
// in reverse order of subTab2, and the farther spawn of creature 1 precedes the nearer one. Code
// that merely kept the table's order would therefore fail.
serveTables({
  Boss: {
    1: boss(1, 1, 1, 1, { breatureRelation: [1, 11], mapId: [CAVE, WOODS] }),
    2: boss(2, 1, 1, 2),
    3: boss(3, 2, 5, 2),
    4: boss(4, 2, 5, 1),
    5: boss(5, 2, 2, 1),
  },
  BossFightMap: {
    101: { ...map(WOODS, 1, 10), text: "<font color='#fff'>一</font><br><font color='#fff'>二</font>" },
    102: map(CAVE, 2, 10),
  },
  CreatureSpawns: {
    1: { entry: 1, map: WOODS, positionX: 90, positionY: 50 },
    2: { entry: 1, map: WOODS, positionX: 60, positionY: 50 },
    3: { entry: 4, map: WOODS, positionX: 10, positionY: 10 },
    4: { entry: 2, map: WOODS, positionX: 40, positionY: 40 },
  },
  EnterMapLimit: {
    101: limit(0, 0, { limitType2: 20, limitValue2: 500 }),
    102: limit(1, 30),
    1: limit(1, 0),
    2: limit(4, 1),
    3: limit(9, 29),
    4: limit(14, 99),
    5: limit(25, 3),
    6: limit(26, 1, { doubleLimit: 1, limitValue2: 50, taskRestrict: '需要月卡' }),
    7: limit(77, 1),
    8: limit(0, 0, { limitType2: 20, limitValue2: 500 }),
    9: limit(0, 0, { limitType2: 26, limitValue2: 0 }),
    10: limit(21, 2),
  },
  PlayerPanelTrans: { 3: { transId: 3, mapId: WOODS, randomPos: [[64, 83]] } },
  WorldMapJump: { 1: { entry: 1, screenId: CITY, jScreenId: WOODS, repopX: 18, repopY: 30 } },
  BossWorld: {
    1: { index: 1, mapId: 841, taskId: '', limitValue: 1, limitValue1: 0, monsterName: '妖帅', ...looks },
    2: { index: 2, mapId: 842, taskId: 77, limitValue: 1, limitValue1: 0, monsterName: '山君', ...looks },
  },
  TaskDescribe: { 8: { taskId: 8, taskState: 77, links: 'operate,320,3,1' } },
  ItemCfg: { 70: { entry: 70, type: 1, subtype: 13, advance: 2, inventorytype: 75 } },
});
bindCells('Bossnpc', 'BossFight');

const model = () => BattleBossModel.ins();
/**
 * The cast holds for creatures that some row lists in breatureRelation, such as 11, which leads to
 * the row of boss 1. For others the result is undefined.
 */
const rowOf = (entry: number) => model().getBossDataByBossID(entry) as BossRow;
const sent = recordRequests();
/** The texts of all notices. */
let notes: string[] = [];
/** The arguments of all actions of the player's character. */
let acts: unknown[][] = [];
/**
 * Advances the clock in steps of 10 ms instead of one jump, so that run(1000) makes 100 steps and
 * timers started on the way can still come due.
 */
const run = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  sent.clear();
  notes = [];
  acts = [];
  // The server's time stands still at NOW even while run advances the clock. Tests that need a
  // later time replace this value.
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW);
  vi.spyOn(notices, 'tip').mockImplementation((text) => notes.push(text));
  vi.spyOn(OnHookManager.ins(), 'stop').mockReturnValue();
  vi.spyOn(ActMyseflManager.ins(), 'executeAction').mockImplementation((...act) => acts.push(act));
  // Level 20, no gold and no guild: enough for the free entry to WOODS, but too little for the
  // conditions that should refuse the player.
  Object.assign(RoleModel.ins().info, { level: 20, gold: 0, guildid: 0, factionlevel: 5 });
  Object.assign(BaseSceneManager, { isLoaded: true, hasOwnInfo: true });
  // Ends a journey that an earlier test may have left unfinished; otherwise its goal could trigger
  // an attack here.
  journey.cancel();
  GConst.curSceneId = WOODS;
  // The service registers its handlers in the constructor, so it must exist before a test passes a
  // message to receive.
  BattleBossService.ins();
});

describe('the model of bosses', () => {
  it('orders branded groups and their bosses, and lists open maps first', () => {
    // Group 2 comes before group 5, and within group 5 boss 4 has subTab2 1 and boss 3 has 2. This
    // gives [[5], [4, 3]].
    expect(model().ysBoss.map((group) => group.map(({ creatureId }) => creatureId))).toEqual([[5], [4, 3]]);
    // The group has a single boss, so index 3 falls back to the first one.
    expect(model().getBranded(0, 3)?.creatureId).toBe(5);
    expect(
      model()
        .getMapsOf(rowOf(1))
        .map(({ mapId }) => mapId),
    ).toEqual([WOODS, CAVE]);
  });

  it('adds up the creatures that count as one boss, and keeps the numbers of maps that aren’t sent', () => {
    const sendCounts = (id: number, counts: [entry: number, count: number][]) =>
      receive(Commands.C2130, (bytes) => {
        bytes.writeUint16(1).writeUint32(id).writeUint16(counts.length);
        // The last number is the type of the entry. The model doesn't use it, but the handler
        // reads it, so leaving it out would shift all that follows.
        for (const [entry, count] of counts) bytes.writeUint32(entry).writeUint32(count).writeUint32(0);
      });
    sendCounts(WOODS, [
      [1, 2],
      [11, 1],
      [999, 8],
    ]);
    sendCounts(CAVE, [[1, 1]]);
    // Creatures 1 and 11 share one key: 2 + 1 = 3. Creature 999 has no row, so its 8 is missing
    // from the total too. The second message names only CAVE and must leave the numbers of WOODS
    // alone.
    expect([model().countOn(WOODS, rowOf(1)), model().bossAllNum.get(WOODS)]).toEqual([3, 3]);
  });

  it('finds a living branded boss that isn’t beside the player', () => {
    const sendBranded = (...bosses: [x: number, y: number, revivesAt: number][]) =>
      receive(Commands.C2128, (bytes) => {
        bytes.writeUint16(1).writeUint32(WOODS).writeUint16(bosses.length);
        for (const [x, y, revivesAt] of bosses) {
          bytes
            .writeUint32(4)
            .writeUint32(x)
            .writeUint32(y)
            .writeUint32(revivesAt)
            .writeUint32(1)
            .writeUTFString('');
        }
      });
    // The first boss lives but is too near, the second revives in 5 seconds, and the third revives
    // exactly now, which counts as alive. So the third is chosen.
    sendBranded([52, 52, 0], [70, 70, NOW + 5], [80, 80, NOW]);
    expect(model().getYaoShuangPosById(WOODS, 4)).toEqual({ x: 80, y: 80 });
    sendBranded([52, 52, 0]);
    // The one living boss is too near, so the spawn cell from the table is returned.
    expect(model().getYaoShuangPosById(WOODS, 4)).toEqual({ x: 10, y: 10 });
    // Unlike the numbers of living bosses, this message replaces the data of all maps, so an empty
    // list removes what was known about WOODS.
    receive(Commands.C2128, (bytes) => bytes.writeUint16(0));
    expect(model().getBrandedBosses(WOODS)).toEqual([]);
  });
});

describe('the conditions of maps', () => {
  const { GOD_EQUIP_1, GOD_EQUIP_2 } = ItemConst;
  // Each case gives a row of EnterMapLimit and the notice it should cause. An undefined text means
  // that the player is refused without a notice, as with row 7 and its unknown type. Row 6 shows
  // its own taskRestrict instead of a composed text.
  it.each([
    ['a level', CAVE, '当前地图需要30等级进入'],
    ['a guild', 2, '当前地图需要公会等级达到1级进入'],
    ['a sum of all artifacts', 3, '当前地图需要神器总等级达到29级进入'],
    ['an item that isn’t in the tables', 4, undefined],
    ['an older server', 5, '开服3天后才可以进入'],
    ['a card and a level', 6, '需要月卡'],
    ['something unknown', 7, undefined],
  ])('refuses the player if the map needs %s', (_condition, id, text) => {
    // The player's artifacts have 25 and 3 stars: together one less than the map asks for.
    ForgeModel.ins().setGodEquipData(
      new Map([
        [GOD_EQUIP_1, [GOD_EQUIP_1, 5, 2, 0]],
        [GOD_EQUIP_2, [GOD_EQUIP_2, 3, 1, 0]],
      ]),
    );
    // The second argument asks for notices; the test after this one leaves it out and expects
    // none.
    expect([canTransMap(id, true), notes]).toEqual([false, text ? [text] : []]);
  });

  it('lets the player in if there is no condition, and shows a notice only if it should', () => {
    // Map 999 has no row, which counts as no condition. Row 1 asks for level 0, which the player
    // has.
    expect([canTransMap(1), canTransMap(999), canTransMap1(999), canTransMap2(999)]).toEqual(
      Array(4).fill(true),
    );
    // CAVE refuses silently because no notice was asked for. Row 9 refuses silently although one
    // was.
    expect([canTransMap(CAVE), canTransMap1(9, true), notes]).toEqual([false, false, []]);
    RoleModel.ins().info.gold = 500;
    // Exactly 500 gold is enough for a condition of 500.
    expect(canTransMap1(8)).toBe(true);
  });

  it('shows the item that the first failing slot needs, and nothing if two conditions aren’t met', () => {
    const show = vi.spyOn(notices, 'missingItem');
    const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
    for (const slot of [74]) put(BagModel.ID_EQUIP, slot, slot, 70);
    canTransMap(10, true, true);
    canTransMap1(8, true, true);
    // Flattening the arguments of all calls leaves a single id, so the calls for rows 8 and 6
    // showed no item.
    expect(show.mock.calls.flat()).toEqual([1_019_000]);
    expect(canTransMap(6, true, true)).toBe(false);
    expect(open).not.toHaveBeenCalled();
    // The first notice comes from row 8, as the player has no gold, and the second from row 6. Row
    // 10 adds none, since it shows an item instead.
    expect(notes).toEqual(['您的金币不足，请获取后再来', '需要月卡']);
  });
});

describe('the journey to a boss', () => {
  const { KILL_MONSTER_ENTRYID: KILL, EXECUTE_ACTION_TRANSIT: TRANSIT } = EnumPlayerAction;

  // Stands in for a change of map. The id is set first, so that the journey sees the new map when
  // it is told of the arrival.
  const arrive = (map: number) => {
    GConst.curSceneId = map;
    journey.arrive();
  };

  it('attacks at the nearest place on the present map, and does nothing if the boss isn’t there', () => {
    huntBoss(rowOf(1), WOODS);
    // Of the two spawns of creature 1, the one at 60, 50 is nearer than the one at 90, 50, though
    // it comes later in the table.
    expect(acts).toEqual([[KILL, WOODS, 60, 50, 1]]);
    GConst.curSceneId = CAVE;
    huntBoss(rowOf(1), CAVE);
    // Boss 1 lists CAVE but has no spawn there. The number of actions stays at 1, and no request
    // to travel is sent.
    expect([acts.length, sent.to(Commands.C1510)]).toEqual([1, []]);
  });

  it('goes through the main city and its portal, and attacks on arrival', () => {
    GConst.curSceneId = CAVE;
    huntBoss(rowOf(1), WOODS);
    // From CAVE the first step is a request to travel to the city. The character itself does
    // nothing until he has arrived.
    expect([sent.to(Commands.C1510), acts]).toEqual([[[CITY, 0, 89, 0, 110, 0]], []]);
    arrive(CITY);
    // The position and the entry come from the row of WorldMapJump that leads from the city to
    // WOODS. The boss is 0 because no window was opened for one.
    expect(acts).toEqual([[TRANSIT, CITY, 18, 30, 1, 0, null, { boss: 0 }]]);
    arrive(WOODS);
    expect(acts[1]).toEqual([KILL, WOODS, 60, 50, 1]);
  });

  it('remembers the boss for which the window was opened, even if the window has closed', () => {
    GConst.curSceneId = CAVE;
    model().bossId = 1;
    huntBoss(rowOf(1), WOODS);
    // Cleared before the arrival in the city, so the expected boss 1 can only come from a value
    // kept when the hunt began.
    model().bossId = 0;
    arrive(CITY);
    expect(acts).toEqual([[TRANSIT, CITY, 18, 30, 1, 0, null, { boss: 1 }]]);
  });
});

describe('the window of a map of bosses', () => {
  const open = (fromNpc?: boolean) => {
    const view = new BossnpcView();
    view.data = [null, WOODS, fromNpc];
    view.show();
    return view;
  };

  it('lets the player in for free or for money, and tells the server first', () => {
    GConst.curSceneId = CITY;
    const { view } = open(true);
    // The price is limitValue2 of the map's second condition. The map's text has two parts around
    // its line break, so the second field shows the latter part and the third is hidden.
    expect([view.m_mapname.text, view.m_payMoney.text, view.m_des2.text, view.m_des3.visible]).toEqual([
      '图101',
      '500',
      "<font color='#fff'>二</font>",
      false,
    ]);
    RoleModel.ins().info.level = 1;
    view.m_con.raise('click');
    view.m_pay.raise('click');
    // Both clicks were announced to the server although both entries were refused, so the
    // announcement precedes the checks.
    expect([sent.to(Commands.C2129).length, sent.to(Commands.C1510).length]).toEqual([2, 0]);
    expect(notes).toEqual(['您的等级不足，请提升后再来', '您的金币不足，请获取后再来']);
    RoleModel.ins().info.gold = 500;
    view.m_pay.raise('click');
    // Paying works even at level 1. The target 64, 83 comes from row 3 of PlayerPanelTrans, which
    // the map names in transId.
    expect(sent.to(Commands.C1510)).toEqual([[WOODS, 0, 64, 0, 83, 0]]);
  });

  it('takes the player to the selected boss, but not if he is on its map already', () => {
    open().view.m_con.raise('click');
    // The player stands in WOODS already, so he gets a notice and no journey begins.
    expect([notes, journey.goal]).toEqual([['已处于此地图，请勿重复点击'], 0]);
    GConst.curSceneId = CITY;
    open().view.m_con.raise('click');
    expect(journey.goal).toBe(WOODS);
    GConst.curSceneId = WOODS;
    journey.arrive();
    // The attack is the sole action: no walk to a portal was recorded on the way from the city.
    expect(acts).toEqual([[EnumPlayerAction.KILL_MONSTER_ENTRYID, WOODS, 60, 50, 1]]);
  });

  it('cancels the journey to the boss when the player closes the window and travels to another map', () => {
    GConst.curSceneId = CITY;
    huntBoss(rowOf(1), WOODS);
    const view = open(true);
    // Opening the window leaves the running journey as it is; the goal is gone after the window is
    // closed and the player travels elsewhere.
    expect(journey.goal).toBe(WOODS);
    view.hide();
    SceneService.ins().reqInfoTran(CAVE, 1, 1);
    expect(journey.goal).toBe(0);
  });
});

describe('the window of bosses', () => {
  let window: BossFightWin | undefined;
  // Closes the window of the previous call first, then gives the new one 200 ms of clock time
  // before its view is read.
  const open = (data: unknown) => {
    window?.hideImmediately();
    window = new BossFightWin();
    window.data = data;
    window.show();
    run(200);
    return window.view;
  };

  // Data may be a list or an object. Branded group 2 is the second in the window's order, [4, 3],
  // so boss 4 is shown. In the third case there is no fifth group, and boss 3 leads to that same
  // group, which still shows its first boss.
  it.each([
    ['the first elite group, if the data name none', [0, 0], 0, '狼群'],
    ['a branded group, counted from 1', { tab: 1, subTab: 2, data: 3 }, 1, '王4'],
    ['the group of a branded boss, if the table leaves out numbers', [1, 5, 3, WOODS], 1, '王4'],
    ['the elite bosses, if there is no such tab', [9], 0, '狼群'],
    ['the first elite group, if there is no such group', { tab: 0, subTab: 5 }, 0, '狼群'],
  ])('opens at %s', (_place, data, tab, name) => {
    const panel = open(data).m_mapPanel;
    expect([panel.m_c1.selectedIndex, (tab ? panel.m_ysBossName : panel.m_JyBossname).text]).toEqual([
      tab,
      name,
    ]);
  });

  it('selects another boss of a branded group, and takes the player to the selected one', () => {
    const { m_fButton: tabs, m_mapPanel: panel } = open([1, 2]);
    // The group has two bosses, so two of the three tabs are visible.
    expect([tabs.m_xunzhang.visible, tabs.m_tejie.visible, tabs.m_minke.visible]).toEqual([
      true,
      true,
      false,
    ]);
    tabs.m_tejie.raise('click');
    expect(panel.m_ysBossName.text).toBe('王3');
    tabs.m_xunzhang.raise('click');
    (panel.m_list4.getItem(0) as UI_RaleEntryBtn).m_GoNpc.raise('click');
    // Going back to the first tab selects boss 4 again. No living one has been reported here, so
    // its spawn cell 10, 10 is the goal.
    expect(acts).toEqual([[EnumPlayerAction.KILL_MONSTER_ENTRYID, WOODS, 10, 10, 4]]);
  });

  it.each([
    ['the boss for which it was opened', 2, 2],
    ['the first boss, if it was opened for one of another group', 4, 1],
  ])('takes the player in an elite group to %s', (_which, asked, hunted) => {
    const panel = open([0, 1, asked]).m_mapPanel;
    (panel.m_list2.getItem(0) as UI_RaleEntryBtn).m_GoNpc.raise('click');
    // The last argument of the action is the creature's id. Boss 4 is branded and not in elite
    // group 1, so boss 1 is hunted instead.
    expect(acts.map((act) => act.at(-1))).toEqual([hunted]);
  });

  it('asks again about a dead branded boss that should be alive, until it is', () => {
    const panel = open([1, 2]).m_ysAni;
    const sendRevival = (birth: number) =>
      receive(Commands.C2131, (bytes) =>
        bytes
          .writeUint32(4)
          .writeUint16(1)
          .writeUint32(WOODS)
          .writeUint32(1)
          .writeUint32(birth)
          .writeUTFString(''),
      );
    /** Returns the shown text, and the numbers of requests within the next second. */
    const waitFor = (birth: number) => {
      sendRevival(birth);
      // Cleared after the message has arrived, so that the counts cover just the second that
      // follows.
      sent.clear();
      run(1000);
      return [panel.m_timetxt.text, sent.to(Commands.C2131).length, sent.to(Commands.C2130).length];
    };
    // A revival in 60 seconds shows the remaining time and asks nothing. One that is a second
    // overdue shows zero and asks once for the deaths and once for the numbers. A revival time of
    // 0 means that the boss is alive, so the requests end.
    expect([waitFor(NOW + 60), waitFor(NOW - 1), waitFor(0)]).toEqual([
      ['00:01:00', 0, 0],
      ['00:00:00', 1, 1],
      ['已刷新', 0, 0],
    ]);
  });

  it('asks for the entries to world bosses, and once more when one comes back', () => {
    WorldBossService.ins();
    const sendEntries = (recover_time: number) =>
      receive(Commands.C2701, (bytes) =>
        bytes.writeUTFString(JSON.stringify({ enter_num: 1, recover_time })),
      );
    open([3]);
    sendEntries(NOW + 2);
    // The entry comes back in 2 seconds, so opening the window has caused the one request so far.
    expect(sent.to(Commands.C2701)).toHaveLength(1);
    vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW + 2);
    run(1000);
    sendEntries(0);
    run(1000);
    // When the time reaches NOW + 2, a second request goes out. The answer with 0 leaves nothing
    // to wait for, so another second adds none.
    expect(sent.to(Commands.C2701)).toHaveLength(2);
  });

  it('doesn’t let a player travel while he escorts a cart', () => {
    // Replaced on the prototype, so it holds for whichever instance the window asks.
    vi.spyOn(EscortModel.prototype, 'isYaBiaoing').mockReturnValue(true);
    const panel = open([0, 1]).m_mapPanel;
    (panel.m_list2.getItem(0) as UI_RaleEntryBtn).m_GoNpc.raise('click');
    expect([notes, acts]).toEqual([['当前正在运镖，无法切换地图'], []]);
  });

  it('points step by step at the world boss of the main task, even if it was opened for another one', () => {
    // Task 8 has taskState 77, and the second row of BossWorld names 77 as its taskId. That makes
    // 山君 the boss of the task.
    vi.spyOn(TaskTraceModel.ins(), 'taskId', 'get').mockReturnValue(8);
    const point = vi.spyOn(TaskGuideManager.ins(), 'showGuide').mockReturnValue(null);
    const { m_mapPanel: panel, m_choooseTab2: lists, m_chooseTab: tabs } = open([0, 1]);
    const boss = () => panel.m_world.m_wBossName.text;
    // Looks at the latest call only, and compares the node itself, so an equal button elsewhere
    // wouldn't pass.
    const pointsAt = (node: unknown) => point.mock.lastCall?.[0] === node;
    expect([boss(), pointsAt(panel.m_world.m_wBossGo)]).toEqual(['山君', true]);
    (lists.m_list3.getItem(1) as UI_worldBtn).click();
    // With the other boss selected, the guide steps back to the list, where the task's boss is the
    // first item.
    expect([boss(), pointsAt(lists.m_list3.getItem(0))]).toEqual(['妖帅', true]);
    tabs.m_btn1.click();
    // On the elite tab the guide steps back once more, to the button of the tab for world bosses.
    expect(pointsAt(tabs.m_btn4)).toBe(true);
  });
});
