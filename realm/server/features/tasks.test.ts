/*
 * Checks how tasks progress when deeds and kills are reported as events, and whether the task
 * tables fit the monsters that populate the maps. Tests set a role's fields directly to put a
 * player at a certain main task, emit an event or send a request, and then read the role or the
 * message sent. Tasks are looked up by name or state, because role.tasks.main is a position in
 * mainTasks. One test reads only the tables and needs no player.
 */
import { expect, it, vi } from 'vitest';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { creatures } from '../../content/tables/creatures';
import { TOWN } from '../../content/tables/scenes';
import { jobTasks, MAIN, mainTasks, sideTasks } from '../../content/tables/tasks';
import { addExperience } from '../base/roles';
import type { NewThing, Thing } from '../base/things';
import { populate } from '../world/inhabitants';
import { branded } from './branded';
import { fusion } from './fusion';
import { hunts } from './hunts';
import * as features from './index';
import { skills } from './skills';
import { souls } from './souls';
import { strengthen } from './strengthen';
import { tasks } from './tasks';
import { turns } from './turns';

/** Distance in cells at which a player finds monsters to fight after he has travelled to a place. */
const FIGHT_CELLS = 8;
/** The boss of the main task 荒冢骸王. */
const BONE_LORD = 2014;
/** The daily task that asks for killed bosses. */
const BOSS_TASK = 2;
/** The answer to an invitation that means yes. */
const YES = 1;
/**
 * The tests write role.strengthenings and role.skills, fields that strengthen and skills add to a
 * role, so tasks can't be tested alone.
 */
const FEATURES = [hunts, tasks, skills, strengthen, souls, turns, branded, fusion];

it('counts what the player did before he got the task, and nothing twice', () => {
  const { game, client, role, ask } = makePlayer(FEATURES, [], 0);
  // A name missing from the table gives -1, and now() would then throw instead of comparing a
  // wrong task.
  const placeOf = (name: string) => mainTasks.findIndex((task) => task.name === name);
  const now = () => mainTasks[role.tasks.main].name;
  // Does what strengthenSlot does after a success: the counter goes up before the event, so that
  // listeners see the new total.
  const strengthenOnce = () => {
    role.strengthenings++;
    game.world.events.emit('deed', client, 'strengthen');
  };
  role.tasks.main = placeOf('趁热打铁');
  // Skill 102 is the second level of 101, so timesLearned gives 2 - 1 = 1.
  Object.assign(role, { skills: [102], level: 60 });
  strengthenOnce();
  expect(now()).toBe('蛇患未绝');
  role.tasks.main = placeOf('千锤百炼');
  // Together with the earlier success this makes 1 + 3 = 4, which isn't enough. The fifth one
  // below finishes the task, so the first still counts.
  for (let i = 0; i < 3; i++) strengthenOnce();
  expect(now()).toBe('千锤百炼');
  strengthenOnce();
  expect(now()).toBe('守墓的人');

  // A player who has reincarnated before gets the reward at once when he claims it.
  const task = sideTasks.find(({ name }) => name === '一转重生');
  const claim = () => {
    ask(Commands.C2800, task?.state ?? 0);
    return role.tasks.sides;
  };
  expect(claim()).toEqual([]);
  role.turn.level = 1;
  // The list holds the state once, after two claims of which the first was refused.
  expect(claim()).toEqual([task?.state]);
});

it('counts a boss for the players of a team who are on its map, and an ordinary monster only for its winner', () => {
  // Loads the whole set of features, because the counters compared further down belong to several
  // of them.
  const captain = makePlayer(Object.values(features), [], 0);
  const { game, role } = captain;
  const [mate, away, stranger] = ['乙', '丙', '丁'].map((name, i) => captain.meet({ id: i + 2, name }));
  captain.ask(Commands.C1830, 1, '远行');
  // The stranger sends no such answer and stays outside the team, though he will stand on the same
  // map as the captain.
  for (const member of [mate, away]) member.ask(Commands.C1838, role.id, YES);
  const players = [captain, mate, away, stranger];
  // The bounty must be in place before the kill, or bounties.kills would have nothing to count.
  for (const player of players)
    Object.assign(player.role.bounties, { offers: [{ boss: BONE_LORD }], taken: 1 });
  /** The players' progress with a task after the captain has killed one of its monsters. */
  const killFor = (name: string) => {
    const main = mainTasks.findIndex((task) => task.name === name);
    const { goal, state } = mainTasks[main];
    if (!('entries' in goal)) throw new Error(`${name} asks for no monsters`);
    const [scene, x, y] = goal.at;
    for (const player of players) {
      // Object.assign returns the role itself, so the main task is set on the same object. Only
      // the player who is away stands in the town, which separates team membership from presence
      // on the map.
      Object.assign(player.role, { sceneid: player === away ? TOWN : scene, x, y, level: 60 }).tasks.main =
        main;
    }
    const creature = creatures.find(({ entry }) => entry === goal.entries[0]);
    // Takes a monster that really lives in the world, matched by the identity of its table row.
    const killed = [...game.world.things.values()].find((one) => one.creature === creature);
    if (!creature || !killed) throw new Error(`the monster of ${name} is missing`);
    // Only the captain's client is reported as the winner. Whatever the mate gets must come from
    // the features sharing the kill.
    game.world.events.emit('kill', captain.client, creature, killed);
    return players.map((player) => player.role.tasks.counts[`${MAIN}_${state}`] ?? 0);
  };
  // The columns are captain, mate, away and stranger. The first row is the boss, the second an
  // ordinary monster.
  expect([killFor('荒冢骸王'), killFor('守墓的人')]).toEqual([
    [1, 1, 0, 0],
    [1, 0, 0, 0],
  ]);
  // Other features count the boss in the same way.
  const counts = players.map((player) => [
    player.role.hunts.killed.length,
    player.role.bounties.kills,
    player.role.turn.kills,
    player.role.ranks.kills,
    player.role.medal.bosses,
    player.role.lively.done[BOSS_TASK] ?? 0,
    player.role.bossKills,
  ]);
  // The ordinary monster was killed before this comparison, too, so the captain's 1 also shows
  // that it added nothing to these seven counters.
  expect(counts).toEqual([1, 1, 0, 0].map((count) => Array(7).fill(count)));
  // The task brings experience, but it doesn't revive a dead player, who must still choose his revival.
  Object.assign(mate.role, { hp: 0, level: 30 });
  addExperience(mate.role, 1e6);
  expect([mate.role.level > 30, mate.role.hp]).toEqual([true, 0]);
});

it('names a place where the monsters of a task live', () => {
  const living: NewThing[] = [];
  // Collects the inhabitants without a world: the callback hands each new thing straight back as
  // if it had been placed.
  populate((one) => {
    living.push(one);
    return one as Thing;
  });
  const wrong = [...mainTasks, ...sideTasks, ...jobTasks].filter(({ goal }) => {
    if (!('entries' in goal)) return false;
    const [place, x, y] = goal.at;
    return !living.some(({ scene, entry = 0, home }) => {
      // Measures from the edge of the monster's home area. A home 12 cells away with a reach of 5
      // gives 7 and is near enough, but with a reach of 3 it gives 9 and is too far.
      const distance = ZelMapUtil.getDistance(home, { x, y }) - home.reach;
      return scene === place && goal.entries.includes(entry) && distance <= FIGHT_CELLS;
    });
  });
  // Comparing names instead of a number makes a failure show which tasks point to the wrong place.
  expect(wrong.map(({ name }) => name)).toEqual([]);
});

it('counts each of two different bosses once', () => {
  const { game, client, role } = makePlayer(FEATURES, [], 0);
  role.tasks.main = mainTasks.findIndex(({ name }) => name === '断笛');
  const now = () => mainTasks[role.tasks.main].name;
  const kill = (entry: number) => {
    const creature = creatures.find((one) => one.entry === entry);
    if (creature) game.world.events.emit('kill', client, creature, {} as Thing);
    return now();
  };
  // The second kill of 2012 must not stand in for 2013, so the task changes only at the third
  // kill.
  expect([kill(2012), kill(2012), kill(2013)]).toEqual(['断笛', '断笛', '笛上的字']);
});

it('counts each boss of a bounty once, even if the player killed it before the task began', () => {
  const { game, client, role, ask } = makePlayer(FEATURES, [], 0);
  const bounty = sideTasks.find((task) => task.bounty);
  if (!bounty || !('entries' in bounty.goal)) throw new Error('there is no task for a bounty');
  const [first, second] = bounty.goal.entries;
  // The main task right after the one that opens the bounty's task. It is the earliest position at
  // which the claim can be tested.
  const begin = mainTasks.findIndex(({ state }) => state === bounty.after) + 1;
  /** Kills a boss while the player is at this main task. Returns whether he can then claim the reward of the bounty's task. */
  const killAt = (main: number, entry: number) => {
    role.tasks.main = main;
    const creature = creatures.find((one) => one.entry === entry);
    if (creature) game.world.events.emit('kill', client, creature, {} as Thing);
    // The claim is made from the same position each time, so only the moment of the kill differs
    // between the calls.
    role.tasks.main = begin;
    ask(Commands.C2800, bounty.state);
    return role.tasks.sides.includes(bounty.state);
  };
  // Killing the first boss twice leaves the second one open. That one then falls at main task 0,
  // before the bounty's task has begun, and still completes the pair.
  expect([killAt(begin, first), killAt(begin, first), killAt(0, second)]).toEqual([false, false, true]);
});

it('lists the side tasks that are done right after the main task', () => {
  const { client, role, ask } = makePlayer(FEATURES, [], 0);
  // The spy must be in place before the request, since the list is read from the recorded calls.
  const sendJson = vi.spyOn(client, 'sendJson');
  role.tasks.main = mainTasks.findIndex(({ name }) => name === '趁热打铁');
  // This fulfils 一转重生, as in the first test, so it has to move up directly behind the main task.
  role.turn.level = 1;
  ask(Commands.C2001);
  const list = sendJson.mock.calls.find(([command]) => command === Commands.C2001)?.[1];
  const nameOf = ({ task_state }: { task_state: number }) =>
    [...mainTasks, ...sideTasks].find(({ state }) => state === task_state)?.name;
  expect((list as { task_state: number }[]).slice(0, 3).map(nameOf)).toEqual([
    '趁热打铁',
    '一转重生',
    '过冬的皮货',
  ]);
});
