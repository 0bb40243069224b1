/*
 * Decodes the items of another player's container from a message. The header gives owner,
 * container and item count, and the records follow it. Reading moves a shared position forward, so
 * the order of the reads is the format itself.
 */
import type { GameByteArray } from '../net/GameByteArray';

/** An item as another player's container brings it. */
export interface ContainerItem {
  id: number;
  configId: number;
  /** Slot in its container. */
  index: number;
  num: number;
  sLevel: number;
  sNum: number;
  bind: number;
  leftTime: number;
  dropTime: number;
  dropMapId: number;
  dropMonsterName: string;
  killerName: string;
  dropSourType: number;
  equipSkillId: number;
  mergeData: string;
  insurance: number;
  recastMergeData: string;
  longData: string;
  godId: number;
  /**
   * Copied from the container's ownerId, not read from the record.
   */
  playId: number;
  containerId: number;
  /**
   * Client clock in milliseconds at decoding; the message doesn't carry it.
   */
  localTime: number;
}

export interface Container {
  ownerId: number;
  containerId: number;
  items: ContainerItem[];
}

export function readContainer(payload: GameByteArray): Container {
  const ownerId = payload.readUint32();
  const containerId = payload.readUint8();
  const items = payload.readList(payload.readUint16(), () => readItem(payload, ownerId, containerId));
  return { ownerId, containerId, items };
}

/** The record's tail may end after any of its fields. */
function readItem(payload: GameByteArray, playId: number, containerId: number): ContainerItem {
  // Once the bytes run out, the remaining fields become 0 or an empty text instead of reading past
  // the end.
  const more = () => payload.bytesAvailable > 0;
  const number = () => (more() ? payload.readUint32() : 0);
  const text = () => (more() ? payload.readUTFString() : '');
  const signed = () => (more() ? payload.readInt32() : 0);
  // Properties are evaluated from top to bottom, so moving one that reads would shift every field
  // after it.
  return {
    id: payload.readUint32(),
    configId: payload.readUint32(),
    index: payload.readUint16(),
    num: payload.readInt32(),
    sLevel: payload.readUint16(),
    sNum: payload.readUint8(),
    bind: payload.readUint8(),
    leftTime: payload.readUint32(),
    dropTime: number(),
    dropMapId: number(),
    dropMonsterName: text(),
    killerName: text(),
    dropSourType: number(),
    equipSkillId: number(),
    mergeData: text(),
    insurance: signed(),
    recastMergeData: text(),
    longData: text(),
    godId: signed(),
    playId,
    containerId,
    localTime: Date.now(),
  };
}
