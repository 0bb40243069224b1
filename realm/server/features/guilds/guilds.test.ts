/*
 * Checks the guild feature from the player's side: requests go to a real game with only `guilds`
 * loaded, and the tests compare answer codes, messages received and the state of role, guild and
 * world. `begin` gives each test a fresh game and player. Simple requests go through `ask` with
 * whole numbers, while texts and mixed field sizes go through `write`. Many expectations put
 * several requests in one array; its elements are evaluated from left to right, so their order is
 * part of the test.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../../src/net/Commands';
import { GameByteArray } from '../../../../src/net/GameByteArray';
import { makePlayer } from '../../../../tests/player';
import { boss, gifts } from '../../../content/features/guilds';
import type { Role } from '../../base/records';
import { guilds } from './guilds';

/** The guild of computer players that accepts everybody. */
const OPEN_GUILD = 1;
/**
 * One of these and 200 gold make one `PIECE`.
 */
const MATERIAL = 12_001;
const PIECE = 22_209;

/** Makes a player and the guilds. `write` sends a request whose fields aren't all whole numbers. */
function begin(things: readonly (readonly [number, number])[] = [], gold = 1000) {
  const player = makePlayer([guilds], things, gold);
  // 100 ingots pay for exactly one founding.
  Object.assign(player.role, { name: '小试', ingot: 100 });
  // The boss fight finds players through `roles.all`; a role that isn't listed there would miss
  // the state messages and the reset of blessings.
  (player.game.roles.all as Role[]).push(player.role);
  return {
    ...player,
    write(command: Commands, write: (bytes: GameByteArray) => void) {
      const bytes = new GameByteArray();
      write(bytes);
      // Writing has moved the position to the end, but the handler must read from the first byte.
      bytes.pos = 0;
      player.game.ask(player.client, command, bytes);
      return player.ask(Commands.C1904);
    },
  };
}

it('accepts a player, takes his donation, and lets him leave', () => {
  const { ask, role } = begin();
  expect(ask(Commands.C1899, 1)).toBe(2);
  // The guild admits him at once, so the same request, sent again, is answered with
  // `Application.inGuild`.
  expect([ask(Commands.C1872, OPEN_GUILD, 0), role.guild?.id, ask(Commands.C1872, OPEN_GUILD, 0)]).toEqual([
    0,
    OPEN_GUILD,
    1,
  ]);
  const fund = role.guild?.fund ?? 0;
  expect(ask(Commands.C1899, 1)).toBe(0);
  expect([role.gold, role.guild?.fund]).toEqual([1000 - gifts[1].cost, fund + gifts[1].fund]);
  expect([ask(Commands.C1871), ask(Commands.C1881), role.guild?.disbandAt]).toEqual([1, 0, 0]);
  expect([ask(Commands.C1880), role.guild, role.guildsLeft]).toEqual([0, null, 1]);
});

it('lets the founder accept, promote and expel members', () => {
  const { write, role, ask, game } = begin();
  // `found` makes all its checks before it takes money, so a refused founding leaves the 100
  // ingots untouched.
  write(Commands.C1870, (bytes) => bytes.writeUTFString('雾岭盟').writeUTFString(''));
  expect([role.guild, role.ingot]).toEqual([null, 100]);
  write(Commands.C1870, (bytes) => bytes.writeUTFString('新会').writeUTFString('好'));
  expect(role.guild).toMatchObject({ name: '新会', notice: '好', members: [{ name: '小试', post: 0 }] });
  expect(role.ingot).toBe(0);
  // A computer player without a guild: his `guildid` is still 0.
  const { id, name } = [...game.world.things.values()].find(
    ({ kind, guildid }) => kind === 0 && !guildid,
  ) ?? {
    id: 0,
    name: '',
  };
  // Put in by hand, because computer players apply to a new guild only after
  // `FIRST_APPLICANTS_MS`.
  role.guild?.applicants.push({ name, time: 1 });
  // Here the decision comes before the ids, and 0 means yes. C1874, for a single applicant, has
  // the id first.
  write(Commands.C1898, (bytes) => bytes.writeUint8(0).writeUint16(1).writeUint32(id));
  expect(role.guild?.members.map((one) => one.name)).toEqual(['小试', name]);
  const { things } = game.world;
  expect(things.get(id)).toMatchObject({ guildid: role.guild?.id, faction: '新会' });
  // The leader can't leave while there is another member. Once he is alone, the same request works
  // further down.
  expect(ask(Commands.C1880)).toBe(1);
  write(Commands.C1886, (bytes) => bytes.writeUint32(id).writeUint8(1));
  expect(role.guild?.members[1].post).toBe(1);
  write(Commands.C1877, (bytes) => bytes.writeUint32(1).writeUint32(id));
  expect([role.guild?.members.length, role.guild?.applicants]).toEqual([1, []]);
  expect(things.get(id)).toMatchObject({ guildid: 0, faction: '' });
  // The next guild gets a new id: otherwise it would get what still belongs to the old one, such as the city.
  const last = role.guild?.id;
  ask(Commands.C1880);
  // The first founding used up the ingots; without new ones the next would end with
  // `Founding.noMoney`.
  Object.assign(role, { guildsLeft: 0, ingot: 100 });
  write(Commands.C1870, (bytes) => bytes.writeUTFString('再起').writeUTFString(''));
  expect(role.guild?.id).toBe(Number(last) + 1);
});

it('tells an applicant that he was refused, so that he can apply again', () => {
  const { write, role, meet } = begin();
  write(Commands.C1870, (bytes) => bytes.writeUTFString('新会').writeUTFString(''));
  const applicant = meet({ id: 2, name: '乙' });
  const apply = () => {
    applicant.ask(Commands.C1872, role.guild?.id ?? 0, 0);
    return role.guild?.applicants.length;
  };
  expect(apply()).toBe(1);
  // 1 refuses. `decide` removes the application, then sends the notice and a new list of guilds,
  // which is the one C1882 counted below.
  write(Commands.C1874, (bytes) => bytes.writeUint32(2).writeUint8(1));
  expect([applicant.notices, applicant.count(Commands.C1882), apply()]).toEqual([
    ['新会拒绝了您的入会申请'],
    1,
    1,
  ]);
});

it('shows an alliance that was offered to the next leader, too, and lets only him answer, once', () => {
  const { write, role, meet, game } = begin();
  write(Commands.C1870, (bytes) => bytes.writeUTFString('新会').writeUTFString(''));
  const mate = meet({ id: 2, name: '乙' });
  // Membership is kept on two sides, the guild's list and the role's `guild`, so both are set by
  // hand.
  role.guild?.members.push({ name: '乙', post: 3, donate: 0, since: 0 });
  mate.role.guild = role.guild;
  const other = meet({ id: 3, name: '丙', level: 60, ingot: 100 });
  // `write` is bound to the first player, so the second founder's request is built here.
  const found = new GameByteArray();
  found.writeUTFString('旧会').writeUTFString('');
  found.pos = 0;
  game.ask(other.client, Commands.C1870, found);
  other.ask(Commands.C1893, role.guild?.id ?? 0);
  expect(mate.count(Commands.C1895)).toBe(0);
  // Post 0 makes the mate leader, and the offer that is still open reaches him now.
  write(Commands.C1886, (bytes) => bytes.writeUint32(2).writeUint8(0));
  expect(mate.count(Commands.C1895)).toBe(1);
  const otherId = other.role.guild?.id ?? 0;
  // The former leader says yes, but this no longer counts: the guild still has no allies.
  write(Commands.C1894, (bytes) => bytes.writeUint32(otherId).writeUint8(0));
  expect(role.guild?.allies).toEqual([]);
  mate.ask(Commands.C1894, otherId, 0);
  expect([role.guild?.allies, mate.notices]).toEqual([[otherId], []]);
  // The first answer has used up the offer, so the mate is only told that it is no longer valid.
  mate.ask(Commands.C1894, otherId, 0);
  expect(mate.notices).toEqual(['该结盟邀请已失效']);
});

it('makes equipment only if the player has all materials', () => {
  const { ask, role, left } = begin([[MATERIAL, 1]]);
  ask(Commands.C1872, OPEN_GUILD, 0);
  expect([ask(Commands.C2204, 4, 0), ask(Commands.C2204, 2, 0)]).toEqual([1, 0]);
  expect([left(), role.gold]).toEqual([[[PIECE, 1]], 800]);
  expect(ask(Commands.C2204, 2, 0)).toBe(1);
});

it('makes nothing out of a piece with a fused jade', () => {
  const HELMET = 22_203;
  const BETTER_HELMET = 22_303;
  const IRON = 15_200;
  const { ask, role, left } = begin([
    [HELMET, 1],
    [IRON, 6],
  ]);
  ask(Commands.C1872, OPEN_GUILD, 0);
  // While a jade is recorded here, the request is refused and both helmet and iron stay in the
  // bag.
  role.items[0].merged = '[[1,1,4]]';
  expect([ask(Commands.C2204, 4, 1), left().length]).toEqual([1, 2]);
  role.items[0].merged = undefined;
  expect([ask(Commands.C2204, 4, 1), left()]).toEqual([0, [[BETTER_HELMET, 1]]]);
});

it('lets members fight the boss while the fight is on, and sells blessings', () => {
  const { ask, role, say, game, client } = begin();
  const toggleFight = () => say('guildboss');
  // `enter` checks the time before the guild: 1 while the fight is closed, then 2 for a player
  // without a guild once it is open.
  expect(ask(Commands.C2330)).toBe(1);
  toggleFight();
  expect(ask(Commands.C2330)).toBe(2);
  ask(Commands.C1872, OPEN_GUILD, 0);
  role.hp = 100;
  expect([ask(Commands.C2330), role.sceneid]).toEqual([0, 301]);
  // Kind 2 is paid in gold, here 200. Kind 9 isn't in `BLESSING_MONEY`, so it is answered with
  // `Blessing.notPossible`.
  expect([ask(Commands.C2332, 2), role.gold, ask(Commands.C2332, 9)]).toEqual([0, 800, 1]);
  // Hides the imported `boss`, which is the content record; this one is a thing in the world.
  const boss = [...game.world.things.values()].find(({ scene }) => scene === 301);
  game.combat.hurt(boss?.id ?? 0, 500, client.role?.id ?? 0);
  // The answer starts with the number of ranked guilds. With one blessing, a recorded hit of 500
  // counts as 500 + 500 * 2 / 100 = 510.
  expect(ask(Commands.C2331)).toBe(1);
  // The boss leaves when the fight is over, and comes back with the next one.
  const countBosses = () => game.copies.visitOf(client)?.monsters.length;
  // The three toggles end, begin and end the fight. The player stays on the map throughout,
  // because guests are sent home only `RESULT_MS` after the end, so `begin` has to add the boss to
  // the open visit itself.
  const counts = [0, 1, 2].map(() => {
    toggleFight();
    return countBosses();
  });
  expect(counts).toEqual([0, 1, 0]);
  ask(Commands.C2334);
  expect(role.sceneid).toBe(12);
});

it('lets the boss respawn until the time of the fight is up', () => {
  // Must come before `begin`, so that the game's clock and timers are the fake ones. Month 11 is
  // December. The timetable opens the fight here, without a command.
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 12, 0) });
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = begin();
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  /** Kills the boss. Returns how many monsters are left. */
  const killBoss = () => {
    for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
    return game.copies.visitOf(client)?.monsters.length;
  };
  minutes(0.1);
  ask(Commands.C1872, OPEN_GUILD, 0);
  ask(Commands.C2330);
  expect(killBoss()).toBe(0);
  // After a player has left and entered again, the boss is alive.
  ask(Commands.C2334);
  // Entering again brings the boss back through `addBoss`, with the health that `BossFight` has
  // kept.
  expect([ask(Commands.C2330), killBoss()]).toEqual([0, 0]);
  minutes(0.5);
  // Half a minute after the second kill the boss has respawned by itself, with full health.
  expect(game.copies.visitOf(client)?.monsters).toMatchObject([{ hp: boss.creature.hp }]);
  minutes(6);
  // 6.6 minutes have passed. Killing the boss neither ends the fight nor pays anything, so the
  // gold is unchanged.
  expect([killBoss(), role.gold]).toEqual([0, 1000]);
  minutes(2);
  // After 8.6 minutes the time is up: `end` has paid the rewards, and entering is answered with
  // `Entry.closed`.
  expect([role.gold > 1000, ask(Commands.C2330)]).toEqual([true, 1]);
});
