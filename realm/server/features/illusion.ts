import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { REALM_SECONDS, realms } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { arrivals } from '../../content/tables/world';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import type { Copy, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';

/** Answers to a request to enter. */
const Entry = { done: 0, unknownKey: 1, levelTooLow: 2, noKey: 3 } as const;
/** Number of ordinary monsters in each dungeon. */
const ORDINARY_MONSTERS = 18;

/** The dungeons of the illusion realm. Each entry costs a key, and lasts ten minutes. */
export const illusion: Feature = {
  start(game) {
    /** The dungeons, in the order of `realms`. */
    const dungeons = realms.map((realm) => openDungeon(game, realm));
    game.answer(Commands.C2720, (client, role, payload) => enter(client, role, payload, dungeons));
    game.on(Commands.C2721, (client) => {
      for (const dungeon of dungeons) dungeon.leave(client);
    });
  },
};

function openDungeon(game: Game, { scene, monsters: [ordinary, boss] }: (typeof realms)[number]): Copy {
  const addMonsters = (visit: Visit, entry: number, count: number) => {
    const creature = creatures.find((one) => one.entry === entry);
    if (!creature) return;
    const home = { ...arrivals[scene], reach: 14 };
    for (let i = 0; i < count; i++) visit.add(monster(creature, scene, home), { respawns: true });
  };
  return game.copy({
    scene,
    lasts: REALM_SECONDS,
    onOpen(visit) {
      addMonsters(visit, ordinary, ORDINARY_MONSTERS);
      addMonsters(visit, boss, 1);
    },
    onLeave(client, _visit, reason) {
      if (reason !== 'timeUp') tellEnd(client, unixTime());
    },
  });
}

/** Lets a player into the dungeon to which his key belongs. The request contains the id of the key. */
function enter(client: Client, role: Role, payload: GameByteArray, dungeons: readonly Copy[]): number {
  const key = payload.readInt32();
  const i = realms.findIndex((realm) => realm.key === key);
  if (i < 0) return Entry.unknownKey;
  if (role.level < realms[i].level) return Entry.levelTooLow;
  if (dungeons[i].visitOf(client)) return Entry.done;
  if (role.hp <= 0 || !pay(client, [[key, 1]])) return Entry.noKey;
  const visit = dungeons[i].enter(client);
  if (visit) tellEnd(client, visit.endsAt);
  return Entry.done;
}

/** Tells the client the second at which the player's time in the dungeon ends. */
function tellEnd(client: Client, endsAt: number): void {
  client.send(Commands.C2722, (bytes) => bytes.writeInt32(endsAt));
}
