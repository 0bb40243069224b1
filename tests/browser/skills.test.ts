import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { serveClient } from './client';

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
  await expect.poll(() => ask(page, 'return OnHookManager.ins.isRunning'), soon).toBe(true);
  await ask(page, 'OnHookManager.ins.stop()');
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
