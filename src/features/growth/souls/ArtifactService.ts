import { ArtifactEvent } from '../../../core/events/ArtifactEvent';
import { parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { ArtifactModel } from './ArtifactModel';
import { GrowModel } from './GrowModel';

/** Sends the requests for artifacts, and handles the server's answers. */
export class ArtifactService extends BaseService {
  constructor() {
    super();
    // The player must see the new price before he raises the next level.
    this.question(Commands.C2624, 'oneAtATime');
    this.regNetMsg(Commands.C2623, this.onArtifacts);
    this.regNetMsg(Commands.C2624, this.onRaised);
  }

  askForLevels(): void {
    this.sendToServer(Commands.C2623);
  }

  /** Raises an artifact by one level. The first level unlocks it. */
  raise(id: number): void {
    this.sendToServer(Commands.C2624, this.getBytes().writeUint32(id));
  }

  private onArtifacts(_command: number, payload: GameByteArray): void {
    const god = parseObject(payload.readUTFString())?.god;
    for (const row of rowsOf(god)) ArtifactModel.ins()._data.set(row[0], row);
    GrowModel.ins().checkArtifactRedStarted();
    this.notify(ArtifactEvent.ARTIFACT_DATA_REFRESH);
  }

  private onRaised(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.askForLevels();
    this.notify(ArtifactEvent.ARTIFACT_LEVEL_UPDATE);
  }
}
