import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();
const [DRAWS, NEWCOMER, DRAWN, COMPANIONS] = [608, 627, 628, 606];
const INVITATION = 13_031;
const HEROES = 'client.HeroModel.ins()';

it('draws companions until a new one comes, who then stands beside the player', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('summoner${Date.now()}')`);
  for (const line of ['add_level_60', 'clearbag', `add_items_${INVITATION}_90`])
    await drive(page, `command('${line}')`);
  await until(page, `find(1, ${INVITATION})`);
  const owned = () => run(page, `return ${HEROES}.heroAry.map(({ id }) => id);`) as Promise<number[]>;
  const before = await owned();

  await drive(page, `openWindow(${DRAWS})`);
  let after = before;
  for (let draws = 0; draws < 9 && after.length === before.length; draws++) {
    const left = await run(page, `return find(1, ${INVITATION}).num;`);
    await until(page, `view(${DRAWS}).m_drawBtn2.enabled`);
    await clickAt(page, `view(${DRAWS}).m_drawBtn2`);
    await until(page, `(find(1, ${INVITATION})?.num ?? 0) < ${left}`);
    // Each newcomer is presented, and a click leads on.
    while (!(await run(page, `return WindowManager.ins().isShow(${DRAWN});`))) {
      if (await run(page, `return WindowManager.ins().isShow(${NEWCOMER});`))
        await page.mouse.click(640, 700);
      await page.waitForTimeout(100);
    }
    await until(page, `view(${DRAWN})?.m_confirmBtn`);
    await clickAt(page, `view(${DRAWN}).m_confirmBtn`);
    await until(page, `!WindowManager.ins().isShow(${DRAWN})`);
    after = await owned();
  }
  const [newcomer] = after.filter((id) => !before.includes(id));
  expect(newcomer).toBeGreaterThan(0);

  await drive(page, `openWindow(${COMPANIONS})`);
  const slot = `view(${COMPANIONS}).m_infoView.m_hero.m_hero1`;
  await clickAt(page, `${slot}.m_addBtn`);
  const place = `(Root.topWindow.heroes ?? []).findIndex(({ id }) => id === ${newcomer})`;
  await until(page, `Root.topWindow.view?.m_list?.getItem(${place})?.m_choose`);
  await clickAt(page, `Root.topWindow.view.m_list.getItem(${place}).m_choose`);
  await until(page, `${HEROES}.getZhengId(1) === ${newcomer}`);
  const map = 'client.BaseSceneManager.assets';
  await until(page, `${map}.getHeroByPlayerId(GConst.MYID)`);
  expect(complaints).toEqual([]);
}, 90_000);
