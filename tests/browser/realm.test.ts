import { expect, it } from 'vitest';
import { clickNode, drive, enterGame, run, serveClient, waitForValue } from './client';

const openPage = serveClient();

// Numbers of windows.
const ENTRANCE = 610;
const RESULT = 615;
// Numbers of maps.
const SECRET_REALM = 419;
const TOWN = 12;

/** Without a graphics card, a fight can take a minute. */
const TIMEOUT = 60_000;

it('wins on a floor of the secret realm, dies on the next one, and tries again', async () => {
  const { page, errors } = await enterGame(openPage, 'climber', ['add_level_40', 'clearbag']);
  const expectValue = (expression: string, value: unknown) => waitForValue(page, expression, value, TIMEOUT);
  const expectMap = (map: number) => expectValue('GConst.curSceneId', map);
  const expectResult = (isShown: boolean) => expectValue(`windows.isShow(${RESULT})`, isShown);

  await run(page, `windows.openWindow(${ENTRANCE})`);
  await expectValue(`view(${ENTRANCE})?.m_outLine.m_name.text`, '1');
  await clickNode(page, `view(${ENTRANCE}).m_outLine.m_enterGoMap`);
  await expectMap(SECRET_REALM);
  // The player fights automatically and then walks to the exit.
  await expectResult(true);
  await expectValue(`view(${RESULT}).m_getReaward.numItems`, 2);
  await clickNode(page, `view(${RESULT}).m_SuccessNext`);
  await expectResult(false);
  await drive(page, "command('die')");
  await expectMap(TOWN);
  await expectResult(true);
  await expectValue(`view(${RESULT}).m_strongWay.numItems > 0`, true);
  await clickNode(page, `view(${RESULT}).m_FailNext`);
  await expectMap(SECRET_REALM);
  expect(errors).toEqual([]);
}, 180_000);
