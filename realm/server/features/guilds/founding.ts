import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { FOUNDING, LONGEST_NAME } from '../../../content/features/guilds';
import { INGOTS } from '../../../content/tables/money';
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import type { Game } from '../../world/Game';
import { type Guild, isBadWord, LONGEST_NOTICE, leaderOf, may, Right, roomOf, YES } from './Guild';
import type { GuildRegister } from './GuildRegister';

/** Time until a computer player decides about an application. */
const DECISION_MS = 3000;
/** Time after which computer players apply to a new guild. */
const FIRST_APPLICANTS_MS = 8000;
const FIRST_APPLICANTS = 2;

/** Answers to a request to found a guild. */
const Founding = {
  done: 0,
  inGuild: 1,
  nameTooLong: 2,
  noMoney: 3,
  levelTooLow: 4,
  badName: 5,
  nameTaken: 6,
  mustWait: 7,
} as const;

/** Answers to an application. */
const Application = { done: 0, inGuild: 1, unknownGuild: 3, levelTooLow: 4, mustWait: 5 } as const;

/**
 * Codes that answer a decision about applicants. Decisions about one applicant and about several have different codes.
 */
interface DecisionCodes {
  notApplied: number;
  guildFull: number;
  inOtherGuild: number;
}

/** Lets players found guilds, apply to guilds, and decide about applications. */
export function addFounding(game: Game, register: GuildRegister): void {
  const entrance = new GuildEntrance(game, register);
  game.answer(Commands.C1870, (client, role, payload) => entrance.found(client, role, payload));
  game.answer(Commands.C1872, (_client, role, payload) => entrance.requestMembership(role, payload));
  game.answer(Commands.C1873, (_client, role, payload) => entrance.withdraw(role, payload.readUint32()));
  game.answer(Commands.C1874, (_client, role, payload) => {
    const id = payload.readUint32();
    const isYes = payload.readUint8() === YES;
    return entrance.decide(role, isYes, [id], { notApplied: 2, guildFull: 5, inOtherGuild: 6 });
  });
  game.answer(Commands.C1898, (_client, role, payload) => {
    const isYes = payload.readUint8() === YES;
    const ids = payload.readList(payload.readUint16(), () => payload.readUint32());
    return entrance.decide(role, isYes, ids, { notApplied: 4, guildFull: 2, inOtherGuild: 5 });
  });
  game.on(Commands.C1882, (client) => entrance.sendGuilds(client));
  game.on(Commands.C1913, (client, payload) => entrance.sendNotice(client, payload.readInt32()));
}

/** Founds guilds, and handles applications to them. */
class GuildEntrance {
  constructor(
    private readonly game: Game,
    private readonly register: GuildRegister,
  ) {}

  /** Founds a guild with the player as its leader. Returns a code of `Founding`. */
  found(client: Client, role: Role, payload: GameByteArray): number {
    const name = payload.readUTFString().trim();
    const notice = payload.readUTFString().slice(0, LONGEST_NOTICE);
    if (role.guild) return Founding.inGuild;
    if (name.length > LONGEST_NAME) return Founding.nameTooLong;
    if (role.ingot < FOUNDING.ingots) return Founding.noMoney;
    if (role.level < FOUNDING.level) return Founding.levelTooLow;
    if (!name || isBadWord(name)) return Founding.badName;
    if (this.register.isNameTaken(name)) return Founding.nameTaken;
    if (this.register.mustWait(role)) return Founding.mustWait;
    pay(client, [[INGOTS, FOUNDING.ingots]]);
    const guild = this.register.found(role, name, notice);
    this.register.sendGuild(client, guild);
    this.game.world.after(FIRST_APPLICANTS_MS, () => this.sendApplicants(guild));
    return Founding.done;
  }

  /** A player applies to a guild. Returns a code of `Application`. */
  requestMembership(role: Role, payload: GameByteArray): number {
    const guild = this.register.guilds.get(payload.readUint32());
    if (role.guild) return Application.inGuild;
    if (!guild) return Application.unknownGuild;
    if (this.register.mustWait(role)) return Application.mustWait;
    const { isOn, level } = guild.admission;
    if (isOn && role.level < level) return Application.levelTooLow;
    this.apply(guild, role.name);
    if (!role.guild && !this.hasPlayerWhoDecides(guild))
      this.game.world.after(DECISION_MS, () => this.acceptApplicant(guild, role.name));
    return Application.done;
  }

  /** Takes back a player's application. Returns 1 when there is none. */
  withdraw(role: Role, guildId: number): number {
    const guild = this.register.guilds.get(guildId);
    if (!guild || !hasApplied(guild, role.name)) return 1;
    guild.applicants = guild.applicants.filter(({ name }) => name !== role.name);
    this.register.tellApplicants(guild);
    return 0;
  }

  /** A member accepts or refuses applicants. Returns 0, 1 when he has no right to decide, or one of `codes`. */
  decide(role: Role, isYes: boolean, ids: readonly number[], codes: DecisionCodes): number {
    const { guild } = role;
    if (!guild || !may(guild, role.name, Right.Approval)) return 1;
    const people = this.register.people.withIds(ids);
    const applicants = people.filter(({ name }) => hasApplied(guild, name));
    if (applicants.length === 0) {
      this.register.tellApplicants(guild);
      return people.some(({ name }) => this.register.guildOf(name)) ? codes.inOtherGuild : codes.notApplied;
    }
    let isFull = false;
    for (const { name } of applicants) {
      if (isYes && guild.members.length >= roomOf(guild)) isFull = true;
      else if (isYes) this.register.join(guild, name);
      // Applications for which there was no room stay.
      if (!isFull) guild.applicants = guild.applicants.filter((one) => one.name !== name);
    }
    this.register.tellApplicants(guild);
    if (!isYes) {
      for (const { client } of applicants) {
        if (client) this.tellRefused(client, guild);
      }
    }
    return isFull ? codes.guildFull : 0;
  }

  /** Tells a player that a guild has refused him. The list of guilds then lets him apply again. */
  private tellRefused(client: Client, guild: Guild): void {
    say(client, `${guild.name}拒绝了您的入会申请`);
    this.sendGuilds(client);
  }

  /** Sends the list of all guilds, and the ids of those to which the player has applied. */
  sendGuilds(client: Client): void {
    client.sendJson(Commands.C1882, { guilds: this.register.listGuilds() });
    const name = client.role?.name ?? '';
    const applied = [...this.register.guilds.values()].filter((guild) => hasApplied(guild, name));
    if (applied.length === 0) return;
    client.send(Commands.C1911, (bytes) => {
      bytes.writeInt32(applied.length);
      for (const { id } of applied) bytes.writeInt32(id);
    });
  }

  sendNotice(client: Client, guildId: number): void {
    const guild = this.register.guilds.get(guildId);
    if (!guild) return;
    const leader = this.register.people.find(leaderOf(guild)?.name ?? '');
    client.send(Commands.C1913, (bytes) =>
      bytes
        .writeUint32(guild.id)
        .writeUint32(leader?.id ?? 0)
        .writeUTFString(guild.notice),
    );
  }

  /** Makes a player or computer player a member if the guild admits him at once, or an applicant. */
  private apply(guild: Guild, name: string): void {
    if (hasApplied(guild, name)) return;
    const person = this.register.people.find(name);
    const { isOn, level, power } = guild.admission;
    const isAdmitted = isOn && person && person.level >= level && person.battle >= power;
    if (isAdmitted && this.register.join(guild, name)) return;
    guild.applicants.push({ name, time: unixTime() });
    this.register.tellApplicants(guild);
  }

  private hasPlayerWhoDecides(guild: Guild): boolean {
    return guild.members.some(({ name }) => may(guild, name, Right.Approval) && this.register.roleOf(name));
  }

  /** Accepts an application that hasn't been taken back meanwhile. */
  private acceptApplicant(guild: Guild, name: string): void {
    if (hasApplied(guild, name)) this.register.join(guild, name);
  }

  /** Lets some computer players without a guild apply. */
  private sendApplicants(guild: Guild): void {
    const { register } = this;
    const free = [...register.people.all().values()].filter(
      ({ name, client, states }) =>
        !client && states === 0 && !register.guildOf(name) && !register.roleOf(name),
    );
    for (const { name } of free.slice(0, FIRST_APPLICANTS)) this.apply(guild, name);
  }
}

const hasApplied = ({ applicants }: Guild, name: string): boolean =>
  applicants.some((one) => one.name === name);
