/*
 * Tests the boss fight of the guilds from the server's messages to the notices, texts and requests
 * that follow. The helpers put raw messages into `receive`, the model changes its state, and the
 * tests read the model, the windows or the recorded requests. One model and one service serve all
 * tests, so `beforeEach` resets the clock, the state and the own ids. The server's time is mocked,
 * because the announcement depends on the time of day.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../../tests/items';
import { addLayouts } from '../../../../../tests/markup';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Clock } from '../../../../engine';
import { UI_GuildBossPage } from '../../../../gen/Main';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { Packages } from '../../../../toolkit';
import { GuildModel } from '../GuildModel';
import { GuildBossGuwuView } from './GuildBossGuwuView';
import { BossState, GuildBossModel } from './GuildBossModel';
import { GuildBossPage } from './GuildBossPage';
import { GuildBossResultView } from './GuildBossResultView';
import { GuildBossService } from './GuildBossService';
import { GuildBossWin } from './GuildBossWin';

const SCENE = 301;
const OWN = 5;
const GUILD = 3;
const prices = { goldCOINS: 100, wing: 10, goldCapping: 2, yuanbaoCapping: 1 };
serveTables({
  FactionBoss: { 1: { mapId: SCENE, mod: 1, wintime: 1930, startime: 2000, endtime: 2030, ...prices } },
  EventAuction: {
    1: { auctionType: 7, tradeCenterID: [1] },
    2: { auctionType: 6, tradeCenterID: [1, 2] },
  },
  TradeCenterRegular: { 1: { entry: 7, num: 1 }, 2: { entry: 8, num: 2 } },
});
bindCells('GuildBoss');
addLayouts('Main');
Packages.bind(UI_GuildBossPage.URL, GuildBossPage);
const requests = recordRequests();
const tips = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const now = vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get');
// The result isn't used. The call creates the service before the first message arrives.
GuildBossService.ins();
const model = GuildBossModel.ins();
const ended = vi.fn();
model.ended.add(ended);

/**
 * Subtracting the zone turns the local hour into UTC. With a zone of 8, for example, 12:00 becomes
 * 4 × 3600 seconds after the 20 full days.
 */
const setClock = (hours: number, minutes: number) =>
  now.mockReturnValue(20 * 86_400 + (hours - GConst.MY_LOGIN_INFO.zone) * 3600 + minutes * 60);
const sendState = (value: number) =>
  receive(Commands.C2336, (bytes) => bytes.writeInt32(value).writeInt32(GUILD));
/** Sends a ranking with these guilds, first place first. Each has one player. */
const sendRanking = (...guilds: number[]) =>
  receive(Commands.C2331, (bytes) => {
    bytes.writeInt32(guilds.length);
    for (const guild of guilds) {
      bytes.writeInt32(1).writeInt32(guild === GUILD ? OWN : 99);
      bytes
        .writeUTFString('40')
        .writeUTFString('甲')
        .writeInt32(guild)
        .writeUTFString('40')
        .writeUTFString(guild === GUILD ? '云' : '雨');
    }
  });

beforeEach(() => {
  setClock(12, 0);
  sendState(BossState.Over);
  GConst.MYID = OWN;
  GConst.curSceneId = SCENE;
  GuildModel.ins().guildid = GUILD;
  // This comes last because the `Over` above can end a fight that the previous test left running,
  // and such a call of `ended` must not count. `requests` has a method `clear`, the mocks have
  // `mockClear`.
  for (const mock of [ended, tips, requests]) 'clear' in mock ? mock.clear() : mock.mockClear();
});

it('announces the end of a fight once, with the place of the own guild in this fight', () => {
  sendState(BossState.Running);
  sendRanking(9, GUILD);
  expect([model.myGuildRank?.rank, model.myRank?.rank]).toEqual([2, 1]);
  sendRanking(9);
  expect(model.myRank?.rank).toBe(1);
  sendRanking(9, GUILD);
  sendState(BossState.Over);
  sendState(BossState.Over);
  expect(ended.mock.calls).toEqual([[2]]);
  // When the next fight begins, the ranking of the last one is deleted.
  sendState(BossState.Running);
  // No ranking has arrived in this second fight, so there is no place to announce and the count
  // stays 1.
  sendState(BossState.Over);
  expect([ended.mock.calls.length, model.guildRank]).toEqual([1, null]);
});

it('shows the own place below the ranking, even after the guild has dropped out of it', () => {
  const page = UI_GuildBossPage.createInstance() as GuildBossPage;
  const own = () => [page.m_own.m_rank.text, page.m_own.m_name.text];
  sendRanking(9);
  page.show();
  expect(own()).toEqual(['', '']);
  sendRanking(9, GUILD);
  sendRanking(9, 8);
  expect(own()).toEqual(['2', '云']);
  page.m_rankbtn.click();
  expect(own()).toEqual(['1', '甲']);
  page.hide();
});

it('announces the fight before it begins, by the clock', () => {
  setClock(19, 45);
  model.initOpenTime();
  expect(model.state).toBe(BossState.Soon);
  // The results are milliseconds. From 19:45 to 20:00 it is 15 × 60,000 = 900,000. Adding 2400
  // moves 19:30 to the next day, which is 22.5 hours after 21:00.
  expect([model.getTime(1945, 2000), model.getTime(2100, 1930 + 2400)]).toEqual([900_000, 81_000_000]);
  setClock(19, 29);
  sendState(BossState.Over);
  expect(model.state).toBe(BossState.Over);
  setClock(19, 30);
  // The engine's clock and the mocked server time are separate, so the test moves both across the
  // minute before 19:30.
  Clock.step(60_000);
  expect(model.state).toBe(BossState.Soon);
});

it('lets the player go to the boss only during the fight', () => {
  const window = new GuildBossWin();
  window.show();
  // The player is on the boss's map here. That check comes before the one for the state, so the
  // notice doesn't mention that no fight is running.
  window.view.m_goBtn.click();
  GConst.curSceneId = 0;
  window.view.m_goBtn.click();
  expect(tips.mock.calls.flat()).toEqual(['已在地图', '活动尚未开启,勇士不要心急!']);
  sendState(BossState.Running);
  window.view.m_goBtn.click();
  expect([requests.to(Commands.C2330).length, window.isShowing]).toEqual([1, false]);
});

it('sells blessings up to a limit, if the player can pay', () => {
  // The gold is exactly the price of 100, which is enough. The ingots are one short of the price
  // of 10, so that click sends nothing.
  Object.assign(RoleModel.ins().info, { gold: 100, ingot: 9 });
  const window = new GuildBossGuwuView();
  window.open();
  const { m_goldBtn, m_vcoinBtn, m_mycount } = window.view;
  m_goldBtn.click();
  m_vcoinBtn.click();
  expect([requests.to(Commands.C2332), tips.mock.calls]).toEqual([[[2, 0, 0, 0]], [['元宝不足']]]);
  receive(Commands.C2333, (bytes) => bytes.writeInt32(0).writeInt32(2).writeInt32(4));
  m_goldBtn.click();
  expect(requests.to(Commands.C2332)).toHaveLength(1);
  expect([m_goldBtn.grayed, m_goldBtn.title, m_mycount.text]).toEqual([true, '金币鼓舞(2/2)', '8%']);
  window.hideImmediately();
});

it('lists the auctions for the place of the own guild, and leaves the map when it closes', () => {
  const countLots = (rank: number) => {
    const window = new GuildBossResultView();
    window.open(rank);
    const { m_worldList, m_guildList, m_c1 } = window.view;
    const shown = [m_worldList.numItems, m_guildList.numItems, m_c1.selectedIndex];
    window.hideImmediately();
    return shown;
  };
  // The row of type 7 has one id and the row of type 6 has two, which matches the counts 1 and 2.
  // For place 3 the guild's list stays empty, and the controller goes to page 1.
  expect([countLots(1), countLots(3)]).toEqual([
    [1, 2, 0],
    [1, 0, 1],
  ]);
  expect(requests.to(Commands.C2334)).toHaveLength(2);
});
