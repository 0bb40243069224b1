/*
 * Checks the state that the cross-server models derive from server messages, configuration tables
 * and the server time: when the demon god appears, the damage ranking, the auction, the flag fight
 * and the list of servers. Most tests set the clock, let `receive` deliver a message and then read
 * the shared `model`. The model is a singleton, so `beforeEach` resets it together with the scene,
 * the player's id and the recorded requests. Tests may change `tables` after they are served,
 * because the served objects are the same ones.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { CopyType } from '../../../core/enums';
import { CrossEvent } from '../../../core/events/CrossEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import type { Page } from '../../../core/windows/Panel';
import { Clock } from '../../../engine';
import type { UI_StagePage } from '../../../gen/Main';
import { ServerGroups } from '../../../model/war/ServerGroups';
import { Commands } from '../../../net/Commands';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { CrossModel, DEMON_GOD } from './CrossModel';
import { CrossService } from './CrossService';
import { DemonGodSign } from './demonGod/DemonGodSign';
import { addFlagFight } from './flagFight';
import { SpanBattleService } from './SpanBattleService';

/** Seconds of an hour. */
const HOUR = 3600;
/** Seconds of a day. */
const DAY = 86_400;
const SCENE = GConst.SCENE_YAOSHEN_BOSS;
const info = GConst.MY_LOGIN_INFO;
/** The day on which the server opens, a Monday. */
const MONDAY = Date.UTC(2026, 4, 4) / 1000;
/**
 * Mondays and Fridays, from 12:00 to 12:20 and from 20:00 to 20:20.
 */
const god = { openDay: 1, startWeek: [1, 5], startTime: '12,0,20,0', endTime: '12,20,20,20' };
const tables = {
  CommonParams: {} as Record<number, { Params: number[]; Params2?: string[] }>,
  KuaFuNotice: { [DEMON_GOD]: god },
  CrossAuction: { 1: { item: [5, 1], basePrice: 10 }, 2: { item: [6, 1], basePrice: 20 } },
  CrossYaoRank: { 1: { item: [1, 1] }, 21: { item: [21, 1] } },
};
serveTables(tables);
bindCells('Main', 'CrossYaoBoss');
const sent = recordRequests();
const service = CrossService.ins();
SpanBattleService.ins();
const model = CrossModel.ins();

/** Sets the server's clock. Day 1 is the day on which the server opens. */
function setClock(day: number, hour: number, minute = 0): void {
  // Subtracting the zone puts the opening at local midnight, so `hour` is the local hour in any
  // time zone.
  info.openTime = MONDAY - info.zone * HOUR;
  info.serverTime = info.openTime + (day - 1) * DAY + hour * HOUR + minute * 60;
}
/** Converts the times of a period into days and times of day: [1, 1230] is 12:30 on the first day. */
const clock = (period: readonly number[]) =>
  period.map((time) => {
    const seconds = time - info.openTime;
    const minutes = Math.round((seconds % DAY) / 60);
    // Joins hours and minutes into one number: 45,000 seconds are 750 minutes, which gives 12 *
    // 100 + 30 = 1230.
    return [Math.floor(seconds / DAY) + 1, Math.floor(minutes / 60) * 100 + (minutes % 60)];
  });

beforeEach(() => {
  vi.spyOn(ViewOpenManager, 'ins').mockReturnValue({ getOpenData: () => undefined } as never);
  // A new object for each test, so a list of special days in row 32 doesn't reach the next one. It
  // has to be served again because the old object was replaced.
  tables.CommonParams = { 22: { Params: [100] }, 24: { Params: [30] }, 32: { Params: [] } };
  serveTables(tables);
  GConst.curSceneId = SCENE;
  GConst.MYID = 7;
  model.resetData();
  sent.clear();
});

/** The server opens the auction of these lots. `index` is the current lot. */
const openAuction = (index: number, ...lots: number[]) =>
  receive(Commands.C2517, (bytes) => {
    // The lot at `index` is the current one, counted from 0. An index equal to the number of lots
    // means that all are sold.
    for (const value of [info.serverTime + 100, index, lots.length, ...lots]) bytes.writeInt32(value);
  });
/** The server sends the damage ranking while nobody has hurt the demon god. */
const sendEmptyRanking = () =>
  receive(Commands.C2516, (bytes) => bytes.writeInt32(0).writeInt32(0).writeUTFString(''));

describe('the appearances of the demon god', () => {
  it('open the window once, but not for players who are with the demon god', () => {
    const openWindow = vi.fn();
    const manager = { getOpenData: () => undefined, theYaoShenOpen: () => true, openWindow };
    vi.spyOn(ViewOpenManager, 'ins').mockReturnValue(manager as never);
    setClock(1, 12, 5);
    sendEmptyRanking();
    // The first player is with the demon god, and then goes to the town. The other one stays in the town.
    const visitor = new DemonGodSign();
    const other = new DemonGodSign();
    // Returns the running total for both signs, since they share `openWindow`. The zeros of the
    // visitor must therefore come first, and the second click of the other player leaves the total
    // at 1.
    const countOpenings = (sign: DemonGodSign, scene: number) => {
      GConst.curSceneId = scene;
      sign.click();
      return openWindow.mock.calls.length;
    };
    const town = GConst.SCENE_MAIN_CITY;
    expect([countOpenings(visitor, SCENE), countOpenings(visitor, town)]).toEqual([0, 0]);
    expect([countOpenings(other, town), countOpenings(other, town)]).toEqual([1, 1]);
  });

  it('open no window when the player has read until the demon god was gone, but open it for the next one', () => {
    const openWindow = vi.fn();
    const manager = { getOpenData: () => undefined, theYaoShenOpen: () => true, openWindow };
    vi.spyOn(ViewOpenManager, 'ins').mockReturnValue(manager as never);
    GConst.curSceneId = GConst.SCENE_MAIN_CITY;
    sendEmptyRanking();
    const sign = new DemonGodSign();
    const countOpenings = (hour: number, minute: number, isReading: boolean) => {
      setClock(1, hour, minute);
      GConst.isFirstGame = isReading;
      sign.click();
      // Gives an opening that was put off during the reading time to happen. At 12:30 it must not,
      // as the demon god left at 12:20; at 20:05 the next one is there.
      for (let passed = 0; passed < 1100; passed += 50) Clock.step(50);
      return openWindow.mock.calls.length;
    };
    expect([countOpenings(12, 5, true), countOpenings(12, 30, false), countOpenings(20, 5, false)]).toEqual([
      0, 0, 1,
    ]);
  });

  // The start stays the same during an appearance and moves on after its end. After the last one
  // of the day it remains at 20:00, and on a Thursday it is Friday's 12:00.
  it.each([
    ['before the first one of the day', 1, 10, 0, true, [1, 1200]],
    ['during the first one', 1, 12, 5, true, [1, 1200]],
    ['after the first one', 1, 12, 30, true, [1, 2000]],
    ['after the last one', 1, 21, 0, true, [1, 2000]],
    ['on a day without any', 4, 10, 0, false, [5, 1200]],
  ])('are found %s', (_when, day, hour, minute, isToday, next) => {
    setClock(day, hour, minute);
    expect([model.isYaoshenDay, clock(model.currTimeAry)[0]]).toEqual([isToday, next]);
  });

  it('follow the hours of special days, and the next one counts as soon as the loot is sold', () => {
    // Groups of three: the day, the start and the end. The first group is for day 2 and must not
    // count on day 1.
    tables.CommonParams[32] = { Params: [2, 1000, 1010, 1, 1230, 1250, 1, 1400, 1420, 1, 1600, 1620] };
    const start = () => clock(model.currTimeAry)[0][1];
    setClock(1, 12, 40);
    expect([model.isYaoFirst(), start()]).toEqual([true, 1230]);
    // Index 2 of two lots: the loot is sold at 12:40, so the period from 14:00 replaces the one
    // that would last until 12:50.
    openAuction(2, 1, 2);
    expect([start(), model.yaoActEnd]).toEqual([1400, false]);
    setClock(1, 16, 5);
    expect(start()).toBe(1600);
    // The last special period ended at 16:20, so the ordinary hours apply again and the next start
    // is 20:00.
    setClock(1, 17);
    expect(start()).toBe(2000);
  });

  it('are over when nobody has fought the demon god for twenty minutes', () => {
    // The evening appearance now lasts until 20:40. Thus 20:25 is still within its hours, and only
    // the twenty minutes without a fight can have ended it.
    tables.KuaFuNotice[DEMON_GOD] = { ...god, endTime: '12,20,20,40' };
    const isGone = (hour: number, minute: number) => {
      setClock(1, hour, minute);
      return model.yaoActEnd;
    };
    sendEmptyRanking();
    expect([isGone(12, 5), isGone(20, 5), isGone(20, 25)]).toEqual([false, false, true]);
    // `beforeEach` doesn't rebuild this table, so the longer hours would otherwise stay for the
    // tests that follow.
    tables.KuaFuNotice[DEMON_GOD] = god;
  });

  it('follow the ordinary hours if the list of special days is broken', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    // Two numbers don't make a full group of three, so the list is dropped and Monday's ordinary
    // hours count.
    tables.CommonParams[32] = { Params: [1, 1200] };
    setClock(1, 12, 5);
    expect([model.isYaoshenDay, model.isYaoFirst()]).toEqual([true, false]);
    error.mockRestore();
  });
});

describe('the ranking of damage', () => {
  it('contains the player’s own place, and counts missing damage as 0', () => {
    receive(Commands.C2516, (bytes) => {
      // Two entries follow, each with server, player, damage and name. Damage is sent as text, as
      // 9,000,000,000 doesn't fit into 32 bits. After the entries come the number of rewards and
      // the player's own damage, which is read from there and not from his entry with 12.
      bytes.writeInt32(2).writeInt32(1).writeInt32(5).writeUTFString('9000000000').writeUTFString('甲');
      bytes.writeInt32(2).writeInt32(7).writeUTFString('12').writeUTFString('乙');
      bytes.writeInt32(1).writeUTFString('');
    });
    expect([model.myRank, model.myhurtValue, model.hasRewardNum]).toEqual([2, 0, 1]);
    expect(model.hurtList[0]).toEqual({ sid: 1, id: 5, value: 9_000_000_000, name: '甲' });
    // There are rows for 1 and 21 only, so rank 35 has to find the row that starts below it.
    expect(model.getRankRewardByRank(35)?.item[0]).toBe(21);
  });
});

describe('the auction', () => {
  it('is over if all lots are sold when the server opens it', () => {
    setClock(1, 13);
    const opened = vi.fn();
    Observer.ins().register(CrossEvent.THE_OPEN_AUCTION, opened, opened);
    openAuction(0, 1, 2);
    expect([model.auction.isShowAuc(), model.auction.endPaiTime - info.serverTime]).toEqual([true, 30]);
    openAuction(2, 1, 2);
    // The event is also raised for the auction that is already over, so its listeners have to ask
    // `isShowAuc` themselves.
    expect(opened).toHaveBeenCalledTimes(2);
    expect([model.auction.isShowAuc(), model.auction.yaoshenHuoOver]).toEqual([false, true]);
  });

  it('sends one bid at a time, and stores the highest one', () => {
    setClock(1, 13);
    openAuction(0, 1, 2);
    service.bid(11);
    // Dropped, because the server hasn't answered the bid of 11 yet. The message with the highest
    // bid makes the way free for the bid of 13.
    service.bid(12);
    expect(sent.to(Commands.C2514)).toEqual([[11, 0, 0, 0]]);
    receive(Commands.C2518, (bytes) => {
      // Lot 0 has one bid, and its record says: lot 0, player 7, price 11.
      for (const value of [0, 1, 0, 7, 11]) bytes.writeInt32(value);
      bytes
        .writeUTFString('乙')
        .writeInt32(0)
        .writeInt32(info.serverTime + 20);
    });
    expect([model.auction.currPlayId, model.auction.currValue]).toEqual([7, 11]);
    expect(model.auction.getLog(0)?.name).toBe('乙');
    service.bid(13);
    expect(sent.to(Commands.C2514)).toHaveLength(2);
  });
});

it('announces the leading team of the flag fight only when it takes the lead', () => {
  const sides: number[] = [];
  Observer.ins().register(CrossEvent.SHOW_FLAG_FIGHT_TIPS, sides, (side) => void sides.push(side));
  const sendScore = (red: number, blue: number) =>
    receive(Commands.C2590, (bytes) =>
      bytes.writeUTFString(JSON.stringify({ red_team_num: red, blue_team_num: blue })),
    );
  sendScore(1, 0);
  // The current scene gets its map row only now, after the first score has arrived without one.
  serveTables({
    ...tables,
    WorldMapInfo: { [SCENE]: { subType: 17 } },
    Lang: { red_team: { des: '红' }, blue_team: { des: '蓝' } },
  });
  for (const [red, blue] of [
    [3, 1],
    [4, 1],
    [4, 4],
    [4, 4],
    [4, 5],
  ])
    sendScore(red, blue);
  // Red's lead is announced once and not again at 4 : 1. Both draws give 0, and blue gives 2 when
  // it overtakes.
  expect(sides).toEqual([1, 0, 0, 2]);
  // The panel beside the fight shows the score and the team that holds the field.
  addFlagFight();
  // `addFlagFight` must have run before, as it adds this kind of copy.
  const page = copyKinds.get(CopyType.FlagFight).page?.() as UI_StagePage & Page;
  page.show();
  sendScore(3, 1);
  expect(page.m_desc.text).toMatch(/ 3 : 1 .*红<.font>占据旗阵$/);
  page.hide();
});

it('gives the other servers new colours with each list of servers', () => {
  const servers = ServerGroups.ins();
  servers.setOwn(3);
  const sendServers = (...ids: number[]) =>
    receive(Commands.C1417, (bytes) => {
      bytes.writeUint32(ids.length);
      for (const id of ids) {
        bytes
          .writeUint32(id)
          .writeUint32(id * 10)
          .writeUint32(1);
      }
    });
  const colours = () => servers.serverIdArr.map((id) => servers.getSerInfo(id)?.colorindex);
  sendServers(5, 3, 4);
  // The player's own server 3 has colour 0, and the others count from 1 in the order sent: 5 gets
  // 1 and 4 gets 2. The names are sorted by id instead.
  expect([servers.serStr, colours()]).toEqual(['S3服,S4服,S5服', [1, 0, 2]]);
  expect([servers.crossServerId, servers.serverCampId]).toEqual([3, 30]);
  sendServers(3, 6);
  // Counting starts afresh with the new list, so server 6 gets colour 1. Its camp is 60, as
  // `sendServers` makes each camp ten times the id.
  expect([colours(), servers.getSerInfoByCamp(60)?.serverid]).toEqual([[0, 1], 6]);
});
