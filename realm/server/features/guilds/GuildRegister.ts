import { LOG_ENTRY, PROGRESS } from '../../../../src/features/social/guild/guildFields';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import { pauses } from '../../../content/features/guilds';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { Kind } from '../../base/things';
import type { Game } from '../../world/Game';
import { type Guild, Log, leaderOf, may, memberOf, newGuild, note, Post, Right, roomOf } from './Guild';
import { People, type Person } from './people';

const HOUR = 3600;

/** How the guilds of the town greet who comes; whoever isn't among its people leads the third from afar. */
const TOWN_GUILDS: Record<number, { notice: string; level: number; leader?: string; isOpen: boolean }> = {
  1: { notice: '新人随到随进，不问来路。\n每晚一起打镇山巨灵。', level: 4, isOpen: true },
  3: { notice: '入会先交帖，会长看过便回。\n入会五分钟内请捐献一次，否则请离。', level: 7, isOpen: false },
  5: { notice: '会长云游四海，久未归来。', level: 2, leader: '燕十七', isOpen: true },
};
const ABSENT: Record<number, readonly string[]> = { 1: ['沈青书'], 3: ['苏小楼', '柳三变'], 5: ['顾惜朝'] };

/** The realm's guilds: who is in them, and who must hear what. */
export class GuildRegister {
  readonly all = new Map<number, Guild>();
  readonly people: People;

  constructor(readonly game: Game) {
    this.people = new People(game);
    this.settleTown();
    // GuildRegister with players are kept with them; all members hold the same one again.
    for (const role of game.roles.all) {
      const kept = role.guild;
      if (!kept) continue;
      const known = this.all.get(kept.id);
      role.guild = known && memberOf(known, role.name) ? known : kept;
      this.all.set(kept.id, role.guild);
      this.mark(role.guild);
    }
    game.when('rename', ({ name }, before) => {
      for (const guild of this.all.values()) {
        const known = [...guild.members, ...guild.applicants].filter((one) => one.name === before);
        for (const one of known) one.name = name;
        if (known.length > 0) this.tellMembers(guild);
      }
    });
  }

  clientsOf({ members }: Guild): Client[] {
    const names = new Set(members.map(({ name }) => name));
    return this.game.roles.all
      .filter(({ name }) => names.has(name))
      .flatMap(({ id }) => this.game.clientOf(id) ?? []);
  }

  roleOf(name: string): Role | undefined {
    return this.game.roles.all.find((role) => role.name === name);
  }

  guildOf(name: string): Guild | undefined {
    return [...this.all.values()].find((guild) => memberOf(guild, name));
  }

  found(role: Role, name: string, notice: string): Guild {
    const { realmData } = this.game;
    // The city and auctions may still be those of a guild that is no more.
    realmData.lastGuild = Math.max(realmData.lastGuild ?? 10, ...this.all.keys()) + 1;
    const guild = newGuild(realmData.lastGuild, name, notice, role.name);
    this.all.set(guild.id, guild);
    this.withdraw(role.name);
    this.welcome(guild, role);
    return guild;
  }

  /** Whether somebody has left a guild too short a while ago to be in another. */
  mustWait({ guildsLeft, leftGuildAt }: Role): boolean {
    const hours = guildsLeft > 0 ? pauses[Math.min(guildsLeft, pauses.length) - 1] : 0;
    return unixTime() < leftGuildAt + hours * HOUR;
  }

  /** Takes somebody in and says so to all; false when there is no room or he is in a guild. */
  join(guild: Guild, name: string): boolean {
    if (guild.members.length >= roomOf(guild) || this.guildOf(name)) return false;
    guild.members.push({ name, post: Post.Member, donate: 0, since: unixTime() });
    note(guild, Log.Joined, name);
    this.withdraw(name);
    const role = this.roleOf(name);
    if (role) this.welcome(guild, role);
    this.announce(guild, `${name} 加入了公会`);
    this.tellMembers(guild);
    return true;
  }

  /** A player is in a guild from now on. */
  private welcome(guild: Guild, role: Role): void {
    role.guild = guild;
    this.tellRole(role.name);
    this.game
      .clientOf(role.id)
      ?.send(Commands.C1875, (bytes) => bytes.writeUint32(role.id).writeUTFString(guild.name));
  }

  /** Somebody is no member any more; an empty guild ends. */
  part(guild: Guild, name: string): void {
    guild.members = guild.members.filter((one) => one.name !== name);
    if (guild.members.length === 0) this.all.delete(guild.id);
    const role = this.roleOf(name);
    if (role) {
      Object.assign(role, { guild: null, guildsLeft: role.guildsLeft + 1, leftGuildAt: unixTime() });
      this.tellRole(name);
    }
    this.tellMembers(guild);
  }

  expel(guild: Guild, name: string, by: string): void {
    note(guild, Log.Expelled, by, { nameStr1: name });
    for (const client of this.clientsOf(guild))
      client.sendJson(Commands.C1876, { code: 2, para1: name, para2: by });
    this.part(guild, name);
  }

  disband(guild: Guild): void {
    for (const { name } of [...guild.members]) this.part(guild, name);
    this.all.delete(guild.id);
  }

  appoint(guild: Guild, name: string, post: number, by: string): void {
    const [member, giver] = [memberOf(guild, name), memberOf(guild, by)];
    if (!member || !giver) return;
    if (post === Post.Leader) {
      giver.post = Post.Member;
      note(guild, Log.Led, name);
    } else
      note(guild, post < member.post ? Log.Appointed : Log.Dismissed, by, { nameStr1: name, value: post });
    member.post = post;
    for (const one of new Set([name, by])) this.tellRole(one);
    this.tellMembers(guild);
  }

  /** Takes all applications of somebody back. */
  withdraw(name: string): void {
    for (const guild of this.all.values())
      guild.applicants = guild.applicants.filter((one) => one.name !== name);
  }

  // What players hear

  /** A player's own record has changed, and what others see over his head. */
  tellRole(name: string): void {
    const client = this.game.clientOf(this.roleOf(name)?.id ?? 0);
    client?.tellWholeRole();
    if (client) this.game.world.tellLooks(client);
  }

  announce(guild: Guild, text: string): void {
    for (const client of this.clientsOf(guild))
      client.send(Commands.C1764, (bytes) => bytes.writeUTFString(text));
  }

  /** People of the town bear the name of their guild over their heads, as players do. */
  mark({ id, name, members }: Guild): void {
    const { world } = this.game;
    for (const one of world.things.values()) {
      const isMember = members.some((member) => member.name === one.name);
      if (one.kind !== Kind.Player || one.isTemporary || !(isMember || one.guildid === id)) continue;
      const sign = isMember ? { guildid: id, faction: name } : { guildid: 0, faction: '' };
      if (one.guildid === sign.guildid && one.faction === sign.faction) continue;
      Object.assign(one, sign);
      world.tellProperties(one.id, sign);
    }
  }

  tellMembers(guild: Guild): void {
    this.mark(guild);
    const members = this.membersOf(guild);
    for (const client of this.clientsOf(guild)) client.sendJson(Commands.C1885, { members });
  }

  tellApplicants(guild: Guild): void {
    for (const client of this.clientsOf(guild))
      if (client.role && may(guild, client.role.name, Right.Approval)) this.sendApplicants(client, guild);
  }

  /** The guild has another level, which makes its members stronger or weaker. */
  setLevel(guild: Guild, level: number): void {
    guild.level = level;
    for (const client of this.clientsOf(guild)) client.tellWholeRole();
  }

  tellProgress(guild: Guild): void {
    for (const client of this.clientsOf(guild)) this.sendProgress(client, guild);
  }

  membersOf({ members }: Guild): object[] {
    const people = this.people.all();
    return members.flatMap(({ name, post, donate }) => {
      const person = people.get(name);
      return person ? [{ ...plain(person), post, donate }] : [];
    });
  }

  sendApplicants(client: Client, { applicants }: Guild): void {
    const people = this.people.all();
    client.sendJson(Commands.C1887, {
      applicants: applicants.flatMap(({ name, time }) => {
        const person = people.get(name);
        return person ? [{ ...plain(person), time }] : [];
      }),
    });
  }

  sendGuild(client: Client, guild: Guild): void {
    const { id, name, notice, admission } = guild;
    const leader = leaderOf(guild)?.name ?? '';
    client.sendJson(Commands.C1884, {
      ...{ id, name, leader, notice, autojoinlv: admission.level, autojoinpower: admission.power },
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

  listed(): object[] {
    const people = this.people.all();
    return [...this.all.values()].map((guild) => {
      const leader = leaderOf(guild)?.name ?? '';
      return {
        ...{ id: guild.id, name: guild.name, leader, level: guild.level },
        ...{ num1: guild.members.length, num2: roomOf(guild), vip_level: people.get(leader)?.vip_level ?? 0 },
      };
    });
  }

  /** The people of the town who bear a guild's name are its members; the strongest leads. */
  private settleTown(): void {
    const townspeople = [...this.game.world.things.values()]
      .filter(({ kind, guildid }) => kind === Kind.Player && guildid)
      .sort((a, b) => b.level - a.level);
    for (const [key, { notice, level, leader, isOpen }] of Object.entries(TOWN_GUILDS)) {
      const id = Number(key);
      const own = townspeople.filter(({ guildid }) => guildid === id);
      if (own.length === 0) continue;
      const names = [...(leader ? [leader] : []), ...own.map(({ name }) => name), ...ABSENT[id]];
      const guild = newGuild(id, own[0].faction ?? '', notice, names[0]);
      guild.members = names.map((name, i) => ({
        ...{ name, post: Math.min(i, Post.Member), since: 0, donate: (names.length - i) * 70 },
      }));
      Object.assign(guild, { level, fund: 400 * level, admission: { isOn: isOpen, level: 1, power: 0 } });
      for (const name of names.slice(1, 4)) note(guild, Log.Joined, name, { time: unixTime() - id * HOUR });
      this.all.set(id, guild);
    }
  }
}

const plain = ({ client: _client, ...person }: Person) => person;
