import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { LOOT, type LootTask, lootTasks, spots } from '../../content/features/loot';
import type { Amount } from '../../content/tables/rows';
import { arrivals, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import { Kind, monster, type NewThing, type Thing } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** How often the player has done each task of this map today, by the task's id. */
    loot: Record<number, number>;
  }
}

/** Time that a player needs to dig up a chest. */
const DIG_MS = 3000;
/** Greatest distance of a digging player from the chest, in cells. */
const DIG_CELLS = 3;
/** Time after which a new chest or monster appears in the place of the old one. */
const RETURN_SECONDS = 60;
const CHEST_CONTENT: readonly Amount[] = [
  [1_019_000, 300],
  [10_038, 1],
];
const [CHEST_TASK] = lootTasks;

/** A map on which players dig up chests, kill monsters, and fight each other for both. */
export const loot: Feature = {
  daily: () => ({ loot: {} }),

  start(game) {
    const map = new LootMap(game);
    game.on(Commands.C1512, (client) => map.sendState(client));
    game.on(Commands.C2551, (client, payload) => map.dig(client, payload.readInt32()));
    game.when('hurt', (target, damage, attackerId) => map.checkDeath(target, damage, attackerId));
    game.when('beforeLogin', leaveMap);
  },
};

/** A player who has left the game on this map comes back in the town. */
function leaveMap(role: Role): void {
  if (role.sceneid === LOOT) Object.assign(role, { sceneid: TOWN, ...arrivals[TOWN] });
}

/** The chests and monsters of the map. */
class LootMap {
  /** What is at each of the `spots` now; `null` while the chest or monster is gone. */
  private readonly present: (Thing | null)[] = spots.map(() => null);
  /** The player who last took the chest or killed the monster of a spot, by the place of the spot. */
  private readonly winners = new Map<number, Client | undefined>();
  /** When the next chest or monster appears at a spot where it is gone, by the place of the spot. */
  private readonly returnTimes = new Map<number, number>();

  constructor(private readonly game: Game) {
    for (const i of spots.keys()) this.putBack(i);
  }

  /** Sends how many chests and monsters there are, where they are, and what the player has done. */
  sendState(client: Client): void {
    const done = client.role?.loot ?? {};
    const things = this.present.filter((thing) => thing !== null);
    client.send(Commands.C2553, (bytes) => {
      bytes.writeInt32(lootTasks.length);
      for (const { entry } of lootTasks)
        bytes.writeInt32(entry).writeInt32(things.filter((thing) => thing.entry === entry).length);
      writeThings(bytes, things);
      this.writeGone(bytes, [...this.returnTimes.keys()]);
      bytes.writeInt32(lootTasks.length);
      for (const { id, entry } of lootTasks) bytes.writeInt32(entry).writeInt32(done[id] ?? 0);
    });
  }

  /** Lets a player dig up a chest. It fails if he goes away, or if another player is faster. */
  dig(client: Client, chestId: number): void {
    const { role } = client;
    const chest = this.game.world.things.get(chestId);
    const i = chest ? this.present.indexOf(chest) : -1;
    if (!role || !chest || i < 0 || spots[i].task !== CHEST_TASK) return;
    const mayDig = () => (role.loot[CHEST_TASK.id] ?? 0) < CHEST_TASK.times && canReach(role, chest);
    if (!mayDig()) return;
    client.send(Commands.C2551, (bytes) => bytes.writeUint32(DIG_MS));
    this.game.world.after(DIG_MS, () => {
      client.send(Commands.C2552);
      if (!mayDig()) return;
      if (this.present[i] !== chest) {
        // After a double click, the player himself has already dug it up.
        if (this.winners.get(i) !== client) say(client, '宝箱已被他人挖走');
        return;
      }
      if (!giveOrSay(client, CHEST_CONTENT)) return;
      this.game.world.remove(chest);
      this.take(i, client);
    });
  }

  /** If an attack kills one of the monsters, it counts for the attacker. */
  checkDeath(target: Thing, damage: number, attackerId: number): void {
    const i = this.present.indexOf(target);
    if (i >= 0 && target.hp <= damage) this.take(i, this.game.clientOf(attackerId));
  }

  private putBack(i: number): void {
    this.present[i] = this.game.world.add(describeThing(spots[i]));
  }

  /** A player has taken the chest or killed the monster of a spot. It counts for him, and a new one appears after a while. */
  private take(i: number, winner: Client | undefined): void {
    this.present[i] = null;
    this.winners.set(i, winner);
    this.returnTimes.set(i, unixTime() + RETURN_SECONDS);
    this.tellGone(i, winner);
    if (winner) this.countTask(winner, spots[i].task);
    this.game.world.after(RETURN_SECONDS * 1000, () => {
      this.putBack(i);
      this.returnTimes.delete(i);
      this.tellBack(i);
    });
  }

  private countTask(client: Client, { id, times, rewards }: LootTask): void {
    const done = client.role?.loot;
    if (!done) return;
    done[id] = (done[id] ?? 0) + 1;
    if (done[id] === times) giveOrPost(this.game, client, rewards);
  }

  private tellGone(i: number, winner: Client | undefined): void {
    this.tellChanges((bytes, client) => {
      bytes.writeInt32(0).writeInt32(0);
      this.writeGone(bytes, [i]);
      if (client === winner) bytes.writeInt32(1).writeInt32(spots[i].task.entry).writeInt32(1);
      else bytes.writeInt32(0);
    });
  }

  /** Writes the spots whose chests or monsters are gone, and when they come back. `places` are the places of the spots. */
  private writeGone(bytes: GameByteArray, places: readonly number[]): void {
    bytes.writeInt32(places.length);
    for (const i of places) {
      bytes.writeInt32(i + 1).writeInt32(this.returnTimes.get(i) ?? 0);
      bytes.writeInt32(spots[i].x).writeInt32(spots[i].y);
    }
  }

  private tellBack(i: number): void {
    const thing = this.present[i];
    this.tellChanges((bytes) => {
      bytes.writeInt32(0);
      writeThings(bytes, thing ? [thing] : []);
      bytes.writeInt32(0).writeInt32(0);
    });
  }

  /** Sends a message to all players on the map. It has the same four lists as the message of `sendState`. */
  private tellChanges(write: (bytes: GameByteArray, client: Client) => void): void {
    for (const role of this.game.players()) {
      const client = this.game.clientOf(role.id);
      if (client && role.sceneid === LOOT) client.send(Commands.C2554, (bytes) => write(bytes, client));
    }
  }
}

/** Whether a player is alive and near enough to a chest to dig it up. */
const canReach = (role: Role, chest: Thing): boolean =>
  role.hp > 0 && role.sceneid === LOOT && ZelMapUtil.getDistance(role, chest) <= DIG_CELLS;

/** The monster or chest of a spot. */
function describeThing({ task, x, y }: (typeof spots)[number]): NewThing {
  if (task.creature) return { ...monster(task.creature, LOOT, { x, y, reach: 2 }), staysDead: true };
  return { kind: Kind.Collection, scene: LOOT, home: { x, y, reach: 0 }, name: task.name, entry: task.entry };
}

/** Writes chests and monsters with the spot where they appeared: the client finds them by it when they are gone. */
function writeThings(bytes: GameByteArray, things: readonly Thing[]): void {
  bytes.writeInt32(things.length);
  for (const { id, entry = 0, home } of things)
    bytes.writeInt32(id).writeInt32(entry).writeInt32(home.x).writeInt32(home.y);
}
