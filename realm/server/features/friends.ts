import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { FOREST, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import {
  everybody,
  findAllByName,
  findByName,
  type Person,
  sendWhisper,
  strangersTo,
  tellAdded,
  toPerson,
  writeFound,
  writePerson,
} from './acquaintances';

const HOUR = 3600;

/** The people whom a new player knows, so that his lists aren't empty. */
const newAcquaintances = (): Role['acquaintances'] => ({
  whispers: [],
  friends: ['青锋', '白露', '听雨', '苏小楼', '燕十七'],
  black: ['卖药郎', '夜行者'],
  enemies: [
    { name: '黑风', kills: 2 },
    { name: '猎影', kills: 1 },
  ],
  kills: [
    { time: unixTime() - 26 * HOUR, map: FOREST, name: '黑风' },
    { time: unixTime() - 5 * HOUR, map: TOWN, name: '黑风' },
    { time: unixTime() - 2 * HOUR, map: FOREST, name: '猎影' },
  ],
});

/** Why nobody was added to a list. */
const AddError = { alreadyListed: 1, self: 2, unknownName: 3 } as const;

/** Time until a computer player adds the player who has added him. */
const ADD_BACK_MS = 2500;
/** Time until a friend greets a new player. */
const GREETING_MS = 20_000;
/** Time after the login until a stranger adds the player as a friend. */
const ADMIRER_MS = 90_000;
/** Number of people whom the client proposes as friends. */
const PROPOSALS = 8;

/** Whether a person can be added to a list: 0, or a value of `AddError`. */
function checkAdding(role: Role | null, name: string, person: Person | undefined, list: readonly string[]) {
  if (person && person.id === role?.id) return AddError.self;
  if (!person) return AddError.unknownName;
  return list.includes(name) ? AddError.alreadyListed : 0;
}

/** The person whom a player wants to add to a list. If that isn't possible, sends the reason and returns `undefined`. */
function requestPerson(
  game: Game,
  client: Client,
  request: { command: Commands; name: string; list: readonly string[] },
): Person | undefined {
  const { command, name, list } = request;
  const person = findByName(game, name);
  const error = checkAdding(client.role, name, person, list);
  if (error === 0) return person;
  client.send(command, (bytes) => bytes.writeByte(error));
  return undefined;
}

/** Answers a request to remove somebody from a list: with his id, or with 1 if he wasn't in it. */
function tellRemoved(client: Client, command: Commands, id: number, isRemoved: boolean): void {
  client.send(command, (bytes) => {
    bytes.writeByte(isRemoved ? 0 : 1);
    if (isRemoved) bytes.writeUint32(id);
  });
}

/** Removes the entry at an index; -1 stands for none. Returns whether there was one. */
function removeAt(list: unknown[], index: number): boolean {
  if (index < 0) return false;
  list.splice(index, 1);
  return true;
}

const nameOf = (game: Game, id: number): string => everybody(game).find((one) => one.id === id)?.name ?? '';

/** Answers requests for a list of names, and requests to remove a name from it. */
function addNameList(game: Game, key: 'friends' | 'black', commands: { list: Commands; remove: Commands }) {
  game.on(commands.list, (client) => {
    const people = findAllByName(game, client.role?.acquaintances[key] ?? []);
    client.send(commands.list, (bytes) => {
      bytes.writeInt16(people.length);
      for (const person of people) writePerson(bytes, person);
    });
  });
  game.on(commands.remove, (client, payload) => {
    const id = payload.readUint32();
    const names = client.role?.acquaintances[key] ?? [];
    const isRemoved = removeAt(names, names.indexOf(nameOf(game, id)));
    tellRemoved(client, commands.remove, id, isRemoved);
  });
}

/** Adds a friend. A player is told about it; a computer player adds the player, too. */
function addFriend(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  if (!role) return;
  const list = role.acquaintances.friends;
  const request = { command: Commands.C1801, name: payload.readUTFString(), list };
  const friend = requestPerson(game, client, request);
  if (!friend) return;
  list.push(friend.name);
  client.send(Commands.C1801, (bytes) => writePerson(bytes.writeByte(0), friend));
  const friendClient = game.clientOf(friend.id);
  if (friendClient) tellAdded(friendClient, toPerson(role, { isOnline: true }));
  else if (friend.isOnline) game.world.after(ADD_BACK_MS, () => addBack(client, friend));
}

/** A computer player adds the player who has added him. */
function addBack(client: Client, friend: Person): void {
  client.send(Commands.C2003, (bytes) => bytes.writeUint32(friend.id).writeUTFString(friend.name));
  sendWhisper(client, friend, '加上你了，以后一起玩！#/(a1)');
}

function blockPlayer(game: Game, client: Client, payload: GameByteArray): void {
  const list = client.role?.acquaintances.black;
  if (!list) return;
  const request = { command: Commands.C1804, name: payload.readUTFString(), list };
  const person = requestPerson(game, client, request);
  if (!person) return;
  list.push(person.name);
  client.send(Commands.C1804, (bytes) => writePerson(bytes.writeByte(0), person));
}

/** Sends the player's enemies, and how often each has killed him. */
function tellEnemies(game: Game, client: Client): void {
  const enemies = client.role?.acquaintances.enemies ?? [];
  const people = findAllByName(
    game,
    enemies.map(({ name }) => name),
  );
  client.send(Commands.C1806, (bytes) => {
    bytes.writeUint16(people.length);
    for (const person of people) {
      const kills = enemies.find(({ name }) => name === person.name)?.kills ?? 0;
      writePerson(bytes, person).writeInt32(kills);
    }
  });
}

function addEnemy(game: Game, client: Client, payload: GameByteArray): void {
  const enemies = client.role?.acquaintances.enemies;
  if (!enemies) return;
  const list = enemies.map(({ name }) => name);
  const request = { command: Commands.C1807, name: payload.readUTFString(), list };
  const person = requestPerson(game, client, request);
  if (!person) return;
  enemies.push({ name: person.name, kills: 0 });
  client.send(Commands.C1807, (bytes) => writePerson(bytes.writeByte(0), person).writeInt32(0));
}

function removeEnemy(game: Game, client: Client, payload: GameByteArray): void {
  const id = payload.readUint32();
  const enemies = client.role?.acquaintances.enemies ?? [];
  const removedName = nameOf(game, id);
  const isRemoved = removeAt(
    enemies,
    enemies.findIndex(({ name }) => name === removedName),
  );
  tellRemoved(client, Commands.C1808, id, isRemoved);
}

const tellKill = (client: Client, { time, map, name }: Role['acquaintances']['kills'][number]) =>
  client.send(Commands.C1812, (bytes) => bytes.writeUint32(time).writeUint32(map).writeUTFString(name));

/** The killer becomes an enemy of the player. If he is one already, his kills are counted. */
function recordDeath(game: Game, client: Client, killerId: number): void {
  const { role } = client;
  const killer = everybody(game).find(({ id }) => id === killerId);
  if (!role || !killer || killerId === role.id) return;
  tellKill(client, { time: unixTime(), map: role.sceneid, name: killer.name });
  const { enemies } = role.acquaintances;
  const enemy = enemies.find(({ name }) => name === killer.name);
  if (enemy) enemy.kills++;
  else enemies.push({ name: killer.name, kills: 1 });
}

/** A random computer player whom the player doesn't know adds him as a friend. */
function sendAdmirer(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const strangers = strangersTo(game, role).filter(({ id }) => !game.roles.find(id));
  const admirer = strangers[Math.floor(Math.random() * strangers.length)];
  if (admirer) tellAdded(client, admirer);
}

/** Lets a friend who is online greet a new player after a while. */
function sendGreeting(game: Game, client: Client): void {
  const friends = findAllByName(game, client.role?.acquaintances.friends ?? []);
  const friend = friends.find(({ isOnline }) => isOnline);
  if (!friend) return;
  game.world.after(GREETING_MS, () => sendWhisper(client, friend, '你也来雾岭了？有事随时喊我 #/(a1)'));
}

/** Tells a player after his login what he has missed. */
function tellMissed(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const missedKills = role.acquaintances.kills.splice(0);
  for (const kill of missedKills) tellKill(client, kill);
  // Only new players have missed kills: see `newAcquaintances`.
  if (missedKills.length > 0) sendGreeting(game, client);
  for (const { from, words } of role.acquaintances.whispers.splice(0)) {
    const speaker = findByName(game, from);
    if (speaker) sendWhisper(client, speaker, words);
  }
  game.world.after(ADMIRER_MS, () => {
    if (game.clientOf(role.id) === client) sendAdmirer(game, client);
  });
}

/** Replaces the old name of a player in the lists of all others. */
function replaceName(game: Game, newName: string, oldName: string): void {
  const update = (names: string[]) => names.map((name) => (name === oldName ? newName : name));
  for (const { acquaintances } of game.roles.all) {
    acquaintances.friends = update(acquaintances.friends);
    acquaintances.black = update(acquaintances.black);
    for (const one of [...acquaintances.enemies, ...acquaintances.kills]) {
      if (one.name === oldName) one.name = newName;
    }
    for (const whisper of acquaintances.whispers) {
      if (whisper.from === oldName) whisper.from = newName;
    }
  }
}

/** Proposes some strangers as friends, beginning with a random one. */
function proposeFriends(game: Game, client: Client): void {
  const strangers = strangersTo(game, client.role);
  const first = Math.floor(Math.random() * strangers.length);
  const proposed = [...strangers.slice(first), ...strangers.slice(0, first)].slice(0, PROPOSALS);
  client.send(Commands.C1810, (bytes) => {
    bytes.writeUint32(proposed.length);
    for (const person of proposed) writeFound(bytes, person);
  });
}

/** Finds the person with a name. If there is none, finds one whose name contains the text. */
function search(game: Game, client: Client, payload: GameByteArray): void {
  const text = payload.readUTFString();
  const people = everybody(game).filter(({ id }) => id !== client.role?.id);
  const found = people.find(({ name }) => name === text) ?? people.find(({ name }) => name.includes(text));
  if (found) client.send(Commands.C1811, (bytes) => writeFound(bytes, found));
  // A search has no answer for "nobody found". The refusal to add a friend shows the right notice.
  else client.send(Commands.C1801, (bytes) => bytes.writeByte(AddError.unknownName));
}

/** Friends, blocked players and enemies. */
export const friends: Feature = {
  fields: () => ({ acquaintances: newAcquaintances() }),

  start(game) {
    addNameList(game, 'friends', { list: Commands.C1800, remove: Commands.C1802 });
    addNameList(game, 'black', { list: Commands.C1803, remove: Commands.C1805 });
    game.on(Commands.C1801, (client, payload) => addFriend(game, client, payload));
    game.on(Commands.C1804, (client, payload) => blockPlayer(game, client, payload));
    game.on(Commands.C1806, (client) => tellEnemies(game, client));
    game.on(Commands.C1807, (client, payload) => addEnemy(game, client, payload));
    game.on(Commands.C1808, (client, payload) => removeEnemy(game, client, payload));
    game.on(Commands.C1809, (client) => tellMissed(game, client));
    game.on(Commands.C1810, (client) => proposeFriends(game, client));
    game.on(Commands.C1811, (client, payload) => search(game, client, payload));
    game.when('death', (client, killerId) => recordDeath(game, client, killerId));
    game.when('rename', ({ name }, oldName) => replaceName(game, name, oldName));
    game.gmCommand('admirer', 'lets somebody add the player as a friend', ({ client }) =>
      sendAdmirer(game, client),
    );
  },
};
