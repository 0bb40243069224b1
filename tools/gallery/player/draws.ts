import { GConst } from '../../../src/core/GConst';
import { HeroDrawWin } from '../../../src/features/companion/draws/HeroDrawWin';
import { HuanHeroRewardWin } from '../../../src/features/companion/draws/HuanHeroRewardWin';
import { HuanHeroShowWin } from '../../../src/features/companion/draws/HuanHeroShowWin';
import { HeroChooseAlert } from '../../../src/features/companion/heroes/HeroChooseAlert';
import { HeroWin } from '../../../src/features/companion/heroes/HeroWin';
import { HeroModel } from '../../../src/model/companion/HeroModel';
import { getChooseHeroList } from '../../../src/model/companion/heroLists';
import { BaseSceneManager } from '../../../src/world/BaseSceneManager';
import { click, contentOf, pause, waitFor } from '../controls';
import { countItems, openWindow } from '../play';

/** Ids of the player's companions. */
export const listCompanions = () => HeroModel.ins().heroAry.map(({ id }) => id);

/** Draws several companions at once, which costs invitations. Closes the windows that show the companions. */
export async function draw(invitation: number): Promise<void> {
  const drawButton = () => contentOf(HeroDrawWin)?.m_drawBtn2;
  const result = () => contentOf(HuanHeroRewardWin);
  const invitations = countItems(invitation);
  await waitFor(() => drawButton()?.enabled);
  await click(drawButton);
  await waitFor(() => countItems(invitation) < invitations);
  while (!result()) {
    // This window presents a companion that the player didn't have. A click beside it closes it.
    if (contentOf(HuanHeroShowWin)) await clickPage(640, 700);
    await pause(100);
  }
  await click(() => result()?.m_confirmBtn);
  await waitFor(() => !result());
}

/** Lets a companion fight in the first place of the formation. Waits until it stands beside the player. */
export async function sendToFight(companion: number): Promise<void> {
  await openWindow(GConst.WINDOW_HUANGSHENG);
  await click(() => contentOf(HeroWin)?.m_infoView.m_hero.m_hero1.m_addBtn);
  const choice = await waitFor(() => contentOf(HeroChooseAlert));
  const index = getChooseHeroList(choice.m_c1.selectedIndex, 1).findIndex(({ id }) => id === companion);
  await click(() => choice.m_list.getItem(index)?.m_choose);
  await waitFor(() => HeroModel.ins().getZhengId(1) === companion);
  await waitFor(() => BaseSceneManager.assets.getHeroByPlayerId(GConst.MYID));
}
