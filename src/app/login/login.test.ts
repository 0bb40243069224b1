/*
 * Plays the login, the creation of a character and the loading window from end to end against a
 * server that lives in this process. The client's requests reach `TestSocket`, which puts its
 * answers into `pending`; `settle` delivers them and then moves the game's clock, so a test
 * decides what happens before an answer and how much time passes. `fault` makes one request go
 * wrong. Services, windows and replacements are set up once for all tests, so `beforeEach` must
 * put the shared state back before it opens the login scene again.
 */
import { strToU8, zipSync } from 'fflate';
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';
import { addLayouts, addPackage } from '../../../tests/markup';
import { ConfigData } from '../../core/ConfigData';
import { SceneStep } from '../../core/enums';
import { LoginEvent } from '../../core/events/LoginEvent';
import { GConst } from '../../core/GConst';
import { LoaderRes } from '../../core/LoaderRes';
import { Observer } from '../../core/Observer';
import { LoginParamsInfo } from '../../core/records/LoginParamsInfo';
import { registries } from '../../core/registries';
import { shell } from '../../core/shell';
import { TimerManager } from '../../core/TimerManager';
import { SceneManager } from '../../core/windows/SceneManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { Clock, Host, Stage, Storage, setFetching, setSocketMaker } from '../../engine';
import { MissingFileError } from '../../engine/fetching';
import type { UI_LoadingView } from '../../gen/Loading';
import type { UI_LoginView } from '../../gen/Login';
import type { UI_NewRoleView } from '../../gen/NewRole';
import { RankingService } from '../../model/role/RankingService';
import { FrameReader, FrameWriter } from '../../net/Codec';
import { CSSocket, SOCKET_CLOSE } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { Packages, Root } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { LoginScene } from '../scenes';
import { SDKManager } from '../shell/SDKManager';
import { LoadingView } from './LoadingView';
import { LoginModel, ServerState } from './LoginModel';
import { LoginService } from './LoginService';
import { LoginView } from './LoginView';
import { MapCover } from './MapCover';
import { NewRoleView } from './NewRoleView';
import { RoleEnterService } from './RoleEnterService';

/** An error that the server makes at a request; request 0 is the opening of the connection. */
type Fault = [request: number, kind: 'refused' | 'closed' | 'reset' | 'silent' | 'cut'];

/**
 * With null, the server answers each command that has an entry in `REPLIES`. A fault stays until a
 * test clears it, so a repeated request fails again.
 */
let fault: Fault | null = null;
/** Whether the account has a character already. */
let hasRole = true;
/** The commands that the server has received. */
let received: number[] = [];
/** The events of the connection that haven't reached the client yet. */
let pending: (() => void)[] = [];

const bytes = () => new GameByteArray();
/** The server's answers, by the command that they answer. */
const REPLIES: Record<number, () => GameByteArray> = {
  1200: () => bytes().writeByte(0),
  // The client splits the address into the host "game" and port 8. It sends the 5 back as
  // `loginTime` when it logs in at the game server.
  1201: () => bytes().writeByte(0).writeUTFString('game:8').writeUint32(5),
  // Nothing follows the code, so `onLoggedIn` skips the three times and asks for the list of
  // characters at once.
  1300: () => bytes().writeByte(0),
  // `hasRole` is read when the request arrives, so a test can set it just before the click. A
  // count of 0 has no id after it, and leads to the creation of a character.
  1301: () => (hasRole ? bytes().writeUint16(1).writeUint32(77) : bytes().writeUint16(0)),
  // The id differs from the 77 of the list, so a test can tell which answer has set `GConst.MYID`.
  1302: () => bytes().writeByte(0).writeUint32(78),
  1303: () => bytes().writeByte(0),
  1305: () => bytes().writeUTFString('云游客'),
  // The client skips the first number and takes the second, 9, as the server's time.
  1306: () => bytes().writeUint32(0).writeUint32(9).writeUint32(0),
};

/** Stands in for the connection to the server, and answers as the server does. */
class TestSocket {
  onopen = () => {};
  onclose = () => {};
  onerror = () => {};
  onmessage: (event: { data: ArrayBuffer }) => void = () => {};

  constructor() {
    // The opening must wait in the queue, because the client can set `onopen` only after the
    // constructor has returned. The arrow function looks the handler up at delivery, and so finds
    // the client's one.
    if (!this.fails(0)) pending.push(() => this.onopen());
  }

  send(frame: Uint8Array): void {
    // Each call gets its own reader and a copy of the frame, so nothing that the reader does can
    // touch the client's bytes or the next frame.
    new FrameReader().push(frame.slice(), (command) => {
      received.push(command);
      const reply = REPLIES[command];
      // A command without an entry in `REPLIES` is only recorded. A fault for such a command has
      // no effect, because `fails` isn't called.
      if (reply && !this.fails(command)) this.answer(command, reply());
    });
  }

  /**
   * Raises no `onclose`. If a test sees `SOCKET_CLOSE` without the fault 'closed', the client
   * itself has announced it.
   */
  close(): void {}

  private answer(command: number, reply: GameByteArray): void {
    // `slice` gives the frame a buffer of exactly its own length. The buffer behind the writer's
    // array could be longer, and the client would then read bytes that don't belong to the answer.
    const data = (new FrameWriter().write(command, reply) as Uint8Array<ArrayBuffer>).slice().buffer;
    pending.push(() => this.onmessage({ data }));
  }

  /**
   * Tells whether the request goes wrong, and queues what the client notices of it. For 'silent'
   * nothing is queued, so only the client's own time limit can end the wait.
   */
  private fails(at: number): boolean {
    if (fault?.[0] !== at) return false;
    const [, kind] = fault;
    // Code 3 stands for any refusal. For command 1302 it selects the third message of the creation
    // window.
    if (kind === 'refused') this.answer(at, bytes().writeByte(3));
    // The answer arrives without a single byte, so the handler's first read finds nothing.
    if (kind === 'cut') this.answer(at, bytes());
    if (kind === 'closed') pending.push(() => this.onclose());
    if (kind === 'reset') pending.push(() => this.onerror());
    return true;
  }
}

/** Waits until all answers have arrived and all files are loaded, and then lets some time pass in the game. */
async function settle(milliseconds = 100): Promise<void> {
  // An answer can cause a new request or start loading a file, so one empty round proves little. A
  // round with events sets the counter back to 0, and four quiet rounds must follow it.
  for (let quietRounds = 0; quietRounds < 5; quietRounds++) {
    if (pending.length > 0) quietRounds = 0;
    // `splice` empties the queue first. Events that are added during the delivery wait for the
    // next round.
    for (const event of pending.splice(0)) event();
    await new Promise((done) => setImmediate(done));
  }
  // The clock moves in steps of 100 ms, so timers fire in their order. Answers to requests that a
  // timer sends here stay in `pending` until the next call of `settle`.
  for (let passed = 0; passed < milliseconds; passed += 100) Clock.step(100);
}

const view = <View>(id: number) => (WindowManager.ins().getView(id) as unknown as { view: View }).view;
const login = () => view<UI_LoginView>(GConst.WINDOW_MODULE_LOGIN);
const creation = () => view<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE);
const loading = () => view<UI_LoadingView>(GConst.WINDOW_MODULE_LOADING);

/**
 * Goes as far as the server lets the login come: without a fault, an account with a character ends
 * up in the loading scene.
 */
async function clickLogin(): Promise<void> {
  login().m_account.text = 'ann';
  login().m_btnLogin.click();
  await settle();
}

for (const name of ['Common', 'Main', 'Welcome', 'Common1']) addPackage(name, {});
const tables = zipSync({ 'tables.json': strToU8('{}') }).buffer as ArrayBuffer;
/**
 * This is also the answer for all images, so the map's picture never arrives in these tests.
 */
const nothing = () => Promise.reject(new MissingFileError('not there'));

/** Serves the tables and the texts, except the file that is named `missing`. */
const serveFiles = (missing?: string) =>
  setFetching({
    // The check for `missing` must come first, or else `serveFiles('.cfg')` would still deliver
    // the tables.
    async bytes(address) {
      if (missing && address.includes(missing)) return nothing();
      return address.includes('.cfg') ? tables : (strToU8('{}').buffer as ArrayBuffer);
    },
    image: nothing,
  });

for (const method of ['info', 'error', 'warn'] as const)
  vi.spyOn(console, method).mockImplementation(() => {});
const refresh = vi.spyOn(shell, 'restart').mockImplementation(() => {});
// A real pause would stop the timers of the following tests, too.
const pause = vi.spyOn(TimerManager, 'pause').mockImplementation(() => {});
// The figures of the jobs aren't tested here.
vi.spyOn(NewRoleView.prototype as unknown as { showJob(): void }, 'showJob').mockImplementation(() => {});
afterAll(() => {
  vi.restoreAllMocks();
  setFetching(null);
});

setSocketMaker(() => new TestSocket() as unknown as WebSocket);
Stage.root.addChild(Root);
registries.windows.register(GConst.WINDOW_MODULE_LOGIN, LoginView);
registries.windows.register(GConst.WINDOW_MODULE_LOADING, LoadingView);
registries.windows.register(GConst.WINDOW_MODULE_CREATEROLE, NewRoleView);
let started = 0;
registries.startGame.add('the game', () => started++);
// The services register their message handlers in their constructors, so they must exist before
// the first answer arrives.
LoginService.ins();
RoleEnterService.ins();
// Until this call a login waits for the features. The test that sets `canLogIn` to false must
// therefore allow the login again.
LoginModel.ins().allowLogin();

beforeEach(() => {
  serveFiles();
  WindowManager.ins().closeAll(true);
  // Each window unloads its package when it closes.
  addLayouts('Login', 'NewRole', 'Loading');
  fault = null;
  hasRole = true;
  received = [];
  pending = [];
  started = 0;
  refresh.mockClear();
  pause.mockClear();
  CSSocket.ins().close();
  // Without this and the unloading below, a test with missing tables or texts could find those
  // that an earlier test has loaded.
  ConfigData.reset();
  for (const url of ['res/config/lang.json', 'res/config/GlobalConfig.cfg']) LoaderRes.unLoadAll(url);
  // In any other state the login button ignores the click.
  LoginModel.ins().serverState = ServerState.None;
  // The address holds host, port and server id: "login", 7 and "s1".
  LoginModel.ins().serverList = [['雾岭', 'login,7,s1']];
  // After a creation without an answer the flag is still set, and would block the creation in the
  // next test.
  RoleEnterService.ins().isCreating = false;
  // This must come last, because the login window reads the list of servers and needs its layouts
  // when it opens.
  SceneManager.ins().runScene(LoginScene);
});

test('a click without an account shows a message, which disappears when the player types', () => {
  const { m_account, m_btnLogin, m_failure } = login();
  m_account.text = '';
  m_btnLogin.click();
  expect(m_failure.text).toBe('请先输入账号');
  const field = m_account.child('title');
  field.raise('input', field);
  expect(m_failure.text).toBe('');
});

test('a player who logs in before the features have loaded connects once when they are there', async () => {
  LoginModel.ins().canLogIn = false;
  await clickLogin();
  await clickLogin();
  // Other tests see an error after about 15 seconds of silence. Here `onSilence` only starts the
  // wait again, because `canLogIn` is false.
  await settle(40_000);
  expect([received, login().m_failure.text]).toEqual([[], '']);
  LoginModel.ins().allowLogin();
  await settle();
  expect(received.filter((command) => command === 1200)).toHaveLength(1);
  expect(GConst.sceneStep).toBe(SceneStep.Loading);
});

test('a new player creates a character and enters the game, where the heartbeat starts', async () => {
  hasRole = false;
  await clickLogin();
  expect([GConst.sceneStep, creation().m_nameTxt.text]).toEqual([SceneStep.CreateRole, '云游客']);
  creation().m_newBtn.click();
  // The second click comes before the answer. `isCreating` stops it, so 1302 appears only once in
  // the list below.
  creation().m_newBtn.click();
  await settle();
  expect([GConst.sceneStep, GConst.MYID, started]).toEqual([SceneStep.Loading, 78, 1]);
  await settle(19_000);
  // The first 1306 goes out as soon as the game starts, and the second after the 19 seconds of
  // `heartTm`.
  expect(received).toEqual([1200, 1201, 1300, 1301, 1305, 1302, 1303, 1307, 1306, 1306]);
  expect(['account', 'ip', 'port', 'sid'].map((key) => Storage.get(key))).toEqual([
    'ann',
    'login',
    '7',
    's1',
  ]);
});

test.each([
  ['http', false, 80],
  ['https', true, 443],
])('if the login server names no port, the client uses the one of %s', async (_name, isSecure, port) => {
  const answer = vi.spyOn(REPLIES, 1201);
  // Without a colon `split` yields no port, `parseInt` gives NaN, and `usualPort` decides.
  answer.mockImplementation(() => bytes().writeByte(0).writeUTFString('game').writeUint32(5));
  const protocol = vi.spyOn(Host, 'isSecure', 'get').mockReturnValue(isSecure);
  await clickLogin();
  expect([CSSocket.ins().host, CSSocket.ins().port]).toEqual(['game', port]);
  answer.mockRestore();
  protocol.mockRestore();
});

test('a random name that arrives late doesn’t replace the name that the player has typed', async () => {
  hasRole = false;
  await clickLogin();
  const { m_nameTxt: field, m_changeBtn: dice } = creation();
  // The answer to this click stays in the queue until `settle`, so the player types before it
  // arrives.
  dice.click();
  field.text = 'Bob';
  field.raise('input', field);
  await settle();
  expect(field.text).toBe('Bob');
  // A new request clears `hasTyped`, so this time the random name may replace "Bob".
  dice.click();
  await settle();
  expect(field.text).toBe('云游客');
});

test('a request that the server never answers is given up at the next heartbeat', async () => {
  const takes = [vi.fn(), vi.fn()];
  RankingService.ins();
  await clickLogin();
  RankingService.ins().ask(1, takes[0]);
  // The heartbeat goes out at 19 seconds, while the clock is moving. Its answer arrives only with
  // the next `settle`, and ends the wait for request 1.
  await settle(20_000);
  await settle();
  // From here on the server answers this command. The answer must reach the second callback,
  // although the first one was never called.
  REPLIES[2686] = () => bytes().writeUTFString('{"list":[]}');
  RankingService.ins().ask(2, takes[1]);
  await settle();
  delete REPLIES[2686];
  expect(takes.map((take) => take.mock.calls.length)).toEqual([0, 1]);
});

test('a silent connection is closed, but not after the page has slept', async () => {
  const lost = vi.fn();
  // The function also serves as the caller, by which `offAllCaller` removes it at the end.
  Observer.ins().register(SOCKET_CLOSE, lost, lost);
  await clickLogin();
  // Five calls are needed instead of one with 95 seconds: each first delivers the last heartbeat's
  // answer, so the silence stays below 45 seconds.
  for (let beats = 0; beats < 5; beats++) await settle(19_000);
  for (let sleeps = 0; sleeps < 9; sleeps++) {
    // Nine sleeps make nine minutes on the clock, but `watchSilence` adds only one second for each
    // late call.
    Clock.now += 60_000;
    Clock.step();
  }
  expect([lost.mock.calls.length, CSSocket.ins().connected]).toEqual([0, true]);
  await settle();
  // The answers that were waiting have just arrived. From now on nothing comes, and 50 seconds
  // exceed the limit of 45.
  fault = [1306, 'silent'];
  await settle(50_000);
  expect([lost.mock.calls.length, CSSocket.ins().connected]).toEqual([1, false]);
  Observer.ins().offAllCaller(lost);
});

test.each([
  ['the login is refused', () => Observer.ins().notify(LoginEvent.REFUSED, [1200, 3])],
  ['the client doesn’t know the server', () => SDKManager.ins().loginBack('{"serverName":"别处"}')],
  ['the answer names no server', () => SDKManager.ins().loginBack('{"userName":"甲"}')],
  ['the shell’s login has failed', () => SDKManager.ins().loginBack('')],
])('the login window opens after a login by the native shell when %s', (_name, fail) => {
  WindowManager.ins().closeAll(true);
  // Closing the window has unloaded its package, so the layouts must be added again before the
  // scene opens.
  addLayouts('Login');
  Host.globals.currSeverName = '雾岭';
  SceneManager.ins().runScene(LoginScene);
  expect(WindowManager.ins().isShow(GConst.WINDOW_MODULE_LOGIN)).toBe(false);
  fail();
  expect(WindowManager.ins().isShow(GConst.WINDOW_MODULE_LOGIN)).toBe(true);
});

describe('the login window shows an error, and the next click logs in', () => {
  // The opening of the connection has no answer that could be refused or cut. The list of
  // characters can't be refused, because its answer starts with a count and not with a code.
  test.each<Fault>([
    [0, 'reset'],
    [0, 'silent'],
    ...[1200, 1201, 1300].flatMap((at): Fault[] => [
      [at, 'refused'],
      [at, 'closed'],
      [at, 'reset'],
      [at, 'silent'],
      [at, 'cut'],
    ]),
    [1301, 'closed'],
    [1301, 'silent'],
    [1301, 'cut'],
  ])('%i %s', async (at, kind) => {
    fault = [at, kind];
    await clickLogin();
    // This is long enough for the wait of the silent cases to run out. The other faults have shown
    // their message by then, and it must still be there.
    await settle(15_100);
    expect(login().m_failure.text).not.toBe('');
    expect([login().m_c3.selectedIndex, GConst.sceneStep]).toEqual([0, SceneStep.Login]);
    fault = null;
    // The second login works only if the failure has set `serverState` back and the old connection
    // doesn't disturb the new one.
    await clickLogin();
    expect(GConst.sceneStep).toBe(SceneStep.Loading);
  });
});

test.each<Fault>([
  [1302, 'closed'],
  [1302, 'reset'],
  [1302, 'silent'],
  [1302, 'cut'],
])(
  'when the creation of a character isn’t answered (%i %s), the player can only load the page again',
  async (at, kind) => {
    hasRole = false;
    await clickLogin();
    fault = [at, kind];
    creation().m_newBtn.click();
    await settle(15_100);
    expect(creation().m_c3.selectedIndex).toBe(1);
    creation().m_alert.m_sureBtn.click();
    expect(refresh).toHaveBeenCalledTimes(1);
  },
);

test('a refused character shows the reason, and the player can try again', async () => {
  hasRole = false;
  await clickLogin();
  fault = [1302, 'refused'];
  creation().m_newBtn.click();
  // The refusal has stopped the wait for an answer, so no alert may appear even now. The countdown
  // has started again at 30 seconds, and doesn't create the character by itself yet.
  await settle(15_100);
  expect([creation().m_tips.m_tipsTxt.text, creation().m_c3.selectedIndex]).toEqual(['最多创建6个角色', 0]);
  fault = null;
  creation().m_newBtn.click();
  await settle();
  expect(GConst.sceneStep).toBe(SceneStep.Loading);
});

describe('the loading window', () => {
  test.each<Fault>([
    [1303, 'refused'],
    [1303, 'closed'],
    [1303, 'reset'],
    [1303, 'silent'],
    [1303, 'cut'],
  ])('shows that the player can’t enter: %i %s', async (at, kind) => {
    fault = [at, kind];
    await clickLogin();
    await settle(15_100);
    expect([loading().m_type.selectedIndex, started, pause.mock.calls.length]).toEqual([5, 0, 1]);
    loading().m_refreshTxt.raise('link', { href: 'refresh' });
    expect(refresh).toHaveBeenCalledTimes(1);
  });

  test.each([
    ['no tables', '.cfg'],
    ['no texts', 'lang.json'],
  ])('shows an error with %s, and doesn’t ask to enter', async (_name, missing) => {
    serveFiles(missing);
    await clickLogin();
    expect([loading().m_type.selectedIndex, received.includes(1303)]).toEqual([3, false]);
  });

  test('covers the game until the map and the player’s data have arrived, but not forever without the map’s picture', async () => {
    await clickLogin();
    const cover = new MapCover();
    // The cover copies the tip and the progress from the loading window, so it must be shown while
    // that window is still open.
    cover.show();
    // The next scene closes the loading window.
    WindowManager.ins().closeAll(true);
    const isCovered = async (isLoaded: boolean, hasOwnInfo: boolean, milliseconds: number) => {
      Object.assign(BaseSceneManager, { isLoaded, hasOwnInfo });
      await settle(milliseconds);
      return cover.isShowing;
    };
    // The four steps run one after the other on the same cover. The first 18 seconds don't count
    // as waiting for the picture, because the map or the player's data are missing; so the cover
    // is still there after another 100 ms. The last 6 seconds exceed the 3 seconds of
    // `MAX_WAIT_MS`.
    expect([
      await isCovered(false, true, 9000),
      await isCovered(true, false, 9000),
      await isCovered(true, true, 100),
      await isCovered(true, true, 6000),
    ]).toEqual([true, true, true, false]);
    expect(Packages.isLoaded('Loading')).toBe(false);
    // These fields are shared by all tests, and would let a later cover disappear too early.
    Object.assign(BaseSceneManager, { isLoaded: false, hasOwnInfo: false });
  });

  test.each([
    ['and enters if it is whole then', true, [2, true]],
    ['and shows an error if it is still broken', false, [3, false]],
  ])(
    'loads a broken archive of the tables again past the browser’s cache, %s',
    async (_end, isMended, expected) => {
      // The text "{}" isn't a zip archive. Only a request with the cache mode "reload" gets the
      // real tables, so the window must ask a second time.
      const bytes = async (address: string, cache?: RequestCache) =>
        address.includes('.cfg') && isMended && cache === 'reload'
          ? tables
          : (strToU8('{}').buffer as ArrayBuffer);
      setFetching({ bytes, image: nothing });
      await clickLogin();
      expect([loading().m_type.selectedIndex, received.includes(1303)]).toEqual(expected);
    },
  );
});

test('an address without a host means the machine from which the page was loaded', async () => {
  vi.spyOn(Host, 'pageHost', 'get').mockReturnValue('play.example');
  LoginModel.ins().serverList = [
    ['近', ',8600,s1'],
    ['远', 'far,8600,s2'],
  ];
  // Only the empty host is filled in; "far" stays as it is.
  expect(LoginModel.ins().serverList.map(([, address]) => address)).toEqual([
    'play.example,8600,s1',
    'far,8600,s2',
  ]);
});

test('the number of a server comes from its id, unless the publisher has given one', () => {
  const params = new LoginParamsInfo();
  const numberOf = (given: object) => {
    params.parse(given);
    return params.server_id;
  };
  expect([numberOf({ svrId: 's1' }), numberOf({ svrId: 'S2' }), numberOf({ server_id: 7 })]).toEqual([
    1, 2, 7,
  ]);
  // The same object has received 7 from the publisher before. That number stays, although the id
  // "s3" alone would give 3.
  expect(numberOf({ svrId: 's3' })).toBe(7);
});
