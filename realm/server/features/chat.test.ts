/*
 * Checks who receives chat messages, what is kept for players who are away, and how commands of
 * game masters are read. `makeTwoPlayers` gives a player with the chat, friend, player, team and
 * guild features, and a second one whose outgoing messages are only recorded. The second player
 * counts as away until a test passes him to `game.join`.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FOREST } from '../../content/tables/scenes';
import { Client } from '../base/Client';
import { makeRole } from '../base/roles';
import { chat } from './chat';
import { friends } from './friends';
import { leaderOf, newGuild } from './guilds/Guild';
import { guilds } from './guilds/guilds';
import { players } from './players';
import { teams } from './teams';

const NEARBY = Commands.C1750;
const WORLD = Commands.C1751;
const TEAM = Commands.C1752;
const GUILD = Commands.C1753;
/** The item with which a player changes his name. */
const RENAMING_CARD = 10_086;

/** Makes a player, and another one on another map who isn't connected yet. */
function makeTwoPlayers() {
  const player = makePlayer([chat, friends, players, teams, guilds], [[RENAMING_CARD, 1]], 0);
  const { game, role } = player;
  // The connection is a stub that ignores its listeners, so nothing ever arrives from this client.
  // Its role is set by hand.
  const other = new Client({ on: () => {} } as never, '', new Map());
  other.role = makeRole({ id: 2, name: '白鹭', sceneid: FOREST });
  const sentToOther = vi.spyOn(other, 'send').mockImplementation(() => {});
  const all = [role, other.role];
  // Both the `all` getter and `find` are replaced, so that each way of looking up a role knows the
  // same two players.
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue(all);
  vi.spyOn(game.roles, 'find').mockImplementation((id) => all.find((one) => one.id === id));
  role.name = '旧名';
  return { ...player, other, otherRole: other.role, sentToOther };
}

it('sends a message to the players for whom its channel is', () => {
  const { game, role, other, otherRole, sentToOther, ask } = makeTwoPlayers();
  game.join(other);
  /** The channels on which the other player receives the player's messages. */
  const sharedChannels = () =>
    [NEARBY, WORLD, TEAM, GUILD].filter((channel) => {
      // Forgets earlier calls but keeps the empty `send`, so each channel is judged alone.
      sentToOther.mockClear();
      ask(channel, '你好');
      return sentToOther.mock.calls.some(([command]) => command === channel);
    });
  expect(sharedChannels()).toEqual([WORLD]);
  otherRole.sceneid = role.sceneid;
  const guild = newGuild(40, '我会', '', role.name);
  // Only the sender's role is given the guild here. The other player is tied to it by his name in
  // the member list, and has to be reached all the same.
  guild.members.push({ name: otherRole.name, post: 3, donate: 0, since: 0 });
  role.guild = guild;
  expect(sharedChannels()).toEqual([NEARBY, WORLD, GUILD]);
});

it('keeps a whisper for a player who is away, and puts a new name into the lists of friends and guilds', () => {
  const { role, otherRole, ask, say } = makeTwoPlayers();
  say('join');
  otherRole.acquaintances.friends = [role.name];
  // Sent before the renaming, so the kept whisper starts with the old name as its sender and has
  // to be changed too.
  ask(Commands.C1757, otherRole.id, '在吗');
  ask(Commands.C1720, '新名');
  expect(otherRole.acquaintances).toMatchObject({
    friends: ['新名'],
    whispers: [{ from: '新名', words: '在吗' }],
  });
  expect(role.guild && leaderOf(role.guild)?.name).toBe('新名');
});

it('keeps the last fifty whispers for a player who is away, and cuts endless ones', () => {
  const { otherRole, ask } = makeTwoPlayers();
  for (let i = 1; i <= 60; i++) ask(Commands.C1757, otherRole.id, `${i}${'啊'.repeat(20_000)}`);
  const { whispers } = otherRole.acquaintances;
  // Of 60 whispers the ten oldest are dropped, so the first one kept is number 11. Cutting spares
  // the beginning of the words.
  expect([whispers.length, whispers[0].words.slice(0, 3)]).toEqual([50, '11啊']);
  // Uncut, fifty whispers would hold over a million characters.
  expect(JSON.stringify(whispers).length).toBeLessThan(200_000);
});

it('runs a command of game masters only with the numbers that it needs, and not with impossible ones', () => {
  const { game, ask } = makeTwoPlayers();
  const wish = vi.fn();
  game.gmCommand('wish_N_[TIMES]', 'grants wishes', (_master, ...numbers) => wish(numbers));
  // `N` is required and the bracketed `TIMES` may be left out. The bare `wish` lacks its number,
  // `wash` is no command, and the last number is too large, so two of the five lines run.
  for (const line of ['wish', 'wish_3', 'wish_3_2', 'wash', 'wish_99999999999']) ask(WORLD, `gm_run_${line}`);
  expect(wish.mock.calls).toEqual([[[3]], [[3, 2]]]);
});
