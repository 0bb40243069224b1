import { Commands } from '../../../src/net/Commands';
import { recipes, remains } from '../../content/tables/furnace';
import { DIAMONDS, GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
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
import { Container } from '../base/records';
import { say, sayBagFull } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { refuseFused } from './fusion';
import { mayWear } from './mayWear';

const [DONE, REFUSED] = [0, 1];

/** Where materials come from: what is worn only when the pack has too few. */
const MATERIALS = [Container.Pack, Container.Worn];

/** Makes something; the materials stay when anything is missing. */
function compose(game: Game, client: Client, target: number): number {
  const { role } = client;
  const recipe = recipes.find((one) => one.target === target);
  if (!role || !recipe) return REFUSED;
  const { page, materials, gold, diamonds = 0, turn = 0 } = recipe;
  if (turn > 0 && role.turn.level < turn) return REFUSED;
  const slot = rowOf(target)?.inventorytype;
  const isCarried = (id: number) =>
    role.items.some(({ container, configId }) => container === Container.Pack && configId === id);
  // What is worn grows where it is; the furnace would rather take one like it from the pack.
  const grown = role.items.find(
    ({ container, configId: id }) =>
      container === Container.Worn &&
      materials.some(([one]) => one === id) &&
      rowOf(id)?.inventorytype === slot &&
      !(page && isCarried(id)),
  );
  const row = rowOf(target);
  if (grown && row && !mayWear(role, row)) {
    say(client, `您还不能穿戴${row.name1}，请先卸下原有装备再锻造`);
    return REFUSED;
  }
  // Its own window makes a first piece right on its empty slot.
  const isFirst =
    !page && row?.type === 1 && mayWear(role, row) && !itemAt(role, Container.Worn, Number(slot));
  const price: Amount[] = [...materials, [GOLD, gold], [DIAMONDS, diamonds]];
  if (!canPay(client, price, MATERIALS)) return REFUSED;
  const spent = price.map(([id, num]): Amount => [id, id === grown?.configId ? num - 1 : num]);
  const piles = spent.flatMap((one) => pilesToTake(role, one, MATERIALS)).map(([pile]) => pile);
  if (refuseFused(client, piles)) return REFUSED;
  if (!grown && !isFirst && !hasRoom(role, [[target, 1]], price, MATERIALS)) {
    sayBagFull(client);
    return REFUSED;
  }
  for (const [id, num] of spent) takeAway(client, id, num, MATERIALS);
  if (grown) {
    grown.configId = target;
    tellSlot(client, grown.container, grown.slot);
  } else if (isFirst) wearNew(client, target);
  else give(client, target, 1);
  client.tellWholeRole();
  game.world.events.emit('craft', client, target);
  return DONE;
}

/** Takes whole stacks apart; nothing happens when there is no room for what comes out. */
function decompose(client: Client, ids: readonly number[]): [itemId: number, num: number][] {
  const { role } = client;
  if (!role) return [];
  const items = [...new Set(ids)].flatMap((id) => itemById(role, id) ?? []);
  const stacks = items.filter(
    ({ container, configId }) => container === Container.Pack && remains.has(configId),
  );
  if (refuseFused(client, stacks)) return [];
  const sums = new Map<number, number>();
  for (const { configId, num } of stacks)
    for (const [itemId, count] of remains.get(configId) ?? [])
      sums.set(itemId, (sums.get(itemId) ?? 0) + count * num);
  const others = role.items.filter((item) => !stacks.includes(item));
  if (!hasRoom({ ...role, items: others }, [...sums])) {
    sayBagFull(client);
    return [];
  }
  for (const stack of stacks) take(client, stack, stack.num);
  for (const [itemId, num] of sums) give(client, itemId, num);
  return [...sums];
}

/** The furnace: makes things, takes them apart, and remembers what the player wants of it. */
export const furnace: Feature = {
  start(game) {
    const answer = (client: Client, command: Commands, result: number) =>
      client.send(command, (bytes) => bytes.writeByte(result));
    game.on(Commands.C2201, (client, payload) => {
      payload.readInt32();
      answer(client, Commands.C2201, compose(game, client, payload.readInt32()));
    });
    game.on(Commands.C2203, (client, payload) =>
      answer(client, Commands.C2203, compose(game, client, payload.readUint32())),
    );
    game.on(Commands.C2190, (client, payload) => {
      const ids = payload.readList(payload.readUint32(), () => {
        const id = payload.readInt32();
        payload.readInt32();
        return id;
      });
      const gains = decompose(client, ids);
      client.send(Commands.C2190, (bytes) => {
        bytes.writeUint32(gains.length);
        for (const [itemId, num] of gains) bytes.writeInt32(itemId).writeInt32(num).writeByte(0);
      });
    });

    game.on(Commands.C2191, ({ role }, payload) => {
      if (role) role.settings[Commands.C2192] = payload.readUTFString();
    });
    game.on(Commands.C2192, (client) =>
      client.send(Commands.C2192, (bytes) =>
        bytes.writeUTFString(client.role?.settings[Commands.C2192] ?? ''),
      ),
    );

    const unreminded = ({ role }: Client): { item_id: number }[] =>
      JSON.parse(role?.settings[Commands.C2194] ?? '[]');
    const tellUnreminded = (client: Client) => client.sendJson(Commands.C2194, unreminded(client));
    game.on(Commands.C2194, tellUnreminded);
    game.on(Commands.C2193, (client, payload) => {
      const [target, isOff] = [payload.readUint32(), payload.readUint8() === 1];
      const others = unreminded(client).filter(({ item_id }) => item_id !== target);
      const list = isOff ? [...others, { item_id: target }] : others;
      if (client.role) client.role.settings[Commands.C2194] = JSON.stringify(list);
      tellUnreminded(client);
    });

    // Nobody here has god equipment.
    game.on(Commands.C2196, (client) => client.send(Commands.C2196, (bytes) => bytes.writeInt32(0)));
  },
};
