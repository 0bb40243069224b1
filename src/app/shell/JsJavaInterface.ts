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
/**
 * Number of frames after which a closed message with the "refresh" button opens again. In the same frame it would still
 * be closing.
 */
const REOPEN_FRAMES = 2;

/**
 * The connection to the native shell, the app in which the page runs on a phone. Without a shell these functions do
 * nothing. The shell calls some of them by name.
 */
export const JsJavaInterface = {
  jsCallJava: undefined as NativeClass | undefined,

  /** Connects to the native shell, and asks it whether the screen has a notch. */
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
    const serverId = GConst.loginParams.svrId;
    this.jsCallJava?.call('sendUserInfo', JSON.stringify({ id, name, serverId }));
  },

  /** Calls `onAnswer` with the strength of the network, from 0 to 100. */
  getWifiSSI(onAnswer: (strength: number) => void): void {
    if (this.jsCallJava) this.jsCallJava.callWithBack((text) => onAnswer(Number(text) || 0), 'getWifiSSi');
    else onAnswer(0);
  },

  /** Loads the page again. The player returns to his server, or to the choice of servers if `toLogin` is set. */
  freshReq(toLogin = false): void {
    reloadBy('freshReq', toLogin ? '' : GConst.loginParams.zoneName);
  },

  /** Loads the page again after the connection was lost on the way into the game. */
  unNetWork(): void {
    reloadBy('unNetWork', GConst.loginParams.zoneName);
  },

  // The native shell calls the following functions by their names.

  /** `text` holds the battery's level and the highest level, separated by a comma. */
  onReceivePower(text: string): void {
    Observer.ins().notify(GameEvent.PHONE_POWER_CHANGE, text.split(','));
  },

  backLoginView(): void {
    Logger.info('返回登录');
    this.freshReq(true);
  },

  /** A payment was successful. `id` is the id of what the player has bought. */
  onDoPayBack(id: string | number): void {
    Logger.info('充值成功');
    logPayment(id);
  },
};

/** Logs a payment. `pack` is an id of the table `ProjRecharge`. */
export function logPayment(pack: string | number): void {
  const row = ConfigData.ins().ProjRecharge[Number(pack)];
  if (row) Logger.info(`充值成功${row.money}: ${row.text}`);
}

/**
 * Tells the shell that the page will be loaded again, and loads it when the shell has answered. `method` is the function
 * of the shell. Without a network the player gets a message with a button to try again.
 */
function reloadBy(method: string, server: string): void {
  const { jsCallJava } = JsJavaInterface;
  if (!jsCallJava) return;
  if (AndroidHandManager.ins().netState === NetWorkEnum.None) {
    Observer.ins().notify(GameEvent.STILL_OFFLINE);
    TimerManager.frameOnce(REOPEN_FRAMES, JsJavaInterface, () =>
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
