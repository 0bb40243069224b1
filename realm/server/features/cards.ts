import { Commands } from '../../../src/net/Commands';
import { cardSets, cards as known } from '../../content/features/cards';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    cards: { active: number[]; worn: [first: number, second: number]; hasSecond: boolean };
  }
}

const SECOND_SLOT = 200;
/** One of so many monsters leaves a card. */
const CARD_EVERY = 12;
const Result = { unknown: 3, asleep: 1, active: 2, noItem: 4, worn: 5, done: 0, poor: 2 } as const;

const cardOf = (entry: number) => known.find((one) => one.entry === entry);

function tell(client: Client): void {
  const { active = [], worn = [0, 0], hasSecond = false } = client.role?.cards ?? {};
  client.send(Commands.C1820, (bytes) => {
    bytes.writeInt32(active.length);
    for (const entry of [...active, ...worn]) bytes.writeInt32(entry);
    bytes.writeInt32(hasSecond ? 1 : 0);
  });
}

/** What keeps a card out of a slot; 0 for nothing. */
function refusal({ cards }: Role, entry: number, slot: number): number {
  if (!cardOf(entry)) return Result.unknown;
  if (!cards.active.includes(entry) || slot < 1 || slot > (cards.hasSecond ? 2 : 1)) return Result.asleep;
  return cards.worn.includes(entry) ? Result.worn : 0;
}

/** The collection of cards: monsters leave them, and two can be worn. */
export const cards: Feature = {
  fields: () => ({ cards: { active: [], worn: [0, 0], hasSecond: false } }),
  // A worn card's ghost goes round its bearer.
  looks: ({ cards: { worn } }) => ({ cardid: cardOf(worn[0])?.group ?? 0 }),
  bonus: ({ cards: { active, worn } }, column) => {
    const whole = cardSets.filter(
      ({ group }) => group > 0 && known.every((card) => card.group !== group || active.includes(card.entry)),
    );
    const bySets = bonusFromRows(
      'CardGroupCfg',
      whole.map(({ group }) => group),
      column,
    );
    return bySets + bonusFromRows('CardCfg', worn, column);
  },

  start(game) {
    game.when('login', tell);
    game.when('kill', (client, { name }) => {
      if (Math.random() * CARD_EVERY >= 1) return;
      const { item } = known[Math.floor(Math.random() * known.length)];
      game.world.dropFor(client, item, 1, name);
    });
    game.on(Commands.C1820, tell);
    const refuse = (client: Client, code: number) =>
      client.send(Commands.C1823, (bytes) => bytes.writeByte(code));

    game.on(Commands.C1821, (client, payload) => {
      const entry = payload.readInt32();
      const card = cardOf(entry);
      const active = client.role?.cards.active;
      if (!active || !card) refuse(client, Result.unknown);
      else if (active.includes(entry)) refuse(client, Result.active);
      else if (!pay(client, [[card.item, 1]])) refuse(client, Result.noItem);
      else {
        active.push(entry);
        client.tellWholeRole();
        client.send(Commands.C1821, (bytes) => bytes.writeInt32(entry));
      }
    });
    game.on(Commands.C1822, (client, payload) => {
      const { role } = client;
      if (!role) return;
      const [entry, slot] = [payload.readInt32(), payload.readInt32()];
      const code = refusal(role, entry, slot);
      refuse(client, code);
      if (code !== 0) return;
      role.cards.worn[slot - 1] = entry;
      client.tellWholeRole();
      client.send(Commands.C1822, (bytes) => bytes.writeInt32(entry));
      game.world.tellLooks(client);
    });
    game.answer(Commands.C1824, (client, role) => {
      if (role.cards.hasSecond || !pay(client, [[INGOTS, SECOND_SLOT]])) return Result.poor;
      role.cards.hasSecond = true;
      tell(client);
      return Result.done;
    });
  },
};
