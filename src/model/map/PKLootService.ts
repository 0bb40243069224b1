import { CollectEvent } from '../../core/events/CollectEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { GOperation } from '../../core/GOperation';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';
import { PKLootModel } from './PKLootModel';

const BOX = 'i32:uid i32:entry i32:x i32:y';
const REFRESH = 'i32:id i32:times i32:x i32:y';
/** The bar fills while the player digs. */
const DIGGING = 1;
const COUNT = 'i32:key i32:count';

/** Hears what lies on the loot map, and digs there. */
export class PKLootService extends BaseService {
  private readonly model = PKLootModel.ins();

  constructor() {
    super();
    this.regUnneeded(Commands.C1512);
    this.regNetMsg(Commands.C2553, (_command, payload) => {
      this.model.resetLootDary();
      this.read(payload, true);
    });
    this.regNetMsg(Commands.C2554, (_command, payload) => this.read(payload, false));
    this.regNetMsg(Commands.C2551, (_command, payload) =>
      this.notify(GOperation.NOTIFY_PROGRESS_BAR, payload.readUint32(), DIGGING),
    );
    this.regNetMsg(Commands.C2552, () => this.notify(CollectEvent.STOP_COLLECT));
  }

  repLootData(): void {
    this.sendToServer(Commands.C1512);
  }

  /** Begins to dig something out. */
  reqCollectTime(thing: number): void {
    this.sendToServer(Commands.C2551, this.getBytes().writeInt32(thing));
  }

  /** How many live, what lies there, what comes back, and what the player has done. */
  private read(payload: GameByteArray, isWhole: boolean): void {
    const { model } = this;
    const list = (read: () => void) => {
      for (let left = payload.readInt32(); left > 0; left--) read();
    };
    list(() => {
      const { key, count } = readFields(payload, COUNT);
      // Updates count by keys of their own.
      if (isWhole) model.setLootMap(key, count);
    });
    list(() => {
      const box = readFields(payload, BOX);
      model.mapBox.set(box.uid, box);
    });
    list(() => model.setRefresh(readFields(payload, REFRESH)));
    list(() => {
      const { key, count } = readFields(payload, COUNT);
      model.setMyLootData(key, count);
    });
    this.notify(GameEvent.COLLECTION_BOX_UPDATE);
    this.notify(GOperation.ACTIVITY_RED_UPDATE);
  }
}
