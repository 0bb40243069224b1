import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { ENTRY_FEE, ENTRY_LEVEL } from '../../content/tables/creatures';
import { GOLD } from '../../content/tables/money';
import { FOREST, scenes } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { now } from '../base/clock';
import type { Thing } from '../base/things';
import type { Feature, Game } from '../world/Game';

/** Time that the server waits after a boss has died or come back, until the boss's new state can be read. */
const AFTER_CHANGE_MS = 100;
/**
 * An NPC can lead a player to the bosses. The client announces this first, and asks to change the map within this
 * time.
 */
const LED_MS = 2000;

/** The bosses on ordinary maps, dead ones included. */
const bossesOf = ({ world }: Game): Thing[] =>
  [...world.things.values()].filter(({ bosstype, room }) => bosstype && !room);

/** Writes a list for each map: the map, the number of its bosses, and each boss. */
function writeByMap(game: Game, bytes: GameByteArray, writeBoss: (boss: Thing) => void): void {
  const bosses = bossesOf(game);
  bytes.writeUint16(scenes.length);
  for (const { entry: map } of scenes) {
    const onMap = bosses.filter(({ scene }) => scene === map);
    bytes.writeUint32(map).writeUint16(onMap.length);
    for (const boss of onMap) writeBoss(boss);
  }
}

/** Sends where the bosses are, when the dead ones come back, and who has killed them. */
function tellPlaces(game: Game, client: Client): void {
  client.send(Commands.C2128, (bytes) =>
    writeByMap(game, bytes, ({ entry = 0, x, y, id, lastDeath }) => {
      bytes.writeUint32(entry).writeUint32(x).writeUint32(y);
      bytes.writeUint32(lastDeath?.returnsAt ?? 0).writeUint32(id);
      bytes.writeUTFString(lastDeath?.killer ?? '');
    }),
  );
}

/** Sends which bosses are alive. */
function tellLiving(game: Game, client: Client): void {
  client.send(Commands.C2130, (bytes) =>
    writeByMap(game, bytes, ({ entry = 0, hp }) =>
      bytes
        .writeUint32(entry)
        .writeUint32(hp > 0 ? 1 : 0)
        .writeUint32(0),
    ),
  );
}

/** Sends the last deaths of the bosses of one kind. */
function tellDeaths(game: Game, client: Client, entry: number): void {
  const killed = bossesOf(game).filter((one) => one.entry === entry && one.lastDeath);
  client.send(Commands.C2131, (bytes) => {
    bytes.writeUint32(entry).writeUint16(killed.length);
    for (const { scene, hp, lastDeath } of killed) {
      const returnsAt = hp > 0 ? 0 : (lastDeath?.returnsAt ?? 0);
      bytes
        .writeUint32(scene)
        .writeUint32(lastDeath?.at ?? 0)
        .writeUint32(returnsAt);
      bytes.writeUTFString(lastDeath?.killer ?? '');
    }
  });
}

/** Tells the killer of a boss when that boss will come back, and again when it has come back. */
function tellAboutKill(game: Game, client: Client, entry: number): void {
  tellDeaths(game, client, entry);
  tellLiving(game, client);
  const killed = bossesOf(game).filter((one) => one.entry === entry);
  const returnsAt = Math.max(0, ...killed.map(({ lastDeath }) => lastDeath?.returnsAt ?? 0));
  game.world.after(returnsAt * 1000 - now() + AFTER_CHANGE_MS, () => tellLiving(game, client));
}

/**
 * Players of low levels pay a fee when an NPC leads them to the bosses of the forest. All other ways into the forest are
 * free.
 */
function addEntryFee(game: Game): void {
  /** The time in milliseconds until which an NPC is leading each player. */
  const ledUntil = new WeakMap<Client, number>();
  game.on(Commands.C2129, (client) => void ledUntil.set(client, Date.now() + LED_MS));
  game.world.entryRules.set(FOREST, (client) => {
    const isLed = (ledUntil.get(client) ?? 0) > Date.now();
    ledUntil.delete(client);
    const level = client.role?.level ?? 0;
    return !isLed || level >= ENTRY_LEVEL || pay(client, [[GOLD, ENTRY_FEE]]);
  });
}

/** Sends an empty page of the list of items that bosses have dropped. This server keeps no such list. */
function tellNoLoot(client: Client, payload: GameByteArray): void {
  const page = payload.readInt32();
  client.send(Commands.C2132, (bytes) => bytes.writeUint32(page).writeUint32(1).writeUint16(0));
}

/** Tells players where the bosses are, and when they come back. */
export const bosses: Feature = {
  start(game) {
    addEntryFee(game);
    game.on(Commands.C2128, (client) => tellPlaces(game, client));
    game.on(Commands.C2130, (client) => tellLiving(game, client));
    game.on(Commands.C2131, (client, payload) => tellDeaths(game, client, payload.readInt32()));
    game.on(Commands.C2132, tellNoLoot);
    game.when('kill', (client, { boss, entry }) => {
      if (boss) game.world.after(AFTER_CHANGE_MS, () => tellAboutKill(game, client, entry));
    });
  },
};
