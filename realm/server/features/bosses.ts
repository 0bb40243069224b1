import { Commands } from '../../../src/net/Commands';
import { ENTRY_FEE, ENTRY_LEVEL } from '../../content/tables/creatures';
import { GOLD } from '../../content/tables/money';
import { FOREST, scenes } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { now } from '../base/clock';
import type { Thing } from '../base/things';
import type { Feature } from '../world/Game';

const JUST_AFTER_MS = 100;
/** Whoever was led to a map arrives there within this time. */
const LEADS_MS = 2000;

/** Where bosses live, and when they come back: for maps and lists. */
export const bosses: Feature = {
  start(game) {
    const { world } = game;
    const all = (): Thing[] => [...world.things.values()].filter(({ bosstype, room }) => bosstype && !room);
    const byScene = () =>
      new Map(scenes.map(({ entry }) => [entry, all().filter(({ scene }) => scene === entry)]));

    game.on(Commands.C2128, (client) =>
      client.send(Commands.C2128, (bytes) => {
        const scenes = byScene();
        bytes.writeUint16(scenes.size);
        for (const [scene, list] of scenes) {
          bytes.writeUint32(scene).writeUint16(list.length);
          for (const one of list)
            bytes
              .writeUint32(one.entry ?? 0)
              .writeUint32(one.x)
              .writeUint32(one.y)
              .writeUint32(one.lastDeath?.returnsAt ?? 0)
              .writeUint32(one.id)
              .writeUTFString(one.lastDeath?.killer ?? '');
        }
      }),
    );
    const tellCounts = (client: Client): void =>
      client.send(Commands.C2130, (bytes) => {
        const scenes = byScene();
        bytes.writeUint16(scenes.size);
        for (const [scene, list] of scenes) {
          bytes.writeUint32(scene).writeUint16(list.length);
          for (const { entry = 0, hp } of list)
            bytes
              .writeUint32(entry)
              .writeUint32(hp > 0 ? 1 : 0)
              .writeUint32(0);
        }
      });
    game.on(Commands.C2130, tellCounts);

    // Who leads to the bosses takes a fee from the young; any other way is free.
    const led = new WeakMap<Client, number>();
    game.on(Commands.C2129, (client) => void led.set(client, Date.now() + LEADS_MS));
    world.entryRules.set(FOREST, (client) => {
      const isLed = (led.get(client) ?? 0) > Date.now();
      led.delete(client);
      const isYoung = (client.role?.level ?? 0) < ENTRY_LEVEL;
      return !isLed || !isYoung || pay(client, [[GOLD, ENTRY_FEE]]);
    });

    const tellDeaths = (client: Client, entry: number): void => {
      const fallen = all().filter((one) => one.entry === entry && one.lastDeath);
      client.send(Commands.C2131, (bytes) => {
        bytes.writeUint32(entry).writeUint16(fallen.length);
        for (const { scene, hp, lastDeath } of fallen)
          bytes
            .writeUint32(scene)
            .writeUint32(lastDeath?.at ?? 0)
            .writeUint32(hp > 0 ? 0 : (lastDeath?.returnsAt ?? 0))
            .writeUTFString(lastDeath?.killer ?? '');
      });
    };
    // The latest things that bosses left: this realm keeps no such list.
    game.on(Commands.C2132, (client, payload) =>
      client.send(Commands.C2132, (bytes) =>
        bytes.writeUint32(payload.readInt32()).writeUint32(1).writeUint16(0),
      ),
    );
    game.on(Commands.C2131, (client, payload) => tellDeaths(client, payload.readInt32()));
    // Whoever kills one sees when it returns, and how many are left meanwhile.
    game.when('kill', (client, killed) => {
      if (!killed.boss) return;
      world.after(JUST_AFTER_MS, () => {
        tellDeaths(client, killed.entry);
        tellCounts(client);
        const returns = all().map(
          ({ entry, lastDeath }) => (entry === killed.entry && lastDeath?.returnsAt) || 0,
        );
        world.after(Math.max(...returns) * 1000 - now() + JUST_AFTER_MS, () => tellCounts(client));
      });
    });
  },
};
