import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { TimerManager } from '../../core/TimerManager';
import { Host, Storage } from '../../engine';
import { LoginBinder, UI_LoginView, UI_NoticeView, UI_SeleServerView } from '../../gen/Login';
import { RoleModel } from '../../model/role/RoleModel';
import { CSSocket, SOCKET_CLOSE, SOCKET_ERROR, SOCKET_OPEN } from '../../net/CSSocket';
import { Packages, type UiObject } from '../../toolkit';
import { SDKManager } from '../shell/SDKManager';
import { EntranceView } from './EntranceView';
import { LoginModel, ServerState } from './LoginModel';
import { NoticePanel, SeleServerPanel } from './LoginPanels';

const DEFAULT_PLATFORM = 'kelvoh5';
const ADULT_AGE = 18;

/** What the login window shows: a page of its controller `m_c1`. */
enum Page {
  Form = 0,
  Servers = 1,
  Notice = 2,
}

/** The first window of the client: the player enters his account and chooses a server. */
export class LoginView extends EntranceView<UI_LoginView> {
  private platform = DEFAULT_PLATFORM;
  /** Whether the player is an adult: '1' or '0'; undefined if it isn't known. */
  private fcm: string | undefined;
  /**
   * Whether the native shell (the phone app around the page) is logging the player in. Until it has answered, the login
   * button does nothing.
   */
  private isLocked = false;
  /** Whether the native shell has logged the player in. */
  private sdkOk = false;

  constructor() {
    super(UI_LoginView);
    LoginBinder.bindAll();
    Packages.bind(UI_SeleServerView.URL, SeleServerPanel);
    Packages.bind(UI_NoticeView.URL, NoticePanel);
  }

  private get servers(): SeleServerPanel {
    return this.view.m_serverList;
  }

  private get notice(): NoticePanel {
    return this.view.m_notice;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_btnLogin.onClick(this, this.onClickLogin);
    view.m_seleServer.onClick(this, () => this.showPage(Page.Servers));
    view.m_btnNotice.onClick(this, () => this.showPage(Page.Notice));
    view.m_c1.listen('change', this, this.onPageChange);
    this.servers.onHide = () => this.showPage(Page.Form);
    this.notice.onHide = () => this.showPage(Page.Form);
    this.servers.onSelect = (name) => this.onSelectHandler(name);
    view.m_debug.visible = GConst.isDebug;
    const account = view.m_account.child('title');
    account.listen('submit', this, this.onClickLogin);
    account.listen('input', this, this.clearFailure);
  }

  override onShown(): void {
    this.scope.on(LoginEvent.REFUSED, (command, code) =>
      this.showFailure(`登录被拒绝（${command}-${code}），请检查后重试`),
    );
    this.scope.on(SOCKET_OPEN, () => this.awaitReply());
    this.scope.on(SOCKET_ERROR, () => this.showFailure('无法连接服务器，请稍后重试或更换服务器'));
    this.scope.on(SOCKET_CLOSE, () => this.showFailure('与服务器的连接已断开，请重试'));
    if (GConst.isMoble) {
      this.isLocked = true;
      this.scope.on(GameEvent.SDK_LOGIN_SUCC, (ok) => this.onSdkLoginSucc(ok));
      SDKManager.ins().login();
    }
    this.initServer();
    // Loads the next window while the player is still typing.
    Packages.load('Loading', () => {});
  }

  protected override onSilence(): void {
    // On a slow connection, the features take longer to load. The server hasn't received the login yet.
    if (!LoginModel.ins().canLogIn) {
      this.awaitReply();
      return;
    }
    CSSocket.ins().close();
    this.showFailure('服务器没有响应，请稍后重试');
  }

  private showPage(page: Page): void {
    this.view.m_c1.selectedIndex = page;
  }

  private onPageChange(): void {
    const page = this.view.m_c1.selectedIndex;
    if (page === Page.Servers) this.servers.show();
    else if (page === Page.Notice) void this.notice.show();
  }

  private clearFailure(): void {
    this.view.m_failure.text = '';
  }

  /** Fills in the account and the server of the last login, or else the first server of the list. */
  private initServer(): void {
    const stored = (key: string) => Storage.get(key) ?? '';
    this.view.m_account.text = stored('account');
    if (stored('ip')) {
      this.fcm = stored('fcm') || undefined;
      this.selectServer(stored('ip'), stored('port'), stored('sid'));
      return;
    }
    const first = LoginModel.ins().getDefaultSever();
    if (first) this.selectAddress(first[1]);
    else this.showFailure('服务器列表获取失败，请点击“进入游戏”重试');
  }

  private onSelectHandler(name: string): void {
    const entry = LoginModel.ins().getServerDataByName(name);
    if (entry) this.selectAddress(entry[1], name);
  }

  private selectAddress(address: string, name?: string): void {
    const [host = '', port = '', sid = ''] = address.split(',');
    this.selectServer(host, port, sid, name);
  }

  private selectServer(host: string, port: string, sid: string, name?: string): void {
    const { view } = this;
    const shown = (name ?? LoginModel.ins().getServerName(host, port, sid) ?? '').trim();
    view.m_seleServer.title = shown;
    LoginModel.ins().currSeverName = shown;
    view.m_ipText.text = host;
    view.m_portText.text = port;
    view.m_sidText.text = sid;
  }

  /**
   * Shows the account with which the native shell has logged the player in. If `ok` is false, this login has failed.
   */
  private onSdkLoginSucc(ok: boolean): void {
    const { view } = this;
    this.isLocked = false;
    this.sdkOk = ok;
    if (!ok) (view.m_account.child('title') as UiObject & { prompt: string }).prompt = '请登录';
    const user = RoleModel.ins().userGotInfo;
    this.platform = user.platform || this.platform;
    this.fcm = user.age >= ADULT_AGE ? '1' : '0';
    view.m_account.text = user.userName;
    view.m_c2.selectedIndex = 1;
    Logger.info(`onSdkLoginSucc ${user.userName}是否成功：${ok}`);
  }

  private onClickLogin(): void {
    const { view } = this;
    if (this.isLocked || LoginModel.ins().serverState !== ServerState.None) return;
    const hasServer = view.m_ipText.text.trim() !== '';
    if (!hasServer) {
      // The list of servers has failed to load. Reload the page to try again.
      Host.reload();
      return;
    }
    const account = view.m_account.text.trim();
    if (GConst.isMoble && (!account || !this.sdkOk)) {
      SDKManager.ins().login();
      return;
    }
    if (!account) {
      this.showFailure('请先输入账号');
      return;
    }
    this.logIn(account);
  }

  private logIn(account: string): void {
    const { view } = this;
    const params = {
      server_ip: view.m_ipText.text.trim(),
      sport: Number.parseInt(view.m_portText.text.trim(), 10),
      account,
      svrId: view.m_sidText.text.trim(),
      fm: this.fcm,
      platform: this.platform,
      zoneName: view.m_seleServer.title,
    };
    Logger.info(Host.globals.isOnline ? '外网登录参数====>: ' : '登录参数====>:', JSON.stringify(params));
    this.clearFailure();
    view.m_c3.selectedIndex = 1;
    this.awaitReply();
    LoginModel.ins().setParamInfo({ ...params, lgPsw: LoginModel.lgPsw });
    LoginModel.ins().loginHandler();
  }

  /** Tells the player why the login has failed, and lets him try again. */
  private showFailure(text: string): void {
    this.view.m_failure.text = text;
    this.view.m_c3.selectedIndex = 0;
    LoginModel.ins().callOff();
    TimerManager.clear(this, this.onSilence);
  }
}
