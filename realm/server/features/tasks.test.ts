import { expect, it } from 'vitest';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { jobTasks, mainTasks, sideTasks } from '../../content/tables/tasks';
import type { NewThing, Thing } from '../base/things';
import { populate } from '../world/inhabitants';
import { branded } from './branded';
import { fusion } from './fusion';
import { skills } from './skills';
import { souls } from './souls';
import { strengthen } from './strengthen';
import { tasks } from './tasks';
import { turns } from './turns';

/** Distance in cells at which a player finds monsters to fight after he has travelled to a place. */
const FIGHT_CELLS = 8;
const FEATURES = [tasks, skills, strengthen, souls, turns, branded, fusion];

it('counts what the player did before he got the task, and nothing twice', () => {
  const { game, client, role, ask } = makePlayer(FEATURES, [], 0);
  const placeOf = (name: string) => mainTasks.findIndex((task) => task.name === name);
  const now = () => mainTasks[role.tasks.main].name;
  const strengthenOnce = () => {
    role.strengthenings++;
    game.world.events.emit('deed', client, 'strengthen');
  };
  Object.assign(role.tasks, { main: placeOf('趁热打铁') });
  Object.assign(role, { skills: [102], level: 60 });
  strengthenOnce();
  expect(now()).toBe('蛇患未绝');
  role.tasks.main = placeOf('千锤百炼');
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
  expect(claim()).toEqual([task?.state]);
});

it('names a place where the monsters of a task live', () => {
  const living: NewThing[] = [];
  populate((one) => {
    living.push(one);
    return one as Thing;
  });
  const wrong = [...mainTasks, ...sideTasks, ...jobTasks].filter(({ goal }) => {
    if (!('entries' in goal)) return false;
    const [place, x, y] = goal.at;
    return !living.some(({ scene, entry = 0, home }) => {
      const distance = ZelMapUtil.getDistance(home, { x, y }) - home.reach;
      return scene === place && goal.entries.includes(entry) && distance <= FIGHT_CELLS;
    });
  });
  expect(wrong.map(({ name }) => name)).toEqual([]);
});
