import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { BossFightWin } from '../../../src/features/dungeon/bosses/window/BossFightWin';
import { CopyResultPanel } from '../../../src/features/dungeon/copies/CopyResultPanel';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { clickUntil, contentOf, waitFor } from '../controls';
import { command } from '../play';

const PERSONAL_BOSS_MAP = 838;
const WORLD_BOSS_MAP = 841;
// Tabs of the window with the bosses.
const PERSONAL_TAB = 2;
const WORLD_TAB = 3;

const bosses = () => contentOf(BossFightWin)?.m_mapPanel;
const result = () => contentOf(CopyResultPanel);

async function openTab(tab: number): Promise<void> {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, [tab]);
  await waitFor(bosses);
}

/** Opens the list of personal bosses. Waits until it says how many fights the player has left today. */
export async function openPersonal({ fightsLeft }: { fightsLeft: number }): Promise<void> {
  await openTab(PERSONAL_TAB);
  await waitFor(() => bosses()?.m_personal.m_chargeNum.text === `${fightsLeft}`);
}

/** Fights the personal boss whom the open list shows. Waits until the result shows a number of rewards. */
export async function fightPersonal({ rewards }: { rewards: number }): Promise<void> {
  await clickUntil(
    () => bosses()?.m_personal.m_Gointo,
    () => GConst.curSceneId === PERSONAL_BOSS_MAP,
  );
  // The automatic fight starts after three seconds, and may take half a minute.
  await waitFor(() => result()?.m_rewardList.numItems === rewards, 70);
}

/** Fights the first world boss, together with computer players. */
export async function fightWorldBoss(): Promise<void> {
  await openTab(WORLD_TAB);
  await waitFor(() => bosses()?.m_world.m_wBtime.text === '0/3');
  await clickUntil(
    () => bosses()?.m_world.m_wBossGo,
    () => GConst.curSceneId === WORLD_BOSS_MAP,
  );
  // All fighters are listed beside the tasks.
  await waitFor(() => (contentOf(GameMainView)?.m_task.m_attView.m_list.numItems ?? 0) > 1);
  command('SecKillMon');
  await waitFor(() => result()?.m_rewardList.numItems);
}
