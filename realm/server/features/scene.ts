import { Commands } from '../../../src/net/Commands';
import { scenes } from '../../content/tables/world';
import { recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** The first entry is greeted. */
    greeted: boolean;
  }
}

/** Entering maps, moving on them, and picking up what lies there. */
export const scene: Feature = {
  fields: () => ({ greeted: false }),

  start(game) {
    const { world } = game;
    game.on(Commands.C1500, (client) => {
      const { role } = client;
      if (!role) return;
      const record = recordOf(role);
      client.sendJson(Commands.C1500, [{ ...record, maxhp: record.maxHp, maxmp: record.maxMp }]);
      world.enter(client);
      world.tellBlocks(client);
      // Part of what is seen of oneself comes only as a change.
      world.tellLooks(client);
      for (const { entry: map } of scenes) {
        // Where monsters live: whoever never comes back would stand on the map long after his fall.
        const monsters = [...world.things.values()].filter(
          ({ scene, kind, staysDead, id }) =>
            scene === map && kind === Kind.Monster && !staysDead && id % 4 === 0,
        );
        client.send(Commands.C1531, (bytes) => {
          bytes.writeUint16(map).writeUint16(monsters.length);
          for (const { x, y, level, name } of monsters)
            bytes.writeUint16(x).writeUint16(y).writeUint16(level).writeUTFString(name);
        });
      }
      if (role.greeted) return;
      role.greeted = true;
      // Opens the welcome window.
      client.send(Commands.C1989, (bytes) =>
        bytes.writeUint8(0).writeUint16(99).writeUint8(0).writeUint8(0).writeUint8(0),
      );
    });
    // What a boss may leave is shown over it.
    game.when('appear', (client, id) => {
      const creature = world.things.get(id)?.creature;
      if (!creature?.boss) return;
      const items = new Set(creature.drops);
      client.send(Commands.C1511, (bytes) => {
        bytes.writeInt32(id).writeInt32(items.size);
        for (const item of items) bytes.writeInt32(item).writeInt32(1);
      });
    });
    game.on(Commands.C1503, (client, payload) => {
      world.step(client, payload.readInt16(), payload.readInt16(), payload.readByte());
    });
    // Through a portal, by flight, and to where a task goes on.
    for (const command of [Commands.C1505, Commands.C1510, Commands.C1991])
      game.on(command, (client, payload) =>
        game.travel(client, payload.readInt16(), payload.readInt16(), payload.readInt16()),
      );
    game.on(Commands.C1508, (client, payload) => world.pickUp(client, payload.readUint32()));
  },
};
