import { CollectEvent } from '../../core/events/CollectEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { type Fields, readFields } from '../../net/fields';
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
    this.ignoreReplies(Commands.C1512);
    this.regNetMsg(Commands.C2553, (_command, payload) => this.onState(payload));
    this.regNetMsg(Commands.C2554, (_command, payload) => this.onNews(payload));
    this.regNetMsg(Commands.C2551, (_command, payload) =>
      this.notify(operationEvents.NOTIFY_PROGRESS_BAR, payload.readUint32(), DIGGING),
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

  private onState(payload: GameByteArray): void {
    const { model } = this;
    const { counts, boxes, gone, done } = readLists(payload);
    model.resetLootDary();
    for (const { key, count } of counts) model.setLootMap(key, count);
    for (const box of boxes) model.mapBox.set(box.uid, box);
    for (const record of gone) model.refreshData.set(record.id, record);
    this.count(done);
  }

  private onNews(payload: GameByteArray): void {
    const { model } = this;
    const { counts, boxes, gone, done } = readLists(payload);
    model.boxMapAry = new Map(counts.map(({ key, count }) => [key, count]));
    for (const box of boxes) model.appear(box);
    for (const record of gone) model.vanish(record);
    this.count(done);
  }

  /** What the player has done. */
  private count(done: readonly Fields<typeof COUNT>[]): void {
    for (const { key, count } of done) this.model.setMyLootData(key, count);
    this.notify(GameEvent.COLLECTION_BOX_UPDATE);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}

/** How many there are, what lies there, what comes back, and what the player has done. */
function readLists(payload: GameByteArray) {
  const list = <Row extends string>(row: Row) =>
    payload.readList(payload.readInt32(), () => readFields(payload, row));
  return { counts: list(COUNT), boxes: list(BOX), gone: list(REFRESH), done: list(COUNT) };
}
