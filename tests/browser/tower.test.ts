import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { becomes, clickAt, clickUntil, drive, run, serveClient } from './client';

const newPage = serveClient();
const [TOWER, CHOICE, RESULT, TEAM] = [314, 502, 309, 5];
const [TOWN, ALONE, GATHERING, TOGETHER] = [12, 419, 89, 416];
const FLOORS = 'client.TowerModel.ins()';
/** A floor takes its time where there is no graphics card. */
const SLOWLY = 120_000;

/** Somebody who is strong enough for the first floors, and all that goes wrong meanwhile. */
async function enter(): Promise<{ page: Page; complaints: string[] }> {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('tower${Date.now()}')`);
  for (const line of ['add_level_49', 'clearbag']) await drive(page, `command('${line}')`);
  await becomes(page, 'RoleModel.ins().info.level', 50);
  return { page, complaints };
}

/** Leaves by the button over the map, and reads how it went. */
async function leave(page: Page): Promise<void> {
  await clickUntil(page, 'exit.m_exitBtn', 'Root.topWindow?.view?.m_sureBtn');
  await clickUntil(page, 'Root.topWindow.view.m_sureBtn', `GConst.curSceneId === ${TOWN}`);
  await becomes(page, `windows.isShow(${RESULT})`, true);
  await clickUntil(page, `view(${RESULT}).m_frame.m_closeButton`, `!windows.isShow(${RESULT})`);
  expect(await run(page, 'return [exit.visible, CopyTypeModel.ins().copyType]')).toEqual([false, 0]);
}

it('climbs the sky tower alone: a buff is chosen, and from then on the player goes up by himself', async () => {
  const { page, complaints } = await enter();
  await run(page, `windows.openWindow(${TOWER})`);
  await becomes(page, `view(${TOWER})?.m_single.m_txtCur.text`, '1');
  await clickUntil(page, `view(${TOWER}).m_single.m_chargebtn`, `GConst.curSceneId === ${ALONE}`);
  await becomes(page, `windows.isShow(${CHOICE})`, true);
  await clickAt(page, `view(${CHOICE}).m_list`);
  await clickUntil(page, `view(${CHOICE}).m_sureBtn`, `!windows.isShow(${CHOICE})`);
  await becomes(page, `${FLOORS}.singleBuffArr.length`, 1);
  // On the fourth floor the next choice would come between him and the way out.
  await becomes(page, `${FLOORS}.curSingleIndex >= 3`, true, SLOWLY);
  await leave(page);
  expect(complaints).toEqual([]);
}, 240_000);

it('gathers a team for the sky tower, and climbs a floor with it', async () => {
  const { page, complaints } = await enter();
  await run(page, `windows.openWindow(${TOWER}, [2])`);
  await clickUntil(page, `view(${TOWER}).m_team.m_btnTeamChange`, `GConst.curSceneId === ${GATHERING}`);
  expect(await run(page, `return windows.isShow(${TOWER})`)).toBe(false);
  await run(page, `windows.openWindow(${TOWER})`);
  // Nobody climbs it without a team: the button leads to where one is made.
  await clickUntil(page, `view(${TOWER}).m_team.m_btnEntry`, `windows.isShow(${TEAM})`);
  await run(page, 'client.TeamService.ins().sendTeamCreate()');
  await becomes(page, 'client.TeamModel.ins().isMyleader()', true);
  await run(page, `windows.closeWindow(${TEAM})`);
  await clickUntil(page, `view(${TOWER}).m_team.m_btnEntry`, `GConst.curSceneId === ${TOGETHER}`);
  await becomes(page, `${FLOORS}.curTeamIndex >= 2`, true, SLOWLY);
  await leave(page);
  expect(await run(page, `return ${FLOORS}.teamVisits`)).toBe(0);
  expect(complaints).toEqual([]);
}, 240_000);
