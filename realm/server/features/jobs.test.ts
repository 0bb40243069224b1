/*
 * Checks the change of profession and the second profession by sending commands as a made-up
 * player and comparing the replies with the state of his role. The first two tests spend cards,
 * and the others follow the second profession through its tasks, skills and reward. Calls share
 * one array in many checks because array entries run from left to right, so a later entry sees
 * what the earlier commands changed.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { JOB_CARD } from '../../content/features/jobs';
import { awakenedSkillOf, pairSkillOf } from '../../content/tables/pairSkills';
import { jobTasks } from '../../content/tables/tasks';
import type { Role } from '../base/records';
import { jobs } from './jobs';
import { skills } from './skills';
import { tasks } from './tasks';
import { turns } from './turns';

/**
 * `jobs` reads the role's skills, task progress and turn level, so the features behind these run
 * beside it.
 */
const FEATURES = [jobs, skills, tasks, turns];
/**
 * Must stay equal to `SKILL_PAGE` in jobs.ts, which isn't exported.
 */
const PAGE = 12_101;
const LAST_TRIAL = 1150;
/**
 * The tens digit is the first profession and the units digit the second: 12 is profession 1 with
 * 2, and `pairSkillOf(32)` below is 3 with 2.
 */
const [WARRIOR_MAGE, WARRIOR_TAOIST] = [12, 13].map(pairSkillOf);

const finishTasks = ({ tasks: progress }: Role) =>
  Object.assign(progress, { job: jobTasks.length - 1, counts: { [`17_${LAST_TRIAL}`]: 99 } });

it('changes the profession for a card, resets the skills, and gives back some pages', () => {
  const { role, ask, left } = makePlayer(FEATURES, [[JOB_CARD, 1]], 0);
  role.skills = [101, 113];
  // His own profession and a number above 3 are both refused before payment, so the card is still
  // in the bag.
  expect([ask(Commands.C2581, role.job), ask(Commands.C2581, 4), left().length]).toEqual([0, 0, 1]);
  expect([ask(Commands.C2581, 2), role.job, role.skills, left()]).toEqual([1, 2, [201], [[PAGE, 6]]]);
  // This fails only for want of a card, as the first change has used it up.
  expect([ask(Commands.C2581, 3), role.job]).toEqual([0, 2]);
});

it('chooses the old profession as the second one when the player changes to the chosen one', () => {
  const { role, ask } = makePlayer(FEATURES, [[JOB_CARD, 2]], 0);
  role.turn.level = 2;
  expect([ask(Commands.C2811, 2), ask(Commands.C2581, 2), role.job, role.merging.chosen]).toEqual([
    2, 1, 2, 1,
  ]);
  // One of the two cards is left, so the refusal comes from the second profession and not from the
  // price.
  role.merging.second = 1;
  expect([ask(Commands.C2581, 1), ask(Commands.C1409) !== undefined, role.job]).toEqual([0, true, 2]);
});

it('gives a second profession when its tasks are done', () => {
  const { role, ask, say } = makePlayer(FEATURES, [], 0);
  // Without the needed turn level the choice is ignored, and `chosen` stays 0.
  ask(Commands.C2811, 2);
  expect(role.merging.chosen).toBe(0);
  role.turn.level = 2;
  expect([ask(Commands.C2811, 2), role.tasks.job, ask(Commands.C2731, 2)]).toEqual([2, 0, 0]);
  finishTasks(role);
  // The last task ends only when the player asks for the profession that he has chosen.
  ask(Commands.C2800, LAST_TRIAL);
  // Profession 3 is refused although the tasks are done, because the player has chosen 2.
  expect([ask(Commands.C2731, 3), role.tasks.job]).toEqual([0, jobTasks.length - 1]);
  expect([ask(Commands.C2731, 2), role.merging.second, role.tasks.job]).toEqual([2, 2, jobTasks.length]);
  expect(ask(Commands.C2731, 2)).toBe(0);
  expect(role.skills).toEqual([101, WARRIOR_MAGE]);
  // The command teaches the missing skills, and keeps the levels of the learned ones.
  role.skills = [103];
  // 103 stands for a higher level of 101, so 101 must not come back beside it.
  say('skills');
  expect([101, 111, 201, WARRIOR_MAGE, WARRIOR_TAOIST].map((id) => role.skills.includes(id))).toEqual([
    false,
    true,
    false,
    true,
    false,
  ]);
});

it('teaches the skill for two professions, awakens it at its highest level, and replaces it with the profession', () => {
  const { client, game, role, ask, left } = makePlayer(
    FEATURES,
    [
      [JOB_CARD, 1],
      [PAGE, 50],
    ],
    0,
  );
  const list = vi.spyOn(client, 'sendJson');
  const pages = () => left().find(([item]) => item === PAGE)?.[1];
  // The player has got his second profession before it gave a skill.
  Object.assign(role, { merging: { chosen: 2, second: 2 }, skills: [101] });
  game.world.events.emit('login', client);
  expect(role.skills).toEqual([101, WARRIOR_MAGE]);

  // The player can learn only the last of these skills. The others belong to the second profession alone or to another
  // pair, or are awakened forms.
  const awakened = awakenedSkillOf(12);
  for (const id of [201, WARRIOR_TAOIST, awakened, WARRIOR_MAGE + 1]) ask(Commands.C1415, id);
  expect([role.skills, ask(Commands.C2805)]).toEqual([[101, WARRIOR_MAGE + 1], undefined]);
  ask(Commands.C1415, WARRIOR_MAGE + 2);
  expect(ask(Commands.C2805)).toBe(WARRIOR_MAGE + 2);
  // The awakened form is listed beside the learned skill, at the same level.
  expect(list.mock.lastCall).toEqual([
    Commands.C1410,
    {
      list: [
        { id: 101, intensify: 0, level: 1 },
        { id: WARRIOR_MAGE + 2, intensify: 0, level: 3 },
        { id: awakened + 2, intensify: 2, level: 3 },
      ],
    },
  ]);

  // The pages are counted before and after the change: 45 are left of 50, and 6 come back, which
  // makes 51.
  expect([pages(), ask(Commands.C2581, 3), role.skills, pages()]).toEqual([
    45,
    1,
    [301, pairSkillOf(32)],
    51,
  ]);
});

it('keeps the last task open while the bag has no room for its reward', () => {
  const full = Array.from({ length: 50 }, () => [JOB_CARD, 10] as const);
  const { role, ask } = makePlayer(FEATURES, full, 0);
  // Set directly, because the command would refuse a player without the turn level.
  role.merging.chosen = 2;
  finishTasks(role);
  expect([ask(Commands.C2731, 2), role.merging.second, role.tasks.job]).toEqual([0, 0, jobTasks.length - 1]);
});
