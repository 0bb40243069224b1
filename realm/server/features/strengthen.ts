import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { quenchCost, quenched, STRENGTHEN_TOP, strengthenCost } from '../../content/tables/strengthen';
import { itemAt, pay, tellSlot } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Levels of strengthened slots, by the slot. */
    strengthened: Record<number, number>;
    /** Levels of quenched slots, by their ids. */
    quenched: Record<number, number>;
    /** How often the player has strengthened a slot with success. */
    strengthenings: number;
  }
}

/** Answers to a request to strengthen a slot. */
const Answer = { done: 0, failed: 1, refused: 2 } as const;
/** Number of slots that can be strengthened. */
const SLOTS = 10;
/** The slot with the quenching id 1 has the number 22, the next one 23. */
const QUENCHED_SLOTS = 21;
/** Rates are in hundredths of a percent. */
const ALL = 10_000;

/** Strengthening and quenching: both make the equipment in a slot stronger, whatever piece is in it. */
export const strengthen: Feature = {
  fields: () => ({ strengthened: {}, quenched: {}, strengthenings: 0 }),
  bonus: (role, column) =>
    bonusFromRows('EquipStrengthen', rowsOfLevels(role.strengthened), column) +
    bonusFromRows('EquipQuench', rowsOfLevels(role.quenched), column),

  start(game) {
    game.on(Commands.C2632, tellStrengthened);
    game.on(Commands.C2633, (client, payload) => {
      const slot = payload.readInt32();
      const luckItems = payload.readUint32();
      if (client.role) strengthenSlot(game, client, client.role, { slot, luckItems });
    });
    game.on(Commands.C2629, tellQuenched);
    game.on(Commands.C2630, (client, payload) => {
      if (client.role) answerQuenching(client, client.role, payload);
    });
  },
};

/** The tables have a row for each level of a slot. Its id is 1000 times the slot, plus the level. */
const rowsOfLevels = (levels: Record<number, number>): number[] =>
  Object.entries(levels).map(([slot, level]) => Number(slot) * 1000 + level);

const listLevels = (levels: Record<number, number> = {}): [slot: number, level: number][] =>
  Object.entries(levels).map(([slot, level]) => [Number(slot), level]);

/** Sends the levels of all strengthened slots. */
export function tellStrengthened(client: Client): void {
  client.sendJson(Commands.C2632, { intensify: listLevels(client.role?.strengthened) });
}

function tellQuenched(client: Client): void {
  client.sendJson(Commands.C2629, { quench: listLevels(client.role?.quenched) });
}

/** Tries to strengthen a slot. The more luck items the player spends, the better are his chances. */
function strengthenSlot(
  game: Game,
  client: Client,
  role: Role,
  { slot, luckItems }: { slot: number; luckItems: number },
): void {
  const level = role.strengthened[slot] ?? 0;
  const { itemId, gold, rate } = strengthenCost(level);
  const isPossible = slot >= 1 && slot <= SLOTS && level < STRENGTHEN_TOP && luckItems > 0;
  const price: Amount[] = [
    [itemId, luckItems],
    [GOLD, gold],
  ];
  if (!isPossible || !pay(client, price)) {
    client.send(Commands.C2633, (bytes) => bytes.writeInt32(Answer.refused));
    return;
  }
  const isDone = Math.random() * ALL < luckItems * rate;
  if (isDone) {
    role.strengthened[slot] = level + 1;
    role.strengthenings++;
    tellSlot(client, Container.Worn, slot);
  }
  client.tellWholeRole();
  game.world.tellLooks(client);
  client.send(Commands.C2633, (bytes) => {
    bytes.writeInt32(isDone ? Answer.done : Answer.failed);
    if (isDone) bytes.writeInt32(slot).writeInt32(level + 1);
  });
  if (isDone) game.world.events.emit('deed', client, 'strengthen');
}

function answerQuenching(client: Client, role: Role, payload: GameByteArray): void {
  const isDone = quenchSlot(client, role, payload.readInt32());
  client.send(Commands.C2630, (bytes) => bytes.writeInt32(isDone ? 0 : 1));
}

/**
 * Raises the quenching level of a slot. Returns false when the player can't pay, wears nothing there, or has reached
 * the highest level.
 */
function quenchSlot(client: Client, role: Role, id: number): boolean {
  const level = role.quenched[id] ?? 0;
  const { items, gold } = quenchCost(level);
  const isAtTop = items.length === 0;
  if (isAtTop || !quenched.some((slot) => slot.id === id)) return false;
  if (!itemAt(role, Container.Worn, id + QUENCHED_SLOTS)) return false;
  if (!pay(client, [...items, [GOLD, gold]])) return false;
  role.quenched[id] = level + 1;
  client.tellWholeRole();
  tellQuenched(client);
  return true;
}
