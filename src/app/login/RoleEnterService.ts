import { SceneStep } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { LoginGameEvent } from '../../core/events/LoginGameEvent';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { eventName } from '../../core/Observer';
import { registries } from '../../core/registries';
import { SceneManager } from '../../core/windows/SceneManager';
import { MyDetailService } from '../../model/role/MyDetailService';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { CreateRoleScene, LoadingScene } from '../scenes';
import { DataCenterLog } from '../shell/DataCenterLog';

/** The operator receives this number when a new player has created his character. */
const ROLE_CREATED = 3;

/** Announced when the server doesn't let the player's character into the game. */
export const ENTER_REFUSED = eventName<[code: number]>('enter_refused');

/** Handles the way from the login into the game: the list of characters, the creation of one, and the entrance. */
export class RoleEnterService extends BaseService {
  /** Whether a request to create a character is waiting for its answer. Until then no other can be sent. */
  isCreating = false;

  constructor() {
    super();
    this.regNetMsg(Commands.C1301, this.onRoleList);
    this.regNetMsg(Commands.C1302, this.onRoleCreated);
    this.regNetMsg(Commands.C1303, this.onEntered);
    this.regNetMsg(Commands.C1305, this.onRoleName);
  }

  reqGetRoleList(): void {
    this.sendToServer(Commands.C1301);
  }

  /** Asks for a random name. `sex` is 1 for a man and 2 for a woman. */
  reqRoleName(sex: number): void {
    this.sendToServer(Commands.C1305, this.getBytes().writeUint8(sex));
  }

  createRole(job: number, sex: number, name: string): void {
    if (this.isCreating) return;
    this.isCreating = true;
    this.sendToServer(Commands.C1302, this.getBytes().writeUint8(job).writeUint8(sex).writeUTFString(name));
  }

  enter(roleId: number): void {
    GConst.MYID = roleId;
    this.sendToServer(Commands.C1303, this.getBytes().writeUint32(roleId).writeUTFString(''));
  }

  private onRoleList(_command: number, payload: GameByteArray): void {
    // A late answer must not take the player back to an earlier step.
    if (GConst.sceneStep !== SceneStep.Login) return;
    const count = payload.readUint16();
    if (count > 0) GConst.MYID = payload.readUint32();
    SceneManager.ins().runScene(count > 0 ? LoadingScene : CreateRoleScene);
  }

  private onRoleName(_command: number, payload: GameByteArray): void {
    this.notify(LoginGameEvent.GET_ROLE_NAME, payload.readUTFString());
  }

  private onRoleCreated(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    this.isCreating = false;
    if (GConst.sceneStep !== SceneStep.CreateRole) return;
    if (code === 0) {
      GConst.MYID = payload.readUint32();
      SceneManager.ins().runScene(LoadingScene);
      this.notify(GameEvent.SDK_SUB_USER);
      DataCenterLog.custom(ROLE_CREATED);
    }
    this.notify(LoginGameEvent.CREATE_ROLE_RESULT, code);
  }

  private onEntered(_command: number, payload: GameByteArray): void {
    const code = payload.readByte();
    Logger.info(`有角色登录返回    ${code}`);
    if (GConst.sceneStep !== SceneStep.Loading) return;
    if (code !== 0) {
      this.notify(ENTER_REFUSED, code);
      return;
    }
    MyDetailService.ins().reqServerOnEnter();
    registries.startGame.run();
    this.notify(LoginGameEvent.INPUT_GAME_OK);
    this.notify(GameEvent.SDK_SUB_USER);
  }
}
