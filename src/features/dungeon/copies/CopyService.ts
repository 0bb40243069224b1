import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { BaseService } from '../../../net/BaseService';
import type { Commands } from '../../../net/Commands';
import { SceneService } from '../../../world/SceneService';

/** Leads out of copies. */
export class CopyService extends BaseService {
  /** Sends the request by which a copy is left; the server brings the player home. */
  leave(command: Commands): void {
    this.sendToServer(command);
  }

  /** Goes to where one arrives in the main city. */
  goHome(): void {
    const row = ConfigData.ins.WorldMapInfo[GConst.SCENE_MAIN_CITY];
    if (row) SceneService.ins().goOtherMap(row.entry, row.repopX, row.repopY);
  }
}
