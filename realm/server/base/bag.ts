import { advantageOver, isStronger } from '../../../src/model/item/strength';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { items } from '../../content/tables/items';
import { DIAMONDS, GOLD, INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import type { Client } from './Client';
import { type BagItem, Container, type Role } from './records';
import { roleParts } from './roleParts';

/** Why the content of a slot has changed. The client shows some changes in a special way. */
export enum Reason {
  None = 0,
  /** Picked up from the ground. */
  Picked = 85,
  /** Equipment that is better than what the player wears: the client offers to put it on. */
  Offered = 95,
}

/** Type of equipment in the table of items. */
const EQUIPMENT = 1;
/** Number of slots of each container. */
const SIZES: Record<number, number> = {
  [Container.Worn]: 80,
  [Container.Pack]: 50,
  [Container.Storage]: 120,
  [Container.JewelBag]: 160,
  [Container.Treasure]: 300,
};
/** The rows of the table of items, by id. */
const rows = new Map(items.map((row) => [row.entry, row]));
/** Items that are money: they take no slot, but are added to a field of the role. */
const MONEY: Record<number, 'gold' | 'ingot' | 'diamond'> = {
  [GOLD]: 'gold',
  [INGOTS]: 'ingot',
  [DIAMONDS]: 'diamond',
};

export const rowOf = (configId: number) => rows.get(configId);

export const itemAt = (role: Role, container: number, slot: number): BagItem | undefined =>
  role.items.find((item) => item.container === container && item.slot === slot);

export const itemById = (role: Role, id: number): BagItem | undefined =>
  role.items.find((item) => item.id === id);

/** Returns how much the role's equipment and all features add to an attribute. `column` is the attribute's name. */
export function bonusOf(role: Role, column: string): number {
  let sum = 0;
  for (const part of roleParts) sum += part.bonus?.(role, column) ?? 0;
  for (const { container, configId } of role.items) {
    if (container !== Container.Worn) continue;
    const row = rowOf(configId) as Record<string, unknown> | undefined;
    sum += Number(row?.[column] ?? 0);
  }
  return sum;
}

/** Whether a container has a slot with this number. */
export const isSlot = (container: number, slot: number): boolean =>
  slot >= 1 && slot <= (SIZES[container] ?? 0);

/** The first empty slot of a container; 0 when it is full. */
export function freeSlot(role: Role, container: number): number {
  for (let slot = 1; slot <= (SIZES[container] ?? 0); slot++) {
    if (!itemAt(role, container, slot)) return slot;
  }
  return 0;
}

/** Number of empty slots in a container. */
export const freeCells = (role: Role, container = Container.Pack): number =>
  SIZES[container] - role.items.filter((item) => item.container === container).length;

/** Writes an item. In lists the slot is a part of the record; in messages about one slot it comes before. */
function writeItem(bytes: GameByteArray, role: Role, item: BagItem, { isInList = false } = {}): void {
  bytes.writeUint32(item.id).writeUint32(item.configId);
  if (isInList) bytes.writeUint16(item.slot);
  const { num, bind = 0, left = 0, entries: extras } = item;
  // Players strengthen slots, not items. A worn item shows the level of its slot.
  const level = item.container === Container.Worn ? (role.strengthened?.[item.slot] ?? 0) : 0;
  const { merged = '', recast = '', fate = 0, isInsured = false } = item;
  const { time, map, monster, owner } = item.origin ?? { time: 0, map: 0, monster: '', owner: '' };
  bytes.writeInt32(num).writeUint16(level).writeUint8(0).writeUint8(bind).writeUint32(left);
  bytes.writeUint32(time).writeUint32(map).writeUTFString(monster).writeUTFString(owner);
  bytes
    .writeUint32(0)
    .writeUint32(0)
    .writeUTFString(merged)
    .writeInt32(isInsured ? 1 : 0);
  bytes
    .writeUTFString(recast)
    .writeUTFString(extras?.length ? JSON.stringify(extras) : '')
    .writeInt32(fate);
}

/** Writes all items of a container, in the order of their slots. */
export function writeList(bytes: GameByteArray, role: Role, container: number): void {
  const list = role.items.filter((item) => item.container === container).sort((a, b) => a.slot - b.slot);
  bytes.writeUint16(list.length);
  for (const item of list) writeItem(bytes, role, item, { isInList: true });
}

/** Tells a player what is in a slot now. */
export function tellSlot(client: Client, container: number, slot: number, reason = Reason.None): void {
  const { role } = client;
  const item = role && itemAt(role, container, slot);
  client.send(Commands.C1701, (bytes) => {
    bytes
      .writeUint32(reason)
      .writeUint8(container)
      .writeUint16(slot)
      .writeUint8(item ? 1 : 0);
    if (item) writeItem(bytes, role, item);
  });
}

/** An id for a new item or letter. Ids aren't reused: a late request for a lost item must not hit another one. */
export const newId = (role: Role): number => ++role.lastId;

/** Makes a new piece of equipment and puts it on. The piece that the player wore in its place is lost. */
export function wearNew(client: Client, configId: number): void {
  const { role } = client;
  const slot = Number(rowOf(configId)?.inventorytype ?? 0);
  if (!role || slot === 0) return;
  const worn = itemAt(role, Container.Worn, slot);
  if (worn) role.items.splice(role.items.indexOf(worn), 1);
  role.items.push({ id: newId(role), configId, container: Container.Worn, slot, num: 1 });
  tellSlot(client, Container.Worn, slot);
}

/** How many pieces of an item one slot can hold. The table keeps this number in the column `pageLanguage`. */
const stackSizeOf = (configId: number) => Number(rowOf(configId)?.pageLanguage ?? 1);

/** Sub-type of jewels. */
const JEWELS = 30;
/** The container that receives a new item: jewels have a bag of their own. */
const containerFor = (configId: number) =>
  rowOf(configId)?.subtype === JEWELS ? Container.JewelBag : Container.Pack;

/** A slot of the bag that already holds this item, and has room for `num` more. */
const pileFor = (role: Role, configId: number, num: number): BagItem | undefined =>
  role.items.find(
    (item) =>
      item.container === Container.Pack &&
      item.configId === configId &&
      item.num + num <= stackSizeOf(configId),
  );

/** Number of empty slots that a new item needs in the container that receives it. Money needs none. */
function cellsFor(role: Role, [configId, num]: Amount): number {
  if (configId in MONEY || pileFor(role, configId, num)) return 0;
  return Math.ceil(num / stackSizeOf(configId));
}

/** Whether a piece of equipment is better for a player than the one that he wears. The client uses the same rule. */
export function isBetter(role: Role, configId: number): boolean {
  const row = rowOf(configId);
  if (row?.type !== EQUIPMENT || (row.allowableclass && row.allowableclass !== role.job)) return false;
  const worn = rowOf(itemAt(role, Container.Worn, Number(row.inventorytype))?.configId ?? 0);
  return !worn || isStronger(row, role.job, (column) => advantageOver([worn], row, column));
}

/** Gives a player new items or money. Returns false when his bag has no room for them. */
export function give(
  client: Client,
  configId: number,
  num: number,
  reason = Reason.None,
  origin?: BagItem['origin'],
): boolean {
  const { role } = client;
  const row = rowOf(configId);
  const container = containerFor(configId);
  if (!role || !row || cellsFor(role, [configId, num]) > freeCells(role, container)) return false;
  const money = MONEY[configId];
  if (money) {
    role[money] += num;
    client.tellRole([money]);
    return true;
  }
  const stackSize = stackSizeOf(configId);
  for (let left = num; left > 0; left -= stackSize) {
    const count = Math.min(left, stackSize);
    const pile = pileFor(role, configId, count);
    const slot = pile?.slot ?? freeSlot(role, container);
    if (slot === 0) return false;
    if (pile) {
      pile.num += count;
    } else {
      const item: BagItem = { id: newId(role), configId, container, slot, num: count };
      if (row.type === EQUIPMENT) item.origin = origin;
      for (const part of roleParts) part.finishItem?.(item, role);
      role.items.push(item);
    }
    tellSlot(client, container, slot, isBetter(role, configId) ? Reason.Offered : reason);
  }
  return true;
}

/** Gives a player an existing item, with its extra attributes. Returns false when his bag has no room for it. */
export function giveItem(client: Client, item: BagItem): boolean {
  const { role } = client;
  if (stackSizeOf(item.configId) > 1) return give(client, item.configId, item.num);
  const slot = role ? freeSlot(role, Container.Pack) : 0;
  if (!role || slot === 0) return false;
  role.items.push({ ...item, id: newId(role), container: Container.Pack, slot });
  tellSlot(client, Container.Pack, slot);
  return true;
}

/** Adds up amounts of the same item. */
const sumUp = (things: readonly Amount[]): Amount[] => {
  const sums = new Map<number, number>();
  for (const [configId, num] of things) sums.set(configId, (sums.get(configId) ?? 0) + num);
  return [...sums];
};

/** The containers from which a price is paid, if nothing else is said. */
const PACK: readonly Container[] = [Container.Pack];

/** Whether an item has extra attributes or is insured. Such items are spent last. */
const isSpecial = ({ entries, merged, isInsured }: BagItem): boolean =>
  Boolean(entries?.length || merged || isInsured);

/** All slots with an item, in the order in which they are spent. */
const pilesOf = (role: Role, configId: number, from: readonly Container[]): BagItem[] =>
  from.flatMap((container) =>
    role.items
      .filter((item) => item.container === container && item.configId === configId)
      .sort((one, other) => Number(isSpecial(one)) - Number(isSpecial(other))),
  );

/** The slots from which an amount is taken, and how much from each. It may be less than asked if the player has less. */
export function pilesToTake(
  role: Role,
  [configId, num]: Amount,
  from: readonly Container[],
): [BagItem, number][] {
  let left = num;
  return pilesOf(role, configId, from).flatMap((pile): [BagItem, number][] => {
    const taken = Math.min(pile.num, left);
    left -= taken;
    return taken > 0 ? [[pile, taken]] : [];
  });
}

/** The containers that receive new items. */
const RECEIVERS = [Container.Pack, Container.JewelBag];

/** Whether a player's bag, and his bag for jewels, have room for some items after he has paid their price. */
export function hasRoom(
  role: Role,
  things: readonly Amount[],
  cost: readonly Amount[] = [],
  from = PACK,
): boolean {
  const gone = new Map(sumUp(cost).flatMap((one) => pilesToTake(role, one, from)));
  const items = role.items.filter((item) => item.num > (gone.get(item) ?? 0));
  const rest = { ...role, items };
  return RECEIVERS.every((container) => {
    const received = sumUp(things).filter(([configId]) => containerFor(configId) === container);
    return received.reduce((sum, one) => sum + cellsFor(rest, one), 0) <= freeCells(rest, container);
  });
}

/**
 * Takes a price and gives the items. Returns false, and changes nothing, when the bag has no room for all of them. The
 * caller has checked that the player can pay.
 */
export function giveAll(client: Client, things: readonly Amount[], cost: readonly Amount[] = []): boolean {
  const { role } = client;
  if (!role || !hasRoom(role, things, cost)) return false;
  for (const [configId, num] of cost) takeAway(client, configId, num);
  for (const [configId, num] of sumUp(things)) give(client, configId, num);
  return true;
}

/** Takes `num` pieces of an item away. */
export function take(client: Client, item: BagItem, num: number): void {
  const { role } = client;
  if (!role) return;
  item.num -= num;
  if (item.num <= 0) role.items.splice(role.items.indexOf(item), 1);
  tellSlot(client, item.container, item.slot);
}

/** How many pieces of an item a player has, or how much of a kind of money. */
function owned({ role }: Client, configId: number, from: readonly Container[]): number {
  const money = MONEY[configId];
  if (money || !role) return role?.[money] ?? 0;
  return pilesOf(role, configId, from).reduce((sum, pile) => sum + pile.num, 0);
}

/** Takes items or money away. A player who has less than `num` loses all that he has. */
export function takeAway(client: Client, configId: number, num: number, from = PACK): void {
  const money = MONEY[configId];
  if (money && client.role && num > 0) {
    client.role[money] = Math.max(client.role[money] - num, 0);
    client.tellRole([money]);
  }
  for (const [pile, taken] of client.role ? pilesToTake(client.role, [configId, num], from) : [])
    take(client, pile, taken);
}

/** Whether a player has everything that a price asks for. */
export const canPay = (client: Client, cost: readonly Amount[], from = PACK): boolean =>
  cost.every(([configId, num]) => owned(client, configId, from) >= num);

/** Takes a price in items and money. Returns false, and takes nothing, when any part of it is missing. */
export function pay(client: Client, cost: readonly Amount[], from = PACK): boolean {
  if (!canPay(client, cost, from)) return false;
  for (const [configId, num] of cost) takeAway(client, configId, num, from);
  return true;
}
