import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { privileges as cards } from '../../content/features/privileges';
import { GOLD } from '../../content/tables/money';
import { recycling as recyclable } from '../../content/tables/rules';
import { give, isBetter, itemById, take } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import { runSafely } from '../base/runSafely';
import type { Feature, Game } from '../world/Game';
import { refuseFused } from './fusedItems';
import { holdsCard } from './privileges';

/** How often items are recycled automatically. */
const RECYCLE_MS = 2000;

/** Gold for each item that can be recycled, by the item's id. */
const GOLD_FOR = new Map(recyclable.map(({ entry, gold }) => [entry, gold]));

/** Players exchange equipment for gold. With a privilege card this happens automatically. */
export const recycling: Feature = {
  start(game) {
    game.on(Commands.C1715, recycleChosen);
    game.on(Commands.C1216, saveChoice);
    game.every(RECYCLE_MS, () => {
      for (const role of game.players()) runSafely(role.name, () => recycleAutomatically(game, role));
    });
  },
};

/** Exchanges an item for gold. Does nothing if it can't be recycled. */
function recycle(client: Client, item: BagItem): void {
  const gold = GOLD_FOR.get(item.configId);
  if (!gold) return;
  const { num } = item;
  take(client, item, num);
  give(client, GOLD, gold * num);
}

/** Recycles the items that the player has marked, or none of them if one is fused. */
function recycleChosen(client: Client, payload: GameByteArray): void {
  const chosen = readItems(client, payload);
  const isRefused = refuseFused(client, chosen);
  if (!isRefused) {
    for (const item of chosen) recycle(client, item);
  }
  client.send(Commands.C1715, (bytes) => bytes.writeByte(isRefused ? 1 : 0));
}

/** Reads a list of item ids, each of which is followed by an unused number. Items that aren't in the bag are left out. */
function readItems({ role }: Client, payload: GameByteArray): Set<BagItem> {
  const items = new Set<BagItem>();
  const count = payload.readInt32();
  for (let i = 0; i < count && payload.bytesAvailable >= 8; i++) {
    const id = payload.readUint32();
    payload.readUint32();
    const item = role ? itemById(role, id) : undefined;
    if (item?.container === Container.Pack) items.add(item);
  }
  return items;
}

// Automatic recycling

/** What a player lets be recycled automatically. */
interface RecyclingChoice {
  /** Ids of the chosen items in the table of items. */
  itemIds: ReadonlySet<number>;
  /** Whether pieces with extra attributes are recycled, too. */
  isWithExtraAttributes: boolean;
}

/** Keeps the choice as the client has sent it, in base64. If it is incomplete, reading it throws an error. */
function saveChoice({ role }: Client, payload: GameByteArray): void {
  readChoice(payload);
  if (role) role.settings[Commands.C1216] = Buffer.from(payload.buffer).toString('base64');
}

function recycleAutomatically(game: Game, role: Role): void {
  const client = game.clientOf(role.id);
  const hasPrivilege = cards.some(({ id, recycles }) => recycles && holdsCard(role, id));
  const saved = hasPrivilege && role.settings[Commands.C1216];
  const choice = saved ? readChoice(new GameByteArray(Buffer.from(saved, 'base64'))) : null;
  if (!client || !choice) return;
  const items = role.items.filter((item) => isRecycled(role, item, choice));
  for (const item of items) recycle(client, item);
}

/** Whether an item is recycled automatically. Pieces that the player could wear or has improved are kept. */
function isRecycled(role: Role, item: BagItem, { itemIds, isWithExtraAttributes }: RecyclingChoice): boolean {
  if (item.container !== Container.Pack || !itemIds.has(item.configId)) return false;
  if (item.entries?.length && !isWithExtraAttributes) return false;
  return !item.merged && !item.isInsured && !isBetter(role, item.configId);
}

/** Reads the client's message; `null` if nothing is to be recycled automatically. */
function readChoice(bytes: GameByteArray): RecyclingChoice | null {
  // The first list contains the ticked kinds of equipment. Only the client's window needs them.
  bytes.readList(bytes.readInt32(), () => bytes.readUint8());
  const items = bytes.readList(bytes.readInt32(), () => [bytes.readInt32(), bytes.readUint8()]);
  const isAutomatic = bytes.readUint8() === 1;
  const isWithExtraAttributes = bytes.readUint8() === 1;
  return isAutomatic ? { itemIds: new Set(items.map(([id]) => id)), isWithExtraAttributes } : null;
}
