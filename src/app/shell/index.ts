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

/** Connects the client with the native shell, the app in which the page runs on a phone. Does nothing in a browser. */
export function startShell(): void {
  Host.globals.JsJavaInterface = JsJavaInterface;
  Host.globals.SDKManager = SDKManager;
  if (!Host.globals.nativeShell) return;
  JsJavaInterface.start();
  SDKManager.start();
  Observer.ins().register(MyselfEvent.MY_INFO_BACK, JsJavaInterface, () => JsJavaInterface.sendUserInfo());
  provide(shell, {
    restart: () => JsJavaInterface.freshReq(),
    askNetworkStrength: (onAnswer) => JsJavaInterface.getWifiSSI(onAnswer),
    pay: () => SDKManager.ins().doPay(),
  });
  Observer.ins().register(operationEvents.SCENE_FIRST_ENTER, DataCenterLog, () => DataCenterLog.session());
}

/** Starts listening to the phone's network. Only shells for Android report it. */
export function followNetwork(): void {
  if (Host.isAndroid) AndroidHandManager.ins().init();
}
