import { ConfigData } from '../core/ConfigData';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import { ZelLang } from '../core/texts/ZelLang';
import { BaseService } from '../net/BaseService';
import { Commands } from '../net/Commands';
import type { GameByteArray } from '../net/GameByteArray';

/** Changes the own player's attack mode, which says whom he may attack. */
export class PkModeService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1615, (_command, payload) => this.onMode(payload));
    this.regNetMsg(Commands.C1616, (command, payload) => this.onAnswer(command, payload));
  }

  /** Asks the server for another mode. Returns false when this map doesn't allow it. */
  change(mode: number): boolean {
    const isFixed = GConst.IS_SPANBATTLE && GConst.curSceneId === GConst.crossSerMapId;
    // A map without a list allows all modes.
    const allowed = ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.pkMode ?? [];
    const isForbidden = allowed.length > 0 && !allowed.includes(mode);
    if (isFixed || isForbidden) {
      notices.tip(ZelLang.getLang('err_1616_3'));
      return false;
    }
    this.sendToServer(Commands.C1616, this.getBytes().writeByte(mode));
    return true;
  }

  private onMode(payload: GameByteArray): void {
    GConst.pkMode = payload.readUint8();
    this.notify(operationEvents.PK_MODE_CHANGED);
  }

  /** Handles the answer to a request. The new mode itself comes in another message. */
  private onAnswer(command: number, payload: GameByteArray): void {
    const error = payload.readByte();
    if (error > 0) this.showCmdError(command, error);
    this.notify(operationEvents.PK_MODE_CHANGED);
  }
}
