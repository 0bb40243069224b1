import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { GIFTS_A_DAY, gifts, recipes } from '../../../content/features/guilds';
import { GOLD, INGOTS } from '../../../content/tables/money';
import { give, hasRoom, itemById, pay, take } from '../../base/bag';
import type { Client } from '../../base/Client';
import { Container, type Role } from '../../base/records';
import type { Game } from '../../world/Game';
import { refuseFused } from '../fusedItems';
import { Log, memberOf, pick, writeLog } from './Guild';
import type { GuildRegister } from './GuildRegister';

/** Answers to a donation. */
const Donation = { done: 0, noIngots: 1, notInGuild: 2, unknownGift: 3, noGold: 4, usedUp: 5 } as const;
/** Answers to a request to make an item. */
const Making = { done: 0, notPossible: 1, bagFull: 2 } as const;

/** Lets members donate to their guild, and make equipment there. */
export function addWorks(game: Game, register: GuildRegister): void {
  game.answer(Commands.C1899, (client, role, payload) =>
    donate(register, client, role, payload.readUint32()),
  );
  game.answer(Commands.C2204, makeItem);
}

function donate(register: GuildRegister, client: Client, role: Role, giftId: number): number {
  const { guild } = role;
  const member = guild && memberOf(guild, role.name);
  if (!guild || !member) return Donation.notInGuild;
  const gift = gifts[giftId];
  if (!gift) return Donation.unknownGift;
  if (role.gifts >= GIFTS_A_DAY) return Donation.usedUp;
  const { money, cost, fund, thanks } = gift;
  const isInIngots = money === INGOTS;
  if (!pay(client, [[money, cost]])) return isInIngots ? Donation.noIngots : Donation.noGold;
  role.gifts++;
  guild.fund += fund;
  member.donate += thanks;
  const type = isInIngots ? Log.DonatedIngots : Log.DonatedGold;
  writeLog(guild, type, role.name, { value: cost, bangValue: fund, num: thanks });
  register.tellProgress(guild);
  return Donation.done;
}

/** Makes an item from materials, gold and, for some recipes, an older piece of equipment. */
function makeItem(client: Client, role: Role, payload: GameByteArray): number {
  const recipe = recipes.get(payload.readUint32());
  const piece = itemById(role, payload.readUint32());
  if (!recipe || !role.guild) return Making.notPossible;
  const needsPiece = recipe.pieces.length > 0;
  if (needsPiece) {
    if (piece?.container !== Container.Pack) return Making.notPossible;
    if (!recipe.pieces.includes(piece.configId) || refuseFused(client, [piece])) return Making.notPossible;
  } else {
    // The new item needs a free slot. With a piece it doesn't: it takes the slot of the piece.
    const [[, result]] = recipe.results;
    if (!hasRoom(role, [[result, 1]], recipe.materials)) return Making.bagFull;
  }
  if (!pay(client, [...recipe.materials, [GOLD, recipe.gold]])) return Making.notPossible;
  if (needsPiece && piece) take(client, piece, 1);
  const made = drawResult(recipe.results);
  give(client, made, 1);
  writeLog(role.guild, Log.MadeItem, role.name, { value: made });
  return Making.done;
}

/** Draws one of a recipe's results. A result with a higher weight is more likely. */
function drawResult(results: readonly (readonly [weight: number, itemId: number])[]): number {
  return pick(results.flatMap(([weight, itemId]) => Array<number>(weight).fill(itemId))) ?? 0;
}
