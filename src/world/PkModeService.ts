import { ConfigData } from '../core/ConfigData';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import { ZelLang } from '../core/texts/ZelLang';
import { BaseService } from '../net/BaseService';
import { Commands } from '../net/Commands';

/** Whom the own player may strike: he wishes for it, and the server says what holds. */
export class PkModeService extends BaseService {
  constructor() {
    super();
    this.regNetMsg(Commands.C1615, (_command, payload) => {
      GConst.pkMode = payload.readUint8();
      this.notify(operationEvents.PK_MODE_CHANGED);
    });
    this.regNetMsg(Commands.C1616, (command, payload) => {
      const code = payload.readByte();
      if (code > 0) this.showCmdError(command, code);
      this.notify(operationEvents.PK_MODE_CHANGED);
    });
  }

  /** Only the server's answer changes the mode. @returns false when it can't be asked for here. */
  change(mode: number): boolean {
    const isFixed = GConst.IS_SPANBATTLE && GConst.curSceneId === GConst.crossSerMapId;
    const { pkMode: allowed = [] } = ConfigData.ins().WorldMapInfo[GConst.curSceneId] ?? {};
    if (isFixed || (allowed.length > 0 && !allowed.includes(mode))) {
      notices.tip(ZelLang.getLang('err_1616_3'));
      return false;
    }
    this.sendToServer(Commands.C1616, this.getBytes().writeByte(mode));
    return true;
  }
}
