import { parseObject } from '../../../src/core/parseJson';
import { Commands } from '../../../src/net/Commands';
import { boxes, choices } from '../../content/tables/items';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import {
  freeSlot,
  give,
  isSlot,
  itemAt,
  itemById,
  newId,
  pay,
  rowOf,
  take,
  tellSlot,
  writeList,
} from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import { maxHpOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';
import { mayWear } from './mayWear';
import { takeOut } from './treasure';

declare module '../base/records' {
  interface Role {
    /** Bought cells of the storage. */
    storage: number;
  }
}

/** Cells of the storage that everybody has. */
const STORAGE_FREE = 40;
/** Those that can be bought, how many at a time, and for how many ingots. */
const [STORAGE_FOR_SALE, STORAGE_STEP, STORAGE_PRICE] = [80, 10, 100];

/** How the client hears of what it has chosen out of a box. */
const [REFUSED, CHOSEN] = [0, 1];

/** How he hears why a worn piece stays on: what melted into it has to come out first. */
const NOT_BEFORE_SPLIT = 3;

/** How the client hears that a thing wasn't used: why a box stays shut was said already. */
const Unused = { useless: 3, saidWhy: 20 } as const;

/** Kinds of things that heal, turn into money or experience, or open cells of the storage. */
const [POTION, COINS, EXPERIENCE, STORAGE_KEY] = [1, 8, 12, 25];
const DRINK_MS = 2000;
/** Scrolls that carry the player home or somewhere near. */
const [SCROLL_HOME, SCROLL_AWAY] = [1010056, 1010055];

/** Says how many cells of the storage were opened. */
const tellStorage = (client: Client): void =>
  client.send(Commands.C1714, (bytes) => bytes.writeInt32(client.role?.storage ?? 0));

/** Puts an item on a slot; what lay there goes where it came from. */
function move(client: Client, item: BagItem, container: number, slot: number): void {
  const { role } = client;
  if (!role) return;
  const other = itemAt(role, container, slot);
  const from = { container: item.container, slot: item.slot };
  if (other && other !== item) Object.assign(other, from);
  Object.assign(item, { container, slot });
  tellSlot(client, from.container, from.slot);
  tellSlot(client, container, slot);
}

/** The fate in a worn piece goes over into the one that replaces it, and what that held into the old one. */
function inheritFate(role: Role, item: BagItem, slot: number): void {
  const worn = itemAt(role, Container.Worn, slot);
  const kindOf = (one: BagItem) => rowOf(one.configId)?.subtype;
  if (!worn?.fate || worn === item || kindOf(worn) !== kindOf(item)) return;
  const { merged, recast, fate } = worn;
  Object.assign(worn, { merged: item.merged, recast: item.recast, fate: item.fate });
  Object.assign(item, { merged, recast, fate });
}

/** Bag, storage and what is worn. */
export const items: Feature = {
  fields: () => ({ storage: 0 }),

  start(game) {
    game.onItemUse(POTION, (_client, role, [life = 0], count) => {
      role.hp = Math.min(role.hp + life * count, maxHpOf(role));
      game.world.tellLife(role.id, role.hp, maxHpOf(role), 4);
      return true;
    });
    game.every(DRINK_MS, () => {
      for (const role of game.players()) drink(game, role);
    });
    game.onItemUse(COINS, (client, _role, [gold = 0], count) => give(client, 1019000, gold * count));
    game.onItemUse(EXPERIENCE, (client, _role, [exp = 0], count) => {
      game.combat.giveExperience(client, exp * count, { isGift: true });
      return true;
    });
    game.onItemUse(STORAGE_KEY, (client, role, _params, count) => {
      if (role.storage + count > STORAGE_FOR_SALE) return false;
      role.storage += count;
      tellStorage(client);
      return true;
    });
    game.onItemUse(SCROLL_HOME, (client) => {
      game.world.transfer(client, TOWN, arrivals[TOWN].x, arrivals[TOWN].y);
      return true;
    });
    game.onItemUse(SCROLL_AWAY, (client) => {
      game.world.teleportNearby(client);
      return true;
    });
    game.on(Commands.C1712, (client, payload) => {
      const { role } = client;
      const container = payload.readUint8();
      if (role)
        client.send(Commands.C1712, (bytes) =>
          writeList(bytes.writeUint8(container).writeUint16(0), role, container),
        );
    });
    game.on(Commands.C1710, (client, payload) => {
      const [id, wanted] = [payload.readUint32(), payload.readUint32()];
      const item = client.role && itemById(client.role, id);
      const num = Math.min(Math.max(wanted, 1), item?.num ?? 0);
      const isUsed = item ? use(game, client, item, num) : false;
      client.send(Commands.C1710, (bytes) =>
        bytes
          .writeUint8(isUsed ? 0 : item && boxes[item.configId] ? Unused.saidWhy : Unused.useless)
          .writeUint32(item?.configId ?? 0)
          .writeUint32(0),
      );
    });
    game.on(Commands.C1700, (client, payload) => {
      const { role } = client;
      const item = role && itemById(role, payload.readInt32());
      const row = item && rowOf(item.configId);
      const fits = role !== null && row?.type === 1 && mayWear(role, row);
      if (item && row && fits) {
        inheritFate(role, item, Number(row.inventorytype));
        move(client, item, Container.Worn, Number(row.inventorytype));
        changeLooks(game, client);
        game.world.events.emit('wear', client, item.configId);
      }
      client.send(Commands.C1700, (bytes) => {
        bytes.writeByte(fits ? 0 : 1);
        if (item && fits) bytes.writeInt32(item.configId);
      });
    });
    game.answer(Commands.C1702, (client, role, payload) => {
      const item = itemById(role, payload.readUint32());
      const slot = freeSlot(role, Container.Pack);
      if (!item || item.container !== Container.Worn) return 2;
      if (slot === 0) return 1;
      if (item.fate) return NOT_BEFORE_SPLIT;
      move(client, item, Container.Pack, slot);
      changeLooks(game, client);
      return 0;
    });
    for (const command of [Commands.C1703, Commands.C1704])
      game.answer(command, (client, role, payload) => {
        const container = payload.readUint8();
        const item = itemById(role, payload.readUint32());
        if (!item || item.container !== container) return 1;
        take(client, item, item.num);
        return 0;
      });
    game.answer(Commands.C1705, (client, role, payload) => {
      const [container, from, to] = [payload.readUint8(), payload.readInt16(), payload.readInt16()];
      const item = itemAt(role, container, from);
      if (!item || !isSlot(container, to)) return 1;
      move(client, item, container, to);
      return 0;
    });
    game.answer(Commands.C1706, (client, role, payload) => {
      const item = itemAt(role, payload.readUint8(), payload.readInt16());
      if (item?.container === Container.Treasure) return takeOut(client, item) ? 0 : 1;
      const [to, place] = [payload.readUint8(), payload.readInt16()];
      const target = place > 0 ? place : freeSlot(role, to);
      const isOpen = to !== Container.Storage || target <= STORAGE_FREE + role.storage;
      if (!item || to === Container.Worn || !isSlot(to, target) || !isOpen) return 1;
      // What lies there would be put on unasked.
      if (item.container === Container.Worn && itemAt(role, to, target)) return 1;
      move(client, item, to, target);
      return 0;
    });
    game.answer(Commands.C1707, (client, role, payload) => {
      const container = payload.readUint8();
      const from = itemAt(role, container, payload.readInt16());
      const to = itemAt(role, container, payload.readInt16());
      if (!from || !to || from === to || from.configId !== to.configId) return 1;
      to.num += from.num;
      take(client, from, from.num);
      tellSlot(client, container, to.slot);
      return 0;
    });
    game.answer(Commands.C1708, (client, role, payload) => {
      const container = payload.readUint8();
      const item = itemAt(role, container, payload.readInt16());
      const num = payload.readUint32();
      const slot = freeSlot(role, container);
      if (!item || num < 1 || num >= item.num || slot === 0) return 1;
      role.items.push({ ...item, id: newId(role), slot, num });
      take(client, item, num);
      tellSlot(client, container, slot);
      return 0;
    });
    game.on(Commands.C1709, (client, payload) => {
      const container = payload.readUint8();
      const list = client.role?.items.filter((item) => item.container === container) ?? [];
      if (container !== Container.Worn)
        for (const [i, item] of list.sort((a, b) => a.configId - b.configId).entries()) item.slot = i + 1;
      client.send(Commands.C1709, (bytes) => bytes.writeUint8(0).writeUint8(container));
    });
    game.on(Commands.C1714, tellStorage);
    game.answer(Commands.C1713, (client, role) => {
      if (role.storage >= STORAGE_FOR_SALE || !pay(client, [[INGOTS, STORAGE_PRICE]])) return 1;
      role.storage = Math.min(role.storage + STORAGE_STEP, STORAGE_FOR_SALE);
      return 0;
    });
    game.answer(Commands.C1716, (client, role, payload) => {
      const { itemId, selectItemId } = parseObject(payload.readUTFString()) ?? {};
      const box = role.items.find(
        ({ configId, container }) => configId === itemId && container === Container.Pack,
      );
      const [thing, count, , , job = 0] = choices[Number(itemId)]?.find(([id]) => id === selectItemId) ?? [];
      const isFair = box && thing && count && (job === 0 || job === role.job);
      return isFair && giveOrSay(client, [[thing, count]], [[box.configId, 1]]) ? CHOSEN : REFUSED;
    });
  },
};

/** Uses so many of an item up; false when it can't be used. A box stays shut when the pack is too full. */
function use(game: Game, client: Client, item: BagItem, count: number): boolean {
  const { role } = client;
  const row = rowOf(item.configId);
  if (!role || !row || role.hp <= 0) return false;
  const box = boxes[item.configId];
  if (box) {
    const things = box.rewards.map(([id, each]): Amount => [id, each * count]);
    return item.container === Container.Pack && giveOrSay(client, things, [[item.configId, count]]);
  }
  const run = game.itemUses.get(item.configId) ?? game.itemUses.get(Number(row.subtype));
  const isUsed = run?.(client, role, (row.useParams ?? []) as number[], count) ?? false;
  if (isUsed) take(client, item, count);
  return isUsed;
}

/** Who has lost more than a third of his life takes the weakest potion that makes up for it, or his strongest. */
function drink(game: Game, role: Role): void {
  const client = game.world.clientOf(role.id);
  const wanted = (maxHpOf(role) * 2) / 3 - role.hp;
  if (!client || role.hp <= 0 || wanted < 0) return;
  const potions = role.items
    .filter(({ configId, container }) => {
      const row = rowOf(configId);
      const heals = row?.subtype === POTION && lifeIn(configId) > 0;
      return heals && Number(row.requiredlevel ?? 0) <= role.level && container === Container.Pack;
    })
    .sort((one, other) => lifeIn(one.configId) - lifeIn(other.configId));
  const potion = potions.find(({ configId }) => lifeIn(configId) > wanted) ?? potions.at(-1);
  if (potion) use(game, client, potion, 1);
}

/** What a potion heals. */
const lifeIn = (configId: number): number => Number((rowOf(configId)?.useParams as number[])?.[0] ?? 0);

/** Shows the player's new dress to everybody near. */
function changeLooks(game: Game, client: Client): void {
  client.tellWholeRole();
  game.world.tellLooks(client);
}
