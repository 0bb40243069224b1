import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();
const TURNS = 622;
const GROWTH = 347;

it('has a new player born again, takes the gift, and a soul follows him', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('pilgrim${Date.now()}')`);
  await drive(page, "command('prove')");
  const head = 'WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).view.m_roleInfo';
  await until(page, `${head}.m_turnBtn.visible && ${head}.m_turnBtn.m_isRed.selectedIndex === 1`);
  await clickAt(page, `${head}.m_turnBtn`);
  await until(page, `view(${TURNS})?.m_list.numItems === 4`);

  for (let task = 0; task < 4; task++) {
    await until(page, `view(${TURNS}).m_list.getItem(${task})?.m_c1.selectedIndex === 2`);
    await until(page, '!client.TurnModel.ins().isSendReward');
    await clickAt(page, `view(${TURNS}).m_list.getItem(${task}).m_getBtn`);
    await until(page, `client.TurnModel.ins().turnReward.length === ${task + 1}`);
  }
  await until(page, `RoleModel.ins().info.zslevel === 1 && view(${TURNS}).m_getBtn.enabled`);
  // First he is told what the turn has brought.
  await until(page, 'Root.topWindow?.view?.m_sureBtn');
  await clickAt(page, 'Root.topWindow.view.m_sureBtn');
  await until(page, '!Root.topWindow?.view?.m_sureBtn');
  await clickAt(page, `view(${TURNS}).m_getBtn`);
  await until(page, 'client.TurnModel.ins().isGetLiBao(1)');

  await run(page, `WindowManager.ins().openWindow(${GROWTH}, { tab: 2 });`);
  await until(page, `view(${GROWTH})?.m_soul.m_c1.selectedIndex === 1`);
  await clickAt(page, `view(${GROWTH}).m_soul.m_btnUp`);
  await until(page, `RoleModel.ins().info.cardid === 1 && view(${GROWTH}).m_soul.m_cancelBtn.visible`);
  // Everybody sees it.
  const own = 'client.BaseSceneManager.myPlayer.info';
  await until(page, `${own}.cardid === 1 && ${own}.soulCfg`);
  expect(complaints).toEqual([]);
}, 90_000);
