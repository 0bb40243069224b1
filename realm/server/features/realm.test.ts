import { expect, test } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { SUMMIT } from '../../content/features/realm';
import { TOWN } from '../../content/tables/scenes';
import { realm } from './realm';
import { scene } from './scene';

function climber() {
  const player = makePlayer([realm, scene], [], 0);
  player.role.hp = 500;
  const { game, client, role } = player;
  const slay = () => {
    for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  };
  return { ...player, slay };
}

test('whoever clears a floor goes on when he likes, and is paid once for a stage', () => {
  const { ask, role, slay, game, client, left } = climber();
  ask(Commands.C2280);
  for (let floor = 1; floor <= 3; floor++) {
    expect([role.sceneid, role.tower.floor, game.copies.visitOf(client)?.monsters.length]).toEqual([
      SUMMIT,
      floor,
      1,
    ]);
    // A lord that lives lets nobody past.
    ask(Commands.C2288);
    slay();
    ask(Commands.C2288);
  }
  const owned = () => left().find(([item]) => item === 12_002)?.[1];
  for (const floor of [4, 3, 3, -1]) ask(Commands.C2284, floor);
  expect([role.tower, owned()]).toMatchObject([{ floor: 4, flag: [3] }, 3]);
  expect(ask(Commands.C2281)).toBe(0);
  expect(role.sceneid).toBe(TOWN);
});

test('who falls or is too slow hears why he is home, and can enter again', () => {
  const { ask, role, game, client } = climber();
  for (const [how, told] of [
    ['died', 4],
    ['timeUp', 3],
  ] as const) {
    ask(Commands.C2280);
    expect(role.sceneid).toBe(SUMMIT);
    game.copies.sendHome(client, how);
    expect([role.sceneid, ask(Commands.C2281)]).toEqual([TOWN, told]);
  }
});

test('income waits for whoever has climbed ten floors', () => {
  const { ask, say, role } = climber();
  say('tower', 10, 2);
  ask(Commands.C2285);
  const before = role.gold;
  say('tower', 11, 2);
  ask(Commands.C2285);
  expect([before, role.gold > 0, ask(Commands.C2287)]).toEqual([0, true, 0]);
});
