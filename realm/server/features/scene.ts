import { Commands } from '../../../src/net/Commands';
import { scenes } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { openWindow } from '../base/openWindow';
import { recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';

/** The window that greets new players. */
const WELCOME = 99;

declare module '../base/records' {
  interface Role {
    /** Whether the player has seen the welcome window. */
    greeted: boolean;
  }
}

/** The client's requests to enter maps, to move on them, and to pick up drops. */
export const scene: Feature = {
  fields: () => ({ greeted: false }),

  start(game) {
    const { world } = game;
    game.on(Commands.C1500, (client) => enterMap(game, client));
    game.on(Commands.C1503, (client, payload) => {
      world.step(client, payload.readInt16(), payload.readInt16(), payload.readByte());
    });
    // Three ways to travel: through a portal, by flight, and to the goal of a task.
    for (const command of [Commands.C1505, Commands.C1510, Commands.C1991]) {
      game.on(command, (client, payload) =>
        game.travel(client, payload.readInt16(), payload.readInt16(), payload.readInt16()),
      );
    }
    game.on(Commands.C1508, (client, payload) => world.pickUp(client, payload.readUint32()));
    game.when('appear', (client, id) => tellBossDrops(game, client, id));
  },
};

/** The client has loaded a map: tells it the player's own record, and everything that it shows on the map. */
function enterMap(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const record = recordOf(role);
  client.sendJson(Commands.C1500, [{ ...record, maxhp: record.maxHp, maxmp: record.maxMp }]);
  game.world.enter(client);
  game.world.tellBlocks(client);
  // The client takes some of the player's own looks only from this message.
  game.world.tellLooks(client);
  for (const { entry } of scenes) tellMonsters(game, client, entry);
  if (!role.greeted) openWindow(client, WELCOME);
  role.greeted = true;
}

/** Sends the places where monsters live on a map. A quarter of them is enough for the picture of the map. */
function tellMonsters({ world }: Game, client: Client, map: number): void {
  // Monsters that don't come back after their death are left out: the client would show them long after it.
  const monsters = [...world.things.values()].filter(
    ({ scene: place, kind, staysDead, id }) =>
      place === map && kind === Kind.Monster && !staysDead && id % 4 === 0,
  );
  client.send(Commands.C1531, (bytes) => {
    bytes.writeUint16(map).writeUint16(monsters.length);
    for (const { x, y, level, name } of monsters)
      bytes.writeUint16(x).writeUint16(y).writeUint16(level).writeUTFString(name);
  });
}

/** When a boss appears, the client shows over it which items it can drop. */
function tellBossDrops({ world }: Game, client: Client, id: number): void {
  const creature = world.things.get(id)?.creature;
  if (!creature?.boss) return;
  const items = new Set(creature.drops);
  client.send(Commands.C1511, (bytes) => {
    bytes.writeInt32(id).writeInt32(items.size);
    for (const item of items) bytes.writeInt32(item).writeInt32(1);
  });
}
