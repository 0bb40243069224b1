import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { LONGEST_NAME, levels, patience } from '../../../content/features/guilds';
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import type { Game } from '../../world/Game';
import { answerMembers, sendToMembers } from './answerMembers';
import {
  type Guild,
  isBadWord,
  LONGEST_NOTICE,
  Log,
  leaderOf,
  may,
  memberOf,
  Post,
  Right,
  writeLog,
} from './Guild';
import type { GuildRegister } from './GuildRegister';

const DAY = 86_400;
/** Seconds from the decision to disband a guild until it happens. */
const DISBAND_DELAY = DAY / 2;
/** The item that renames a guild. */
const RENAMING = 10_087;

// Answers to the requests of members. 0 stands for success, except where a constant says something else.
const Upgrade = { done: 0, notAllowed: 1, noFund: 2, highestLevel: 3, notInGuild: 4 } as const;
const Downgrade = { done: 0, notPossible: 1, notInGuild: 2, notAllowed: 3 } as const;
const Leaving = { done: 0, leaderOfOthers: 1, notInGuild: 2 } as const;
/** Answers to the requests to disband a guild and to replace its leader. Here 1 is success. */
const Decision = { refused: 0, done: 1 } as const;
const NoticeChange = { done: 0, notAllowed: 1, tooLong: 2 } as const;
const Expulsion = { done: 0, notAllowed: 1, notMember: 2, oneself: 3 } as const;
const Appointment = {
  done: 0,
  notAllowed: 1,
  higherPost: 2,
  unknownPost: 4,
  notMember: 5,
  hasDeputy: 6,
  samePost: 7,
} as const;
const Renaming = { done: 0, notAllowed: 1, badLengthOrNoItem: 2, badWord: 3, nameTaken: 4 } as const;

/** The right that a member needs to give somebody else a post, by post. */
const APPOINTING_RIGHTS: Record<number, Right> = {
  [Post.Leader]: Right.Demise,
  [Post.Deputy]: Right.Deputy,
  [Post.Elder]: Right.Elder,
  [Post.Member]: Right.Dismissal,
};

/** Answers what members ask about their guild, and lets them change it as their posts allow. */
export function addMembership(game: Game, register: GuildRegister): void {
  const office = new GuildOffice(register);
  sendToMembers(game, Commands.C1884, (client, guild) => register.sendGuild(client, guild));
  sendToMembers(game, Commands.C1885, (client, guild) => register.sendMembers(client, guild));
  sendToMembers(game, Commands.C1887, (client, guild) => office.sendApplicants(client, guild));
  sendToMembers(game, Commands.C1904, (client, guild) => register.sendProgress(client, guild));
  sendToMembers(game, Commands.C1906, (client, guild) => register.sendLog(client, guild));
  sendToMembers(game, Commands.C1912, sendDisbandTime);

  answerMembers(game, Commands.C1871, (_client, role, guild) => office.upgrade(role, guild), {
    notInGuild: Upgrade.notInGuild,
  });
  answerMembers(game, Commands.C1907, (_client, role, guild) => office.downgrade(role, guild), {
    notInGuild: Downgrade.notInGuild,
  });
  answerMembers(game, Commands.C1880, (_client, role, guild) => office.leave(role, guild), {
    notInGuild: Leaving.notInGuild,
  });
  answerMembers(game, Commands.C1881, (_client, role, guild) => office.toggleDisbanding(role, guild), {
    notInGuild: Decision.refused,
  });
  answerMembers(game, Commands.C1914, (_client, role, guild) => office.replaceLeader(role, guild), {
    notInGuild: Decision.refused,
  });
  game.answer(Commands.C1878, (_client, role, payload) => office.changeNotice(role, payload));
  game.answer(Commands.C1877, (_client, role, payload) => office.expelMembers(role, payload));
  game.answer(Commands.C1886, (_client, role, payload) => office.appoint(role, payload));
  game.answer(Commands.C1909, (_client, role, payload) => office.setAdmission(role, payload));
  game.answer(Commands.C1910, (client, role, payload) => office.rename(client, role, payload));
}

function sendDisbandTime(client: Client, { disbandAt }: Guild): void {
  client.send(Commands.C1912, (bytes) => bytes.writeUint32(disbandAt));
}

/** Carries out what members decide about their guild, if they have the right to do so. */
class GuildOffice {
  constructor(private readonly register: GuildRegister) {}

  sendApplicants(client: Client, guild: Guild): void {
    if (may(guild, client.role?.name ?? '', Right.Approval)) this.register.sendApplicants(client, guild);
  }

  upgrade({ name }: Role, guild: Guild): number {
    const cost = levels[guild.level - 1].fund;
    if (!may(guild, name, Right.Upgrade)) return Upgrade.notAllowed;
    if (guild.level >= levels.length) return Upgrade.highestLevel;
    if (guild.fund < cost) return Upgrade.noFund;
    guild.fund -= cost;
    this.register.setLevel(guild, guild.level + 1);
    writeLog(guild, Log.LevelUp, name, { value: guild.level });
    this.register.tellProgress(guild);
    return Upgrade.done;
  }

  /** Lowers the level of a guild, unless the lower level has no room for all its members. */
  downgrade({ name }: Role, guild: Guild): number {
    if (!may(guild, name, Right.Upgrade)) return Downgrade.notAllowed;
    const lower = levels[guild.level - 2];
    if (!lower || guild.members.length > lower.room) return Downgrade.notPossible;
    this.register.setLevel(guild, guild.level - 1);
    this.register.tellProgress(guild);
    return Downgrade.done;
  }

  /** Lets a member leave the guild. A leader can't leave while there are other members. */
  leave({ name }: Role, guild: Guild): number {
    if (leaderOf(guild)?.name === name && guild.members.length > 1) return Leaving.leaderOfOthers;
    writeLog(guild, Log.Left, name);
    this.register.removeMember(guild, name);
    return Leaving.done;
  }

  /** Decides to disband the guild after `DISBAND_DELAY`, or takes that decision back. */
  toggleDisbanding({ name }: Role, guild: Guild): number {
    if (!may(guild, name, Right.Disband)) return Decision.refused;
    guild.disbandAt = guild.disbandAt ? 0 : unixTime() + DISBAND_DELAY;
    for (const client of this.register.clientsOf(guild)) sendDisbandTime(client, guild);
    return Decision.done;
  }

  /** A member becomes the leader when the old one has been offline for some days: fewer days for higher posts. */
  replaceLeader({ name }: Role, guild: Guild): number {
    const leader = leaderOf(guild);
    const offlineSince = leader && this.register.people.find(leader.name)?.states;
    const days = patience[memberOf(guild, name)?.post ?? 0];
    if (!leader || !offlineSince || days === undefined) return Decision.refused;
    if (unixTime() - offlineSince < days * DAY) return Decision.refused;
    this.register.appoint(guild, name, Post.Leader, leader.name);
    return Decision.done;
  }

  changeNotice({ guild, name }: Role, payload: GameByteArray): number {
    payload.readUint8();
    const notice = payload.readUTFString();
    if (!guild || !may(guild, name, Right.Notice)) return NoticeChange.notAllowed;
    if (notice.length > LONGEST_NOTICE) return NoticeChange.tooLong;
    guild.notice = notice;
    writeLog(guild, Log.ChangedNotice, name);
    for (const client of this.register.clientsOf(guild)) this.register.sendGuild(client, guild);
    return NoticeChange.done;
  }

  /** Expels several members. If one of them has the same post as the player or a higher one, nobody is expelled. */
  expelMembers({ guild, name }: Role, payload: GameByteArray): number {
    const ids = payload.readList(payload.readUint32(), () => payload.readUint32());
    const own = guild && memberOf(guild, name);
    if (!guild || !own || !may(guild, name, Right.Kick)) return Expulsion.notAllowed;
    const people = this.register.people.withIds(ids);
    if (people.some((one) => one.name === name)) return Expulsion.oneself;
    const members = people.flatMap((one) => memberOf(guild, one.name) ?? []);
    if (members.length === 0) return Expulsion.notMember;
    if (members.some(({ post }) => post <= own.post)) return Expulsion.notAllowed;
    for (const member of members) this.register.expel(guild, member.name, name);
    return Expulsion.done;
  }

  /** Gives another member a post. A guild has only one deputy. */
  appoint({ guild, name }: Role, payload: GameByteArray): number {
    const id = payload.readUint32();
    const post = payload.readUint8();
    const right = APPOINTING_RIGHTS[post];
    if (!right) return Appointment.unknownPost;
    const own = guild && memberOf(guild, name);
    if (!guild || !own || !may(guild, name, right)) return Appointment.notAllowed;
    const [person] = this.register.people.withIds([id]);
    const member = memberOf(guild, person?.name ?? '');
    if (!member) return Appointment.notMember;
    if (member.post <= own.post) return Appointment.higherPost;
    if (member.post === post) return Appointment.samePost;
    const hasDeputy = guild.members.some((one) => one.post === Post.Deputy);
    if (post === Post.Deputy && hasDeputy) return Appointment.hasDeputy;
    this.register.appoint(guild, member.name, post, name);
    return Appointment.done;
  }

  /** Sets whether players join without an approval, and which level and power they need. Returns 1 without the right. */
  setAdmission({ guild, name }: Role, payload: GameByteArray): number {
    const level = payload.readUint16();
    const power = payload.readUint32();
    const isOn = payload.readUint16() === 1;
    if (!guild || !may(guild, name, Right.Admission)) return 1;
    guild.admission = { isOn, level, power };
    return 0;
  }

  rename(client: Client, { guild, name }: Role, payload: GameByteArray): number {
    const newName = payload.readUTFString().trim();
    if (!guild || !may(guild, name, Right.Rename)) return Renaming.notAllowed;
    if (!newName || newName.length > LONGEST_NAME) return Renaming.badLengthOrNoItem;
    if (isBadWord(newName)) return Renaming.badWord;
    if (this.register.isNameTaken(newName)) return Renaming.nameTaken;
    if (!pay(client, [[RENAMING, 1]])) return Renaming.badLengthOrNoItem;
    guild.name = newName;
    this.register.updateGuildNames(guild);
    for (const member of this.register.clientsOf(guild)) {
      this.register.sendGuild(member, guild);
      this.register.tellRole(member.role?.name ?? '');
    }
    return Renaming.done;
  }
}
