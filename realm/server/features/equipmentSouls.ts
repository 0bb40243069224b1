import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { SOUL, SPIRIT_BOX } from '../../content/features/fusion';
import { equipment } from '../../content/tables/equipment';
import { ruleTables } from '../../content/tables/rules';
import { give, rowOf, take } from '../base/bag';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import type { Game } from '../world/Game';
import { refuseFused } from './fusedItems';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /**
     * The pages (sets of equipment) that the player has melted. Each one has become a soul, which makes him stronger.
     */
    souls: number[];
  }
}

/** Number of pieces in a page (a complete set of equipment). */
const PAGE_PIECES = 10;

/** The stage that the pieces of a page must have before they can be melted. */
function stageOf(soul: number): number {
  const { Index, Data } = ruleTables.EquipPage;
  const page = Object.values(Data).find((row) => row[Index.subType] === soul);
  return Number(page?.[Index.advanceE]);
}

/**
 * Melts all worn pieces of a page (a set of equipment) into its soul. The player also gets a box with new equipment.
 * Returns false when a piece is missing, or the bag has no room for the box.
 */
function meltPage(client: Client, role: Role, soul: number): boolean {
  const worn = role.items.filter(
    ({ container, configId }) => container === Container.Worn && rowOf(configId)?.subtype === soul,
  );
  const stage = stageOf(soul);
  const isComplete = worn.filter(({ configId }) => rowOf(configId)?.advance === stage).length >= PAGE_PIECES;
  if (role.souls.includes(soul) || !isComplete) return false;
  if (refuseFused(client, worn) || !giveOrSay(client, [[SPIRIT_BOX, 1]])) return false;
  role.souls.push(soul);
  // The answer comes before the pieces disappear: the client still has to show how they melt.
  client.send(Commands.C2622, (bytes) => bytes.writeInt32(0));
  for (const piece of worn) take(client, piece, piece.num);
  client.tellWholeRole();
  return true;
}

function answerMelt(client: Client, payload: GameByteArray): void {
  const isMelted = client.role ? meltPage(client, client.role, payload.readInt32()) : false;
  if (!isMelted) client.send(Commands.C2622, (bytes) => bytes.writeInt32(1));
}

function tellSouls(client: Client): void {
  const souls = client.role?.souls ?? [];
  client.send(Commands.C2621, (bytes) => {
    bytes.writeInt32(souls.length);
    for (const soul of souls) bytes.writeInt32(soul);
  });
}

/** Gives all pieces of the page that can be melted: one for each slot, and only those that every job can wear. */
function givePage(client: Client): void {
  const stage = stageOf(SOUL);
  const pieces = equipment.filter(
    ({ subtype, advance, allowableclass: job }) => subtype === SOUL && advance === stage && !job,
  );
  const pieceBySlot = new Map(pieces.map(({ inventorytype, entry }) => [inventorytype, entry]));
  for (const entry of pieceBySlot.values()) give(client, entry, 1);
}

/** A player who wears a complete page of equipment can melt it into its soul, which makes him stronger for good. */
export function addEquipmentSouls(game: Game): void {
  game.on(Commands.C2621, tellSouls);
  game.on(Commands.C2622, answerMelt);
  game.gmCommand('soul_set', 'gives the equipment that can be melted into a soul', ({ client }) =>
    givePage(client),
  );
}
