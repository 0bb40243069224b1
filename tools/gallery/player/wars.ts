import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { YaBiaoRewardView } from '../../../src/features/activity/escort/YaBiaoRewardView';
import { YaBiaoView } from '../../../src/features/activity/escort/YaBiaoView';
import { PKDailyWin } from '../../../src/features/activity/siege/PKDailyWin';
import type {
  UI_GuildWarView,
  UI_SiegeWarfareEntryPanel,
  UI_SiegeWarfareMainView,
} from '../../../src/gen/PkDaily';
import { SiegeWarModel } from '../../../src/model/war/SiegeWarModel';
import { contentOf, waitFor } from '../controls';
import { command } from '../play';

/** Starts the siege, which comes once an hour, unless it is running already. */
export async function startSiege(): Promise<void> {
  const siege = SiegeWarModel.ins();
  await waitFor(() => siege.siegeWarfareData);
  if (!siege.isRunning()) command('siege');
  await waitFor(() => siege.isRunning());
}

/** Enters the siege with the button in the window of fights between players. */
export async function enterSiege(): Promise<void> {
  WindowManager.ins().openWindow(GConst.WINDOW_PK_DAILY, { tab: 2 });
  const button = await waitFor(() => {
    // The pages of this window are created when they are first opened.
    const guildWar = contentOf(PKDailyWin)?.m_guildWar.node as UI_GuildWarView | undefined;
    const siege = guildWar?.m_warPanel.node as UI_SiegeWarfareMainView | undefined;
    const entry = siege?.m_viewSiege.node as UI_SiegeWarfareEntryPanel | undefined;
    return entry?.m_btnGet;
  });
  button.click();
  WindowManager.ins().closeWindow(GConst.WINDOW_PK_DAILY);
}

/** Sets out with the cheapest cart. */
export async function escortCart(): Promise<void> {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_BIAOCHE, [12048]);
  await waitFor(() => contentOf(YaBiaoView)?.m_costLb1.text === '5/1');
  contentOf(YaBiaoView)?.m_gobtn.click();
}

/** Takes what the player gets for a cart that was robbed. */
export async function claimRobbedCart(): Promise<void> {
  const reward = await waitFor(() => contentOf(YaBiaoRewardView));
  await waitFor(() => reward.m_frame.title === '镖车未送达');
  reward.m_getBtn.click();
}
