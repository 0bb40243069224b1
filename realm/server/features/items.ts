import { parseObject } from '../../../src/core/parseJson';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { choices } from '../../content/tables/items';
import { INGOTS } from '../../content/tables/money';
import {
  freeSlot,
  isSlot,
  itemAt,
  itemById,
  newId,
  pay,
  rowOf,
  take,
  tellSlot,
  writeList,
} from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';
import { addItemUses, refuse } from './itemUses';
import { mayWear } from './mayWear';
import { takeOut } from './treasure';

declare module '../base/records' {
  interface Role {
    /** Number of storage slots that the player has bought. */
    storage: number;
  }
}

/** Type of equipment in the table of items. */
const EQUIPMENT = 1;

/** Number of storage slots that every player has. */
const FREE_STORAGE_SLOTS = 40;
/** Number of storage slots that a player can buy. */
const STORAGE_SLOTS_FOR_SALE = 80;
/** Number of storage slots that a player buys at a time. */
const STORAGE_SLOTS_AT_ONCE = 10;
/** Price in ingots of `STORAGE_SLOTS_AT_ONCE`. */
const STORAGE_PRICE = 100;
/** Sub-type of the items that open a storage slot. */
const STORAGE_KEY = 25;

/** Answers to most requests of this feature. */
const DONE = 0;
const REFUSED = 1;
/** Answers to a request to take off a piece. */
const TakeOff = { done: 0, bagFull: 1, notWorn: 2, hasFate: 3 } as const;
/** Answers to a choice from a box. */
const Choice = { refused: 0, done: 1 } as const;

/** The items in the player's bag, in his storage, and those that he wears. */
export const items: Feature = {
  fields: () => ({ storage: 0 }),

  start(game) {
    addItemUses(game);
    game.on(Commands.C1712, sendContainer);
    game.on(Commands.C1700, (client, payload) => wear(game, client, payload));
    game.answer(Commands.C1702, (client, role, payload) => takeOff(game, client, role, payload));
    game.answer(Commands.C1703, destroy);
    game.answer(Commands.C1704, destroy);
    game.answer(Commands.C1705, moveWithinContainer);
    game.answer(Commands.C1706, moveToContainer);
    game.answer(Commands.C1707, mergeStacks);
    game.answer(Commands.C1708, splitStack);
    game.on(Commands.C1709, sortContainer);
    game.answer(Commands.C1713, buyStorage);
    game.on(Commands.C1714, tellStorage);
    game.onItemUse(STORAGE_KEY, useStorageKeys);
    game.answer(Commands.C1716, chooseFromBox);
  },
};

function sendContainer(client: Client, payload: GameByteArray): void {
  const { role } = client;
  const container = payload.readUint8();
  if (!role) return;
  client.send(Commands.C1712, (bytes) =>
    writeList(bytes.writeUint8(container).writeUint16(0), role, container),
  );
}

// Putting equipment on, and taking it off

/** Puts on a piece of equipment. Only if that succeeds, the answer contains the piece's id in the table of items. */
function wear(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  const item = role && itemById(role, payload.readInt32());
  const row = item && rowOf(item.configId);
  if (!item || row?.type !== EQUIPMENT || !mayWear(role, row)) {
    client.send(Commands.C1700, (bytes) => bytes.writeByte(REFUSED));
    return;
  }
  const slot = Number(row.inventorytype);
  exchangeFate(role, item, slot);
  move(client, item, Container.Worn, slot);
  tellLooks(game, client);
  game.world.events.emit('wear', client, item.configId);
  client.send(Commands.C1700, (bytes) => bytes.writeByte(DONE).writeInt32(item.configId));
}

/**
 * Keeps the fate item that is fused into a worn piece, when the player replaces this piece by another one of the same
 * kind: the two pieces exchange their fused attributes.
 */
function exchangeFate(role: Role, item: BagItem, slot: number): void {
  const worn = itemAt(role, Container.Worn, slot);
  const kindOf = (one: BagItem) => rowOf(one.configId)?.subtype;
  if (!worn?.fate || worn === item || kindOf(worn) !== kindOf(item)) return;
  const { merged, recast, fate } = worn;
  worn.merged = item.merged;
  worn.recast = item.recast;
  worn.fate = item.fate;
  item.merged = merged;
  item.recast = recast;
  item.fate = fate;
}

function takeOff(game: Game, client: Client, role: Role, payload: GameByteArray): number {
  const item = itemById(role, payload.readUint32());
  const slot = freeSlot(role, Container.Pack);
  if (!item || item.container !== Container.Worn) return TakeOff.notWorn;
  if (slot === 0) return TakeOff.bagFull;
  if (item.fate) return TakeOff.hasFate;
  move(client, item, Container.Pack, slot);
  tellLooks(game, client);
  return TakeOff.done;
}

/** Shows the player's changed equipment to himself and to everybody near. */
function tellLooks(game: Game, client: Client): void {
  client.tellWholeRole();
  game.world.tellLooks(client);
}

// Moving items between the bag, the storage and the worn equipment

/** Moves an item into a slot. If another item is there, both change places. */
function move(client: Client, item: BagItem, container: number, slot: number): void {
  const { role } = client;
  if (!role) return;
  const other = itemAt(role, container, slot);
  const from = { container: item.container, slot: item.slot };
  if (other && other !== item) Object.assign(other, from);
  item.container = container;
  item.slot = slot;
  tellSlot(client, from.container, from.slot);
  tellSlot(client, container, slot);
}

function destroy(client: Client, role: Role, payload: GameByteArray): number {
  const container = payload.readUint8();
  const item = itemById(role, payload.readUint32());
  if (!item || item.container !== container) return REFUSED;
  take(client, item, item.num);
  return DONE;
}

function moveWithinContainer(client: Client, role: Role, payload: GameByteArray): number {
  const container = payload.readUint8();
  const item = itemAt(role, container, payload.readInt16());
  const slot = payload.readInt16();
  if (!item || !isSlot(container, slot)) return REFUSED;
  move(client, item, container, slot);
  return DONE;
}

/** Moves an item into another container. A request without a slot means the first free one. */
function moveToContainer(client: Client, role: Role, payload: GameByteArray): number {
  const item = itemAt(role, payload.readUint8(), payload.readInt16());
  if (!item) return REFUSED;
  if (item.container === Container.Treasure) return takeOut(client, item) ? DONE : REFUSED;
  const container = payload.readUint8();
  const wantedSlot = payload.readInt16();
  const slot = wantedSlot > 0 ? wantedSlot : freeSlot(role, container);
  const isLocked = container === Container.Storage && slot > FREE_STORAGE_SLOTS + role.storage;
  if (container === Container.Worn || !isSlot(container, slot) || isLocked) return REFUSED;
  // `move` would put the item in that slot on, although the player hasn't asked for it and may not be allowed to.
  if (item.container === Container.Worn && itemAt(role, container, slot)) return REFUSED;
  move(client, item, container, slot);
  return DONE;
}

function mergeStacks(client: Client, role: Role, payload: GameByteArray): number {
  const container = payload.readUint8();
  const from = itemAt(role, container, payload.readInt16());
  const to = itemAt(role, container, payload.readInt16());
  if (!from || !to || from === to || from.configId !== to.configId) return REFUSED;
  to.num += from.num;
  take(client, from, from.num);
  tellSlot(client, container, to.slot);
  return DONE;
}

function splitStack(client: Client, role: Role, payload: GameByteArray): number {
  const container = payload.readUint8();
  const item = itemAt(role, container, payload.readInt16());
  const num = payload.readUint32();
  const slot = freeSlot(role, container);
  if (!item || num < 1 || num >= item.num || slot === 0) return REFUSED;
  role.items.push({ ...item, id: newId(role), slot, num });
  take(client, item, num);
  tellSlot(client, container, slot);
  return DONE;
}

/** Sorts a container. Afterwards, the client asks for the new order itself. */
function sortContainer(client: Client, payload: GameByteArray): void {
  const container = payload.readUint8();
  // The slots of equipment have a meaning, so worn pieces aren't sorted.
  if (client.role && container !== Container.Worn) sortItems(client.role, container);
  client.send(Commands.C1709, (bytes) => bytes.writeUint8(DONE).writeUint8(container));
}

function sortItems(role: Role, container: number): void {
  const sorted = role.items
    .filter((item) => item.container === container)
    .sort((one, other) => one.configId - other.configId);
  for (const [i, item] of sorted.entries()) item.slot = i + 1;
}

// Opening more storage slots

/** Tells the client how many storage slots the player has bought. */
function tellStorage(client: Client): void {
  client.send(Commands.C1714, (bytes) => bytes.writeInt32(client.role?.storage ?? 0));
}

function buyStorage(client: Client, role: Role): number {
  if (role.storage >= STORAGE_SLOTS_FOR_SALE || !pay(client, [[INGOTS, STORAGE_PRICE]])) return REFUSED;
  role.storage = Math.min(role.storage + STORAGE_SLOTS_AT_ONCE, STORAGE_SLOTS_FOR_SALE);
  return DONE;
}

/** Opens a storage slot for each key, while closed slots are left. Returns the number of keys that were used. */
function useStorageKeys(client: Client, role: Role, _params: readonly number[], count: number): number {
  const opened = Math.min(count, STORAGE_SLOTS_FOR_SALE - role.storage);
  if (opened === 0) return refuse(client, '仓库已全部开启');
  role.storage += opened;
  tellStorage(client);
  return opened;
}

// Boxes from which the player chooses an item

/** Gives the player the item that he has chosen from a box, if his profession may have it. */
function chooseFromBox(client: Client, role: Role, payload: GameByteArray): number {
  const { itemId, selectItemId } = parseObject(payload.readUTFString()) ?? {};
  const box = role.items.find(
    ({ configId, container }) => configId === itemId && container === Container.Pack,
  );
  const choice = choices[Number(itemId)]?.find(([id]) => id === selectItemId);
  if (!box || !choice) return Choice.refused;
  const [item, count, , , job = 0] = choice;
  const isForOwnJob = job === 0 || job === role.job;
  if (!isForOwnJob || !giveOrSay(client, [[item, count]], [[box.configId, 1]])) return Choice.refused;
  return Choice.done;
}
