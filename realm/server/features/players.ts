import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { pay, writeList } from '../base/bag';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import { LONGEST_NAME, maxHpOf, recordOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { isNameTaken } from './absent';

/** The item that a new name costs. */
const RENAME_CARD = 10_086;
/** Number of players whom one request can name. The client asks for one at a time. */
const MOST_IDS = 20;

/** Shows players the attributes and the equipment of others, and lets them change their names. */
export const players: Feature = {
  start(game) {
    game.on(Commands.C1402, (client, payload) => sendRoles(game, client, payload));
    game.on(Commands.C1403, (client, payload) => sendEquipment(game, client, payload.readInt32()));
    game.on(Commands.C1720, (client, payload) => {
      const isDone =
        client.role !== null && rename(game, client, client.role, payload.readUTFString().trim());
      client.send(Commands.C1720, (bytes) => bytes.writeByte(isDone ? 0 : 1));
    });
    // This server counts no time online, so players under age never reach the limit.
    game.on(Commands.C2565, (client) =>
      client.send(Commands.C2565, (bytes) => bytes.writeUint32(0).writeUint32(0)),
    );
  },
};

function sendRoles(game: Game, client: Client, payload: GameByteArray): void {
  const ids = payload.readList(Math.min(payload.readInt16(), MOST_IDS), () => payload.readInt32());
  client.sendJson(
    Commands.C1402,
    ids.flatMap((id) => describeRole(game, id) ?? []),
  );
}

/** The record of a player or computer player; `undefined` when nobody has this id. */
function describeRole(game: Game, id: number): object | undefined {
  const computerPlayer = game.world.computerPlayerAsRole(id);
  const role = computerPlayer ?? game.roles.find(id);
  if (!role) return undefined;
  // The client takes players whose record has the field `MaxHP` for online.
  const isOnline = computerPlayer || game.clientOf(id);
  return isOnline ? { ...recordOf(role), MaxHP: maxHpOf(role) } : recordOf(role);
}

function sendEquipment(game: Game, client: Client, id: number): void {
  const role = game.roles.find(id) ?? game.world.computerPlayerAsRole(id);
  if (!role) return;
  client.send(Commands.C1403, (bytes) =>
    writeList(bytes.writeUint32(id).writeUint8(Container.Worn), role, Container.Worn),
  );
}

/** Gives a player a new name for a card. Returns false when he can't have it. */
function rename(game: Game, client: Client, role: Role, name: string): boolean {
  if (name === '' || name.length > LONGEST_NAME || isNameTaken(game, name)) return false;
  if (!pay(client, [[RENAME_CARD, 1]])) return false;
  const oldName = role.name;
  role.name = name;
  client.tellRole(['name']);
  game.world.events.emit('rename', role, oldName);
  game.world.tellProperties(role.id, { name });
  return true;
}
