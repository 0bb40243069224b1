import { expect, it } from 'vitest';
import { clickNode, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

// Numbers of windows.
const REINCARNATION = 622;
const GROWTH = 347;

const ROLE_INFO = 'view(GConst.WINDOW_MODULE_MAIN).m_roleInfo';
const TASK_LIST = `view(${REINCARNATION}).m_list`;
const TASKS = 4;
const TURN_MODEL = 'client.TurnModel.ins()';

it('finishes the tasks of the first reincarnation, takes the gift, and wakes the soul', async () => {
  const { page, errors } = await enterGame(openPage, 'pilgrim', ['prove']);
  await waitFor(page, `${ROLE_INFO}.m_turnBtn.visible && ${ROLE_INFO}.m_turnBtn.m_isRed.selectedIndex === 1`);
  await clickNode(page, `${ROLE_INFO}.m_turnBtn`);
  await waitFor(page, `view(${REINCARNATION})?.m_list.numItems === ${TASKS}`);

  for (let task = 0; task < TASKS; task++) {
    await waitFor(page, `${TASK_LIST}.getItem(${task})?.m_c1.selectedIndex === 2`);
    await waitFor(page, `!${TURN_MODEL}.isSendReward`);
    await clickNode(page, `${TASK_LIST}.getItem(${task}).m_getBtn`);
    await waitFor(page, `${TURN_MODEL}.turnReward.length === ${task + 1}`);
  }
  await waitFor(page, `RoleModel.ins().info.zslevel === 1 && view(${REINCARNATION}).m_getBtn.enabled`);
  // A window shows what the player has gained.
  await waitFor(page, 'Root.topWindow?.view?.m_sureBtn');
  await clickNode(page, 'Root.topWindow.view.m_sureBtn');
  await waitFor(page, '!Root.topWindow?.view?.m_sureBtn');
  await clickNode(page, `view(${REINCARNATION}).m_getBtn`);
  await waitFor(page, `${TURN_MODEL}.isGetLiBao(1)`);

  await run(page, `WindowManager.ins().openWindow(${GROWTH}, { tab: 2 });`);
  await waitFor(page, `view(${GROWTH})?.m_soul.m_c1.selectedIndex === 1`);
  await clickNode(page, `view(${GROWTH}).m_soul.m_btnUp`);
  await waitFor(page, `RoleModel.ins().info.cardid === 1 && view(${GROWTH}).m_soul.m_cancelBtn.visible`);
  // The soul is also shown beside the player's figure on the map.
  const figure = 'client.BaseSceneManager.myPlayer.info';
  await waitFor(page, `${figure}.cardid === 1 && ${figure}.soulCfg`);
  expect(errors).toEqual([]);
}, 90_000);
