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

/** Whoever has come to a place fights those who are so near. */
const NEAR = 8;
const FEATURES = [tasks, skills, strengthen, souls, turns, branded, fusion];

it('counts what was done before somebody asked for it, and no deed twice', () => {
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

  // Whoever has turned long ago has his reward for a click.
  const turned = sideTasks.find(({ name }) => name === '一转重生');
  const claim = () => {
    ask(Commands.C2800, turned?.state ?? 0);
    return role.tasks.sides;
  };
  expect(claim()).toEqual([]);
  role.turn.gifts = 1;
  expect(claim()).toEqual([turned?.state]);
});

it('leads to where those live whom it asks for', () => {
  const living: NewThing[] = [];
  populate((one) => {
    living.push(one);
    return one as Thing;
  });
  const lost = [...mainTasks, ...sideTasks, ...jobTasks].filter(({ goal }) => {
    if (!('entries' in goal)) return false;
    const [place, x, y] = goal.at;
    return !living.some(({ scene, entry = 0, home }) => {
      const far = ZelMapUtil.getDistance(home, { x, y }) - home.reach;
      return scene === place && goal.entries.includes(entry) && far <= NEAR;
    });
  });
  expect(lost.map(({ name }) => name)).toEqual([]);
});
