import { LoginEvent } from '../../core/events/LoginEvent';
import { LoginGameEvent } from '../../core/events/LoginGameEvent';
import { Logger } from '../../core/Logger';
import { TimerManager } from '../../core/TimerManager';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { CSSocket, SOCKET_OPEN } from '../../net/CSSocket';
import type { GameByteArray } from '../../net/GameByteArray';
import { LoginModel, ServerState } from './LoginModel';
import { RoleEnterService } from './RoleEnterService';

/** Stands before the login text in the request that carries one. */
const TEXT_FOLLOWS = 2432553;

/** How often to look whether the server has said anything. */
const LISTEN_MS = 1000;
/** After so long without a word the server counts as gone: two heartbeats, and the time that an answer takes. */
const SILENT_MS = 45_000;

/** From the login server to the game server, and the heartbeat from then on. */
export class LoginService extends BaseService {
  readonly heartTm = 19_000;
  headNum = 0;
  isOpenTimer = false;

  private silentMs = 0;
  /** What had come by the last look; nothing counts before the server has answered a heartbeat. */
  private heard = -1;

  constructor() {
    super();
    // Its answer also tells that none will come any more to what was asked before it.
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
    serverInfo.port = Number.parseInt(port, 10);
    serverInfo.loginTime = payload.readUint32();
    this.model.enterServer();
  }

  private logIn(): void {
    const { serverInfo, loginInfo } = this.model;
    const bytes = this.getBytes().writeUTFString(serverInfo.loginName).writeInt32(serverInfo.loginTime);
    if (loginInfo) bytes.writeInt32(TEXT_FOLLOWS).writeUTFString(loginInfo);
    else bytes.writeInt32(0);
    // The text itself holds the signature and stays out of the log.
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
    TimerManager.loop(LISTEN_MS, this, this.watchSilence);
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
   * A connection can die without a word: then nothing answers the heartbeat any more. Each look counts for as much,
   * however late it comes: while the page slept, it could hear nothing.
   */
  private watchSilence(): void {
    const socket = CSSocket.ins();
    if (this.heard < 0 || !socket.connected) return;
    this.silentMs = socket.receivedCount === this.heard ? this.silentMs + LISTEN_MS : 0;
    this.heard = socket.receivedCount;
    if (this.silentMs < SILENT_MS) return;
    Logger.info('服务器没有响应');
    socket.dropConnection();
  }

  private onHeartbeat(_command: number, payload: GameByteArray): void {
    payload.readUint32();
    this.model.serverInfo.serverTime = payload.readUint32();
    this.heard = Math.max(this.heard, 0);
  }

  private onLoggedInElsewhere(): void {
    this.notify(LoginEvent.EVT_UPDATE_UNLINE);
  }
}
