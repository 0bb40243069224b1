import { LOG_ENTRY, PROGRESS } from '../../../../src/features/social/guild/guildFields';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { pauses } from '../../../content/features/guilds';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { Kind } from '../../base/things';
import type { Game } from '../../world/Game';
import { type Guild, Log, leaderOf, may, memberOf, newGuild, Post, Right, roomOf, writeLog } from './Guild';
import { People, type Person } from './people';

const HOUR = 3600;
/** Ids up to this one belong to guilds of computer players. */
const LAST_TOWN_GUILD = 10;

/** Code of `C1876`: the client announces that a member was expelled. */
const EXPELLED = 2;

/** A guild of computer players. */
interface TownGuild {
  notice: string;
  level: number;
  /** Name of the leader, if he isn't the strongest of the members in the town. */
  leader?: string;
  /** Whether players join without an approval. */
  isOpen: boolean;
  /** Names of members who are never in the town. */
  absent: readonly string[];
}

/** The guilds of computer players, by id. Their names and members come from the computer players in the town. */
const TOWN_GUILDS: Record<number, TownGuild> = {
  1: {
    notice: '新人随到随进，不问来路。\n每到整点一起打镇山巨灵。',
    level: 4,
    isOpen: true,
    absent: ['沈青书'],
  },
  3: {
    notice: '入会先交帖，会长看过便回。\n入会五分钟内请捐献一次，否则请离。',
    level: 7,
    isOpen: false,
    absent: ['苏小楼', '柳三变'],
  },
  5: { notice: '会长云游四海，久未归来。', level: 2, leader: '燕十七', isOpen: true, absent: ['顾惜朝'] },
};

/** All guilds. Adds and removes their members, and tells the players about it. */
export class GuildRegister {
  readonly guilds = new Map<number, Guild>();
  readonly people: People;
  /** Runs when a guild has a new leader. Replaced by the alliances. */
  onNewLeader: (guild: Guild) => void = () => {};

  constructor(readonly game: Game) {
    this.people = new People(game);
    this.addTownGuilds();
    this.addSavedGuilds();
    game.when('rename', ({ name }, oldName) => this.changeName(oldName, name));
  }

  /** The connected players of a guild. */
  clientsOf({ members }: Guild): Client[] {
    const names = new Set(members.map(({ name }) => name));
    return this.game.roles.all
      .filter(({ name }) => names.has(name))
      .flatMap(({ id }) => this.game.clientOf(id) ?? []);
  }

  /** The role with a name; `undefined` for computer players. */
  roleOf(name: string): Role | undefined {
    return this.game.roles.all.find((role) => role.name === name);
  }

  /** The guild of a player or computer player. */
  guildOf(name: string): Guild | undefined {
    return [...this.guilds.values()].find((guild) => memberOf(guild, name));
  }

  isNameTaken(name: string): boolean {
    return [...this.guilds.values()].some((guild) => guild.name === name);
  }

  /** Founds a guild with one player as its leader. */
  found(role: Role, name: string, notice: string): Guild {
    const { realmData } = this.game;
    // Ids of disbanded guilds aren't used again: the city or an auction may still belong to such a guild.
    realmData.lastGuild = Math.max(realmData.lastGuild ?? LAST_TOWN_GUILD, ...this.guilds.keys()) + 1;
    const guild = newGuild(realmData.lastGuild, name, notice, role.name);
    this.guilds.set(guild.id, guild);
    this.withdrawApplications(role.name);
    this.welcome(guild, role);
    return guild;
  }

  /** Whether a player must wait before he can join a guild, because he has left another one. */
  mustWait({ guildsLeft, leftGuildAt }: Role): boolean {
    const hours = guildsLeft > 0 ? pauses[Math.min(guildsLeft, pauses.length) - 1] : 0;
    return unixTime() < leftGuildAt + hours * HOUR;
  }

  /** Adds a member and tells everybody. Returns false when the guild is full, or he is already in a guild. */
  join(guild: Guild, name: string): boolean {
    if (guild.members.length >= roomOf(guild) || this.guildOf(name)) return false;
    guild.members.push({ name, post: Post.Member, donate: 0, since: unixTime() });
    writeLog(guild, Log.Joined, name);
    this.withdrawApplications(name);
    const role = this.roleOf(name);
    if (role) this.welcome(guild, role);
    this.announce(guild, `${name} 加入了公会`);
    this.tellMembers(guild);
    return true;
  }

  /** Tells a player that he is in a guild now. */
  private welcome(guild: Guild, role: Role): void {
    role.guild = guild;
    this.tellRole(role.name);
    this.game
      .clientOf(role.id)
      ?.send(Commands.C1875, (bytes) => bytes.writeUint32(role.id).writeUTFString(guild.name));
  }

  /** Removes a member. A guild without members is deleted. */
  removeMember(guild: Guild, name: string): void {
    guild.members = guild.members.filter((one) => one.name !== name);
    if (guild.members.length === 0) this.guilds.delete(guild.id);
    const role = this.roleOf(name);
    if (role) {
      role.guild = null;
      role.guildsLeft += 1;
      role.leftGuildAt = unixTime();
      this.tellRole(name);
    }
    this.tellMembers(guild);
  }

  /** Removes a member against his will. `by` is the name of the member who has decided it. */
  expel(guild: Guild, name: string, by: string): void {
    writeLog(guild, Log.Expelled, by, { nameStr1: name });
    for (const client of this.clientsOf(guild))
      client.sendJson(Commands.C1876, { code: EXPELLED, para1: name, para2: by });
    this.removeMember(guild, name);
  }

  disband(guild: Guild): void {
    for (const { name } of [...guild.members]) this.removeMember(guild, name);
    this.guilds.delete(guild.id);
  }

  /** Gives a member another post. When he becomes the leader, the old leader becomes an ordinary member. */
  appoint(guild: Guild, name: string, post: number, by: string): void {
    const member = memberOf(guild, name);
    const giver = memberOf(guild, by);
    if (!member || !giver) return;
    if (post === Post.Leader) {
      giver.post = Post.Member;
      writeLog(guild, Log.BecameLeader, name);
    } else {
      const type = post < member.post ? Log.Promoted : Log.Demoted;
      writeLog(guild, type, by, { nameStr1: name, value: post });
    }
    member.post = post;
    for (const changed of new Set([name, by])) this.tellRole(changed);
    this.tellMembers(guild);
    if (post === Post.Leader) this.onNewLeader(guild);
  }

  /** Takes back all applications of a player or computer player. */
  withdrawApplications(name: string): void {
    for (const guild of this.guilds.values())
      guild.applicants = guild.applicants.filter((one) => one.name !== name);
  }

  /** Changes the level of a guild, on which the attributes of its members depend. */
  setLevel(guild: Guild, level: number): void {
    guild.level = level;
    for (const client of this.clientsOf(guild)) client.tellWholeRole();
  }

  private changeName(oldName: string, name: string): void {
    for (const guild of this.guilds.values()) {
      const entries = [...guild.members, ...guild.applicants].filter((one) => one.name === oldName);
      for (const entry of entries) entry.name = name;
      if (entries.length > 0) this.tellMembers(guild);
    }
  }

  // Messages to the players

  /** Tells a player his own record, and other players how he looks: both contain his guild. */
  tellRole(name: string): void {
    const client = this.game.clientOf(this.roleOf(name)?.id ?? 0);
    client?.tellWholeRole();
    if (client) this.game.world.tellLooks(client);
  }

  /** Writes a line into the guild's chat. */
  announce(guild: Guild, text: string): void {
    for (const client of this.clientsOf(guild))
      client.send(Commands.C1764, (bytes) => bytes.writeUTFString(text));
  }

  /** Shows the guild's name over the heads of its computer players, and removes it from those who have left. */
  updateGuildNames({ id, name, members }: Guild): void {
    const { world } = this.game;
    for (const one of world.things.values()) {
      if (one.kind !== Kind.Player || one.isTemporary) continue;
      const isMember = members.some((member) => member.name === one.name);
      if (!isMember && one.guildid !== id) continue;
      const sign = isMember ? { guildid: id, faction: name } : { guildid: 0, faction: '' };
      if (one.guildid === sign.guildid && one.faction === sign.faction) continue;
      Object.assign(one, sign);
      world.tellProperties(one.id, sign);
    }
  }

  /** Tells all members the list of members. */
  tellMembers(guild: Guild): void {
    this.updateGuildNames(guild);
    const members = this.listMembers(guild);
    for (const client of this.clientsOf(guild)) client.sendJson(Commands.C1885, { members });
  }

  /** Tells the applicants to those members who may accept them. */
  tellApplicants(guild: Guild): void {
    for (const client of this.clientsOf(guild)) {
      if (client.role && may(guild, client.role.name, Right.Approval)) this.sendApplicants(client, guild);
    }
  }

  /** Tells all members the level, the fund and their donations. */
  tellProgress(guild: Guild): void {
    for (const client of this.clientsOf(guild)) this.sendProgress(client, guild);
  }

  sendMembers(client: Client, guild: Guild): void {
    client.sendJson(Commands.C1885, { members: this.listMembers(guild) });
  }

  sendApplicants(client: Client, { applicants }: Guild): void {
    const people = this.people.all();
    client.sendJson(Commands.C1887, {
      applicants: applicants.flatMap(({ name, time }) => {
        const person = people.get(name);
        return person ? [{ ...withoutClient(person), time }] : [];
      }),
    });
  }

  sendGuild(client: Client, guild: Guild): void {
    const { id, name, notice, admission } = guild;
    const leader = leaderOf(guild)?.name ?? '';
    client.sendJson(Commands.C1884, {
      id,
      name,
      leader,
      notice,
      autojoinlv: admission.level,
      autojoinpower: admission.power,
      isautojoin: admission.isOn ? 1 : 0,
    });
  }

  sendProgress(client: Client, guild: Guild): void {
    const { level: factionLevel, fund } = guild;
    const { name = '', gifts = 0 } = client.role ?? {};
    const myDonation = memberOf(guild, name)?.donate ?? 0;
    client.send(Commands.C1904, (bytes) =>
      writeFields(bytes, PROGRESS, { factionLevel, fund, myDonation, donateTimes: gifts }),
    );
  }

  sendLog(client: Client, { log }: Guild): void {
    client.send(Commands.C1906, (bytes) => {
      bytes.writeByte(1).writeByte(1).writeInt16(log.length);
      for (const entry of log) writeFields(bytes, LOG_ENTRY, entry);
    });
  }

  /** The records of all guilds for the list in which players choose one. */
  listGuilds(): object[] {
    const people = this.people.all();
    return [...this.guilds.values()].map((guild) => {
      const leader = leaderOf(guild)?.name ?? '';
      return {
        id: guild.id,
        name: guild.name,
        leader,
        level: guild.level,
        num1: guild.members.length,
        num2: roomOf(guild),
        vip_level: people.get(leader)?.vip_level ?? 0,
      };
    });
  }

  private listMembers({ members }: Guild): object[] {
    const people = this.people.all();
    return members.flatMap(({ name, post, donate }) => {
      const person = people.get(name);
      return person ? [{ ...withoutClient(person), post, donate }] : [];
    });
  }

  // The guilds when the server starts

  /** Makes the guilds of computer players. Each one gets the computer players who bear its name. */
  private addTownGuilds(): void {
    const townspeople = [...this.game.world.things.values()]
      .filter(({ kind, guildid }) => kind === Kind.Player && guildid)
      .sort((a, b) => b.level - a.level);
    for (const [key, townGuild] of Object.entries(TOWN_GUILDS)) {
      const id = Number(key);
      const inTown = townspeople.filter(({ guildid }) => guildid === id);
      if (inTown.length === 0) continue;
      const names = [...inTown.map(({ name }) => name), ...townGuild.absent];
      if (townGuild.leader) names.unshift(townGuild.leader);
      this.guilds.set(id, makeTownGuild(id, inTown[0].faction ?? '', townGuild, names));
    }
  }

  /**
   * Adds the guilds that were saved with their players. Each role was saved with a copy of its guild; now all members get
   * the same one again.
   */
  private addSavedGuilds(): void {
    for (const role of this.game.roles.all) {
      const saved = role.guild;
      if (!saved) continue;
      const known = this.guilds.get(saved.id);
      role.guild = known && memberOf(known, role.name) ? known : saved;
      this.guilds.set(saved.id, role.guild);
      this.updateGuildNames(role.guild);
    }
  }
}

/** Makes a guild of computer players. `names` are its members, in the order of their posts. */
function makeTownGuild(id: number, name: string, townGuild: TownGuild, names: readonly string[]): Guild {
  const { notice, level, isOpen } = townGuild;
  const guild = newGuild(id, name, notice, names[0]);
  guild.members = names.map((member, i) => ({
    name: member,
    post: Math.min(i, Post.Member),
    since: 0,
    donate: (names.length - i) * 70,
  }));
  guild.level = level;
  guild.fund = 400 * level;
  guild.admission = { isOn: isOpen, level: 1, power: 0 };
  for (const member of names.slice(1, 4))
    writeLog(guild, Log.Joined, member, { time: unixTime() - id * HOUR });
  return guild;
}

/** A person's record as it is sent. The connection isn't a part of it. */
const withoutClient = ({ client: _client, ...person }: Person) => person;
