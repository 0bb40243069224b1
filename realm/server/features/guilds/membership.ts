import { Commands } from '../../../../src/net/Commands';
import { LONGEST_NAME, levels, patience } from '../../../content/features/guilds';
import { pay } from '../../base/bag';
import { unixTime } from '../../base/clock';
import type { Game } from '../../world/Game';
import { forMembers } from './forMembers';
import {
  type Guild,
  isBadWord,
  LONGEST_NOTICE,
  Log,
  leaderOf,
  may,
  memberOf,
  note,
  Post,
  Right,
} from './Guild';
import type { GuildRegister } from './GuildRegister';

const DAY = 86_400;
const DISBANDS_AFTER = DAY / 2;
const RENAMING = 10_087;

/** Lets members lead, write, rise and leave, each as his post allows. */
export function letMembersAct(game: Game, all: GuildRegister): void {
  const member = forMembers(game);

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
    all.setLevel(guild, guild.level + 1);
    note(guild, Log.Risen, name, { value: guild.level });
    all.tellProgress(guild);
    return 0;
  });
  member(Commands.C1907, 2, (_client, { name }, guild) => {
    if (!may(guild, name, Right.Upgrade)) return 3;
    if (guild.level === 1 || guild.members.length > levels[guild.level - 2].room) return 1;
    all.setLevel(guild, guild.level - 1);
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
    const ids = payload.readList(payload.readUint32(), () => payload.readUint32());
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
    all.mark(guild);
    for (const one of all.clientsOf(guild)) {
      all.sendGuild(one, guild);
      all.tellRole(one.role?.name ?? '');
    }
    return 0;
  });
}
