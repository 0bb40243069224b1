/*
 * Tests how the client keeps its data about the guild in step with the server. Most tests put a
 * message into `receive`, which `GuildServer` turns into changes of `GuildModel`, and then check
 * the model, the events, the notices or the requests that went out. The model, the player's record
 * and the bag are shared by all tests. `beforeEach` resets the guild and part of the record, but
 * not the bag or the current map.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { FactionEvent } from '../../../core/events/FactionEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { type EventName, Observer } from '../../../core/Observer';
import { pendingMessages } from '../../../core/pendingMessages';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { type SiegeInfo, siegeNews } from '../../../model/war/siege';
import { Commands } from '../../../net/Commands';
import { AuthorityType, GuildModel } from './GuildModel';
import { GuildServer } from './GuildServer';

const recipe = (id: number, more: object) => ({ id, type: 1, item: [], equip: [], consumeGold: 0, ...more });
serveTables({
  FactionAuthority: {
    1: { authority: [0, 1] },
    [AuthorityType.Upgrade]: { authority: [0] },
    10: { authority: [0] },
  },
  FactionCD: { 1: { time: 1 }, 2: { time: 6 }, 3: { time: 24 } },
  FactionDonate: { 1: { limit: 3 } },
  GuildLevel: { 1: { fund: 100 }, 10: { fund: 0 } },
  EquipManufacture: {
    1: recipe(1, { consumeGold: 50 }),
    2: recipe(2, {
      type: 2,
      item: [
        [7, 2],
        [8, 1],
      ],
      equip: [9, 10],
    }),
  },
});
const OWN = 5;
const requests = recordRequests();
const tips = vi.spyOn(notices, 'tip').mockImplementation(() => {});
GuildServer.ins();
const model = GuildModel.ins();
const { info } = RoleModel.ins();

/**
 * A string is sent as it is, so that a test can send text that `JSON.stringify` would never
 * produce.
 */
const sendJson = (command: Commands, value: object | string) =>
  receive(command, (bytes) =>
    bytes.writeUTFString(typeof value === 'string' ? value : JSON.stringify(value)),
  );
const sendResult = (command: Commands, result: number) =>
  receive(command, (bytes) => bytes.writeUint8(result));
/** Registers a mock function for an event, and returns it. */
function listenTo<Args extends unknown[]>(name: EventName<Args>) {
  // Each call makes a new mock, so its count starts at 0 when the test registers it, whatever
  // happened before.
  const listener = vi.fn();
  Observer.ins().register(name, listener, listener as (...args: Args) => void);
  return listener;
}

// The guild is cleared first, so that nothing this triggers is left in the lists of requests and
// notices. Afterwards the player's record names guild 3, but a test that needs the id in the model
// sets it there itself.
beforeEach(() => {
  model.clearGuild();
  requests.clear();
  tips.mockClear();
  Object.assign(info, { id: OWN, name: '我', guildid: 3, guildrank: 3, gold: 0, exitguildnum: 0 });
});

describe('members', () => {
  const members = (post: number) => ({
    members: [
      { id: 1, post: 0, states: 1000, battle: 1 },
      { id: 2, post: 3, states: 0, battle: 5 },
      { id: OWN, post, states: 0, battle: 9 },
      { id: 4, post: 3, states: 900, battle: 3 },
      { id: 6, post: 3, states: 999, battle: 2 },
    ],
  });

  it('are sorted, and a new post of the own player is announced once', () => {
    const changed = listenTo(FactionEvent.FACTION_MYPOST_CHANGE);
    sendJson(Commands.C1885, members(0));
    sendJson(Commands.C1885, members(0));
    expect([changed.mock.calls.length, model.myPost, info.guildrank]).toEqual([1, 0, 0]);
    // Players who are online come first, so 2 stands before 1 although 1 has post 0. Within both
    // groups post 0 comes before post 3. Of the last two, the one with battle 3 precedes the one
    // with battle 2.
    expect(model.factionMemberData.map(({ id }) => id)).toEqual([OWN, 2, 1, 4, 6]);
    expect(model.factionMemberOlData.map(({ id }) => id)).toEqual([OWN, 2]);
    expect([requests.to(Commands.C1912).length, requests.to(Commands.C1887).length]).toEqual([1, 2]);
  });

  it('get their new post from the own player’s record, too', () => {
    Object.assign(model, { guildid: 3, myPost: 0 });
    const changed = listenTo(FactionEvent.FACTION_MYPOST_CHANGE);
    info.guildrank = 0;
    RoleModel.ins().updateByObj({ guildrank: 2 });
    // A change of the record that doesn't touch the post must not announce it again.
    RoleModel.ins().updateByObj({ level: 3 });
    expect([changed.mock.calls.length, model.myPost]).toEqual([1, 2]);
  });

  it('are asked for again after each attempt to give a post', () => {
    for (const result of [0, 1, 7]) sendResult(Commands.C1886, result);
    expect(requests.to(Commands.C1885)).toHaveLength(3);
    expect(tips.mock.calls).toEqual([['已经任命']]);
  });

  it('forget everything about a guild that they leave', () => {
    Object.assign(model, { disbandTime: 9e9, myPost: 0, guildid: 3, fund: 7 });
    sendJson(Commands.C1876, { code: 11, para1: '乙' });
    expect(pendingMessages.list).toHaveLength(1);
    // The listener is registered only now, so that it counts just the event that leaving the guild
    // causes.
    const gone = listenTo(FactionEvent.GET_FACTIONINFO);
    sendResult(Commands.C1880, 0);
    expect([model.hasGuild(), model.isGuildDisbanding()]).toEqual([false, false]);
    expect([model.myPost, model.fund]).toEqual([3, 0]);
    expect([gone.mock.calls.length, pendingMessages.list]).toEqual([1, []]);
  });
});

it('asks for the guild’s data at the start, but not if the player has no guild', () => {
  info.guildid = 0;
  GuildServer.ins().reqGlobalData();
  const requestCounts = () =>
    [Commands.C1904, Commands.C1912, Commands.C1887, Commands.C1885].map(
      (command) => requests.to(command).length,
    );
  expect(requestCounts()).toEqual([0, 0, 0, 0]);
  Object.assign(info, { guildid: 3, guildrank: 1 });
  GuildServer.ins().reqGlobalData();
  // The counts add up over the whole test, but the first call sent nothing. With post 1, the
  // requests C1904 and C1912 still stay away.
  expect(requestCounts()).toEqual([0, 0, 1, 1]);
});

it('reads a notice with line breaks, and asks for the data of a guild that has accepted the player', () => {
  // The line breaks stand unescaped inside the JSON text, which a plain `JSON.parse` rejects. The
  // pair \r\n must become one <br/>, not two.
  sendJson(Commands.C1884, '{"id":4,"name":"云","notice":"一\r\n二\n三","isautojoin":1}');
  expect([model.guildData?.notice, model.isautojoin, info.faction]).toEqual(['一<br/>二<br/>三', true, '云']);
  receive(Commands.C1875, (bytes) => bytes.writeUint32(0).writeUTFString('云'));
  expect(requests.to(Commands.C1884)).toEqual([[0, 0, 0, 0, 1]]);
});

it('marks the right guild when two applications are sent quickly and the first one is refused', () => {
  sendJson(Commands.C1882, { guilds: [{ id: 1 }, { id: 2 }] });
  GuildServer.ins().apply(1);
  GuildServer.ins().apply(2);
  // The answer holds just a result and no guild id, so answers belong to applications in the order
  // of sending. The 2 refuses guild 1, and the 0 confirms guild 2.
  sendResult(Commands.C1872, 2);
  sendResult(Commands.C1872, 0);
  expect(model.guildsAll?.guilds.map(({ isApply }) => isApply)).toEqual([undefined, 0]);
});

it('ignores the second half of a double click that disbands the guild', () => {
  model.myPost = 0;
  GuildServer.ins().disband();
  // No answer has arrived between the two calls, so this one must not send a second request.
  GuildServer.ins().disband();
  expect(requests.to(Commands.C1881)).toHaveLength(1);
  sendResult(Commands.C1881, 1);
  expect(requests.to(Commands.C1912)).toHaveLength(1);
});

it('stores who may join without asking only if the server accepts it', () => {
  GuildServer.ins().setAdmission(40, 900, true);
  // The answer doesn't repeat the settings. They have to be kept from the request until a result
  // of 0 arrives, and a refusal must leave the model as it was.
  sendResult(Commands.C1909, 1);
  expect([model.isautojoin, tips.mock.lastCall]).toEqual([false, ['您没有此权限！']]);
  GuildServer.ins().setAdmission(40, 900, true);
  sendResult(Commands.C1909, 0);
  expect([model.autojoinlv, model.autojoinFight, model.isautojoin]).toEqual([40, 900, true]);
  // Numbers are sent with the lowest byte first: 40, 0 is the level, and 132, 3, 0, 0 is 3 × 256 +
  // 132 = 900. The 1 after them is the flag.
  expect(requests.to(Commands.C1909)[0]).toEqual([40, 0, 132, 3, 0, 0, 1, 0]);
});

it('reads allied guilds whose last fields are missing', () => {
  receive(Commands.C1892, (bytes) => {
    bytes.writeInt16(0).writeByte(0).writeInt16(2);
    for (const id of [1, 2]) {
      // The 200 is the number of members. It needs an unsigned byte, because a signed one would
      // give -56.
      bytes.writeUint32(id).writeUTFString('盟').writeUTFString('主').writeByte(3).writeUint8(200);
      bytes.writeByte(0).writeByte(0).writeUint32(8);
      // The message ends right after the main fields of guild 2, so reading its marks must not
      // fail when no bytes are left.
      if (id === 1) {
        for (let mark = 1; mark <= 6; mark++) bytes.writeByte(mark);
      }
    }
  });
  expect(model.factionFriendData).toMatchObject([{ id: 1, num: 200, mark6: 6 }, { id: 2 }]);
});

it('lists the newest entry of the log first', () => {
  receive(Commands.C1906, (bytes) => {
    bytes.writeByte(1).writeByte(1).writeInt16(2);
    for (const time of [10, 20]) {
      bytes.writeUint32(time).writeUTFString('甲').writeByte(5).writeInt32(1).writeInt32(0);
      bytes.writeInt32(0).writeInt32(0).writeUTFString('乙');
    }
  });
  // The server sends the entry of time 10 first. `nameStr1` is the last field of an entry, so it
  // is right only if the fields before it were read with their correct lengths.
  expect(model.LogDataAry.map(({ time, nameStr1 }) => [time, nameStr1])).toEqual([
    [20, '乙'],
    [10, '乙'],
  ]);
});

it('tells only the expelled player himself, and escapes names', () => {
  const told = vi.spyOn(notices, 'alert').mockImplementation(() => {});
  Object.assign(ZelLang.configs, { factionMember_txt_3: '你已经被', factionMember_txt_4: '踢出公会' });
  sendJson(Commands.C1876, { code: 2, para1: '别人', para2: '乙' });
  // `para1` is the expelled player and `para2` the one who expelled him. Names come from players,
  // so markup in them must appear as text.
  sendJson(Commands.C1876, { code: 2, para1: '我', para2: '<b>乙' });
  expect(told.mock.calls.map(([text]) => text)).toEqual(['你已经被&lt;b&gt;乙踢出公会']);
});

describe('red dots', () => {
  it('show for which recipes the player has all materials', () => {
    info.gold = 50;
    put(BagModel.ID_PACK, 1, 91, 7, 2);
    put(BagModel.ID_PACK, 2, 92, 8);
    model.checkComposeRed();
    expect([1, 2].map((id) => model.getComposeRedById(id))).toEqual([true, false]);
    // Recipe 2 lists the kinds 9 and 10, and one piece of either is enough. The dots change only
    // after the next `checkComposeRed`, which stores the results.
    put(BagModel.ID_PACK, 3, 93, 10);
    model.checkComposeRed();
    expect([model.getComposeRedByType(2), model.getComposeRedByType(3)]).toEqual([true, false]);
    // A player without a guild can't make equipment.
    const reds = [0, 3].map((guildid) => Object.assign(model, { guildid }).hasComposeRed());
    expect(reds).toEqual([false, true]);
  });

  it('show that the guild’s level can be raised, but only to players with that right', () => {
    const reds = (changes: object) => {
      Object.assign(model, changes);
      return model.hasGuildUpgradeRed();
    };
    // The changes add up from call to call. Post 1 lacks the right, and post 0 has it with a fund
    // of exactly 100. Level 10 is the last in the table, so nothing is left to buy although its
    // price is 0.
    expect([
      reds({ guildid: 3, fund: 100, myPost: 1 }),
      reds({ myPost: 0 }),
      reds({ factionLevel: 10 }),
    ]).toEqual([false, true, false]);
  });
});

it('limits the waiting time and the donations to what the tables contain', () => {
  info.exitguildnum = 5;
  // The table ends at 3 departures, so 5 departures use its last row. In the same way, 4 donations
  // with a limit of 3 leave 0, not -1.
  expect(model.getQuitTims()).toBe(24);
  model.donateTimes = 4;
  expect(model.getTodayCanDonateTimes()).toBe(0);
  GConst.curSceneId = GConst.SCENE_GUILD_BOSS;
  expect(model.isInGuildActivaty()).toBe(true);
  // `beforeEach` doesn't reset the map, so the test does it here.
  GConst.curSceneId = 0;
});

it('passes on the guild that holds the city, with its members sorted by rank', () => {
  const told = vi.fn<(siege: SiegeInfo) => void>();
  siegeNews.info.add(told);
  receive(Commands.C1928, (bytes) => {
    bytes.writeUint32(77).writeUint16(2).writeUint32(3).writeUTFString('云').writeUint16(2);
    for (const rank of [2, 1]) {
      bytes.writeUint32(rank).writeByte(1).writeByte(1).writeUTFString('').writeByte(rank);
      // The six numbers are 0 to 5, so a value shows its position: `dragonid` is 4 and therefore
      // the fifth.
      for (let part = 0; part < 6; part++) bytes.writeUint32(part);
    }
    bytes.writeUint32(1);
  });
  const [[siege]] = told.mock.calls;
  expect([siege.wt, siege.state]).toEqual([77, 1]);
  expect([siege.arr.map(({ jid }) => jid), siege.arr[0].dragonid]).toEqual([[1, 2], 4]);
});
