import { LEAGUE } from '../../../../src/features/social/guild/guildFields';
import { Commands } from '../../../../src/net/Commands';
import { writeFields } from '../../../../src/net/fields';
import type { Client } from '../../base/Client';
import type { Game } from '../../world/Game';
import { forMembers } from './forMembers';
import { type Guild, leaderOf, pick, YES } from './Guild';
import type { GuildRegister } from './GuildRegister';

const THINK_MS = 3000;
const COURTS_MS = 180_000;

/** Lets leaders make and end alliances; guilds of the town seek some too. */
export function makeAlliances(game: Game, all: GuildRegister): void {
  const member = forMembers(game);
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
    else game.world.after(THINK_MS, () => befriend(guild, other, true));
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
}
