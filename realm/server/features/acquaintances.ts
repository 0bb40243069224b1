import {
  FOUND_PLAYER,
  FRIEND_REQUEST,
  LISTED_PLAYER,
} from '../../../src/features/social/friends/playerFields';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client } from '../base/Client';
import { writeChatLine } from '../base/chatLine';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Game } from '../world/Game';
import { absent } from './absent';

/** The people whom a role knows. They are saved by name: computer players get new ids with every start of the server. */
interface Acquaintances {
  friends: string[];
  /** Players whom the role has blocked. */
  black: string[];
  /** Players who have killed the role, and how often. */
  enemies: { name: string; kills: number }[];
  /** Messages that the player has missed while he was away. */
  whispers: { from: string; words: string }[];
  /** Deaths while the player was away: when, where, and who has killed him. */
  kills: { time: number; map: number; name: string }[];
}

declare module '../base/records' {
  interface Role {
    acquaintances: Acquaintances;
  }
}

/** A player or computer player, as lists show him. */
export interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  sex: number;
  /** Name of the guild; empty for none. */
  faction: string;
  viplevel?: number;
  isOnline: boolean;
  /** The second of the last logout; 0 for players who are online. */
  lastSeen: number;
}

/** Number of missed messages that are kept for a player. */
const MOST_WHISPERS = 50;
/** Time until a computer player answers a whisper. */
const ANSWER_MS = 1500;

/** What computer players answer to whispers. */
const ANSWERS = [
  '在呢，什么事？#/(a1)',
  '我正在打怪，等会儿聊 #/(a5)',
  '好啊，一起去迷雾林吧',
  '哈哈，说得对 #/(a8)',
  '缺药水吗？我这儿还有不少',
  '我在喷泉边上，过来找我',
];

/** Converts a player into an entry for the lists of friends, blocked players and enemies. */
export function toPerson(role: Role, { isOnline }: { isOnline: boolean }): Person {
  const { id, name, level, job, sex } = role;
  const { faction = '', viplevel = 0 } = looksOf(role);
  const lastSeen = isOnline ? 0 : role.seenAt || unixTime();
  return { id, name, level, job, sex, faction, viplevel, isOnline, lastSeen };
}

/** Everybody whom a player can know: the computer players on the maps, those who are never online, and all players. */
export function everybody(game: Game): Person[] {
  const onMaps = [...game.world.things.values()].filter(({ kind }) => kind === Kind.Player);
  return [
    ...onMaps.map(({ id, name, level, job = 1, sex = 1, faction = '', viplevel = 0 }) => ({
      id,
      name,
      level,
      job,
      sex,
      faction,
      viplevel,
      isOnline: true,
      lastSeen: 0,
    })),
    ...absent.map((one) => ({ ...one, isOnline: false })),
    ...game.roles.all.map((role) => toPerson(role, { isOnline: game.clientOf(role.id) !== undefined })),
  ];
}

export const findByName = (game: Game, name: string): Person | undefined =>
  everybody(game).find((one) => one.name === name);

/** The people with these names, in the same order. Names that nobody has any more are left out. */
export function findAllByName(game: Game, names: readonly string[]): Person[] {
  const people = everybody(game);
  return names.flatMap((name) => people.find((one) => one.name === name) ?? []);
}

/** Everybody who is online and isn't a friend of the player. Computer players in dungeons aren't among them. */
export function strangersTo(game: Game, role: Role | null): Person[] {
  const friends = role?.acquaintances.friends ?? [];
  const isTemporary = (id: number) => game.world.things.get(id)?.isTemporary;
  return everybody(game).filter(
    ({ id, name, isOnline }) => isOnline && id !== role?.id && !isTemporary(id) && !friends.includes(name),
  );
}

/** Writes a person in the form that the lists of friends, blocked players and enemies have. */
export const writePerson = (bytes: GameByteArray, { isOnline, lastSeen, ...person }: Person) =>
  writeFields(bytes, LISTED_PLAYER, {
    ...person,
    online: isOnline ? 1 : 0,
    onlineTime: lastSeen,
    attack: person.level * 120,
  });

/** Writes a person in the form that the results of a search have. */
export const writeFound = (bytes: GameByteArray, person: Person) => writeFields(bytes, FOUND_PLAYER, person);

/**
 * Tells a player that somebody has added him as a friend. If the other player isn't his friend yet, the client asks him
 * whether he wants to add him, too.
 */
export function tellAdded(client: Client, by: Person): void {
  client.send(Commands.C2003, (bytes) => bytes.writeUint32(by.id).writeUTFString(by.name));
  if (client.role?.acquaintances.friends.includes(by.name)) return;
  client.send(Commands.C1813, (bytes) => writeFields(bytes, FRIEND_REQUEST, by));
}

/** Shows a player a message of his talk with `partner`. The speaker is the partner, if `speakerId` isn't given. */
export function sendWhisper(client: Client, partner: Person, text: string, speakerId = partner.id): void {
  client.send(Commands.C1757, (bytes) => {
    writeChatLine(bytes.writeUint32(speakerId), partner, text, partner.faction);
    bytes.writeByte(partner.isOnline ? 1 : 0).writeUint32(partner.lastSeen);
  });
}

/**
 * Whispers to a computer player, who answers, or to a player who is away. He gets the message when he comes back. In both
 * cases the speaker sees his own message.
 */
export function whisperToStranger(game: Game, client: Client, targetId: number, text: string): void {
  const { role } = client;
  const target = everybody(game).find(({ id }) => id === targetId);
  if (!role || !target) return;
  sendWhisper(client, target, text, role.id);
  const missed = game.roles.find(targetId)?.acquaintances.whispers;
  missed?.push({ from: role.name, words: text });
  missed?.splice(0, missed.length - MOST_WHISPERS);
  if (!target.isOnline) return;
  const answer = ANSWERS[(text.length + target.id) % ANSWERS.length];
  game.world.after(ANSWER_MS, () => sendWhisper(client, target, answer));
}
