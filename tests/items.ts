import { vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../src/core/ConfigData';
import { bindHeadBars } from '../src/figures/bars/bindHeadBars';
import { Common1Binder } from '../src/gen/Common1';
import { BagModel } from '../src/model/item/BagModel';
import { SItem } from '../src/model/item/SItem';
import type { Commands } from '../src/net/Commands';
import { CSSocket } from '../src/net/CSSocket';
import { GameByteArray } from '../src/net/GameByteArray';
import '../src/figures/pooled';
import { ItemBinderEx } from '../src/ui/cells/ItemBinderEx';
import { registerItemPopups } from '../src/ui/menus/itemPopups';
import { addLayouts } from './markup';

/** Replaces the game's tables. All tables that aren't given are empty. */
export function serveTables(tables: Record<string, object>): void {
  vi.spyOn(ConfigData, 'isReady', 'get').mockReturnValue(true);
  vi.spyOn(ConfigData, 'has').mockReturnValue(true);
  const all = new Proxy(tables, { get: (known, name: string) => known[name] ?? {} });
  vi.spyOn(ConfigData, 'ins').mockReturnValue(all as unknown as ConfigTables);
}

/**
 * Records the requests to the server instead of sending them. `to` returns the bytes of each request of a command, and
 * `clear` forgets all.
 */
export function recordRequests(): { clear(): unknown; to(command: number): number[][] } {
  const sent: [command: number, bytes: number[]][] = [];
  vi.spyOn(CSSocket.ins(), 'sendData').mockImplementation((command, payload) => {
    sent.push([command, [...(payload?.buffer ?? [])]]);
    return true;
  });
  return {
    clear: () => sent.splice(0),
    to: (command) => sent.filter(([one]) => one === command).map(([, bytes]) => bytes),
  };
}

/** Lets the client receive a message of the server. */
export function receive(command: Commands, write: (bytes: GameByteArray) => void): void {
  const payload = new GameByteArray();
  write(payload);
  payload.pos = 0;
  CSSocket.doNotifyMsg(command, payload);
}

/** Loads the layouts of the common components and of further packages, and registers their classes. */
export function bindCells(...packages: string[]): void {
  addLayouts('Common1', ...packages);
  Common1Binder.bindAll();
  ItemBinderEx.bindAll();
  registerItemPopups();
  bindHeadBars();
}

export function makeItem(fields: Partial<SItem>): SItem {
  return Object.assign(new SItem(), fields);
}

/** Puts an item into a container of the player. */
export function put(containerId: number, index: number, id: number, configId: number, num = 1): SItem {
  const item = makeItem({ id, configId, num, containerId, index });
  BagModel.ins().changeItemByIndex(containerId, index, 1, item);
  return item;
}
