import { Commands } from '../../../../src/net/Commands';
import { FOUNDING, LONGEST_NAME } from '../../../content/features/guilds';
import { INGOTS } from '../../../content/tables/money';
import { pay } from '../../base/bag';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import type { Game } from '../../world/Game';
import { type Guild, isBadWord, LONGEST_NOTICE, leaderOf, may, Right, roomOf, YES } from './Guild';
import type { GuildRegister } from './GuildRegister';

const THINK_MS = 3000;
/** A new guild soon hears of people who would like to join it. */
const HEARD_OF_MS = 8000;

/** Lets players found and join guilds. */
export function openDoors(game: Game, all: GuildRegister): void {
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
    pay(client, [[INGOTS, FOUNDING.ingots]]);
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

  /** Takes applicants in or sends them away; each command has codes of its own for what is in the way. */
  const answer = (
    role: Role,
    isYes: boolean,
    ids: readonly number[],
    codes: { missing: number; full: number; taken: number },
  ): number => {
    const { guild } = role;
    if (!guild || !may(guild, role.name, Right.Approval)) return 1;
    const people = [...all.people.all().values()].filter(({ id }) => ids.includes(id));
    const known = people.filter(({ name }) => guild.applicants.some((one) => one.name === name));
    if (known.length === 0) {
      all.tellApplicants(guild);
      return people.some(({ name }) => all.guildOf(name)) ? codes.taken : codes.missing;
    }
    let isFull = false;
    for (const { name } of known) {
      if (isYes && guild.members.length >= roomOf(guild)) isFull = true;
      else if (isYes) all.join(guild, name);
      if (!isFull) guild.applicants = guild.applicants.filter((one) => one.name !== name);
    }
    all.tellApplicants(guild);
    return isFull ? codes.full : 0;
  };
  game.answer(Commands.C1874, (_client, role, payload) => {
    const id = payload.readUint32();
    return answer(role, payload.readUint8() === YES, [id], { missing: 2, full: 5, taken: 6 });
  });
  game.answer(Commands.C1898, (_client, role, payload) => {
    const isYes = payload.readUint8() === YES;
    const ids = payload.readList(payload.readUint16(), () => payload.readUint32());
    return answer(role, isYes, ids, { missing: 4, full: 2, taken: 5 });
  });
}
