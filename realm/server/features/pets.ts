import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { petCost, pets as petRows } from '../../content/features/pets';
import type { Drop } from '../base/appear';
import { hasRoom, pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { Kind, pet } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { wantsPicked } from './settings';

declare module '../base/records' {
  interface Role {
    /** The player's pets. */
    pets: { id: number; level: number }[];
    /** Id of the pet that follows the player; 0 for none. */
    shownPet: number;
  }
}

/** How often a pet looks for drops. */
const FETCH_MS = 1000;
/** Greatest distance of a drop from the owner of the pet that fetches it, in cells. */
const FETCH_CELLS = 12;
/** Kind of a request that chooses a pet. Requests of the other kind only ask which one follows the player. */
const CHOOSE = 1;

/** Pets: the player gets and raises them with items. One of them follows him and picks up his drops. */
export const pets: Feature = {
  fields: () => ({ pets: [], shownPet: 0 }),
  bonus: ({ pets: own }, column) =>
    bonusFromRows(
      'PetCreate',
      own.map(({ id, level }) => id * 100 + level),
      column,
    ),

  start(game) {
    game.on(Commands.C2160, tellPets);
    // Pets have no skins.
    game.on(Commands.C2161, (client) => client.send(Commands.C2161, (bytes) => bytes.writeUint16(0)));
    game.on(Commands.C2162, (client, payload) => raise(game, client, payload.readUint32()), tellPets);
    game.on(Commands.C2164, (client, payload) => choose(game, client, payload));
    game.every(FETCH_MS, () => {
      for (const role of game.players()) fetchDrops(game, role);
    });
  },
};

function tellPets(client: Client): void {
  const own = client.role?.pets ?? [];
  client.send(Commands.C2160, (bytes) => {
    bytes.writeUint16(own.length);
    for (const { id, level } of own) bytes.writeInt32(id).writeInt32(level);
    bytes.writeInt32(0);
  });
}

/** Gives a player a new pet, or raises the level of one that he has. */
function raise(game: Game, client: Client, id: number): void {
  const { role } = client;
  const row = petRows.find((one) => one.id === id);
  if (!role || !row) return;
  const own = role.pets.find((one) => one.id === id);
  const [item, num] = petCost(row, own?.level ?? 0);
  const isAtTop = num === 0;
  if (isAtTop || !pay(client, [[item, num]])) return;
  if (own) own.level++;
  else role.pets.push({ id, level: 1 });
  if (role.shownPet === 0) role.shownPet = id;
  client.tellWholeRole();
  updateFollower(game, role);
  client.send(Commands.C2162, (bytes) => bytes.writeInt32(role.shownPet));
}

/** Lets another pet follow the player. If he chooses the one that follows him, it goes away. */
function choose(game: Game, client: Client, payload: GameByteArray): void {
  const kind = payload.readUint32();
  const id = payload.readUint32();
  const { role } = client;
  if (role && kind === CHOOSE && role.pets.some((one) => one.id === id))
    role.shownPet = role.shownPet === id ? 0 : id;
  if (role) updateFollower(game, role);
  client.send(Commands.C2164, (bytes) => bytes.writeInt32(role?.shownPet ?? 0).writeInt32(0));
}

/** Adds the chosen pet to the map if it isn't there, and removes all other pets of the player. */
function updateFollower({ world }: Game, { id, shownPet, sceneid: scene, x, y }: Role): void {
  const chosen = petRows.find((row) => row.id === shownPet);
  const present = [...world.things.values()].filter(
    ({ kind, ownerId }) => kind === Kind.Pet && ownerId === id,
  );
  for (const one of present) {
    if (one.clothtid !== chosen?.look) world.remove(one);
  }
  const isThere = present.some(({ clothtid }) => clothtid === chosen?.look);
  if (chosen && !isThere) world.add(pet({ id, scene, x, y }, chosen.name, chosen.look));
}

/** Lets the player's pet pick up the drops that belong to him. */
function fetchDrops(game: Game, role: Role): void {
  const client = game.clientOf(role.id);
  if (!client || role.shownPet === 0 || role.hp <= 0) return;
  for (const drop of [...game.world.drops.values()]) {
    if (shouldFetch(client, role, drop)) game.world.pickUp(client, drop.id);
  }
}

function shouldFetch(client: Client, role: Role, drop: Drop): boolean {
  if (drop.belong !== role.id || !client.seen.has(drop.id)) return false;
  if (ZelMapUtil.getDistance(drop, role) > FETCH_CELLS) return false;
  return wantsPicked(client, drop.itemId) && hasRoom(role, [[drop.itemId, drop.num]]);
}
