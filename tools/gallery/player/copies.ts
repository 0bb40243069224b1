import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { CopyResultPanel } from '../../../src/features/dungeon/copies/CopyResultPanel';
import { ExperienceView } from '../../../src/features/dungeon/experience/ExperienceView';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { clickUntil, contentOf, waitFor } from '../controls';

/** Enters the dungeon that gives experience. */
export async function enterTrial(): Promise<void> {
  const entrance = () => contentOf(ExperienceView);
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW);
  await waitFor(() => Number(entrance()?.m_txtTimes.text) > 0);
  await clickUntil(
    () => entrance()?.m_enterBtn,
    () => !entrance(),
  );
}

/** Leaves the dungeon with the exit button. Waits until the result shows a number of rewards. */
export async function leave({ rewards }: { rewards: number }): Promise<void> {
  const exit = () => contentOf(GameMainView)?.m_copyContainer;
  await clickUntil(
    () => exit()?.m_exitBtn,
    () => !exit()?.visible,
  );
  await waitFor(() => contentOf(CopyResultPanel)?.m_rewardList.numItems === rewards);
}
