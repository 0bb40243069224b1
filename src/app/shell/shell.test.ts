/*
 * Checks the client's side of the native shell against a fake one, which records each call of a
 * shell function together with the callback for its answer. A test plays the shell by running such
 * a callback, or by passing a code to `reportNetwork`. The managers, the settings and the set of
 * reported errors are shared by the whole run, so the setup before each test restores the network,
 * and the tests depend on what earlier ones leave behind.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Clock, Host, type NativeShell } from '../../engine';
import { GameMessage } from '../../features/messages/GameMessage';
import { RoleModel } from '../../model/role/RoleModel';
import { SOCKET_CLOSE } from '../../net/CSSocket';
import { settings } from '../../net/settings';
import { LoginModel } from '../login/LoginModel';
import { AndroidHandManager } from './AndroidHandManager';
import { DataCenterLog, signed } from './DataCenterLog';
import { startShell } from './index';
import { JsJavaInterface } from './JsJavaInterface';
import { getPayData, SDKManager } from './SDKManager';

/** The calls of the shell's functions, each with the callback for its answer. */
const calls: [method: string, argument: unknown, answer: (text: string) => void][] = [];
/** Reports a change of the network to the client, as the shell does. */
let reportNetwork = (_code: number): void => {};
/**
 * `classOf` ignores the class it is asked for, so the calls of `JsJavaInterface` and `SDKManager`
 * end up in one list and are told apart by method name alone.
 */
const shell: NativeShell = {
  classOf: () => ({
    call: (method, argument) => calls.push([method, argument, () => {}]),
    callWithBack: (answer, method, argument) => calls.push([method, argument, answer]),
  }),
  onNetwork: (run) => {
    reportNetwork = run;
  },
  onBackKey: () => {},
  // The model is empty, not missing: `read` must turn both into "unknown".
  deviceInfo: () => '{"uuid":"u1","model":""}',
};
/**
 * Takes the latest call, because a test may call one method twice with different arguments, as
 * with `freshReq`.
 */
const last = (method: string) => calls.findLast(([called]) => called === method);
const reload = vi.spyOn(Host, 'reloadUncached').mockImplementation(() => {});

beforeEach(() => {
  calls.length = 0;
  reload.mockClear();
  // This has to come before `startShell`, which returns early without a native shell.
  Host.globals.nativeShell = shell;
  startShell();
  // `startShell` doesn't listen to the network, and `followNetwork` does so only on Android.
  // Without this line `reportNetwork` would still be the empty function.
  AndroidHandManager.ins().init();
  // A test may have ended with the network at 0, and then `freshReq` would show a message and not
  // call the shell.
  reportNetwork(1);
});

it('reads from the shell whether the screen has a notch, and reports a lost connection without a network', () => {
  last('start')?.[2]('{"motchInScreen":true}');
  expect(GameMessage.ins().isAdaptive).toBe(true);
  const lost = vi.fn();
  Observer.ins().register(SOCKET_CLOSE, lost, lost);
  // Code 9 is above `LAST_CODE`, so the state becomes 0, but the lost connection is announced only
  // for a reported code of exactly 0.
  reportNetwork(9);
  expect([lost.mock.calls.length, AndroidHandManager.ins().netState]).toEqual([0, 0]);
  reportNetwork(0);
  expect(lost).toHaveBeenCalledOnce();
  const phone = AndroidHandManager.ins();
  expect([phone.getDeviceUid(), phone.getDeviceModel()]).toEqual(['u1', 'unknown']);
});

it('loads the page again through the shell, and waits while there is no network', () => {
  GConst.loginParams.zoneName = '雾岭';
  const offer = vi.spyOn(notices, 'mustConfirm').mockImplementation(() => {});
  reportNetwork(0);
  JsJavaInterface.freshReq();
  // The message opens two frames after the refusal, so three steps are enough to reach it.
  for (let i = 0; i < 3; i++) Clock.step(16);
  expect([offer.mock.calls.length, last('freshReq')]).toEqual([1, undefined]);
  reportNetwork(1);
  JsJavaInterface.freshReq();
  const [, server, answer] = last('freshReq') ?? [];
  // The page must not be loaded again before the shell has answered.
  expect([server, reload.mock.calls.length]).toEqual(['雾岭', 0]);
  // Even an empty answer loads the page again; it is just not logged.
  answer?.('');
  expect(reload).toHaveBeenCalledOnce();
  JsJavaInterface.backLoginView();
  expect(last('freshReq')?.[1]).toBe('');
});

it('logs in to the server that the shell has chosen, if the client knows it', () => {
  const told: boolean[] = [];
  Observer.ins().register(GameEvent.SDK_LOGIN_SUCC, told, (ok) => told.push(ok));
  const model = LoginModel.ins();
  // The second part is split at its commas into address, port and `svrId`.
  model.serverList = [['雾岭', '10.0.0.1,8600,s7']];
  const enter = vi.spyOn(model, 'loginHandler').mockImplementation(() => {});
  SDKManager.ins().loginBack('');
  // This login succeeds, but its server isn't in the list, so `told` gets true while
  // `loginHandler` isn't called. The answer also carries a negative amount and the name of a
  // built-in member, and neither may reach the user's data as it is.
  SDKManager.ins().loginBack('{"userName":"甲","age":17,"monney":-5,"constructor":1,"serverName":"别处"}');
  expect([told, enter.mock.calls.length]).toEqual([[false, true], 0]);
  const user = RoleModel.ins().userGotInfo;
  expect([user.userName, user.monney, typeof user.constructor]).toEqual(['甲', 0, 'function']);
  // Age 18 is the lowest that gives `fm` the value "1"; 17 would give "0".
  SDKManager.ins().loginBack('{"userName":"甲","age":18,"platform":"kelvoh5","serverName":"雾岭"}');
  expect(enter).toHaveBeenCalledOnce();
  expect(GConst.loginParams).toMatchObject({
    server_ip: '10.0.0.1',
    sport: 8600,
    account: '甲',
    svrId: 's7',
    fm: '1',
    platform: 'kelvoh5',
  });
});

it('sends the player’s data with a payment', () => {
  serveTables({});
  Object.assign(RoleModel.ins().info, { id: 9, name: '乙', level: 30, viplevel: 2, ingot: 77 });
  Object.assign(RoleModel.ins().payInfo, { productId: '3', amount: '6', productNameNoCount: '600元宝' });
  SDKManager.ins().doPay();
  const pay = JSON.parse(`${last('doPay')?.[1]}`);
  // `JSON.stringify` drops fields that are undefined, so equal keys prove that each field of the
  // payment has a value.
  expect(Object.keys(pay)).toEqual(Object.keys(getPayData()));
  expect(pay).toMatchObject({
    amount: '6',
    productId: '3',
    count: 1,
    ratio: 100,
    terminalId: '',
    roleId: 9,
    balance: 77,
  });
});

it('signs the unencoded values of a report in the order of their names', () => {
  // md5 of "a&b|2|salt"
  expect(signed({ zone: 2, name: 'a&b' }, 'salt')).toBe(
    'name=a%26b&zone=2&sign=297ec646b1c8b5f8b22aad1009c8f310',
  );
});

it('reports each script error once, also when several come together, and not endlessly many', () => {
  const sent: RequestInit[] = [];
  // `post` runs up to `fetch` without waiting for anything, so `sent` can be checked right after
  // `postLog`.
  vi.stubGlobal('fetch', async (_address: string, request: RequestInit) => {
    sent.push(request);
    return new Response('{}');
  });
  // Both this switch and the address are needed, otherwise `post` returns before it sends.
  GConst.isMoble = true;
  settings.reports.address = 'http://reports/';
  for (const stack of ['first', 'second', 'first']) DataCenterLog.postLog(stack);
  // Each request has its own controller, so the second report doesn't cancel the first.
  expect(sent.map(({ signal }) => signal?.aborted)).toEqual([false, false]);
  // Two errors were already reported, so only frames 0 to 17 are sent before the limit of 20 is
  // reached. The set stays full afterwards: a later test in this file couldn't send an error.
  for (let frame = 0; frame < 600; frame++) DataCenterLog.postLog(`frame ${frame}`);
  expect(sent.length).toBe(20);
  settings.reports.address = '';
  GConst.isMoble = false;
  vi.unstubAllGlobals();
});
