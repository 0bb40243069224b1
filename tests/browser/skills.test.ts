import { expect, it } from 'vitest';
import { clickUntil, drive, enterGame, run, serveClient, waitFor, waitForValue } from './client';

const openPage = serveClient();

const SOON = { timeout: 15_000 };
const FIGHT_PANEL = 'view(GConst.WINDOW_MODULE_MAIN).m_fight';
const SKILL_BAR = `${FIGHT_PANEL}.m_skillCon`;
const AUTOMATIC_FIGHT = 'client.OnHookManager.ins()';
const TARGET_HEALTH = 'client.TargetSelectManager.ins().getLockObj()?.info.hp ?? 0';
/** Gives the player a card that changes his job. */
const ADD_JOB_CARD = 'add_items_10089';
const HEALING_COMPANION = 14_001;

it('attacks the locked monster when a slot of the skill bar is clicked, and shows the cooldown', async () => {
  const { page } = await enterGame(openPage, 'caster', ['add_level_60', 'skills', 'entermap_101_50_60']);
  // On maps of bosses, an automatic fight begins by itself.
  await waitForValue(page, `${AUTOMATIC_FIGHT}.isRunning`, true);
  await run(page, `${AUTOMATIC_FIGHT}.stop()`);
  await drive(page, "command('addmonster_2004')");
  await page.waitForTimeout(1000);

  await page.keyboard.press('Tab');
  const healthBefore = Number(await run(page, `return ${TARGET_HEALTH}`));
  expect(healthBefore).toBeGreaterThan(0);
  const { x, y } = (await run(page, `return ${SKILL_BAR}.m_skill2.toStage(29, 29)`)) as {
    x: number;
    y: number;
  };
  // Warriors walk to the monster first. If somebody stands in the way, another click is needed.
  let cooldown = 0;
  for (let checks = 0; checks < 200 && cooldown === 0; checks++) {
    if (checks % 40 === 0) await page.mouse.click(x, y);
    await page.waitForTimeout(100);
    cooldown = Number(await run(page, `return ${SKILL_BAR}.m_skill2.m_cdMask.fillAmount`));
  }
  expect(cooldown).toBeGreaterThan(0);
  await expect.poll(() => run(page, `return ${TARGET_HEALTH}`), SOON).toBeLessThan(healthBefore);
  await page.close();
}, 90_000);

it('shows the skills of a new job on the skill bar, and lets a companion heal the player', async () => {
  const { page } = await enterGame(openPage, 'changer', ['add_level_60', 'skills', ADD_JOB_CARD]);
  await waitFor(page, `${SKILL_BAR}.m_skill5.currDataId > 0`);
  // The window saves the player's skill plans when it closes.
  await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_SKILL, { tab: 2 })');
  await waitFor(page, 'view(GConst.WINDOW_MODULE_SKILL)?.m_setPanel.onStage');
  await run(page, 'windows.closeWindow(GConst.WINDOW_MODULE_SKILL)');
  const newJob = (await run(page, 'return RoleModel.ins().info.job')) === 3 ? 1 : 3;
  await run(page, `client.TransferJobService.ins().changeJob(${newJob})`);
  const firstTwoSkills = `[${SKILL_BAR}.m_skill1.currDataId, ${SKILL_BAR}.m_skill2.currDataId]`;
  await waitForValue(page, firstTwoSkills, [100 * newJob + 1, 0]);

  await run(page, `client.HeroService.ins().onReqShangZheng(1, ${HEALING_COMPANION})`);
  await drive(page, "command('hurt_500')");
  const healSlot = `${FIGHT_PANEL}.m_heroSkill.getItem(0)`;
  await waitFor(page, `${healSlot}?.currDataId > 0`);
  const health = Number(await run(page, 'return RoleModel.ins().info.hp'));
  await clickUntil(page, healSlot, `RoleModel.ins().info.hp > ${health}`);
  await page.close();
}, 90_000);
