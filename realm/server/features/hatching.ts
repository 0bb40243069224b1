import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { hatched, summonSlots } from '../../content/tables/companions';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Game } from '../world/Game';
import { drawCompanions, tellDraws } from './draws';
import { giveOrSay } from './giveOrSay';
import { holdsCard } from './privileges';

declare module '../base/records' {
  interface Role {
    /** The player's summon slots. `readyAt` is the second at which the talisman has hatched; 0 for an empty slot. */
    hatching: { slot: number; readyAt: number }[];
  }
}

const HATCH_SECONDS = 20;
/** The talismans: items that players can put into a summon slot. */
const TALISMANS: readonly number[] = [13_001, 1_010_113];
/** The row of the client's table `JiangChi` that lists the item of `hatched`. */
const HATCHED_POOL = 1;
/** What a slot needs to open, as the table numbers it. */
const SlotKind = { level: 0, reincarnation: 1, ingots: 2, privilege: 4 } as const;

/** Whether a slot opens by itself. Slots for ingots don't. */
function isOpenForFree(role: Role, { kind, value }: (typeof summonSlots)[number]): boolean {
  if (kind === SlotKind.level) return role.level >= value;
  if (kind === SlotKind.reincarnation) return role.turn.level >= value;
  return kind === SlotKind.privilege && holdsCard(role, value);
}

/** Adds the slots that have opened by themselves to those that the player already has. */
function openFreeSlots(role: Role): void {
  for (const row of summonSlots) {
    const isKnown = role.hatching.some(({ slot }) => slot === row.slot);
    if (!isKnown && isOpenForFree(role, row)) role.hatching.push({ slot: row.slot, readyAt: 0 });
  }
}

/** Sends the player's slots, and when their talismans will have hatched. */
function tellSlots(client: Client): void {
  if (client.role) openFreeSlots(client.role);
  const slots = client.role?.hatching ?? [];
  client.send(Commands.C2650, (bytes) => {
    bytes.writeInt32(slots.length);
    for (const { slot, readyAt } of slots) {
      const pool = readyAt > 0 ? HATCHED_POOL : 0;
      bytes.writeInt32(slot).writeInt32(pool).writeInt32(readyAt);
    }
  });
}

/** Buys a slot that costs ingots. */
function buySlot(client: Client, payload: GameByteArray): void {
  const wanted = payload.readInt32();
  const { role } = client;
  const price = summonSlots.find(({ slot, kind }) => slot === wanted && kind === SlotKind.ingots)?.value;
  if (!role || !price || role.hatching.some(({ slot }) => slot === wanted)) return;
  if (pay(client, [[INGOTS, price]])) role.hatching.push({ slot: wanted, readyAt: 0 });
}

/** Puts a talisman into an empty slot. */
function fillSlot(client: Client, payload: GameByteArray): void {
  const wanted = payload.readInt32();
  const talisman = payload.readInt32();
  const empty = client.role?.hatching.find(({ slot, readyAt }) => slot === wanted && readyAt === 0);
  const isFilled = empty !== undefined && TALISMANS.includes(talisman) && pay(client, [[talisman, 1]]);
  if (isFilled) empty.readyAt = unixTime() + HATCH_SECONDS;
  client.send(Commands.C2653, (bytes) => bytes.writeByte(isFilled ? 0 : 1));
}

/** Gives the player what has hatched in a slot, and empties the slot. */
function claimHatched(client: Client, payload: GameByteArray): void {
  const wanted = payload.readInt32();
  const slot = client.role?.hatching.find(
    (one) => one.slot === wanted && one.readyAt > 0 && one.readyAt <= unixTime(),
  );
  const isClaimed = slot !== undefined && giveOrSay(client, [hatched]);
  if (isClaimed) slot.readyAt = 0;
  client.send(Commands.C2655, (bytes) => bytes.writeByte(isClaimed ? 0 : 1));
}

/**
 * Draws companions if the request has one number (the kind of draw). Fills a slot if it has two (the slot and the
 * talisman).
 */
function drawOrFill(client: Client, payload: GameByteArray): void {
  if (payload.bytesAvailable < 8) {
    drawCompanions(client, payload.readUint32());
    return;
  }
  fillSlot(client, payload);
  tellSlots(client);
}

/** The summon slots, in which talismans hatch: they become other items after a while. */
export function addSummonSlots(game: Game): void {
  game.on(Commands.C2650, tellSlots, tellDraws);
  game.on(Commands.C2651, drawOrFill);
  game.on(Commands.C2652, buySlot, tellSlots);
  game.on(Commands.C2655, claimHatched, tellSlots);
}
