import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { ZhuanShengRewardAlert } from '../../../src/features/growth/reincarnation/ZhuanShengRewardAlert';
import { ZhuanShengWin } from '../../../src/features/growth/reincarnation/ZhuanShengWin';
import { GrowView } from '../../../src/features/growth/souls/GrowView';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { RoleModel } from '../../../src/model/role/RoleModel';
import { TurnModel } from '../../../src/model/role/TurnModel';
import { BaseSceneManager } from '../../../src/world/BaseSceneManager';
import { click, contentOf, waitFor } from '../controls';

const TASKS = 4;

const reincarnation = () => contentOf(ZhuanShengWin);

/** Opens the reincarnation with the button of the main window, which has a red dot, and takes the rewards of all tasks. */
export async function finishTasks(): Promise<void> {
  const openButton = () => contentOf(GameMainView)?.m_roleInfo.m_turnBtn;
  await waitFor(() => openButton()?.visible && openButton()?.m_isRed.selectedIndex === 1);
  await click(openButton);
  await waitFor(() => reincarnation()?.m_list.numItems === TASKS);
  for (let task = 0; task < TASKS; task++) {
    const row = () => reincarnation()?.m_list.getItem(task);
    await waitFor(() => row()?.m_c1.selectedIndex === 2);
    await waitFor(() => !TurnModel.ins().isSendReward);
    await click(() => row()?.m_getBtn);
    await waitFor(() => TurnModel.ins().turnReward.length === task + 1);
  }
}

/** Waits for the first reincarnation, closes the window that celebrates it, and takes the gift. */
export async function takeGift(): Promise<void> {
  const celebration = () => contentOf(ZhuanShengRewardAlert);
  await waitFor(() => RoleModel.ins().info.zslevel === 1 && reincarnation()?.m_getBtn.enabled);
  await click(() => celebration()?.m_sureBtn);
  await waitFor(() => !celebration());
  await click(() => reincarnation()?.m_getBtn);
  await waitFor(() => TurnModel.ins().isGetLiBao(1));
}

/** Wakes the first soul. Waits until it is shown beside the player's figure on the map, too. */
export async function wakeSoul(): Promise<void> {
  const soul = () => contentOf(GrowView)?.m_soul;
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_GROW, { tab: 2 });
  await waitFor(() => soul()?.m_c1.selectedIndex === 1);
  await click(() => soul()?.m_btnUp);
  await waitFor(() => RoleModel.ins().info.cardid === 1 && soul()?.m_cancelBtn.visible);
  const figure = BaseSceneManager.myPlayer.info;
  await waitFor(() => figure?.cardid === 1 && figure.soulCfg);
}
