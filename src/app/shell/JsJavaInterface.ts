import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { parseObject } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { Host, type NativeClass } from '../../engine';
import { RoleModel } from '../../model/role/RoleModel';
import { AndroidHandManager, NetWorkEnum } from './AndroidHandManager';
import { DataCenterLog } from './DataCenterLog';

const SHELL_CLASS = 'game.util.JsCallJavaFunc';
/** An alert can't follow itself in the frame in which it closes. */
const AGAIN_FRAMES = 2;

/** Talks to the native shell around the page; in a browser there is none, and nothing happens. */
export const JsJavaInterface = {
  jsCallJava: undefined as NativeClass | undefined,

  start(): void {
    const bridge = Host.globals.nativeShell?.classOf(SHELL_CLASS);
    this.jsCallJava = bridge;
    const greeting = { value: 'Hallo java', isOnline: Host.globals.isOnline };
    bridge?.callWithBack(
      (answer) => {
        Logger.info(answer);
        GConst.hasNotch = parseObject(answer)?.motchInScreen === true;
        DataCenterLog.activeDevice();
      },
      'start',
      JSON.stringify(greeting),
    );
  },

  sendUserInfo(): void {
    const { id, name } = RoleModel.ins().info;
    const { svrId: serverId } = GConst.loginParams;
    this.jsCallJava?.call('sendUserInfo', JSON.stringify({ id, name, serverId }));
  },

  /** Asks for the strength of the network, from 0 to 100. */
  getWifiSSI(heard: (strength: number) => void): void {
    if (this.jsCallJava) this.jsCallJava.callWithBack((text) => heard(Number(text) || 0), 'getWifiSSi');
    else heard(0);
  },

  /** Starts the page anew, for the server that the player was on or for the choice of another. */
  freshReq(toLogin = false): void {
    reloadBy('freshReq', toLogin ? '' : GConst.loginParams.zoneName);
  },

  /** The connection was lost before the game had begun. */
  unNetWork(): void {
    reloadBy('unNetWork', GConst.loginParams.zoneName);
  },

  // What the shell calls

  onReceivePower(text: string): void {
    Observer.ins().notify(GameEvent.PHONE_POWER_CHANGE, text.split(',') as never);
  },

  backLoginView(): void {
    Logger.info('返回登录');
    this.freshReq(true);
  },

  onDoPayBack(id: string | number): void {
    Logger.info('充值成功');
    logPayment(id);
  },
};

/** Notes what was paid for. */
export function logPayment(pack: string | number): void {
  const row = ConfigData.ins().ProjRecharge[Number(pack)];
  if (row) Logger.info(`充值成功${row.money}: ${row.text}`);
}

/** Has the shell prepare for it first. Without a network the player is asked to try again. */
function reloadBy(method: string, server: string): void {
  const { jsCallJava } = JsJavaInterface;
  if (!jsCallJava) return;
  if (AndroidHandManager.ins().netState === NetWorkEnum.None) {
    Observer.ins().notify(GameEvent.STILL_OFFLINE);
    TimerManager.frameOnce(AGAIN_FRAMES, JsJavaInterface, () =>
      notices.mustConfirm(ZelLang.getLang('err_serverclose_12'), {
        label: '立即刷新',
        run: () => JsJavaInterface.freshReq(),
      }),
    );
    return;
  }
  jsCallJava.callWithBack(
    (answer) => {
      if (answer) Logger.info(answer);
      Host.reloadUncached();
    },
    method,
    server,
  );
}
