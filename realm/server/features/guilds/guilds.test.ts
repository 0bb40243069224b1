import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../../src/net/Commands';
import { GameByteArray } from '../../../../src/net/GameByteArray';
import { makePlayer } from '../../../../tests/player';
import { boss, gifts } from '../../../content/features/guilds';
import type { Role } from '../../base/records';
import { guilds } from './guilds';

const [OPEN, MATERIAL, PIECE] = [1, 12_001, 22_209];

/** A player and the realm's guilds, with requests that don't hold whole numbers alone. */
function begin(things: readonly (readonly [number, number])[] = [], gold = 1000) {
  const player = makePlayer([guilds], things, gold);
  Object.assign(player.role, { name: '小试', ingot: 100 });
  (player.game.roles.all as Role[]).push(player.role);
  return {
    ...player,
    write(command: Commands, write: (bytes: GameByteArray) => void) {
      const bytes = new GameByteArray();
      write(bytes);
      bytes.pos = 0;
      player.game.ask(player.client, command, bytes);
      return player.ask(Commands.C1904);
    },
  };
}

it('takes players in, lets them give once they are members, and lets them go', () => {
  const { ask, role } = begin();
  expect(ask(Commands.C1899, 1)).toBe(2);
  expect([ask(Commands.C1872, OPEN, 0), role.guild?.id, ask(Commands.C1872, OPEN, 0)]).toEqual([0, OPEN, 1]);
  const { fund = 0 } = role.guild ?? {};
  expect([ask(Commands.C1899, 1), role.gold, role.guild?.fund]).toEqual([
    ...[0, 1000 - gifts[1].cost, fund + gifts[1].fund],
  ]);
  expect([ask(Commands.C1871), ask(Commands.C1881), role.guild?.disbandAt]).toEqual([1, 0, 0]);
  expect([ask(Commands.C1880), role.guild, role.guildsLeft]).toEqual([0, null, 1]);
});

it('lets who pays for a guild lead it', () => {
  const { write, role, ask, game } = begin();
  write(Commands.C1870, (bytes) => bytes.writeUTFString('雾岭盟').writeUTFString(''));
  expect([role.guild, role.ingot]).toEqual([null, 100]);
  write(Commands.C1870, (bytes) => bytes.writeUTFString('新会').writeUTFString('好'));
  expect(role.guild).toMatchObject({ name: '新会', notice: '好', members: [{ name: '小试', post: 0 }] });
  expect(role.ingot).toBe(0);
  const { id, name } = [...game.world.things.values()].find(
    ({ kind, guildid }) => kind === 0 && !guildid,
  ) ?? {
    id: 0,
    name: '',
  };
  role.guild?.applicants.push({ name, time: 1 });
  write(Commands.C1898, (bytes) => bytes.writeUint8(0).writeUint16(1).writeUint32(id));
  expect(role.guild?.members.map((one) => one.name)).toEqual(['小试', name]);
  const { things } = game.world;
  expect(things.get(id)).toMatchObject({ guildid: role.guild?.id, faction: '新会' });
  expect(ask(Commands.C1880)).toBe(1);
  write(Commands.C1886, (bytes) => bytes.writeUint32(id).writeUint8(1));
  expect(role.guild?.members[1].post).toBe(1);
  write(Commands.C1877, (bytes) => bytes.writeUint32(1).writeUint32(id));
  expect([role.guild?.members.length, role.guild?.applicants]).toEqual([1, []]);
  expect(things.get(id)).toMatchObject({ guildid: 0, faction: '' });
  // What was the last one's, as the city, isn't the next one's.
  const { id: last } = role.guild ?? {};
  ask(Commands.C1880);
  Object.assign(role, { guildsLeft: 0, ingot: 100 });
  write(Commands.C1870, (bytes) => bytes.writeUTFString('再起').writeUTFString(''));
  expect(role.guild?.id).toBe(Number(last) + 1);
});

it('makes equipment only out of all that it takes', () => {
  const { ask, role, left } = begin([[MATERIAL, 1]]);
  ask(Commands.C1872, OPEN, 0);
  expect([ask(Commands.C2204, 4, 0), ask(Commands.C2204, 2, 0), left(), role.gold]).toEqual([
    ...[1, 0, [[PIECE, 1]], 800],
  ]);
  expect(ask(Commands.C2204, 2, 0)).toBe(1);
});

it('makes nothing out of a piece that holds a jade', () => {
  const [HELMET, BETTER, IRON] = [22_203, 22_303, 15_200];
  const { ask, role, left } = begin([
    [HELMET, 1],
    [IRON, 6],
  ]);
  ask(Commands.C1872, OPEN, 0);
  role.items[0].merged = '[[1,1,4]]';
  expect([ask(Commands.C2204, 4, 1), left().length]).toEqual([1, 2]);
  role.items[0].merged = undefined;
  expect([ask(Commands.C2204, 4, 1), left()]).toEqual([0, [[BETTER, 1]]]);
});

it('lets members fight the boss while it is there, and blesses them for money', () => {
  const { ask, role, say, game, client } = begin();
  const open = () => say('guildboss');
  expect(ask(Commands.C2330)).toBe(1);
  open();
  expect(ask(Commands.C2330)).toBe(2);
  ask(Commands.C1872, OPEN, 0);
  role.hp = 100;
  expect([ask(Commands.C2330), role.sceneid]).toEqual([0, 301]);
  expect([ask(Commands.C2332, 2), role.gold, ask(Commands.C2332, 9)]).toEqual([0, 800, 1]);
  const boss = [...game.world.things.values()].find(({ scene }) => scene === 301);
  game.combat.hurt(boss?.id ?? 0, 500, client.role?.id ?? 0);
  expect(ask(Commands.C2331)).toBe(1);
  open();
  ask(Commands.C2334);
  expect(role.sceneid).toBe(12);
});

it('brings the boss back to life as long as the calendar promises it', () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 12, 0) });
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = begin();
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  const strike = () => {
    for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
    return game.copies.visitOf(client)?.monsters.length;
  };
  minutes(0.1);
  ask(Commands.C1872, OPEN, 0);
  ask(Commands.C2330);
  expect(strike()).toBe(0);
  // Who leaves while it lies there finds it on its feet.
  ask(Commands.C2334);
  expect([ask(Commands.C2330), strike()]).toEqual([0, 0]);
  minutes(0.5);
  expect(game.copies.visitOf(client)?.monsters).toMatchObject([{ hp: boss.creature.hp }]);
  minutes(28);
  expect([strike(), role.gold]).toEqual([0, 1000]);
  minutes(2);
  expect([role.gold > 1000, ask(Commands.C2330)]).toEqual([true, 1]);
});
