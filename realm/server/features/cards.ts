import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { cardSets, cards as cardTable } from '../../content/features/cards';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    cards: {
      /** Cards that the player has activated. */
      active: number[];
      /** The card in each of the two slots; 0 for none. */
      worn: [first: number, second: number];
      /** Whether the player has bought the second slot. */
      hasSecond: boolean;
    };
  }
}

/** Price of the second slot in ingots. */
const SECOND_SLOT_PRICE = 200;
/** On average, one monster of this many drops a card. */
const KILLS_PER_CARD = 12;

/** Answers to a request to activate or wear a card. */
const CardResult = {
  done: 0,
  notActive: 1,
  alreadyActive: 2,
  unknownCard: 3,
  noItem: 4,
  alreadyWorn: 5,
} as const;
/** Answers to a request to buy the second slot. */
const SlotResult = { done: 0, refused: 2 } as const;

const cardOf = (entry: number) => cardTable.find((one) => one.entry === entry);

/** Sends the player's cards. */
function tellCards(client: Client): void {
  const { active = [], worn = [0, 0], hasSecond = false } = client.role?.cards ?? {};
  client.send(Commands.C1820, (bytes) => {
    bytes.writeInt32(active.length);
    for (const entry of [...active, ...worn]) bytes.writeInt32(entry);
    bytes.writeInt32(hasSecond ? 1 : 0);
  });
}

const tellResult = (client: Client, code: number) =>
  client.send(Commands.C1823, (bytes) => bytes.writeByte(code));

/** The groups of all sets of which the player has activated every card. */
function completeSets(active: readonly number[]): number[] {
  const groups = cardSets.map(({ group }) => group).filter((group) => group > 0);
  return groups.filter((group) =>
    cardTable.every((card) => card.group !== group || active.includes(card.entry)),
  );
}

/** Drops a random card for some of the monsters that a player kills. */
function dropCard({ world }: Game, client: Client, monsterName: string): void {
  if (Math.random() * KILLS_PER_CARD >= 1) return;
  const { item } = cardTable[Math.floor(Math.random() * cardTable.length)];
  world.dropFor(client, item, 1, monsterName);
}

/** Activates a card for good. Its item is used up. */
function activateCard(client: Client, payload: GameByteArray): void {
  const entry = payload.readInt32();
  const card = cardOf(entry);
  const active = client.role?.cards.active;
  if (!active || !card) {
    tellResult(client, CardResult.unknownCard);
  } else if (active.includes(entry)) {
    tellResult(client, CardResult.alreadyActive);
  } else if (!pay(client, [[card.item, 1]])) {
    tellResult(client, CardResult.noItem);
  } else {
    active.push(entry);
    client.tellWholeRole();
    client.send(Commands.C1821, (bytes) => bytes.writeInt32(entry));
  }
}

/** Whether a player can wear a card in a slot: `done`, or the reason why not. */
function checkWearing({ cards: { active, worn, hasSecond } }: Role, entry: number, slot: number): number {
  const slotCount = hasSecond ? 2 : 1;
  if (!cardOf(entry)) return CardResult.unknownCard;
  if (!active.includes(entry) || slot < 1 || slot > slotCount) return CardResult.notActive;
  return worn.includes(entry) ? CardResult.alreadyWorn : CardResult.done;
}

function wearCard(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  if (!role) return;
  const entry = payload.readInt32();
  const slot = payload.readInt32();
  const result = checkWearing(role, entry, slot);
  tellResult(client, result);
  if (result !== CardResult.done) return;
  role.cards.worn[slot - 1] = entry;
  client.tellWholeRole();
  client.send(Commands.C1822, (bytes) => bytes.writeInt32(entry));
  game.world.tellLooks(client);
}

function buySecondSlot(client: Client, { cards: own }: Role): number {
  if (own.hasSecond || !pay(client, [[INGOTS, SECOND_SLOT_PRICE]])) return SlotResult.refused;
  own.hasSecond = true;
  tellCards(client);
  return SlotResult.done;
}

/** The cards that monsters drop. Players collect them, and can wear two. */
export const cards: Feature = {
  fields: () => ({ cards: { active: [], worn: [0, 0], hasSecond: false } }),
  // The ghost of the first worn card circles around the player.
  looks: ({ cards: { worn } }) => ({ cardid: cardOf(worn[0])?.group ?? 0 }),
  bonus: ({ cards: { active, worn } }, column) =>
    bonusFromRows('CardGroupCfg', completeSets(active), column) + bonusFromRows('CardCfg', worn, column),

  start(game) {
    game.when('login', tellCards);
    game.when('kill', (client, { name }) => dropCard(game, client, name));
    game.on(Commands.C1820, tellCards);
    game.on(Commands.C1821, activateCard);
    game.on(Commands.C1822, (client, payload) => wearCard(game, client, payload));
    game.answer(Commands.C1824, buySecondSlot);
  },
};
