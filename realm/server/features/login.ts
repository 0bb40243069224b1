import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { settings } from '../../../src/net/settings';
import type { Client } from '../base/Client';
import { openedAt, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { beginDay, LONGEST_NAME, MOST_ROLES, maxHpOf, recordOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { isNameTaken } from './absent';

/** Number of characters that an account can have. */
const LONGEST_ACCOUNT = 100;

const DONE = 0;
const REFUSED = 1;
/** Answers to a request to create a role. */
const Creation = {
  done: 0,
  nameTooLong: 1,
  nameTaken: 2,
  tooManyRoles: 3,
  noName: 4,
  unknownJob: 6,
  unknownSex: 7,
} as const;
const MAN = 1;
const WOMAN = 2;

// A random name consists of one character from each of these lists. The last one depends on the sex.
const FIRST_CHARACTERS = ['云', '风', '青', '寒', '星', '龙', '雪', '铁', '苍', '烈'];
const MIDDLE_CHARACTERS = ['山', '影', '锋', '川', '月', '岚', '霜', '炎', '渊', '林'];
const LAST_CHARACTERS = {
  [MAN]: ['侠', '战', '武', '豪', '刚'],
  [WOMAN]: ['儿', '瑶', '兰', '雪', '衣'],
};

/**
 * The way of a player into the game: he logs in to the login server (commands from 1200), then to the game server, where he
 * creates and chooses a role (from 1300). This server is both.
 */
export const login: Feature = {
  start(game) {
    game.on(Commands.C1200, logInToAccount);
    game.on(Commands.C1201, sendGameServer);
    game.on(Commands.C1300, (client, payload) => logInToGame(game, client, payload));
    game.on(Commands.C1301, (client) => sendRoleList(game, client));
    game.on(Commands.C1305, (client, payload) => sendRandomName(game, client, payload));
    game.on(Commands.C1302, (client, payload) => createRole(game, client, payload));
    game.on(Commands.C1303, (client, payload) => chooseRole(game, client, payload));
    game.on(Commands.C1306, answerHeartbeat);
    game.on(Commands.C1400, (client) => sendOwnRole(game, client));
  },
};

// Logging in to an account

const isAccount = (text: string) => text !== '' && text.length <= LONGEST_ACCOUNT;

/** Every account exists. All have the same password. */
function logInToAccount(client: Client, payload: GameByteArray): void {
  const account = payload.readUTFString().trim();
  const isKnown = isAccount(account) && payload.readUTFString() === settings.lgPsw;
  client.send(Commands.C1200, (bytes) => bytes.writeByte(isKnown ? DONE : REFUSED));
}

function sendGameServer(client: Client): void {
  client.send(Commands.C1201, (bytes) =>
    bytes.writeByte(DONE).writeUTFString(client.address).writeUint32(unixTime()),
  );
}

/** Gives a connection its account, which it keeps until it is closed. */
function logInToGame(game: Game, client: Client, payload: GameByteArray): void {
  const account = payload.readUTFString().trim();
  const hasOtherAccount = client.account !== '' && client.account !== account;
  if (!isAccount(account) || hasOtherAccount) {
    client.send(Commands.C1300, (bytes) => bytes.writeByte(REFUSED));
    return;
  }
  client.account = account;
  game.kickOthers(client);
  client.send(Commands.C1300, (bytes) =>
    bytes.writeByte(DONE).writeUint32(openedAt()).writeUint32(0).writeUint32(unixTime()),
  );
}

// Creating and choosing a role

function sendRoleList({ roles }: Game, client: Client): void {
  const own = roles.of(client.account);
  client.send(Commands.C1301, (bytes) => {
    bytes.writeUint16(own.length);
    for (const role of own) bytes.writeUint32(role.id);
  });
}

function sendRandomName(game: Game, client: Client, payload: GameByteArray): void {
  const sex = payload.readUint8() === WOMAN ? WOMAN : MAN;
  let name = makeName(sex);
  // Gives up now and then, in case that all names are taken.
  while (isNameTaken(game, name) && Math.random() > 0.01) name = makeName(sex);
  client.send(Commands.C1305, (bytes) => bytes.writeUTFString(name));
}

function makeName(sex: typeof MAN | typeof WOMAN): string {
  const pick = (list: readonly string[]) => list[Math.floor(Math.random() * list.length)];
  return pick(FIRST_CHARACTERS) + pick(MIDDLE_CHARACTERS) + pick(LAST_CHARACTERS[sex]);
}

/** Creates a role. The answer contains its id. */
function createRole(game: Game, client: Client, payload: GameByteArray): void {
  const job = payload.readUint8();
  const sex = payload.readUint8();
  const name = payload.readUTFString().trim();
  const answer = checkNewRole(game, client, { job, sex, name });
  client.send(Commands.C1302, (bytes) => {
    bytes.writeByte(answer);
    if (answer === Creation.done) bytes.writeUint32(game.roles.create(client.account, name, job, sex).id);
  });
}

/** Whether a role can be created: `Creation.done`, or the reason why not. */
function checkNewRole(
  game: Game,
  { account }: Client,
  { job, sex, name }: { job: number; sex: number; name: string },
): number {
  if (name.length > LONGEST_NAME) return Creation.nameTooLong;
  if (isNameTaken(game, name)) return Creation.nameTaken;
  if (name === '') return Creation.noName;
  const hasRoom = account !== '' && game.roles.of(account).length < MOST_ROLES;
  if (!hasRoom) return Creation.tooManyRoles;
  if (![1, 2, 3].includes(job)) return Creation.unknownJob;
  if (![MAN, WOMAN].includes(sex)) return Creation.unknownSex;
  return Creation.done;
}

/** Lets a player enter the game with one of his roles. He can't change to another one before he leaves the game. */
function chooseRole(game: Game, client: Client, payload: GameByteArray): void {
  const id = payload.readUint32();
  const role = game.roles.of(client.account).find((one) => one.id === id);
  const isAllowed = role !== undefined && (client.role === null || client.role === role);
  if (isAllowed) enterWith(game, client, role);
  client.send(Commands.C1303, (bytes) => bytes.writeByte(isAllowed ? DONE : REFUSED));
}

function enterWith(game: Game, client: Client, role: Role): void {
  client.role = role;
  beginDay(role);
  game.world.events.emit('beforeLogin', role);
  // A player who died before he left is alive again, at the place where he could have revived for free.
  if (role.hp <= 0) Object.assign(role, game.world.refugeOf(role.sceneid), { hp: maxHpOf(role) });
}

// Requests of a player who has entered the game

/** Sends the client's own time back, and the server's time. */
function answerHeartbeat(client: Client, payload: GameByteArray): void {
  const sentAt = payload.readUint32();
  client.send(Commands.C1306, (bytes) => bytes.writeUint32(sentAt).writeUint32(unixTime()).writeUint32(0));
}

/** Sends the player's own role. The client asks for it when it enters the game. */
function sendOwnRole(game: Game, client: Client): void {
  if (!client.role) return;
  client.sendJson(Commands.C1400, recordOf(client.role));
  game.world.events.emit('login', client);
  // Shows the button for the commands of game masters.
  if (game.gm) client.sendSigned(87, 1, '1');
}
