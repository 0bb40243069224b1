import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { LOOT, type LootTask, lootTasks, spots } from '../../content/features/loot';
import type { Amount } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import { Kind, monster, type Thing } from '../base/things';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** How often each task of the loot map was done today, by its number. */
    loot: Record<number, number>;
  }
}

const DIG_MS = 3000;
const RETURNS_SECONDS = 60;
const REACH = 3;
const CHEST: readonly Amount[] = [
  [1019000, 300],
  [10_038, 1],
];
const [BOXES] = lootTasks;

/** Chests that players dig out, and who fights them for it. */
export const loot: Feature = {
  daily: () => ({ loot: {} }),

  start(game) {
    const { world } = game;
    /** What stands at each place; nothing while it is gone. */
    const standing: (Thing | null)[] = spots.map(() => null);
    const put = (i: number) => {
      const { task, x, y } = spots[i];
      const home = { x, y, reach: 0 };
      standing[i] = world.add(
        task.creature
          ? { ...monster(task.creature, LOOT, { ...home, reach: 2 }), staysDead: true }
          : { kind: Kind.Collection, scene: LOOT, home, name: task.name, entry: task.entry },
      );
    };
    for (const i of spots.keys()) put(i);

    const tellEach = (command: Commands, write: (bytes: GameByteArray, client: Client) => void) => {
      for (const role of game.players()) {
        const client = game.clientOf(role.id);
        if (client && role.sceneid === LOOT) client.send(command, (bytes) => write(bytes, client));
      }
    };
    const writeBoxes = (bytes: GameByteArray, things: readonly Thing[]) => {
      bytes.writeInt32(things.length);
      // Where it belongs: by that the client knows it again when it is gone.
      for (const { id, entry = 0, home } of things)
        bytes.writeInt32(id).writeInt32(entry).writeInt32(home.x).writeInt32(home.y);
    };
    const alive = () => standing.filter((one) => one !== null);

    /** Somebody has taken it or struck it down: it counts for him, and comes back in a while. */
    const settle = (i: number, winner: Client | undefined): void => {
      const { task, x, y } = spots[i];
      standing[i] = null;
      const returnsAt = unixTime() + RETURNS_SECONDS;
      tellEach(Commands.C2554, (bytes, client) => {
        bytes.writeInt32(0).writeInt32(0);
        bytes
          .writeInt32(1)
          .writeInt32(i + 1)
          .writeInt32(returnsAt)
          .writeInt32(x)
          .writeInt32(y);
        if (client === winner) bytes.writeInt32(1).writeInt32(task.entry).writeInt32(1);
        else bytes.writeInt32(0);
      });
      if (winner) count(winner, task);
      world.after(RETURNS_SECONDS * 1000, () => {
        put(i);
        const back = standing[i];
        tellEach(Commands.C2554, (bytes) => {
          bytes.writeInt32(0);
          writeBoxes(bytes, back ? [back] : []);
          bytes.writeInt32(0).writeInt32(0);
        });
      });
    };
    const count = (client: Client, task: LootTask): void => {
      const done = client.role?.loot;
      if (!done) return;
      done[task.id] = (done[task.id] ?? 0) + 1;
      if (done[task.id] === task.times) giveOrPost(game, client, task.rewards);
    };

    game.on(Commands.C1512, (client) => {
      const done = client.role?.loot ?? {};
      client.send(Commands.C2553, (bytes) => {
        bytes.writeInt32(lootTasks.length);
        for (const { entry } of lootTasks)
          bytes.writeInt32(entry).writeInt32(alive().filter((one) => one.entry === entry).length);
        writeBoxes(bytes, alive());
        bytes.writeInt32(0).writeInt32(lootTasks.length);
        for (const { id, entry } of lootTasks) bytes.writeInt32(entry).writeInt32(done[id] ?? 0);
      });
    });
    game.on(Commands.C2551, (client, payload) => {
      const { role } = client;
      const thing = world.things.get(payload.readInt32());
      const i = thing ? standing.indexOf(thing) : -1;
      if (!role || !thing || i < 0 || spots[i].task !== BOXES || (role.loot[BOXES.id] ?? 0) >= BOXES.times)
        return;
      const isBeside = () =>
        role.hp > 0 && role.sceneid === LOOT && ZelMapUtil.getDistance(role, thing) <= REACH;
      if (!isBeside()) return;
      client.send(Commands.C2551, (bytes) => bytes.writeUint32(DIG_MS));
      world.after(DIG_MS, () => {
        client.send(Commands.C2552);
        // Others may have been faster.
        if (!isBeside() || standing[i] !== thing || !giveOrSay(client, CHEST)) return;
        world.remove(thing);
        settle(i, client);
      });
    });
    game.when('hurt', (target, lost, by) => {
      const i = standing.indexOf(target);
      if (i >= 0 && target.hp <= lost) settle(i, game.clientOf(by));
    });
    game.when('beforeLogin', (role) => {
      if (role.sceneid === LOOT) Object.assign(role, { sceneid: TOWN, ...arrivals[TOWN] });
    });
  },
};
