import type { GameByteArray } from '../../net/GameByteArray';
import { SItem } from './SItem';

/** Reads an item that the server has sent. Items of a list contain their slot; for a single item, give the `slot`. */
export function readItem(payload: GameByteArray, container: number, slot?: number): SItem {
  const item = new SItem();
  item.containerId = container;
  item.id = payload.readUint32();
  item.configId = payload.readUint32();
  item.index = slot ?? payload.readUint16();
  item.num = payload.readInt32();
  item.sLevel = payload.readUint16();
  item.sNum = payload.readUint8();
  item.bind = payload.readUint8();
  item.leftTime = payload.readUint32();
  // The server may leave out the last fields of the last item.
  const optionalFields: (() => void)[] = [
    () => (item.dropTime = payload.readUint32()),
    () => (item.dropMapId = payload.readUint32()),
    () => (item.dropMonsterName = payload.readUTFString()),
    () => (item.killerName = payload.readUTFString()),
    () => (item.dropSourType = payload.readUint32()),
    () => (item.equipSkillId = payload.readUint32()),
    () => (item.mergeData = payload.readUTFString()),
    () => (item.insurance = payload.readInt32()),
    () => (item.recastMergeData = payload.readUTFString()),
    () => (item.longData = payload.readUTFString()),
    () => (item.godId = payload.readInt32()),
  ];
  for (const read of optionalFields) {
    if (payload.bytesAvailable > 0) read();
  }
  return item;
}
