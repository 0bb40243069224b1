/*
 * Asks the server about bosses and keeps its latest answers. A request returns nothing: the answer
 * arrives later under the same command, is parsed into one of two maps, and an event then tells
 * listeners to read the getters.
 */
import { GOperation } from '../../core/GOperation';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import type { BossKill, BrandedBoss } from '../neighbours';

/** What the server tells maps of bosses: where the branded ones are, and when the dead ones return. */
export class BossNews extends BaseService {
  private readonly branded = new Map<number, BrandedBoss[]>();
  private readonly kills = new Map<number, BossKill[]>();

  constructor() {
    super();
    this.regNetMsg(Commands.C2128, (_command, payload) => this.onBranded(payload));
    this.regNetMsg(Commands.C2131, (_command, payload) => this.onKills(payload));
  }

  reqCMD2128(): void {
    this.sendToServer(Commands.C2128);
  }

  reqCMD2131(entry: number): void {
    this.sendToServer(Commands.C2131, this.getBytes().writeInt32(entry));
  }

  /**
   * An empty list may also mean that no answer has come yet.
   */
  getBrandedBosses(scene: number): readonly BrandedBoss[] {
    return this.branded.get(scene) ?? [];
  }

  getBossKills(entry: number): readonly BossKill[] {
    return this.kills.get(entry) ?? [];
  }

  private onBranded(payload: GameByteArray): void {
    // Each answer replaces all scenes, so one that it leaves out loses its bosses.
    this.branded.clear();
    for (let left = payload.readUint16(); left > 0; left--) {
      const scene = payload.readUint32();
      // The count is read first, then the fields in the order written here; reordering them would
      // misread everything after.
      const bosses = Array.from({ length: payload.readUint16() }, () => ({
        entryId: payload.readUint32(),
        px: payload.readUint32(),
        py: payload.readUint32(),
        revivalTime: payload.readUint32(),
        id: payload.readUint32(),
        owner: payload.readUTFString(),
      }));
      this.branded.set(scene, bosses);
    }
    this.notify(GOperation.BOSS_MAP_UPDATE);
  }

  private onKills(payload: GameByteArray): void {
    const entry = payload.readUint32();
    const kills = Array.from({ length: payload.readUint16() }, () => ({
      map: payload.readUint32(),
      time: payload.readUint32(),
      birth: payload.readUint32(),
      killer: payload.readUTFString(),
    }));
    // Unlike the branded bosses, only this entry's list is replaced; an answer with a count of 0
    // empties it.
    this.kills.set(entry, kills);
    this.notify(GOperation.BOSSFIGHT_BOSSBORN_UPDATE);
  }
}
