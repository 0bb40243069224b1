import { BaseClass } from '../../core/BaseClass';
import { MoneyType } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { parseObject } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { Host, type NativeClass } from '../../engine';
import { jobNames, sexNames } from '../../model/role/jobs';
import { RoleModel } from '../../model/role/RoleModel';
import { LoginModel } from '../login/LoginModel';
import { DataCenterLog } from './DataCenterLog';
import { JsJavaInterface, logPayment } from './JsJavaInterface';

const SDK_CLASS = 'sdkExt.SDKManager';
const ADULT_AGE = 18;
/** Number of frames to wait until the data of the player's character are complete. */
const RECORD_FRAMES = 2;

/**
 * Connects the client to the publisher's part of the native shell (the phone app around the page). This part logs the
 * player in, takes payments, and receives data about him.
 */
export class SDKManager extends BaseClass {
  static javaSDKManager: NativeClass | undefined;

  /** Connects with the publisher's part, if the client runs in a native shell. */
  static start(): void {
    const shell = Host.globals.nativeShell;
    if (!shell) return;
    SDKManager.javaSDKManager = shell.classOf(SDK_CLASS);
    const sdk = SDKManager.ins();
    Observer.ins().register(GameEvent.SDK_SUB_USER, sdk, () =>
      TimerManager.frameOnce(RECORD_FRAMES, sdk, sdk.submitUserInfo),
    );
    Observer.ins().register(GameEvent.SDK_SUB_TIME, sdk, sdk.submitUserOnlineTime);
    shell.onBackKey(() => sdk.quit());
  }

  /** The shell calls this when the player has changed to another account. */
  static switchAccountBack(ok: boolean): void {
    if (ok) Logger.info('切换账号成功');
    JsJavaInterface.backLoginView();
  }

  login(): void {
    SDKManager.javaSDKManager?.callWithBack((text) => this.loginBack(text), 'login');
  }

  /** Starts the payment that is prepared in `RoleModel.payInfo`. */
  doPay(): void {
    SDKManager.javaSDKManager?.callWithBack(logPayment, 'doPay', JSON.stringify(getPayData()));
  }

  quit(): void {
    SDKManager.javaSDKManager?.call('quit');
  }

  submitUserInfo(): void {
    this.send('submitUserInfo', userRecord());
  }

  submitUserOnlineTime(): void {
    const { onlineTime: userOnlineTime, totalOnlineTime } = GConst.MY_LOGIN_INFO;
    this.send('submitUserOnlineTime', { userOnlineTime, totalOnlineTime });
  }

  /** Handles the answer to a login: a JSON text about the player, or an empty text if the login has failed. */
  loginBack(text: string): void {
    const answer = text ? parseObject(text) : null;
    if (!answer) {
      Logger.info('SDK登录失败');
      Observer.ins().notify(GameEvent.SDK_LOGIN_SUCC, false);
      Observer.ins().notify(LoginEvent.SERVER_UNKNOWN);
      return;
    }
    Logger.info('SDK登录返回');
    RoleModel.ins().userGotInfo.parse(answer);
    Observer.ins().notify(GameEvent.SDK_LOGIN_SUCC, true);
    if (typeof answer.serverName === 'string') enterServer(answer.serverName);
    else Observer.ins().notify(LoginEvent.SERVER_UNKNOWN);
    DataCenterLog.login();
  }

  /** Sends data to the publisher. The answer isn't needed. */
  private send(method: string, record: object): void {
    SDKManager.javaSDKManager?.callWithBack(() => {}, method, JSON.stringify(record));
  }
}

/** Logs the player in to the server that the shell has chosen. If the client doesn't know it, the login window opens. */
function enterServer(name: string): void {
  Host.globals.currSeverName = name;
  const model = LoginModel.ins();
  const entry = model.getServerDataByName(name);
  if (!entry) {
    Observer.ins().notify(LoginEvent.SERVER_UNKNOWN);
    return;
  }
  model.currSeverName = name;
  const [server_ip, port, svrId] = entry[1].split(',');
  const { userName: account, age, platform } = RoleModel.ins().userGotInfo;
  model.setParamInfo({
    server_ip,
    sport: Number.parseInt(port, 10),
    account,
    svrId,
    platform,
    zoneName: name,
    fm: age >= ADULT_AGE ? '1' : '0',
    lgPsw: LoginModel.lgPsw,
  });
  model.loginHandler();
}

/** The data about the player's character that the publisher receives. */
function userRecord(): object {
  const { info } = RoleModel.ins();
  const title = ZelLang.getLang(`faction_post_${info.guildrank}`);
  return {
    professionId: info.job,
    profession: jobNames[info.job] || '无',
    friendsList: null,
    gender: sexNames[info.sex] || '无',
    guildId: info.guildid,
    guildName: info.faction || '无',
    guildTitleId: info.guildrank,
    guildTitleName: title || '无',
    power: info.power,
    transitionNumber: info.zslevel,
  };
}

/** The data for a payment: what the player buys, and who he is. */
export function getPayData(): object {
  const { payInfo, info } = RoleModel.ins();
  payInfo.init();
  return {
    developerUrl: payInfo.developerUrl,
    amount: payInfo.amount,
    productName: payInfo.productName,
    zoneId: payInfo.zoneId,
    zoneName: payInfo.zoneName,
    terminalId: payInfo.terminalId,
    extraData: payInfo.extraData,
    ratio: payInfo.ratio,
    appName: payInfo.appName,
    productId: payInfo.productId,
    count: payInfo.count,
    productNameNoCount: payInfo.productNameNoCount,
    roleId: info.id,
    roleName: info.name,
    playLevel: info.level,
    viplevel: info.viplevel,
    balance: RoleModel.ins().getCoinValue(MoneyType.VCOIN),
  };
}
