import { md5 } from 'js-md5';
import { GConst } from '../../core/GConst';
import { TimerManager } from '../../core/TimerManager';
import { Host } from '../../engine';
import { RoleModel } from '../../model/role/RoleModel';
import { settings } from '../../net/settings';
import { AndroidHandManager } from './AndroidHandManager';
import { HttpPoster } from './HttpPoster';

/** The fields of a report, by the names that the operator's server expects. */
type Report = Record<string, string | number | undefined>;

/** Time between two reports that the player is in the game. */
const SESSION_MS = 300_000;
const GAME_VERSION = '1.0.0';
const ACCOUNT_TYPE = 2;
/** The most script errors that are reported until the page is loaded again. */
const MOST_ERRORS = 20;

const phone = () => AndroidHandManager.ins();
const user = () => RoleModel.ins().userGotInfo;

const device = (): Report => {
  const { gameID: game_id, platform: channel_id } = GConst.loginParams;
  const os = phone().getDeviceOS();
  return { game_id, channel_id, device_id: phone().getDeviceUid(), model: phone().getDeviceModel(), os };
};

const network = (): Report => {
  const { width, height } = Host.screenSize;
  return {
    network_code: phone().getNetworkCode(),
    network_type: phone().getNetworkType(),
    resolution: `${width}x${height}`,
  };
};

const account = (): Report => ({
  account_id: user().session_id,
  account_name: user().userName,
  account_type: ACCOUNT_TYPE,
});

const role = (): Report => {
  const { id: chr_id, name: chr_name } = RoleModel.ins().info;
  return { server_id: GConst.loginParams.server_id, chr_id, chr_name };
};

/** The script errors that were reported. Each one is reported once. */
const reported = new Set<string>();

/** Reports logins, playing times and script errors to the operator. Only the native shell sends reports. */
export const DataCenterLog = {
  activeDevice(): void {
    this.post('deviceV3', { ...device(), ...network(), log_type: 'DeviceV3' });
  },

  login(): void {
    this.post('loginV3', { ...device(), ...network(), ...account(), log_type: 'LoginV3' });
  },

  /** Reports that the player is in the game, now and every five minutes. */
  session(): void {
    const { session_id } = user();
    this.post('sessionV3', { ...device(), ...account(), ...role(), session_id, log_type: 'SessionV3' });
    TimerManager.once(SESSION_MS, this, this.session);
  },

  /** Reports that a new player has reached a step, such as the creation of his character. */
  custom(step: number): void {
    const report = { ...device(), ...network(), ...account(), ...role(), step, log_type: 'CustomV3' };
    this.post('customV3', report);
  },

  /** Reports a script error by its stack trace. */
  postLog(stack: string): void {
    if (reported.has(stack) || reported.size >= MOST_ERRORS) return;
    reported.add(stack);
    const reason_str = stack.replace(/[\n\t]/g, ' ');
    this.post('bugV3', {
      ...device(),
      ...network(),
      os_version: GAME_VERSION,
      reason_type: 0,
      reason_str,
      log_type: 'DebugV3',
    });
  },

  /** Signs a report and sends it. */
  post(kind: string, report: Report): void {
    if (!GConst.isMoble || !settings.reports.address) return;
    const address = `${settings.reports.address}${kind}?${signed(report, settings.reports.salt)}`;
    void HttpPoster.ins().post(address, kind);
  },
};

/** The query of a report: its fields in the order of their names, and a signature over their values. */
export function signed(report: Report, salt: string): string {
  const fields = Object.keys(report)
    .sort()
    .map((name) => [name, `${report[name] ?? ''}`] as const);
  const query = fields.map(([name, value]) => `${name}=${encodeURIComponent(value)}&`).join('');
  return `${query}sign=${md5(`${fields.map(([, value]) => `${value}|`).join('')}${salt}`)}`;
}
