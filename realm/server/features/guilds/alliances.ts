import { LEAGUE, LEAGUE_MARKS } from '../../../../src/features/social/guild/guildFields';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Game } from '../../world/Game';
import { sendToMembers } from './answerMembers';
import { type Guild, leaderOf, pick, YES } from './Guild';
import type { GuildRegister } from './GuildRegister';

/** Time until a guild of computer players accepts an alliance. */
const ANSWER_MS = 3000;
/** Time between two offers of an alliance by guilds of computer players. */
const OFFER_EVERY_MS = 180_000;

/** Answers to an offer of an alliance. */
const Offer = { sent: 0, notLeader: 1, unknownGuild: 2, allied: 3 } as const;
/** Code of `C1876`: the client announces a new alliance. */
const ALLIANCE_MADE = 12;
/** Code of `C1876`: the client announces the end of an alliance. */
const ALLIANCE_ENDED = 13;

/** Lets leaders make and end alliances. Guilds of computer players offer some, too. */
export function addAlliances(game: Game, register: GuildRegister): void {
  const alliances = new Alliances(game, register);
  sendToMembers(game, Commands.C1897, sendAllyIds);
  sendToMembers(game, Commands.C1892, (client, guild) => alliances.sendAllies(client, guild));
  game.answer(Commands.C1893, (_client, role, payload) => alliances.offer(role, payload.readUint32()));
  game.on(Commands.C1894, (client, payload) => alliances.answerOffer(client, payload));
  game.on(Commands.C1896, (client, payload) => alliances.end(client, payload.readUint32()));
  game.every(OFFER_EVERY_MS, () => alliances.offerFromTown());
}

function sendAllyIds(client: Client, guild: Guild): void {
  client.send(Commands.C1897, (bytes) => {
    bytes.writeUint8(guild.allies.length);
    for (const id of guild.allies) bytes.writeUint32(id);
  });
}

const isLeader = (guild: Guild, name: string): boolean => leaderOf(guild)?.name === name;

class Alliances {
  /** The guilds that have offered an alliance and wait for an answer, by the id of the other guild. */
  private readonly offers = new Map<number, Set<Guild>>();

  constructor(
    private readonly game: Game,
    private readonly register: GuildRegister,
  ) {
    register.onNewLeader = (guild) => this.remindLeader(guild);
    game.when('login', ({ role }) => {
      if (role?.guild && isLeader(role.guild, role.name)) this.remindLeader(role.guild);
    });
  }

  /** Sends the records of all allied guilds. */
  sendAllies(client: Client, guild: Guild): void {
    const allies = guild.allies.flatMap((id) => this.register.guilds.get(id) ?? []);
    client.send(Commands.C1892, (bytes) => {
      bytes.writeInt16(1).writeByte(1).writeInt16(allies.length);
      for (const ally of allies) {
        const { id, name, level, members } = ally;
        const leader = leaderOf(ally)?.name ?? '';
        writeFields(bytes, LEAGUE, { id, name, leader, level, num: members.length });
        writeFields(bytes, LEAGUE_MARKS, {});
      }
    });
  }

  /** Offers an alliance to another guild. Returns a code of `Offer`. */
  offer({ guild, name }: Role, otherId: number): number {
    const other = this.register.guilds.get(otherId);
    if (!guild || !isLeader(guild, name)) return Offer.notLeader;
    if (!other || other === guild) return Offer.unknownGuild;
    if (guild.allies.includes(other.id)) return Offer.allied;
    this.ask(other, guild);
    return Offer.sent;
  }

  /** Offers a guild an alliance with another one. Its leader sees the offer until he answers. */
  private ask(guild: Guild, from: Guild): void {
    if (this.isOfTown(guild)) {
      this.game.world.after(ANSWER_MS, () => this.setAllied(from, guild, true));
      return;
    }
    const waiting = this.offers.get(guild.id) ?? new Set();
    this.offers.set(guild.id, waiting.add(from));
    const leader = this.findLeaderClient(guild);
    if (leader) sendOffer(leader, from);
  }

  /** Shows all waiting offers to a leader who doesn't know them yet. */
  private remindLeader(guild: Guild): void {
    const waiting = this.offers.get(guild.id) ?? [];
    this.offers.delete(guild.id);
    for (const from of waiting) {
      if (this.register.guilds.has(from.id)) this.ask(guild, from);
    }
  }

  /** A leader accepts or refuses an offer. The guild that has made it is told. */
  answerOffer(client: Client, payload: GameByteArray): void {
    const { role } = client;
    const other = this.register.guilds.get(payload.readUint32());
    const isYes = payload.readUint8() === YES;
    const guild = role?.guild;
    const isLeading = guild && isLeader(guild, role.name);
    if (!isLeading || !other || !this.offers.get(guild.id)?.delete(other)) {
      say(client, '该结盟邀请已失效');
      return;
    }
    // The other guild may have got an offer, too.
    this.offers.get(other.id)?.delete(guild);
    if (isYes) this.setAllied(other, guild, true);
    for (const member of this.register.clientsOf(other))
      member.send(Commands.C1894, (bytes) => bytes.writeByte(isYes ? 0 : 1).writeUTFString(guild.name));
  }

  end(client: Client, otherId: number): void {
    const other = this.register.guilds.get(otherId);
    const guild = client.role?.guild;
    if (!guild || !other || !isLeader(guild, client.role?.name ?? '')) return;
    this.setAllied(guild, other, false);
    client.send(Commands.C1896, (bytes) => bytes.writeByte(0));
  }

  /** Lets a guild of computer players offer an alliance to each guild whose leader is a connected player. */
  offerFromTown(): void {
    const guilds = [...this.register.guilds.values()];
    for (const guild of guilds) {
      const leader = this.findLeaderClient(guild);
      const candidates = guilds.filter(
        (one) => one !== guild && !one.allies.includes(guild.id) && this.isOfTown(one),
      );
      const other = pick(candidates);
      if (leader && other) this.ask(guild, other);
    }
  }

  /** Makes or ends an alliance, and tells the members of both guilds. */
  private setAllied(one: Guild, other: Guild, isAllied: boolean): void {
    this.updateAllies(one, other, isAllied);
    this.updateAllies(other, one, isAllied);
  }

  private updateAllies(guild: Guild, { id, name }: Guild, isAllied: boolean): void {
    guild.allies = guild.allies.filter((ally) => ally !== id);
    if (isAllied) guild.allies.push(id);
    const code = isAllied ? ALLIANCE_MADE : ALLIANCE_ENDED;
    for (const client of this.register.clientsOf(guild)) {
      sendAllyIds(client, guild);
      client.sendJson(Commands.C1876, { code, para1: name, para2: '' });
    }
  }

  /** The connection of a guild's leader; `undefined` when he is offline or a computer player. */
  private findLeaderClient(guild: Guild): Client | undefined {
    return this.register.people.find(leaderOf(guild)?.name ?? '')?.client;
  }

  /** Whether a computer player leads the guild. */
  private isOfTown(guild: Guild): boolean {
    return !this.register.roleOf(leaderOf(guild)?.name ?? '');
  }
}

function sendOffer(leader: Client, { id, name }: Guild): void {
  leader.send(Commands.C1895, (bytes) => bytes.writeUint32(id).writeUTFString(name));
}
