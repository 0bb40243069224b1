import { Commands } from '../../../../src/net/Commands';
import { gifts, levels } from '../../../content/features/guilds';
import { writeChatLine } from '../../base/chatLine';
import { unixTime } from '../../base/clock';
import type { Game } from '../../world/Game';
import { type Guild, Log, leaderOf, note, Post, pick } from './Guild';
import type { GuildRegister } from './GuildRegister';
import type { Person } from './people';

const CHATS_MS = 25_000;
const GIVES_MS = 40_000;
const LOOKS_MS = 15_000;
/** How long the strict guild waits for a first gift. */
const GRACE = 300;
const STRICT = 3;

const WORDS = [
  '今天的捐献别忘了 #/(a1)',
  '镇山巨灵一出来就喊我',
  '谁有多的玄铁，换点药水',
  '欢迎新来的朋友 #/(a8)',
  '公会升级就靠大家了',
];

/** Somebody of the town who is in a guild: he talks and gives as players do. */
function someone(all: GuildRegister, guild: Guild): { person: Person; post: number } | undefined {
  const people = all.people.all();
  return pick(
    guild.members.flatMap(({ name, post }) => {
      const person = people.get(name);
      return person && !person.client && person.states === 0 && !all.roleOf(name) ? [{ person, post }] : [];
    }),
  );
}

function say(all: GuildRegister, guild: Guild): void {
  const clients = all.clientsOf(guild);
  const speaker = clients.length > 0 ? someone(all, guild) : undefined;
  const words = pick(WORDS);
  if (!speaker || !words) return;
  const { person, post } = speaker;
  for (const client of clients)
    client.send(Commands.C1753, (bytes) =>
      writeChatLine(
        bytes,
        { ...person, sex: person.gender, viplevel: person.vip_level },
        words,
        guild.name,
        post,
      ),
    );
}

/** Who leads a guild of the town also lets it rise. */
function give(all: GuildRegister, guild: Guild): void {
  const giver = someone(all, guild)?.person.name;
  const member = guild.members.find(({ name }) => name === giver);
  if (!member) return;
  const { cost, fund, thanks } = gifts[1];
  guild.fund += fund;
  member.donate += thanks;
  note(guild, Log.Gold, member.name, { value: cost, bangValue: fund, num: thanks });
  const leader = leaderOf(guild)?.name ?? '';
  const needed = levels[guild.level - 1].fund;
  if (!all.roleOf(leader) && guild.level < levels.length && guild.fund >= needed) {
    guild.fund -= needed;
    all.setLevel(guild, guild.level + 1);
    note(guild, Log.Risen, leader, { value: guild.level });
  }
  all.tellProgress(guild);
}

/** Ends guilds whose time is over, and turns out whoever gives nothing where that is the rule. */
function judge(all: GuildRegister, guild: Guild): void {
  const now = unixTime();
  if (guild.disbandAt && guild.disbandAt <= now) all.disband(guild);
  const leader = leaderOf(guild)?.name ?? '';
  if (guild.id !== STRICT || all.roleOf(leader)) return;
  const idle = guild.members.filter(
    ({ name, since, donate }) => donate === 0 && now - since > GRACE && all.roleOf(name),
  );
  for (const { name } of idle) all.expel(guild, name, leader);
}

/** The people of the town live in their guilds. */
export function bringToLife(game: Game, all: GuildRegister): void {
  const eachGuild = (ms: number, run: typeof say) =>
    game.every(ms, () => {
      for (const guild of [...all.all.values()]) run(all, guild);
    });
  eachGuild(CHATS_MS, say);
  eachGuild(GIVES_MS, give);
  eachGuild(LOOKS_MS, judge);

  game.gmCommand(
    'join_[GUILD]',
    'a guild of the town takes the player in, as its leader',
    ({ role }, id = 1) => {
      const guild = all.all.get(id);
      const leader = guild && leaderOf(guild)?.name;
      if (guild && leader && all.join(guild, role.name)) all.appoint(guild, role.name, Post.Leader, leader);
    },
  );
  game.gmCommand('expel', 'the guild turns the player out', ({ role }) => {
    if (role.guild) all.expel(role.guild, role.name, leaderOf(role.guild)?.name ?? '');
  });
  game.gmCommand('guild_fund_[N]', 'the guild gets money', ({ role }, fund = 10_000) => {
    if (!role.guild) return;
    role.guild.fund += fund;
    all.tellProgress(role.guild);
  });
}
