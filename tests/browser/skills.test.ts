/*
 * Tests the skill bar in two separate games. In the first, a click on a slot must hurt the locked
 * monster; in the second, a new job must change the skills in the slots, and a companion heals the
 * player.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

/** Gives the player a card that changes his job. */
const ADD_JOB_CARD = 'add_items_10089';
const HEALING_COMPANION = 14_001;

it('attacks the locked monster when a slot of the skill bar is clicked, and shows the cooldown', async () => {
  const { player, page } = await enterGame(openPage, 'caster', [
    'add_level_60',
    'skills',
    'entermap_101_50_60',
  ]);
  // An automatic fight could hurt the monster too, and the loss of health below would prove
  // nothing about the slot.
  await player.skills.stopAutomaticFight();
  await player.command('addmonster_2004');
  await page.waitForTimeout(1000);

  await page.keyboard.press('Tab');
  const healthBefore = await player.skills.targetHealth();
  expect(healthBefore).toBeGreaterThan(0);
  expect(await player.skills.useSecondSkill()).toBeGreaterThan(0);
  await expect.poll(player.skills.targetHealth).toBeLessThan(healthBefore);
  await page.close();
}, 90_000);

it('shows the skills of a new job on the skill bar, and lets a companion heal the player', async () => {
  const { player, page } = await enterGame(openPage, 'changer', ['add_level_60', 'skills', ADD_JOB_CARD]);
  await player.skills.savePlan();
  // The new job must differ from the present one: 3 becomes 1, and any other job becomes 3. For
  // job 3, the slots below must then read 301 and 0.
  const newJob = (await player.role()).job === 3 ? 1 : 3;
  await player.skills.changeJob(newJob);
  await expect.poll(player.skills.firstTwoSkills).toEqual([100 * newJob + 1, 0]);

  await player.skills.choose(HEALING_COMPANION);
  await player.command('hurt_500');
  await player.skills.heal();
  await page.close();
}, 90_000);
