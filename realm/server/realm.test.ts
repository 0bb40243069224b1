/*
 * Tests a running server through real WebSocket connections. One realm serves all the tests, so
 * each test uses account names of its own. The helper enter takes an account through login, role
 * choice and map entry, and the tests then send commands and take the answers out of the client's
 * inbox. The server runs in the same process, so the tests also read and change its roles and
 * world directly.
 */
import { afterAll, beforeAll, describe, expect, it, onTestFinished, vi } from 'vitest';
import { WebSocket } from 'ws';
import { FrameReader, FrameWriter } from '../../src/net/Codec';
import { Commands } from '../../src/net/Commands';
import { GameByteArray } from '../../src/net/GameByteArray';
import { settings } from '../../src/net/settings';
import { TowerCommand, towerCommand } from '../../src/net/towerCommands';
import { TRIAL } from '../content/features/copies';
import { creatures } from '../content/tables/creatures';
import { arrivals, FOREST, TOWN } from '../content/tables/world';
import { Realm } from './Realm';

/** A client without a screen, which sends requests and waits for the answers. */
class TestClient {
  /**
   * Messages wait here in the order of their arrival until next() removes them. A test that leaves
   * one unread gets it at its next call for the same command.
   */
  private readonly inbox: { command: number; payload: GameByteArray }[] = [];
  private readonly writer = new FrameWriter();
  private readonly socket: WebSocket;
  readonly opened: Promise<void>;

  constructor(port: number) {
    const reader = new FrameReader();
    this.socket = new WebSocket(`ws://127.0.0.1:${port}/`);
    // The reader is given an ArrayBuffer, while ws would deliver a Node Buffer by default.
    this.socket.binaryType = 'arraybuffer';
    // The error listener stays after the connection has opened. A later error then only rejects a
    // settled promise, which does nothing, whereas a socket without a listener would throw.
    this.opened = new Promise((done, fail) => this.socket.on('open', done).on('error', fail));
    this.socket.on('message', (data) => {
      reader.push(data as ArrayBuffer, (command, payload) => {
        // The payload is kept longer than this callback runs, so the inbox gets its own copy. The
        // position goes back to 0 so that reading starts at the first byte.
        const copy = new GameByteArray();
        copy.writeArrayBuffer(payload.buffer);
        copy.pos = 0;
        this.inbox.push({ command, payload: copy });
      });
    });
  }

  /**
   * Returns the client, so that a request and the wait for its answer fit in one chain.
   */
  send(command: Commands, write?: (bytes: GameByteArray) => void): this {
    const payload = new GameByteArray();
    write?.(payload);
    // The socket gets its own copy of the bytes, which later use of the writer can't change.
    this.socket.send((this.writer.write(command, payload) as Uint8Array).slice());
    return this;
  }

  sendBytes(bytes: Uint8Array): void {
    this.socket.send(bytes);
  }

  /** Waits for the next message of a command. Earlier messages of other commands stay in the inbox. */
  async next(command: Commands): Promise<GameByteArray> {
    // Looks into the inbox every 5 milliseconds for up to 4 seconds. A missing answer then fails
    // with the number of its command instead of a bare test timeout.
    const deadline = Date.now() + 4000;
    while (Date.now() < deadline) {
      // Takes the oldest match, so repeated calls return the messages of one command in the order
      // in which they came.
      const at = this.inbox.findIndex((frame) => frame.command === command);
      if (at >= 0) return this.inbox.splice(at, 1)[0].payload;
      await new Promise((done) => setTimeout(done, 5));
    }
    throw new Error(`no answer ${command}`);
  }

  /**
   * Goes through an open chat channel, and works only because the realm below is created with gm
   * set to true.
   */
  gm(line: string): this {
    return this.send(Commands.C1751, (bytes) => bytes.writeUTFString(`gm_run_${line}`));
  }

  close(): void {
    this.socket.close();
  }

  /** Stops answering without closing the connection, as after a lost network. */
  loseNetwork(): void {
    this.socket.pause();
  }
}

const realm = new Realm({ gm: true });
/**
 * Known only once the server has started, so it may be read inside tests and helpers but not while
 * the tests are being declared.
 */
let port = 0;

beforeAll(async () => {
  port = await realm.start();
});
afterAll(() => realm.stop());

/** Logs in, creates a role if the account has none, and enters the game. */
async function enter(
  account: string,
): Promise<{ client: TestClient; id: number; record: Record<string, number> }> {
  // The first connection only checks the password and asks where the server is. The game itself
  // runs on a second one, which names the account again.
  const login = new TestClient(port);
  await login.opened;
  login.send(Commands.C1200, (bytes) => bytes.writeUTFString(account).writeUTFString(settings.lgPsw));
  expect((await login.next(Commands.C1200)).readByte()).toBe(0);
  const server = await login.send(Commands.C1201, (bytes) => bytes.writeUTFString('s1')).next(Commands.C1201);
  expect([server.readByte(), server.readUTFString()]).toEqual([0, `127.0.0.1:${port}`]);
  login.close();
  const client = new TestClient(port);
  await client.opened;
  client.send(Commands.C1300, (bytes) => bytes.writeUTFString(account).writeInt32(0).writeInt32(0));
  expect((await client.next(Commands.C1300)).readByte()).toBe(0);
  const list = await client.send(Commands.C1301).next(Commands.C1301);
  // 0 stands for an account without roles. Otherwise the first role in the list is used, so a
  // second login of the same account gets the same id.
  let id = list.readUint16() > 0 ? list.readUint32() : 0;
  if (id === 0) {
    // The server proposes the name, so roles of different tests don't have to agree on names here.
    const name = await client.send(Commands.C1305, (bytes) => bytes.writeUint8(2)).next(Commands.C1305);
    client.send(Commands.C1302, (bytes) =>
      bytes.writeUint8(1).writeUint8(2).writeUTFString(name.readUTFString()),
    );
    const made = await client.next(Commands.C1302);
    expect(made.readByte()).toBe(0);
    id = made.readUint32();
  }
  client.send(Commands.C1303, (bytes) => bytes.writeUint32(id).writeUTFString(''));
  expect((await client.next(Commands.C1303)).readByte()).toBe(0);
  const record = JSON.parse((await client.send(Commands.C1400).next(Commands.C1400)).readUTFString());
  // Every role made here has job 1 and sex 2, so its looks are known. An account that wears
  // something else can't come in through this helper again, because this check would fail.
  expect(record).toMatchObject({ id, job: 1, sex: 2, clothtid: 1011, swordid: 310011 });
  // Takes the answer to C1500 out of the inbox, so a test that sends C1500 later doesn't read this
  // one by mistake.
  await client.send(Commands.C1500).next(Commands.C1500);
  return { client, id, record };
}

describe('the practice server', () => {
  it('brings an account into the game, and closes its older connection', async () => {
    const wrong = new TestClient(port);
    await wrong.opened;
    wrong.send(Commands.C1200, (bytes) => bytes.writeUTFString('wu').writeUTFString('guess'));
    expect((await wrong.next(Commands.C1200)).readByte()).not.toBe(0);
    wrong.close();
    const first = await enter('wu');
    const again = await enter('wu');
    expect(again.id).toBe(first.id);
    // The older connection has to receive C1211 once the same account comes in again. If it
    // doesn't, next() throws and the test fails.
    await first.client.next(Commands.C1211);
    again.client.close();
  });

  it('lets a connection use only the account with which it has logged in', async () => {
    const { client, id } = await enter('owner');
    const stranger = new TestClient(port);
    const waiting = new TestClient(port);
    await Promise.all([stranger.opened, waiting.opened]);
    // Gives the first byte of the answer, in which 0 means success and everything else a refusal.
    const ask = async (command: Commands, write: (bytes: GameByteArray) => void) =>
      (await stranger.send(command, write).next(command)).readByte();
    const logIn = (account: string) => ask(Commands.C1300, (bytes) => bytes.writeUTFString(account));
    const takeRole = () => ask(Commands.C1303, (bytes) => bytes.writeUint32(id).writeUTFString(''));
    const createRole = () =>
      ask(Commands.C1302, (bytes) => bytes.writeUint8(1).writeUint8(1).writeUTFString('无名'));
    // A wrong password, an empty account, and no login at all.
    await ask(Commands.C1200, (bytes) => bytes.writeUTFString('owner').writeUTFString('guess'));
    // The elements are awaited from left to right, so the three requests go out one after the
    // other, and each must be refused.
    expect([await takeRole(), await logIn(''), await createRole()]).not.toContain(0);
    expect(await logIn('stranger')).toBe(0);
    // Once the connection belongs to one account, it can neither change to another nor take a role
    // of another.
    expect([await logIn('owner'), await takeRole()]).not.toContain(0);
    // The others are still connected.
    await client.send(Commands.C1306, (bytes) => bytes.writeUint32(1)).next(Commands.C1306);
    // This connection has never logged in, yet it must still be answered.
    await waiting.send(Commands.C1306, (bytes) => bytes.writeUint32(1)).next(Commands.C1306);
    for (const one of [client, stranger, waiting]) one.close();
  });

  const ping = (bytes: GameByteArray) => bytes.writeUint32(1);
  // Each row has a title and a way to misbehave. The title is also part of the account name, so
  // the rows don't share a role.
  it.each<[string, (client: TestClient, id: number) => void]>([
    [
      'sends too many requests',
      (client) => {
        // Sends without waiting for answers, so that the requests arrive as a burst.
        for (let i = 0; i < 2000; i++) client.send(Commands.C1306, ping);
      },
    ],
    [
      'asks for too many rankings',
      (client) => {
        // Here 40 requests must already be enough, against the 2000 of the row above.
        for (let i = 0; i < 40; i++) client.send(Commands.C2283);
      },
    ],
    [
      'asks for too many rankings of the sky tower',
      (client) => {
        for (let i = 0; i < 40; i++) client.send(towerCommand(TowerCommand.ranks));
      },
    ],
    [
      'sends an endless message',
      (client) => {
        // The bytes bypass the frame writer and come to 140,000 in all.
        for (let i = 0; i < 2; i++) client.sendBytes(new Uint8Array(70_000));
      },
    ],
    [
      'never reads its messages',
      (client, id) => {
        // The client stops reading while the server sends it about 24 million bytes (400 times
        // 60,000), which pile up on the server's side. The optional call in the loop covers the
        // moment when the server drops the client before the loop has ended.
        client.loseNetwork();
        for (let i = 0; i < 400; i++)
          realm.clientOf(id)?.send(Commands.C1755, (bytes) => bytes.writeUTFString('a'.repeat(60_000)));
      },
    ],
  ])('closes a connection that %s', async (_title, misbehave) => {
    // Keeps expected error messages out of the test output. The spy is removed even when the test
    // fails.
    const logError = vi.spyOn(console, 'error').mockReturnValue();
    onTestFinished(() => logError.mockRestore());
    const { client, id } = await enter(`visitor ${_title}`);
    misbehave(client, id);
    // The server closes the connection some time after the bad requests were sent, so the check is
    // repeated until the client is gone.
    await expect.poll(() => realm.clientOf(id)).toBeUndefined();
    client.close();
  });

  it('moves a player out of a dungeon when he logs in again after a lost connection', async () => {
    const { client, id } = await enter('diver');
    client.send(Commands.C2222, (bytes) => bytes.writeInt32(1));
    expect((await client.next(Commands.C2220)).readUint8()).toBe(0);
    const role = realm.roles.find(id);
    // Makes sure that the player really is in the dungeon, since the check at the end would
    // otherwise prove nothing.
    expect(role?.sceneid).toBe(TRIAL);
    // The connection isn't closed, so the server still counts the player as present when the
    // second login arrives.
    client.loseNetwork();
    const again = await enter('diver');
    // Both the record sent to the new client and the server's own client object must show that he
    // is out: the town as scene, and room 0.
    expect([again.record.sceneid, realm.clientOf(id)?.room]).toEqual([TOWN, 0]);
    again.client.close();
  });

  it('confirms steps, refuses steps into walls, and changes maps', async () => {
    const { client, id, record } = await enter('walker');
    const step = (x: number, y: number) =>
      client.send(Commands.C1503, (bytes) => bytes.writeInt16(x).writeInt16(y).writeByte(1));
    step(record.x + 1, record.y);
    let echo = await client.next(Commands.C1503);
    // Steps of others can arrive under the same command. The loop skips them, and as it has
    // already read the id, the next two numbers are the place.
    while (echo.readUint32() !== id) echo = await client.next(Commands.C1503);
    expect([echo.readUint16(), echo.readUint16()]).toEqual([record.x + 1, record.y]);
    step(0, 0);
    const back = await client.next(Commands.C1504);
    // The refusal carries the last place that was accepted, which is the one after the first step
    // and not the start.
    expect([back.readUint16(), back.readUint16()]).toEqual([record.x + 1, record.y]);
    client.send(Commands.C1505, (bytes) => bytes.writeInt16(FOREST).writeInt16(64).writeInt16(83));
    const moved = await client.next(Commands.C1505);
    expect([moved.readByte(), moved.readUint16()]).toEqual([0, FOREST]);
    // A different request, C1991, but its answer comes as C1505 too.
    client.send(Commands.C1991, (bytes) => bytes.writeInt16(TOWN).writeInt16(88).writeInt16(109));
    const led = await client.next(Commands.C1505);
    expect([led.readByte(), led.readUint16()]).toEqual([0, TOWN]);
    client.close();
  });

  it('gives the items of a letter once, and lets friends answer', async () => {
    const { client, id } = await enter('writer');
    const role = realm.roles.find(id);
    const ask = async (command: Commands, value: number) =>
      (await client.send(command, (bytes) => bytes.writeUint32(value)).next(command)).readUint8();
    expect((await client.send(Commands.C2067).next(Commands.C2067)).readUint32()).toBe(6);
    const gold = role?.gold ?? 0;
    // The first request takes the items of letter 1, the second is refused with 1. The gold may
    // therefore rise by 500 only once.
    expect([await ask(Commands.C2065, 1), await ask(Commands.C2065, 1)]).toEqual([0, 1]);
    expect(role?.gold).toBe(gold + 500);
    // A letter with items that weren't taken can't be deleted.
    const drop = (letter: number) => (bytes: GameByteArray) => bytes.writeInt32(1).writeInt32(letter);
    expect((await client.send(Commands.C2062, drop(2)).next(Commands.C2062)).readUint8()).toBe(1);
    // Letter 1 can go because its items were taken above.
    expect((await client.send(Commands.C2062, drop(1)).next(Commands.C2062)).readUint8()).toBe(0);

    const add = (name: string) => (bytes: GameByteArray) => bytes.writeUTFString(name).writeUint32(0);
    const results = [];
    for (const name of ['青锋', '没有这个人', '云游客'])
      results.push((await client.send(Commands.C1801, add(name)).next(Commands.C1801)).readByte());
    // One result for each name, in the order asked: 1 for the first, 3 for a name that nobody has,
    // 0 for the last.
    expect(results).toEqual([1, 3, 0]);
    const friend = [...realm.world.things.values()].find(({ name }) => name === '青锋')?.id ?? 0;
    client.send(Commands.C1757, (bytes) => bytes.writeUint32(friend).writeUTFString('在吗'));
    // Two messages are due: the player's own line, which comes back to him, and then the friend's
    // answer. The first number of each is the id of its sender.
    const senders = [];
    for (let i = 0; i < 2; i++) senders.push((await client.next(Commands.C1757)).readUint32());
    expect(senders).toEqual([id, friend]);
    client.close();
  });

  it('removes a killed monster, and lets the player pick up a drop', async () => {
    const { client, id } = await enter('hunter');
    client.gm(`entermap_${TOWN}_60_84`);
    await client.next(Commands.C1505);
    await client.send(Commands.C1500).next(Commands.C1500);
    client.gm('addmonster_2001_0').gm('add_level_40');
    // This message is brought by the second line. The monster was asked for before it, so it is in
    // the world by now.
    await client.next(Commands.C1401);
    const role = realm.roles.find(id);
    // A map keeps the order of insertion, so the thing added last is the new monster.
    const prey = [...realm.world.things.values()].at(-1);
    if (!role || !prey) throw new Error('nobody there');
    // Puts the monster right beside the player and lets it rest for a minute, so that it is still
    // at this place when the attack names it.
    Object.assign(prey, { x: role.x + 1, y: role.y, restsUntil: Date.now() + 60_000 });
    // The loop has no body: the condition itself takes messages until the one about this monster
    // comes.
    while ((await client.next(Commands.C1501)).readUint32() !== prey.id);
    // The attack names the player's own place first, then the id and the place of the target.
    client.send(Commands.C1605, (bytes) => {
      bytes.writeInt32(101).writeInt16(role.x).writeInt16(role.y);
      bytes.writeUint32(prey.id).writeInt16(prey.x).writeInt16(prey.y);
    });
    expect((await client.next(Commands.C1605)).readUint32()).toBe(id);
    expect((await client.next(Commands.C1613)).readUint32()).toBe(prey.id);
    realm.world.drop({ scene: TOWN, x: role.x, y: role.y }, 12001, 3);
    // The killed monster may have left drops as well, so the ids are compared with the world's
    // drops until the one with item 12001 is found.
    let drop = (await client.next(Commands.C1506)).readUint32();
    while (realm.world.drops.get(drop)?.itemId !== 12001)
      drop = (await client.next(Commands.C1506)).readUint32();
    client.send(Commands.C1508, (bytes) => bytes.writeUint32(drop).writeUint32(0).writeUint32(0));
    expect((await client.next(Commands.C1508)).readByte()).toBe(0);
    expect(role.items).toContainEqual(expect.objectContaining({ configId: 12001, num: 3 }));
    expect((await client.next(Commands.C1502)).readUint32()).toBeGreaterThan(0);
    client.close();
  }, 15_000);

  it('revives a player who has left the game while he was dead in the town, not where he died', async () => {
    const { client } = await enter('deserter');
    client.gm(`entermap_${FOREST}_54_72`);
    await client.next(Commands.C1505);
    client.gm('die');
    // Waits for the death, so that the connection is lost only when the player is already dead.
    await client.next(Commands.C1617);
    client.loseNetwork();
    const { client: next, record } = await enter('deserter');
    expect([record.sceneid, record.x, Number(record.hp) > 0]).toEqual([TOWN, arrivals[TOWN].x, true]);
    next.close();
  });

  it('tells the states of buffs, and revives a dead player in the town', async () => {
    const { client, id } = await enter('martyr');
    client.gm(`entermap_${FOREST}_54_72`);
    await client.next(Commands.C1505);
    client.gm('buff_2_1');
    const added = await client.next(Commands.C1619);
    expect([added.readUint32(), added.readUint32()]).toEqual([id, 2]);
    // Reads the next message about states and tells whose they are and whether any is set.
    const statesOf = async () => {
      const states = await client.next(Commands.C1611);
      return [states.readUint32(), states.readUint32() > 0];
    };
    expect(await statesOf()).toEqual([id, true]);
    // Nothing is sent to end the buff. It has to run out by itself within the 4 seconds that
    // next() waits.
    await client.next(Commands.C1620);
    expect(await statesOf()).toEqual([id, false]);
    client.gm('die');
    await client.next(Commands.C1617);
    client.send(Commands.C1614, (bytes) => bytes.writeUint8(0).writeInt32(0).writeUint8(0));
    const home = await client.next(Commands.C1614);
    expect([home.readUint32(), home.readUint16()]).toEqual([TOWN, arrivals[TOWN].x]);
    expect(realm.roles.find(id)?.hp).toBeGreaterThan(0);
    client.close();
  });

  it('moves, wears and splits items', async () => {
    const { client, id } = await enter('packer');
    const role = realm.roles.find(id);
    const [sword] = role?.items ?? [];
    // Slots count from 1 and are filled without gaps here, so the first free one is the number of
    // items in the container plus 1.
    const free = (role?.items.filter(({ container }) => container === 1).length ?? 0) + 1;
    const ask = async (command: Commands, write: (bytes: GameByteArray) => void) =>
      (await client.send(command, write).next(command)).readByte();
    expect(await ask(Commands.C1702, (bytes) => bytes.writeUint32(sword.id))).toBe(0);
    // The sword is the server's own object and not a copy, so it shows each change as soon as the
    // answer has come.
    expect(sword).toMatchObject({ container: 1, slot: free });
    expect(await ask(Commands.C1700, (bytes) => bytes.writeInt32(sword.id))).toBe(0);
    expect(sword).toMatchObject({ container: 0, slot: 1 });
    expect(await ask(Commands.C1708, (bytes) => bytes.writeUint8(1).writeInt16(1).writeUint32(5))).toBe(0);
    // More than the stack holds, so the split is refused and the 15 potions stay together.
    expect(await ask(Commands.C1708, (bytes) => bytes.writeUint8(1).writeInt16(1).writeUint32(900))).toBe(1);
    const potions = role?.items.filter((item) => item.configId === 10038).map((item) => item.num);
    expect(potions).toEqual([15, 5]);
    client.close();
  });

  it('sells a fashion once, adds its attributes, and shows it when it is worn', async () => {
    const { client } = await enter('dandy');
    const ask = async (command: Commands) =>
      (await client.send(command, (bytes) => bytes.writeUint32(1)).next(command)).readUint32();
    // The role doesn't have the price yet, so the purchase is refused. It succeeds after the items
    // were added, and the attempt after that is refused again.
    expect(await ask(Commands.C2250)).toBe(1);
    client.gm('add_items_12002_2');
    expect(await ask(Commands.C2250)).toBe(0);
    expect(await ask(Commands.C2250)).toBe(1);
    const told = async () => JSON.parse((await client.next(Commands.C1401)).readUTFString());
    const { power, level } = await told();
    // A level is worth 120 power. What remains after subtracting that comes from other sources,
    // and must be at least 500.
    expect(power - level * 120).toBeGreaterThanOrEqual(500);
    // Takes one more message without checking it, so that the next one read is the one that
    // follows the wearing.
    await told();
    expect(await ask(Commands.C2252)).toBe(0);
    expect(await told()).toMatchObject({ clothtid: 1004 });
    client.close();
  });

  it('keeps settings, and sends some of them without a request', async () => {
    const { client } = await enter('settler');
    const recycling = [1, 0, 0, 0, 7, 0, 0, 0, 0, 1, 0, 1];
    // Each number contains the id of an item. The last item doesn't exist.
    const firstItem = 10_037 << 2;
    // The shift leaves the two lowest bits free for the choice: 10038 becomes 40152, and choice 2
    // makes it 40154.
    const secondItem = 10_038 << 2;
    const unknownItem = 9 << 2;
    const save = (...numbers: number[]) =>
      client.send(Commands.C1215, (bytes) => {
        bytes.writeUint16(numbers.length);
        for (const number of numbers) bytes.writeUint32(number);
      });
    save(firstItem + 1, secondItem + 2, unknownItem);
    // Names only the first item, now with choice 0. The second item must keep its choice from the
    // save before, and the unknown one must be gone, so 2 entries remain.
    save(firstItem);
    client.send(Commands.C1216, (bytes) => bytes.writeArrayBuffer(new Uint8Array(recycling)));
    client.send(Commands.C1217, (bytes) => bytes.writeInt32(10001).writeInt32(5));
    const picks = await client.send(Commands.C1214).next(Commands.C1214);
    expect([picks.readUint16(), picks.readUint32(), picks.readUint32()]).toEqual([
      2,
      firstItem,
      secondItem + 2,
    ]);
    // Only C1214 was requested. The saved bytes have to follow unasked, and unchanged.
    expect([...(await client.next(Commands.C1216)).buffer]).toEqual(recycling);
    const rest = await client.next(Commands.C1217);
    expect([rest.readInt32(), rest.readUint32(), rest.readUint32()]).toEqual([1, 10001, 5]);
    client.close();
  });

  it('gives a new player one main task after the other', async () => {
    const { client, id } = await enter('pupil');
    const role = realm.roles.find(id);
    // Turns the next task list into short texts: 3:2 is state 3 with the parameter 2.
    const states = async () => {
      const list: { task_state: number; task_param: number }[] = JSON.parse(
        (await client.next(Commands.C2001)).readUTFString(),
      );
      return list.map(({ task_state, task_param }) => `${task_state}:${task_param}`);
    };
    const talk = (npc: number) =>
      client.send(Commands.C1982, (bytes) => bytes.writeUint32(npc).writeUint32(1));
    const connection = realm.clientOf(id);
    const wolf = creatures.find(({ name }) => name === '灰狼');
    if (!role || !connection || !wolf) throw new Error('nobody there');

    client.send(Commands.C2001);
    expect(await states()).toEqual(['1:0']);
    // Too early for this one, so it must change nothing and send no list. If a list came, the next
    // check would read it and find 1:0 instead of 2:0.
    talk(12012);
    talk(12001);
    expect(await states()).toEqual(['2:0']);
    talk(12012);
    expect(await states()).toEqual(['3:0']);
    expect([role.level > 1, role.items.some(({ configId }) => configId === 20401)]).toEqual([true, true]);

    const submit = () => client.send(Commands.C2800, (bytes) => bytes.writeInt32(3));
    // The task isn't done yet, so nothing changes.
    submit();
    // A refused submission still brings a list, which has to be read here, before the kills.
    expect(await states()).toEqual(['3:0']);
    for (let i = 1; i <= 5; i++) {
      // Reports the kill straight to the world's listeners, without a fight. Each of the five
      // raises the parameter by 1.
      realm.world.events.emit('kill', connection, wolf, {} as never);
      expect(await states()).toEqual([`3:${i}`]);
    }
    submit();
    // Two tasks are open now, and the parameter of the first is the level the role has already
    // reached.
    expect(await states()).toEqual([`10:${role.level}`, '1601:0']);
    client.close();
  });
});
