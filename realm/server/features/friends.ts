import {
  FOUND_PLAYER,
  FRIEND_REQUEST,
  LISTED_PLAYER,
} from '../../../src/features/social/friends/playerFields';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { FOREST, TOWN } from '../../content/tables/world';
import type { Client } from '../base/Client';
import { writeChatLine } from '../base/chatLine';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { looksOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { absent } from './absent';

/** Whom a role knows, by name: people of the town are numbered anew with every start of the game. */
interface Acquaintances {
  friends: string[];
  black: string[];
  enemies: { name: string; kills: number }[];
  /** What was whispered to the player while he was away, and by whom. */
  whispers: { from: string; words: string }[];
  /** Deaths that happened while the player was away. */
  kills: { time: number; map: number; name: string }[];
}

declare module '../base/records' {
  interface Role {
    acquaintances: Acquaintances;
  }
}

interface Person {
  id: number;
  name: string;
  level: number;
  job: number;
  sex: number;
  faction: string;
  viplevel?: number;
  isOnline: boolean;
  /** Unix seconds. */
  lastSeen: number;
}

const HOUR = 3600;

const newAcquaintances = (): Acquaintances => ({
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

enum Refusal {
  Known = 1,
  Self = 2,
  Unknown = 3,
}

const ANSWER_MS = 1500;
const BEFRIEND_MS = 2500;
const GREET_MS = 20_000;
/** Somebody adds a new player a while after he has come. */
const ADMIRER_MS = 90_000;
const RECOMMENDED = 8;

/** What townspeople say to whispers. */
const ANSWERS = [
  '在呢，什么事？#/(a1)',
  '我正在打怪，等会儿聊 #/(a5)',
  '好啊，一起去迷雾林吧',
  '哈哈，说得对 #/(a8)',
  '缺药水吗？我这儿还有不少',
  '我在喷泉边上，过来找我',
];

function toPerson(role: Role, isOnline: boolean): Person {
  const { id, name, level, job, sex } = role;
  return {
    id,
    name,
    level,
    job,
    sex,
    faction: looksOf(role).faction ?? '',
    viplevel: looksOf(role).viplevel ?? 0,
    isOnline,
    lastSeen: isOnline ? 0 : role.seenAt || unixTime(),
  };
}

/** Everybody whom one could know: people of the game, those who are away, and players. */
function everybody(game: Game): Person[] {
  const people = [...game.world.things.values()].filter(({ kind }) => kind === Kind.Player);
  return [
    ...people.map(({ id, name, level, job = 1, sex = 1, faction = '', viplevel = 0 }) => ({
      ...{ id, name, level, job, sex, faction, viplevel, isOnline: true, lastSeen: 0 },
    })),
    ...absent.map((one) => ({ ...one, isOnline: false })),
    ...game.roles.all.map((role) => toPerson(role, game.clientOf(role.id) !== undefined)),
  ];
}

const writePerson = (bytes: GameByteArray, { isOnline, lastSeen: onlineTime, ...one }: Person) =>
  writeFields(bytes, LISTED_PLAYER, {
    ...one,
    online: isOnline ? 1 : 0,
    onlineTime,
    attack: one.level * 120,
  });

/** Tells a player that somebody has added him. */
function tellAdded(client: Client, by: Person): void {
  client.send(Commands.C2003, (bytes) => bytes.writeUint32(by.id).writeUTFString(by.name));
  client.send(Commands.C1813, (bytes) => writeFields(bytes, FRIEND_REQUEST, by));
}

/** Words that somebody whispers; those of the player himself come with the one whom he told them. */
const whisper = (client: Client, who: Person, words: string, sender = who.id) =>
  client.send(Commands.C1757, (bytes) => {
    writeChatLine(bytes.writeUint32(sender), who, words, who.faction);
    bytes.writeByte(who.isOnline ? 1 : 0).writeUint32(who.lastSeen);
  });

/** Who is there to stay, and no friend of the player yet. */
function strangersTo(game: Game, role: Role | null): Person[] {
  const isPassing = (id: number) => game.world.things.get(id)?.isTemporary;
  return everybody(game).filter(
    ({ id, name, isOnline }) =>
      isOnline && id !== role?.id && !isPassing(id) && !role?.acquaintances.friends.includes(name),
  );
}

/** Somebody whom the player doesn't know adds him. */
function admire(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const strangers = strangersTo(game, role);
  const one = strangers[Math.floor(Math.random() * strangers.length)];
  if (one) tellAdded(client, one);
}

/** A whisper to who isn't there to hear it: it is echoed. People of the town answer, players hear it when they come. */
export function whisperToStranger(game: Game, client: Client, targetId: number, text: string): void {
  const { role } = client;
  const target = everybody(game).find(({ id }) => id === targetId);
  if (!role || !target) return;
  whisper(client, target, text, role.id);
  game.roles.find(targetId)?.acquaintances.whispers.push({ from: role.name, words: text });
  if (target.isOnline)
    game.world.after(ANSWER_MS, () =>
      whisper(client, target, ANSWERS[(text.length + target.id) % ANSWERS.length]),
    );
}

/** Friends, blocked players and enemies. */
export const friends: Feature = {
  fields: () => ({ acquaintances: newAcquaintances() }),

  start(game) {
    game.gmCommand('admirer', 'somebody adds the player as a friend', ({ client }) => admire(game, client));
    const known = (names: readonly string[]) => {
      const people = everybody(game);
      return names.flatMap((name) => people.find((one) => one.name === name) ?? []);
    };
    const named = (name: string) => everybody(game).find((one) => one.name === name);
    const nameOf = (id: number) => everybody(game).find((one) => one.id === id)?.name;

    /** Adds somebody to a list, or says why not. */
    const add = (client: Client, command: Commands, name: string, list: string[]): Person | undefined => {
      const one = named(name);
      let refusal = 0;
      if (list.includes(name)) refusal = Refusal.Known;
      if (!one) refusal = Refusal.Unknown;
      if (one?.id === client.role?.id) refusal = Refusal.Self;
      if (one && refusal === 0) return one;
      client.send(command, (bytes) => bytes.writeByte(refusal));
      return undefined;
    };
    const remove = (client: Client, command: Commands, id: number, isGone: boolean) =>
      client.send(command, (bytes) => {
        bytes.writeByte(isGone ? 0 : 1);
        if (isGone) bytes.writeUint32(id);
      });
    /** Takes a name off a list; false when it wasn't there. */
    const drop = (list: string[], id: number) => {
      const at = list.indexOf(nameOf(id) ?? '');
      if (at >= 0) list.splice(at, 1);
      return at >= 0;
    };

    for (const [command, list] of [
      [Commands.C1800, 'friends'],
      [Commands.C1803, 'black'],
    ] as const)
      game.on(command, (client) => {
        const people = known(client.role?.acquaintances[list] ?? []);
        client.send(command, (bytes) => {
          bytes.writeInt16(people.length);
          for (const one of people) writePerson(bytes, one);
        });
      });

    game.on(Commands.C1801, (client, payload) => {
      const { role } = client;
      if (!role) return;
      const { friends: list } = role.acquaintances;
      const one = add(client, Commands.C1801, payload.readUTFString(), list);
      if (!one) return;
      list.push(one.name);
      client.send(Commands.C1801, (bytes) => writePerson(bytes.writeByte(0), one));
      const other = game.clientOf(one.id);
      if (other) tellAdded(other, toPerson(role, true));
      else if (one.isOnline)
        game.world.after(BEFRIEND_MS, () => {
          client.send(Commands.C2003, (bytes) => bytes.writeUint32(one.id).writeUTFString(one.name));
          whisper(client, one, '加上你了，以后一起玩！#/(a1)');
        });
    });
    game.on(Commands.C1804, (client, payload) => {
      const list = client.role?.acquaintances.black;
      const one = list && add(client, Commands.C1804, payload.readUTFString(), list);
      if (!one) return;
      list.push(one.name);
      client.send(Commands.C1804, (bytes) => writePerson(bytes.writeByte(0), one));
    });
    game.on(Commands.C1802, (client, payload) => {
      const id = payload.readUint32();
      remove(client, Commands.C1802, id, drop(client.role?.acquaintances.friends ?? [], id));
    });
    game.on(Commands.C1805, (client, payload) => {
      const id = payload.readUint32();
      remove(client, Commands.C1805, id, drop(client.role?.acquaintances.black ?? [], id));
    });

    game.on(Commands.C1806, (client) => {
      const enemies = client.role?.acquaintances.enemies ?? [];
      const people = known(enemies.map(({ name }) => name));
      client.send(Commands.C1806, (bytes) => {
        bytes.writeUint16(people.length);
        for (const one of people)
          writePerson(bytes, one).writeInt32(enemies.find(({ name }) => name === one.name)?.kills ?? 0);
      });
    });
    game.on(Commands.C1807, (client, payload) => {
      const enemies = client.role?.acquaintances.enemies;
      if (!enemies) return;
      const names = enemies.map(({ name }) => name);
      const one = add(client, Commands.C1807, payload.readUTFString(), names);
      if (!one) return;
      enemies.push({ name: one.name, kills: 0 });
      client.send(Commands.C1807, (bytes) => writePerson(bytes.writeByte(0), one).writeInt32(0));
    });
    game.on(Commands.C1808, (client, payload) => {
      const id = payload.readUint32();
      const enemies = client.role?.acquaintances.enemies ?? [];
      const at = enemies.findIndex(({ name }) => name === nameOf(id));
      if (at >= 0) enemies.splice(at, 1);
      remove(client, Commands.C1808, id, at >= 0);
    });

    /** A friend welcomes who comes for the first time. */
    const greet = (client: Client) => {
      const friend = known(client.role?.acquaintances.friends ?? []).find(({ isOnline }) => isOnline);
      if (friend)
        game.world.after(GREET_MS, () => whisper(client, friend, '你也来雾岭了？有事随时喊我 #/(a1)'));
    };
    const tellKill = (client: Client, { time, map, name }: Acquaintances['kills'][number]) =>
      client.send(Commands.C1812, (bytes) => bytes.writeUint32(time).writeUint32(map).writeUTFString(name));
    game.on(Commands.C1809, (client) => {
      const { role } = client;
      if (!role) return;
      const missed = role.acquaintances.kills.splice(0);
      for (const kill of missed) tellKill(client, kill);
      if (missed.length > 0) greet(client);
      for (const { from, words } of role.acquaintances.whispers.splice(0)) {
        const speaker = named(from);
        if (speaker) whisper(client, speaker, words);
      }
      game.world.after(ADMIRER_MS, () => {
        if (game.clientOf(role.id) === client) admire(game, client);
      });
    });
    game.when('rename', ({ name }, before) => {
      const follow = (names: string[]) => names.map((one) => (one === before ? name : one));
      for (const { acquaintances: own } of game.roles.all) {
        Object.assign(own, { friends: follow(own.friends), black: follow(own.black) });
        for (const one of [...own.enemies, ...own.kills]) if (one.name === before) one.name = name;
        for (const one of own.whispers) if (one.from === before) one.from = name;
      }
    });
    game.when('death', (client, by) => {
      const { role } = client;
      const killer = everybody(game).find(({ id }) => id === by);
      if (!role || !killer || by === role.id) return;
      tellKill(client, { time: unixTime(), map: role.sceneid, name: killer.name });
      const { enemies } = role.acquaintances;
      const enemy = enemies.find(({ name }) => name === killer.name);
      if (enemy) enemy.kills++;
      else enemies.push({ name: killer.name, kills: 1 });
    });

    game.on(Commands.C1810, (client) => {
      const strangers = strangersTo(game, client.role);
      const from = Math.floor(Math.random() * strangers.length);
      const some = [...strangers.slice(from), ...strangers.slice(0, from)].slice(0, RECOMMENDED);
      client.send(Commands.C1810, (bytes) => {
        bytes.writeUint32(some.length);
        for (const one of some) writeFields(bytes, FOUND_PLAYER, one);
      });
    });
    game.on(Commands.C1811, (client, payload) => {
      const keyword = payload.readUTFString();
      const people = everybody(game).filter(({ id }) => id !== client.role?.id);
      const one =
        people.find(({ name }) => name === keyword) ?? people.find(({ name }) => name.includes(keyword));
      if (one) client.send(Commands.C1811, (bytes) => writeFields(bytes, FOUND_PLAYER, one));
      // A search has no answer for nobody: the refusal of a friendship says it.
      else client.send(Commands.C1801, (bytes) => bytes.writeByte(Refusal.Unknown));
    });
  },
};
