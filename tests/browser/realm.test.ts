import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient } from './client';

const newPage = serveClient();
const [DOOR, RESULT, REALM, TOWN] = [610, 615, 419, 12];

it('climbs a floor of the secret realm, goes on, falls, and may try again', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('climber${Date.now()}')`);
  for (const line of ['add_level_40', 'clearbag']) await drive(page, `command('${line}')`);
  const becomes = (what: string, value: unknown) =>
    expect.poll(() => run(page, `return ${what}`), { timeout: 60_000 }).toEqual(value);
  const shows = (window: number) => becomes(`WindowManager.ins().isShow(${window})`, true);

  await run(page, `WindowManager.ins().openWindow(${DOOR})`);
  await becomes(`view(${DOOR})?.m_outLine.m_name.text`, '1');
  await clickAt(page, `view(${DOOR}).m_outLine.m_enterGoMap`);
  await becomes('GConst.curSceneId', REALM);
  // The lord falls by itself, and the player goes to the exit.
  await shows(RESULT);
  await becomes(`view(${RESULT}).m_getReaward.numItems`, 2);
  await clickAt(page, `view(${RESULT}).m_SuccessNext`);
  await becomes(`WindowManager.ins().isShow(${RESULT})`, false);
  await drive(page, "command('die')");
  await becomes('GConst.curSceneId', TOWN);
  await shows(RESULT);
  await becomes(`view(${RESULT}).m_strongWay.numItems > 0`, true);
  await clickAt(page, `view(${RESULT}).m_FailNext`);
  await becomes('GConst.curSceneId', REALM);
  expect(complaints).toEqual([]);
}, 180_000);
