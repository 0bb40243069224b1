import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import {
  castEntries,
  castingCost,
  entriesOf,
  fates,
  fusionCost,
  jadeOf,
  type Melted,
  SOUL,
  soulBonus,
} from '../../content/features/fusion';
import { attributes } from '../../content/tables/attributes';
import { TIMELESS } from '../../content/tables/equipment';
import { GOLD, INGOTS } from '../../content/tables/money';
import { freeCells, freeSlot, give, itemById, pay, rowOf, take, tellSlot } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { addEquipmentSouls } from './equipmentSouls';
import { isFate, isFused, isFusionMaterial, refuseFused } from './fusedItems';

/** Price of an insurance in ingots. */
const INSURANCE_PRICE = 5000;
const Answer = { refused: 0, done: 1 } as const;
const EQUIPMENT = 1;
/** The choice of a player who takes the new attributes after a recasting. Otherwise he keeps the old ones. */
const TAKE_NEW = 1;
/** The names of the attributes. Fused attributes name them by their place in this list, counted from 1. */
const ATTRIBUTES = attributes.map(([column]) => column);

const slotOf = ({ configId }: BagItem) => Number(rowOf(configId)?.inventorytype ?? 0);

/** The fused attributes of a piece, or those of a jade or fate item itself. */
function fusedAttributes({ merged }: BagItem): Melted[] {
  if (!merged) return [];
  const data = JSON.parse(merged);
  // A jade has only the list. A fate item has an object that contains the list.
  return Array.isArray(data) ? data : data.attr;
}

/** Sends a changed piece, and the role with its new attributes. */
function tellChange(client: Client, piece: BagItem): void {
  tellSlot(client, piece.container, piece.slot);
  client.tellWholeRole();
}

/** Whether a jade or fate item can be fused into a piece: both must belong to the same slot. */
function canFuse(piece: BagItem, material: BagItem): boolean {
  const row = rowOf(piece.configId);
  if (row?.type !== EQUIPMENT || piece.merged) return false;
  if (!isFusionMaterial(material) || material.container !== Container.Pack) return false;
  if (isFate(material) && row.subtype !== TIMELESS) return false;
  return slotOf(piece) === slotOf(material);
}

/** Fuses a jade or fate item into a piece. Only jades cost gold. */
function fuse(client: Client, role: Role, [pieceId, materialId]: readonly number[]): boolean {
  const piece = itemById(role, pieceId);
  const material = itemById(role, materialId);
  if (!piece || !material || refuseFused(client, [piece]) || !canFuse(piece, material)) return false;
  const gold = isFate(material) ? 0 : fusionCost(slotOf(piece));
  if (!pay(client, [[GOLD, gold]])) return false;
  piece.merged = material.merged;
  // If the jade was recast, the player can still choose between its old and its new attributes.
  piece.recast = material.recast;
  piece.fate = isFate(material) ? material.configId : 0;
  take(client, material, 1);
  tellChange(client, piece);
  return true;
}

/** Takes the fused item out of a piece again. The item keeps its attributes. */
function split(client: Client, role: Role, [id]: readonly number[]): boolean {
  const piece = itemById(role, id);
  if (!piece || !isFused(piece) || freeCells(role) === 0) return false;
  if (!pay(client, [[GOLD, fusionCost(slotOf(piece))]])) return false;
  const { merged, recast, fate } = piece;
  const slot = freeSlot(role, Container.Pack);
  // The number of attributes tells which of the two kinds of jades it was.
  const jadeKind = fusedAttributes(piece).length === entriesOf(jadeOf(0, 1)) ? 0 : 1;
  piece.merged = undefined;
  piece.recast = undefined;
  piece.fate = undefined;
  tellSlot(client, piece.container, piece.slot);
  give(client, fate || jadeOf(jadeKind, slotOf(piece)), 1);
  const material = role.items.find((item) => item.container === Container.Pack && item.slot === slot);
  // A new item has random attributes. It gets its old ones back.
  if (material) {
    material.merged = merged;
    material.recast = recast;
  }
  tellSlot(client, Container.Pack, slot);
  client.tellWholeRole();
  return true;
}

/**
 * Draws new attributes for a piece or jade. Those at the `locked` places stay the same, for ingots. The player then chooses
 * between the old and the new attributes.
 */
function recast(client: Client, role: Role, id: number, locked: readonly number[]): void {
  const piece = itemById(role, id);
  if (!piece?.merged || piece.recast || piece.fate || isFate(piece)) return;
  const old = fusedAttributes(piece);
  const { need, gold, locks } = castingCost(old.length);
  const ingots = locked.length > 0 ? locks[locked.length - 1] : 0;
  const isLockedTwice = new Set(locked).size < locked.length;
  if (ingots === undefined || isLockedTwice || locked.length >= old.length) return;
  if (!pay(client, [need, [GOLD, gold], [INGOTS, ingots]])) return;
  const kept = locked.map((place) => old[place]?.[0]);
  // More are drawn than needed, so that enough remain without those that are already kept.
  const drawn = castEntries(old.length + kept.length, role.job).filter(
    ([attribute]) => !kept.includes(attribute),
  );
  piece.recast = JSON.stringify(old.map((entry, place) => (locked.includes(place) ? entry : drawn.shift())));
  tellSlot(client, piece.container, piece.slot);
}

/** Ends a recasting: the piece gets the new attributes, or keeps the old ones. */
function chooseAttributes(client: Client, role: Role, [id, choice]: readonly number[]): boolean {
  const piece = itemById(role, id);
  if (!piece?.recast) return false;
  if (choice === TAKE_NEW) piece.merged = piece.recast;
  piece.recast = undefined;
  tellChange(client, piece);
  return true;
}

/** Shows the power of a fused fate item to other players, or hides it. Returns 0 when it is done. */
function toggleFatePower(client: Client, role: Role, payload: GameByteArray): number {
  const piece = itemById(role, payload.readInt32());
  if (!piece?.fate || !piece.merged) return 1;
  const fate = JSON.parse(piece.merged);
  piece.merged = JSON.stringify({ ...fate, show: fate.show ? 0 : 1 });
  tellSlot(client, piece.container, piece.slot);
  return 0;
}

/** Only equipment for reincarnated players can be insured. */
function isInsurable({ configId, bind, isInsured }: BagItem): boolean {
  const row = rowOf(configId);
  return row?.type === EQUIPMENT && Number(row.spquiredlevel) > 0 && !bind && !isInsured;
}

function insure(client: Client, payload: GameByteArray): void {
  const piece = client.role && itemById(client.role, payload.readInt32());
  const isPaid = piece && isInsurable(piece) && pay(client, [[INGOTS, INSURANCE_PRICE]]);
  if (isPaid) {
    piece.isInsured = true;
    tellSlot(client, piece.container, piece.slot);
  }
  client.send(Commands.C1717, (bytes) => bytes.writeByte(isPaid ? 0 : 1));
}

/** Gives new jades random attributes for the player's profession, and new fate items those of their table. */
function finishItem(item: BagItem, { job }: Role): void {
  const count = entriesOf(item.configId);
  if (count > 0) item.merged = JSON.stringify(castEntries(count, job));
  const fate = fates.find((one) => one.item === item.configId);
  if (fate) item.merged = JSON.stringify({ attr: fate.attr, show: 1, entry: fate.item });
}

/** What worn pieces with fused items, and the equipment soul, add to an attribute. */
function bonusFrom(role: Role, column: string): number {
  const attribute = ATTRIBUTES.indexOf(column) + 1;
  let sum = role.souls.includes(SOUL) ? soulBonus(column) : 0;
  for (const piece of role.items) {
    if (piece.container !== Container.Worn) continue;
    for (const [fused, , value] of fusedAttributes(piece)) {
      if (fused === attribute) sum += value;
    }
    const power = fates.find(({ item }) => item === piece.fate)?.power;
    if (power?.[0] === column) sum += power[1];
  }
  return sum;
}

/** Answers a request that consists of whole numbers. `run` returns whether it has succeeded. */
function answerNumbers(
  game: Game,
  command: Commands,
  run: (client: Client, role: Role, numbers: readonly number[]) => boolean,
): void {
  game.on(command, (client, payload) => {
    const count = Math.floor(payload.bytesAvailable / 4);
    const numbers = Array.from({ length: count }, () => payload.readInt32());
    const isDone = client.role ? run(client, client.role, numbers) : false;
    client.send(command, (bytes) => bytes.writeInt32(isDone ? Answer.done : Answer.refused));
  });
}

/** Fuses jades and fate items into equipment, and insures equipment against loss. */
export const fusion: Feature = {
  fields: () => ({ souls: [] }),
  finishItem,
  bonus: bonusFrom,

  start(game) {
    answerNumbers(game, Commands.C2197, (client, role, numbers) => {
      const isDone = fuse(client, role, numbers);
      if (isDone) game.world.events.emit('deed', client, 'fuse');
      return isDone;
    });
    answerNumbers(game, Commands.C2198, split);
    answerNumbers(game, Commands.C2573, (client, role, [id, _count, ...locked]) => {
      recast(client, role, id, locked);
      return true;
    });
    answerNumbers(game, Commands.C2574, chooseAttributes);
    game.answer(Commands.C2205, toggleFatePower);
    game.on(Commands.C1717, insure);
    // On this server, no piece has holes for jewels.
    game.on(Commands.C2213, (client) => client.sendJson(Commands.C2213, []));
    addEquipmentSouls(game);
  },
};
