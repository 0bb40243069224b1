import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickNode, drive, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

// Numbers of windows.
const DRAWS = 608;
/** Presents a companion that the player didn't have. */
const NEW_COMPANION = 627;
const RESULT = 628;
const COMPANIONS = 606;

const INVITATION = 13_031;
const HEROES = 'client.HeroModel.ins()';

/** Draws several companions at once, and closes the windows that show them. */
async function draw(page: Page): Promise<void> {
  const invitations = await run(page, `return findItem(1, ${INVITATION}).num;`);
  await waitFor(page, `view(${DRAWS}).m_drawBtn2.enabled`);
  await clickNode(page, `view(${DRAWS}).m_drawBtn2`);
  await waitFor(page, `(findItem(1, ${INVITATION})?.num ?? 0) < ${invitations}`);
  while (!(await run(page, `return WindowManager.ins().isShow(${RESULT});`))) {
    const isPresenting = await run(page, `return WindowManager.ins().isShow(${NEW_COMPANION});`);
    if (isPresenting) await page.mouse.click(640, 700);
    await page.waitForTimeout(100);
  }
  await waitFor(page, `view(${RESULT})?.m_confirmBtn`);
  await clickNode(page, `view(${RESULT}).m_confirmBtn`);
  await waitFor(page, `!WindowManager.ins().isShow(${RESULT})`);
}

it('draws companions until there is a new one, and lets it fight beside the player', async () => {
  const { page, errors } = await enterGame(openPage, 'summoner', [
    'add_level_60',
    'clearbag',
    `add_items_${INVITATION}_90`,
  ]);
  await waitFor(page, `findItem(1, ${INVITATION})`);
  const readCompanions = () =>
    run(page, `return ${HEROES}.heroAry.map(({ id }) => id);`) as Promise<number[]>;
  const before = await readCompanions();

  await drive(page, `openWindow(${DRAWS})`);
  let after = before;
  for (let draws = 0; draws < 9 && after.length === before.length; draws++) {
    await draw(page);
    after = await readCompanions();
  }
  const [newCompanion] = after.filter((id) => !before.includes(id));
  expect(newCompanion).toBeGreaterThan(0);

  await drive(page, `openWindow(${COMPANIONS})`);
  await clickNode(page, `view(${COMPANIONS}).m_infoView.m_hero.m_hero1.m_addBtn`);
  const index = `(Root.topWindow.heroes ?? []).findIndex(({ id }) => id === ${newCompanion})`;
  await waitFor(page, `Root.topWindow.view?.m_list?.getItem(${index})?.m_choose`);
  await clickNode(page, `Root.topWindow.view.m_list.getItem(${index}).m_choose`);
  await waitFor(page, `${HEROES}.getZhengId(1) === ${newCompanion}`);
  await waitFor(page, 'client.BaseSceneManager.assets.getHeroByPlayerId(GConst.MYID)');
  expect(errors).toEqual([]);
}, 90_000);
