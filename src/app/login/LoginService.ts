import { LoginEvent } from '../../core/events/LoginEvent';
import { LoginGameEvent } from '../../core/events/LoginGameEvent';
import { Logger } from '../../core/Logger';
import { TimerManager } from '../../core/TimerManager';
import { Host } from '../../engine';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { CSSocket, SOCKET_OPEN } from '../../net/CSSocket';
import type { GameByteArray } from '../../net/GameByteArray';
import { LoginModel, ServerState } from './LoginModel';
import { RoleEnterService } from './RoleEnterService';

/** The client sends this number before the login text, and 0 if there is no login text. */
const TEXT_FOLLOWS = 2432553;

/** Time between two checks for new messages of the server. */
const CHECK_MS = 1000;
/**
 * If no message arrives for this time, the connection counts as lost. The server could have answered two heartbeats by
 * then.
 */
const MAX_SILENCE_MS = 45_000;

/** The port that a browser uses if an address names none. */
const usualPort = (): number => (Host.isSecure ? 443 : 80);

/**
 * Logs the player in. The login server checks the account and names the game server; the client then logs in there. In
 * the game this service sends the heartbeat, and notices when the server doesn't answer any more.
 */
export class LoginService extends BaseService {
  /** Milliseconds between two heartbeats. */
  readonly heartTm = 19_000;
  /** Number of the last heartbeat. */
  headNum = 0;
  /** Whether the heartbeat has started. */
  isOpenTimer = false;

  /** Milliseconds since the server's last message. */
  private silentMs = 0;
  /** Number of messages that had arrived at the last check; −1 until the server has answered a heartbeat. */
  private lastCount = -1;

  constructor() {
    super();
    // The server answers in order. An answer to a heartbeat shows that older requests won't be answered any more.
    this.question(Commands.C1306, 'anyNumber');
    this.regNetMsg(Commands.C1200, this.onAccountAnswer);
    this.regNetMsg(Commands.C1201, this.onServerAnswer);
    this.regNetMsg(Commands.C1300, this.onLoggedIn);
    this.regNetMsg(Commands.C1306, this.onHeartbeat);
    this.regNetMsg(Commands.C1211, this.onLoggedInElsewhere);
    this.observe(SOCKET_OPEN, this.onSocketOpen);
    this.observe(LoginGameEvent.INPUT_GAME_OK, this.startHeartbeat);
  }

  private get model(): LoginModel {
    return LoginModel.ins();
  }

  private onSocketOpen(): void {
    Logger.info(`websocket 连接成功: ${this.model.serverState}`);
    if (this.model.serverState === ServerState.Login) this.sendAccount();
    else if (this.model.serverState === ServerState.Game) this.logIn();
  }

  private sendAccount(): void {
    const { paramInfo, serverInfo } = this.model;
    serverInfo.lgTime = Math.round(Date.now() / 1000);
    const bytes = this.getBytes().writeUTFString(paramInfo.account).writeUTFString(paramInfo.lgPsw);
    bytes.writeUTFString(serverInfo.lgSrc1).writeUTFString(serverInfo.lgSrc2).writeUint32(serverInfo.lgFlag);
    bytes.writeUint32(serverInfo.lgTime).writeUTFString('').writeUTFString(paramInfo.platform);
    bytes.writeUTFString('').writeUint32(0).writeUTFString('');
    this.sendToServer(Commands.C1200, bytes);
    serverInfo.loginName = paramInfo.account;
  }

  private onAccountAnswer(command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    if (code === 0) this.sendServerChoice();
    else this.refuse(command, code);
  }

  /** Asks the login server for the address of the game server that the player has chosen. */
  private sendServerChoice(): void {
    this.sendToServer(Commands.C1201, this.getBytes().writeUTFString(this.model.paramInfo.svrId));
  }

  private onServerAnswer(command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    if (code !== 0) {
      this.refuse(command, code, '区服sid有误');
      return;
    }
    const [host, port] = payload.readUTFString().split(':');
    const { serverInfo } = this.model;
    serverInfo.ip = host;
    // A server on the usual port may leave it out of its address, as browsers do.
    serverInfo.port = Number.parseInt(port, 10) || usualPort();
    serverInfo.loginTime = payload.readUint32();
    this.model.enterServer();
  }

  /** Logs in at the game server. */
  private logIn(): void {
    const { serverInfo, loginInfo } = this.model;
    const bytes = this.getBytes().writeUTFString(serverInfo.loginName).writeInt32(serverInfo.loginTime);
    if (loginInfo) bytes.writeInt32(TEXT_FOLLOWS).writeUTFString(loginInfo);
    else bytes.writeInt32(0);
    // The login text isn't logged, because it contains the signature.
    Logger.info('LoginService.logIn', serverInfo.loginName, serverInfo.loginTime);
    this.sendToServer(Commands.C1300, bytes);
  }

  private onLoggedIn(command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    if (code !== 0) {
      this.notify(LoginEvent.EVT_ERR_SERVER_MESS, code);
      this.refuse(command, code);
      return;
    }
    if (payload.bytesAvailable > 0) {
      const { serverInfo } = this.model;
      serverInfo.openTime = payload.readUint32();
      serverInfo.unionTime = payload.readUint32();
      serverInfo.serverTime = payload.readUint32();
    }
    RoleEnterService.ins().reqGetRoleList();
  }

  /** The server has refused a request: ends the login. `more` is added to the log. */
  private refuse(command: number, code: number, more = ''): void {
    Logger.info(`协议ID：${command} 错误返回err:${code}${more}`);
    this.model.callOff();
    CSSocket.ins().close();
    this.notify(LoginEvent.REFUSED, command, code);
  }

  private startHeartbeat(): void {
    this.pingpong();
    if (this.isOpenTimer) return;
    this.isOpenTimer = true;
    TimerManager.loop(this.heartTm, this, this.pingpong);
    TimerManager.loop(CHECK_MS, this, this.watchSilence);
  }

  private pingpong(): void {
    this.headNum++;
    this.sendToServer(
      Commands.C1306,
      this.getBytes()
        .writeUint32(Math.round(Date.now() / 1000))
        .writeUint32(this.headNum),
    );
  }

  /**
   * Closes the connection when no message has arrived for too long, because the browser doesn't report every lost
   * connection. A late call also adds only `CHECK_MS`: the page was asleep and couldn't receive anything.
   */
  private watchSilence(): void {
    const socket = CSSocket.ins();
    if (this.lastCount < 0 || !socket.connected) return;
    this.silentMs = socket.receivedCount === this.lastCount ? this.silentMs + CHECK_MS : 0;
    this.lastCount = socket.receivedCount;
    if (this.silentMs < MAX_SILENCE_MS) return;
    Logger.info('服务器没有响应');
    socket.dropConnection();
  }

  private onHeartbeat(_command: number, payload: GameByteArray): void {
    payload.readUint32();
    this.model.serverInfo.serverTime = payload.readUint32();
    this.lastCount = Math.max(this.lastCount, 0);
  }

  private onLoggedInElsewhere(): void {
    this.notify(LoginEvent.EVT_UPDATE_UNLINE);
  }
}
