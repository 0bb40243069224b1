import { ArtifactEvent } from '../../../core/events/ArtifactEvent';
import { parseObject, rowsOf } from '../../../core/parseJson';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { ArtifactModel } from './ArtifactModel';
import { GrowModel } from './GrowModel';

/** Has artifacts woken and raised. */
export class ArtifactService extends BaseService {
  private readonly raising = this.requestQueue<true>();

  constructor() {
    super();
    this.regNetMsg(Commands.C2623, this.onArtifacts);
    this.regNetMsg(Commands.C2624, this.onRaised);
  }

  askForLevels(): void {
    this.sendToServer(Commands.C2623);
  }

  /** Once at a time: what the next level costs isn't seen before the answer. */
  raise(id: number): void {
    if (!this.raising.addAlone(true)) return;
    this.sendToServer(Commands.C2624, this.getBytes().writeUint32(id));
  }

  private onArtifacts(_command: number, payload: GameByteArray): void {
    const { god } = parseObject(payload.readUTFString()) ?? {};
    for (const row of rowsOf(god)) ArtifactModel.ins()._data.set(row[0], row);
    GrowModel.ins().checkArtifactRedStarted();
    this.notify(ArtifactEvent.ARTIFACT_DATA_REFRESH);
  }

  private onRaised(_command: number, payload: GameByteArray): void {
    this.raising.answered();
    if (payload.readByte() !== 0) return;
    this.askForLevels();
    this.notify(ArtifactEvent.ARTIFACT_LEVEL_UPDATE);
  }
}
