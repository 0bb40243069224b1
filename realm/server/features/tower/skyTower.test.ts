/*
 * Plays the sky tower through client requests and game events, on fake timers. `climber` builds a
 * game with one player and helpers that let seconds pass and kill monsters; `meet` adds further
 * players. Team climbs start by emitting `teamDepart` with the captain, the other players and the
 * computer players. The tests then compare scenes, floors, letters and refusals.
 */
import { expect, test, vi } from 'vitest';
import { Commands } from '../../../../src/net/Commands';
import {
  Party,
  TowerCommand,
  TowerRefusal,
  TowerState,
  towerCommand,
} from '../../../../src/net/towerCommands';
import { makePlayer } from '../../../../tests/player';
import { SUMMIT } from '../../../content/features/realm';
import { GATHERING, REVIVAL, TEAM_TOWER, wavesOf } from '../../../content/features/tower';
import { TOWN } from '../../../content/tables/scenes';
import type { Role } from '../../base/records';
import { letters } from '../letters';
import { revival } from '../revival';
import { skyTower } from './skyTower';

/** Makes a player in the town, with fake timers. Call `end` after the test. */
function climber() {
  // Must come before `makePlayer`: `pass` can't move a timer that was started with the real clock.
  vi.useFakeTimers();
  const player = makePlayer([revival, letters, skyTower], [], 0);
  const { game, client, role } = player;
  Object.assign(role, { hp: 5000, level: 60, ingot: 80, sceneid: TOWN });
  const request = player.ask;
  const ask = (command: keyof typeof TowerCommand, ...values: number[]) =>
    player.ask(towerCommand(TowerCommand[command]) as Commands, ...values);
  // Goes second by second and sets `isReady` anew before each step, because no wave comes to a
  // player who isn't ready.
  const pass = (seconds: number) => {
    for (let i = 0; i < seconds; i++) {
      client.isReady = true;
      vi.advanceTimersByTime(1000);
    }
  };
  /** Kills all monsters. Returns how many there were. */
  const killAll = () => {
    const monsters = game.copies.visitOf(client)?.monsters ?? [];
    for (const { id } of monsters) game.combat.hurt(id, 1e9, role.id);
    return monsters.length;
  };
  // Takes the number of waves from floor 1, whichever floor is being played; a floor with more
  // waves would stay uncleared.
  const clearFloor = () => {
    for (let wave = 0; wave < wavesOf(1).length; wave++) {
      pass(2);
      killAll();
    }
    // Gives the tower time to notice that no wave is left, and to clear the floor.
    pass(2);
  };
  return { ...player, request, ask, pass, killAll, clearFloor, end: () => vi.useRealTimers() };
}

test('a player climbs alone, floor after floor, and chooses a buff on every third one', () => {
  const { ask, clearFloor, pass, role, game, client, end } = climber();
  const state = () => ask('state');
  expect(ask('enter', Party.alone)).toBe(TowerRefusal.none);
  pass(3);
  // No monsters come before he has chosen one of the offered buffs.
  expect([role.sceneid, game.copies.visitOf(client)?.monsters]).toEqual([SUMMIT, []]);
  ask('choose', 9999);
  expect(role.sky.buffs).toEqual([]);
  // The draw is random, so three ids are tried. The first that is accepted empties the offer and
  // the others are ignored.
  for (const buff of [101, 102, 103]) ask('choose', buff);
  expect(role.sky.buffs).toHaveLength(1);
  // `floor` is the value after clearing. Floors 2 and 3 offer no buff, since one is enough up to
  // floor 3.
  for (const floor of [2, 3]) {
    expect(ask('enter', Party.alone)).toBe(TowerRefusal.elsewhere);
    clearFloor();
    expect(role.sky.floor).toBe(floor);
    expect(ask('enter', Party.alone)).toBe(TowerRefusal.none);
  }
  // He has cleared two floors, so his visit counts as won.
  ask('leave');
  expect([role.sceneid, role.sky.floor, game.copies.visitOf(client)]).toEqual([TOWN, 3, undefined]);
  expect(state()).toBe(TowerState.wonAlone);
  ask('enter', Party.alone);
  // When his time is up, he is sent home.
  pass(70);
  // The fight on floor 3 lasts 60 seconds at most. This is a new visit without a cleared floor, so
  // it is lost although the earlier one was won; the floor reached stays.
  expect([role.sceneid, role.sky.floor, state()]).toEqual([TOWN, 3, TowerState.lostAlone]);
  end();
});

test('a team climbs once a day, has few revivals, and is sent home when all are dead', () => {
  const { ask, pass, killAll, role, game, client, request, end } = climber();
  // He is still in the town, not at the foot of the tower.
  expect(ask('enter', Party.team)).toBe(TowerRefusal.elsewhere);
  role.sceneid = GATHERING;
  expect(ask('enter', Party.team)).toBe(TowerRefusal.none);
  const [mate] = [...game.world.things.values()].filter(({ scene }) => scene === GATHERING);
  const depart = () => game.world.events.emit('teamDepart', client, [], [mate]);
  depart();
  expect([role.sceneid, mate.scene, mate.mind, role.skyToday.visits]).toEqual([
    TEAM_TOWER,
    TEAM_TOWER,
    'adventure',
    1,
  ]);
  // The monsters come after 4 seconds of rest.
  pass(6);
  expect(killAll()).toBeGreaterThan(0);
  pass(2);
  expect(role.sky.teamFloor).toBe(2);
  const die = () => game.combat.hurt(role.id, 1e9, 0);
  const revive = (isHere: boolean) => request(Commands.C1614, isHere ? 1 : 0);
  die();
  revive(true);
  expect([role.hp > 0, role.ingot]).toEqual([true, 80 - REVIVAL]);
  die();
  revive(true);
  // The second revival on the spot fails, and takes neither ingots nor one of his revivals.
  expect([role.hp, role.ingot]).toEqual([0, 80 - REVIVAL]);
  // Of three revivals the paid one has used up the first, so two are left.
  for (let left = 2; left > 0; left--) {
    revive(false);
    expect(role.hp).toBeGreaterThan(0);
    die();
  }
  revive(false);
  // Less than the 11 seconds that a dead team has, so he still lies in the tower; the next 10
  // seconds exceed them.
  pass(6);
  expect([role.hp, role.sceneid]).toEqual([0, TEAM_TOWER]);
  pass(10);
  expect([role.hp > 0, role.sceneid, mate.scene, mate.mind]).toEqual([true, TOWN, GATHERING, 'stay']);
  role.sceneid = GATHERING;
  expect(ask('enter', Party.team)).toBe(TowerRefusal.used);
  // The captain has had his climb today, so departing does nothing.
  depart();
  expect(role.sceneid).toBe(GATHERING);
  end();
});

test('a player who loses the connection gets the reward for a floor that his team clears meanwhile', () => {
  const { client, role, game, meet, pass, killAll, end } = climber();
  role.sceneid = GATHERING;
  const mate = meet({ id: 2, name: '乙', hp: 5000, sceneid: GATHERING });
  game.world.events.emit('teamDepart', client, [mate.client], []);
  pass(6);
  game.world.events.emit('logout', mate.client);
  // Leaves the client without a role, so the reward must reach him through his stored role, as a
  // letter.
  mate.client.role = null;
  const { length } = mate.role.letters;
  killAll();
  pass(2);
  expect([mate.role.sky.teamFloor, mate.role.letters.length - length]).toEqual([2, 1]);
  end();
});

test('a stage reward is given once, and a rank is rewarded each day', () => {
  const { ask, role, game, client, end } = climber();
  role.sky.teamFloor = 7;
  // Being on floor 7 he may claim floors below it: 6 has no stage reward, 10 is too high, and 5 is
  // paid once.
  expect([ask('claim', 6), ask('claim', 10), ask('claim', 5), ask('claim', 5)]).toEqual([
    TowerRefusal.missing,
    TowerRefusal.tooLow,
    TowerRefusal.none,
    TowerRefusal.used,
  ]);
  (game.roles.all as Role[]).push(role);
  role.sky.floor = 20;
  const before = role.letters.length;
  for (const moment of ['login', 'newDay'] as const) game.world.events.emit(moment, client);
  // Two events on the same day bring one letter, for his rank. Floor 5 was claimed, so the reset
  // to the first floor sends no stage reward.
  expect(role.letters.length - before).toBe(1);
  // The next day began while he was offline.
  role.sky.teamFloor = 7;
  // Puts in the fresh daily record, which allows another climb and another reward for the rank.
  // The reset has emptied `claimed`, so floor 5 is owed again and comes by letter.
  Object.assign(role, skyTower.daily?.(role));
  game.world.events.emit('login', client);
  expect([role.letters.slice(before).map(({ title }) => title), role.skyToday.visits]).toEqual([
    ['通天塔排行奖励', '通天塔阶段奖励', '通天塔排行奖励'],
    0,
  ]);
  // For the new climb he is back on the first floor.
  expect(role.sky).toMatchObject({ teamFloor: 1, claimed: [] });
  end();
});

test('a captain waits for players who can still climb, and goes without those who have climbed today', () => {
  const { client, role, notices, game, meet, end } = climber();
  role.sceneid = GATHERING;
  const late = meet({ id: 2, name: '乙', sceneid: TOWN });
  const tired = meet({ id: 3, name: '丙', sceneid: GATHERING });
  tired.role.skyToday.visits = 1;
  const depart = () => game.world.events.emit('teamDepart', client, [late.client, tired.client], []);
  depart();
  // The refusal comes before anybody enters, so it costs no climb. It names only the player in the
  // town: the one who has climbed today isn't waited for.
  expect([role.skyToday.visits, notices]).toEqual([0, ['乙还没有到集合地点，无法出发']]);
  late.role.sceneid = GATHERING;
  depart();
  const places = [role, late.role, tired.role].map(({ sceneid }) => sceneid);
  expect([places, tired.notices.length]).toEqual([[TEAM_TOWER, TEAM_TOWER, GATHERING], 1]);
  end();
});

test('a player who reloads the page goes on with his climb for a minute, but not if he was dead', () => {
  const { client, role, game, meet, end } = climber();
  role.sceneid = GATHERING;
  let mate = meet({ id: 2, name: '乙', hp: 5000, sceneid: GATHERING });
  game.world.events.emit('teamDepart', client, [mate.client], []);
  const die = () => game.combat.hurt(mate.role.id, 1e9, 0);
  // Logs the mate out and, after the given seconds, in again with a new client for the same role.
  // It replaces `mate`, so later expressions see the new client.
  const reload = (seconds = 0) => {
    game.world.events.emit('logout', mate.client);
    mate.client.role = null;
    vi.advanceTimersByTime(seconds * 1000);
    mate = meet(mate.role);
    game.world.events.emit('beforeLogin', mate.role);
    game.world.events.emit('login', mate.client);
    return [mate.role.sceneid, mate.client.room, mate.role.skyToday.visits];
  };
  // The same room and still one visit: coming back neither opens another copy nor costs a climb.
  const inside = [TEAM_TOWER, client.room, 1];
  for (let revival = 0; revival < 3; revival++) {
    die();
    mate.ask(Commands.C1614, 0);
  }
  // While he is away, his team may reach another floor than the one that he knows.
  mate.role.sky.teamFloor = 0;
  // The entries are evaluated in order: he is alive before the reload, and the floor is read after
  // it, when the login has restored it from the climb.
  expect([mate.role.hp > 0, reload(), mate.role.sky.teamFloor]).toEqual([true, inside, 1]);
  expect(game.copies.visitOf(client)?.guests.size).toBe(2);
  // He has used up his revivals before.
  die();
  mate.ask(Commands.C1614, 0);
  expect([mate.role.hp, reload()]).toEqual([0, [TOWN, 0, 1]]);
  // Ends the first climb, so that the mate can lead a new one alone.
  game.copies.sendHome(client, 'left');
  mate.role.skyToday.visits = 0;
  for (const one of [role, mate.role]) Object.assign(one, { hp: 5000, sceneid: GATHERING });
  game.world.events.emit('teamDepart', mate.client, [], []);
  // Now he is alone, and the empty tower waits for him.
  const alone = [TEAM_TOWER, mate.client.room, 1];
  // Each absence is shorter than a minute and the wait starts afresh, so 80 seconds in all do no
  // harm.
  expect([reload(40), reload(40), mate.role.sky.teamFloor]).toEqual([alone, alone, 1]);
  // By now 150 seconds have passed, less than the 184 of rest and fight, so it is the long absence
  // that sends him home.
  expect(reload(70)).toEqual([TOWN, 0, 1]);
  end();
});
