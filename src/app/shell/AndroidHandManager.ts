import { BaseClass } from '../../core/BaseClass';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { parseObject } from '../../core/parseJson';
import { Host } from '../../engine';
import { SOCKET_CLOSE } from '../../net/CSSocket';

/** Kinds of networks, by the codes that the native shell reports. */
export const NetWorkEnum = { None: 0, WWAN: 1, G2: 2, G3: 3, G4: 4, G5: 5, Wifi: 6 } as const;

/** Codes above this one count as no network. */
const LAST_CODE = 5;
const UNKNOWN = 'unknown';
/** Code of the phone network in reports to the operator. */
const NETWORK_CODE = 46_000;

/** Reports the id, the model and the network of the phone on which the client runs. */
export class AndroidHandManager extends BaseClass {
  private state: number = NetWorkEnum.Wifi;

  get netState(): number {
    return this.state;
  }

  /** Starts listening to changes of the network. */
  init(): void {
    Host.globals.nativeShell?.onNetwork((code) => this.onNetwork(code));
  }

  getDeviceUid(): string {
    return this.read('uuid');
  }

  getDeviceModel(): string {
    return this.read('model');
  }

  /** Returns undefined outside of the native shell. */
  getNetworkCode(): number | undefined {
    return Host.globals.nativeShell && NETWORK_CODE;
  }

  getNetworkType(): number {
    return this.state;
  }

  /** 1 for an Apple device, 2 for Android, 0 for others. */
  getDeviceOS(): number {
    if (Host.isApple) return 1;
    return Host.isAndroid ? 2 : 0;
  }

  /** Reads a value from the shell's data about the device; "unknown" if it is missing. */
  private read(field: string): string {
    const info = Host.globals.nativeShell?.deviceInfo();
    return `${(info && parseObject(info)?.[field]) || UNKNOWN}`;
  }

  private onNetwork(code: number): void {
    Logger.info('网络状态：', code);
    this.state = code >= 0 && code <= LAST_CODE ? code : NetWorkEnum.None;
    // The browser may notice only much later that the connection is lost.
    if (code === NetWorkEnum.None) Observer.ins().notify(SOCKET_CLOSE);
  }
}
