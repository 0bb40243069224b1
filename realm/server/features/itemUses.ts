import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { boxes } from '../../content/tables/items';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import { give, itemById, rowOf, take } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import { experienceToTop, maxHpOf } from '../base/roles';
import { say } from '../base/say';
import type { Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';

/** Sub-types of items that the player uses up. */
const Kind = { potion: 1, coins: 8, experience: 12 } as const;
const SCROLL_TO_TOWN = 1_010_056;
const SCROLL_TO_PLACE_NEARBY = 1_010_055;

/** Answers to a request to use an item. */
const Answer = {
  used: 0,
  notUsable: 3,
  /** The player has already been told the reason, so the client shows nothing. */
  refusedWithNotice: 20,
} as const;
/** Kind of a change of health that comes from a potion. */
const BY_POTION = 4;
/** Time between two potions that the player drinks automatically. */
const DRINK_MS = 2000;

/** Answers requests to use an item, and registers what ordinary items do. */
export function addItemUses(game: Game): void {
  game.on(Commands.C1710, (client, payload) => answerUse(game, client, payload));
  game.onItemUse(Kind.potion, (client, role, [health = 0], count) => {
    const used = piecesFor(maxHpOf(role) - role.hp, health, count);
    if (used === 0) return refuse(client, '生命已满，无需服用');
    role.hp = Math.min(role.hp + health * used, maxHpOf(role));
    game.world.tellLife(role.id, role.hp, maxHpOf(role), BY_POTION);
    return used;
  });
  game.onItemUse(Kind.coins, (client, _role, [gold = 0], count) => {
    give(client, GOLD, gold * count);
    return count;
  });
  game.onItemUse(Kind.experience, (client, role, [exp = 0], count) => {
    const used = piecesFor(experienceToTop(role), exp, count);
    if (used === 0) return refuse(client, '已达最高等级，无需服用');
    game.combat.giveExperience(client, exp * used, { isGift: true });
    return used;
  });
  game.onItemUse(SCROLL_TO_TOWN, (client, { sceneid, x, y }) => {
    const goal = arrivals[TOWN];
    if (sceneid === TOWN && x === goal.x && y === goal.y) return refuse(client, '您已在回城点');
    game.world.transfer(client, TOWN, goal.x, goal.y);
    return 1;
  });
  game.onItemUse(SCROLL_TO_PLACE_NEARBY, (client) => {
    game.world.teleportNearby(client);
    return 1;
  });
  game.every(DRINK_MS, () => {
    for (const role of game.players()) drinkPotion(game, role);
  });
}

/** How many pieces of an item fill up a missing amount, at most `count`. Each piece gives `each`, for example health. */
const piecesFor = (missing: number, each: number, count: number): number =>
  Math.min(Math.ceil(Math.max(missing, 0) / each), count);

/** Tells a player why he can't use an item now. Returns 0: no piece was used. */
export function refuse(client: Client, reason: string): 0 {
  say(client, reason);
  return 0;
}

function answerUse(game: Game, client: Client, payload: GameByteArray): void {
  const id = payload.readUint32();
  const wanted = payload.readUint32();
  const item = client.role && itemById(client.role, id);
  const answer = item ? useItem(game, client, item, Math.max(wanted, 1)) : Answer.notUsable;
  client.send(Commands.C1710, (bytes) =>
    bytes
      .writeUint8(answer)
      .writeUint32(item?.configId ?? 0)
      .writeUint32(0),
  );
}

/** Uses up to `wanted` pieces of an item. Returns a code of `Answer`. */
function useItem(game: Game, client: Client, item: BagItem, wanted: number): number {
  const { role } = client;
  const row = rowOf(item.configId);
  const count = Math.min(wanted, item.num);
  const isBox = boxes[item.configId] !== undefined;
  if (!role || !row || role.hp <= 0) return isBox ? Answer.refusedWithNotice : Answer.notUsable;
  if (isBox) return openBoxes(client, item, count) ? Answer.used : Answer.refusedWithNotice;
  const use = game.itemUses.get(item.configId) ?? game.itemUses.get(Number(row.subtype));
  const params = (row.useParams ?? []) as number[];
  if (!use) return Answer.notUsable;
  const used = use(client, role, params, count);
  if (used === 0) return Answer.refusedWithNotice;
  take(client, item, used);
  return Answer.used;
}

/** Opens boxes. Returns false when they aren't in the bag, or when the bag has no room for their content. */
function openBoxes(client: Client, box: BagItem, count: number): boolean {
  if (box.container !== Container.Pack) return false;
  const content = boxes[box.configId].rewards.map(([id, each]): Amount => [id, each * count]);
  return giveOrSay(client, content, [[box.configId, count]]);
}

/**
 * Lets a player with less than two thirds of his health drink a potion: the weakest one that brings him above two thirds,
 * or else the strongest one that he has.
 */
function drinkPotion(game: Game, role: Role): void {
  const client = game.world.clientOf(role.id);
  const missing = (maxHpOf(role) * 2) / 3 - role.hp;
  if (!client || role.hp <= 0 || missing < 0) return;
  const potions = role.items
    .filter((item) => isDrinkable(role, item))
    .sort((one, other) => healthIn(one) - healthIn(other));
  const potion = potions.find((item) => healthIn(item) > missing) ?? potions.at(-1);
  if (potion) useItem(game, client, potion, 1);
}

/** Whether an item is a healing potion in the player's bag that his level allows him to drink. */
function isDrinkable(role: Role, item: BagItem): boolean {
  const row = rowOf(item.configId);
  if (item.container !== Container.Pack || row?.subtype !== Kind.potion) return false;
  return healthIn(item) > 0 && Number(row.requiredlevel ?? 0) <= role.level;
}

/** The health that a potion gives back. */
const healthIn = ({ configId }: BagItem): number =>
  Number((rowOf(configId)?.useParams as number[] | undefined)?.[0] ?? 0);
