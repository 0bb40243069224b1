import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { becomes, clickUntil, run, serveClient, until } from './client';

const newPage = serveClient();

/** Runs in the client's page and shares its modules. */
const ask = (page: Page, body: string) =>
  page.evaluate(`(async () => {
    const { OnHookManager, TargetSelectManager, WindowManager, GConst } = client;
    const bar = () => WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).view.m_fight.m_skillCon;
    ${body}
  })()`);

it('casts at the locked monster when a slot of the skill bar is clicked, and shows the cooldown', async () => {
  const page = await newPage();
  await page.goto('/');
  await ask(page, "await play.enterGame('caster')");
  for (const line of ['add_level_60', 'skills', 'entermap_101_50_60'])
    await ask(page, `play.command('${line}')`);
  const soon = { timeout: 15_000 };
  // On a map of bosses a fight begins by itself.
  await expect.poll(() => ask(page, 'return OnHookManager.ins().isRunning'), soon).toBe(true);
  await ask(page, 'OnHookManager.ins().stop()');
  await ask(page, "play.command('addmonster_2004')");
  await page.waitForTimeout(1000);

  await page.keyboard.press('Tab');
  const life = 'TargetSelectManager.ins().getLockObj()?.info.hp ?? 0';
  const before = await ask(page, `return ${life}`);
  expect(before).toBeGreaterThan(0);
  const slot = await ask(page, 'const { x, y } = bar().m_skill2.toStage(29, 29); return { x, y }');
  const { x, y } = slot as { x: number; y: number };
  // Warriors walk up to it first; where somebody stands in the way, a player clicks again.
  let part: unknown = 0;
  for (let looks = 0; looks < 200 && part === 0; looks++) {
    if (looks % 40 === 0) await page.mouse.click(x, y);
    await page.waitForTimeout(100);
    part = await ask(page, 'return bar().m_skill2.m_cdMask.fillAmount');
  }
  expect(part).toBeGreaterThan(0);
  await expect.poll(() => ask(page, `return ${life}`), soon).toBeLessThan(before as number);
  await page.close();
}, 90_000);

it('shows the skills of a new job on the bar, and has a companion heal when its slot is clicked', async () => {
  const page = await newPage();
  await page.goto('/');
  await run(page, "await play.enterGame('changer')");
  for (const line of ['add_level_60', 'skills', 'add_items_10089'])
    await run(page, `play.command('${line}')`);
  const fight = 'view(GConst.WINDOW_MODULE_MAIN).m_fight';
  await until(page, `${fight}.m_skillCon.m_skill5.currDataId > 0`);
  // Closing the window stores the plans.
  await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_SKILL, { tab: 2 })');
  await until(page, 'view(GConst.WINDOW_MODULE_SKILL)?.m_setPanel.onStage');
  await run(page, 'windows.closeWindow(GConst.WINDOW_MODULE_SKILL)');
  const job = ((await run(page, 'return RoleModel.ins().info.job')) as number) === 3 ? 1 : 3;
  await run(page, `client.TransferJobService.ins().changeJob(${job})`);
  await becomes(page, `[1, 2].map((i) => ${fight}.m_skillCon['m_skill' + i].currDataId)`, [100 * job + 1, 0]);

  await run(page, 'client.HeroService.ins().onReqShangZheng(1, 14001)');
  await run(page, "play.command('hurt_500')");
  const heals = `${fight}.m_heroSkill.getItem(0)`;
  await until(page, `${heals}?.currDataId > 0`);
  const before = (await run(page, 'return RoleModel.ins().info.hp')) as number;
  await clickUntil(page, heals, `RoleModel.ins().info.hp > ${before}`);
  await page.close();
}, 90_000);
