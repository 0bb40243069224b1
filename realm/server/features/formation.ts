import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { companions as companionTable, places } from '../../content/tables/companions';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { hero, Kind, type Thing } from '../base/things';
import type { Game } from '../world/Game';

/** Number of ways in which companions can fight: see `Role.formation.state`. */
const STATES = 3;

const placeAt = (wanted: number) => places.find(({ slot }) => slot === wanted);

/** Whether a companion can stand on a place: the player has the level, and has unlocked it if it costs something. */
function isOpen({ level, formation }: Role, place: (typeof places)[number]): boolean {
  if (level < place.level) return false;
  return place.cost.length === 0 || formation.unlocked.includes(place.slot);
}

/** Puts the companions of the formation on the map, beside their player, and removes all others. */
function updateMap({ world }: Game, role: Role): void {
  const placed = role.companions.filter(({ slot }) => slot > 0);
  const findOwn = (): Thing[] => [...world.things.values()].filter(({ ownerId }) => ownerId === role.id);
  for (const one of findOwn()) {
    const isPlaced = placed.some(({ id }) => id === one.heroEnId);
    if (one.kind === Kind.SceneHero && !isPlaced) world.remove(one);
  }
  for (const { id, star } of placed) {
    const row = companionTable.find((one) => one.id === id);
    const isOnMap = findOwn().some(({ heroEnId }) => heroEnId === id);
    if (row && !isOnMap)
      world.add(hero({ id: role.id, scene: role.sceneid, x: role.x, y: role.y }, row, star));
  }
}

/** Sends the open places with their companions, and how the companions fight. Then brings the map up to date. */
export function tellFormation(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const open = places.filter((place) => isOpen(role, place));
  const pos = open.map(({ slot }) => [slot, role.companions.find((one) => one.slot === slot)?.id ?? 0]);
  client.sendJson(Commands.C2644, { pos, state: role.formation.state });
  updateMap(game, role);
}

/** Puts a companion on a place, or clears the place if the request names companion 0. */
function placeCompanion(client: Client, payload: GameByteArray): void {
  const slot = payload.readInt32();
  const id = payload.readInt32();
  const { role } = client;
  const place = placeAt(slot);
  const companion = role?.companions.find((one) => one.id === id);
  const isKnown = id === 0 || companion !== undefined;
  const isPlaced = role !== null && place !== undefined && isOpen(role, place) && isKnown;
  if (isPlaced) {
    for (const one of role.companions) {
      if (one.slot === slot) one.slot = 0;
    }
    if (companion) companion.slot = slot;
  }
  client.send(Commands.C2645, (bytes) => bytes.writeByte(isPlaced ? 0 : 1));
  client.tellWholeRole();
}

/** Exchanges the companions of two places. */
function swapPlaces(client: Client, payload: GameByteArray): void {
  const first = payload.readInt32();
  const second = payload.readInt32();
  if (!placeAt(first) || !placeAt(second)) return;
  for (const one of client.role?.companions ?? []) {
    if (one.slot === first) one.slot = second;
    else if (one.slot === second) one.slot = first;
  }
  client.tellWholeRole();
}

/** Unlocks a place that costs an item. */
function unlockPlace(client: Client, payload: GameByteArray): void {
  const slot = payload.readInt32();
  const { role } = client;
  const place = placeAt(slot);
  const canUnlock = role && place && role.level >= place.level && !isOpen(role, place);
  const isUnlocked = canUnlock === true && pay(client, place.cost);
  if (isUnlocked) role.formation.unlocked.push(slot);
  client.send(Commands.C2656, (bytes) => bytes.writeByte(isUnlocked ? 0 : 1));
}

/** Chooses how the companions fight. */
function setState({ role }: Client, payload: GameByteArray): void {
  if (role) role.formation.state = payload.readUint32() % STATES;
}

/** The places beside the player, on which his companions stand in a fight. */
export function addFormation(game: Game): void {
  const tell = (client: Client) => tellFormation(game, client);
  game.on(Commands.C2644, tell);
  game.on(Commands.C2645, placeCompanion, tell);
  game.on(Commands.C2656, unlockPlace, tell);
  game.on(Commands.C2657, setState, tell);
  game.on(Commands.C2662, swapPlaces, tell);
}
