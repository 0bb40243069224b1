import { advantageOver, isStronger } from '../../../src/model/item/strength';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { items } from '../../content/tables/items';
import { DIAMONDS, GOLD, INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import type { Client } from './Client';
import { type BagItem, Container, type Role } from './records';
import { roleParts } from './roleParts';

/** Why a slot changed, where the client cares. */
export enum Reason {
  None = 0,
  Picked = 85,
  /** Better than what is worn: the client offers to put it on. */
  Offered = 95,
}

const SIZES: Record<number, number> = {
  [Container.Worn]: 80,
  [Container.Pack]: 50,
  [Container.Storage]: 120,
  [Container.JewelBag]: 160,
  [Container.Treasure]: 300,
};
const rows = new Map(items.map((row) => [row.entry, row]));
/** What isn't carried in the bag but counted. */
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

/** The sum of a column over what a role wears and what its features add. */
export function bonusOf(role: Role, column: string): number {
  let gained = 0;
  for (const part of roleParts) gained += part.bonus?.(role, column) ?? 0;
  return role.items
    .filter((item) => item.container === Container.Worn)
    .reduce(
      (sum, item) => sum + Number((rowOf(item.configId) as Record<string, unknown>)?.[column] ?? 0),
      gained,
    );
}

/** Whether such a slot exists. */
export const isSlot = (container: number, slot: number): boolean =>
  slot >= 1 && slot <= (SIZES[container] ?? 0);

export function freeSlot(role: Role, container: number): number {
  for (let slot = 1; slot <= (SIZES[container] ?? 0); slot++) if (!itemAt(role, container, slot)) return slot;
  return 0;
}

/** How many slots of the pack are empty. */
export const freeCells = (role: Role): number =>
  SIZES[Container.Pack] - role.items.filter(({ container }) => container === Container.Pack).length;

/** Lists name the slot within the record, single changes before it. */
function writeItem(bytes: GameByteArray, role: Role, item: BagItem, withSlot: boolean): void {
  bytes.writeUint32(item.id).writeUint32(item.configId);
  if (withSlot) bytes.writeUint16(item.slot);
  const { num, bind = 0, left = 0, entries: extras } = item;
  // Slots are strengthened, and what is worn there shows it.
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

export function writeList(bytes: GameByteArray, role: Role, container: number): void {
  const list = role.items.filter((item) => item.container === container).sort((a, b) => a.slot - b.slot);
  bytes.writeUint16(list.length);
  for (const item of list) writeItem(bytes, role, item, true);
}

/** Tells a player what lies on a slot now. */
export function tellSlot(client: Client, container: number, slot: number, reason = Reason.None): void {
  const { role } = client;
  const item = role && itemAt(role, container, slot);
  client.send(Commands.C1701, (bytes) => {
    bytes
      .writeUint32(reason)
      .writeUint8(container)
      .writeUint16(slot)
      .writeUint8(item ? 1 : 0);
    if (item) writeItem(bytes, role, item, false);
  });
}

/** A number for something new: whoever still knows that of a thing which is gone never means another. */
export const newId = (role: Role): number => ++role.lastId;

/** Puts a new piece on its slot; what was worn there is gone. */
export function wearNew(client: Client, configId: number): void {
  const { role } = client;
  const slot = Number(rowOf(configId)?.inventorytype ?? 0);
  if (!role || slot === 0) return;
  const worn = itemAt(role, Container.Worn, slot);
  if (worn) role.items.splice(role.items.indexOf(worn), 1);
  role.items.push({ id: newId(role), configId, container: Container.Worn, slot, num: 1 });
  tellSlot(client, Container.Worn, slot);
}

/** How many of a thing lie on one slot. */
const mostOf = (configId: number) => Number(rowOf(configId)?.pageLanguage ?? 1);

/** Jewels have a bag of their own. */
const JEWELS = 30;
const homeOf = (configId: number) =>
  rowOf(configId)?.subtype === JEWELS ? Container.JewelBag : Container.Pack;

/** A pile of the pack that can take so many more. */
const pileFor = (role: Role, configId: number, num: number): BagItem | undefined =>
  role.items.find(
    (item) =>
      item.container === Container.Pack && item.configId === configId && item.num + num <= mostOf(configId),
  );

/** Empty slots that something new needs; money needs none. */
const cellsFor = (role: Role, [configId, num]: Amount): number =>
  configId in MONEY || homeOf(configId) !== Container.Pack || pileFor(role, configId, num)
    ? 0
    : Math.ceil(num / mostOf(configId));

/** Whether a player is better off with a piece than with what he wears on its slot; his client asks the same. */
export function isBetter(role: Role, configId: number): boolean {
  const row = rowOf(configId);
  if (row?.type !== 1 || (row.allowableclass && row.allowableclass !== role.job)) return false;
  const worn = rowOf(itemAt(role, Container.Worn, Number(row.inventorytype))?.configId ?? 0);
  return !worn || isStronger(row, role.job, (column) => advantageOver([worn], row, column));
}

/** Puts something into a player's pack, in as many piles as it makes; false when there is no room for it. */
export function give(
  client: Client,
  configId: number,
  num: number,
  reason = Reason.None,
  origin?: BagItem['origin'],
): boolean {
  const { role } = client;
  const row = rowOf(configId);
  if (!role || !row || cellsFor(role, [configId, num]) > freeCells(role)) return false;
  const purse = MONEY[configId];
  if (purse) {
    role[purse] += num;
    client.tellRole([purse]);
    return true;
  }
  const most = mostOf(configId);
  const container = homeOf(configId);
  for (let left = num; left > 0; left -= most) {
    const count = Math.min(left, most);
    const pile = pileFor(role, configId, count);
    const slot = pile?.slot ?? freeSlot(role, container);
    if (slot === 0) return false;
    if (pile) pile.num += count;
    else {
      const item = {
        id: newId(role),
        configId,
        container,
        slot,
        num: count,
        origin: row.type === 1 ? origin : undefined,
      };
      for (const part of roleParts) part.finishItem?.(item);
      role.items.push(item);
    }
    tellSlot(client, container, slot, isBetter(role, configId) ? Reason.Offered : reason);
  }
  return true;
}

/** Lays a particular thing into a player's pack, with all that is special about it; false when there is no room. */
export function giveItem(client: Client, item: BagItem): boolean {
  const { role } = client;
  if (mostOf(item.configId) > 1) return give(client, item.configId, item.num);
  const slot = role ? freeSlot(role, Container.Pack) : 0;
  if (!role || slot === 0) return false;
  role.items.push({ ...item, id: newId(role), container: Container.Pack, slot });
  tellSlot(client, Container.Pack, slot);
  return true;
}

/** Each thing once: what comes in several parts lies on one pile. */
const summedUp = (things: readonly Amount[]): Amount[] => {
  const sums = new Map<number, number>();
  for (const [configId, num] of things) sums.set(configId, (sums.get(configId) ?? 0) + num);
  return [...sums];
};

const PACK: readonly Container[] = [Container.Pack];

/** Pieces that have more than their kind promises are spent last. */
const isSpecial = ({ entries, merged, isInsured }: BagItem): boolean =>
  Boolean(entries?.length || merged || isInsured);

const pilesOf = (role: Role, configId: number, from: readonly Container[]): BagItem[] =>
  from.flatMap((container) =>
    role.items
      .filter((item) => item.container === container && item.configId === configId)
      .sort((one, other) => Number(isSpecial(one)) - Number(isSpecial(other))),
  );

/** The piles from which so many of a thing are taken, and how many of each. */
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

/** Whether a player's pack has room for all of it, once he has given away what it costs. */
export function hasRoom(
  role: Role,
  things: readonly Amount[],
  cost: readonly Amount[] = [],
  from = PACK,
): boolean {
  const gone = new Map(summedUp(cost).flatMap((one) => pilesToTake(role, one, from)));
  const items = role.items.filter((item) => item.num > (gone.get(item) ?? 0));
  const rest = { ...role, items };
  return summedUp(things).reduce((sum, one) => sum + cellsFor(rest, one), 0) <= freeCells(rest);
}

/** Gives all of it for what it costs or, when the pack has no room for it, nothing. */
export function giveAll(client: Client, things: readonly Amount[], cost: readonly Amount[] = []): boolean {
  const { role } = client;
  if (!role || !hasRoom(role, things, cost)) return false;
  for (const [configId, num] of cost) takeAway(client, configId, num);
  for (const [configId, num] of summedUp(things)) give(client, configId, num);
  return true;
}

/** Takes some of an item away. */
export function take(client: Client, item: BagItem, num: number): void {
  const { role } = client;
  if (!role) return;
  item.num -= num;
  if (item.num <= 0) role.items.splice(role.items.indexOf(item), 1);
  tellSlot(client, item.container, item.slot);
}

/** How much somebody has of a thing, or of a kind of money. */
function owned({ role }: Client, configId: number, from: readonly Container[]): number {
  const purse = MONEY[configId];
  if (purse || !role) return role?.[purse] ?? 0;
  return pilesOf(role, configId, from).reduce((sum, pile) => sum + pile.num, 0);
}

/** Takes away up to so many of a thing, from as many piles as it needs, or money. */
export function takeAway(client: Client, configId: number, num: number, from = PACK): void {
  const purse = MONEY[configId];
  if (purse && client.role && num > 0) {
    client.role[purse] = Math.max(client.role[purse] - num, 0);
    client.tellRole([purse]);
  }
  for (const [pile, taken] of client.role ? pilesToTake(client.role, [configId, num], from) : [])
    take(client, pile, taken);
}

/** Whether somebody has all of what something costs. */
export const canPay = (client: Client, cost: readonly Amount[], from = PACK): boolean =>
  cost.every(([configId, num]) => owned(client, configId, from) >= num);

/** Takes what something costs, things and money; false, and nothing is taken, when any of it is missing. */
export function pay(client: Client, cost: readonly Amount[], from = PACK): boolean {
  if (!canPay(client, cost, from)) return false;
  for (const [configId, num] of cost) takeAway(client, configId, num, from);
  return true;
}
