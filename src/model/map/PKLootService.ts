import { CollectEvent } from '../../core/events/CollectEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { type Fields, readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';
import { isPKLootMap } from './mapKinds';
import { PKLootModel } from './PKLootModel';

/** Fields of a `SPKCollectBox`. */
const BOX = 'i32:uid i32:entry i32:x i32:y';
/** Fields of a `SPKRefreshBox`. */
const REFRESH = 'i32:id i32:times i32:x i32:y';
/** Fields of a count: how many creatures with the id `key` there are. */
const COUNT = 'i32:key i32:count';
/** Kind of the progress bar that fills while the player digs. */
const DIGGING = 1;

/** Receives what is on the loot map, and lets the player dig up chests there. */
export class PKLootService extends BaseService {
  private readonly model = PKLootModel.ins();

  constructor() {
    super();
    this.ignoreReplies(Commands.C1512);
    this.regNetMsg(Commands.C2553, (_command, payload) => this.onState(payload));
    this.regNetMsg(Commands.C2554, (_command, payload) => this.onChanges(payload));
    this.regNetMsg(Commands.C2551, (_command, payload) => this.onDigging(payload.readUint32()));
    this.regNetMsg(Commands.C2552, () => this.notify(CollectEvent.STOP_COLLECT));
    this.observe(GameEvent.CHANGE_MAP, this.onMapChange);
  }

  /** Asks for the whole state of the loot map. */
  repLootData(): void {
    this.sendToServer(Commands.C1512);
  }

  /** Starts to dig up a chest. */
  reqCollectTime(chest: number): void {
    this.sendToServer(Commands.C2551, this.getBytes().writeInt32(chest));
  }

  /** Asks for the state of the loot map when the player enters it. The server sends changes only to players on the map. */
  private onMapChange(): void {
    if (isPKLootMap()) this.repLootData();
  }

  /** The player has started to dig: shows a progress bar until he has finished. */
  private onDigging(duration: number): void {
    this.notify(operationEvents.NOTIFY_PROGRESS_BAR, duration, DIGGING);
  }

  private onState(payload: GameByteArray): void {
    const { model } = this;
    const { counts, boxes, gone, done } = readLists(payload);
    model.resetLootDary();
    for (const { key, count } of counts) model.setLootMap(key, count);
    for (const box of boxes) model.mapBox.set(box.uid, box);
    for (const record of gone) model.refreshData.set(record.id, record);
    this.addProgress(done);
  }

  private onChanges(payload: GameByteArray): void {
    const { model } = this;
    const { counts, boxes, gone, done } = readLists(payload);
    model.boxMapAry = new Map(counts.map(({ key, count }) => [key, count]));
    for (const box of boxes) model.appear(box);
    for (const record of gone) model.vanish(record);
    this.addProgress(done);
  }

  /** Adds what the player has killed and dug up to his tasks, and announces the new state of the map. */
  private addProgress(done: readonly Fields<typeof COUNT>[]): void {
    for (const { key, count } of done) this.model.setMyLootData(key, count);
    this.notify(GameEvent.COLLECTION_BOX_UPDATE);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }
}

/**
 * Reads four lists: how many chests and monsters the map has, where they are, which ones will come back, and what the
 * player has killed and dug up.
 */
function readLists(payload: GameByteArray) {
  const list = <Row extends string>(row: Row) =>
    payload.readList(payload.readInt32(), () => readFields(payload, row));
  return { counts: list(COUNT), boxes: list(BOX), gone: list(REFRESH), done: list(COUNT) };
}
