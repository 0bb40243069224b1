import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickNode, clickUntil, enterGame, run, serveClient, waitForValue } from './client';

const openPage = serveClient();

// Numbers of windows.
const TOWER = 314;
const BUFF_CHOICE = 502;
const RESULT = 309;
const TEAM = 5;
// Numbers of maps.
const TOWN = 12;
const SINGLE_TOWER = 419;
const TEAM_LOBBY = 89;
const TEAM_TOWER = 416;

const TOWER_MODEL = 'client.TowerModel.ins()';
/** Without a graphics card, a floor can take a minute. */
const FLOOR_TIMEOUT = 120_000;

/** Enters the game with a player who is strong enough for the first floors. */
async function enterStrong() {
  const player = await enterGame(openPage, 'tower', ['add_level_49', 'clearbag']);
  await waitForValue(player.page, 'RoleModel.ins().info.level', 50);
  return player;
}

/** Leaves the tower with the exit button, and closes the result. */
async function leaveTower(page: Page): Promise<void> {
  await clickUntil(page, 'exit.m_exitBtn', 'Root.topWindow?.view?.m_sureBtn');
  await clickUntil(page, 'Root.topWindow.view.m_sureBtn', `GConst.curSceneId === ${TOWN}`);
  await waitForValue(page, `windows.isShow(${RESULT})`, true);
  await clickUntil(page, `view(${RESULT}).m_frame.m_closeButton`, `!windows.isShow(${RESULT})`);
  expect(await run(page, 'return [exit.visible, CopyTypeModel.ins().copyType]')).toEqual([false, 0]);
}

it('climbs the sky tower alone: after the choice of a buff, the player goes from floor to floor by himself', async () => {
  const { page, errors } = await enterStrong();
  await run(page, `windows.openWindow(${TOWER})`);
  await waitForValue(page, `view(${TOWER})?.m_single.m_txtCur.text`, '1');
  await clickUntil(page, `view(${TOWER}).m_single.m_chargebtn`, `GConst.curSceneId === ${SINGLE_TOWER}`);
  await waitForValue(page, `windows.isShow(${BUFF_CHOICE})`, true);
  await clickNode(page, `view(${BUFF_CHOICE}).m_list`);
  await clickUntil(page, `view(${BUFF_CHOICE}).m_sureBtn`, `!windows.isShow(${BUFF_CHOICE})`);
  await waitForValue(page, `${TOWER_MODEL}.singleBuffArr.length`, 1);
  // On the fourth floor, the next choice would cover the exit button.
  await waitForValue(page, `${TOWER_MODEL}.curSingleIndex >= 3`, true, FLOOR_TIMEOUT);
  await leaveTower(page);
  expect(errors).toEqual([]);
}, 240_000);

it('climbs a floor of the sky tower with a team', async () => {
  const { page, errors } = await enterStrong();
  await run(page, `windows.openWindow(${TOWER}, [2])`);
  await clickUntil(page, `view(${TOWER}).m_team.m_btnTeamChange`, `GConst.curSceneId === ${TEAM_LOBBY}`);
  expect(await run(page, `return windows.isShow(${TOWER})`)).toBe(false);
  await run(page, `windows.openWindow(${TOWER})`);
  // Without a team, the button opens the window of teams.
  await clickUntil(page, `view(${TOWER}).m_team.m_btnEntry`, `windows.isShow(${TEAM})`);
  await run(page, 'client.TeamService.ins().sendTeamCreate()');
  await waitForValue(page, 'client.TeamModel.ins().isMyleader()', true);
  await run(page, `windows.closeWindow(${TEAM})`);
  await clickUntil(page, `view(${TOWER}).m_team.m_btnEntry`, `GConst.curSceneId === ${TEAM_TOWER}`);
  await waitForValue(page, `${TOWER_MODEL}.curTeamIndex >= 2`, true, FLOOR_TIMEOUT);
  await leaveTower(page);
  expect(await run(page, `return ${TOWER_MODEL}.teamEntriesLeft`)).toBe(0);
  expect(errors).toEqual([]);
}, 240_000);
