import { GConst } from '../../../src/core/GConst';
import { WindowManager } from '../../../src/core/windows/WindowManager';
import { HeroFubenResultWin } from '../../../src/features/dungeon/realm/HeroFubenResultWin';
import { HeroFubenWin } from '../../../src/features/dungeon/realm/HeroFubenWin';
import { click, contentOf, waitFor } from '../controls';

/** Without a graphics card, a fight can take a minute. */
const FIGHT_SECONDS = 60;

const entrance = () => contentOf(HeroFubenWin)?.m_outLine;
const result = () => contentOf(HeroFubenResultWin);

/** Enters a floor of the secret realm. */
export async function enter({ floor }: { floor: number }): Promise<void> {
  WindowManager.ins().openWindow(GConst.WINDOW_HUANSHEN_MIJING);
  await waitFor(() => entrance()?.m_name.text === `${floor}`);
  await click(() => entrance()?.m_enterGoMap);
}

/** Waits for a victory with a number of rewards, and goes on to the next floor. */
export async function goOn({ rewards }: { rewards: number }): Promise<void> {
  await waitFor(() => result()?.m_getReaward.numItems === rewards, FIGHT_SECONDS);
  await click(() => result()?.m_SuccessNext);
  await waitFor(() => !result());
}

/** Waits for a defeat, which lists ways to become stronger, and tries the floor again. */
export async function tryAgain(): Promise<void> {
  await waitFor(() => result()?.m_strongWay.numItems, FIGHT_SECONDS);
  await click(() => result()?.m_FailNext);
}
