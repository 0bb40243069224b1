import type { NativeShell } from '../../src/engine/Host';

/**
 * Imitates the native shell of a phone, so that the windows of a publisher can be tried in a browser. The address
 * `/?platform=ruvoh5&account=NAME` logs in as a player of that publisher.
 */
const query = new URLSearchParams(location.search);
const platform = query.get('platform') ?? '';
const user = {
  userName: query.get('account') ?? `${platform}-player`,
  platform,
  age: 20,
  session_id: 'practice',
};
/** The return values of the shell's functions, by name. */
const answers: Record<string, string> = {
  start: '{"motchInScreen":false}',
  getWifiSSi: '85',
  login: JSON.stringify(user),
};

const nativeShell: NativeShell = {
  classOf: (name) => ({
    call: (method, argument) => console.info(`${name}.${method}`, argument),
    callWithBack(answered, method) {
      setTimeout(() => answered(answers[method] ?? ''), 20);
    },
  }),
  onNetwork(run) {
    addEventListener('offline', () => run(0));
    addEventListener('online', () => run(1));
  },
  onBackKey: (run) => addEventListener('popstate', run),
  deviceInfo: () => '{"uuid":"practice","model":"browser"}',
};

Object.assign(globalThis, { nativeShell });
