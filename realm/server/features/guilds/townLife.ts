import { Commands } from '../../../../src/net/Commands';
import { gifts, levels } from '../../../content/features/guilds';
import { writeChatLine } from '../../base/chatLine';
import { unixTime } from '../../base/clock';
import type { Game } from '../../world/Game';
import { type Guild, Log, leaderOf, Post, pick, writeLog } from './Guild';
import type { GuildRegister } from './GuildRegister';
import type { Person } from './people';

/** Time between two messages of computer players in a guild's chat. */
const CHAT_EVERY_MS = 25_000;
/** Time between two donations of computer players. */
const DONATE_EVERY_MS = 40_000;
/** Time between two checks of disbanded guilds and idle members. */
const CHECK_EVERY_MS = 15_000;
/** This guild of computer players expels members who don't donate soon after they have joined. */
const STRICT_GUILD = 3;
/** Seconds that a new member of the strict guild has for his first donation. */
const GRACE_SECONDS = 300;

const LINES = [
  '今天的捐献别忘了 #/(a1)',
  '镇山巨灵一出来就喊我',
  '谁有多的玄铁，换点药水',
  '欢迎新来的朋友 #/(a8)',
  '公会升级就靠大家了',
];

/** Lets the computer players talk and donate in their guilds, and adds the game masters' commands for guilds. */
export function addTownLife(game: Game, register: GuildRegister): void {
  const forEachGuild = (run: typeof chat) => () => {
    for (const guild of [...register.guilds.values()]) run(register, guild);
  };
  game.every(CHAT_EVERY_MS, forEachGuild(chat));
  game.every(DONATE_EVERY_MS, forEachGuild(donate));
  game.every(CHECK_EVERY_MS, forEachGuild(checkGuild));
  addGmCommands(game, register);
}

function addGmCommands(game: Game, register: GuildRegister): void {
  game.gmCommand(
    'join_[GUILD]',
    'makes the player a member of a guild of the town, and its leader',
    ({ role }, id = 1) => {
      const guild = register.guilds.get(id);
      const leader = guild && leaderOf(guild)?.name;
      if (guild && leader && register.join(guild, role.name))
        register.appoint(guild, role.name, Post.Leader, leader);
    },
  );
  game.gmCommand('expel', 'expels the player from his guild', ({ role }) => {
    if (role.guild) register.expel(role.guild, role.name, leaderOf(role.guild)?.name ?? '');
  });
  game.gmCommand('guild_fund_[N]', 'gives the guild money', ({ role }, fund = 10_000) => {
    if (!role.guild) return;
    role.guild.fund += fund;
    register.tellProgress(role.guild);
  });
}

/** Picks a computer player of a guild who is online. */
function pickMember(register: GuildRegister, guild: Guild): { person: Person; post: number } | undefined {
  const people = register.people.all();
  const online = guild.members.flatMap(({ name, post }) => {
    const person = people.get(name);
    const isOnline = person && !person.client && person.states === 0 && !register.roleOf(name);
    return isOnline ? [{ person, post }] : [];
  });
  return pick(online);
}

/** Lets a computer player write into the guild's chat, if a player is there to read it. */
function chat(register: GuildRegister, guild: Guild): void {
  const clients = register.clientsOf(guild);
  const speaker = clients.length > 0 ? pickMember(register, guild) : undefined;
  const text = pick(LINES);
  if (!speaker || !text) return;
  const { person, post } = speaker;
  const sender = { ...person, sex: person.gender, viplevel: person.vip_level };
  for (const client of clients)
    client.send(Commands.C1753, (bytes) => writeChatLine(bytes, sender, text, guild.name, post));
}

/** Lets a computer player donate. */
function donate(register: GuildRegister, guild: Guild): void {
  const name = pickMember(register, guild)?.person.name;
  const member = guild.members.find((one) => one.name === name);
  if (!member) return;
  const { cost, fund, thanks } = gifts[1];
  guild.fund += fund;
  member.donate += thanks;
  writeLog(guild, Log.DonatedGold, member.name, { value: cost, bangValue: fund, num: thanks });
  upgradeTownGuild(register, guild);
  register.tellProgress(guild);
}

/** Upgrades a guild as soon as it has the money, if a computer player leads it. */
function upgradeTownGuild(register: GuildRegister, guild: Guild): void {
  const leader = leaderOf(guild)?.name ?? '';
  const cost = levels[guild.level - 1].fund;
  if (register.roleOf(leader) || guild.level >= levels.length || guild.fund < cost) return;
  guild.fund -= cost;
  register.setLevel(guild, guild.level + 1);
  writeLog(guild, Log.LevelUp, leader, { value: guild.level });
}

/** Disbands a guild when its time has come. Expels idle players from the strict guild. */
function checkGuild(register: GuildRegister, guild: Guild): void {
  const now = unixTime();
  if (guild.disbandAt && guild.disbandAt <= now) register.disband(guild);
  const leader = leaderOf(guild)?.name ?? '';
  if (guild.id !== STRICT_GUILD || register.roleOf(leader)) return;
  const idle = guild.members.filter(
    ({ name, since, donate }) => donate === 0 && now - since > GRACE_SECONDS && register.roleOf(name),
  );
  for (const { name } of idle) register.expel(guild, name, leader);
}
