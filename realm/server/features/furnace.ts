import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { recipes, remains } from '../../content/tables/furnace';
import { DIAMONDS, GOLD } from '../../content/tables/money';
import type { Amount, Recipe } from '../../content/tables/rows';
import {
  canPay,
  give,
  hasRoom,
  itemAt,
  itemById,
  pilesToTake,
  rowOf,
  take,
  takeAway,
  tellSlot,
  wearNew,
} from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import { say, sayBagFull } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { refuseFused } from './fusedItems';
import { mayWear } from './mayWear';
import { addText } from './settings';

/** Answers to a request to make an item. */
const MakeResult = { done: 0, refused: 1 } as const;
const EQUIPMENT = 1;
/** Where materials are taken from: worn equipment only if the bag has too few. */
const MATERIAL_SOURCES = [Container.Pack, Container.Worn];

/** The key in `role.settings` for the recipes without a red dot. */
const MUTED_RECIPES = Commands.C2194;

/**
 * The worn piece that becomes the new item, on its slot; `undefined` for none. Recipes of the furnace's pages use up a
 * piece from the bag instead, if the player has one there.
 */
function findPieceToImprove(role: Role, { target, materials, page }: Recipe): BagItem | undefined {
  const slot = rowOf(target)?.inventorytype;
  const isInBag = (itemId: number) =>
    role.items.some(({ container, configId }) => container === Container.Pack && configId === itemId);
  return role.items.find(({ container, configId }) => {
    const isMaterial = materials.some(([itemId]) => itemId === configId);
    if (container !== Container.Worn || !isMaterial || rowOf(configId)?.inventorytype !== slot) return false;
    return !page || !isInBag(configId);
  });
}

/** Whether a new item is worn at once: equipment without a page in the furnace, if its slot is empty. */
function isWornAtOnce(role: Role, { target, page }: Recipe): boolean {
  const row = rowOf(target);
  if (page || row?.type !== EQUIPMENT || !mayWear(role, row)) return false;
  return !itemAt(role, Container.Worn, Number(row.inventorytype));
}

/** Makes an item. Returns a `MakeResult`. When anything is missing, the player keeps his materials. */
function makeItem(game: Game, client: Client, target: number): number {
  const { role } = client;
  const recipe = recipes.find((one) => one.target === target);
  if (!role || !recipe) return MakeResult.refused;
  if (recipe.turn && role.turn.level < recipe.turn) return MakeResult.refused;
  const improved = findPieceToImprove(role, recipe);
  const row = rowOf(target);
  if (improved && row && !mayWear(role, row)) {
    say(client, `您还不能穿戴${row.name1}，请先卸下原有装备再锻造`);
    return MakeResult.refused;
  }
  const isWorn = !improved && isWornAtOnce(role, recipe);
  const price: Amount[] = [...recipe.materials, [GOLD, recipe.gold], [DIAMONDS, recipe.diamonds ?? 0]];
  if (!canPay(client, price, MATERIAL_SOURCES)) return MakeResult.refused;
  // The improved piece is one of the materials, but it isn't taken away.
  const taken = price.map(([id, num]): Amount => [id, id === improved?.configId ? num - 1 : num]);
  const piles = taken.flatMap((one) => pilesToTake(role, one, MATERIAL_SOURCES)).map(([pile]) => pile);
  if (refuseFused(client, piles)) return MakeResult.refused;
  if (!improved && !isWorn && !hasRoom(role, [[target, 1]], price, MATERIAL_SOURCES)) {
    sayBagFull(client);
    return MakeResult.refused;
  }
  for (const [id, num] of taken) takeAway(client, id, num, MATERIAL_SOURCES);
  if (improved) {
    improved.configId = target;
    tellSlot(client, improved.container, improved.slot);
  } else if (isWorn) {
    wearNew(client, target);
  } else {
    give(client, target, 1);
  }
  client.tellWholeRole();
  game.world.events.emit('craft', client, target);
  return MakeResult.done;
}

/** All materials that some slots yield when they are taken apart, with equal ones added up. */
function materialsOf(stacks: readonly BagItem[]): Amount[] {
  const sums = new Map<number, number>();
  for (const { configId, num } of stacks) {
    for (const [itemId, count] of remains.get(configId) ?? [])
      sums.set(itemId, (sums.get(itemId) ?? 0) + count * num);
  }
  return [...sums];
}

/** Takes whole slots of the bag apart. Returns the materials; none if the bag has no room for them. */
function takeApart(client: Client, itemIds: readonly number[]): Amount[] {
  const { role } = client;
  if (!role) return [];
  const items = [...new Set(itemIds)].flatMap((id) => itemById(role, id) ?? []);
  const stacks = items.filter(
    ({ container, configId }) => container === Container.Pack && remains.has(configId),
  );
  if (refuseFused(client, stacks)) return [];
  const materials = materialsOf(stacks);
  const itemsLeft = role.items.filter((item) => !stacks.includes(item));
  if (!hasRoom({ ...role, items: itemsLeft }, materials)) {
    sayBagFull(client);
    return [];
  }
  for (const stack of stacks) take(client, stack, stack.num);
  for (const [itemId, num] of materials) give(client, itemId, num);
  return materials;
}

function answerTakeApart(client: Client, payload: GameByteArray): void {
  const itemIds = payload.readList(payload.readUint32(), () => {
    const id = payload.readInt32();
    // The count. The server always takes the whole slot.
    payload.readInt32();
    return id;
  });
  const materials = takeApart(client, itemIds);
  client.send(Commands.C2190, (bytes) => {
    bytes.writeUint32(materials.length);
    for (const [itemId, num] of materials) bytes.writeInt32(itemId).writeInt32(num).writeByte(0);
  });
}

/** The recipes whose red dot the player has switched off. */
const mutedRecipes = ({ role }: Client): { item_id: number }[] =>
  JSON.parse(role?.settings[MUTED_RECIPES] ?? '[]');

const tellMuted = (client: Client) => client.sendJson(Commands.C2194, mutedRecipes(client));

/** Switches the red dot of a recipe off, or on again. */
function muteRecipe(client: Client, payload: GameByteArray): void {
  const target = payload.readUint32();
  const isOff = payload.readUint8() === 1;
  const muted = mutedRecipes(client).filter(({ item_id }) => item_id !== target);
  if (isOff && rowOf(target)) muted.push({ item_id: target });
  if (client.role) client.role.settings[MUTED_RECIPES] = JSON.stringify(muted);
}

/** The furnace makes items, and takes them apart. */
export const furnace: Feature = {
  start(game) {
    const answerMake = (client: Client, command: Commands, target: number) => {
      const result = makeItem(game, client, target);
      client.send(command, (bytes) => bytes.writeByte(result));
    };
    game.on(Commands.C2201, (client, payload) => {
      // The kind of recipe. The target already says which one it is.
      payload.readInt32();
      answerMake(client, Commands.C2201, payload.readInt32());
    });
    game.on(Commands.C2203, (client, payload) => answerMake(client, Commands.C2203, payload.readUint32()));
    game.on(Commands.C2190, answerTakeApart);
    // The items that the client takes apart automatically.
    addText(game, { save: Commands.C2191, load: Commands.C2192 });
    game.on(Commands.C2193, muteRecipe, tellMuted);
    game.on(Commands.C2194, tellMuted);
  },
};
