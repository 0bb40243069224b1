/*
 * Plays the tower through its commands: climbing and claiming floor rewards, being sent home, and
 * collecting income. Each test starts with a fresh player from `climber`, and the game master's
 * command replaces the climb where only the floor matters.
 */
import { expect, test } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { SUMMIT } from '../../content/features/realm';
import { TOWN } from '../../content/tables/scenes';
import { realm } from './realm';
import { scene } from './scene';

function climber() {
  const player = makePlayer([realm, scene], [], 0);
  // Entering and going on are both ignored for a player without health.
  player.role.hp = 500;
  const { game, client, role } = player;
  const killAll = () => {
    for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  };
  return { ...player, killAll };
}

test('lets the player go on from a cleared floor, and gives extra rewards once', () => {
  const { ask, role, killAll, game, client, left } = climber();
  ask(Commands.C2280);
  for (let floor = 1; floor <= 3; floor++) {
    expect([role.sceneid, role.tower.floor, game.copies.visitOf(client)?.monsters.length]).toEqual([
      SUMMIT,
      floor,
      1,
    ]);
    // While the boss is alive, this request does nothing.
    ask(Commands.C2288);
    killAll();
    // The kill has already raised `tower.floor`; this request puts the next boss in the same
    // visit, so the last pass leaves him on floor 4.
    ask(Commands.C2288);
  }
  const owned = () => left().find(([item]) => item === 12_002)?.[1];
  // Floor 4 isn't cleared yet, the second 3 is a repeat and -1 has no reward, so one claim counts.
  for (const floor of [4, 3, 3, -1]) ask(Commands.C2284, floor);
  expect([role.tower, owned()]).toMatchObject([{ floor: 4, flag: [3] }, 3]);
  expect(ask(Commands.C2281)).toBe(0);
  expect(role.sceneid).toBe(TOWN);
});

test('tells the player why he is sent home, and lets him enter again', () => {
  const { ask, role, game, client } = climber();
  for (const [reason, code] of [
    ['died', 4],
    ['timeUp', 3],
  ] as const) {
    ask(Commands.C2280);
    expect(role.sceneid).toBe(SUMMIT);
    game.copies.sendHome(client, reason);
    // The player is already home, yet the code is still that of `reason`, not the 0 for leaving by
    // choice.
    expect([role.sceneid, ask(Commands.C2281)]).toEqual([TOWN, code]);
  }
});

test('gives an income only to players who have cleared ten floors', () => {
  const { ask, say, role } = climber();
  // Floor 10 is the next to fight, so nine are cleared and two hours earn nothing; 11 means ten
  // are cleared.
  say('tower', 10, 2);
  ask(Commands.C2285);
  const before = role.gold;
  say('tower', 11, 2);
  ask(Commands.C2285);
  expect([before, role.gold > 0, ask(Commands.C2287)]).toEqual([0, true, 0]);
});
