import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { fashions as fashionTable, HIGHEST_RANK, rankCost } from '../../content/tables/growth';
import { GOLD } from '../../content/tables/money';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Looks, Role } from '../base/records';
import type { Feature, Game } from '../world/Game';

interface Fashion {
  id: number;
  worn: boolean;
}

declare module '../base/records' {
  interface Role {
    /** Official rank; 0 for none. */
    rank: number;
    /** The fashions that the player owns. */
    fashions: Fashion[];
  }
}

/** The part of the player's looks that each kind of fashion changes. Players wear one fashion of each kind. */
const LOOKS: Readonly<Record<number, keyof Looks>> = {
  1: 'clothtid',
  2: 'swordid',
  3: 'titleId',
  4: 'dragonid',
};
const KINDS = Object.keys(LOOKS).map(Number);

const rowOf = (wanted: number) => fashionTable.find(({ id }) => id === wanted);
const kindOf = (id: number) => rowOf(id)?.type ?? 0;

/** What the player's rank and worn fashions change in his looks. */
function looksFrom({ rank, fashions }: Role): Partial<Looks> {
  const isWorn = (wanted: number) => fashions.some(({ id, worn }) => worn && id === wanted);
  const changes = fashionTable
    .filter(({ id }) => isWorn(id))
    .map(({ type, avatar }) => [LOOKS[type], avatar]);
  return { meritorious: rank, ...Object.fromEntries(changes) };
}

/** Rank and fashions add to attributes. A fashion counts even if the player doesn't wear it. */
function bonusFrom({ rank, fashions }: Role, column: string): number {
  const fashionIds = fashions.map(({ id }) => id);
  return bonusFromRows('Meritorious', [rank], column) + bonusFromRows('Fashion', fashionIds, column);
}

const tellRank = (client: Client) =>
  client.send(Commands.C2685, (bytes) => bytes.writeInt32(client.role?.rank ?? 0));

/** Sells the next official rank. */
function raiseRank(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { itemId, num, gold } = rankCost(role.rank + 1);
  const isRaised =
    role.rank < HIGHEST_RANK &&
    pay(client, [
      [itemId, num],
      [GOLD, gold],
    ]);
  if (isRaised) {
    role.rank++;
    client.tellWholeRole();
  }
  client.send(Commands.C2684, (bytes) => bytes.writeUint8(isRaised ? 0 : 1));
  tellRank(client);
}

/** Sends all fashions that the player owns, then the one that he wears of each kind; 0 for none. */
function tellFashions(client: Client): void {
  const owned = client.role?.fashions ?? [];
  client.send(Commands.C2251, (bytes) => {
    bytes.writeUTFString(JSON.stringify(owned.map(({ id }) => [id, 1, 0])));
    for (const kind of KINDS)
      bytes.writeUint32(owned.find(({ id, worn }) => worn && kindOf(id) === kind)?.id ?? 0);
  });
}

/** Tells the player, and everybody who sees him, about a fashion that he has got, put on or taken off. */
function tellChange(game: Game, client: Client, { id, worn }: Fashion): void {
  client.send(Commands.C1520, (bytes) => {
    bytes.writeUint32(id).writeUint32(kindOf(id));
    bytes.writeByte(worn ? 1 : 0).writeUint32(0);
  });
  client.tellRole(['clothtid', 'swordid']);
  game.world.tellLooks(client);
}

/** Gives the player a new fashion for its item. */
function activateFashion(game: Game, client: Client, payload: GameByteArray): void {
  const row = rowOf(payload.readUint32());
  const owned = client.role?.fashions;
  const isNew = row !== undefined && owned !== undefined && !owned.some(({ id }) => id === row.id);
  const isActivated = isNew && pay(client, [[row.itemId, 1]]);
  client.send(Commands.C2250, (bytes) => bytes.writeUint32(isActivated ? 0 : 1));
  if (!isActivated) return;
  const fashion = { id: row.id, worn: false };
  owned.push(fashion);
  client.tellWholeRole();
  tellChange(game, client, fashion);
}

/** Puts a fashion on, in place of another one of its kind, or takes it off. */
function toggleFashion(game: Game, client: Client, payload: GameByteArray): void {
  const wanted = payload.readUint32();
  const owned = client.role?.fashions ?? [];
  const fashion = owned.find(({ id }) => id === wanted);
  client.send(Commands.C2252, (bytes) => bytes.writeUint32(fashion ? 0 : 1));
  if (!fashion) return;
  const worn = !fashion.worn;
  for (const one of owned) {
    if (kindOf(one.id) === kindOf(wanted)) one.worn = false;
  }
  fashion.worn = worn;
  tellChange(game, client, fashion);
}

/** Official ranks and fashions. */
export const growth: Feature = {
  fields: () => ({ rank: 0, fashions: [] }),
  bonus: bonusFrom,
  looks: looksFrom,

  start(game) {
    game.answerSigned(31, 1, () => ({ fashions: [] }));
    game.answerSigned(32, 1, () => ({ titles: [] }));
    game.on(Commands.C2684, raiseRank);
    game.on(Commands.C2685, tellRank);
    game.on(Commands.C2250, (client, payload) => activateFashion(game, client, payload));
    game.on(Commands.C2251, tellFashions);
    game.on(Commands.C2252, (client, payload) => toggleFashion(game, client, payload));
  },
};
