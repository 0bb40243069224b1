import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { provide } from '../../core/provide';
import { shell } from '../../core/shell';
import { Host } from '../../engine';
import { AndroidHandManager } from './AndroidHandManager';
import { DataCenterLog } from './DataCenterLog';
import { JsJavaInterface } from './JsJavaInterface';
import { SDKManager } from './SDKManager';

/** Brings the client together with the native shell around the page, when there is one. */
export function startShell(): void {
  Object.assign(Host.globals, { JsJavaInterface, SDKManager });
  if (!Host.globals.nativeShell) return;
  JsJavaInterface.start();
  SDKManager.start();
  Observer.ins().register(MyselfEvent.MY_INFO_BACK, JsJavaInterface, () => JsJavaInterface.sendUserInfo());
  provide(shell, {
    restart: () => JsJavaInterface.freshReq(),
    askNetworkStrength: (heard) => JsJavaInterface.getWifiSSI(heard),
    pay: () => SDKManager.ins().doPay(),
  });
  Observer.ins().register(operationEvents.SCENE_FIRST_ENTER, DataCenterLog, () => DataCenterLog.session());
}

/** On these phones the shell tells of the network; the others keep to what the connection says. */
export function followNetwork(): void {
  if (Host.isAndroid) AndroidHandManager.ins().init();
}
