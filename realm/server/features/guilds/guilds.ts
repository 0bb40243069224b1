import { LEAGUE } from '../../../../src/features/social/guild/guildFields';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import {
  FOUNDING,
  GIFTS_A_DAY,
  gifts,
  LONGEST_NAME,
  levels,
  patience,
  recipes,
} from '../../../content/features/guilds';
import { Container, freeCells, give, itemById, pay, take } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/roles';
import { writeLine } from '../../base/writeLine';
import type { Feature, Game } from '../../world/Game';
import { startBossFight } from './bossFight';
import { type Guild, Log, leaderOf, may, memberOf, note, Post, Right, roomOf } from './Guild';
import { GuildRegister } from './GuildRegister';

declare module '../../base/roles' {
  interface Role {
    guild: Guild | null;
    /** How many guilds it has left, and when the last. */
    guildsLeft: number;
    leftGuildAt: number;
    /** When it was last there. */
    seenAt: number;
    /** Donations of today. */
    gifts: number;
  }
}

const DAY = 86_400;
const DISBANDS_AFTER = DAY / 2;
const LONGEST_NOTICE = 200;
const THINK_MS = 3000;
const CHATS_MS = 25_000;
const COURTS_MS = 180_000;
const LOOKS_MS = 15_000;
/** A new guild soon hears of people who would like to join it. */
const HEARD_OF_MS = 8000;
/** How long the strict guild waits for a first gift. */
const GRACE = 300;
const STRICT = 3;
const RENAMING = 10_087;
const YES = 0;
const STRIKES = ['maxAttack', 'maxMagicAttack', 'maxTao'];

const WORDS = [
  '今天的捐献别忘了 #/(a1)',
  '镇山巨灵一出来就喊我',
  '谁有多的玄铁，换点药水',
  '欢迎新来的朋友 #/(a8)',
  '公会升级就靠大家了',
];

const pick = <Item>(list: readonly Item[]): Item | undefined => list[Math.floor(Math.random() * list.length)];
const isBadWord = (text: string) => /[<>&'"]/.test(text);

type Answer = (client: Client, role: Role, guild: Guild) => number | undefined;

/** Founding, joining and leaving. */
function doors(game: Game, all: GuildRegister): void {
  const { world } = game;
  /** People of the town look for a guild now and then. */
  const attract = (guild: Guild) => {
    const free = [...all.people.all().values()].filter(
      ({ name, client, states }) => !client && states === 0 && !all.guildOf(name) && !all.roleOf(name),
    );
    for (const { name } of free.slice(0, 2)) apply(guild, name);
  };
  const apply = (guild: Guild, name: string) => {
    if (guild.applicants.some((one) => one.name === name)) return;
    const person = all.people.find(name);
    const { isOn, level, power } = guild.admission;
    if (isOn && person && person.level >= level && person.battle >= power && all.join(guild, name)) return;
    guild.applicants.push({ name, time: unixTime() });
    all.tellApplicants(guild);
  };

  game.answer(Commands.C1870, (client, role, payload) => {
    const [name, notice] = [payload.readUTFString().trim(), payload.readUTFString()];
    if (role.guild) return 1;
    if (name.length > LONGEST_NAME) return 2;
    if (role.ingot < FOUNDING.ingots) return 3;
    if (role.level < FOUNDING.level) return 4;
    if (!name || isBadWord(name)) return 5;
    if ([...all.all.values()].some((one) => one.name === name)) return 6;
    if (all.mustWait(role)) return 7;
    role.ingot -= FOUNDING.ingots;
    client.tellRole(['ingot']);
    const guild = all.found(role, name, notice.slice(0, LONGEST_NOTICE));
    all.sendGuild(client, guild);
    world.after(HEARD_OF_MS, () => attract(guild));
    return 0;
  });
  game.answer(Commands.C1872, (_client, role, payload) => {
    const guild = all.all.get(payload.readUint32());
    if (role.guild) return 1;
    if (!guild) return 3;
    if (all.mustWait(role)) return 5;
    const { isOn, level } = guild.admission;
    if (isOn && role.level < level) return 4;
    apply(guild, role.name);
    // Where no player decides, somebody of the town does.
    const judges = guild.members.filter(({ name }) => may(guild, name, Right.Approval) && all.roleOf(name));
    if (!role.guild && judges.length === 0)
      world.after(THINK_MS, () => {
        if (guild.applicants.some((one) => one.name === role.name)) all.join(guild, role.name);
      });
    return 0;
  });
  game.answer(Commands.C1873, (_client, role, payload) => {
    const guild = all.all.get(payload.readUint32());
    if (!guild?.applicants.some(({ name }) => name === role.name)) return 1;
    guild.applicants = guild.applicants.filter(({ name }) => name !== role.name);
    all.tellApplicants(guild);
    return 0;
  });
  game.on(Commands.C1882, (client) => {
    client.sendJson(Commands.C1882, { guilds: all.listed() });
    const asked = [...all.all.values()].filter(({ applicants }) =>
      applicants.some(({ name }) => name === client.role?.name),
    );
    if (asked.length > 0)
      client.send(Commands.C1911, (bytes) => {
        bytes.writeInt32(asked.length);
        for (const { id } of asked) bytes.writeInt32(id);
      });
  });
  game.on(Commands.C1913, (client, payload) => {
    const guild = all.all.get(payload.readInt32());
    const leader = guild && all.people.find(leaderOf(guild)?.name ?? '');
    if (guild)
      client.send(Commands.C1913, (bytes) =>
        bytes
          .writeUint32(guild.id)
          .writeUint32(leader?.id ?? 0)
          .writeUTFString(guild.notice),
      );
  });

  /** Takes applicants in or sends them away. */
  const answer = (role: Role, isYes: boolean, ids: readonly number[], full: number): number => {
    const { guild } = role;
    if (!guild || !may(guild, role.name, Right.Approval)) return 1;
    const people = [...all.people.all().values()].filter(({ id }) => ids.includes(id));
    const known = people.filter(({ name }) => guild.applicants.some((one) => one.name === name));
    if (known.length === 0) return 2;
    let isFull = false;
    for (const { name } of known) {
      if (isYes && guild.members.length >= roomOf(guild)) isFull = true;
      else if (isYes) all.join(guild, name);
      if (!isFull) guild.applicants = guild.applicants.filter((one) => one.name !== name);
    }
    all.tellApplicants(guild);
    return isFull ? full : 0;
  };
  game.answer(Commands.C1874, (_client, role, payload) => {
    const id = payload.readUint32();
    return answer(role, payload.readUint8() === YES, [id], 5);
  });
  game.answer(Commands.C1898, (_client, role, payload) => {
    const isYes = payload.readUint8() === YES;
    const ids = Array.from({ length: payload.readUint16() }, () => payload.readUint32());
    return answer(role, isYes, ids, 2);
  });
}

/** What members may do. */
function inside(game: Game, all: GuildRegister): void {
  const { world } = game;
  /** Answers who is in a guild; others hear the code that says so. */
  const member = (command: Commands, outside: number | undefined, run: Answer) =>
    game.answer(command, (client, role) => (role.guild ? run(client, role, role.guild) : outside));

  member(Commands.C1884, undefined, (client, _role, guild) => void all.sendGuild(client, guild));
  member(Commands.C1904, undefined, (client, _role, guild) => void all.sendProgress(client, guild));
  member(Commands.C1906, undefined, (client, _role, guild) => void all.sendLog(client, guild));
  member(
    Commands.C1885,
    undefined,
    (client, _role, guild) => void client.sendJson(Commands.C1885, { members: all.membersOf(guild) }),
  );
  member(Commands.C1887, undefined, (client, { name }, guild) => {
    if (may(guild, name, Right.Approval)) all.sendApplicants(client, guild);
    return undefined;
  });
  member(Commands.C1871, 4, (_client, { name }, guild) => {
    const { fund } = levels[guild.level - 1];
    if (!may(guild, name, Right.Upgrade)) return 1;
    if (guild.level >= levels.length) return 3;
    if (guild.fund < fund) return 2;
    guild.fund -= fund;
    guild.level++;
    note(guild, Log.Risen, name, { value: guild.level });
    all.tellProgress(guild);
    return 0;
  });
  member(Commands.C1907, 2, (_client, { name }, guild) => {
    if (!may(guild, name, Right.Upgrade)) return 3;
    if (guild.level === 1 || guild.members.length > levels[guild.level - 2].room) return 1;
    guild.level--;
    all.tellProgress(guild);
    return 0;
  });
  member(Commands.C1880, 2, (_client, { name }, guild) => {
    if (leaderOf(guild)?.name === name && guild.members.length > 1) return 1;
    note(guild, Log.Left, name);
    all.part(guild, name);
    return 0;
  });
  const tellEnd = (guild: Guild) => {
    for (const client of all.clientsOf(guild))
      client.send(Commands.C1912, (bytes) => bytes.writeUint32(guild.disbandAt));
  };
  member(Commands.C1881, 0, (_client, { name }, guild) => {
    if (!may(guild, name, Right.Disband)) return 0;
    guild.disbandAt = guild.disbandAt ? 0 : unixTime() + DISBANDS_AFTER;
    tellEnd(guild);
    return 1;
  });
  member(
    Commands.C1912,
    undefined,
    (client, _role, guild) => void client.send(Commands.C1912, (bytes) => bytes.writeUint32(guild.disbandAt)),
  );
  member(Commands.C1914, 0, (_client, { name }, guild) => {
    const leader = leaderOf(guild);
    const away = leader && all.people.find(leader.name)?.states;
    const days = patience[memberOf(guild, name)?.post ?? 0];
    if (!leader || !away || days === undefined || unixTime() - away < days * DAY) return 0;
    all.appoint(guild, name, Post.Leader, leader.name);
    return 1;
  });
  game.answer(Commands.C1878, (_client, { guild, name }, payload) => {
    payload.readUint8();
    const notice = payload.readUTFString();
    if (!guild || !may(guild, name, Right.Notice)) return 1;
    if (notice.length > LONGEST_NOTICE) return 2;
    guild.notice = notice;
    note(guild, Log.Notice, name);
    for (const client of all.clientsOf(guild)) all.sendGuild(client, guild);
    return 0;
  });
  game.answer(Commands.C1877, (_client, { guild, name }, payload) => {
    const ids = Array.from({ length: payload.readUint32() }, () => payload.readUint32());
    const own = guild && memberOf(guild, name);
    if (!guild || !own || !may(guild, name, Right.Kick)) return 1;
    const others = [...all.people.all().values()].filter(({ id }) => ids.includes(id));
    if (others.some((one) => one.name === name)) return 3;
    const members = others.flatMap((one) => memberOf(guild, one.name) ?? []);
    if (members.length === 0) return 2;
    if (members.some(({ post }) => post <= own.post)) return 1;
    for (const one of members) all.expel(guild, one.name, name);
    return 0;
  });
  game.answer(Commands.C1886, (_client, { guild, name }, payload) => {
    const [id, post] = [payload.readUint32(), payload.readUint8()];
    const own = guild && memberOf(guild, name);
    const other = [...all.people.all().values()].find((one) => one.id === id);
    const target = guild && memberOf(guild, other?.name ?? '');
    const right = [Right.Demise, Right.Deputy, Right.Elder, Right.Dismissal][post];
    if (!guild || !own || !right) return right ? 1 : 4;
    if (!may(guild, name, right)) return 1;
    if (!target) return 5;
    if (target.post <= own.post) return 2;
    if (target.post === post) return 7;
    if (post === Post.Deputy && guild.members.some((one) => one.post === Post.Deputy)) return 6;
    all.appoint(guild, target.name, post, name);
    return 0;
  });
  game.answer(Commands.C1909, (_client, { guild, name }, payload) => {
    const [level, power, isOn] = [payload.readUint16(), payload.readUint32(), payload.readUint16() === 1];
    if (!guild || !may(guild, name, Right.Admission)) return 1;
    guild.admission = { isOn, level, power };
    return 0;
  });
  game.answer(Commands.C1910, (client, { guild, name }, payload) => {
    const wanted = payload.readUTFString().trim();
    if (!guild || !may(guild, name, Right.Rename)) return 1;
    if (!wanted || wanted.length > LONGEST_NAME) return 2;
    if (isBadWord(wanted)) return 3;
    if ([...all.all.values()].some((one) => one.name === wanted)) return 4;
    if (!pay(client, [[RENAMING, 1]])) return 2;
    guild.name = wanted;
    for (const one of all.clientsOf(guild)) {
      all.sendGuild(one, guild);
      all.tellRole(one.role?.name ?? '');
    }
    return 0;
  });

  game.answer(Commands.C1899, (client, role, payload) => {
    const gift = gifts[payload.readUint32()];
    const { guild } = role;
    const own = guild && memberOf(guild, role.name);
    if (!guild || !own) return 2;
    if (!gift) return 3;
    if (role.gifts >= GIFTS_A_DAY) return 5;
    const { money, cost, fund, thanks } = gift;
    if (role[money] < cost) return money === 'ingot' ? 1 : 4;
    role[money] -= cost;
    client.tellRole([money]);
    role.gifts++;
    guild.fund += fund;
    own.donate += thanks;
    const type = money === 'ingot' ? Log.Ingots : Log.Gold;
    note(guild, type, role.name, { value: cost, bangValue: fund, num: thanks });
    all.tellProgress(guild);
    return 0;
  });
  game.answer(Commands.C2204, (client, role, payload) => {
    const [recipe, piece] = [recipes.get(payload.readUint32()), itemById(role, payload.readUint32())];
    const isFit =
      recipe?.pieces.length === 0 ||
      (piece?.container === Container.Pack && recipe?.pieces.includes(piece.configId));
    if (!recipe || !role.guild || !isFit || role.gold < recipe.gold) return 1;
    if (freeCells(role) < 1) return 2;
    if (!pay(client, recipe.materials)) return 1;
    role.gold -= recipe.gold;
    client.tellRole(['gold']);
    if (piece && recipe.pieces.length > 0) take(client, piece, 1);
    const made = pick(recipe.results.flatMap(([weight, id]) => Array<number>(weight).fill(id))) ?? 0;
    give(client, made, 1);
    note(role.guild, Log.Made, role.name, { value: made });
    return 0;
  });

  // Alliances
  const allies = (client: Client, guild: Guild) => {
    client.send(Commands.C1897, (bytes) => {
      bytes.writeUint8(guild.allies.length);
      for (const id of guild.allies) bytes.writeUint32(id);
    });
    return undefined;
  };
  member(Commands.C1897, undefined, (client, _role, guild) => allies(client, guild));
  member(Commands.C1892, undefined, (client, _role, guild) => {
    const others = guild.allies.flatMap((id) => all.all.get(id) ?? []);
    client.send(Commands.C1892, (bytes) => {
      bytes.writeInt16(1).writeByte(1).writeInt16(others.length);
      for (const { id, name, level, members, ...one } of others) {
        const leader = leaderOf({ id, name, level, members, ...one })?.name ?? '';
        writeFields(bytes, LEAGUE, { id, name, leader, level, num: members.length });
        for (let mark = 0; mark < 6; mark++) bytes.writeByte(0);
      }
    });
    return undefined;
  });
  const befriend = (one: Guild, other: Guild, isAlly: boolean) => {
    for (const [guild, { id, name }] of [
      [one, other],
      [other, one],
    ] as const) {
      guild.allies = guild.allies.filter((ally) => ally !== id);
      if (isAlly) guild.allies.push(id);
      for (const client of all.clientsOf(guild)) {
        allies(client, guild);
        client.sendJson(Commands.C1876, { code: isAlly ? 12 : 13, para1: name, para2: '' });
      }
    }
  };
  game.answer(Commands.C1893, (_client, { guild, name }, payload) => {
    const other = all.all.get(payload.readUint32());
    if (!guild || leaderOf(guild)?.name !== name) return 1;
    if (!other || other === guild) return 2;
    if (guild.allies.includes(other.id)) return 3;
    const leader = all.people.find(leaderOf(other)?.name ?? '')?.client;
    if (leader)
      leader.send(Commands.C1895, (bytes) => bytes.writeUint32(guild.id).writeUTFString(guild.name));
    else world.after(THINK_MS, () => befriend(guild, other, true));
    return 0;
  });
  game.on(Commands.C1894, ({ role }, payload) => {
    const [other, isYes] = [all.all.get(payload.readUint32()), payload.readUint8() === YES];
    const guild = role?.guild;
    if (!guild || !other || leaderOf(guild)?.name !== role.name) return;
    if (isYes) befriend(other, guild, true);
    for (const client of all.clientsOf(other))
      client.send(Commands.C1894, (bytes) => bytes.writeByte(isYes ? 0 : 1).writeUTFString(guild.name));
  });
  game.on(Commands.C1896, (client, payload) => {
    const other = all.all.get(payload.readUint32());
    const guild = client.role?.guild;
    if (!guild || !other || leaderOf(guild)?.name !== client.role?.name) return;
    befriend(guild, other, false);
    client.send(Commands.C1896, (bytes) => bytes.writeByte(0));
  });

  /** Guilds of the town seek the friendship of those that players lead. */
  game.every(COURTS_MS, () => {
    for (const guild of all.all.values()) {
      const leader = all.people.find(leaderOf(guild)?.name ?? '')?.client;
      const suitor = pick(
        [...all.all.values()].filter(
          (one) => one !== guild && !one.allies.includes(guild.id) && !all.roleOf(leaderOf(one)?.name ?? ''),
        ),
      );
      if (leader && suitor)
        leader.send(Commands.C1895, (bytes) => bytes.writeUint32(suitor.id).writeUTFString(suitor.name));
    }
  });
  game.every(LOOKS_MS, () => {
    const now = unixTime();
    for (const guild of [...all.all.values()]) {
      if (guild.disbandAt && guild.disbandAt <= now) all.disband(guild);
      const leader = leaderOf(guild)?.name ?? '';
      if (guild.id !== STRICT || all.roleOf(leader)) continue;
      const idle = guild.members.filter(
        ({ name, since, donate }) => donate === 0 && now - since > GRACE && all.roleOf(name),
      );
      for (const { name } of idle) all.expel(guild, name, leader);
    }
  });
  game.every(CHATS_MS, () => {
    for (const guild of all.all.values()) {
      const clients = all.clientsOf(guild);
      if (clients.length === 0) continue;
      const speaker = pick(
        guild.members.flatMap(({ name, post }) => {
          const person = all.people.find(name);
          return person && !person.client && person.states === 0 ? [{ person, post }] : [];
        }),
      );
      const words = pick(WORDS);
      if (speaker && words)
        for (const client of clients)
          client.send(Commands.C1753, (bytes) =>
            writeLine(
              bytes,
              { ...speaker.person, sex: speaker.person.gender },
              words,
              guild.name,
              speaker.post,
            ),
          );
    }
  });
  game.line('join_[GUILD]', 'a guild of the town takes the player in, as its leader', ({ role }, id = 1) => {
    const guild = all.all.get(id);
    const leader = guild && leaderOf(guild)?.name;
    if (guild && leader && all.join(guild, role.name)) all.appoint(guild, role.name, Post.Leader, leader);
  });
  game.line('expel', 'the guild turns the player out', ({ role }) => {
    if (role.guild) all.expel(role.guild, role.name, leaderOf(role.guild)?.name ?? '');
  });
  game.line('guild_fund_[N]', 'the guild gets money', ({ role }, fund = 10_000) => {
    if (!role.guild) return;
    role.guild.fund += fund;
    all.tellProgress(role.guild);
  });
}

/** GuildRegister of players and townspeople, who found, join, lead and leave them as players do. */
export const guilds: Feature = {
  fields: () => ({
    ...{ guild: null, guildsLeft: 0, leftGuildAt: 0, seenAt: 0 },
    blessings: { gold: 0, ingot: 0 },
  }),
  daily: () => ({ gifts: 0 }),
  bonus({ guild, level }, column) {
    if (!guild) return 0;
    const { hp, attack } = levels[guild.level - 1];
    if (column === 'hp') return hp;
    return STRIKES.includes(column) ? Math.round(((10 + level * 3) * 2 * attack) / 10_000) : 0;
  },
  looks: ({ guild }) => ({ guildid: guild?.id ?? 0, faction: guild?.name ?? '' }),
  record: ({ guild, guildsLeft, name }) => ({
    guildrank: (guild && memberOf(guild, name)?.post) ?? Post.Member,
    exitguildnum: guildsLeft,
    factionlevel: guild?.level ?? 0,
  }),
  start(game) {
    const all = new GuildRegister(game);
    doors(game, all);
    inside(game, all);
    startBossFight(game, all);
    game.when('leave', ({ role }) => {
      if (role) role.seenAt = unixTime();
    });
  },
};
